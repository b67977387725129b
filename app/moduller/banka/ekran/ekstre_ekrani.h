// Brings the movements that a bank lists into the books: each line is reviewed, with what it should become, and then
// posted.
#pragma once

#include "moduller/banka/ekstre/ekstre_servisi.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/veri_tablosu.h"

class IlerlemeCubugu;

struct EkstreKalemi { // a line under review
    banka::BankaEkstresiSatiri satir;
    banka::EkstreIslem islem = banka::EkstreIslem::atla;
    Satir cari = {};
    banka::Eslesme eslesme = {}; // with what is on the account
    bool aktarildi = false;
    QString hata = {}; // why it could not be posted

    bool mukerrer() const { return eslesme.mevcut == banka::Mevcut::var; }
    bool bitti() const { return mukerrer() || aktarildi; }
    bool atlanan() const
    {
        return eslesme.mevcut != banka::Mevcut::yok && islem == banka::EkstreIslem::atla && !bitti();
    }
    bool cariEksik() const { return islem == banka::EkstreIslem::cari && cari.bos() && !bitti(); }
    bool hazir() const { return !bitti() && islem != banka::EkstreIslem::atla && !cariEksik(); }
};

class EkstreEkrani : public Ekran {
public:
    explicit EkstreEkrani(const EkranBaglami &baglam);
    bool kaydedilmemis() const override; // what was chosen for its lines

    void aktarildi(const EkstreKalemi &kalem); // one of the lines that are being posted has been dealt with
    void aktarimBitti();

protected:
    void resizeEvent(QResizeEvent *e) override;
    void keyPressEvent(QKeyEvent *e) override;

private:
    Gorev<> dosyaSectir();
    Gorev<> aktar();
    Gorev<> yenidenEsle(); // somebody may have entered one of them meanwhile
    Gorev<> cariSectir(int no);
    void islemSectir(int no);
    QRect islemYeri() const; // the cell of the selected line, on the screen
    void kalemiAc(); // of the selected line, what is left to choose

    QList<Sutun<EkstreKalemi>> sutunlar();
    EkstreKalemi &kalem(int no);
    bool kullanilir(const QString &id) const; // the account, for statements
    void goster();
    void mesgulVer(bool m);
    QWidget *yardim() const;
    QWidget *ilerleme();

    FiltreSecimi<> *hesap;
    FiltreSecimi<> *suzgec;
    Yazi *dosyaBilgisi;
    Yazi *tutarsizlar; // rows of the file whose money would be missing
    AracDugmesi *dosyaDugmesi;
    AracDugmesi *aktarDugmesi;
    VeriTablosu<EkstreKalemi> *tablo;
    QWidget *tabloYeri;
    QWidget *yardimYeri;
    QWidget *ilerlemeYeri;
    Yazi *ilerlemeYazisi;
    IlerlemeCubugu *cubuk;

    QString dosyaAdi;
    QString hesapId;            // that the lines were read for
    QDate acilis;               // of that account
    banka::EkstreSonucu okunan; // without its lines
    QList<EkstreKalemi> kalemler;
    bool incelendi = false; // the user has chosen something for one of them
    bool mesgul = false;
    QPointer<QWidget> klavyeninYeri; // while it reads or posts
    int aktarilacak = 0; // in the run that is under way
    int sirasi = 0;
};
