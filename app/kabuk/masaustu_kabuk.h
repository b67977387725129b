// The shell of a wide window: bars around a strip of tabs, and the screen of each tab, which lives as long as the tab.
#pragma once

#include "kabuk.h"
#include "sekme_yoneticisi.h"
#include "yigin.h"

class SekmeCubugu;
class SolMenu;

class MasaustuKabuk : public Kabuk {
public:
    explicit MasaustuKabuk(Kap &kap);

    void ekranAc(const QString &rota, const QString &ad) override;
    void ekranKapat(Ekran *ekran) override;
    void ekranRotasiDegistir(Ekran *ekran, const QString &yeniRota, const QString &ad) override;
    QStringList kaydedilmemisler() const override;
    bool tusla(const QKeyEvent *e) override;
    QString gosterilenRota() const override { return sekmeler.deger().aktifSekme().rota; }

    Gorev<> hepsiniKapat();

protected:
    bool event(QEvent *e) override;
    void resizeEvent(QResizeEvent *) override;
    // In place of a focus proxy, which would lead Tab from the screen's last field back to its first, past the bars.
    void focusInEvent(QFocusEvent *) override { yigin->setFocus(); }

private:
    void sekmeleriGoster(const SekmeDurumu &durum);
    Gorev<> sekmeKapat(int no);
    bool komutTusu(int tus); // with Control or Command
    void tamEkranOl(bool acik);
    QWidgetList cubuklar() const; // all around the screen
    int sira(int no) const;

    SekmeYoneticisi &sekmeler;
    QHash<int, Ekran *> ekranlar; // by the tab's number
    QWidget *ustBar;
    SolMenu *solMenu;
    SekmeCubugu *sekmeCubugu;
    Yigin *yigin;
    QWidget *durumCubugu;
};
