#pragma once
#include "zoqkernel/nvo_raiz.h"

/// The number of this build of the libraries.
class nvo_buildnumber : public nvo_raiz {
public:
    int of_getbuildnumber() const { return 84; }
};
