/*
 * Ties the class to the name with which Progreso opens it.
 */
#include "zoqkernel/windows/w_barra.h"

static const Opens<w_barra> opens {"w_barra"};
