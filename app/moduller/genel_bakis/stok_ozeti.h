// What lies on the shelves is worth, and what selling it has earned: the figures of the dashboard that need the cost of
// every card. The invoiced sales of the year stay in memory, so that another period or cost takes no reading; after a
// change only the sales of the cards that it has touched are read again.
#pragma once

#include "cekirdek/deger.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/baglanti.h"
#include "ortak/yerler.h"
#include "temel/ondalik.h"

#include <QDate>
#include <QTimer>

struct StokOzeti {
    Ondalik envanter = {};
    Ondalik ciro = {};    // of invoiced goods, from the day that was asked for until today
    Ondalik maliyet = {}; // of these
    Satirlar eksiler = {}; // cards of which more was sold than there was

    Ondalik kar() const { return ciro - maliyet; }
    bool operator==(const StokOzeti &) const = default;
};

class StokOzetiKaynagi : public Deger<StokOzeti> {
public:
    explicit StokOzetiKaynagi(Kap &kap);
    ~StokOzetiKaynagi() override { *vazgecildi = true; }

    void donemVer(QDate ilk); // it ends today
    void duraklat(bool d);

private:
    struct Satis { // of one card on one day
        int stok;  // its place in the list of ids
        int gun;   // Julian
        qint64 miktar;
        qint64 tutar;
    };
    struct Defter {
        QDate ilk = {};
        Yerler stoklar = {};
        QList<Satis> satislar = {};
    };

    static void ekle(VtDosyasi &d, Defter &defter, const QByteArray &kosul, const QVariantList &degerler);
    static Defter oku(VtDosyasi &d, const QString &sirketId, QDate ilk);
    static Defter yenile(VtDosyasi &d, const QString &sirketId, const Defter &eski, const QSet<QString> &idler);
    static StokOzeti hesapla(const Defter &defter, const Satirlar &stoklar, const Satirlar &receteler, QDate ilk,
                             QDate son);
    void ilerle();
    Gorev<> yurut();

    Kap &kap;
    std::shared_ptr<const Defter> defter;
    QDate donemIlk;
    QSet<QString> dokunulanlar;
    bool hepsiDegisti = true;
    bool hesapEski = true;   // the figures don't follow from what is there
    bool hesaplandi = false; // once
    bool durakli = false;
    bool calisiyor = false;
    QTimer bekleme;
    std::shared_ptr<std::atomic_bool> vazgecildi = std::make_shared<std::atomic_bool>(false);
};
