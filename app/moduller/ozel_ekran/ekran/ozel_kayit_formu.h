// The form of a custom screen's record, made from the screen's description.
#pragma once

#include "moduller/ozel_ekran/ozel_tanim.h"
#include "ortak/bilesenler/form.h"

class SabitDeger;

class OzelKayitFormu : public FormPenceresi<QString> { // closes with the record's id
public:
    // Without an id for a new record.
    OzelKayitFormu(Kap &kap, const OzelEkranTanim &tanim, const QString &id = {}, const QJsonObject &kayit = {});
    bool kaydedilmemis() const override;

private:
    struct Girdi {
        QString ad;
        QString etiket;
        std::function<QJsonValue()> oku; // null for no value
        QJsonValue ilk;
        bool degismisti; // before the description became another one
    };

    QWidget *alanlariKur(const QJsonObject &girilenler = {});
    QWidget *denetim(const OzelAlan &a, const QJsonValue &deger);
    template <class Alan> Alan *bagla(const OzelAlan &a, Alan *alan, QJsonValue (*oku)(const Alan *));
    QJsonValue ilkDeger(const OzelAlan &a) const;
    QJsonObject degisenler() const;
    QJsonObject eksikler() const;
    void hesapla();
    bool tanimDegisti(); // then the user is told, and looks at the form once more
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    OzelEkranTanim tanim;
    const QString id;
    const QJsonObject kayit; // as it was when the form was opened
    QList<Girdi> girdiler;
    QList<std::pair<OzelAlan, SabitDeger *>> hesaplananlar;
    QBoxLayout *yer;
};

// The right is asked for here, and the title and colour are those of the screen.
Gorev<std::optional<QString>> ozelKayitFormuAc(QWidget *kimden, Kap &kap, OzelEkranTanim tanim, QString id = {},
                                               QJsonObject kayit = {});
QColor ozelRenk(const OzelEkranTanim &tanim);

// Said when the service has taken the screen away while something is being entered for it.
inline const QString ozelEkranKalkti = QStringLiteral("Bu özel ekran bu arada kaldırıldı; girdikleriniz kaydedilmedi.");
