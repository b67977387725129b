#include "aktarim_tablosu.h"

#include "cekirdek/hatalar.h"
#include "ortak/yazilan.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

// ---------------------------------------------------------------- columns
const QList<AktarimAlani> &cariAktarimAlanlari()
{
    static const QList<AktarimAlani> alanlar{
        {u"kod"_s,
         u"Cari Kodu"_s,
         u"C001"_s,
         false,
         {u"kod"_s, u"carikod"_s, u"hesapkodu"_s, u"kodu"_s, u"carihesapkodu"_s, u"carikartkodu"_s, u"musterikodu"_s,
          u"firmakodu"_s}},
        {u"unvan"_s,
         u"Ünvan"_s,
         u"TEST Firma A.Ş."_s,
         true,
         {u"unvan"_s, u"ticariunvan"_s, u"firmaadi"_s, u"cariadi"_s, u"adi"_s, u"adsoyad"_s, u"musteri"_s,
          u"carihesapunvani"_s, u"unvani"_s, u"cariunvani"_s, u"cariunvani1"_s, u"ticariunvani"_s, u"firmaunvani"_s,
          u"cariismi"_s, u"musteriadi"_s, u"unvanadsoyad"_s}},
        {u"vergi_dairesi"_s,
         u"Vergi Dairesi"_s,
         u"Selçuk"_s,
         false,
         {u"vd"_s, u"vergidaireadi"_s, u"vergidairesiadi"_s}},
        {u"vergi_no"_s,
         u"Vergi No / TC Kimlik No"_s,
         u"1234567890"_s,
         false,
         {u"vergino"_s, u"vkn"_s, u"tckn"_s, u"tckimlikno"_s, u"vergitcno"_s, u"vergikimlikno"_s, u"verginumarasi"_s,
          u"vergidaireno"_s, u"vergikimliknumarasi"_s, u"tckimliknumarasi"_s, u"vergitckimlikno"_s}},
        {u"tel1"_s,
         u"Telefon"_s,
         u"0532 000 00 00"_s,
         false,
         {u"tel"_s, u"tel1"_s, u"telefon1"_s, u"telno"_s, u"istelefonu"_s}},
        {u"cep"_s, u"Cep"_s, {}, false, {u"gsm"_s, u"ceptelefonu"_s, u"gsm1"_s, u"ceptel"_s}},
        {u"eposta"_s, u"E-posta"_s, {}, false, {u"email"_s, u"mail"_s, u"epostaadresi"_s, u"emailadresi"_s}},
        {u"adres"_s, u"Adres"_s, {}, false, {u"adres1"_s, u"adresi"_s}},
        {u"il"_s, u"İl"_s, u"Konya"_s, false, {u"sehir"_s, u"ili"_s}},
        {u"ilce"_s, u"İlçe"_s, u"Selçuklu"_s, false, {u"ilcesi"_s, u"semt"_s}},
        {u"iban"_s, u"IBAN"_s, {}},
        {u"risk_limiti"_s, u"Risk Limiti"_s, {}, false, {u"limit"_s}, true},
        {u"vade_gun"_s, u"Vade (gün)"_s, {}, false, {u"vade"_s, u"vadegunu"_s}, true},
        {u"borc"_s,
         u"Borç Bakiyesi"_s,
         u"1500,00"_s,
         false,
         {u"borc"_s, u"borcbakiye"_s, u"borctoplami"_s, u"toplamborc"_s, u"borctutari"_s},
         true},
        {u"alacak"_s,
         u"Alacak Bakiyesi"_s,
         u"0"_s,
         false,
         {u"alacak"_s, u"alacakbakiye"_s, u"alacaktoplami"_s, u"toplamalacak"_s, u"alacaktutari"_s},
         true},
        {u"bakiye"_s,
         u"Bakiye (+ borç / \u2212 alacak)"_s,
         {},
         false,
         {u"bakiye"_s, u"netbakiye"_s, u"devir"_s, u"bakiyetutari"_s, u"bakiyetl"_s},
         true},
    };
    return alanlar;
}

const QList<AktarimAlani> &stokAktarimAlanlari()
{
    static const QList<AktarimAlani> alanlar{
        {u"kod"_s,
         u"Stok Kodu"_s,
         u"S001"_s,
         false,
         {u"kod"_s, u"urunkodu"_s, u"kodu"_s, u"malzemekodu"_s, u"malkodu"_s, u"stokkartkodu"_s}},
        {u"ad"_s,
         u"Stok Adı"_s,
         u"TEST Ürün"_s,
         true,
         {u"ad"_s, u"adi"_s, u"urunadi"_s, u"urun"_s, u"aciklama"_s, u"malzemeaciklamasi"_s, u"malzemeadi"_s,
          u"stokismi"_s, u"urunismi"_s, u"maladi"_s, u"aciklamasi"_s, u"stokaciklamasi"_s}},
        {u"birim"_s,
         u"Birim"_s,
         u"Adet"_s,
         false,
         {u"birimi"_s, u"olcubirimi"_s, u"anabirim"_s, u"birimi1"_s, u"birim1"_s, u"birimseti"_s}},
        {u"kdv_orani"_s,
         u"KDV %"_s,
         u"20"_s,
         false,
         {u"kdvorani"_s, u"kdvyuzde"_s, u"satiskdvorani"_s, u"kdvoran"_s, u"vergiorani"_s, u"perakendekdv"_s},
         true},
        {u"barkod"_s,
         u"Barkod (birden çoksa virgülle)"_s,
         u"8690000000001"_s,
         false,
         {u"barkod"_s, u"barkodu"_s, u"barkodlar"_s, u"barkod1"_s, u"barkodno"_s}},
        {u"alis"_s,
         u"Alış Fiyatı (KDV hariç)"_s,
         u"80,00"_s,
         false,
         {u"alisfiyati"_s, u"alis"_s, u"alisfiyat"_s, u"alisfiyati1"_s, u"sonalisfiyati"_s, u"alisfiyat1"_s},
         true},
        {u"satis"_s,
         u"Satış Fiyatı (KDV dahil)"_s,
         u"120,00"_s,
         false,
         {u"satisfiyati"_s, u"satis"_s, u"satisfiyat"_s, u"fiyat"_s, u"perakendefiyat"_s, u"satisfiyati1"_s,
          u"satisfiyat1"_s, u"perakendesatisfiyati"_s, u"etiketfiyati"_s},
         true},
        {u"kritik"_s, u"Kritik Seviye"_s, {}, false, {u"kritik"_s, u"minstok"_s}, true},
        {u"miktar"_s,
         u"Açılış Miktarı"_s,
         u"25"_s,
         false,
         {u"miktar"_s, u"stokmiktari"_s, u"mevcut"_s, u"eldeki"_s, u"bakiye"_s, u"fiilistok"_s, u"gercekstok"_s,
          u"kalan"_s, u"kalanmiktar"_s, u"mevcutmiktar"_s, u"eldekimiktar"_s, u"miktari"_s, u"bakiyemiktar"_s,
          u"stokbakiyesi"_s},
         true},
        {u"maliyet"_s,
         u"Birim Maliyet"_s,
         u"80,00"_s,
         false,
         {u"maliyet"_s, u"ortalamamaliyet"_s, u"ortmaliyet"_s, u"alismaliyeti"_s, u"ortalamabirimmaliyet"_s,
          u"birimmaliyeti"_s, u"maliyetfiyati"_s},
         true},
    };
    return alanlar;
}

QString sade(const QString &metin)
{
    static const QString turkce = u"çğıöşüÇĞİIÖŞÜ"_s;
    static const QString yalin = u"cgiosucgiiosu"_s;
    QString sonuc;
    for (const QChar c : metin) {
        const qsizetype yer = turkce.indexOf(c);
        const QChar k = yer < 0 ? c.toLower() : yalin[yer];
        if ((k >= u'a' && k <= u'z') || (k >= u'0' && k <= u'9'))
            sonuc += k;
    }
    return sonuc;
}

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
    const auto ustte = sutunEsle(ust, alanlar);
    const auto altta = sutunEsle(alt, alanlar);
    const bool adli = std::ranges::any_of(
        alanlar, [&](const AktarimAlani &a) { return a.zorunlu && alt.value(ustte[a.alan]).dolu(); });
    if (adli ||
        std::ranges::none_of(alanlar, [&](const AktarimAlani &a) { return a.sayisal && altta.contains(a.alan); }))
        return;
    ust.resize(std::max(ust.size(), alt.size()));
    for (int i = 0; i < alt.size(); ++i)
        if (!ust[i].dolu() || altta.values().contains(i))
            ust[i] = alt[i];
    alt.clear();
}

Tablo basliktanItibaren(Tablo tablo, const QList<AktarimAlani> &alanlar)
{
    constexpr qsizetype enCokUstYazi = 20;
    for (qsizetype i = 0; i < std::min(tablo.size(), enCokUstYazi); ++i) {
        const auto sutunlar = sutunEsle(tablo[i], alanlar);
        const bool tam = std::ranges::all_of(
            alanlar, [&](const AktarimAlani &a) { return !a.zorunlu || sutunlar.contains(a.alan); });
        if (!tam || (i && sutunlar.size() < 2))
            continue;
        if (i + 1 < tablo.size())
            altBasliklariAl(tablo[i], tablo[i + 1], alanlar);
        if (i) {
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
    return int(std::ranges::count_if(satirlar, [=](const auto &s) { return !s.aktarildi && s.durum() == durum; }));
}

int AktarimOzeti::aktarilan() const { return int(std::ranges::count_if(satirlar, &AktarimSatiri::aktarildi)); }

static QString metinKusuru(const TabloHucresi &hucre)
{
    if (kisaltilmisSayi(hucre))
        return u"%1 kısaltılmış bir sayı: %2 (sütunu metin olarak biçimlendirip kaydedin)"_s;
    if (bozukHarfli(hucre))
        return u"%1 okunamayan bir harf içeriyor: %2"_s;
    return formulHatasi(hucre) ? u"%1 bir formülün hatası: %2"_s : QString();
}

static bool toplamSatiri(const AktarimSatiri &satir, const QList<AktarimAlani> &alanlar)
{
    QStringList metinler;
    for (const AktarimAlani &a : alanlar)
        if (const QString metin = satir.deger(a.alan); !a.sayisal && !metin.isEmpty())
            metinler << metin;
    return toplamSatiri(metinler);
}

static bool ornekSatiri(const AktarimSatiri &satir, const AktarimOzeti &ozet, const QList<AktarimAlani> &alanlar)
{
    return std::ranges::all_of(alanlar, [&](const AktarimAlani &a) {
        const QString metin = satir.deger(a.alan);
        return !ozet.sutunVar(a.alan) ||
               (a.sayisal ? aktarilanSayi(metin) == aktarilanSayi(a.ornek) : metin == a.ornek);
    });
}

// Ten dollars are not ten lira.
static void dovizlileriAyir(AktarimOzeti &ozet, const Tablo &tablo)
{
    static const QStringList basliklar{u"doviz"_s,     u"dovizcinsi"_s, u"dovizkodu"_s,
                                       u"dovizturu"_s, u"parabirimi"_s, u"parabirimikodu"_s};
    static const QStringList tutarlar{u"borc"_s, u"alacak"_s, u"bakiye"_s, u"risk_limiti"_s,
                                      u"alis"_s, u"satis"_s,  u"maliyet"_s};
    static const QStringList lira{u"tl"_s, u"try"_s, u"ytl"_s, u"lira"_s, u"turklirasi"_s};
    const qsizetype sutun = sutunBul(tablo, basliklar);
    if (sutun < 0)
        return;
    for (AktarimSatiri &s : ozet.satirlar) {
        const QString doviz = tablo[s.satirNo - 1].value(sutun).metin.trimmed();
        if (doviz.isEmpty() || doviz == u"₺" || lira.contains(sade(doviz)) || sayiCoz(doviz))
            continue;
        const bool tutarli = std::ranges::any_of(tutarlar, [&](const QString &alan) {
            const Ondalik tutar = aktarilanSayi(s.deger(alan)).value_or(Ondalik());
            return !tutar.sifir() && !sade(tablo[0][ozet.sutunlar[alan]].metin).endsWith("tl"_L1);
        });
        if (tutarli)
            s.hatalar << u"Tutarlar TL olmalı, dosyada %1 yazıyor"_s.arg(doviz);
    }
}

AktarimOzeti satirlariOku(const Tablo &tablo, const QList<AktarimAlani> &alanlar)
{
    if (tablo.isEmpty())
        throw KuralHatasi(u"Dosya boş."_s);
    AktarimOzeti ozet{.satirlar = {}, .sutunlar = sutunEsle(tablo.first(), alanlar)};
    for (const AktarimAlani &a : alanlar)
        if (a.zorunlu && !ozet.sutunVar(a.alan))
            throw KuralHatasi(
                u"\"%1\" sütunu bulunamadı. Şablonu indirip başlıkları ona göre düzenleyin."_s.arg(a.baslik));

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
            const TabloHucresi hucre = tablo[i].value(*sutun);
            QString metin = a.zorunlu ? hucre.metin.simplified() : hucre.metin.trimmed(); // names have one line
            if (hucre.sayi && !a.sayisal)
                metin.replace(u',', u'.');
            if (a.sayisal && hucre.belirsiz) {
                satir.hatalar << u"%1 belirsiz: \"%2\" (binlik mi, ondalık mı?)"_s.arg(a.baslik.section(u" ("_s, 0, 0),
                                                                                       metin);
            } else if (const QString neden = a.sayisal ? QString() : metinKusuru(hucre); !neden.isNull()) {
                satir.hatalar << neden.arg(a.baslik.section(u" ("_s, 0, 0), metin);
                metin.clear();
            }
            satir.degerler.insert(a.alan, metin);
        }
        if (ornekSatiri(satir, ozet, alanlar)) {
            satir.hatalar << u"Şablonun örnek satırı, aktarılmaz"_s;
            satir.degerler.remove(u"kod"_s); // another row may have it
        }
        if (toplamSatiri(satir, alanlar))
            satir.hatalar << u"Toplam satırı, aktarılmaz"_s;
        if (std::ranges::all_of(ozet.sutunlar, [&](int s) { return tablo[i].value(s).metin == tablo[0][s].metin; }))
            satir.hatalar << u"Başlık satırı, aktarılmaz"_s; // they stand on each page of some lists
        ozet.satirlar << satir;
    }
    dovizlileriAyir(ozet, tablo);
    return ozet;
}

std::optional<Ondalik> aktarilanSayi(const QString &metin)
{
    const auto sayi = sayiCoz(metin);
    return sayi && !barkodOlabilir(*sayi) ? sayi : std::nullopt;
}

// ---------------------------------------------------------------- which row is which card
namespace {
class KartEsleyici {
public:
    explicit KartEsleyici(const QList<KayitliKart> &kartlar) : kartlar(kartlar)
    {
        for (int i = 0; i < kartlar.size(); ++i) {
            const KayitliKart &k = kartlar[i];
            kodla.insert(k.kod.trimmed().toUpper(), i);
            adla.insert(k.ad, i);
            for (const QString &no : k.kimlikNolar)
                noyla.insert(no, i);
        }
    }

    bool kodlaEsle(AktarimSatiri &s)
    {
        const auto kart = kodla.constFind(s.kod());
        return kart != kodla.cend() && ver(s, *kart);
    }
    bool noylaEsle(AktarimSatiri &s, const QString &ad, const QString &no)
    {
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
        if (!no.isEmpty()) {
            if (satirNolari.contains(no))
                return noBaskasinin + no;
            if (noylaEsle(s, ad, no))
                return {};
            if (noyla.contains(no))
                return noBaskasinin + no;
        }
        QList<int> adaslar = adla.values(ad);
        adaslar.removeIf([&](int i) { return baskaNo(kartlar[i].kimlikNolar, no); });
        const QStringList satirlarda = satirAdlari.values(ad);
        if (std::ranges::any_of(satirlarda, [&](const QString &o) { return o.isEmpty() || !baskaNo({o}, no); }) ||
            std::ranges::any_of(adaslar, [this](int i) { return alinan.contains(i); }))
            return u"Kodu yok ve aynı ad başka bir satırda da var"_s;
        if (adaslar.size() > 1)
            return u"Kodu yok ve bu adda birden çok kart var"_s;
        if (!adaslar.isEmpty())
            ver(s, adaslar.first());
        return {};
    }
    void satirGoruldu(const QString &ad, const QString &no)
    {
        satirAdlari.insert(ad, no);
        if (!no.isEmpty())
            satirNolari.insert(no);
    }

private:
    bool ver(AktarimSatiri &s, int kart)
    {
        s.mevcutId = kartlar[kart].id;
        alinan.insert(kart);
        return true;
    }
    // Two people may share a name, but not while their numbers differ.
    static bool baskaNo(const QStringList &nolar, const QString &no)
    {
        return !no.isEmpty() && !nolar.isEmpty() && !nolar.contains(no);
    }
    inline static const QString noBaskasinin = u"Kodu yok ve vergi/TC no başka bir satırda da var: "_s;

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
    QList<AktarimSatiri *> kodlular; // that have no card yet
    QList<AktarimSatiri *> kodsuzlar;
    const auto ad = [&](const AktarimSatiri &s) { return s.deger(adAlani); };
    const auto no = [&](const AktarimSatiri &s) { return noAlani.isEmpty() ? QString() : s.deger(noAlani); };
    for (AktarimSatiri &s : satirlar) {
        const QString kod = s.kod();
        if (kod.isEmpty()) {
            kodsuzlar << &s;
        } else if (kodlar.contains(kod)) {
            s.hatalar << u"Kod dosyada tekrar ediyor: "_s + kod;
        } else {
            kodlar.insert(kod);
            esleyici.satirGoruldu(ad(s), no(s));
            if (!esleyici.kodlaEsle(s))
                kodlular << &s;
        }
    }
    for (AktarimSatiri *s : std::as_const(kodlular))
        esleyici.noylaEsle(*s, ad(*s), no(*s));
    for (AktarimSatiri *s : std::as_const(kodsuzlar)) {
        if (ad(*s).isEmpty()) // an error already
            continue;
        if (const QString neden = esleyici.kodsuzEsle(*s, ad(*s), no(*s)); !neden.isNull())
            s->hatalar << neden;
        esleyici.satirGoruldu(ad(*s), no(*s));
    }
}
