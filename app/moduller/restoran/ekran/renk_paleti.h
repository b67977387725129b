// One of a few colours, all in view. The arrow keys move it.
#pragma once

#include "ortak/bilesenler/temel.h"

class RenkPaleti : public QWidget {
public:
    explicit RenkPaleti(const QStringList &renkler); // "#RRGGBB"
    QString secilen() const { return secili; }
    void sec(const QString &renk); // also one that is not among them
    QSize sizeHint() const override { return {int(renkler.size()) * adim, boy + 2 * pay}; }
    QSize minimumSizeHint() const override { return {adim, boy}; }
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int w) const override;

protected:
    void paintEvent(QPaintEvent *) override;
    void mousePressEvent(QMouseEvent *e) override;
    void keyPressEvent(QKeyEvent *e) override;

private:
    static constexpr int boy = 34;
    static constexpr int ara = 10;
    static constexpr int adim = boy + ara;
    static constexpr int pay = 4; // for the ring
    int sutun() const { return std::max(1, width() / adim); }
    QRectF yer(int i) const;

    const QStringList renkler;
    QString secili;
};
