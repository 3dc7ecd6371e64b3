#include "zoqkernel/nvo_raiz.h"
#include <vector>

static std::vector<nvo_raiz **> running;         // services in the order in which they began

void keepService(nvo_raiz *&place, nvo_raiz *service) {
    place = service;
    running.push_back(&place);
}

void endServices() {
    while (!running.empty()) {
        nvo_raiz **place = running.back();
        running.pop_back();
        delete *place;
        *place = nullptr;
    }
}
