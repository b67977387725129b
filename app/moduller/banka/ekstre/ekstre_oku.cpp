#include "ekstre_oku.h"

#include "cekirdek/hatalar.h"
#include "temel/bicim.h"

#include <QHash>

#include <ranges>

using namespace Qt::StringLiterals;
using namespace banka;

QString banka::sadeMetin(const QString &metin)
{
    static const QString turkce = "çğıöşüÇĞİIÖŞÜ";
    static const QString latin = "cgiosucgiiosu";
    QString sonuc;
    bool ara = false;
    for (const QChar harf : metin) {
        const qsizetype yer = turkce.indexOf(harf);
        for (const QChar c : yer >= 0 ? QString(latin[yer]) : QString(harf).toLower()) {
            if (c == QChar(0x0307)) // a dot that was written by itself
                continue;
            if ((c >= u'a' && c <= u'z') || (c >= u'0' && c <= u'9')) {
                if (std::exchange(ara, false) && !sonuc.isEmpty())
                    sonuc += u' ';
                sonuc += c;
            } else {
                ara = true;
            }
        }
    }
    return sonuc;
}

QString banka::ekstreAnahtari(const QString &gun, const Ondalik &tutar, const QString &aciklama)
{
    return gun + u'|' + tutar.m(2) + u'|' + sadeMetin(aciklama);
}

QString BankaEkstresiSatiri::anahtar() const
{
    return ekstreAnahtari(tarih.toString(Qt::ISODate), tutar, kayitAciklama());
}

// ---------------------------------------------------------------- web pages
static QString karakter(QStringView ad) // that an entity stands for; empty when it is none
{
    static const QHash<QString, QString> adlar{{"nbsp", " "},  {"amp", "&"},  {"lt", "<"},     {"gt", ">"},
                                               {"quot", "\""}, {"apos", "'"}, {"ccedil", "ç"}, {"Ccedil", "Ç"},
                                               {"ouml", "ö"},  {"Ouml", "Ö"}, {"uuml", "ü"},   {"Uuml", "Ü"}};
    if (!ad.startsWith(u'#'))
        return adlar.value(ad.toString());
    const bool onaltili = ad.size() > 1 && ad[1].toLower() == u'x';
    bool sayi = false;
    const uint kod = ad.mid(onaltili ? 2 : 1).toUInt(&sayi, onaltili ? 16 : 10);
    const char32_t c = kod;
    return sayi && kod && kod <= 0x10ffff && !QChar::isSurrogate(kod) ? QString::fromUcs4(&c, 1) : QString();
}

static QString hucreMetni(QStringView ham)
{
    QString sonuc;
    for (qsizetype i = 0; i < ham.size(); ++i) {
        const qsizetype son = ham[i] == u'&' ? ham.mid(i, 12).indexOf(u';') : -1;
        if (const QString c = son > 0 ? karakter(ham.mid(i + 1, son - 1)) : QString(); !c.isEmpty()) {
            sonuc += c;
            i += son;
        } else {
            sonuc += ham[i];
        }
    }
    return sonuc.simplified();
}

// Cells and rows end where the next ones begin, too: not every bank closes them.
static Tablo htmlTablo(const QString &sayfa)
{
    Tablo tablo;
    QList<TabloHucresi> satir;
    QString hucre;
    bool satirda = false;
    bool hucrede = false;
    const auto hucreBitti = [&] {
        if (std::exchange(hucrede, false))
            satir << TabloHucresi{hucreMetni(std::exchange(hucre, {}))};
    };
    const auto satirBitti = [&] {
        hucreBitti();
        if (std::ranges::any_of(satir, [](const TabloHucresi &h) { return !h.metin.isEmpty(); }))
            tablo << satir;
        satir.clear();
    };
    for (qsizetype i = 0; i < sayfa.size();) {
        const qsizetype ac = sayfa.indexOf(u'<', i);
        const qsizetype kapa = ac < 0 ? -1 : sayfa.indexOf(u'>', ac);
        if (hucrede)
            hucre += QStringView(sayfa).mid(i, (ac < 0 ? sayfa.size() : ac) - i);
        if (kapa < 0)
            break;
        QStringView etiket = QStringView(sayfa).mid(ac + 1, kapa - ac - 1);
        const bool biter = etiket.startsWith(u'/');
        etiket = etiket.mid(biter);
        qsizetype boy = 0;
        while (boy < etiket.size() && etiket[boy].isLetterOrNumber())
            ++boy;
        const QString ad = etiket.left(boy).toString().toLower();
        const bool hucreEtiketi = ad == "td" || ad == "th";
        if (ad == "tr") {
            satirBitti();
            satirda = !biter;
        } else if (ad == "table" && biter) {
            satirBitti();
            satirda = false;
        } else if (hucreEtiketi && satirda) {
            hucreBitti();
            hucrede = !biter;
        } else if (hucrede) {
            hucre += u' ';
        }
        i = kapa + 1;
    }
    satirBitti();
    if (tablo.isEmpty())
        throw KuralHatasi("Dosyada tablo bulunamadı. Ekstreyi bankadan Excel (.xlsx) ya da CSV olarak indirin.");
    if (satirda) // a download that was cut off may have lost half an amount
        throw KuralHatasi("Dosya yarım kalmış. Ekstreyi bankadan yeniden indirin.");
    return tablo;
}

// A last line without its end, and with fewer fields than the one before, may have lost half an amount. One field too
// many keeps it from being read as a whole one.
static Tablo yarimSatirli(Tablo tablo, const QByteArray &veri)
{
    const QByteArray son = veri.last(std::min<qsizetype>(2, veri.size()));
    if (!son.contains('\n') && !son.contains('\r') && tablo.size() > 1 &&
        tablo.last().size() < tablo[tablo.size() - 2].size()) {
        tablo.last().resize(std::ranges::max(tablo, {}, &QList<TabloHucresi>::size).size());
        tablo.last() << TabloHucresi{.metin = "…", .virgullu = true};
    }
    return tablo;
}

Tablo banka::ekstreDosyasiOku(const QByteArray &veri, const QString &dosyaAdi)
{
    const QString ad = dosyaAdi.toLower();
    if (ad.endsWith(".csv"))
        return yarimSatirli(tabloOku(veri, dosyaAdi), veri);
    if (!ad.endsWith(".xls") && !ad.endsWith(".htm") && !ad.endsWith(".html"))
        return tabloOku(veri, dosyaAdi);
    if (veri.startsWith("\xD0\xCF\x11\xE0"))
        throw KuralHatasi(
            "Bu dosya eski Excel (.xls) biçiminde. Dosyayı Excel ile açıp \"Farklı Kaydet → Excel Çalışma "
            "Kitabı (.xlsx)\" seçerek kaydedin, sonra o dosyayı seçin.");
    return veri.startsWith("PK") ? tabloOku(veri, "ekstre.xlsx") : htmlTablo(metneCevir(veri));
}

// ---------------------------------------------------------------- columns
// To a bank its customer's money is a debt: what is credited ("alacak") has come into the account.
static const QStringList tarihAdlari{"islemtarihi", "tarih",       "islemtarih",  "tarihi",      "islemtarihisaati",
                                     "tarihsaat",   "islemzamani", "kayittarihi", "valortarihi", "valor"};
static const QStringList tutarAdlari{"tutar",      "islemtutari",  "tutartl",       "tutari",
                                     "islemtutar", "hareketutari", "harekettutari", "miktar"};
static const QStringList girisAdlari{"alacak",     "giris",      "gelen",    "yatan", "yatirilan",  "alacaktutari",
                                     "gelentutar", "girentutar", "alacaktl", "giren", "paragirisi", "paragiris"};
static const QStringList cikisAdlari{"borc",       "cikis",      "giden",  "cekilen", "odenen",     "borctutari",
                                     "gidentutar", "cikantutar", "borctl", "cikan",   "paracikisi", "paracikis"};
static const QStringList aciklamaAdlari{"aciklama",    "islemaciklamasi", "aciklamalar",   "detay",
                                        "islemdetayi", "aciklamasi",      "islemaciklama", "hareketaciklamasi",
                                        "islem",       "islemadi",        "islemturu"};
static const QStringList referansAdlari{"dekontno",         "referansno",    "referans", "islemno",
                                        "islemreferansno",  "fisno",         "dekont",   "islemnumarasi",
                                        "referansnumarasi", "dekontnumarasi"};
static const QStringList baskaAdlar{"alacakli ", "borclu ", "toplam"}; // no amounts of a movement
// Beside amounts without a sign, a column says whether they came or went, with such a title's word or a letter for it.
// Not all banks call it one of these.
static const QStringList yonAdlari{"borcalacak", "alacakborc", "ba", "ab", "giriscikis", "gc", "yon", "islemyonu"};
static QSet<QString> kume(const QStringList &adlar) { return {adlar.begin(), adlar.end()}; }
static const QSet<QString> gelenler = kume(girisAdlari + QStringList{"a", "g", "+"});
static const QSet<QString> gidenler = kume(cikisAdlari + QStringList{"b", "c", "-"});
static constexpr qsizetype enUzunBaslik = 100; // what is longer is no heading, and takes its time

static QString baslikAdi(const TabloHucresi &h)
{
    const QString ad = sadeMetin(h.metin.left(enUzunBaslik));
    const bool baska = std::ranges::any_of(baskaAdlar, [&](const QString &b) { return (ad + u' ').contains(b); });
    return baska ? QString() : QString(ad).remove(u' ');
}

// The column of one of these names, or else one that begins with it; -1 when there is none.
static int sutunBul(const QStringList &basliklar, const QStringList &adlar, const QList<int> &haric = {})
{
    for (const QString &ad : adlar)
        if (const int yer = int(basliklar.indexOf(ad)); yer >= 0 && !haric.contains(yer))
            return yer;
    for (const QString &ad : adlar)
        for (int i = 0; i < basliklar.size(); ++i)
            if (!haric.contains(i) && basliklar[i].startsWith(ad))
                return i;
    return -1;
}

namespace {
struct Sutunlar {
    explicit Sutunlar(const QList<TabloHucresi> &satir)
    {
        QStringList basliklar;
        for (const TabloHucresi &h : satir)
            basliklar << baslikAdi(h);
        tarih = sutunBul(basliklar, tarihAdlari);
        if (tarih < 0)
            return;
        tutar = sutunBul(basliklar, tutarAdlari, {tarih});
        giris = sutunBul(basliklar, girisAdlari, {tarih});
        cikis = sutunBul(basliklar, cikisAdlari, {tarih});
        // "Gelen Banka" only begins like one: beside a column of amounts, both need their own names.
        if (tutar >= 0 &&
            !(girisAdlari.contains(basliklar.value(giris)) && cikisAdlari.contains(basliklar.value(cikis))))
            giris = cikis = -1;
        aciklama = sutunBul(basliklar, aciklamaAdlari, {tarih, tutar, giris, cikis});
        referans = sutunBul(basliklar, referansAdlari, {tarih, tutar, giris, cikis, aciklama});
    }
    bool yeterli() const { return tarih >= 0 && (tutar >= 0 || (giris >= 0 && cikis >= 0)); }

    int tarih = -1;
    int tutar = -1;
    int giris = -1;
    int cikis = -1;
    int yon = -1; // says of an amount without a sign whether it came or went
    int aciklama = -1;
    int referans = -1;
};

struct Tutar {
    Ondalik deger = {};
    QString okunmayan = {}; // what stands there in place of a number
    QString yon = {};       // where it stands behind the number: "250,75 TL (B)"
};
} // namespace

static QString hucre(const QList<TabloHucresi> &satir, int sutun)
{
    return sutun >= 0 && sutun < satir.size() ? satir[sutun].metin.simplified() : QString();
}

static bool rakamli(const QString &metin) // some banks write a dash where there is no amount
{
    return std::ranges::any_of(metin, [](QChar c) { return c.isDigit(); });
}

// Some banks write the sign behind the amount, some a plus before it, and some put what went out into brackets.
static Tutar tutarOku(const QList<TabloHucresi> &satir, int sutun)
{
    QString metin = hucre(satir, sutun);
    if (!rakamli(metin))
        return {};
    const QString yazan = metin;
    if (satir[sutun].belirsiz) // where decimals follow a point, "1,000" is a thousand
        metin.remove(u',');
    metin.replace(QChar(0x2212), u'-').remove(u' ').remove("TRY").remove("TL").remove(u'₺');
    static const QRegularExpression taraf("\\(?([AB])\\)?\\z");
    const auto yon = taraf.match(metin);
    metin.chop(yon.capturedLength());
    if (metin.startsWith(u'(') && metin.endsWith(u')'))
        metin = u'-' + metin.sliced(1).chopped(1);
    if (metin.startsWith(u'+'))
        metin.remove(0, 1);
    else if (metin.endsWith(u'+'))
        metin.chop(1);
    else if (metin.endsWith(u'-') && !metin.startsWith(u'-'))
        metin = u'-' + metin.chopped(1);
    const auto deger = sayiCoz(metin);
    return {deger.value_or(Ondalik()), deger ? QString() : yazan, yon.captured(1).toLower()};
}

static QString yonu(const QList<TabloHucresi> &satir, int sutun)
{
    const QString yon = hucre(satir, sutun);
    return yon == "+" || yon == "-" ? yon : sadeMetin(yon).remove(u' ');
}

static Tutar satirTutari(const QList<TabloHucresi> &satir, const Sutunlar &s)
{
    if (s.giris >= 0 && s.cikis >= 0) {
        const Tutar giren = tutarOku(satir, s.giris);
        const Tutar cikan = tutarOku(satir, s.cikis);
        if (rakamli(hucre(satir, s.giris)) || rakamli(hucre(satir, s.cikis)))
            return {giren.deger.mutlak() - cikan.deger.mutlak(), giren.okunmayan + cikan.okunmayan};
    }
    Tutar tutar = tutarOku(satir, s.tutar);
    if (tutar.deger.pozitif() && gidenler.contains(tutar.yon.isEmpty() ? yonu(satir, s.yon) : tutar.yon))
        tutar.deger = -tutar.deger;
    return tutar;
}

// Some banks write the year with two digits.
static QString gunOku(TabloHucresi hucre)
{
    static const QRegularExpression kisaYil(
        "\\A\\s*[0-9]{1,2}[./-][0-9]{1,2}[./-]\\K(?=[0-9]{2}(?![0-9]))");
    hucre.metin.replace(kisaYil, "20");
    return tarihCoz(hucre);
}

// The column that says of the amounts whether they came or went, -1 when there is none. The balance may have one too:
// the next one behind the amounts counts.
static int yonBul(const Tablo &tablo, qsizetype baslik, const Sutunlar &s)
{
    const auto satirlar = std::ranges::subrange(tablo.begin() + baslik + 1, tablo.end());
    const auto soyler = [&](int sutun) { // by its title, or else by what stands in it
        const QString ad = baslikAdi(tablo[baslik][sutun]);
        if (yonAdlari.contains(ad) || hucre(tablo[baslik], sutun) == "+/-")
            return true;
        QSet<QString> yonler;
        for (const auto &satir : satirlar) {
            const QString yon = yonu(satir, sutun);
            if (yon.isEmpty() || gunOku(satir.value(s.tarih)).isEmpty())
                continue;
            if (!gelenler.contains(yon) && !gidenler.contains(yon))
                return false;
            yonler << yon;
        }
        static const QSet<QString> belirsizler{"-", "c"}; // by themselves: nothing, or a credit
        return yonler.intersects(gidenler) && (yonler.intersects(gelenler) || !yonler.intersects(belirsizler)) &&
               !ad.contains("bakiye") &&
               std::ranges::none_of(satirlar, [&](const auto &satir) { return satirTutari(satir, s).deger.negatif(); });
    };
    const int sayi = int(tablo[baslik].size());
    for (int i = 1; s.tutar >= 0 && i < sayi; ++i)
        if (const int sutun = (s.tutar + i) % sayi; soyler(sutun))
            return sutun;
    return -1;
}

static QString ibanBul(const Tablo &ustYazilar)
{
    static const QRegularExpression iban("TR[0-9]{24}");
    for (const auto &satir : ustYazilar)
        for (const TabloHucresi &h : satir)
            if (const auto bulunan = iban.match(QString(h.metin).remove(u' ').toUpper()); bulunan.hasMatch())
                return bulunan.captured();
    return {};
}

static EkstreSonucu satirlariOku(const Tablo &tablo, qsizetype baslik, Sutunlar s)
{
    s.yon = yonBul(tablo, baslik, s);
    EkstreSonucu sonuc{.iban = ibanBul(tablo.first(baslik))};
    QHash<QString, int> oncekiler;
    for (qsizetype i = baslik + 1; i < tablo.size(); ++i) {
        const QString gun = gunOku(tablo[i].value(s.tarih));
        Tutar tutar = satirTutari(tablo[i], s);
        if (!satirKusuru(tablo[baslik], tablo[i]).isNull())
            tutar.okunmayan = hucre(tablo[i], s.aciklama) + u'…';
        BankaEkstresiSatiri satir{.no = int(i) + 1,
                                  .tarih = QDate::fromString(gun, Qt::ISODate),
                                  .aciklama = hucre(tablo[i], s.aciklama),
                                  .referans = hucre(tablo[i], s.referans),
                                  .tutar = tutar.deger.y(2)};
        if (gun.isEmpty() || !tutar.okunmayan.isEmpty() || satir.tutar.sifir()) {
            ++sonuc.okunmayan; // blank rows have gone already
            const QString yazan = gun.isEmpty() ? hucre(tablo[i], s.tarih) : Bicim::tarih(satir.tarih);
            if (tutar.okunmayan.isEmpty() && !satir.tutar.sifir())
                tutar.okunmayan = Bicim::tutar(satir.tutar);
            if (rakamli(yazan.left(1)) && !tutar.okunmayan.isEmpty()) // totals begin with a word, or with nothing
                sonuc.tutarsizlar << yazan.left(20) + u' ' + tutar.okunmayan.left(20);
            continue;
        }
        satir.tekrar = oncekiler[satir.anahtar()]++;
        sonuc.satirlar << satir;
    }
    return sonuc;
}

EkstreSonucu banka::ekstreCoz(const Tablo &tablo)
{
    static constexpr qsizetype enCokBaslik = 40; // rows of titles above the columns
    // A summary above the table may have dates and amounts, too.
    for (const bool aciklamali : {true, false}) {
        QStringList tutarsizlar;
        for (qsizetype i = 0; i < std::min(enCokBaslik, tablo.size()); ++i) {
            const Sutunlar sutunlar(tablo[i]);
            if (!sutunlar.yeterli() || (sutunlar.aciklama >= 0) != aciklamali)
                continue;
            const EkstreSonucu sonuc = satirlariOku(tablo, i, sutunlar);
            if (!sonuc.satirlar.isEmpty())
                return sonuc;
            tutarsizlar += sonuc.tutarsizlar;
        }
        if (!tutarsizlar.isEmpty())
            throw KuralHatasi(u"Ekstredeki hareketler okunamadı (%1). Ekstreyi bankadan Excel olarak indirin."_s.arg(
                tutarsizlar.mid(0, 5).join(" · ")));
    }
    throw KuralHatasi("Ekstrede \"Tarih\" ve \"Tutar\" (ya da \"Borç\" / \"Alacak\") sütunları bulunamadı. Bankanızın "
                      "internet şubesinden hesap hareketlerini Excel olarak indirin.");
}
