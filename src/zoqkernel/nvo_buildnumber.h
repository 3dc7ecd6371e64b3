#pragma once
#include "zoqkernel/nvo_raiz.h"

/// Which build the libraries are.
class nvo_buildnumber : public nvo_raiz {
public:
    int of_getbuildnumber() const { return 84; }
};
