/*
 * Opens a window with one card for each kitchen ticket it is given, on which the user can try to
 * print it again or give it up. A card talks to the printer service itself. Once its ticket is
 * settled it takes itself away and calls `bitti`, by which the window counts down to its closing
 * line. A card whose attempt fails stays and can be used again.
 */
#include "basilamayanlar.h"

#include "moduller/restoran/adisyon.h"
#include "moduller/restoran/mutfak_yazici.h"
#include "ortak/bilesenler/cift_dokunus.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/form.h"

namespace {
class BasilamayanFis : public QWidget {
public:
    BasilamayanFis(MutfakYazici &yazici, const QJsonObject &fis, std::function<void()> bitti)
        : yazici(yazici)
        , id(adisyon::metin(fis, "id"))
        , bitti(std::move(bitti))
    {
        const bool iptal = adisyon::metin(fis, "tur") == "iptal";
        const QString yer = adisyon::metin(fis, "masa") + " · " + adisyon::metin(fis, "istasyon");
        neden = (new Yazi(adisyon::metin(fis, "hata"), yaziTipi(12), R::ikincil))->sarili();
        connect(dene, &QAbstractButton::clicked, this, [this] { (void)yenidenDene(); });
        connect(birak, &QAbstractButton::clicked, this, [this] { (void)vazgec(); });
        setLayout(pay(
            satir({hizali(new VIkon(iptal ? "kapat" : "masraf", R::hata, 20), Qt::AlignTop), bosluk(12),
                   esnek(sutun({(new Yazi(yer + (iptal ? " (iptal fişi)" : ""), yaziTipi(14, QFont::Bold)))->sarili(),
                                neden, bosluk(8), satir({dene, birak, esnek()}, 8)},
                               2))}),
            14, 12, 14, 12));
        new CiftDokunus(this);
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect(), 10, R::acikPanel, R::ayirac);
    }

private:
    // A ticket that was printed, or that is in other hands, ends the card. Otherwise the new
    // reason replaces the old one on the card, and the buttons come back for another try.
    Gorev<> yenidenDene()
    {
        calisir(dene, true);
        try {
            const MutfakYazici::Sonuc sonuc = co_await yazici.yenidenBas(id);
            // Leaves without calisir(dene, false): the card is going, and its buttons stay locked
            // until it has.
            if (sonuc.basildi)
                co_return gider("Fiş basıldı.");
            if (sonuc.baskasinda)
                co_return gider(sonuc.neden, RozetTuru::bilgi);
            neden->setText(sonuc.neden);
            bildir(this, "Fiş yine basılamadı.", RozetTuru::hata);
        } catch (const std::exception &) {
            hataGoster(this);
        }
        calisir(dene, false);
    }
    Gorev<> vazgec()
    {
        calisir(birak, true);
        try {
            co_await yazici.vazgec(id);
            co_return gider("Fişten vazgeçildi.");
        } catch (const std::exception &) {
            hataGoster(this);
        }
        calisir(birak, false);
    }
    // Called from a coroutine of this same card, so the card must not be deleted on the spot:
    // deleteLater waits for the event loop. Until then hide() takes it out of the layout, so that
    // the gap closes at once.
    void gider(const QString &mesaj, RozetTuru tur = RozetTuru::basari)
    {
        bildir(this, mesaj, tur);
        hide();
        deleteLater();
        bitti();
    }
    // Locks both buttons for one request, so that a ticket can't be printed again and given up at
    // the same time.
    void calisir(AracDugmesi *hangisi, bool c)
    {
        hangisi->setMesgul(c);
        (hangisi == dene ? birak : dene)->setEnabled(!c);
    }

    MutfakYazici &yazici;
    const QString id;
    const std::function<void()> bitti;
    Yazi *neden;
    // Initialised here, so both buttons exist before the constructor's body connects them and lays
    // them out.
    AracDugmesi *const dene = new AracDugmesi("Yeniden dene", "yazdir", DugmeTuru::birincil);
    AracDugmesi *const birak = new AracDugmesi("Vazgeç", "kapat");
};

class Basilamayanlar : public FormPenceresi<> {
public:
    Basilamayanlar(MutfakYazici &yazici, const QJsonArray &fisler)
        : FormPenceresi({.baslik = "Basılamayan mutfak fişleri",
                         .ikon = "restoran",
                         .renk = R::hata,
                         .kaydetMetni = {},
                         .vazgecMetni = "Kapat"})
        , kalan(int(fisler.size()))
    {
        auto *liste = sutun({tamam}, 8);
        // With three tickets `kalan` goes 2, 1, 0 as the cards end, and only the last step shows
        // the line.
        for (const QJsonObject &fis : nesneler(fisler))
            liste->addWidget(new BasilamayanFis(yazici, fis, [this] { tamam->setVisible(--kalan == 0); }));
        // With an empty array there is nothing to count down, so the line shows from the start.
        tamam->setHidden(kalan > 0);
        govdeVer(liste);
        parmakBoyuVer(this);
    }

private:
    Yazi *const tamam = new Yazi("Hepsi tamam.", yaziTipi(14), R::ikincil);
    int kalan;
};
} // namespace

Gorev<> basilamayanlariGoster(QWidget *kimden, Kap &kap, QJsonArray fisler)
{
    co_await formAc(kimden, new Basilamayanlar(mutfakYaziciSaglayici(kap), fisler));
}
