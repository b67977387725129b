#include "ekran_kaydi.h"

#include "odak_yeri.h"

#include <QUrl>
#include <QUrlQuery>

static const QString ozel = "/ozel/";

void EkranKaydi::ekran(const QString &yol, EkranYap yap) { ekranlar[yol] = std::move(yap); }
void EkranKaydi::eylem(const QString &rota, Eylem calistir) { eylemler[rota] = std::move(calistir); }

const EkranKaydi::Eylem *EkranKaydi::eylem(const QString &rota) const
{
    const auto bulunan = eylemler.constFind(rota);
    return bulunan == eylemler.cend() ? nullptr : &*bulunan;
}

Ekran *EkranKaydi::olustur(const EkranBaglami &baglam) const
{
    Ekran *ekran = QUrl(baglam.rota).path() == "/" ? anaSayfa(baglam, {}) : icerik(baglam);
    // Its keys bring one. Without it, a button that is switched off while it works would leave the keyboard to one of
    // the shell, which the next Enter would press.
    if (std::ranges::none_of(ekran->children(), [](QObject *o) { return dynamic_cast<OdakYeri *>(o); }))
        new OdakYeri(ekran);
    return ekran;
}

Ekran *EkranKaydi::icerik(const EkranBaglami &baglam) const
{
    const QUrl url(baglam.rota);
    const QString yol = url.path();
    Parametreler parametreler;
    for (const auto &[ad, deger] : QUrlQuery(url).queryItems(QUrl::FullyDecoded))
        parametreler.insert(ad, deger);

    const auto bulunan = ekranlar.constFind(yol.startsWith(ozel) ? ozel : yol);
    if (bulunan == ekranlar.cend())
        return bulunmayan(baglam, parametreler);
    return (*bulunan)(baglam, parametreler);
}
