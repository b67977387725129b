#include "kaynak_belgeler.h"

#include "belge_durumu.h"
#include "belge_kayitlari.h"
#include "belge_oku.h"
#include "cekirdek/senkron/birlikte_yaz.h"
#include "fatura_turleri.h"
#include "moduller/ebelge/gonderim_kilidi.h"
#include "ortak/sorgu.h"

namespace {
struct Kaynak {
    Satir belge;
    bool kapali = false;
    bool kesin = false;     // at the tax system or on its way there, where only its state goes on
    QString bekleyen = {};  // state of a package with it: until that is taken, what others do with it doesn't come in
    Satirlar satirlar = {}; // also those that were deleted: another device may have done so after they were continued
};
using Miktarlar = QMap<QString, Ondalik>; // by source line
} // namespace

static Miktarlar miktarlar(const QList<DevamSatiri> &devamlar)
{
    Miktarlar sonuc;
    for (const auto &[kaynakSatirId, miktar] : devamlar)
        if (!kaynakSatirId.isEmpty())
            sonuc[kaynakSatirId] += miktar;
    return sonuc;
}

static QList<Kaynak> kaynaklariOku(VtDosyasi &d, const QStringList &satirIdleri)
{
    QList<Kaynak> sonuc;
    for (const Satir &s : d.oku("SELECT * FROM belge_satirlari WHERE belge_id IN (SELECT belge_id FROM belge_satirlari"
                                " WHERE id IN (SELECT value FROM json_each(?))) ORDER BY belge_id, sira",
                                {Sorgu::idListesi(satirIdleri)})) {
        const QString belgeId = s.metin("belge_id");
        if (sonuc.isEmpty() || sonuc.last().belge.metin("id") != belgeId) {
            const auto belge = d.satirOku("belgeler", belgeId);
            if (!belge)
                continue;
            sonuc << Kaynak{*belge, belgeKapali(d, *belge), ebelgesiGitti(*belge) || GonderimKilidi::var(d, *belge),
                            (*d.tek("SELECT MAX(g.durum) FROM bekleyen_kayitlar b JOIN giden_kutusu g"
                                    " ON g.paket_id = b.paket_id WHERE b.tablo = 'belgeler' AND b.kayit_id = ?",
                                    {belgeId}))[0]
                                .toString()};
        }
        sonuc.last().satirlar << s;
    }
    return sonuc;
}

static void acikOlmali(const Kaynak &k)
{
    if (k.belge.bayrak("silindi"))
        throw KuralHatasi("Kaynak belge bulunamadı; bu arada silinmiş olabilir.");
    if (irsaliyeTuru(k.belge.metin("tur")) && k.belge.bayrak("faturalandi"))
        throw KuralHatasi("Bu irsaliye zaten faturalanmış.");
    if (k.kapali)
        throw KuralHatasi("Bu belge kapatılmış veya teslim edilmiş; tekrar dönüştürülemez.");
}

// What was delivered before is taken back first, so that a corrected quantity counts once.
static Alanlar teslim(const Satir &satir, const Ondalik &onceki, const Ondalik &simdiki)
{
    if (onceki == simdiki)
        return {};
    Ondalik teslim = std::max(Ondalik(), ond(satir["teslim_miktar"]) - onceki);
    const Ondalik acik = ond(satir["miktar"]) - teslim - ond(satir["iptal_miktar"]);
    teslim += std::clamp(simdiki, Ondalik(), std::max(Ondalik(), acik));
    return {{"teslim_miktar", teslim.m(4)}};
}

// False where the period is locked; nothing is written then.
static Gorev<bool> kilitliDegilseYaz(IslemKurucu &k, TabloHali hal)
{
    try {
        co_await birlikteYaz(k, {hal});
    } catch (const DonemKilitliHatasi &) {
        co_return false;
    }
    co_return true;
}

// A dispatch note owes by itself until an invoice owes in its place. The balances of a locked period stay as they are:
// there a second row on the day of the invoice takes the note's debt back, or brings it back when the invoice goes.
static Gorev<> borcuDevret(IslemKurucu &k, Satir irsaliye, QString faturaId, bool faturaya)
{
    struct Durum {
        Satirlar hareketler;
        std::optional<Ondalik> dovizOdenecek;
        QVariant faturaTarihi;
    };
    const Durum d = co_await k.veritabani.isle([id = irsaliye.metin("id"), faturaId](VtDosyasi &d) {
        return Durum{belgeDefteri(d, id).cari, taslakOku(d, id)->toplam().dovizOdenecek,
                     (*d.satirOku("belgeler", faturaId))["tarih"]};
    });
    TabloHali kendi{.tablo = "cari_hareketleri"};
    TabloHali karsi{.tablo = kendi.tablo};
    for (const Satir &h : d.hareketler)
        (borcuGeriAlan(irsaliye.metin("tur"), h) ? karsi : kendi).eskiler << h;
    Alanlar hareket = belgeKayitlari::cariHareketi(irsaliye, d.dovizOdenecek);

    if (faturaya && !co_await kilitliDegilseYaz(k, kendi)) {
        using Sutunlar = std::pair<QString, QString>;
        for (const auto &[borc, alacak] : {Sutunlar("borc", "alacak"), Sutunlar("doviz_borc", "doviz_alacak")}) {
            const QVariant eski = hareket.deger(borc);
            hareket.koy(borc, hareket.deger(alacak));
            hareket.koy(alacak, eski);
        }
        hareket.koy("tarih", d.faturaTarihi);
        hareket.koy("vade", d.faturaTarihi);
        hareket.koy("aciklama", hareket.deger(u"aciklama").toString() + " faturalandı");
        karsi.yeniIdler = co_await k.turevIdler(karsi.tablo, irsaliye, 1);
        karsi.ekle(karsi.eskiler.value(0), hareket);
    }
    co_await birlikteYaz(k, {karsi});
    if (faturaya || !kendi.eskiler.isEmpty())
        co_return;
    kendi.yeniIdler = co_await k.turevIdler(kendi.tablo, irsaliye, 1);
    kendi.ekle({}, hareket);
    if (co_await kilitliDegilseYaz(k, kendi))
        co_return;
    kendi.olmasiGerekenler.first().second.koy("tarih", d.faturaTarihi);
    co_await birlikteYaz(k, {kendi});
}

Gorev<> kaynaklariIsle(IslemKurucu &k, QString belgeId, QList<DevamSatiri> eskiler, QList<DevamSatiri> yeniler)
{
    const Miktarlar onceki = miktarlar(eskiler);
    const Miktarlar simdiki = miktarlar(yeniler);
    const QStringList satirIdleri = onceki.keys() + simdiki.keys();
    if (satirIdleri.isEmpty())
        co_return;
    const QList<Kaynak> kaynaklar =
        co_await k.veritabani.isle([satirIdleri](VtDosyasi &d) { return kaynaklariOku(d, satirIdleri); });

    for (const Kaynak &kaynak : kaynaklar) {
        const auto surer = [&](const Miktarlar &m) {
            return std::ranges::any_of(kaynak.satirlar, [&](const Satir &s) { return m.contains(s.metin("id")); });
        };
        const bool surerdi = surer(onceki);
        const bool surecek = surer(simdiki);
        if (!surerdi)
            acikOlmali(kaynak);

        const BelgeGrubu grup = BelgeGrubu::turden(kaynak.belge.metin("tur"));
        const bool kapanir = grup == BelgeGrubu::siparis || grup == BelgeGrubu::teklif;
        const bool bilinmiyor = kapanir ? kaynak.bekleyen == "hata" && kaynak.belge.sayi("durum_kod") != 3
                                        : !kaynak.bekleyen.isEmpty() && kaynak.belge.metin("fatura_id") != belgeId;
        if (surerdi && bilinmiyor) // nothing would be opened again at the service
            throw KuralHatasi(kaynak.belge.metin("belge_no") +
                              " bu cihazda da değiştirilmiş ve sunucu bunu henüz kabul etmedi. Önce Ayarlar › Senkron "
                              "Durumu'nda bekleyen işlemlere bakın.");

        // Another device may have changed or deleted it before it hears of this.
        const Gonderilen gonderilen = surerdi || kaynak.kesin ? Gonderilen::Degisenler : Gonderilen::ButunSatir;
        const QString id = kaynak.belge.metin("id");
        for (const Satir &s : kaynak.satirlar) {
            const QString satirId = s.metin("id");
            Alanlar degisen;
            if (grup == BelgeGrubu::siparis)
                degisen = teslim(s, onceki.value(satirId), simdiki.value(satirId));
            if (!s.bayrak("silindi") && (!degisen.isEmpty() || gonderilen == Gonderilen::ButunSatir))
                co_await k.guncelle("belge_satirlari", satirId, degisen, gonderilen);
        }
        if (surerdi != surecek && kapanir) {
            if (surecek) // the other device may have closed it as well, for a document of its own
                co_await ilkOlmali(k, "belgeler", id, {{"durum_kod", -3}});
            else if (yeniler.isEmpty()) // or deleted this document as well, and closed it for another one since
                co_await ilkOlmali(k, "belgeler", belgeId);
            if (surecek || kaynak.belge.sayi("durum_kod") == 3) // somebody may have called it off since
                co_await k.guncelle("belgeler", id, {{"durum_kod", surecek ? 3 : 2}}, gonderilen);
        } else if (surerdi != surecek && grup != BelgeGrubu::fatura)
            co_await k.guncelle(
                "belgeler", id,
                {{"faturalandi", int(surecek)}, {"fatura_id", surecek ? QVariant(belgeId) : QVariant()}}, gonderilen);
        if (grup == BelgeGrubu::irsaliye) // also when only the day of the invoice has changed
            co_await borcuDevret(k, kaynak.belge, belgeId, surecek);
    }
}

std::optional<QJsonObject> devamEdileniBirlestir(const QJsonObject &onceki, const QJsonObject &alanlar,
                                                 const QJsonObject &sunucuda)
{
    const QString tur = sunucuda["tur"].toString();
    const BelgeGrubu grup = BelgeGrubu::turden(tur);
    const bool kapanir = grup == BelgeGrubu::siparis || grup == BelgeGrubu::teklif;
    const QStringList devam = kapanir ? QStringList{"durum_kod"} : QStringList{"faturalandi", "fatura_id"};
    const bool surecek = alanlar[devam[0]].toInt() > 0 && onceki[devam[0]].toInt() <= 0;
    const Satir simdiki{{"tur", tur},
                        {"durum_kod", sunucuda["durum_kod"].toVariant()},
                        {"faturalandi", sunucuda["faturalandi"].toVariant()}};
    QStringList ayniKalan{"fatura_id", "cari_id", "depo_id", "doviz_kod", "doviz_satis"};
    if (kapanir || irsaliyeTuru(tur)) // what is added to a slip can still be invoiced
        ayniKalan << "miktar_toplam" << "genel_toplam";
    if (!surecek || !donusumEngeli(simdiki).isNull() ||
        std::ranges::any_of(ayniKalan, [&](const QString &ad) { return onceki[ad] != sunucuda[ad]; }))
        return {};
    QJsonObject sonuc;
    for (const QString &ad : devam)
        sonuc[ad] = alanlar[ad];
    return sonuc;
}
