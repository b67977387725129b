#include "cari_servisi.h"

#include "ortak/bicim.h"
#include "ortak/degisen_alanlar.h"
#include "ortak/kimlik.h"
#include "ortak/metin.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

const QList<std::pair<QString, QString>> islemTuruAdlari{
    {u"nakit"_s, u"Nakit"_s},
    {u"pos"_s, u"Kredi Kartı (POS ile tahsilat)"_s},
    {u"dekont"_s, u"Havale / EFT (Dekont)"_s},
    {u"kredi_karti"_s, u"Kredi Kartı (firma kartıyla ödeme)"_s},
    {u"evrak"_s, u"Evrak"_s},
    {u"tahakkuk"_s, u"Tahakkuk"_s},
};

const QList<std::pair<QString, QString>> hareketTuruAdlari{
    {u"fatura"_s, u"Fatura"_s}, {u"irsaliye"_s, u"İrsaliye"_s}, {u"nakit"_s, u"Nakit"_s},
    {u"dekont"_s, u"Dekont"_s}, {u"pos"_s, u"POS"_s},           {u"kredi_karti"_s, u"Kredi Kartı"_s},
    {u"evrak"_s, u"Evrak"_s},   {u"tahakkuk"_s, u"Tahakkuk"_s}, {u"cek"_s, u"Çek"_s},
    {u"senet"_s, u"Senet"_s},   {u"virman"_s, u"Virman"_s},     {u"acilis"_s, u"Açılış"_s},
};

QString hareketTuruAdi(const QString &islemTuru) { return gorunenAd(hareketTuruAdlari, islemTuru); }

bool tahsilatMi(const Satir &hareket) { return ond(hareket["alacak"]).pozitif(); }

QString cariAdi(const Satir &cari)
{
    const QString unvan = cari.metin("unvan").trimmed();
    return unvan.isEmpty() ? (cari.metin("ad") + u' ' + cari.metin("soyad")).trimmed() : unvan;
}

static const QString sifir = u"0.00"_s;
static const QString cariYok = u"Cari bulunamadı; bu arada silinmiş olabilir."_s;
static const QString hareketYok = u"Hareket bulunamadı; bu arada silinmiş olabilir."_s;

CariServisi::CariServisi(YerelVeritabani &veritabani, YerelYazici &yazici, NumaraServisi &numara)
    : veritabani(veritabani)
    , yazici(yazici)
    , numara(numara)
{
}

CariServisi &cariServisiSaglayici(Kap &kap)
{
    return kap.tek<cariServisiSaglayici>([&] {
        return std::make_unique<CariServisi>(veritabaniSaglayici(kap), yaziciSaglayici(kap), numaraSaglayici(kap));
    });
}

// ---------------------------------------------------------------- cards
// The card as it will stand: what is stored now, with the changes on top.
static void kartDenetle(const Satir &eski, const Alanlar &yeni)
{
    const auto alan = [&](QStringView ad) { return sonHali(eski, yeni, ad).toString(); };
    if (alan(u"unvan").trimmed().isEmpty() && alan(u"ad").trimmed().isEmpty())
        throw KuralHatasi(u"Ticari unvan veya yetkili adından biri girilmelidir."_s);
    if (const QString no = alan(u"tc_kimlik_no"); !no.isEmpty() && !Kimlik::tcknGecerli(no))
        throw KuralHatasi(u"TC kimlik numarası geçersiz."_s);
    if (const QString no = alan(u"vergi_no"); !no.isEmpty() && !Kimlik::vknGecerli(no))
        throw KuralHatasi(u"Vergi numarası geçersiz (10 hane)."_s);
    static const QRegularExpression epostaDeseni(u"\\A[^@\\s]+@[^@\\s]+\\.[^@\\s]+\\z"_s);
    if (const QString eposta = alan(u"eposta"); !eposta.isEmpty() && !epostaDeseni.match(eposta).hasMatch())
        throw KuralHatasi(u"E-posta adresi geçersiz."_s);
    const QString doviz = alan(u"doviz_kod");
    if (alan(u"doviz_kullan").toInt() == 1 && (doviz.isEmpty() || doviz == "TRY"_L1))
        throw KuralHatasi(u"Döviz kullanan caride döviz birimi seçilmelidir."_s);
}

// Another currency, or none any more.
static bool dovizDegisiyor(const Satir &eski, const Alanlar &yeni)
{
    if (!eski.bayrak("doviz_kullan"))
        return false;
    const QVariant *kullan = yeni.bul(u"doviz_kullan");
    const QVariant *kod = yeni.bul(u"doviz_kod");
    return (kullan && kullan->toInt() == 0) || (kod && kod->toString() != eski.metin("doviz_kod"));
}

Gorev<QString> CariServisi::kartKaydet(Alanlar degerler, Satir acilan)
{
    kartDenetle(acilan, degerler);
    const QString id = acilan.metin("id");
    if (id.isEmpty() || degerler.bul(u"kod")) {
        const QString kod = degerler.deger(u"kod").toString().trimmed().toUpper();
        degerler.koy(u"kod"_s, kod.isEmpty() ? co_await numara.bosKod(u"cari_kod"_s, u"cariler"_s) : kod);
    }

    const auto yeniAlan = [&](QStringView ad) { return sonHali(acilan, degerler, ad).toString().trimmed(); };
    const QString unvan = yeniAlan(u"unvan");
    const QString ozet =
        (id.isEmpty() ? u"Cari eklendi: "_s : u"Cari güncellendi: "_s) + (unvan.isEmpty() ? yeniAlan(u"ad") : unvan);

    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        if (const QVariant *kod = degerler.bul(u"kod");
            kod && co_await numara.kodKullaniliyor(k.sirketId(), u"cariler"_s, kod->toString(), id))
            throw KuralHatasi(u"Bu cari kodu başka bir caride kullanılıyor."_s);
        if (id.isEmpty())
            co_return co_await k.ekle(u"cariler"_s, degerler);

        const Satir simdiki = co_await k.canli(u"cariler"_s, id, cariYok);
        kartDenetle(simdiki, degerler); // another device may have changed the rest
        if (dovizDegisiyor(simdiki, degerler)) {
            const Satirlar dovizli = co_await k.veritabani.oku(
                "SELECT 1 FROM cari_hareketleri WHERE cari_id = ? AND silindi = 0 AND doviz_kod <> 'TRY' LIMIT 1",
                {id});
            if (!dovizli.isEmpty())
                throw KuralHatasi(u"Dövizli hareketi olan carinin döviz hesabı kapatılamaz veya değiştirilemez."_s);
        }
        co_await k.guncelle(u"cariler"_s, id, degerler);
        co_return id;
    });
}

Gorev<> CariServisi::durumDegistir(Satir cari, bool aktif)
{
    const QString ozet = u"Cari %1 alındı: "_s.arg(aktif ? u"aktife"_s : u"pasife"_s) + cariAdi(cari);
    co_await yazici.islem(ozet, [id = cari.metin("id"), aktif](IslemKurucu &k) -> Gorev<> {
        co_await k.canli(u"cariler"_s, id, cariYok);
        co_await k.guncelle(u"cariler"_s, id, {{u"aktif"_s, int(aktif)}});
    });
}

Gorev<> CariServisi::sil(Satir cari)
{
    co_await yazici.islem(u"Cari silindi: "_s + cariAdi(cari), [id = cari.metin("id")](IslemKurucu &k) -> Gorev<> {
        for (const char *tablo : {"cari_hareketleri", "belgeler", "abonelikler", "taksit_planlari", "cek_senetler"})
            if (co_await k.bagliVar(tablo, u"cari_id"_s, id))
                throw KuralHatasi(u"Hareketi olan cari silinemez. Cariyi pasife alabilirsiniz."_s);
        co_await k.sil(u"cariler"_s, id);
    });
}

// ---------------------------------------------------------------- collections and payments
static void islemDenetle(const CariIslem &i)
{
    if (std::none_of(islemTuruAdlari.begin(), islemTuruAdlari.end(),
                     [&](const auto &tur) { return tur.first == i.islemTuru; }))
        throw KuralHatasi(u"İşlem türü seçilmelidir."_s);
    if (!i.tutar.pozitif())
        throw KuralHatasi(u"Tutar sıfırdan büyük olmalıdır."_s);
    if (i.tutar.y(2) != i.tutar)
        throw KuralHatasi(u"Tutar en çok 2 ondalık içerebilir."_s);
    if (i.islemTuru == "kredi_karti"_L1 && i.tahsilat)
        throw KuralHatasi(u"Kredi kartı türü tahsilatta kullanılamaz (POS seçin)."_s);
    if (i.islemTuru == "nakit"_L1 && i.kasaId.isEmpty())
        throw KuralHatasi(u"Nakit işlemde aktif bir kasa seçilmelidir."_s);
    if (i.islemTuru == "dekont"_L1 && i.bankaHesapId.isEmpty())
        throw KuralHatasi(u"Dekont işleminde banka hesabı seçilmelidir."_s);
    if (i.islemTuru == "pos"_L1 && i.posId.isEmpty())
        throw KuralHatasi(u"POS işleminde POS seçilmelidir."_s);
    if (i.islemTuru == "kredi_karti"_L1 && i.krediKartiId.isEmpty())
        throw KuralHatasi(u"Kredi kartı seçilmelidir."_s);
    if (i.dovizli() && !i.kur.pozitif())
        throw KuralHatasi(u"Dövizli işlemde kur girilmelidir."_s);
}

// What the database adds to the request: where the money of a POS goes, and when. Refuses an account in another
// currency.
struct KarsiTaraf {
    QVariant hesapId;
    QVariant valor;
};
static KarsiTaraf karsiTaraf(VtDosyasi &d, const CariIslem &i)
{
    if (i.islemTuru == "pos"_L1) {
        const Satir pos =
            d.tek("SELECT hesap_id, vade_gun FROM banka_poslari WHERE id = ?", {i.posId}).value_or(Satir());
        return {pos["hesap_id"], Bicim::sunucuTarih(i.tarih.addDays(pos.sayi("vade_gun")))};
    }
    if (i.islemTuru != "dekont"_L1)
        return {};
    const auto hesap = d.tek("SELECT doviz_kod FROM banka_hesaplari WHERE id = ?", {i.bankaHesapId});
    if (i.dovizli() && (!hesap || hesap->metin("doviz_kod") != i.dovizKod))
        throw KuralHatasi(u"Banka hesabının para birimi seçilen dövizle aynı olmalıdır."_s);
    if (!i.dovizli() && hesap && hesap->metin("doviz_kod") != "TRY"_L1)
        throw KuralHatasi(u"TL işlem döviz hesabına yazılamaz."_s);
    return {i.bankaHesapId, {}};
}

// The row of each ledger; one that the type of the operation doesn't touch has none.
static QList<std::pair<QString, Alanlar>> satirlariKur(const CariIslem &i, const KarsiTaraf &k, const QString &evrakNo,
                                                       const QString &bagId)
{
    const QString tarih = Bicim::sunucuTarih(i.tarih);
    const QString tl = (i.dovizli() ? (i.tutar * i.kur).y(2) : i.tutar).m(2);
    const QString doviz = i.dovizli() ? i.tutar.m(2) : sifir;
    const QVariant dovizKod = i.dovizli() ? QVariant(i.dovizKod) : QVariant();
    const QVariant dovizKuru = i.dovizli() ? QVariant(i.kur.m(6)) : QVariant();
    const auto yalniz = [&](const char *tur, const QString &secim) {
        return i.islemTuru == QLatin1String(tur) ? QVariant(secim) : QVariant();
    };
    const QVariant posId = yalniz("pos", i.posId);
    const QVariant kartId = yalniz("kredi_karti", i.krediKartiId);
    const auto giren = [&](const QString &tutar) { return i.tahsilat ? tutar : sifir; };
    const auto cikan = [&](const QString &tutar) { return i.tahsilat ? sifir : tutar; };

    const Alanlar cari{{u"cari_id"_s, i.cariId},
                       {u"tarih"_s, tarih},
                       {u"vade"_s, i.vade.isNull() ? tarih : Bicim::sunucuTarih(i.vade)},
                       {u"islem_turu"_s, i.islemTuru},
                       {u"evrak_no"_s, evrakNo},
                       {u"aciklama"_s, i.aciklama},
                       {u"borc"_s, cikan(tl)},
                       {u"alacak"_s, giren(tl)},
                       {u"doviz_kod"_s, dovizKod},
                       {u"doviz_kuru"_s, dovizKuru},
                       {u"doviz_borc"_s, cikan(doviz)},
                       {u"doviz_alacak"_s, giren(doviz)},
                       {u"kasa_id"_s, yalniz("nakit", i.kasaId)},
                       {u"banka_hesap_id"_s, k.hesapId},
                       {u"pos_id"_s, posId},
                       {u"kredi_karti_id"_s, kartId},
                       {u"valor"_s, k.valor},
                       {u"kaynak_tur"_s, u"tahsilat"_s},
                       {u"bag_id"_s, bagId}};
    Alanlar kasa;
    Alanlar banka;
    if (i.islemTuru == "nakit"_L1)
        kasa = {{u"kasa_id"_s, i.kasaId},
                {u"tarih"_s, tarih},
                {u"islem_turu"_s, i.tahsilat ? u"tahsilat"_s : u"tediye"_s},
                {u"evrak_no"_s, evrakNo},
                {u"aciklama"_s, i.aciklama},
                {u"giris"_s, giren(tl)},
                {u"cikis"_s, cikan(tl)},
                {u"doviz_kod"_s, dovizKod},
                {u"doviz_kuru"_s, dovizKuru},
                {u"doviz_tutar"_s, doviz},
                {u"cari_id"_s, i.cariId},
                {u"kaynak_tur"_s, u"tahsilat"_s},
                {u"bag_id"_s, bagId}};
    else if (i.islemTuru != "evrak"_L1 && i.islemTuru != "tahakkuk"_L1)
        banka = {{u"hesap_id"_s, k.hesapId},
                 {u"kredi_karti_id"_s, kartId},
                 {u"pos_id"_s, posId},
                 {u"tarih"_s, tarih},
                 {u"valor"_s, k.valor.isNull() ? QVariant(tarih) : k.valor},
                 {u"islem_turu"_s, i.islemTuru},
                 {u"evrak_no"_s, evrakNo},
                 {u"aciklama"_s, i.aciklama},
                 {u"borc"_s, giren(tl)},
                 {u"alacak"_s, cikan(tl)},
                 {u"doviz_kod"_s, dovizKod},
                 {u"doviz_kuru"_s, dovizKuru},
                 {u"cari_id"_s, i.cariId},
                 {u"kaynak_tur"_s, u"tahsilat"_s},
                 {u"bag_id"_s, bagId}};
    return {{u"cari_hareketleri"_s, cari}, {u"kasa_hareketleri"_s, kasa}, {u"banka_hareketleri"_s, banka}};
}

static QFuture<Satirlar> bagHareketleri(IslemKurucu &k, const QString &tablo, const QString &bagId)
{
    return k.veritabani.oku("SELECT * FROM " + tablo.toUtf8() + " WHERE bag_id = ? AND silindi = 0", {bagId});
}

// Two devices may correct or delete one operation without knowing of each other. The rows are sent whole, so that the
// service refuses the second package instead of mixing the two. A deletion tells it no values: the row leaves its
// operation first.
static Gorev<> bagdanSil(IslemKurucu &k, QString tablo, QString bagId)
{
    for (const Satir &eski : co_await bagHareketleri(k, tablo, bagId)) {
        co_await k.guncelle(tablo, eski.metin("id"), {{u"bag_id"_s, QVariant()}}, Gonderilen::ButunSatir);
        co_await k.sil(tablo, eski.metin("id"));
    }
}

// Brings one side of an operation in line with what it should hold; an empty row means that it has none. What it gets
// anew follows from the account's row.
static Gorev<> esitle(IslemKurucu &k, QString tablo, Satir cariHareketi, Alanlar satir)
{
    const QString bagId = cariHareketi.metin("bag_id");
    if (satir.isEmpty())
        co_return co_await bagdanSil(k, tablo, bagId);
    const Satirlar eskiler = co_await bagHareketleri(k, tablo, bagId);
    if (eskiler.isEmpty()) {
        const QString id = co_await k.turevId(tablo, cariHareketi, {});
        co_await k.ekle(tablo, satir, id);
    } else if (eskiler.size() == 1) {
        co_await k.guncelle(tablo, eskiler.first().metin("id"), satir, Gonderilen::ButunSatir);
    } else {
        throw KuralHatasi(u"Bu hareketin birden çok kaydı var; silip yeniden girin."_s);
    }
}

Gorev<QString> CariServisi::islemKaydet(CariIslem islem, std::optional<QString> bagId)
{
    islemDenetle(islem);
    if (bagId && bagId->isEmpty()) // saved as it is, it would be posted a second time
        throw KuralHatasi(u"Bu hareket düzenlenemez; silip yeniden girin."_s);
    const QString girilenNo = islem.evrakNo.trimmed();
    if (girilenNo.isEmpty() && !bagId)
        co_await numara.hazirla(u"cari_evrak"_s);

    const QString ozet =
        u"%1 %2: %3 %4"_s.arg(islem.tahsilat ? u"Tahsilat"_s : u"Tediye"_s, gorunenAd(islemTuruAdlari, islem.islemTuru),
                              islem.tutar.m(2), islem.dovizli() ? islem.dovizKod : u"TL"_s);

    co_return co_await yazici.islem(ozet, [=, this](IslemKurucu &k) -> Gorev<QString> {
        co_await k.canli(u"cariler"_s, islem.cariId, u"Cari bulunamadı."_s);
        const KarsiTaraf karsi = co_await k.veritabani.isle([islem](VtDosyasi &d) { return karsiTaraf(d, islem); });
        QString evrakNo = girilenNo;
        Satir eski;
        if (bagId) {
            const Satirlar eskiler = co_await bagHareketleri(k, u"cari_hareketleri"_s, *bagId);
            if (eskiler.isEmpty())
                throw KuralHatasi(hareketYok);
            eski = eskiler.first();
            if (const QString neden = duzenlenemezNedeni(eski); !neden.isNull())
                throw KuralHatasi(neden);
            if (evrakNo.isEmpty())
                evrakNo = eski.metin("evrak_no");
        } else if (evrakNo.isEmpty()) {
            evrakNo = co_await numara.sonraki(u"cari_evrak"_s);
        }

        const QString bag = bagId.value_or(YerelYazici::yeniId());
        QString hareketId = eski.metin("id");
        for (auto [tablo, satir] : satirlariKur(islem, karsi, evrakNo, bag)) {
            if (bagId) {
                co_await esitle(k, tablo, eski, satir);
            } else if (!satir.isEmpty()) {
                const QString id = co_await k.ekle(tablo, satir);
                if (tablo == "cari_hareketleri"_L1)
                    hareketId = id;
            }
        }
        co_return hareketId;
    });
}

QString CariServisi::duzenlenemezNedeni(const Satir &hareket)
{
    const QString kaynak = hareket.metin("kaynak_tur");
    const QString doviz = hareket.metin("doviz_kod");
    if (kaynak == "belge"_L1)
        return u"Faturaya bağlı hareket faturadan düzenlenir."_s;
    if (hareket.metin("islem_turu") == "virman"_L1)
        return u"Virman hareketi bu ekrandan düzenlenemez; virmanı silip yeniden girin."_s;
    if (kaynak != "tahsilat"_L1)
        return u"Bu hareket kendi ekranından düzenlenir."_s;
    if (!doviz.isEmpty() && doviz != "TRY"_L1 &&
        !(hareket.metin("banka_hesap_id").isEmpty() && hareket.metin("pos_id").isEmpty()))
        return u"Dövizli banka/POS hareketi bu ekrandan düzenlenemez."_s;
    return {};
}

Gorev<> CariServisi::islemSil(Satir hareket)
{
    const QString ozet = u"Cari hareketi silindi: "_s + hareket.metin("evrak_no");
    co_await yazici.islem(ozet, [id = hareket.metin("id")](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await k.canli(u"cari_hareketleri"_s, id, hareketYok);
        if (const QString neden = duzenlenemezNedeni(simdiki); !neden.isNull())
            throw KuralHatasi(neden);
        const QString bagId = simdiki.metin("bag_id");
        if (bagId.isEmpty()) {
            co_await k.sil(u"cari_hareketleri"_s, id);
            co_return;
        }
        for (const QString &tablo : {u"cari_hareketleri"_s, u"kasa_hareketleri"_s, u"banka_hareketleri"_s})
            co_await bagdanSil(k, tablo, bagId);
    });
}

// ---------------------------------------------------------------- transfers between accounts
Gorev<QString> CariServisi::virman(QString aciklama, QString alacakliId, QString borcluId, QDate tarih, Ondalik tutar)
{
    if (alacakliId == borcluId)
        throw KuralHatasi(u"Virmanda iki farklı cari seçilmelidir."_s);
    if (!tutar.pozitif() || tutar.y(2) != tutar)
        throw KuralHatasi(u"Tutar sıfırdan büyük olmalı ve en çok 2 ondalık içermelidir."_s);
    co_await numara.hazirla(u"cari_evrak"_s);

    co_return co_await yazici.islem(u"Virman: %1 TL"_s.arg(tutar.m(2)), [=, this](IslemKurucu &k) -> Gorev<QString> {
        for (const QString &id : {borcluId, alacakliId})
            co_await k.canli(u"cariler"_s, id, u"Cari bulunamadı."_s);
        const QString gun = Bicim::sunucuTarih(tarih);
        Alanlar satir{{u"tarih"_s, gun},
                      {u"vade"_s, gun},
                      {u"islem_turu"_s, u"virman"_s},
                      {u"evrak_no"_s, co_await numara.sonraki(u"cari_evrak"_s)},
                      {u"aciklama"_s, aciklama},
                      {u"kaynak_tur"_s, u"virman"_s},
                      {u"bag_id"_s, YerelYazici::yeniId()}};
        QString id;
        for (const bool borclu : {true, false}) {
            satir.koy(u"cari_id"_s, borclu ? borcluId : alacakliId);
            satir.koy(u"borc"_s, borclu ? tutar.m(2) : sifir);
            satir.koy(u"alacak"_s, borclu ? sifir : tutar.m(2));
            id = co_await k.ekle(u"cari_hareketleri"_s, satir);
        }
        co_return id;
    });
}

Gorev<> CariServisi::virmanSil(QString bagId)
{
    if (bagId.isEmpty())
        throw KuralHatasi(u"Bu virmanın karşı hareketi bilinmiyor; buradan silinemez."_s);
    co_await yazici.islem(u"Virman silindi"_s, [=](IslemKurucu &k) -> Gorev<> {
        const Satirlar eskiler = co_await bagHareketleri(k, u"cari_hareketleri"_s, bagId);
        if (eskiler.isEmpty())
            throw KuralHatasi(hareketYok);
        co_await bagdanSil(k, u"cari_hareketleri"_s, bagId);
    });
}

// ---------------------------------------------------------------- open amount of an invoice
static std::optional<Ondalik> acikTutar(VtDosyasi &d, const QString &belgeId)
{
    const auto belge =
        d.tek("SELECT cari_id, tur, doviz_kod, iptal FROM belgeler WHERE id = ? AND silindi = 0", {belgeId});
    if (!belge || belge->metin("cari_id").isEmpty() || belge->bayrak("iptal"))
        return {};
    if (const QString doviz = belge->metin("doviz_kod"); !doviz.isEmpty() && doviz != "TRY"_L1)
        return {};
    const QString tur = belge->metin("tur");
    const bool satis = tur == "satis_faturasi"_L1 || tur == "satis_fisi"_L1;

    struct Yuk {
        QString vade;
        QString tarih;
        Ondalik tutar;
        bool belgenin;
    };
    std::vector<Yuk> yukler;
    Ondalik havuz;
    bool bulundu = false;
    for (const Satir &h : d.oku("SELECT kaynak_tur, kaynak_id, islem_turu, tarih, vade, borc, alacak"
                                " FROM cari_hareketleri WHERE cari_id = ? AND silindi = 0"
                                " AND (doviz_kod IS NULL OR doviz_kod = 'TRY')",
                                {(*belge)["cari_id"]})) {
        const QString islem = h.metin("islem_turu");
        const bool belgenin = h.metin("kaynak_tur") == "belge"_L1 && h.metin("kaynak_id") == belgeId &&
                              (islem == "fatura"_L1 || islem == "irsaliye"_L1);
        bulundu |= belgenin;
        const Ondalik yuk = ond(h[satis ? "borc" : "alacak"]);
        const Ondalik odeme = ond(h[satis ? "alacak" : "borc"]);
        if (yuk.pozitif())
            yukler.push_back({h.metin("vade"), h.metin("tarih"), yuk, belgenin});
        if (odeme.pozitif())
            havuz += odeme;
    }
    if (!bulundu)
        return {};

    std::sort(yukler.begin(), yukler.end(),
              [](const Yuk &a, const Yuk &b) { return std::tie(a.vade, a.tarih) < std::tie(b.vade, b.tarih); });
    Ondalik kalan;
    for (const Yuk &y : yukler) {
        const Ondalik odenen = std::min(havuz, y.tutar);
        havuz -= odenen;
        if (y.belgenin)
            kalan += y.tutar - odenen;
    }
    return kalan;
}

Gorev<std::optional<Ondalik>> CariServisi::faturaKalan(QString belgeId)
{
    co_return co_await veritabani.okumaIsi([belgeId](VtDosyasi &d) { return acikTutar(d, belgeId); });
}
