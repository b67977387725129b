// The rules of what a company defines once: units of measure and the series that documents are numbered in.
#pragma once

#include "cekirdek/servis.h"

class TanimServisi : public Servis {
public:
    using Servis::Servis;

    // Cards and services name their unit by its name, so one that is in use can't get another one, or be deleted.
    Gorev<QString> birimKaydet(Alanlar degerler, Satir acilan = {});
    Gorev<> birimSil(Satir birim);

    // Only of an existing series: these come from the service, which gives the numbers.
    Gorev<QString> seriKaydet(Alanlar degerler, Satir seri);
};

inline TanimServisi &tanimServisiSaglayici(Kap &kap) { return servis<TanimServisi>(kap); }

QString seriAdi(const QString &belgeTur);
QString ornekNumara(const QString &onek, bool yilli, int hane, int yil);
