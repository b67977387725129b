// Customers and suppliers.
#include "iller.h"
#include "numaralar.h"
#include "ornek.h"

using namespace Qt::StringLiterals;
using namespace servis;

// There are 40 names, a multiple of the 10 kinds of shop and the 8 kinds of supplier. isletmeAdi
// relies on that, so a change in length can bring the same name twice.
static const QStringList yerAdlari{
    u"Kumsal"_s,   u"Yakamoz"_s,   u"Çınaraltı"_s, u"Nar Çiçeği"_s, u"Martı"_s,   u"Defne"_s,  u"Gökkuşağı"_s,
    u"Değirmen"_s, u"Liman"_s,     u"Sarmaşık"_s,  u"Turkuaz"_s,    u"Bağ Evi"_s, u"Pusula"_s, u"Kardelen"_s,
    u"Yosun"_s,    u"Fener"_s,     u"Köşe"_s,      u"Ihlamur"_s,    u"Meltem"_s,  u"Sahil"_s,  u"Erguvan"_s,
    u"Kestane"_s,  u"Ova"_s,       u"Pelikan"_s,   u"Zeytinli"_s,   u"Yıldız"_s,  u"Çarşı"_s,  u"Gemici"_s,
    u"Papatya"_s,  u"Üç Kardeş"_s, u"Tepe"_s,      u"İskele"_s,     u"Mercan"_s,  u"Bahar"_s,  u"Söğüt"_s,
    u"Ada"_s,      u"Kervan"_s,    u"Leylak"_s,    u"Ufuk"_s,       u"Şelale"_s};
static const QStringList isTurleri{u"Market"_s, u"Lokantası"_s, u"Kafe"_s,     u"Pastanesi"_s,    u"Otel"_s,
                                   u"Büfe"_s,   u"Bakkaliye"_s, u"Catering"_s, u"Köfte Salonu"_s, u"Kahvaltı Evi"_s};
static const QStringList uretimTurleri{u"Süt Ürünleri"_s,   u"Tarım"_s,     u"Gıda Toptan"_s,       u"Ambalaj"_s,
                                       u"İçecek Dağıtım"_s, u"Besicilik"_s, u"Temizlik Ürünleri"_s, u"Baharat"_s};
static const QStringList adlar{u"Ayşe"_s,  u"Mehmet"_s, u"Zeynep"_s, u"Emre"_s,   u"Elif"_s,  u"Burak"_s, u"Derya"_s,
                               u"Kerem"_s, u"Gül"_s,    u"Ozan"_s,   u"Nermin"_s, u"Tolga"_s, u"İpek"_s,  u"Halil"_s};
// With 14 first names and 13 surnames the two lists share no divisor, which gives 182 different
// persons before one returns.
static const QStringList soyadlar{u"Karaca"_s, u"Yurt"_s,  u"Ertem"_s, u"Sağlam"_s, u"Çetiner"_s,
                                  u"Balkan"_s, u"Ünver"_s, u"Işık"_s,  u"Gökmen"_s, u"Tuna"_s,
                                  u"Özbek"_s,  u"Şener"_s, u"Uslu"_s};

namespace {
struct Yer {
    QString il;
    QString ilce;
};
} // namespace

// Flattens the text of provinces into one entry per district.
static QList<Yer> yerler()
{
    QList<Yer> sonuc;
    // Each line has the form province, colon, districts parted by commas: "A:B,C" becomes the
    // pairs A, B and A, C.
    for (const QString &satir : QString::fromUtf8(iller).split(u'\n', Qt::SkipEmptyParts))
        for (const QString &ilce : satir.section(u':', 1).split(u','))
            sonuc << Yer{satir.section(u':', 0, 0), ilce};
    return sonuc;
}

// The n-th combination of two lists, whose sizes divide each other; once all are used, the place tells the next ones
// apart.
static QString isletmeAdi(int n, const QStringList &adlar, const QStringList &turler, const QList<Yer> &yerler)
{
    // The number of different names before a place has to be added: 400 for shops, 320 for
    // suppliers.
    const int tumu = int(adlar.size() * turler.size());
    // Adding n / 40 moves the kind on by one with each round through the names. Without it a name
    // would always meet the same kind: 0 gives "Kumsal Market", and 40 gives "Kumsal Lokantası"
    // instead of the market again.
    const QString ad = adlar[n % adlar.size()] + u' ' + turler[(n + n / adlar.size()) % turler.size()];
    // From n = 400 on a shop's name repeats and takes the first district, from 800 on the second.
    return n < tumu ? ad : ad + u' ' + yerler[(n / tumu - 1) % yerler.size()].ilce;
}

// Makes a plain ASCII name: "Gökkuşağı Büfe" with 5 starts as gokkusagibufe5. The number keeps
// equal names apart.
static QString epostaYap(const QString &ad, int n)
{
    QString sade;
    // Decomposing splits a letter such as ş into s and a mark, and the mark is then dropped. The
    // dotless ı has no such parts, so it has to be replaced by hand or it would vanish.
    for (const QChar c : ad.toLower().replace(u'ı', u'i').normalized(QString::NormalizationForm_D))
        if (c.unicode() < 128 && c.isLetter())
            sade += c;
    return u"%1%2@ornek.test"_s.arg(sade).arg(n);
}

// Finds a business by its exact name or writes its card on the first request, so callers can ask
// again and again without doubling it.
OrnekCari &Ornek::isletme(const QString &unvan)
{
    const auto bilinen = std::ranges::find(isletmeler, unvan, &OrnekCari::unvan);
    if (bilinen != isletmeler.end())
        return *bilinen;
    // Numbers begin at 15,000 while the tax numbers of carileriYaz begin at 20,000, so the two
    // stay apart up to 5,000 businesses. The growing list supplies the next number.
    const int sira = 15'000 + int(isletmeler.size());
    OrnekCari c{.id = {},
                .unvan = unvan,
                .vergiDairesi = kimlik.ilce,
                .vergiNo = vergiNo(sira),
                .adres = u"Sanayi Caddesi No: %1"_s.arg(sira % 90 + 8),
                .il = kimlik.il,
                .ilce = kimlik.ilce,
                .doviz = {},
                .vadeGun = 30};
    // The id comes from the insert, so it has to be stored before the card is added to the list.
    c.id = ekle(u"cariler"_s, {{u"kod"_s, numara("cari_kod")},
                               {u"unvan"_s, unvan},
                               {u"vergi_dairesi"_s, c.vergiDairesi},
                               {u"vergi_no"_s, c.vergiNo},
                               {u"adres"_s, c.adres},
                               {u"il"_s, c.il},
                               {u"ilce"_s, c.ilce},
                               {u"cep"_s, telefon(8'000'000 + sira)},
                               {u"eposta"_s, epostaYap(unvan.section(u' ', 0, 1), sira % 100)},
                               {u"iban"_s, iban(u"09990", sira)},
                               {u"vade_gun"_s, c.vadeGun},
                               {u"efatura_mukellefi"_s, 1}});
    return isletmeler.emplace_back(c);
}

// Writes the customers first, then the suppliers, and finally the settings that point to the
// retail customer and the shop's till.
void servis::carileriYaz(Ornek &o)
{
    const QList<Yer> hepsi = yerler();
    // The result is used by position below: main group first, then the middle one, then the
    // lowest.
    const QStringList musteriGrubu = o.gruplar(u"cari"_s, {u"Müşteriler"_s, u"Yeme İçme"_s, u"Haftalık Servis"_s});
    const QStringList tedarikciGrubu = o.gruplar(u"cari"_s, {u"Tedarikçiler"_s});

    // One function serves both sides. It writes the row and keeps a smaller copy in memory, from
    // which documents and cheques later take their account.
    const auto yaz = [&](int n, bool tedarikci) {
        const Yer yer = o.olur(70) ? Yer{o.kimlik.il, o.kimlik.ilce} : o.biri(hepsi);
        // The very first customer stands for all walk-in buyers and has no tax number, address or
        // contact.
        const bool perakende = n == 0 && !tedarikci;
        // Customers 3, 23, 43 and so on are persons, one in every twenty.
        const bool kisi = !perakende && !tedarikci && n % 20 == 3;
        const int k = n / 20; // persons are told apart by it
        // For a person the name follows from k and is unique for long; for a business it is only a
        // contact, so any name will do.
        const QString ad = kisi ? adlar[k % adlar.size()] : o.biri(adlar);
        const QString soyad = kisi ? soyadlar[(k + k / adlar.size()) % soyadlar.size()] : o.biri(soyadlar);
        // A person's title stays empty in the row, since first name and surname have their own
        // columns. The copy in memory holds the full name instead, because documents print it.
        const QString unvan = perakende   ? u"Perakende Müşteri"_s
                              : kisi      ? QString()
                              : tedarikci ? isletmeAdi(n, yerAdlari, uretimTurleri, hepsi) + u" Ltd. Şti."_s
                                          : isletmeAdi(n, yerAdlari, isTurleri, hepsi);
        // Customers get even numbers and suppliers odd ones: n = 3 gives 6 and 7. Phone and tax
        // numbers built on it therefore don't meet across the two.
        const int sira = n * 2 + tedarikci;
        OrnekCari c{.id = {},
                    .unvan = kisi ? ad + u' ' + soyad : unvan,
                    .vergiDairesi = kisi || perakende ? QString() : yer.ilce,
                    .vergiNo = perakende ? QString()
                               : kisi    ? kimlikNo(sira % 1'000'000)
                                         : vergiNo(20'000 + sira),
                    .adres = perakende ? QString() : u"%1 Sokak No: %2"_s.arg(o.biri(yerAdlari)).arg(o.arasi(1, 120)),
                    .il = yer.il,
                    .ilce = yer.ilce,
                    .doviz = tedarikci && n % 9 == 4 ? u"EUR"_s : QString(),
                    .vadeGun = tedarikci ? 30 : 15 * o.sec(4)};
        const QStringList &grup = tedarikci ? tedarikciGrubu : musteriGrubu;
        // The same number goes into a different column for a person, who has an identity number
        // instead of a tax number.
        Alanlar alanlar{{u"kod"_s, o.numara("cari_kod")},
                        {u"unvan"_s, unvan},
                        {u"ad"_s, perakende ? QString() : ad},
                        {u"soyad"_s, perakende ? QString() : soyad},
                        {u"grup_id"_s, grup[0]},
                        {u"vergi_dairesi"_s, c.vergiDairesi},
                        {kisi ? u"tc_kimlik_no"_s : u"vergi_no"_s, c.vergiNo},
                        {u"adres"_s, c.adres},
                        {u"il"_s, c.il},
                        {u"ilce"_s, c.ilce},
                        {u"vade_gun"_s, c.vadeGun},
                        {u"efatura_mukellefi"_s, int(!kisi && !perakende)}};
        if (!perakende) {
            alanlar.append({u"cep"_s, telefon(sira)});
            // Uses the name in memory, as the title in the row is empty for persons.
            alanlar.append({u"eposta"_s, o.olur(85) ? epostaYap(c.unvan, sira) : QString()});
        }
        // Only suppliers get a bank account number. The retail customer falls into the second
        // branch and so has groups, a limit and a price list too.
        if (tedarikci)
            alanlar.append({u"iban"_s, iban(u"09990", 1000 + n)});
        else if (!kisi)
            alanlar += Alanlar{{u"ara_grup_id"_s, grup[1]},
                               {u"alt_grup_id"_s, o.olur(30) ? QVariant(grup[2]) : QVariant()},
                               {u"risk_limiti"_s, Ornek::tl(qint64(o.arasi(5, 40)) * 1'000'000)},
                               {u"fiyat_no"_s, o.arasi(1, 3)}};
        // Suppliers 4, 13, 22 and so on keep their account in euros, which makes belgeYaz
        // calculate their documents in that currency.
        if (!c.doviz.isEmpty())
            alanlar += Alanlar{{u"doviz_kullan"_s, 1}, {u"doviz_kod"_s, c.doviz}};
        c.id = o.ekle(u"cariler"_s, alanlar);
        (tedarikci ? o.tedarikciler : o.musteriler) << c;
    };

    for (int n = 0; n < o.kartSayisi(176); ++n)
        yaz(n, false);
    for (int n = 0; n < o.kartSayisi(24); ++n)
        yaz(n, true);
    // Relies on the retail card being the first customer written, so the loop above must start at
    // zero.
    o.ekle(u"ayarlar"_s, {{u"anahtar"_s, u"perakende_cari_id"_s}, {u"deger"_s, o.musteriler.first().id}});
    o.ekle(u"ayarlar"_s, {{u"anahtar"_s, u"varsayilan_kasa_id"_s}, {u"deger"_s, o.magazaKasa}});
}
