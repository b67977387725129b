/*
 * Finds the shell or screen around a widget by climbing its parents, and hands the call on to it.
 * From a dialog the way to the shell leads through its window. Where none is found, opening,
 * closing and renaming do nothing. Whether work may be dropped is decided in a coroutine, which
 * refuses while an unsaved screen is being written and otherwise asks the user.
 */
#include "gezinme.h"

#include "bildirim.h"
#include "cekirdek/saglayicilar.h"
#include "ekran_kaydi.h"

using namespace Qt::StringLiterals;

// Starts with the widget itself and gives null for null, so that lookups can be chained. The cast
// can go sideways: Gezinme is no QWidget, but a widget can be both.
template <class T> static T *icindeBul(QWidget *w)
{
    for (; w; w = w->parentWidget())
        if (auto *bulunan = dynamic_cast<T *>(w))
            return bulunan;
    return nullptr;
}

static Gezinme *gezinmeBul(QWidget *kimden)
{
    if (auto *gezinme = icindeBul<Gezinme>(kimden))
        return gezinme;
    const auto *pencere = icindeBul<GezinmePenceresi>(kimden);
    return pencere ? pencere->gezinme() : nullptr;
}

static QString menudekiAd(Kap &kap, const QString &rota)
{
    if (const auto &bilgi = oturumSaglayici(kap).deger().bilgi)
        for (const MenuGrubu &g : bilgi->menu())
            for (const MenuOgesi &o : g.ogeler())
                if (o.rota() == rota)
                    return o.ad();
    // A route that the menu lacks, or one asked for before the session has its data, is named by
    // itself.
    return rota;
}

void rotaAc(QWidget *kimden, const QString &rota, const QString &ad)
{
    auto *gezinme = gezinmeBul(kimden);
    if (!gezinme)
        return;
    const EkranBaglami baglam = gezinme->baglam(rota);
    if (const auto *eylem = ekranKaydiSaglayici(baglam.kap).eylem(rota))
        (*eylem)(kimden, baglam);
    else
        gezinme->ekranAc(rota, ad.isEmpty() ? menudekiAd(baglam.kap, rota) : ad);
}

void ekranKapat(QWidget *ekrandan)
{
    auto *ekran = icindeBul<Ekran>(ekrandan);
    if (auto *gezinme = icindeBul<Gezinme>(ekran))
        gezinme->ekranKapat(ekran);
}

void ekranRotasiDegistir(QWidget *ekrandan, const QString &yeniRota, const QString &ad)
{
    auto *ekran = icindeBul<Ekran>(ekrandan);
    if (auto *gezinme = icindeBul<Gezinme>(ekran))
        gezinme->ekranRotasiDegistir(ekran, yeniRota, ad);
}

Gorev<bool> islerBirakilir(QWidget *kimden)
{
    const auto *pencere = dynamic_cast<GezinmePenceresi *>(kimden->window());
    return islerBirakilir(kimden, pencere ? pencere->kaydedilmemisler() : QStringList());
}

Gorev<bool> islerBirakilir(QWidget *kimden, QStringList kaydedilmemisler)
{
    if (kaydedilmemisler.isEmpty())
        co_return true;
    // Counts a widget only when its `yazilan` is not zero and its screen still has unsaved work; a
    // screen that already calls itself saved doesn't hold up the closing.
    const auto yaziliyor = [](QWidget *w) {
        const auto *ekran = w->property("yazilan").toInt() ? icindeBul<Ekran>(w) : nullptr;
        return ekran && ekran->kaydedilmemis();
    };
    if (std::ranges::any_of(kimden->window()->findChildren<QWidget *>(), yaziliyor)) { // whatever the user would answer
        bildir(kimden, "Kayıt sürüyor; bitince yeniden deneyin.", RozetTuru::uyari);
        co_return false;
    }
    // One title gives "Depolar" ekranında, two give 2 ekranda (Depolar, Cariler).
    const QString nerede = kaydedilmemisler.size() == 1
                               ? u"\"%1\" ekranında"_s.arg(kaydedilmemisler.first())
                               : u"%1 ekranda (%2)"_s.arg(kaydedilmemisler.size()).arg(kaydedilmemisler.join(", "));
    co_return co_await onayIste(kimden, "Kaydedilmemiş değişiklikler", "Kaydetmeden kapat",
                                nerede + " kaydedilmemiş değişiklikler var. Kapatırsanız kaybolur.", true);
}
