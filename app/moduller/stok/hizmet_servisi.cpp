#include "hizmet_servisi.h"

#include "ortak/degisen_alanlar.h"
#include "temel/ondalik.h"

using namespace Qt::StringLiterals;

Gorev<QString> HizmetServisi::kaydet(Alanlar degerler, Satir acilan)
{
    const QString ad = sonHali(acilan, degerler, u"ad").toString();
    if (ad.trimmed().isEmpty())
        throw KuralHatasi(u"Hizmet adı boş olamaz."_s);
    if (ond(degerler.deger(u"fiyat")).negatif())
        throw KuralHatasi(u"Fiyat negatif olamaz."_s);
    const QString id = acilan.metin("id");
    const QString ozet = (id.isEmpty() ? u"Hizmet eklendi: "_s : u"Hizmet güncellendi: "_s) + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (id.isEmpty())
            co_return co_await k.ekle(u"hizmetler"_s, degerler);
        co_await k.canli(u"hizmetler"_s, id, u"Hizmet bulunamadı; bu arada silinmiş olabilir."_s);
        co_await k.guncelle(u"hizmetler"_s, id, degerler);
        co_return id;
    });
}

Gorev<> HizmetServisi::sil(Satir hizmet)
{
    const QString ozet = u"Hizmet silindi: "_s + hizmet.metin("ad");
    co_await yazici.islem(ozet, [id = hizmet.metin("id")](IslemKurucu &k) -> Gorev<> {
        if (co_await k.bagliVar(u"belge_satirlari"_s, u"hizmet_id"_s, id))
            throw KuralHatasi(u"Belgelerde kullanılan hizmet silinemez. Pasife alabilirsiniz."_s);
        co_await k.sil(u"hizmetler"_s, id);
    });
}
