// The picture of a form: the one that its record has, another one that was picked, or none. It goes to the server when
// the form is saved.
#pragma once

#include "vitrin_gorselleri.h"

#include <QJsonObject>

class FormGorseli : public VitrinGorselAlani {
public:
    // What is picked is made to fit into `kutu`.
    FormGorseli(const VitrinGorselBicimi &bicim, const QString &onizleme, QSize kutu);
    bool hazir() const;                 // says so while one is still being prepared
    void yaz(QJsonObject &istek) const; // what has changed, if anything
    bool degismis() const { return kaldirildi || !secilen.isEmpty(); }

private:
    Gorev<> sec();

    const QSize kutu;
    QString secilen;
    bool kaldirildi = false;
    bool hazirlaniyor = false;
};
