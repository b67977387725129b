// The head of the document that is being edited: with whom, when, in which currency.
#pragma once

#include "cekirdek/kap.h"
#include "moduller/fatura/fatura_taslagi.h"
#include "ortak/bilesenler/alanlar.h"

class BelgeKarti : public QWidget {
    Q_OBJECT
public:
    BelgeKarti(Kap &kap, FaturaTaslagi &taslak);

    QWidget *ilkAlan() const { return cari; }
    void depoyuAc(); // while goods move with the document

signals:
    void degisti();
    void cariDegisti(const Satir &onceki);
    void satirlarDegisti(); // they have other columns now, and perhaps fewer codes

private:
    void tarihleriEkle(AlanIzgarasi &alanlar);
    void paraEkle(AlanIzgarasi &alanlar);
    template <class Alan, class D> Alan *bagla(Alan *alan, D FaturaTaslagi::*uye);
    void cariyiTazele();
    void cariSecildi();
    bool carininVadesi() const; // nobody has changed the due date
    void vadeVer();             // that of the account
    void dovizSecildi(const QString &kod);
    void senaryoSecildi(const QString &senaryo);
    void kurVer(); // that of the currency on that day

    Kap &kap;
    FaturaTaslagi &t;
    SeciciAlan *cari;
    SecimAlani<> *depo = nullptr; // these only where the kind of document has them
    TarihAlani *vade = nullptr;
    SecimAlani<> *doviz = nullptr;
    TutarAlani *kur = nullptr;
    QList<FaturaOdemesi> kaldirilanlar; // payments that a foreign currency has taken out
};
