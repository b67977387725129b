/*
 * Each maker builds a field, filled from the record or, for a new one, from the given default, and
 * passes it with a reader through bagla to deger, which stores the column, the reader and the
 * first value read. degisenler and degisti later call the same readers and compare with that first
 * value. The readers hold bare field pointers, so the fields must still exist when these run.
 */
#include "kayit_alanlari.h"

#include "bildirim.h"
#include "temel/bicim.h"

MetinAlani *KayitAlanlari::metin(const char *sutun, const QString &etiket, MetinBicimi bicim)
{
    if (!kayit.bos())
        bicim.deger = kayit.metin(sutun);
    auto *alan = metinler[sutun] = new MetinAlani(etiket, bicim);
    return bagla(sutun, alan, [](const MetinAlani *a) { return a->deger().trimmed(); });
}

OnayKutusu *KayitAlanlari::onay(const char *sutun, const QString &etiket, bool yenide, const QString &aciklama)
{
    const bool deger = kayit.bos() ? yenide : kayit.bayrak(sutun);
    return bagla(sutun, new OnayKutusu(etiket, deger, aciklama), [](const OnayKutusu *a) { return int(a->deger()); });
}

TarihAlani *KayitAlanlari::tarih(const char *sutun, const QString &etiket, TarihBicimi bicim)
{
    if (!kayit.bos())
        bicim.deger = Bicim::tarihCoz(kayit[sutun]).date();
    return bagla(sutun, new TarihAlani(etiket, bicim), [](const TarihAlani *a) {
        return a->deger().isValid() ? QVariant(Bicim::sunucuTarih(a->deger())) : QVariant();
    });
}

TutarAlani *KayitAlanlari::tutar(const char *sutun, const QString &etiket, TutarBicimi bicim, int basamak)
{
    if (!kayit.bos())
        bicim.deger = Bicim::ondalikCoz(kayit[sutun]);
    return bagla(sutun, new TutarAlani(etiket, bicim), [basamak](const TutarAlani *a) {
        const auto deger = a->deger();
        return deger ? QVariant(deger->m(basamak)) : QVariant();
    });
}

TutarAlani *KayitAlanlari::sayi(const char *sutun, const QString &etiket, TutarBicimi bicim, int basamak)
{
    if (!kayit.bos())
        bicim.deger = Bicim::ondalikCoz(kayit[sutun]);
    // A blank reads as zero here, so emptying a field that held 0 is no change; in tutar it is
    // one, because a blank there reads as null.
    return bagla(sutun, new TutarAlani(etiket, bicim),
                 [basamak](const TutarAlani *a) { return a->deger().value_or(Ondalik()).m(basamak); });
}

MetinAlani *KayitAlanlari::tamSayi(const char *sutun, const QString &etiket, int basamak, int yenide)
{
    const QString ilk = kayit.bos() ? QString::number(yenide) : kayit.metin(sutun);
    return bagla(sutun, new MetinAlani(etiket, {.deger = ilk, .uzunluk = basamak, .izinli = "0123456789"}),
                 [](const MetinAlani *a) { return a->deger().isEmpty() ? -1 : a->deger().toInt(); });
}

void KayitAlanlari::deger(const char *sutun, std::function<QVariant()> oku)
{
    // The baseline is what the reader gives, not the raw column: a stored " Ana" reads as "Ana"
    // now and later, so trimming alone is no change.
    const QVariant ilk = oku();
    baglar.append({sutun, std::move(oku), ilk});
}

Alanlar KayitAlanlari::degisenler() const
{
    Alanlar sonuc;
    for (const Bag &b : baglar)
        if (const QVariant simdi = b.oku(); kayit.bos() || simdi != b.ilk)
            sonuc.append({b.sutun, simdi});
    return sonuc;
}

bool KayitAlanlari::degisti() const
{
    // A new record with untouched defaults gives false here, though degisenler lists its columns.
    return std::ranges::any_of(baglar, [](const Bag &b) { return b.oku() != b.ilk; });
}

Gorev<bool> ikinciKartOnaylandi(QWidget *form, QString varolan)
{
    // An empty varolan gives true at once, without a dialog.
    co_return varolan.isEmpty() ||
        co_await onayIste(form, "Bu kart zaten var", "Yine de kaydet",
                          varolan + " kayıtlı. İkinci bir kart açılırsa hareketler ikisine dağılır ve sonradan "
                                    "birleştirilemez.\n\nYine de yeni kart açılsın mı?",
                          true);
}
