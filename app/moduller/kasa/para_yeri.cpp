/*
 * Answers what follows from a way of paying: which table and column hold its place, which
 * directions it allows and what it is called. odemeTuru, paraTurleri and the ParaYeri functions
 * read odemeTurleri instead of testing for single values, so a row added there changes their
 * results too. hareketTuruAdlari is separate and also names movements that aren't payments, such
 * as an invoice.
 */
#include "para_yeri.h"

#include "temel/metin.h"

const QList<OdemeTuru> odemeTurleri{
    {.tur = "nakit",
     .ad = "Nakit",
     .belgedeAd = "Nakit",
     .tablo = "kasalar",
     .sutun = "kasa_id",
     .yerAdi = "kasa",
     .yersizIslem = "Nakit işlemde aktif bir kasa seçilmelidir.",
     .yersizOdeme = "Nakit ödemede kasa seçilmelidir."},
    {.tur = "pos",
     .ad = "Kredi Kartı (POS ile tahsilat)",
     .belgedeAd = "Kredi Kartı (POS)",
     .tediye = false,
     .tablo = "banka_poslari",
     .sutun = "pos_id",
     .yerAdi = "POS",
     .yersizIslem = "POS işleminde POS seçilmelidir.",
     .yersizOdeme = "Kartlı tahsilatta POS seçilmelidir."},
    {.tur = "dekont",
     .ad = "Havale / EFT (Dekont)",
     .belgedeAd = "Havale / EFT",
     .tablo = "banka_hesaplari",
     .sutun = "banka_hesap_id",
     .yerAdi = "banka hesabı",
     .yersizIslem = "Dekont işleminde banka hesabı seçilmelidir.",
     .yersizOdeme = "Dekont ödemesinde banka hesabı seçilmelidir."},
    {.tur = "kredi_karti",
     .ad = "Kredi Kartı (firma kartıyla ödeme)",
     .belgedeAd = "Kredi Kartı",
     .tahsilat = false,
     .tablo = "kredi_kartlari",
     .sutun = "kredi_karti_id",
     .yerAdi = "kredi kartı",
     .yersizIslem = "Kredi kartı seçilmelidir.",
     .yersizOdeme = "Kredi kartı ödemesinde kart seçilmelidir."},
    {.tur = "evrak", .ad = "Evrak", .belgedeAd = "Evrak"},
    {.tur = "tahakkuk", .ad = "Tahakkuk", .belgedeAd = "Tahakkuk"},
};

const OdemeTuru &odemeTuru(const QString &tur)
{
    // Static because a reference to it is returned. Both directions are off, so `olur` is false
    // for an unknown `tur`, and its empty `sutun` names no place.
    static const OdemeTuru bilinmeyen{.tur = {}, .ad = {}, .belgedeAd = {}, .tahsilat = false, .tediye = false};
    const auto bulunan = std::ranges::find(odemeTurleri, tur, &OdemeTuru::tur);
    return bulunan == odemeTurleri.end() ? bilinmeyen : *bulunan;
}

// As in the condition of an index: SQLite uses it only for a list that says the same.
QByteArray paraTurleri()
{
    // Ways without a table are left out, which gives ('nakit', 'pos', 'dekont', 'kredi_karti',
    // 'cek', 'senet'). The order of odemeTurleri is part of that text.
    QStringList turler;
    for (const OdemeTuru &t : odemeTurleri)
        if (!t.tablo.isEmpty())
            turler << t.tur;
    return "('" + turler.join("', '").toUtf8() + "', 'cek', 'senet')";
}

QVariant ParaYeri::sutunda(QStringView ad) const
{
    // A "pos" place with id 7 gives 7 for pos_id and null for kasa_id, so one place fills one
    // column and leaves the others empty.
    return !id.isEmpty() && odemeTuru(tur).sutun == ad ? QVariant(id) : QVariant();
}

ParaYeri paraYeriOku(const Satir &cariHareketi)
{
    const QString tur = cariHareketi.metin("islem_turu");
    const QString &sutun = odemeTuru(tur).sutun;
    return {tur, sutun.isEmpty() ? QString() : cariHareketi.metin(sutun)};
}

const QList<std::pair<QString, QString>> hareketTuruAdlari{
    {"fatura", "Fatura"}, {"irsaliye", "İrsaliye"}, {"nakit", "Nakit"},
    {"dekont", "Dekont"}, {"pos", "POS"},           {"kredi_karti", "Kredi Kartı"},
    {"evrak", "Evrak"},   {"tahakkuk", "Tahakkuk"}, {"cek", "Çek"},
    {"senet", "Senet"},   {"virman", "Virman"},     {"acilis", "Açılış"},
};

QString hareketTuruAdi(const QString &islemTuru) { return gorunenAd(hareketTuruAdlari, islemTuru); }
