// The window: which page it shows follows from the session, the update check and its own width.
//
// A shell that a narrow window or the update page covers stays as it is, with its screens and dialogs, and comes back.
// When the user or the company goes, both shells go with everything in them.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "kabuk/kabuk.h"
#include "kabuk/yigin.h"
#include "ortak/bilesenler/katman.h"

class ZelmoraUygulamasi : public QWidget, public GezinmePenceresi {
public:
    explicit ZelmoraUygulamasi(Kap &kap);

    Gezinme *gezinme() const override { return kabuk(); }
    QStringList kaydedilmemisler() const override; // of both shells

    bool defterAcik() const { return basladi; }

protected:
    void resizeEvent(QResizeEvent *) override { goster(); }
    void keyPressEvent(QKeyEvent *e) override;
    void closeEvent(QCloseEvent *e) override;
    void changeEvent(QEvent *e) override;

private:
    enum class Sayfa { yukleniyor, acilamadi, giris, hazirlaniyor, sirketSecimi, masaustu, mobil, guncelleme };
    Gorev<> baslat();
    Sayfa gereken() const;
    QWidget *kur(Sayfa sayfa);
    void goster();
    void kabuklariBirak();
    Gorev<> sorupKapat();
    Kabuk *kabuk() const;

    Kap &kap;
    Yigin *const yigin;
    std::map<Sayfa, KatmanYeri *> sayfalar; // each with the dialogs over it
    std::optional<Sayfa> acik;
    QString acilisHatasi;
    bool basladi = false; // the database is open
    bool soruluyor = false;
    bool kapanabilir = false; // the user has been asked
};
