/*
 * Checks and writes services, each change as one operation with a summary text. An empty id in the
 * opened row means a new service; otherwise the existing one is updated.
 */
#include "hizmet_servisi.h"

#include "ortak/degisen_alanlar.h"
#include "temel/ondalik.h"

Gorev<QString> HizmetServisi::kaydet(Alanlar degerler, Satir acilan)
{
    // For an existing service the values hold only changed fields, so an untouched name has to
    // come from the opened row.
    const QString ad = sonHali(acilan, degerler, u"ad").toString();
    if (ad.trimmed().isEmpty())
        throw KuralHatasi("Hizmet adı boş olamaz.");
    if (ond(degerler.deger(u"fiyat")).negatif())
        throw KuralHatasi("Fiyat negatif olamaz.");
    const QString id = acilan.metin("id");
    const QString ozet = (id.isEmpty() ? "Hizmet eklendi: " : "Hizmet güncellendi: ") + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (id.isEmpty())
            co_return co_await k.ekle("hizmetler", degerler);
        co_await k.canli("hizmetler", id, "Hizmet bulunamadı; bu arada silinmiş olabilir.");
        co_await k.guncelle("hizmetler", id, degerler);
        co_return id;
    });
}

Gorev<> HizmetServisi::sil(Satir hizmet)
{
    const QString ozet = "Hizmet silindi: " + hizmet.metin("ad");
    co_await yazici.islem(ozet, [id = hizmet.metin("id")](IslemKurucu &k) -> Gorev<> {
        // Checked inside the operation that deletes, before the deletion, so a service used in a
        // document line makes the whole operation fail.
        if (co_await k.bagliVar("belge_satirlari", "hizmet_id", id))
            throw KuralHatasi("Belgelerde kullanılan hizmet silinemez. Pasife alabilirsiniz.");
        co_await k.sil("hizmetler", id);
    });
}
