// What a route opens: an action, which is a form over the present screen, or a screen of its own.
//
// Each module names its routes in one function, which ekran_listesi.cpp calls:
//
//     void cariEkranlariniKaydet(EkranKaydi &kayit)
//     {
//         kayit.ekran<CariListesiEkrani>("/cari");
//         kayit.ekran("/cari/ekstre", [](const EkranBaglami &b, const Parametreler &p) {
//             return new CariEkstreEkrani(b, p["id"]);
//         });
//         kayit.eylem("/cari/yeni", [](QWidget *kimden, const EkranBaglami &b) { cariFormuAc(kimden, b.kap); });
//     }
#pragma once

#include "kabuk_turu.h"

#include <QHash>
#include <QMap>

using Parametreler = QMap<QString, QString>; // of the route's query

class EkranKaydi : public QObject {
public:
    using EkranYap = std::function<Ekran *(const EkranBaglami &, const Parametreler &)>;
    using Eylem = std::function<void(QWidget *kimden, const EkranBaglami &)>; // whatever it returns is dropped

    void ekran(const QString &yol, EkranYap yap);    // by the path alone; "/ozel/" stands for every path below it
    void eylem(const QString &rota, Eylem calistir); // by the whole route
    template <class E> void ekran(const QString &yol)
    {
        ekran(yol, [](const EkranBaglami &b, const Parametreler &) { return new E(b); });
    }

    const Eylem *eylem(const QString &rota) const;    // null when the route names none
    Ekran *olustur(const EkranBaglami &baglam) const; // `bulunmayan` when the route names no screen
    Ekran *icerik(const EkranBaglami &baglam) const;  // the same without the choice of the home page

    EkranYap anaSayfa;   // of the route "/"
    EkranYap bulunmayan; // of a route that names no screen

private:
    QHash<QString, EkranYap> ekranlar;
    QHash<QString, Eylem> eylemler;
};

EkranKaydi &ekranKaydiSaglayici(Kap &kap);
