/*
 * Builds three bars that share one frame and differ in what they watch. Each builder makes its bar
 * a child of the window, lets its watchers decide when the bar is visible, and returns it to the
 * caller.
 */
#include "pencere_seritleri.h"

#include "cekirdek/api/sunucu_saati.h"
#include "cekirdek/okunacaklar.h"
#include "cekirdek/saglayicilar.h"
#include "cekirdek/veritabani/izlenen.h"
#include "kabuk/kabuk_parcalari.h"
#include "kabuk/pencere/pencere.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/okunacaklari_goster.h"

using namespace Qt::StringLiterals;

static QWidget *serit(QWidget *pencere, const QString &ikon, Yazi *yazi, QLayout *dugmeler)
{
    // The margin of 16 grows by the width that pencereDugmeleri reports, which keeps the row clear
    // of the window's own buttons.
    auto *s = new Serit(R::c(0xFFF4E5),
                        pay(satir({new VIkon(ikon, R::c(0xC2570C), 17), bosluk(10), esnek(yazi), bosluk(10), dugmeler}),
                            16 + pencereDugmeleri().width(), 5, 10, 5));
    s->setParent(pencere);
    return s;
}

QWidget *yeniSurumSeridi(QWidget *pencere, Kap &kap)
{
    GuncellemeDenetimi &denetim = guncellemeSaglayici(kap);
    auto *yazi = new Yazi({}, yaziTipi(13), R::metin, true);
    auto *guncelle = new AracDugmesi("Güncelle");
    auto *kapat = new IkonDugmesi("kapat", "Kapat", 30, 15);
    QWidget *s = serit(pencere, "yildiz", yazi, satir({guncelle, kapat}, 8));
    QObject::connect(guncelle, &QAbstractButton::clicked, s, [&denetim] { tarayicidaAc(denetim.deger().indir); });
    QObject::connect(kapat, &QAbstractButton::clicked, s, [&denetim] { denetim.kapat(); });
    denetim.izle(s, [=](const GuncellemeDurumu &d) {
        // The brackets belong to the version: "2.4" gives "Yeni sürüm hazır (2.4).", and without a
        // version they vanish too.
        const QString surum = d.sonSurum.isEmpty() ? QString() : u" (%1)"_s.arg(d.sonSurum);
        yazi->setText("Yeni sürüm hazır" + surum + ". Güncellemenizi öneririz.");
        guncelle->setVisible(!d.indir.isEmpty());
        // A required update is left out here, as is one the user has dismissed.
        s->setVisible(d.guncellemeVar && !d.zorunlu && !d.kapatildi);
    });
    return s;
}

// Records are dated by the clock on the wall, so a wrong time zone is a wrong clock too. Turkey keeps one all year.
QWidget *yanlisSaatSeridi(QWidget *pencere, Kap &kap)
{
    constexpr int turkiye = 3 * 3600;
    constexpr int yolculuk = 6 * 3600; // people take their computers along
    auto *yazi = new Yazi("Bilgisayarın tarihi, saati veya saat dilimi yanlış: yeni kayıtlar yanlış güne yazılır.",
                          yaziTipi(13), R::metin, true);
    QWidget *s = serit(pencere, "uyari", yazi, satir({}));
    senkronDurumSaglayici(kap).izle(s, [=](const SenkronDurumu &) {
        // Takes what the clock shows as Turkish time, whatever zone is set. At 13:00 UTC a
        // computer in UTC+1 shows 14:00, read as 11:00 UTC: two hours off, no bar. One in UTC-5
        // shows 08:00, read as 05:00 UTC: eight hours off, so the bar appears.
        const QDateTime duvardaki(QDate::currentDate(), QTime::currentTime(), Qt::OffsetFromUTC, turkiye);
        s->setVisible(std::abs(duvardaki.secsTo(sunucuSaati())) > yolculuk);
    });
    return s;
}

QWidget *okunacaklarSeridi(QWidget *pencere, Kap &kap)
{
    auto *yazi = new Yazi({}, yaziTipi(13), R::metin, true);
    auto *oku = new AracDugmesi("Oku");
    QWidget *s = serit(pencere, "uyari", yazi, satir({oku}));
    QObject::connect(oku, &QAbstractButton::clicked, s, [=, &kap] { (void)okunacaklariGoster(kap, pencere); });

    auto *metinler =
        new Izlenen<QStringList>(veritabaniSaglayici(kap), {"yerel_ayarlar"}, [] { return &okunacaklar::oku; });
    metinler->setParent(s);
    OturumYoneticisi &oturum = oturumSaglayici(kap);
    // Both watchers call this, since either the list or the session may change last. A list that
    // hasn't loaded counts as empty and keeps the bar hidden.
    const auto goster = [=, &oturum] {
        const QStringList hepsi = metinler->yuklendi() ? metinler->deger() : QStringList();
        yazi->setText(hepsi.join(" · "));
        s->setVisible(!hepsi.isEmpty() && oturum.deger().asama == OturumAsamasi::hazir);
    };
    metinler->izle(s, [=](const QStringList &) { goster(); });
    oturum.izle(s, [=](const OturumDurumu &) { goster(); });
    return s;
}
