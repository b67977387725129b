/*
 * Edits a list of bank accounts, one row of fields for each, and gives them back as JSON. There is
 * at least one row, an empty one if need be, and the button for more stops at enCok. ekle() and
 * kaldir() change only the rows; duzenle() has to follow them, as it sets the buttons and the tab
 * order to match.
 */
#include "havale_hesaplari.h"

#include "ortak/json_listesi.h"
#include "ortak/kimlik.h"

namespace {
// Bank, recipient and IBAN in one row. Where it is too short for the IBAN, that gets one of its own.
class HesapAlanlari : public Akis {
public:
    explicit HesapAlanlari(Ogeler alanlar) : Akis(alanlar, 12, 12, Qt::AlignTop) {}

protected:
    int genislik(const QLayoutItem *o, int toplam) const override
    {
        // The place in the row decides the width: bank, recipient, IBAN.
        const int sira = o == itemAt(0) ? 0 : o == itemAt(1) ? 1 : 2;
        // Two gaps of 12 are taken off and the rest is shared 2:3:4. At 660 that makes 141, 212
        // and 282, which together with the gaps still fit in one row.
        if (toplam >= 660)
            return (toplam - 24) * (sira + 2) / 9;
        // At 500 the bank and the recipient get 244 each, with the gap between them, and the IBAN
        // takes the full width below. Under 400 each field has a row of its own.
        return toplam < 400 || sira == 2 ? toplam : (toplam - 12) / 2;
    }
};
} // namespace

class HavaleHesaplari::Hesap : public QWidget {
public:
    Hesap()
    {
        kaldirma->setAccessibleName("Hesabı kaldır");
        auto *dugme = new QWidget;
        dugme->setLayout(pay(sutun({kaldirma, esnek()}), 0, 21, 0, 0)); // level with the fields, not with their labels
        setLayout(satir({esnek(new HesapAlanlari({banka, alici, iban})), hizali(dugme, Qt::AlignTop)}, 6));
    }
    void ver(const QJsonObject &hesap)
    {
        banka->setDeger(alanMetni(hesap, "banka"));
        alici->setDeger(alanMetni(hesap, "alici"));
        iban->setDeger(alanMetni(hesap, "iban"));
    }
    QJsonObject deger() const
    {
        return {{"banka", banka->deger().trimmed()},
                {"alici", alici->deger().trimmed()},
                {"iban", iban->deger().trimmed()}};
    }

    QList<QWidget *> sira() const { return {banka, alici, iban, kaldirma}; }

    // Public along with the button, because the list focuses this field in a new row and connects
    // the button itself.
    MetinAlani *const banka = new MetinAlani("Banka", {.uzunluk = 60});
    IkonDugmesi *const kaldirma = new IkonDugmesi("sil", "Hesabı kaldır", 34, 17, R::hata, R::saydam(R::hata, .08));

private:
    MetinAlani *const alici = new MetinAlani("Alıcı adı", {.uzunluk = 100});
    MetinAlani *const iban = new MetinAlani(
        "IBAN", {.yerTutucu = "TR00 0000 0000 0000 0000 0000 00", .uzunluk = 40, .dogrula = [](const QString &no) {
                     return Kimlik::iban(no) ? "" : Kimlik::ibanKusuru;
                 }});
};

HavaleHesaplari::HavaleHesaplari()
{
    setLayout(sutun({yer, satir({eklemeDugmesi, esnek()})}, 12));
    connect(eklemeDugmesi, &QAbstractButton::clicked, this, [this] {
        ekle();
        duzenle();
        hesaplar.last()->banka->setFocus();
    });
    // Starts with one empty row, so hesaplar.last() has something to return from here on.
    ver({});
}

void HavaleHesaplari::ver(const QJsonValue &liste)
{
    const QList<QJsonObject> yeni = nesneler(liste);
    // An empty list still leaves one row to type into.
    const qsizetype sayi = std::max<qsizetype>(1, yeni.size());
    // Rows are reused: three rows and a list of two remove the last one and refill the others.
    while (hesaplar.size() > sayi)
        kaldir(hesaplar.last());
    while (hesaplar.size() < sayi)
        ekle();
    // value() gives an empty object past the end, which blanks the row that stands for an empty
    // list.
    for (qsizetype i = 0; i < sayi; ++i)
        hesaplar[i]->ver(yeni.value(i));
    duzenle();
}

QJsonArray HavaleHesaplari::deger() const
{
    QJsonArray sonuc;
    // Rows left blank are included, with empty texts.
    for (const Hesap *h : hesaplar)
        sonuc << h->deger();
    return sonuc;
}

void HavaleHesaplari::ekle()
{
    auto *hesap = new Hesap;
    hesaplar << hesap;
    yer->addWidget(hesap);
    connect(hesap->kaldirma, &QAbstractButton::clicked, this, [this, hesap] {
        kaldir(hesap);
        duzenle();
    });
}

void HavaleHesaplari::kaldir(Hesap *hesap)
{
    // Out of the list at once, so deger() and duzenle() no longer see the row although the widget
    // lives a little longer.
    hesaplar.removeOne(hesap);
    yer->removeWidget(hesap);
    // Taking it out of the layout does not hide it, and it would stay on the screen until it is
    // deleted.
    hesap->hide();
    hesap->deleteLater(); // its own button may have been pressed
}

void HavaleHesaplari::duzenle()
{
    // Tab goes through the rows as they stand, and to the button below them last.
    QList<QWidget *> sira;
    for (const Hesap *h : std::as_const(hesaplar)) {
        // The last row cannot be removed, which keeps the list from becoming empty.
        h->kaldirma->setEnabled(hesaplar.size() > 1);
        sira << h->sira();
    }
    sira << eklemeDugmesi;
    // Qt sets the order pair by pair, so each widget is linked to the one before it, from the
    // first row down.
    for (qsizetype i = 1; i < sira.size(); ++i)
        setTabOrder(sira[i - 1], sira[i]);
    eklemeDugmesi->setEnabled(hesaplar.size() < enCok);
}
