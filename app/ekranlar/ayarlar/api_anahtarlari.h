// The keys of an application that works with the company's data, as they are shown and handed on.
#pragma once

#include <QJsonObject>
#include <QWidget>

QWidget *anahtarSatiri(const QString &etiket, const QString &deger); // with a button that copies it
void anahtarKopyala(QWidget *baglam, const QString &metin, const QString &etiket);

struct ApiAnahtari {
    QJsonObject uygulama;
    QString sir;
    QString adres;   // of the service for programs
    QString dokuman; // how it is used; empty where that is not told
};
// The only time that the secret is seen: the window goes by its own button alone.
void anahtarGoster(QWidget *baglam, const ApiAnahtari &anahtar);

QString dokumanSitesi(const QString &adres); // its host; empty where the program doesn't lead there
