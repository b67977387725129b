/*
 * Stacks each opened screen as a page over the home page, with a title bar and back button of its
 * own. ekranAc adds to sayfalar, and geri takes the topmost page off again once unsaved work may
 * be given up; the back button, the Escape and Back keys and ekranKapat all lead there. The list
 * and the stack widget have to change together, because the route shown and the page to return to
 * are read from the list.
 */
#include "mobil_kabuk.h"

#include "asistan/asistan_katmani.h"
#include "cekirdek/saglayicilar.h"
#include "kabuk_parcalari.h"
#include "kayan_ekran.h"
#include "mobil_ana_sayfa.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "pencere/pencere.h"

MobilKabuk::MobilKabuk(Kap &kap) : Kabuk(kap, KabukTuru::Mobil), anaSayfa(new MobilAnaSayfa(kap)), yigin(new Yigin)
{
    auto *ustKenar = new Serit({});
    ustKenar->setFixedHeight(pencereDugmeleri().height());
    setLayout(sutun({surukleAlani(ustKenar), esnek(yigin)}));
    yigin->goster(anaSayfa);
    setFocusProxy(yigin);
    // Read once, when the shell is built: a later change of session neither adds nor removes this
    // layer.
    if (const auto &bilgi = oturumSaglayici(kap).deger().bilgi; !bilgi || !bilgi->garsonCihazi())
        new AsistanKatmani(this);
}

void MobilKabuk::ekranAc(const QString &rota, const QString &ad)
{
    auto *geriDugmesi = new IkonDugmesi("sol", "Geri", 40, 22, Qt::white, R::saydam(Qt::white, .16));
    connect(geriDugmesi, &QAbstractButton::clicked, this, [this] { (void)geri(); });
    auto *baslik = new Yazi(ad, yaziTipi(16, QFont::Bold), Qt::white, true);
    auto *ust = new Serit({}, pay(satir({geriDugmesi, esnek(baslik)}, 8), 8, 0, 14, 0));
    ust->setFixedHeight(56);

    Ekran *ekran = ekranKaydiSaglayici(kap).olustur(baglam(rota));
    auto *sayfa = new QWidget;
    sayfa->setLayout(sutun({ust, esnek(new KayanEkran(ekran))}));
    yigin->goster(sayfa);
    odagiVer(ekran);
    sayfalar << Sayfa{sayfa, ekran, baslik};
    emit gosterilenDegisti();
}

void MobilKabuk::ekranRotasiDegistir(Ekran *ekran, const QString &, const QString &ad)
{
    for (const Sayfa &s : sayfalar)
        if (s.ekran == ekran)
            s.baslik->setText(ad);
}

Gorev<> MobilKabuk::geri()
{
    if (sayfalar.isEmpty())
        co_return;
    // A copy, since the list may change while the coroutine waits for the answer.
    const Sayfa giden = sayfalar.last();
    const bool sorulur = giden.ekran->kaydedilmemis();
    if (!co_await islerBirakilir(this, sorulur ? QStringList(giden.baslik->text()) : QStringList()))
        co_return;
    // Another page may have come above it meanwhile.
    if (!sayfalar.removeIf([&](const Sayfa &s) { return s.govde == giden.govde; }))
        co_return;
    giden.govde->deleteLater(); // its own button may have brought us here
    yigin->goster(sayfalar.isEmpty() ? anaSayfa : sayfalar.last().govde);
    odagiVer(yigin->gosterilen());
    emit gosterilenDegisti();
}

QStringList MobilKabuk::kaydedilmemisler() const
{
    QStringList adlar;
    if (anaSayfa->kaydedilmemis())
        adlar << "Ana Sayfa";
    for (const Sayfa &s : sayfalar)
        if (s.ekran->kaydedilmemis())
            adlar << s.baslik->text();
    return adlar;
}

bool MobilKabuk::tusla(const QKeyEvent *e)
{
    const bool geriTusu = e->key() == Qt::Key_Escape || e->key() == Qt::Key_Back;
    // A held key repeats, and without this test it would close page after page. On the home page
    // the key is left to others.
    if (!geriTusu || e->isAutoRepeat() || sayfalar.isEmpty())
        return false;
    (void)geri();
    return true;
}
