/*
 * Builds a centred card that asks for a newer version and keeps it in step with the update check.
 * The widgets are made once; the watcher at the end writes the message and switches the download
 * button as states arrive. Both buttons work on the same checker: one opens its download address
 * in the browser, the other asks it to check again.
 */
#include "guncelleme_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "cekirdek/surum.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/dugme.h"

using namespace Qt::StringLiterals;

GuncellemeEkrani::GuncellemeEkrani(Kap &kap)
{
    auto ortali = [](QWidget *w) { return hizali(w, Qt::AlignHCenter); };
    auto yazi = [](const QString &metin, const QFont &tip, const QColor &renk) {
        Yazi *y = (new Yazi(metin, tip, renk))->sarili();
        y->setAlignment(Qt::AlignCenter);
        return y;
    };
    auto *rozet = new Cizim({64, 64}, [](QPainter &p, const QRectF &r) {
        yuvarlak(p, r, 32, R::c(0xFFF4E5));
        ikonCiz(p, "yenile", {18, 18}, 28, R::turuncu);
    });
    // Left empty here, since its text depends on the state; the watcher below fills it.
    auto *mesaj = yazi({}, yaziTipi(13.5), R::etiket);
    auto *indir = new AracDugmesi("Yeni kurulum dosyasını indir", "indir", DugmeTuru::birincil);
    indir->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    indir->setFixedHeight(44);
    auto *tekrar = new AracDugmesi("Tekrar kontrol et");
    ortala(beyazKart(440, sutun({
                              ortali(new Logo(Logo::renkli, 38)),
                              bosluk(22),
                              ortali(rozet),
                              bosluk(18),
                              yazi("Güncelleme gerekli", yaziTipi(20, QFont::Bold), R::metin),
                              bosluk(8),
                              mesaj,
                              bosluk(8),
                              yazi("Verileriniz güvende; güncellemeden sonra kaldığınız yerden devam edersiniz.",
                                   yaziTipi(12.5), R::ikincil),
                              bosluk(22),
                              indir,
                              bosluk(10),
                              ortali(tekrar),
                              bosluk(14),
                              yazi("Kullandığınız sürüm: " + uygulama::surum, yaziTipi(11.5), R::ikincil),
                          })));

    GuncellemeDenetimi &denetim = guncellemeSaglayici(kap);
    // The address is read at the click and not when the button is built, so one that a later check
    // brings is followed without connecting again.
    connect(indir, &QAbstractButton::clicked, this, [&denetim] { tarayicidaAc(denetim.deger().indir); });
    connect(tekrar, &QAbstractButton::clicked, this, [&denetim] { (void)denetim.kontrol(); });
    // A state without a message gets a fixed sentence, and one without a download address disables
    // the button, so a click can't open an empty address.
    denetim.izle(this, [=](const GuncellemeDurumu &d) {
        mesaj->setText(d.mesaj.isEmpty() ? "Programın yeni sürümünü yüklemeniz gerekiyor." : d.mesaj);
        indir->setEnabled(!d.indir.isEmpty());
    });
    setFocusProxy(indir);
}
