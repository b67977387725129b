// The keys of an application that works with the company's data, as they are shown and handed on.
#pragma once

#include <QJsonObject>
#include <QWidget>

QWidget *anahtarSatiri(const QString &etiket, const QString &deger); // with a button that copies it
void anahtarKopyala(QWidget *baglam, const QString &metin, const QString &etiket);

// The only time that the secret is seen: the window goes by its own button alone, and the program's stays open so long.
// `hesap` is what the service says of all applications, `yanit` its answer with the new key.
void anahtarGoster(QWidget *baglam, const QJsonObject &hesap, const QJsonObject &yanit);

QString dokumanSitesi(const QString &adres); // its host; empty where the program doesn't lead there
