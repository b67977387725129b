// The books of a company, open and ready to work on, with every shared service. No server answers.
#pragma once

#include "cekirdek/saglayicilar.h"
#include "deneme.h"

#include <QTemporaryDir>

class Sirket : public testing::Test {
protected:
    // The user holds these rights; the main user holds them all.
    explicit Sirket(const QStringList &yetkiler = {}, bool anaKullanici = true);

    void ekle(const QString &tablo, Alanlar alanlar);
    void numaraBlogu(const QString &tur, const QString &onek); // 001 to 900
    Satir satir(const QString &tablo, const QString &id) { return *bekle(v.satirOku(tablo, id)); }

    // The live rows of a table in the order of their writing, each as its values joined by blanks; "-" is null.
    QStringList defter(const char *tablo, const char *sutunlar);

    // The message with which the operation is refused, empty when it succeeds.
    template <class T> static QString red(Gorev<T> g)
    {
        try {
            bekle(std::move(g));
        } catch (const MesajliHata &h) {
            return h.mesaj;
        }
        return {};
    }

    // Lets the operation fail at each of its writes in turn, until it succeeds: what `hal` tells stays as it was.
    void herAdimdaBozarak(const std::function<void()> &yap, const std::function<QStringList()> &hal);

private:
    QTemporaryDir klasor;

protected:
    Kap kap;
    YerelVeritabani &v;
};
