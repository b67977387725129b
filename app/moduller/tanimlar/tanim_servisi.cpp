#include "tanim_servisi.h"

#include "ortak/degisen_alanlar.h"
#include "temel/metin.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

// ---------------------------------------------------------------- units
// Cards name their unit. Where two devices have made the same one, either can go.
static Gorev<bool> kullaniliyor(IslemKurucu &k, Satir birim)
{
    const QString ad = birim.metin("ad");
    const Satirlar ikizler =
        co_await k.veritabani.oku("SELECT 1 FROM birimler WHERE silindi = 0 AND sirket_id = ? AND ad = ? AND id <> ?",
                                  {k.sirketId(), ad, birim.metin("id")});
    if (!ikizler.isEmpty())
        co_return false;
    const Satirlar kartlar =
        co_await k.veritabani.oku("SELECT 1 FROM stoklar WHERE silindi = 0 AND (birim = ?1 OR birim2 = ?1)"
                                  " UNION ALL SELECT 1 FROM hizmetler WHERE silindi = 0 AND birim = ?1 LIMIT 1",
                                  {ad});
    co_return !kartlar.isEmpty();
}

static const QString birimYok = u"Birim bulunamadı; bu arada silinmiş olabilir."_s;

Gorev<QString> TanimServisi::birimKaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    const QString ozet = (id.isEmpty() ? u"Birim eklendi: "_s : u"Birim güncellendi: "_s) +
                         sonHali(acilan, degerler, u"ad").toString();
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        const Satir simdiki = id.isEmpty() ? Satir() : co_await k.canli(u"birimler"_s, id, birimYok);
        const QString ad = sonHali(simdiki, degerler, u"ad").toString();
        for (const Satir &b : co_await k.veritabani.oku(
                 "SELECT id, ad FROM birimler WHERE silindi = 0 AND sirket_id = ?", {k.sirketId()}))
            if (b.metin("id") != id && aramaBicimi(b.metin("ad")) == aramaBicimi(ad))
                throw KuralHatasi(u"Bu birim zaten tanımlı."_s);
        if (id.isEmpty())
            co_return co_await k.ekle(u"birimler"_s, degerler);
        if (ad != simdiki.metin("ad") && co_await kullaniliyor(k, simdiki))
            throw KuralHatasi(u"Kartlarda kullanılan birimin adı değiştirilemez."_s);
        co_await k.guncelle(u"birimler"_s, id, degerler);
        co_return id;
    });
}

Gorev<> TanimServisi::birimSil(Satir birim)
{
    co_await yazici.islem(u"Birim silindi: "_s + birim.metin("ad"),
                          [id = birim.metin("id")](IslemKurucu &k) -> Gorev<> {
                              const Satir simdiki = co_await k.canli(u"birimler"_s, id, birimYok);
                              if (co_await kullaniliyor(k, simdiki))
                                  throw KuralHatasi(u"Kartlarda kullanılan birim silinemez."_s);
                              co_await k.sil(u"birimler"_s, id);
                          });
}

// ---------------------------------------------------------------- series
QString seriAdi(const QString &belgeTur)
{
    static const QHash<QString, QString> adlar{{u"satis_faturasi"_s, u"Satış Faturası"_s},
                                               {u"alis_faturasi"_s, u"Alış Faturası"_s},
                                               {u"masraf_faturasi"_s, u"Masraf Faturası"_s},
                                               {u"satis_fisi"_s, u"Satış Fişi"_s},
                                               {u"mustahsil_makbuzu"_s, u"Müstahsil Makbuzu"_s},
                                               {u"servis_faturasi"_s, u"Servis Faturası"_s},
                                               {u"satis_irsaliyesi"_s, u"Satış İrsaliyesi"_s},
                                               {u"alis_irsaliyesi"_s, u"Alış İrsaliyesi"_s},
                                               {u"transfer_irsaliyesi"_s, u"Transfer İrsaliyesi"_s},
                                               {u"alinan_siparis"_s, u"Alınan Sipariş"_s},
                                               {u"verilen_siparis"_s, u"Verilen Sipariş"_s},
                                               {u"verilen_teklif"_s, u"Verilen Teklif"_s},
                                               {u"alinan_teklif"_s, u"Alınan Teklif"_s},
                                               {u"servis_fisi"_s, u"Servis Fişi"_s},
                                               {u"stok_hareketi"_s, u"Stok Hareketi"_s},
                                               {u"cari_evrak"_s, u"Cari Evrak (tahsilat/tediye)"_s},
                                               {u"kasa"_s, u"Kasa Hareketi"_s},
                                               {u"banka"_s, u"Banka Hareketi"_s},
                                               {u"cek_senet"_s, u"Çek / Senet"_s},
                                               {u"cek_senet_bordro"_s, u"Çek/Senet Bordrosu"_s},
                                               {u"masraf_fisi"_s, u"Masraf Fişi"_s},
                                               {u"kesim_partisi"_s, u"Kesim Partisi"_s},
                                               {u"kesim_islemi"_s, u"Kesim İşlemi"_s},
                                               {u"cari_kod"_s, u"Cari Kodu"_s},
                                               {u"stok_kod"_s, u"Stok Kodu"_s}};
    return adlar.value(belgeTur, belgeTur);
}

QString ornekNumara(const QString &onek, bool yilli, int hane, int yil)
{
    return onek + (yilli ? QString::number(yil) : QString()) + u"1"_s.rightJustified(hane, u'0');
}

Gorev<QString> TanimServisi::seriKaydet(Alanlar degerler, Satir seri)
{
    const auto denetle = [degerler](const Satir &simdiki) {
        static const QRegularExpression yilGibi(u"[0-9]{4}\\z"_s);
        if (!sonHali(simdiki, degerler, u"yil_ekle").toInt() &&
            yilGibi.match(sonHali(simdiki, degerler, u"onek").toString()).hasMatch())
            throw KuralHatasi(u"Yıl eklenmeyen seride önek dört rakamla bitemez; numaradaki yıl sanılır."_s);
    };
    denetle(seri);
    co_return co_await yazici.islem(
        u"Seri güncellendi: "_s + seri.metin("belge_tur"), [=, id = seri.metin("id")](IslemKurucu &k) -> Gorev<QString> {
            denetle(co_await k.canli(u"belge_serileri"_s, id, u"Seri bulunamadı."_s));
            co_await k.guncelle(u"belge_serileri"_s, id, degerler);
            co_return id;
        });
}
