// How a sale is paid: cash with its change, card, or both.
#pragma once

#include "moduller/hizli_satis/hizli_satis_servisi.h"
#include "moduller/hizli_satis/yazar_kasalar.h"
#include "ortak/bilesenler/form.h"

enum class OdemeYontemi { nakit, kart, karma, veresiye };

class Cip;
class DilimliSecim;

class OdemeFormu : public FormPenceresi<OdemeSonucu> {
public:
    // `kasalar` is null where no cash register takes part, `avans` what the customer has paid before.
    OdemeFormu(const Ondalik &toplam, OdemeYontemi yontem, const PosAyari &ayar, bool perakende,
               std::shared_ptr<YazarKasalar> kasalar, const Ondalik &avans = {});

protected:
    bool kaydedilmemis() const override { return false; } // what is on it is quickly chosen again
    void keyPressEvent(QKeyEvent *e) override;
    Gorev<Sonuc> kaydet() override;

private:
    void yontemSec(OdemeYontemi yeni);
    void goster();
    void kasalariGoster();
    QLayout *hazirTutarYeri();
    void farkCiz(QPainter &p, const QRectF &r) const;
    Ondalik kartTutari() const;
    std::optional<OdemeSonucu> sonucuBul(); // nothing when something is missing, which the user is told

    const Ondalik toplam;
    const PosAyari ayar;
    const bool perakende;
    const std::shared_ptr<YazarKasalar> kasalar;
    const Ondalik avans;
    OdemeYontemi yontem;
    QList<std::pair<Ondalik, Cip *>> hazirTutarlar;
    TutarAlani *alinan;
    TutarAlani *nakitKismi;
    SecimAlani<> *pos;
    SecimAlani<> *yazarKasa;
    bool kasaSecilir = false; // there are registers to choose from
    Yazi *kasaNotu;
    Yazi *avansNotu;
    OnayKutusu *yazdir;
    QWidget *fark;
    QWidget *nakitBolumu;
    QWidget *kartBolumu;
    Yazi *kartYazisi;
};
