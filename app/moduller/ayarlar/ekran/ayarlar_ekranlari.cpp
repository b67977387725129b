/*
 * Binds the settings screens to their paths under "/ayarlar/". Each call names the screen's class
 * and the path that leads to it, so a new screen needs its header above and a line of its own in
 * the function.
 */
#include "ayarlar_ekranlari.h"

#include "api_uygulamalari_ekrani.h"
#include "bulut_yedek_ekrani.h"
#include "cihazlar_ekrani.h"
#include "destek_ekrani.h"
#include "donem_kilidi_ekrani.h"
#include "islem_gunlugu_ekrani.h"
#include "kullanicilar_ekrani.h"
#include "senkron_durum_ekrani.h"
#include "sirket_bilgileri_ekrani.h"

void ayarlarEkranlariniKaydet(EkranKaydi &kayit)
{
    kayit.ekran<SenkronDurumEkrani>("/ayarlar/senkron");
    kayit.ekran<ApiUygulamalariEkrani>("/ayarlar/api");
    kayit.ekran<BulutYedekEkrani>("/ayarlar/bulut-yedek");
    kayit.ekran<CihazlarEkrani>("/ayarlar/cihazlar");
    kayit.ekran<DestekEkrani>("/ayarlar/destek");
    kayit.ekran<DonemKilidiEkrani>("/ayarlar/donem-kilidi");
    kayit.ekran<IslemGunluguEkrani>("/ayarlar/gunluk");
    kayit.ekran<KullanicilarEkrani>("/ayarlar/kullanicilar");
    kayit.ekran<SirketBilgileriEkrani>("/ayarlar/sirket");
}
