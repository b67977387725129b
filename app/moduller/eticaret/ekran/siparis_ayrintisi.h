// One order of the web shop, and each step that it can take from where it stands.
#pragma once

#include "cekirdek/veritabani/satir.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/sunucu_icerigi.h"
#include "ortak/json_listesi.h"

QString siparisYolu(const QString &id); // at the service

class SiparisAyrinti : public FormPenceresi<Satir> { // closes with the received order that is to be invoiced
public:
    // As the service has it, with the names of the states. `liste` shows what came of a step that ends after this.
    SiparisAyrinti(Kap &kap, const QJsonObject &siparis, const QJsonObject &durumlar, SunucuIcerigi *liste);

private:
    QString metin(const char *alan) const { return alanMetni(siparis, alan); }
    QWidget *rozetler() const;
    QWidget *musteri() const;
    QWidget *urunler() const;
    QWidget *gecmis() const;
    void goster(const QJsonObject &yeni);
    void dugmeleriGoster();
    void calisiyor(bool c);
    Gorev<> yurut(QWidget *dugme, std::function<Gorev<>()> yap);

    Gorev<bool> islem(QString adim, QJsonObject veri, QString basari); // false when the order didn't take the step
    Gorev<std::exception_ptr> tazele();                                // why it failed, if it did
    bool tutuyor(const QJsonObject &istenen) const;
    Gorev<> tekrarSor();
    Gorev<> kargoyaVer();
    Gorev<> iptalEt();
    Gorev<> faturaKes();

    Kap &kap;
    const QJsonObject durumlar;
    const QPointer<SunucuIcerigi> liste;
    QJsonObject siparis;
    bool surer = false;
    bool belirsiz = false; // the last step may have been taken or not

    QLayout *yer;
    QWidget *uyari;
    QWidget *halka;
    AracDugmesi *iptal;
    AracDugmesi *fatura;
    AracDugmesi *odeme;
    AracDugmesi *hazirla;
    AracDugmesi *kargola;
    AracDugmesi *teslim;
};
