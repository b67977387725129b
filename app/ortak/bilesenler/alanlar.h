// The fields of a form. Each knows its value, tells when the user has changed it, and checks itself when the form is
// saved. A field that is hidden or disabled is not checked.
//
//     auto *tutar = new TutarAlani("Tutar (TL)", {.deger = teklif, .zorunlu = true});
//     connect(tutar, &AlanCercevesi::degisti, this, &TahsilatFormu::hesapla);
#pragma once
#include "cekirdek/deger.h"
#include "cekirdek/veritabani/satir.h"
#include "secim.h"
#include "temel/bicim.h"

// Label, control, hint and error line. Also frames controls that are no field of their own.
class AlanCercevesi : public QWidget {
    Q_OBJECT
public:
    AlanCercevesi(const QString &etiket, QWidget *denetim, bool zorunlu = false, const QString &ipucu = {});

    void etiketVer(const QString &yeni);
    bool dogrula();                                       // marks the field when something is wrong with it
    void hataVer(const QString &mesaj);                   // an empty message takes the mark away
    bool degismis() const { return kullaniciDegistirdi; } // by the user since it was last given a value

signals:
    void degisti(); // by the user

protected:
    AlanCercevesi(const QString &etiket, bool zorunlu, const QString &ipucu);
    void denetimVer(QWidget *denetim);

    virtual QString kusur() const { return {}; } // what is wrong with the content, for the user
    void kullaniciGirdi();
    void degerVerildi() { kullaniciDegistirdi = false; }
    QString bosMesaji() const { return etiket + " boş olamaz."; }
    QString secilmediMesaji() const { return etiket + " seçilmelidir."; }

    QString etiket;
    const bool zorunlu;

private:
    QWidget *denetim = nullptr;
    QBoxLayout *const duzen;
    Yazi *etiketYazisi = nullptr; // none where the control names itself
    int denetimYeri;
    Yazi *hataYazisi;
    bool kullaniciDegistirdi = false;
};

struct MetinBicimi {
    QString deger = {};
    bool zorunlu = false;
    QString ipucu = {};     // below the field
    QString yerTutucu = {}; // inside the empty field
    int uzunluk = 0;        // most characters; 0 for no limit
    QString izinli = {};    // characters that can be typed; empty for all, "0123456789" for codes
    bool buyuk = false;     // turns everything into Turkish capitals
    bool gizli = false;     // for passwords
    std::function<QString(const QString &)> dogrula = {}; // gives the message of a further check, or nothing
};
// The bare text box, for lines and tables: its label is only read out.
QLineEdit *metinKutusu(const QString &etiket, const MetinBicimi &bicim = {});

class MetinAlani : public AlanCercevesi {
public:
    MetinAlani(const QString &etiket, const MetinBicimi &bicim = {});
    QString deger() const { return kutu->text(); }
    void setDeger(const QString &metin);
    QLineEdit *girdi() const { return kutu; }

protected:
    QString kusur() const override;

private:
    QLineEdit *const kutu;
    const std::function<QString(const QString &)> ekDenetim;
};

struct CokSatirBicimi {
    QString deger = {};
    bool zorunlu = false;
    QString ipucu = {};
    QString yerTutucu = {};
    int uzunluk = 0;
    int satir = 4;      // lines in view,
    int enCokSatir = 0; // and to how many they grow with the text
};
class CokSatirAlani : public AlanCercevesi { // text of several lines
public:
    CokSatirAlani(const QString &etiket, const CokSatirBicimi &bicim = {});
    QString deger() const { return kutu->toPlainText(); }
    void setDeger(const QString &metin);

protected:
    QString kusur() const override;

private:
    void boyVer(int satir);

    QPlainTextEdit *const kutu;
};

struct TutarBicimi {
    std::optional<Ondalik> deger = {};
    int ondalik = 2; // places shown; an untouched field keeps them all
    bool zorunlu = false;
    QString ipucu = {};
    bool fiyat = false; // "1.500" is fifteen hundred, as in all amounts, though more than two places are shown
};
// The bare box for an amount, for lines and tables. Its textEdited comes when `deger` has followed. While it has the
// keyboard, the amount stands there without marks of thousands: half edited, 1.5000 would be another number.
class TutarKutusu : public QLineEdit {
    Q_OBJECT
public:
    TutarKutusu(const QString &etiket, const TutarBicimi &bicim = {});
    std::optional<Ondalik> deger() const { return sayi; }         // none as long as the text is no amount
    bool okunmuyor() const { return !sayi && !text().isEmpty(); } // what stands there is no amount: it can't be saved
    void setDeger(const std::optional<Ondalik> &yeni);
    void binlikliYap(bool b) { binlikli = b; } // of goods that are chosen beside it

protected:
    virtual QString gorunum(const Ondalik &tutar) const { return Bicim::tutar(tutar, ondalik); }
    void goster();
    void focusInEvent(QFocusEvent *e) override;
    void focusOutEvent(QFocusEvent *e) override;
    void resizeEvent(QResizeEvent *e) override;

private:
    void sigdir();

    const int ondalik;
    bool binlikli; // see yazilanTutar
    bool yarimBirakildi = false; // for another window, where it stays as it was typed
    double kuculme = 1; // of its letters
    std::optional<Ondalik> sayi;
};

class TutarAlani : public AlanCercevesi {
public:
    TutarAlani(const QString &etiket, const TutarBicimi &bicim = {});
    std::optional<Ondalik> deger() const { return kutu->deger(); }
    void setDeger(const std::optional<Ondalik> &yeni);
    TutarKutusu *girdi() const { return kutu; }

protected:
    QString kusur() const override;

private:
    TutarKutusu *const kutu;
};

struct TarihBicimi {
    QDate deger = {};
    bool zorunlu = false;
    QString ipucu = {};
    bool islemGunu = false; // when something was done: a form asks before it saves one that is a year off
};
class TarihAlani : public AlanCercevesi {
public:
    TarihAlani(const QString &etiket, const TarihBicimi &bicim = {});
    QLineEdit *girdi() const { return kutu; }
    QDate deger() const; // invalid when there is none
    void setDeger(QDate tarih);
    bool yiliSupheli() const;

protected:
    QString kusur() const override;
    bool eventFilter(QObject *o, QEvent *e) override;

private:
    void takvimAc();

    QLineEdit *const kutu;
    const bool islemGunu;
};

// Choice from a list. A value that the list does not hold (yet) is kept, but not shown.
template <class T> struct SecimBicimi {
    T deger{};
    bool zorunlu = false;
    QString ipucu = {};
};
template <class T = QString> class SecimAlani : public AlanCercevesi {
public:
    SecimAlani(const QString &etiket, const Secenekler<T> &secenekler, const SecimBicimi<T> &bicim = {})
        : AlanCercevesi(etiket, bicim.zorunlu, bicim.ipucu)
        , kutu(new SecimKutusu<T>(secenekler, bicim.deger))
    {
        denetimVer(kutu);
        connect(kutu, &SecimTemeli::degisti, this, &SecimAlani::kullaniciGirdi);
    }
    T deger() const { return kutu->deger(); }
    void setDeger(const T &deger)
    {
        kutu->setDeger(deger);
        degerVerildi();
    }
    void setSecenekler(const Secenekler<T> &secenekler) { kutu->setSecenekler(secenekler); }

protected:
    QString kusur() const override { return zorunlu && !kutu->secili() ? secilmediMesaji() : QString(); }

private:
    SecimKutusu<T> *const kutu;
};

// What a record stores of the choice: null for none.
inline QVariant secilen(const SecimAlani<> *alan)
{
    return alan->deger().isEmpty() ? QVariant() : QVariant(alan->deger());
}

// A record that is chosen in a dialog of its own.
struct SeciciBicimi {
    std::function<Gorev<std::optional<Satir>>()> sec = {}; // opens the picker; without it the field can't be changed
    std::function<QString(const Satir &)> metin = {};      // what the field shows of the record
    std::function<QString(const Satir &)> altMetin = {};   // and in a second line under it
    QString bosMetin = QStringLiteral("Seçin…");           // while there is none
    Satir deger = {};
    bool zorunlu = false;
    bool temizlenir = false; // the choice can be taken back
};
class SeciciAlan : public AlanCercevesi {
public:
    SeciciAlan(const QString &etiket, const SeciciBicimi &bicim);
    const Satir &deger() const { return kayit; } // empty when nothing is chosen
    QString id() const { return kayit.metin("id"); }
    void setDeger(const Satir &yeni);
    void altMetinVer(const QString &metin); // for a second line that changes while the record stays

protected:
    QString kusur() const override;

private:
    class Kutu;
    Gorev<> sectir();

    const SeciciBicimi bicim;
    Kutu *const kutu;
    Satir kayit;
};

// Check box with a label and a grey explanation.
class OnayKutusu : public AlanCercevesi {
public:
    OnayKutusu(const QString &etiket, bool deger = false, const QString &aciklama = {});
    bool deger() const { return kutu->isChecked(); }
    void setDeger(bool deger);

private:
    class Kutu;
    QAbstractButton *const kutu;
};
