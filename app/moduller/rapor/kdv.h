// The VAT of a period, for a look before the declaration: what sales owe, what purchases and expenses give back.
#pragma once

#include "cekirdek/veritabani/vt_dosyasi.h"
#include "ortak/rapor_ortak.h"

struct KdvOrani {
    int oran = 0; // whole percent
    Ondalik satisMatrahi = {};
    Ondalik satisKdv = {};
    Ondalik alisMatrahi = {};
    Ondalik alisKdv = {};

    Ondalik fark() const { return satisKdv - alisKdv; }
};

struct KdvAyi {
    int ay = 0; // see aySirasi
    Ondalik hesaplanan = {};
    Ondalik indirilecek = {};

    Ondalik fark() const { return hesaplanan - indirilecek; } // below zero: carried forward
};

struct KdvSonucu {
    QList<KdvOrani> oranlar = {}; // ascending, as the months
    QList<KdvAyi> aylar = {};
    Ondalik tevkifat = {}; // withheld by the buyers; it is not part of the difference

    Ondalik hesaplanan() const { return topla(oranlar, &KdvOrani::satisKdv); }
    Ondalik indirilecek() const { return topla(oranlar, &KdvOrani::alisKdv); }
    Ondalik fark() const { return hesaplanan() - indirilecek(); }
};

KdvSonucu kdvHesapla(VtDosyasi &d, const QString &sirketId, const Donem &donem);
