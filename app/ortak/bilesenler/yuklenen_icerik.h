// The part of a screen that shows what has to be read first, from the server or from a long ledger. It asks when it is
// first shown and whenever it is told to, and shows the newest answer alone. What is there stays while the next answer is
// awaited, and when that one fails; why it failed is said with "Tekrar dene" beside it.
#pragma once
#include "cekirdek/gorev.h"
#include "temel.h"

#include <QTimer>

class TabloGorunumu;

struct IcerikBicimi {
    QString hataBasligi = {}; // in the place of the content; by default it tells a missing connection from a refusal
    QString baglantiMetni = {}; // what this content needs, said where there is no connection
    QString eskiMetni = {};     // what may be out of date, said above the content while there is none
    // What is there stays when the next answer fails. Where it would stand below other filters than its own, it goes.
    bool hatadaKalir = true;
};

class YuklenenIcerik : public QWidget {
    Q_OBJECT
public:
    enum class Isteyen { kullanici, saat, ekran };
    using Goster = std::function<void()>;
    using Oku = std::function<Gorev<Goster>(Isteyen)>; // gives what then shows it

    YuklenenIcerik(Oku oku, IcerikBicimi bicim, QWidget *icerik);

    Gorev<> yukle(); // ends when the newest answer is shown, or has failed
    // The same for another question than the one that the content answers: it turns pale until the answer is there, and
    // goes when that fails.
    void baskasiniYukle();
    void tazele();          // asks again in silence: what is there stays as it is when nothing comes
    void birak();           // what is there answers another question than the next one
    void calisiyor(bool c); // something is being done with it: the line moves

    // The table in it, or the one that has taken its place. The rows of a long one stand a moment after they were given
    // (see VeriTablosu): it isn't read before that, and what was there stays pale.
    void tabloVer(TabloGorunumu *yeni);

    // Asks again by itself, that long after each answer, while it is in view and `bosta` is true.
    void yokla(std::chrono::milliseconds ara, std::function<bool()> bosta = {});

    bool yuklendi() const { return geldi; }        // there is something to show
    bool yukleniyor() const { return bekleniyor; } // and the user knows of it
    bool okunuyor() const { return suruyor || listeleniyor; } // even in silence

signals:
    void durumDegisti(); // one of these

protected:
    void showEvent(QShowEvent *) override;
    void resizeEvent(QResizeEvent *) override;
    bool sonSoru(int no) const { return no == sonNo; }
    int soruNo() const { return sonNo; } // of the newest one
    void ver(const Goster &goster); // newer content than any that is still awaited

private:
    Gorev<> sor(Isteyen isteyen);
    void soruBitti(Isteyen isteyen, const std::exception_ptr &hata);
    void yoklamaZamani();
    void ilerlemeyiGoster() { ilerleme->setVisible(bekleniyor || calisilan); }
    void solmaBitti();
    void hataSoyle(const std::exception_ptr &hata);
    void soyle(const QString &metin, QWidget *yeni);

    const Oku oku;
    const IcerikBicimi bicim;
    QWidget *const icerik;
    QWidget *const ilerleme;
    QWidget *const perde; // over content that answers another question
    QPointer<QWidget> soylenen; // above the content, or in its place
    QString soylenenMetin;
    QPointer<TabloGorunumu> tablo;

    int sonNo = 0; // of the newest request
    bool suruyor = false;
    bool listeleniyor = false; // the table has rows that it doesn't show yet
    bool bekleniyor = false;
    bool calisilan = false;
    bool geldi = false;
    bool baskaSoru = false; // than the one that the content answers
    QTimer saat;
    QTimer solma;
    std::function<bool()> bosta;
};
