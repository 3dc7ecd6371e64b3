#pragma once

/// Ancestor of the shop's services: objects without a window that answer questions and do work.
class nvo_raiz {
public:
    nvo_raiz() = default;
    nvo_raiz(const nvo_raiz &) = delete;
    virtual ~nvo_raiz() = default;
};

/// A service that the program has once, reached by its name from everywhere. It begins when it is first used, so that nobody has to
/// start services in an order, and lasts until endServices().
///     extern Service<nvo_indices> indices;                     // in nvo_indices.h, below the class
///     Service<nvo_indices> indices;                            // in nvo_indices.cpp
///     const long articulo = indices->f_get_pk("articulos");    // wherever it is needed
/// A service that only one window or service needs is an ordinary member there.
template <class T> class Service {
public:
    T *operator->() {
        if (!service) keepService(service, new T);
        return static_cast<T *>(service);
    }
private:
    nvo_raiz *service = nullptr;
};

/// Ends all services, the youngest first, as the program does when it closes. One that is used again begins anew.
void endServices();

void keepService(nvo_raiz *&place, nvo_raiz *service);           // for Service alone
