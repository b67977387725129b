// The pages of a document beside the settings that shape it, drawn anew after each change.
#pragma once

#include "cekirdek/gorev.h"
#include "ortak/baski.h"

#include <QWidget>

class SayfaOnizleme : public QWidget {
    Q_OBJECT
public:
    SayfaOnizleme();

    // `belge` runs in the background. Until its pages are there, the last ones stay; of several changes in a row only
    // the newest is drawn to its end.
    Gorev<> goster(std::function<BaskiBelgesi()> belge);

    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int w) const override;
    const QList<QImage> &resimler() const { return sayfalar; }

protected:
    void paintEvent(QPaintEvent *) override;

private:
    QSizeF boyu(const QImage &sayfa, int w) const;

    std::function<BaskiBelgesi()> istenen;
    bool ciziliyor = false;
    QList<QImage> sayfalar; // their size in points is that of the paper
    QString hata;
};
