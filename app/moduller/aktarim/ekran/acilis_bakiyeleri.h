// The cash boxes and bank accounts, each with the opening balance that it has and a field for another one. Only what is
// filled in is changed.
#pragma once

#include "moduller/aktarim/aktarim_servisi.h"
#include "ortak/bilesenler/alanlar.h"
#include "ortak/bilesenler/kabuk_turu.h"

class AcilisBakiyeleri : public QWidget {
public:
    AcilisBakiyeleri(AktarimServisi &servis, KabukTuru kabuk);

    Gorev<> yukle(); // what has been typed stays
    void temizle();
    bool girilmis() const;
    // None when something can't be saved as it stands, which is marked then.
    std::optional<QList<AcilisBakiyesi>> girilenler();
    // Which of those have an opening of an earlier day than this, in words.
    QStringList dahaOnceAcilanlar(QDate acilis) const;

protected:
    void showEvent(QShowEvent *) override { (void)yukle(); } // an account may have been opened meanwhile

private:
    struct Girdi {
        AcilisYeri yer;
        TutarAlani *tutar = nullptr;
        TutarAlani *kur = nullptr; // none for lira
    };
    void kur(const QList<AcilisYeri> &yeniler);
    QWidget *yerSatiri(const AcilisYeri &yer);
    QWidget *kart(const QString &baslik, const QString &bos, const QString &tur, const QList<AcilisYeri> &yerler);

    AktarimServisi &servis;
    const KabukTuru kabuk;
    QBoxLayout *const govde;
    QList<AcilisYeri> yerler;
    QList<Girdi> girdiler;
};
