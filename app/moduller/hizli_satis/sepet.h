// The basket of the till, together with what the keypad has in hand. It knows no widget.
#pragma once

#include "moduller/fatura/fatura_taslagi.h"
#include "moduller/stok/et_ayari.h"

struct OkunanUrun {
    std::optional<Ondalik> miktar(const QString &birim) const;

    QString kod;
    QString yazilan = {}; // "3*8690…" asks for three
};
OkunanUrun barkodAyir(const QString &metin);

class Sepet {
public:
    bool bos() const { return satirlar.isEmpty(); }
    const QList<FaturaSatiri> &hepsi() const { return satirlar; }
    const FaturaSatiri *bul(const QString &anahtar) const; // null when the line has gone
    int iskonto() const { return yuzde; }                  // of every line, in percent
    QString secili() const { return secilen; }             // the key of that line; empty for none
    QString giris() const;                                 // what the keypad has in hand, as the cashier reads it
    Ondalik adet() const;

    void al(QList<FaturaSatiri> yeni); // from somebody who hands them over
    void ekle(const Satir &stok, const EtAyari &et, std::optional<Ondalik> miktar = {});
    void sec(const QString &anahtar); // the same line once more: none
    void artir(const QString &anahtar);
    void azalt(const QString &anahtar); // the last one takes the line away
    void cikar(const QString &anahtar);
    void degistir(const QString &anahtar, const std::optional<Ondalik> &miktar,
                  const std::optional<Ondalik> &kdvliFiyat);
    void iskontoDegistir();          // to the next step
    QString tus(const QString &tus); // of the keypad; gives a number that shall be looked up as a barcode
    void satildi();                  // what the keypad has in hand belongs to the next customer
    void temizle();                  // with all that

    // The sale as it stands. As long as nothing changes it is the same document, which can't be saved twice.
    FaturaTaslagi taslak(const QString &tur, const Satir &cari) const;

private:
    FaturaSatiri *satir(const QString &anahtar);
    std::optional<Ondalik> tamponSayi() const;
    void degisti() { belgeId.clear(); }

    QList<FaturaSatiri> satirlar;
    int yuzde = 0;
    int sonNo = 0;
    QString secilen;
    QString tampon;
    std::optional<Ondalik> siradaki; // the quantity of the next product
    mutable QString belgeId;
};
