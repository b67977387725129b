/*
 * Works out a draft's figures in memory and trims the draft to what its kind can store. Totals and
 * trimming both pass each line through girdi(), so what is shown and what is saved start from the
 * same VAT and withholding.
 */
#include "fatura_taslagi.h"

#include "cekirdek/senkron/yerel_yazici.h"
#include "fatura_turleri.h"

FaturaSatiri::FaturaSatiri(const QString &tip, const QString &ad) : anahtar(YerelYazici::yeniId()), tip(tip), ad(ad) {}

bool FaturaTaslagi::mustahsil() const { return mustahsilTuru(tur); }
bool FaturaTaslagi::tedarikciNoVar() const { return tedarikciNoluTur(tur); }

SatirGirdisi FaturaTaslagi::girdi(const FaturaSatiri &satir) const
{
    // Copies only the calculation part; the line keeps its own VAT rate until turuneUydur() writes
    // the result back.
    SatirGirdisi g = satir;
    if (mustahsil()) {
        g.kdv = 0;
        g.tevkifatOrani = {};
    }
    return g;
}

BelgeToplami FaturaTaslagi::toplam() const
{
    QList<SatirGirdisi> girdiler;
    for (const FaturaSatiri &s : satirlar)
        girdiler << girdi(s);
    return FaturaHesap::toplam(girdiler, kur(), mustahsil() ? kesintiler : Kesintiler());
}

Ondalik FaturaTaslagi::odenen() const
{
    Ondalik sonuc;
    for (const FaturaOdemesi &o : odemeler)
        sonuc += o.tutar;
    return sonuc;
}

void FaturaTaslagi::vadeVer()
{
    // A term of 30 days turns 15 January into 14 February; without a term the due date stays as it
    // was.
    if (const qint64 gun = cari.sayi("vade_gun"); gun > 0)
        vade = tarih.addDays(gun);
}

void FaturaTaslagi::depoSec(const QString &yeni)
{
    depoId = yeni;
    for (FaturaSatiri &s : satirlar)
        s.depoId.clear();
}

void FaturaTaslagi::turuneUydur()
{
    // Everything in as many places as are stored: more of them would give other totals than those that are read back.
    kesintiler = mustahsil() ? Kesintiler{kesintiler.stopaj.y(2), kesintiler.sgk.y(2)} : Kesintiler();
    if (dovizSatis)
        dovizSatis = dovizSatis->y(6);
    for (FaturaSatiri &s : satirlar) {
        static_cast<SatirGirdisi &>(s) = girdi(s);
        s.fiyat = s.fiyat.y(6);
        s.iskonto = s.iskonto.y(4);
        // The code belongs to FaturaSatiri and not to SatirGirdisi, so girdi() can't clear it
        // along with the rate.
        if (mustahsil())
            s.tevkifatKodu.clear();
    }
    for (FaturaOdemesi &o : odemeler)
        o.tutar = o.tutar.y(2);
}

bool FaturaTaslagi::ayniIcerik(const FaturaTaslagi &o) const
{
    // The e-document number is compared only where it is the supplier's. Lines and payments count
    // in their order, so moving one is a change.
    const auto baslik = [](const FaturaTaslagi &t) {
        return std::make_tuple(t.tur, t.cari.metin("id"), t.tarih, t.vade, t.depoId, t.senaryo, t.dovizKod, t.dovizAlis,
                               t.dovizSatis, t.aciklama, t.tedarikciNoVar() ? t.ebelgeNo : QString(), t.teslimTarihi,
                               t.gecerlilikTarihi, t.ekBilgi, t.kesintiler.stopaj, t.kesintiler.sgk);
    };
    return baslik(*this) == baslik(o) && satirlar == o.satirlar && odemeler == o.odemeler;
}
