/*
 * Turns a raw spreadsheet table into rows ready for import, each with its values, its errors and
 * the card it updates. basliktanItibaren moves the titles to the top, satirlariOku maps them to
 * fields through sutunEsle and reads the rows, and kartlariEsle then looks for existing cards.
 * satirNo less one is the row's index in the table, so rows may be blanked on the way but not
 * removed. Problems of a single row are gathered in its hatalar, while an empty table or a missing
 * required column throws KuralHatasi.
 */
#include "aktarim_tablosu.h"

#include "cekirdek/hatalar.h"
#include "ortak/yazilan.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

// ---------------------------------------------------------------- columns
const QList<AktarimAlani> &cariAktarimAlanlari()
{
    // The order of the fields matters, since sutunEsle goes through them from the top. Further
    // titles must be written just as sade gives them, in plain small letters and digits, or they
    // match nothing. The samples are also what ornekSatiri compares rows with.
    static const QList<AktarimAlani> alanlar{
        {"kod",
         "Cari Kodu",
         "C001",
         false,
         {"kod", "carikod", "hesapkodu", "kodu", "carihesapkodu", "carikartkodu", "musterikodu", "firmakodu"}},
        {"unvan",
         "Ünvan",
         "TEST Firma A.Ş.",
         true,
         {"unvan", "ticariunvan", "firmaadi", "cariadi", "adi", "adsoyad", "musteri", "carihesapunvani", "unvani",
          "cariunvani", "cariunvani1", "ticariunvani", "firmaunvani", "cariismi", "musteriadi", "unvanadsoyad"}},
        {"vergi_dairesi", "Vergi Dairesi", "Selçuk", false, {"vd", "vergidaireadi", "vergidairesiadi"}},
        {"vergi_no",
         "Vergi No / TC Kimlik No",
         "1234567890",
         false,
         {"vergino", "vkn", "tckn", "tckimlikno", "vergitcno", "vergikimlikno", "verginumarasi", "vergidaireno",
          "vergikimliknumarasi", "tckimliknumarasi", "vergitckimlikno"}},
        {"tel1", "Telefon", "0532 000 00 00", false, {"tel", "tel1", "telefon1", "telno", "istelefonu"}},
        {"cep", "Cep", {}, false, {"gsm", "ceptelefonu", "gsm1", "ceptel"}},
        {"eposta", "E-posta", {}, false, {"email", "mail", "epostaadresi", "emailadresi"}},
        {"adres", "Adres", {}, false, {"adres1", "adresi"}},
        {"il", "İl", "Konya", false, {"sehir", "ili"}},
        {"ilce", "İlçe", "Selçuklu", false, {"ilcesi", "semt"}},
        {"iban", "IBAN", {}},
        {"risk_limiti", "Risk Limiti", {}, false, {"limit"}, true},
        {"vade_gun", "Vade (gün)", {}, false, {"vade", "vadegunu"}, true},
        {"borc",
         "Borç Bakiyesi",
         "1500,00",
         false,
         {"borc", "borcbakiye", "borctoplami", "toplamborc", "borctutari"},
         true},
        {"alacak",
         "Alacak Bakiyesi",
         "0",
         false,
         {"alacak", "alacakbakiye", "alacaktoplami", "toplamalacak", "alacaktutari"},
         true},
        {"bakiye",
         "Bakiye (+ borç / \u2212 alacak)",
         {},
         false,
         {"bakiye", "netbakiye", "devir", "bakiyetutari", "bakiyetl"},
         true},
    };
    return alanlar;
}

const QList<AktarimAlani> &stokAktarimAlanlari()
{
    // Here "bakiye" is a quantity, while in the account list it is money, so a table has to be
    // read with the list of its own kind.
    static const QList<AktarimAlani> alanlar{
        {"kod", "Stok Kodu", "S001", false, {"kod", "urunkodu", "kodu", "malzemekodu", "malkodu", "stokkartkodu"}},
        {"ad",
         "Stok Adı",
         "TEST Ürün",
         true,
         {"ad", "adi", "urunadi", "urun", "aciklama", "malzemeaciklamasi", "malzemeadi", "stokismi", "urunismi",
          "maladi", "aciklamasi", "stokaciklamasi"}},
        {"birim", "Birim", "Adet", false, {"birimi", "olcubirimi", "anabirim", "birimi1", "birim1", "birimseti"}},
        {"kdv_orani",
         "KDV %",
         "20",
         false,
         {"kdvorani", "kdvyuzde", "satiskdvorani", "kdvoran", "vergiorani", "perakendekdv"},
         true},
        {"barkod",
         "Barkod (birden çoksa virgülle)",
         "8690000000001",
         false,
         {"barkod", "barkodu", "barkodlar", "barkod1", "barkodno", "isbn"}},
        {"alis",
         "Alış Fiyatı (KDV hariç)",
         "80,00",
         false,
         {"alisfiyati", "alis", "alisfiyat", "alisfiyati1", "sonalisfiyati", "alisfiyat1"},
         true},
        {"satis",
         "Satış Fiyatı (KDV dahil)",
         "120,00",
         false,
         {"satisfiyati", "satis", "satisfiyat", "fiyat", "perakendefiyat", "satisfiyati1", "satisfiyat1",
          "perakendesatisfiyati", "etiketfiyati"},
         true},
        {"kritik", "Kritik Seviye", {}, false, {"kritik", "minstok"}, true},
        {"miktar",
         "Açılış Miktarı",
         "25",
         false,
         {"miktar", "stokmiktari", "mevcut", "eldeki", "bakiye", "fiilistok", "gercekstok", "kalan", "kalanmiktar",
          "mevcutmiktar", "eldekimiktar", "miktari", "bakiyemiktar", "stokbakiyesi"},
         true},
        {"maliyet",
         "Birim Maliyet",
         "80,00",
         false,
         {"maliyet", "ortalamamaliyet", "ortmaliyet", "alismaliyeti", "ortalamabirimmaliyet", "birimmaliyeti",
          "maliyetfiyati"},
         true},
    };
    return alanlar;
}

QString sade(const QString &metin)
{
    // The two strings are read by position and need the same length and order. Without them the
    // Turkish letters would fall out below, and "Satış" would shrink to "sat".
    static const QString turkce = "çğıöşüÇĞİIÖŞÜ";
    static const QString yalin = "cgiosucgiiosu";
    QString sonuc;
    for (const QChar c : metin) {
        const qsizetype yer = turkce.indexOf(c);
        const QChar k = yer < 0 ? c.toLower() : yalin[yer];
        // Spaces and signs are dropped too: "KDV %" gives "kdv", and "Vergi No / TC Kimlik No"
        // gives "verginotckimlikno".
        if ((k >= u'a' && k <= u'z') || (k >= u'0' && k <= u'9'))
            sonuc += k;
    }
    return sonuc;
}

// Goes field by field and takes the leftmost free column whose title is the field's own or one of
// its further titles. With "VKN" and "Vergi No" side by side, the left one becomes vergi_no and
// the other belongs to no field. Fields without a column are absent from the result.
QMap<QString, int> sutunEsle(const QList<TabloHucresi> &basliklar, const QList<AktarimAlani> &alanlar)
{
    QStringList sadeler;
    for (const TabloHucresi &h : basliklar)
        sadeler << sade(h.metin);
    QMap<QString, int> sonuc;
    QSet<int> alinan;
    for (const AktarimAlani &a : alanlar) {
        const QString baslik = sade(a.baslik);
        for (int i = 0; i < sadeler.size(); ++i) {
            if (alinan.contains(i) || (sadeler[i] != baslik && !a.esanlamlar.contains(sadeler[i])))
                continue;
            sonuc.insert(a.alan, i);
            alinan.insert(i);
            break;
        }
    }
    return sonuc;
}

// "Bakiye" may stand above "Borç" and "Alacak", which say more.
static void altBasliklariAl(QList<TabloHucresi> &ust, QList<TabloHucresi> &alt, const QList<AktarimAlani> &alanlar)
{
    // Titles may fill two rows: "Ünvan, Bakiye, blank" above "blank, Borç, Alacak" ends as "Ünvan,
    // Borç, Alacak".
    const auto ustte = sutunEsle(ust, alanlar);
    const auto altta = sutunEsle(alt, alanlar);
    // A filled cell below a required title is taken for a name, which makes the lower row data.
    // The caller has made sure that the upper row has every required column, so the index is a
    // real one.
    const bool adli = std::ranges::any_of(
        alanlar, [&](const AktarimAlani &a) { return a.zorunlu && alt.value(ustte[a.alan]).dolu(); });
    if (adli ||
        std::ranges::none_of(alanlar, [&](const AktarimAlani &a) { return a.sayisal && altta.contains(a.alan); }))
        return;
    ust.resize(std::max(ust.size(), alt.size()));
    // Blank upper cells take whatever is below them, and a lower title that names a field replaces
    // the upper one. Other upper titles stay.
    for (int i = 0; i < alt.size(); ++i)
        if (!ust[i].dolu() || altta.values().contains(i))
            ust[i] = alt[i];
    // Cleared, not removed: satirlariOku passes over a blank row, and the rows below keep their
    // numbers.
    alt.clear();
}

Tablo basliktanItibaren(Tablo tablo, const QList<AktarimAlani> &alanlar)
{
    constexpr qsizetype enCokUstYazi = 20;
    // The first row that qualifies is taken. When none does, the table goes back as it came, and
    // satirlariOku then reports the missing column.
    for (qsizetype i = 0; i < std::min(tablo.size(), enCokUstYazi); ++i) {
        const auto sutunlar = sutunEsle(tablo[i], alanlar);
        const bool tam = std::ranges::all_of(
            alanlar, [&](const AktarimAlani &a) { return !a.zorunlu || sutunlar.contains(a.alan); });
        // Below the first row one known title is not enough, since a single word above the list,
        // such as "Müşteri", may match by chance. In the first row one will do.
        if (!tam || (i && sutunlar.size() < 2))
            continue;
        if (i + 1 < tablo.size())
            altBasliklariAl(tablo[i], tablo[i + 1], alanlar);
        if (i) {
            // The old first row lands at i and is blanked with those between. With titles at index
            // 3, indices 1 to 3 become empty, and index 4 is still row 5 of the file.
            tablo.swapItemsAt(0, i);
            std::fill_n(tablo.begin() + 1, i, QList<TabloHucresi>());
        }
        break;
    }
    return tablo;
}

qsizetype sutunBul(const Tablo &tablo, const QStringList &basliklar)
{
    const auto &ust = tablo.first();
    const auto sutun = std::ranges::find_if(ust, [&](const auto &h) { return basliklar.contains(sade(h.metin)); });
    return sutun == ust.end() ? -1 : sutun - ust.begin();
}

// ---------------------------------------------------------------- rows
int AktarimOzeti::say(SatirDurumu durum) const
{
    // Rows that are in already are left out, so these counts shrink while aktarilan grows.
    return int(std::ranges::count_if(satirlar, [=](const auto &s) { return !s.aktarildi && s.durum() == durum; }));
}

int AktarimOzeti::aktarilan() const { return int(std::ranges::count_if(satirlar, &AktarimSatiri::aktarildi)); }

static QString metinKusuru(const TabloHucresi &hucre)
{
    // The texts are templates that satirlariOku fills, %1 with the title and %2 with the cell. A
    // null string means that nothing is wrong.
    if (kisaltilmisSayi(hucre))
        return "%1 kısaltılmış bir sayı: %2 (sütunu metin olarak biçimlendirip kaydedin)";
    if (bozukHarfli(hucre))
        return "%1 okunamayan bir harf içeriyor: %2";
    return formulHatasi(hucre) ? "%1 bir formülün hatası: %2" : QString();
}

static bool toplamSatiri(const AktarimSatiri &satir, const QList<AktarimAlani> &alanlar)
{
    // Amounts have no part in the judgement: only the filled text fields go to the other
    // toplamSatiri.
    QStringList metinler;
    for (const AktarimAlani &a : alanlar)
        if (const QString metin = satir.deger(a.alan); !a.sayisal && !metin.isEmpty())
            metinler << metin;
    return toplamSatiri(metinler);
}

static bool ornekSatiri(const AktarimSatiri &satir, const AktarimOzeti &ozet, const QList<AktarimAlani> &alanlar)
{
    // Columns that the file lacks count as equal, so the sample is still known after some columns
    // were deleted from the template. Numbers are compared by value, so the way a cell was
    // formatted does not matter.
    return std::ranges::all_of(alanlar, [&](const AktarimAlani &a) {
        const QString metin = satir.deger(a.alan);
        return !ozet.sutunVar(a.alan) ||
               (a.sayisal ? aktarilanSayi(metin) == aktarilanSayi(a.ornek) : metin == a.ornek);
    });
}

// Ten dollars are not ten lira.
static void dovizlileriAyir(AktarimOzeti &ozet, const Tablo &tablo)
{
    static const QStringList basliklar{"doviz", "dovizcinsi", "dovizkodu", "dovizturu", "parabirimi", "parabirimikodu"};
    static const QStringList tutarlar{"borc", "alacak", "bakiye", "risk_limiti", "alis", "satis", "maliyet"};
    static const QStringList lira{"tl", "try", "ytl", "lira", "turklirasi"};
    // Others have one for each price, under titles of their own: there the code alone counts.
    static const QStringList dovizler{"usd", "eur", "gbp", "chf", "dolar", "euro", "avro", "sterlin", "$", "€", "£"};
    // A column with a currency title decides alone, even where its cell is blank. Only without one
    // are the cells outside the known columns searched, and the first that holds nothing but a
    // currency counts.
    const qsizetype sutun = sutunBul(tablo, basliklar);
    const QList<int> alinan = ozet.sutunlar.values();
    for (AktarimSatiri &s : ozet.satirlar) {
        const QList<TabloHucresi> &hucreler = tablo[s.satirNo - 1];
        QString doviz = hucreler.value(sutun).metin.trimmed();
        for (int i = 0; sutun < 0 && i < hucreler.size() && doviz.isEmpty(); ++i)
            if (!alinan.contains(i) && dovizler.contains(hucreler[i].metin.trimmed().toLower()))
                doviz = hucreler[i].metin.trimmed();
        // A plain number under such a title, a rate for instance, names no currency and is passed
        // over like a blank or lira.
        if (doviz.isEmpty() || doviz == u"₺" || lira.contains(sade(doviz)) || sayiCoz(doviz))
            continue;
        // One non-zero amount is enough for an error, unless its title ends in "tl", as "Bakiye
        // TL" does. The zero test has to come first: a field without a column reads as zero there,
        // and sutunlar[alan] would otherwise insert it as column 0.
        const bool tutarli = std::ranges::any_of(tutarlar, [&](const QString &alan) {
            const Ondalik tutar = aktarilanSayi(s.deger(alan)).value_or(Ondalik());
            return !tutar.sifir() && !sade(tablo[0][ozet.sutunlar[alan]].metin).endsWith("tl");
        });
        if (tutarli)
            s.hatalar << u"Tutarlar TL olmalı, dosyada %1 yazıyor"_s.arg(doviz);
    }
}

AktarimOzeti satirlariOku(const Tablo &tablo, const QList<AktarimAlani> &alanlar)
{
    if (tablo.isEmpty())
        throw KuralHatasi("Dosya boş.");
    AktarimOzeti ozet{.satirlar = {}, .sutunlar = sutunEsle(tablo.first(), alanlar)};
    for (const AktarimAlani &a : alanlar)
        if (a.zorunlu && !ozet.sutunVar(a.alan))
            throw KuralHatasi(
                u"\"%1\" sütunu bulunamadı. Şablonu indirip başlıkları ona göre düzenleyin."_s.arg(a.baslik));

    // Only the template's own title counts, not a further one. "Bakiye (+ borç / − alacak)" is
    // "bakiyeborcalacak" to sade, while a plain "Bakiye" is "bakiye" and leaves this false.
    ozet.acilislarDa = std::ranges::any_of(alanlar, [&](const AktarimAlani &a) {
        return acilisAlanlari.contains(a.alan) && ozet.sutunVar(a.alan) &&
               sade(tablo[0][ozet.sutunlar[a.alan]].metin) == sade(a.baslik);
    });

    for (int i = 1; i < tablo.size(); ++i) {
        if (std::ranges::none_of(tablo[i], &TabloHucresi::dolu))
            continue;
        AktarimSatiri satir{.satirNo = i + 1};
        satir.degerler.reserve(ozet.sutunlar.size());
        if (const QString neden = satirKusuru(tablo.first(), tablo[i]); !neden.isNull())
            satir.hatalar << neden;
        for (const AktarimAlani &a : alanlar) {
            const auto sutun = ozet.sutunlar.constFind(a.alan);
            if (sutun == ozet.sutunlar.cend())
                continue;
            // A row may be shorter than the titles, and value() then gives an empty cell where an
            // index would fail.
            const TabloHucresi hucre = tablo[i].value(*sutun);
            QString metin = a.zorunlu ? hucre.metin.simplified() : hucre.metin.trimmed(); // names have one line
            // A number cell in a text field is a code or the like, so a decimal comma is turned
            // into the dot that codes are written with.
            if (hucre.sayi && !a.sayisal)
                metin.replace(u',', u'.');
            // A number that can be read in two ways makes the row an error instead of being
            // guessed at.
            if (a.sayisal && hucre.belirsiz) {
                satir.hatalar << u"%1 belirsiz: \"%2\" (binlik mi, ondalık mı?)"_s.arg(a.baslik.section(" (", 0, 0),
                                                                                       metin);
            } else if (const QString neden = a.sayisal ? QString() : metinKusuru(hucre); !neden.isNull()) {
                // Both arguments go in at once, so a "%1" inside the cell's text is not replaced
                // in its turn. The title loses its bracket, as in "Barkod". The flawed text is
                // cleared so that no card is looked up by it.
                satir.hatalar << neden.arg(a.baslik.section(" (", 0, 0), metin);
                metin.clear();
            }
            // Inserted even when empty: cariYaz tells by the key whether the file had the column
            // at all.
            satir.degerler.insert(a.alan, metin);
        }
        if (ornekSatiri(satir, ozet, alanlar)) {
            satir.hatalar << "Şablonun örnek satırı, aktarılmaz";
            satir.degerler.remove("kod"); // another row may have it
        }
        if (toplamSatiri(satir, alanlar))
            satir.hatalar << "Toplam satırı, aktarılmaz";
        // Only the known columns are compared, so a repeated title row may differ elsewhere.
        if (std::ranges::all_of(ozet.sutunlar, [&](int s) { return tablo[i].value(s).metin == tablo[0][s].metin; }))
            satir.hatalar << "Başlık satırı, aktarılmaz"; // they stand on each page of some lists
        ozet.satirlar << satir;
    }
    dovizlileriAyir(ozet, tablo);
    return ozet;
}

std::optional<Ondalik> aktarilanSayi(const QString &metin)
{
    // Null does not say why there is no number, so callers that report an error check for a blank
    // text themselves.
    const auto sayi = sayiCoz(metin);
    return sayi && !barkodOlabilir(*sayi) ? sayi : std::nullopt;
}

// ---------------------------------------------------------------- which row is which card
namespace {
// Hands out cards to rows and remembers which are gone. The hashes lead to indices in kartlar,
// alinan holds the indices already given, and satirAdlari and satirNolari hold what earlier rows
// said of themselves. The stages have to run as in kartlariEsle, first codes, then numbers, then
// rows without a code, since each works with what the one before has left.
class KartEsleyici {
public:
    explicit KartEsleyici(const QList<KayitliKart> &kartlar) : kartlar(kartlar)
    {
        for (int i = 0; i < kartlar.size(); ++i) {
            const KayitliKart &k = kartlar[i];
            // Trimmed and in capitals, to agree with AktarimSatiri::kod. Names go in as they are,
            // so the caller must have tidied them in the same way as those of the file.
            kodla.insert(k.kod.trimmed().toUpper(), i);
            adla.insert(k.ad, i);
            for (const QString &no : k.kimlikNolar)
                noyla.insert(no, i);
        }
    }

    bool kodlaEsle(AktarimSatiri &s)
    {
        // alinan needs no check here, because kartlariEsle lets each code through only once.
        const auto kart = kodla.constFind(s.kod());
        return kart != kodla.cend() && ver(s, *kart);
    }
    bool noylaEsle(AktarimSatiri &s, const QString &ad, const QString &no)
    {
        // Several cards may have the same number. Of those still free, the one with the row's name
        // is preferred, otherwise the first is taken. With cards "A" and "B" under one number, a
        // row named "B" gets B even if A comes first.
        QList<int> bostakiler = noyla.values(no);
        bostakiler.removeIf([this](int i) { return alinan.contains(i); });
        if (no.isEmpty() || bostakiler.isEmpty())
            return false;
        const auto adas = std::ranges::find_if(bostakiler, [&](int i) { return kartlar[i].ad == ad; });
        return ver(s, adas == bostakiler.end() ? bostakiler.first() : *adas);
    }
    // Gives why the row has no card and is no new one either.
    QString kodsuzEsle(AktarimSatiri &s, const QString &ad, const QString &no)
    {
        // A number that an earlier row had is an error, one on a free card is a match, and one
        // whose cards are all taken is an error again, even if the row that took the card gave no
        // number. A number that no card has leads on to the name.
        if (!no.isEmpty()) {
            if (satirNolari.contains(no))
                return noBaskasinin + no;
            if (noylaEsle(s, ad, no))
                return {};
            if (noyla.contains(no))
                return noBaskasinin + no;
        }
        QList<int> adaslar = adla.values(ad);
        // Namesakes with a different number are ruled out. A card without a number stays, and so
        // do all of them when the row has none.
        adaslar.removeIf([&](int i) { return baskaNo(kartlar[i].kimlikNolar, no); });
        const QStringList satirlarda = satirAdlari.values(ad);
        // A name may repeat only if both rows have numbers and these differ: "X" with 111 and "X"
        // with 222 pass, but "X" with 111 and a bare "X" do not. A namesake card that is already
        // taken refuses the row too.
        if (std::ranges::any_of(satirlarda, [&](const QString &o) { return o.isEmpty() || !baskaNo({o}, no); }) ||
            std::ranges::any_of(adaslar, [this](int i) { return alinan.contains(i); }))
            return "Kodu yok ve aynı ad başka bir satırda da var";
        if (adaslar.size() > 1)
            return "Kodu yok ve bu adda birden çok kart var";
        // With no namesake left, mevcutId stays null and the row becomes a new card.
        if (!adaslar.isEmpty())
            ver(s, adaslar.first());
        return {};
    }
    void satirGoruldu(const QString &ad, const QString &no)
    {
        // For a row without a code this must come after kodsuzEsle, or the row would meet its own
        // name and be refused.
        satirAdlari.insert(ad, no);
        if (!no.isEmpty())
            satirNolari.insert(no);
    }

private:
    bool ver(AktarimSatiri &s, int kart)
    {
        // The id is what turns durum() from yeni to guncelle. The result is always true, so that
        // the matching methods can return it directly.
        s.mevcutId = kartlar[kart].id;
        alinan.insert(kart);
        return true;
    }
    // Two people may share a name, but not while their numbers differ.
    static bool baskaNo(const QStringList &nolar, const QString &no)
    {
        return !no.isEmpty() && !nolar.isEmpty() && !nolar.contains(no);
    }
    inline static const QString noBaskasinin = "Kodu yok ve numarası başka bir satırda da var: ";

    // Only a reference, so the list must outlive this object and keep its order.
    const QList<KayitliKart> &kartlar;
    QHash<QString, int> kodla;
    QMultiHash<QString, int> adla;
    QMultiHash<QString, int> noyla;
    QSet<int> alinan;
    QMultiHash<QString, QString> satirAdlari; // with the number beside the name
    QSet<QString> satirNolari;
};
} // namespace

void kartlariEsle(QList<AktarimSatiri> &satirlar, const QList<KayitliKart> &kartlar, const QString &adAlani,
                  const QString &noAlani)
{
    KartEsleyici esleyici(kartlar);
    QSet<QString> kodlar;
    // These point into satirlar, which must not grow or shrink before the function ends.
    QList<AktarimSatiri *> kodlular; // that have no card yet
    QList<AktarimSatiri *> kodsuzlar;
    const auto ad = [&](const AktarimSatiri &s) { return s.deger(adAlani); };
    const auto no = [&](const AktarimSatiri &s) { return noAlani.isEmpty() ? QString() : s.deger(noAlani); };
    for (AktarimSatiri &s : satirlar) {
        const QString kod = s.kod();
        if (kod.isEmpty()) {
            kodsuzlar << &s;
        } else if (kodlar.contains(kod)) {
            // The first row with a code keeps it. Its repeats take no further part in the
            // matching.
            s.hatalar << "Kod dosyada tekrar ediyor: " + kod;
        } else {
            kodlar.insert(kod);
            esleyici.satirGoruldu(ad(s), no(s));
            if (!esleyici.kodlaEsle(s))
                kodlular << &s;
        }
    }
    // Waits until every code has been looked up, so that a number cannot take a card whose own
    // code stands further down in the file. Rows that find nothing here stay new cards.
    for (AktarimSatiri *s : std::as_const(kodlular))
        esleyici.noylaEsle(*s, ad(*s), no(*s));
    for (AktarimSatiri *s : std::as_const(kodsuzlar)) {
        if (ad(*s).isEmpty()) // an error already
            continue;
        if (const QString neden = esleyici.kodsuzEsle(*s, ad(*s), no(*s)); !neden.isNull())
            s->hatalar << neden;
        // Refused rows are remembered as well, so a third namesake is refused like the second.
        esleyici.satirGoruldu(ad(*s), no(*s));
    }
}
