/*
 * Compiles the member functions of the value that follows query rows here, so that the units which
 * include the header, where the same instantiation is declared extern, link to this one.
 */
#include "izlenen.h"

template class Izlenen<Satirlar>;
