// A company at work: the program with its window, used with keys and clicks against the trial service.
#pragma once

#include "cihaz.h"
#include "moduller/kasa/kasalar.h"
#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/gezinme.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/pencere.h"
#include "ortak/bilesenler/tablo_gorunumu.h"
#include "uygulama.h"

#include <QAccessible>

class Isyeri : public testing::Test {
protected:
    explicit Isyeri(const QString &kullanici = DenemeServisi::ana) : servis(klasor.path()), cihaz(servis.adres())
    {
        cihaz.girisYap(kullanici);
        program = new ZelmoraUygulamasi(cihaz.kap());
        pencere = std::make_unique<Pencere>(pay(satir({program}), 0));
        pencere->resize(1440, 900);
        EXPECT_TRUE(olunca([&] { return pencere->dugme("Hızlı İşlem"); }));
    }

    QWidget *kabukta() const { return pencere->dugme("Hızlı İşlem"); } // anything inside the shell
    void ac(const QString &rota)                                       // a list, and waits for its rows
    {
        rotaAc(kabukta(), rota, rota);
        EXPECT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi(); })) << rota.toStdString();
    }
    TabloGorunumu *tablo() const // of the screen that is shown
    {
        for (auto *t : pencere->findChildren<TabloGorunumu *>())
            if (t->isVisible())
                return t;
        return nullptr;
    }

    void satirda(int satir, Qt::Key tus) // presses a key on that row of the list
    {
        tablo()->satirSec(satir);
        tablo()->setFocus();
        tusla(tus);
    }
    // The rows as they read, with the given columns or with all of them.
    QStringList satirlar(const QStringList &sutunlar = {}) const
    {
        auto *t = QAccessible::queryAccessibleInterface(tablo())->tableInterface();
        QStringList sonuc;
        for (int i = 0; i < t->rowCount(); ++i) {
            QStringList hucreler;
            for (int s = 0; s < t->columnCount(); ++s)
                if (sutunlar.isEmpty() || sutunlar.contains(t->columnDescription(s)))
                    hucreler << t->cellAt(i, s)->text(QAccessible::Name);
            sonuc << hucreler.join('|');
        }
        return sonuc;
    }
    void listede(const QStringList &sutunlar, const QStringList &beklenen) // sooner or later
    {
        olunca([&] { return satirlar(sutunlar) == beklenen; });
        EXPECT_EQ(satirlar(sutunlar), beklenen);
    }

    void formAc(const QString &rota)
    {
        rotaAc(kabukta(), rota);
        EXPECT_TRUE(olunca([&] { return Katman::acikMi(kabukta()); }));
    }

    // Fields are found by their label, in the form on top.
    QWidget *alan(const QString &etiket) const
    {
        QWidget *bulunan = nullptr;
        for (auto *a : pencere->findChildren<AlanCercevesi *>())
            if (a->isVisible() && a->focusProxy() && a->focusProxy()->accessibleName() == etiket)
                bulunan = a->focusProxy();
        EXPECT_TRUE(bulunan) << etiket.toStdString();
        return bulunan;
    }
    void doldur(const QString &etiket, const QString &metin)
    {
        QWidget *a = alan(etiket);
        a->setFocus();
        if (auto *kutu = qobject_cast<QLineEdit *>(a))
            kutu->selectAll();
        yazdir(metin);
    }
    void sec(const QString &etiket, const QString &secenek) // whose text begins so
    {
        auto *kutu = static_cast<QComboBox *>(alan(etiket));
        int yer = -1;
        const auto bul = [&] { return (yer = kutu->findText(secenek, Qt::MatchStartsWith)) >= 0; };
        ASSERT_TRUE(olunca(bul)) << secenek.toStdString();
        secenegeGit(kutu, yer);
    }
    static void secenegeGit(QComboBox *kutu, int yer)
    {
        kutu->setFocus();
        while (kutu->currentIndex() != yer)
            tusla(kutu->currentIndex() < yer ? Qt::Key_Down : Qt::Key_Up);
    }
    void ara(const QString &metin)
    {
        for (auto *kutu : pencere->findChildren<AramaKutusu *>())
            if (kutu->isVisible())
                kutu->setFocus();
        yazdir(metin);
    }
    void sectir(const QString &etiket, const QString &aranan) // a record, in its picker
    {
        auto *kutu = static_cast<QAbstractButton *>(alan(etiket));
        QTest::mouseClick(kutu, Qt::LeftButton);
        yazdir(aranan);
        tusla(Qt::Key_Return);
        EXPECT_TRUE(olunca([&] { return kutu->text().contains(aranan); }));
    }
    void kaydet(const QString &bildirim)
    {
        bekle(kasalarSaglayici(cihaz.kap()).ilk()); // nobody is faster than the first list
        tusla(Qt::Key_F9);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor(bildirim); })) << bildirim.toStdString();
        EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); })) << bildirim.toStdString();
    }

    void sorulur(const QString &baslik) // before the form saves; it is closed without
    {
        tusla(Qt::Key_F9);
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor(baslik); })) << baslik.toStdString();
        tusla(Qt::Key_Escape);
        EXPECT_TRUE(olunca([&] { return pencere->dugme("Kaydet")->isEnabled(); }));
        tusla(Qt::Key_Escape);
        pencere->bas("Kaydetmeden kapat");
        EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    }
    void reddedilir(const QString &mesaj) // what was tried last
    {
        EXPECT_TRUE(olunca([&] { return pencere->yaziyor(mesaj); })) << mesaj.toStdString();
        EXPECT_FALSE(Katman::acikMi(kabukta())) << mesaj.toStdString();
        bildir(kabukta(), "…"); // takes its place
    }

    // What the user is told of questions to the service, after somebody has left the page that asked and the network
    // has failed. It would pass for a failure of whatever he does by then.
    QStringList sonradanDuyulan(const std::function<void()> &birak)
    {
        QStringList hatalar;
        const auto onceki = std::exchange(gorev::sahipsizHata, [&](const std::exception_ptr &hata) {
            try {
                std::rethrow_exception(hata);
            } catch (const ApiHatasi &h) {
                hatalar << h.kod;
            }
        });
        EXPECT_TRUE(olunca([&] { return servis.bekletilen(); }));
        birak();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        servis.dur();
        EXPECT_FALSE(cihaz.esitle());
        gorev::sahipsizHata = onceki;
        hatalar.removeAll("VAZGECILDI"); // of which nobody is told
        return hatalar;
    }

    QTemporaryDir klasor;
    DenemeServisi servis;
    Cihaz cihaz;
    ZelmoraUygulamasi *program;
    std::unique_ptr<Pencere> pencere;
};

// Somebody who may look at everything and change nothing.
class Izleyen : public Isyeri {
protected:
    Izleyen() : Isyeri(DenemeServisi::izleyen) {}
};
