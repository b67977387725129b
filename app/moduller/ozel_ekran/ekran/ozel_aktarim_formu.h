// Takes records of a custom screen from the rows of a file: which column fills which field, and what can't come in.
#pragma once

#include "moduller/ozel_ekran/ozel_aktarim.h"
#include "ortak/bilesenler/form.h"

class OzelAktarimFormu : public FormPenceresi<> {
public:
    OzelAktarimFormu(Kap &kap, std::shared_ptr<const OzelAktarim> aktarim);

private:
    struct Denetim {
        int uygun = 0;
        int hatali = 0;
        QStringList ilkHatalar = {};
    };
    QWidget *eslemeyiKur(const QHash<QString, int> &onceki = {});
    QList<int> sutunlar() const;
    static Denetim denetim(const OzelAktarim &aktarim, const QList<int> &sutunlar, const QSet<int> &bitenler, int ilk,
                           int son);
    Gorev<> denetle();
    void sonucuGoster(const Denetim &d);
    Gorev<bool> tanimDegisti(); // then the user is told, and looks at the columns once more
    Gorev<bool> kaydet() override;

    Kap &kap;
    std::shared_ptr<const OzelAktarim> aktarim; // shared with what works in the background
    QList<SecimAlani<int> *> esleme;            // for each of its fields
    Satirlar oncekiler;                         // records that stood there before
    QSet<int> bitenler;                         // rows that are in already: a second try goes on behind them
    QBoxLayout *const eslemeYeri;
    QBoxLayout *const sonucYeri;
    int istek = 0; // only the newest check is shown
    bool yaziliyor = false;
};

// Waits for the accounts and cards that the screen's fields name.
Gorev<> ozelAktarimFormuAc(QWidget *kimden, Kap &kap, OzelEkranTanim tanim, Tablo satirlar);
