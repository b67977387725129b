// The strip above a ticket: whose it is, the way back, and what is done with the whole of it.
#pragma once

#include "kabuk/kabuk_parcalari.h"
#include "moduller/restoran/adisyon_defteri.h"

class AdisyonSeridi : public Serit {
    Q_OBJECT
public:
    explicit AdisyonSeridi(bool paket);
    struct Durum {
        QString baslik;
        QString altBaslik;
        bool var = false; // there is a ticket
        bool hesapIstendi = false;
        bool siparisYetkisi = false;
        bool mesgul = false;
    };
    void ver(const Durum &yeni);
    QWidget *islemlerDugmesi() const; // for its menu

signals:
    void geriIstendi();
    void yazdirIstendi();
    void musteriIstendi();
    void hesapIstendi();
    void islemlerIstendi();

protected:
    void resizeEvent(QResizeEvent *) override { goster(); }

private:
    class Dugmesi;
    void goster();

    const bool paket;
    Durum d;
    Yazi *baslik;
    Yazi *altBaslik;
    Dugmesi *yazdir;
    Dugmesi *musteri;
    Dugmesi *hesap;
    Dugmesi *islemler;
};
