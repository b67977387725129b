// Drafts of documents on their way from the assistant to the form that it opens: the form's route carries the key.
#pragma once

#include "cekirdek/kap.h"

#include <QJsonObject>

#include <optional>

class AsistanTaslaklari : public QObject {
public:
    QString koy(const QJsonObject &taslak);                // gives the key
    std::optional<QJsonObject> al(const QString &anahtar); // once
    void temizle() { taslaklar.clear(); }

private:
    QHash<QString, QJsonObject> taslaklar;
    int sayac = 0;
};

AsistanTaslaklari &asistanTaslakSaglayici(Kap &kap);
