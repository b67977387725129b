// E-documents that have gone out or come in. The service holds them and does everything with them, so this screen needs
// a connection.
#pragma once

#include "moduller/ebelge/ebelge_listesi.h"
#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/bilesenler/veri_tablosu.h"

Gorev<> ebelgeAc(QWidget *baglam, Kap &kap, QString id, QString bicim = "pdf"); // in the browser

class EBelgeListesiEkrani : public Ekran {
public:
    EBelgeListesiEkrani(const EkranBaglami &baglam, const EBelgeListesi &tanim);

protected:
    void showEvent(QShowEvent *e) override;

private:
    QList<Sutun<EBelge>> sutunlari() const;
    QList<Oge> eylemler();
    QWidget *bosGorunum() const;
    ApiIstemci::Sorgular sorgu() const;
    void belgeleriAl(const QJsonObject &yanit);
    void goster();
    bool hepsiAktarilir() const; // also those that are not on this page

    Gorev<bool> yurut(Gorev<QString> islem); // which gives what the user is told when it is done
    Gorev<QString> durumlariGuncelle();
    Gorev<> yanitla(EBelge b, bool kabul);
    Gorev<> iceAktar(EBelge b);
    Gorev<> iptalEt(EBelge b);
    Gorev<> makbuzKes();
    Gorev<> paylas(EBelge b);
    Gorev<> excel();

    const EBelgeListesi tanim;
    ApiIstemci &api;
    ApiIstemci::Sorgular sorulan; // by the newest request
    qsizetype toplam = 0;         // documents that the filters let through; the list has the first ones
    bool mesgul = false;

    AramaKutusu *ara;
    FiltreSecimi<> *tur;
    FiltreSecimi<> *durum;
    TarihAlani *ilk;
    TarihAlani *son;
    AracDugmesi *guncelle;
    AracDugmesi *excelDugmesi;
    SunucuIcerigi *liste;
    VeriTablosu<EBelge> *tablo;
};
