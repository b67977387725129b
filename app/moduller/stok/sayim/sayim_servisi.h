// The rules of counts. Nothing else writes them.
#pragma once

#include "cekirdek/servis.h"
#include "sayim_satirlari.h"
#include "temel/ondalik.h"

bool sayimIslendi(const Satir &sayim); // otherwise it is still a draft

// For whoever applies a count while the books lack what the service would still bring.
inline constexpr char eksikHareketUyarisi[] =
    "\n\nSunucuya ulaşılamıyor: başka cihazlarda satılan mal ve reçeteli satışların hammaddeleri stoktan sonradan "
    "düşer, kalan sayılandan az görünür. Bağlantı gelince işleyin.";

// The rows of stokSorgusu for a count of this warehouse. Where that has no cost of its own, since its goods came by
// transfer, they cost what they do in the whole company. Their `ortalamaMaliyet` is what a difference is posted with.
Satirlar sayimStoklari(VtDosyasi &d, const QString &sirketId, const QString &depoId, const QStringList &idler);

class SayimServisi : public Servis {
public:
    static constexpr int enCokSatir = 500;

    explicit SayimServisi(Kap &kap);

    // A count is saved as a draft as often as needed, also by several people: of an existing one only what differs from
    // `acilan` is written, line by line. Where another has counted the same line meanwhile, it is refused and names
    // him. Applying it writes the differences as movements, once: what was counted against what was there at that time.
    Gorev<QString> kaydet(QString ad, QString depoId, QList<SayimSatiri> satirlar, Satir acilan = {});
    Gorev<int> isle(QString id); // how many movements it wrote
    // The goods of which something was written since they were counted that may have been counted or not, by name.
    Gorev<QStringList> belirsizler(QString id);
    // Both in one write: a count that can't be applied leaves no draft behind, which would set the stock back later.
    Gorev<int> kaydetVeIsle(QString ad, QString depoId, QList<SayimSatiri> satirlar);
    Gorev<> sil(Satir sayim);
};

inline SayimServisi &sayimServisiSaglayici(Kap &kap) { return servis<SayimServisi>(kap); }
