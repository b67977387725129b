// The part of a screen that shows what lives on the server. It asks when it is first shown and whenever it is told to,
// and shows the newest answer alone. What is there stays while the next answer is awaited, and when that one fails;
// why it failed is said with "Tekrar dene" beside it.
//
//     masalar = new SunucuIcerigi(kap,
//                                 {.yol = "restoran/durum",
//                                  .goster = [=](const QJsonObject &yanit) { izgara->ver(yanit["masalar"]); }},
//                                 izgara);
//     connect(yenile, &QAbstractButton::clicked, masalar, [this] { (void)masalar->yukle(); });
//     masalar->yokla(4s); // what others change is seen by itself
#pragma once
#include "cekirdek/api/api_istemci.h"
#include "cekirdek/kap.h"
#include "temel.h"

#include <QTimer>

struct SunucuSorusu {
    QString yol;
    std::function<ApiIstemci::Sorgular()> sorgu = {}; // the filters as they stand when it is asked
    std::function<Gorev<>()> once = {};               // brings to the server what it has to know for its answer
    std::function<void(const QJsonObject &)> goster;
    QString hataBasligi = {}; // in the place of the content; by default it tells a missing connection from a refusal
    QString baglantiMetni = {}; // what this content needs, said where there is no connection
    // What is there stays when the next answer fails. Where it would stand below other filters than its own, it goes.
    bool hatadaKalir = true;
};

class SunucuIcerigi : public QWidget {
    Q_OBJECT
public:
    SunucuIcerigi(Kap &kap, SunucuSorusu soru, QWidget *icerik);

    Gorev<> yukle(); // ends when the newest answer is shown, or has failed
    void tazele();   // asks again in silence: what is there stays as it is when nothing comes
    void birak();    // what is there answers another question than the next one
    void calisiyor(bool c); // something is being done with it: the line moves

    // Changes something there, one thing at a time, and asks again however it went. `is` gives what the user is told of
    // its success; a failure is told too.
    Gorev<> degistir(std::function<Gorev<QString>()> is);
    bool degistiriliyor() const { return degisiyor; }

    // Asks again by itself, that long after each answer, while it is in view and `bosta` is true.
    void yokla(std::chrono::milliseconds ara, std::function<bool()> bosta = {});

    bool yuklendi() const { return geldi; }        // there is something to show
    bool yukleniyor() const { return bekleniyor; } // and the user knows of it

signals:
    void durumDegisti(); // one of these three

protected:
    void showEvent(QShowEvent *) override;

private:
    enum class Isteyen { kullanici, saat, ekran };
    Gorev<> sor(Isteyen isteyen);
    void yoklamaZamani();
    void ilerlemeyiGoster() { ilerleme->setVisible(bekleniyor || calisilan); }
    void hataSoyle(const std::exception_ptr &hata);
    void soyle(const QString &metin, QWidget *yeni);

    ApiIstemci &api;
    const SunucuSorusu soru;
    QWidget *const icerik;
    QWidget *const ilerleme;
    QPointer<QWidget> soylenen; // above the content, or in its place
    QString soylenenMetin;

    int sonNo = 0; // of the newest request
    bool suruyor = false;
    bool bekleniyor = false;
    bool calisilan = false;
    bool geldi = false;
    bool degisiyor = false;
    QTimer saat;
    std::function<bool()> bosta;
};
