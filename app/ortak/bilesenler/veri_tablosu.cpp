/*
 * The instantiations that the header's extern template lines count on.
 */
#include "veri_tablosu.h"

template class SuzulenListe<Satir>;
template class VeriTablosu<Satir>;
