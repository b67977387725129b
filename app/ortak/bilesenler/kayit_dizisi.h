// Widgets that each show one record of a list. They stay as long as their records do, so an answer that arrives takes
// away neither the keyboard nor what a finger lies on. The layout belongs to them alone, and to a widget already.
//
//     KayitDizisi<MasaKarti> kartlar(izgara, [this] { return yeniKart(); });
//     kartlar.ver(masalar, [&](MasaKarti *kart, const QJsonObject &masa) { kart->ver(masa); });
#pragma once

#include "duzen.h"
#include "ortak/json_listesi.h"

#include <QJsonObject>

template <class W> class KayitDizisi {
public:
    KayitDizisi(QLayout *yer, std::function<W *()> yap) : yer(yer), yap(std::move(yap)) {}

    // `goster` gets every one of them: whether there is something to repaint is for the widget to see.
    void ver(const QList<QJsonObject> &kayitlar, const std::function<void(W *, const QJsonObject &)> &goster)
    {
        QStringList yeni;
        for (const QJsonObject &k : kayitlar)
            yeni << alanMetni(k, "id");
        if (yeni != idler)
            diz(yeni);
        for (qsizetype i = 0; i < kayitlar.size(); ++i)
            goster(gosterilenler[i], kayitlar[i]);
    }

private:
    void diz(const QStringList &yeni)
    {
        QMultiHash<QString, W *> eskiler;
        for (qsizetype i = 0; i < idler.size(); ++i)
            eskiler.insert(idler[i], gosterilenler[i]);
        // Another list altogether takes the same widgets over, which is much quicker than to make new ones.
        const bool baskaListe = std::ranges::none_of(yeni, [&](const QString &id) { return eskiler.contains(id); });
        idler = yeni;
        if (baskaListe && yeni.size() == gosterilenler.size())
            return;
        if (baskaListe) {
            bostakiler = gosterilenler + bostakiler;
            eskiler.clear();
        }
        while (const QLayoutItem *oge = yer->takeAt(0))
            delete oge;
        gosterilenler.clear();
        for (const QString &id : yeni) {
            W *w = eskiler.take(id);
            if (!w)
                w = bostakiler.isEmpty() ? yap() : bostakiler.takeFirst();
            gosterilenler << w;
            yer->addWidget(w);
            if (w->isHidden() && w->testAttribute(Qt::WA_WState_ExplicitShowHide)) // it was left over until now
                w->show();
        }
        for (W *w : std::as_const(bostakiler))
            w->hide();
        for (W *giden : std::as_const(eskiler)) { // one of its own buttons may have been pressed
            giden->hide();
            giden->deleteLater();
        }
    }

    QLayout *const yer;
    const std::function<W *()> yap;
    QStringList idler;
    QList<W *> gosterilenler;
    QList<W *> bostakiler; // hidden, for a longer list
};
