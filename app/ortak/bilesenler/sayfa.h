// What a screen is put together from, from top to bottom: header, tool row, body.
//
//     setLayout(sutun({
//         new SayfaBasligi(*this, {.baslik = "Cari Listesi", .ikon = "cari", .renk = mavi}, {yeni, duzenle, sil}),
//         new AracSatiri(kabuk, {ara, durum}),
//         esnek(new ListeGovdesi(kabuk, tablo)),
//     }));
//     new KisayolKapsami(this, {{"F2", yeni}, {"Del", sil}});
#pragma once
#include "cekirdek/deger.h"
#include "cekirdek/hatalar.h"
#include "dugme.h"
#include "kabuk_turu.h"
#include "odak_yeri.h"
#include "secim.h"
#include "tablo_gorunumu.h"

struct BaslikBicimi {
    QString baslik = {};
    QString altBaslik = {};
    QString ikon = "belge";
    QColor renk = R::marka;
};
// Icon, title and the screen's buttons, with the screen's help video at the end. The phone shell shows the title
// itself. Before a button acts, the selected row comes into view.
class SayfaBasligi : public QWidget {
public:
    SayfaBasligi(const Ekran &ekran, const BaslikBicimi &bicim, const QList<Oge> &eylemler = {}); // see eylemler.h
    void altBaslikVer(const QString &metin);

private:
    Yazi *altBaslik = nullptr;
};

class AracSatiri : public QWidget { // search box, filters, buttons
public:
    AracSatiri(KabukTuru kabuk, Ogeler ogeler);
};

class ListeGovdesi : public QWidget { // room around the table
public:
    ListeGovdesi(KabukTuru kabuk, QWidget *govde);
};

struct BosBicimi {
    QString baslik = {};
    QString aciklama = {};
    QString ikon = "belge";
};
class BosDurum : public QWidget { // stands where there is nothing to show
public:
    explicit BosDurum(const BosBicimi &bicim, QWidget *eylem = nullptr);
};

// Until the list is loaded that the rows come from, nothing stands in their place, or why it can't be read.
template <class T> void listeyiBekle(TabloGorunumu *tablo, const Deger<T> &liste)
{
    auto goster = [tablo, &liste, yer = QPointer<QWidget>()]() mutable {
        delete yer;
        if (liste.yuklendi())
            return;
        yer = liste.hata() ? new BosDurum({"Liste okunamadı", hataMetni(liste.hata()), "uyari"}) : new QWidget;
        tablo->bosVer(yer);
    };
    goster();
    QObject::connect(&liste, &DegerTemeli::degisti, tablo, goster);
}

// The rows of a table follow the list. `bos` gives what stands there while none is shown, and is told whether the list
// itself has none.
using BosYap = std::function<QWidget *(bool listeBos)>;
template <class Tablo, class T> void listeyiGoster(Tablo *tablo, Deger<QList<T>> &liste, BosYap bos)
{
    listeyiBekle(tablo, liste);
    liste.izle(tablo, [=](const QList<T> &satirlar) {
        tablo->bosVer(bos(satirlar.isEmpty()));
        tablo->satirlariVer(satirlar);
    });
}
template <class Tablo, class T> void listeyiGoster(Tablo *tablo, Deger<QList<T>> &liste, const BosBicimi &bos)
{
    listeyiGoster(tablo, liste, [bos](bool) { return new BosDurum(bos); });
}

struct BilgiBicimi {
    bool sayisal = false;
    bool kalin = false;
    QColor renk = R::metin;
};
class BilgiSatiri : public QWidget { // a label at the left, its value at the right
public:
    BilgiSatiri(const QString &etiket, const QString &deger, const BilgiBicimi &bicim = {});
};

// Keys of a screen. They work wherever the focus is inside it, as soon as it is shown, and never while a dialog is
// open. Holding a key down counts once. Delete belongs to the text while someone types.
class KisayolKapsami : public QObject {
public:
    struct Eylem {
        Eylem(QAbstractButton *dugme); // presses the button, if it is enabled
        template <class F>
            requires std::invocable<F>
        Eylem(F islev) : islev(std::move(islev))
        {
        }
        std::function<void()> islev;
    };
    using Kisayollar = QList<std::pair<const char *, Eylem>>;
    KisayolKapsami(QWidget *ekran, const Kisayollar &kisayollar);

protected:
    bool eventFilter(QObject *o, QEvent *e) override;

private:
    QWidget *const ekran;
    OdakYeri *const odak;
};
