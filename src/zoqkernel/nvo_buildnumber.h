#pragma once
#include "zoqkernel/nvo_raiz.h"

/// The number of this build of the libraries, by which two tills can be compared.
class nvo_buildnumber : public nvo_raiz {
public:
    int of_getbuildnumber() const { return 84; }
};
