/*
 * Keeps the basket and the keypad input of the till and makes a sales draft of them. Lines are
 * found by keys from sonNo, which isn't reset, so an old key can't come to mean another line.
 * Digits gather in tampon until × makes them a quantity or ↵ hands them out as a barcode. Changes
 * to lines or discount call degisti, which drops the document id, and taslak makes a new one when
 * next asked.
 */
#include "sepet.h"

#include "cekirdek/senkron/yerel_yazici.h"
#include "moduller/stok/stoklar.h"
#include "ortak/yazilan.h"
#include "temel/bicim.h"

#include <QRegularExpression>

OkunanUrun barkodAyir(const QString &metin)
{
    // "3*8690" gives the code 8690 and the quantity 3, and "1,5*12" gives 12 and 1,5. Five digits
    // before the star don't match, so "12345*7" stays whole as a code.
    static const QRegularExpression adetli("^(\\d{1,4}(?:[.,]\\d{1,3})?)\\*(.+)$");
    const auto eslesme = adetli.match(metin);
    if (!eslesme.hasMatch())
        return {metin};
    return {eslesme.captured(2).trimmed(), eslesme.captured(1)};
}

std::optional<Ondalik> OkunanUrun::miktar(const QString &birim) const
{
    // Empty rather than one, so ekle can still fall back on the quantity from the keypad.
    if (yazilan.isEmpty())
        return {};
    return yazilanTutar(yazilan, taneyle(birim)).value_or(ond(QString(yazilan).replace(u',', u'.')));
}

// ---------------------------------------------------------------- lines
const FaturaSatiri *Sepet::bul(const QString &anahtar) const { return const_cast<Sepet *>(this)->satir(anahtar); }

// The pointer leads into satirlar and holds only until lines are added or removed.
FaturaSatiri *Sepet::satir(const QString &anahtar)
{
    const auto s = std::ranges::find(satirlar, anahtar, &FaturaSatiri::anahtar);
    return s == satirlar.end() ? nullptr : &*s;
}

Ondalik Sepet::adet() const
{
    Ondalik toplam;
    for (const FaturaSatiri &s : satirlar)
        toplam += s.miktar;
    return toplam;
}

void Sepet::al(QList<FaturaSatiri> yeni)
{
    satirlar = std::move(yeni);
    // New keys replace whatever the lines came with. A selection from before matches none of them.
    for (FaturaSatiri &s : satirlar)
        s.anahtar = QString::number(++sonNo);
    degisti();
}

void Sepet::ekle(const Satir &stok, const EtAyari &et, std::optional<Ondalik> miktar)
{
    // A given quantity wins over the one from the keypad, and without either it is one. With
    // siradaki at 3, a given 2 adds 2, and the 3 is dropped below all the same.
    const Ondalik adet = miktar.value_or(siradaki.value_or(1));
    const auto eski = std::ranges::find_if(
        satirlar, [&](const FaturaSatiri &s) { return s.tip == "stok" && et.ayniSatir(s.kod, s.stokId, stok); });
    // The existing line keeps its price, even one changed by hand; only the quantity grows.
    if (eski != satirlar.end()) {
        eski->miktar += adet;
        secilen = eski->anahtar;
    } else {
        const SatisFiyati fiyat = stokSatisFiyati(stok);
        FaturaSatiri s("stok", stok.metin("ad"));
        s.anahtar = secilen = QString::number(++sonNo);
        // The id is that of the card et.kart names, while name, code and unit stay those of the
        // chosen product.
        s.stokId = et.kart(stok.metin("id"));
        s.kod = stok.metin("kod");
        s.birim = stok.metin("birim");
        s.kdv = int(ond(stok["kdv_orani"]).tamSayi());
        s.fiyat = fiyat.fiyat;
        s.kdvDahil = fiyat.kdvDahil;
        s.miktar = adet;
        satirlar << s;
    }
    siradaki.reset();
    tampon.clear();
    degisti();
}

// No call to degisti, as the selection isn't part of the document.
void Sepet::sec(const QString &anahtar) { secilen = secilen == anahtar ? QString() : anahtar; }

void Sepet::artir(const QString &anahtar)
{
    if (FaturaSatiri *s = satir(anahtar))
        s->miktar += 1;
    degisti();
}

void Sepet::azalt(const QString &anahtar)
{
    FaturaSatiri *s = satir(anahtar);
    // A quantity of 1 or 0.5 takes the line away, while 1.5 becomes 0.5. cikar drops the document
    // id itself.
    if (s && s->miktar <= 1)
        return cikar(anahtar);
    if (s)
        s->miktar -= 1;
    degisti();
}

void Sepet::cikar(const QString &anahtar)
{
    satirlar.removeIf([&](const FaturaSatiri &s) { return s.anahtar == anahtar; });
    degisti();
}

void Sepet::degistir(const QString &anahtar, const std::optional<Ondalik> &miktar,
                     const std::optional<Ondalik> &kdvliFiyat)
{
    if (FaturaSatiri *s = satir(anahtar)) {
        s->miktar = miktar.value_or(s->miktar);
        // The price given includes VAT, so the flag has to change with it; otherwise tax would be
        // added on top.
        if (kdvliFiyat) {
            s->fiyat = *kdvliFiyat;
            s->kdvDahil = true;
        }
    }
    degisti();
}

void Sepet::iskontoDegistir()
{
    // Goes 0, 5, 10, 15, 20 and back to 0.
    yuzde = yuzde >= 0 && yuzde < 20 && yuzde % 5 == 0 ? yuzde + 5 : 0;
    degisti();
}

// ---------------------------------------------------------------- keypad
std::optional<Ondalik> Sepet::tamponSayi() const
{
    return tampon.isEmpty() ? std::nullopt : Ondalik::coz(QString(tampon).replace(u',', u'.'));
}

QString Sepet::giris() const
{
    if (siradaki)
        return "Sonraki ürün: " + Bicim::miktar(*siradaki) + " ×";
    return tampon.isEmpty() ? QString() : "Giriş: " + tampon;
}

QString Sepet::tus(const QString &tus)
{
    constexpr int enCokHane = 14;
    if (tus == "C") {
        tampon.clear();
        siradaki.reset();
    } else if (tus == "⌫") {
        tampon.chop(1);
    } else if (tus == ",") {
        // A leading comma becomes "0," and a second one is ignored.
        if (!tampon.contains(u','))
            tampon += tampon.isEmpty() ? "0," : ",";
    } else if (tus == "×") {
        const Ondalik n = tamponSayi().value_or(0).y(4);
        // Without a positive number the key does nothing, and what was typed stays.
        if (!n.pozitif())
            return {};
        // "5 ×" sets the selected line to 5; with no such line, the next product gets 5.
        if (FaturaSatiri *s = satir(secilen)) {
            s->miktar = n;
            degisti();
        } else {
            siradaki = n;
        }
        tampon.clear();
    } else if (tus == "↵") {
        return std::exchange(tampon, {});
    } else if (tampon.size() < enCokHane) {
        tampon += tus;
    }
    return {};
}

// ---------------------------------------------------------------- the sale
void Sepet::satildi()
{
    satirlar.clear();
    yuzde = 0;
    secilen.clear();
    degisti();
}

void Sepet::temizle()
{
    satildi();
    tampon.clear();
    siradaki.reset();
}

FaturaTaslagi Sepet::taslak(const QString &tur, const Satir &cari) const
{
    FaturaTaslagi t(tur);
    // Made on first use and kept, so another attempt at an unchanged basket carries the same id.
    // Another tur or cari alone doesn't renew it.
    if (belgeId.isEmpty())
        belgeId = YerelYazici::yeniId();
    t.id = belgeId;
    t.cari = cari;
    t.aciklama = "Hızlı Satış";
    t.satirlar = satirlar;
    // The discount goes on the copied lines only, so a later step starts from the undiscounted
    // basket.
    for (FaturaSatiri &s : t.satirlar)
        s.iskonto = yuzde;
    t.turuneUydur(); // comes to what its document will come to
    return t;
}
