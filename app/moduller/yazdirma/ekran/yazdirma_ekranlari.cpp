#include "yazdirma_ekranlari.h"

#include "yazdirma_sablonlari_ekrani.h"

void yazdirmaEkranlariniKaydet(EkranKaydi &kayit) { kayit.ekran<YazdirmaSablonlariEkrani>("/ayarlar/yazdirma"); }
