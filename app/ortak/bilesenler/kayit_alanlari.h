// The fields of a card and the columns that they fill, each pair named once. A new record gets all of them, one that
// exists only what the user has changed, so that what another device has changed meanwhile stays.
//
//     KayitAlanlari alanlar(depo);
//     auto *ad = alanlar.metin("ad", "Depo Adı", {.zorunlu = true, .uzunluk = 30});
//     auto *aktif = alanlar.onay("aktif", "Aktif", true);
//     auto *tur = alanlar.bagla("tur", new SecimAlani<>("Tür", turler, {.deger = depo.metin("tur")}));
//     ...
//     servis.kaydet(alanlar.degisenler(), depo);
#pragma once
#include "alanlar.h"

class KayitAlanlari {
public:
    explicit KayitAlanlari(const Satir &kayit) : kayit(kayit) {} // empty for a new one

    // The value of an existing record takes the place of the one in `bicim`.
    MetinAlani *metin(const char *sutun, const QString &etiket, MetinBicimi bicim = {});
    MetinAlani *metinAlani(const QString &sutun) const { return metinler[sutun]; } // that was made so
    OnayKutusu *onay(const char *sutun, const QString &etiket, bool yenide = false, const QString &aciklama = {});
    TarihAlani *tarih(const char *sutun, const QString &etiket, TarihBicimi bicim = {});
    // The column holds so many places, and null where none is entered.
    TutarAlani *tutar(const char *sutun, const QString &etiket, TutarBicimi bicim = {}, int basamak = 2);
    TutarAlani *sayi(const char *sutun, const QString &etiket, TutarBicimi bicim = {}, int basamak = 2); // zero there
    // A number of at most so many digits. Where none is entered the column gets -1, for the service to refuse.
    MetinAlani *tamSayi(const char *sutun, const QString &etiket, int basamak, int yenide);

    // Any other field, whose value is what the column stores, or what `oku` makes of it, such as `secilen`.
    template <class Alan> Alan *bagla(const char *sutun, Alan *alan)
    {
        return bagla(sutun, alan, [](const Alan *a) { return a->deger(); });
    }
    template <class Alan, class Oku> Alan *bagla(const char *sutun, Alan *alan, Oku oku)
    {
        deger(sutun, [=] { return QVariant::fromValue(std::invoke(oku, alan)); });
        return alan;
    }
    void deger(const char *sutun, std::function<QVariant()> oku); // of no field at all

    Alanlar degisenler() const;
    bool degisti() const; // since the fields were made

private:
    struct Bag {
        QString sutun;
        std::function<QVariant()> oku;
        QVariant ilk;
    };

    const Satir kayit;
    QList<Bag> baglar;
    QHash<QString, MetinAlani *> metinler;
};

// Before a new card is saved beside the one that is named here, if any: nothing joins the two again.
Gorev<bool> ikinciKartOnaylandi(QWidget *form, QString varolan);
