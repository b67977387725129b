#include "banka_servisi.h"

#include "ortak/degisen_alanlar.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

static const QString hesapYok = u"Banka hesabı bulunamadı."_s;

QString hesapAdi(const Satir &hesap)
{
    const QString doviz = hesap.metin("doviz_kod");
    const QString ad = hesap.metin("banka_adi") + u" · "_s + hesap.metin("tanim");
    return doviz == "TRY"_L1 ? ad : ad + u" ("_s + doviz + u')';
}

static void kural(bool uyuyor, const QString &mesaj)
{
    if (!uyuyor)
        throw KuralHatasi(mesaj);
}

static void kirp(Alanlar &degerler)
{
    for (auto &[ad, deger] : degerler)
        if (deger.typeId() == QMetaType::QString)
            deger = deger.toString().trimmed();
}

static bool arasinda(const QVariant &deger, int ilk, int son)
{
    bool sayi = false;
    const int n = deger.toInt(&sayi);
    return sayi && n >= ilk && n <= son;
}

// Inserts the card, or writes what has changed of it. Another device may have changed the rest meanwhile, so the whole
// is checked again.
static Gorev<QString> kartYaz(IslemKurucu &k, QString tablo, Alanlar degerler, QString id, QString yokMesaji,
                              void (*denetle)(const Satir &, const Alanlar &))
{
    if (id.isEmpty())
        co_return co_await k.ekle(tablo, degerler);
    denetle(co_await k.canli(tablo, id, yokMesaji), degerler);
    co_await k.guncelle(tablo, id, degerler);
    co_return id;
}

// ---------------------------------------------------------------- accounts
static void hesapDenetle(const Satir &eski, const Alanlar &yeni)
{
    const auto alan = [&](QStringView ad) { return sonHali(eski, yeni, ad).toString(); };
    kural(!alan(u"banka_adi").isEmpty() && !alan(u"tanim").isEmpty(), u"Banka adı ve hesap tanımı zorunludur."_s);
    kural(eski.bos() || alan(u"banka_adi") == eski.metin("banka_adi"), u"Banka adı kayıttan sonra değiştirilemez."_s);
    static const QRegularExpression iban(u"\\A(TR[0-9]{24}|[A-Z]{2}[0-9]{2}[A-Z0-9]{10,30})?\\z"_s);
    kural(iban.match(alan(u"iban")).hasMatch(), u"IBAN geçersiz (TR + 24 rakam)."_s);
}

Gorev<QString> BankaServisi::hesapKaydet(Alanlar degerler, Satir acilan)
{
    kirp(degerler);
    if (const QVariant *iban = degerler.bul(u"iban"))
        degerler.koy(u"iban"_s, iban->toString().remove(u' ').toUpper().replace(u'İ', u'I')); // Turkish capitals
    hesapDenetle(acilan, degerler);
    const QString id = acilan.metin("id");
    const QString ozet = (id.isEmpty() ? u"Banka hesabı eklendi: "_s : u"Banka hesabı güncellendi: "_s) +
                         sonHali(acilan, degerler, u"banka_adi").toString() + u' ' +
                         sonHali(acilan, degerler, u"tanim").toString();
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        const QString tablo = u"banka_hesaplari"_s;
        const QString no = degerler.deger(u"hesap_no").toString();
        if (!no.isEmpty() && co_await k.baskasindaVar(tablo, u"hesap_no"_s, no, id))
            throw KuralHatasi(u"Bu hesap numarası başka bir hesapta kayıtlı."_s);
        if (!id.isEmpty() && degerler.bul(u"doviz_kod")) {
            const Satir simdiki = co_await k.canli(tablo, id, hesapYok);
            if (degerler.deger(u"doviz_kod") != simdiki["doviz_kod"] &&
                co_await k.bagliVar(u"banka_hareketleri"_s, u"hesap_id"_s, id))
                throw KuralHatasi(u"Hareketi olan hesabın para birimi değiştirilemez."_s);
        }
        co_return co_await kartYaz(k, tablo, degerler, id, hesapYok, hesapDenetle);
    });
}

// Only what was never used is deleted. A recurring expense counts too: it would post every month, where nobody looks.
static Gorev<bool> kullaniliyor(IslemKurucu &k, QString hareketSutunu, QString masrafSutunu, QString id)
{
    co_return co_await k.bagliVar(u"banka_hareketleri"_s, hareketSutunu, id) ||
        co_await k.bagliVar(u"masraf_sablonlari"_s, masrafSutunu, id);
}

Gorev<> BankaServisi::hesapSil(Satir hesap)
{
    const QString ozet = u"Banka hesabı silindi: "_s + hesap.metin("tanim");
    co_await yazici.islem(ozet, [id = hesap.metin("id")](IslemKurucu &k) -> Gorev<> {
        if (co_await kullaniliyor(k, u"hesap_id"_s, u"banka_hesap_id"_s, id))
            throw KuralHatasi(u"Hareketi olan banka hesabı silinemez. Pasife alabilirsiniz."_s);
        if (co_await k.bagliVar(u"banka_poslari"_s, u"hesap_id"_s, id))
            throw KuralHatasi(u"Bu hesaba bağlı POS tanımı var; önce POS'u silin."_s);
        co_await k.sil(u"banka_hesaplari"_s, id);
    });
}

// ---------------------------------------------------------------- POS devices
static void posDenetle(const Satir &eski, const Alanlar &yeni)
{
    const auto alan = [&](QStringView ad) { return sonHali(eski, yeni, ad); };
    const Ondalik komisyon = ond(alan(u"komisyon_orani"));
    kural(!alan(u"tanim").toString().isEmpty(), u"POS adı zorunludur."_s);
    kural(!alan(u"hesap_id").toString().isEmpty(), u"POS'un bağlı olduğu banka hesabı seçilmelidir."_s);
    kural(!komisyon.negatif() && komisyon <= Ondalik(100), u"Komisyon oranı 0–100 arasında olmalıdır."_s);
    kural(arasinda(alan(u"vade_gun"), 0, 999), u"Valör günü 0–999 arasında olmalıdır."_s);
    kural(arasinda(alan(u"taksit"), 1, 99), u"Taksit sayısı 1–99 arasında olmalıdır."_s);
}

Gorev<QString> BankaServisi::posKaydet(Alanlar degerler, Satir acilan)
{
    kirp(degerler);
    if (const QVariant *oran = degerler.bul(u"komisyon_orani"))
        degerler.koy(u"komisyon_orani"_s, ond(*oran).m(3));
    posDenetle(acilan, degerler);
    const QString id = acilan.metin("id");
    const QString ad = sonHali(acilan, degerler, u"tanim").toString();
    const QString ozet = (id.isEmpty() ? u"POS eklendi: "_s : u"POS güncellendi: "_s) + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (degerler.bul(u"tanim") && co_await k.baskasindaVar(u"banka_poslari"_s, u"tanim"_s, ad, id))
            throw KuralHatasi(u"Aynı adla ikinci POS açılamaz."_s);
        if (const QVariant *hesap = degerler.bul(u"hesap_id"))
            co_await k.canli(u"banka_hesaplari"_s, hesap->toString(), hesapYok);
        co_return co_await kartYaz(k, u"banka_poslari"_s, degerler, id,
                                   u"POS bulunamadı; bu arada silinmiş olabilir."_s, posDenetle);
    });
}

Gorev<> BankaServisi::posSil(Satir pos)
{
    co_await yazici.islem(u"POS silindi: "_s + pos.metin("tanim"), [id = pos.metin("id")](IslemKurucu &k) -> Gorev<> {
        if (co_await k.bagliVar(u"banka_hareketleri"_s, u"pos_id"_s, id))
            throw KuralHatasi(u"Hareketi olan POS silinemez. Pasife alabilirsiniz."_s);
        co_await k.sil(u"banka_poslari"_s, id);
    });
}

// ---------------------------------------------------------------- company cards
static void kartDenetle(const Satir &eski, const Alanlar &yeni)
{
    const auto alan = [&](QStringView ad) { return sonHali(eski, yeni, ad); };
    kural(!alan(u"banka_adi").toString().isEmpty() && !alan(u"tanim").toString().isEmpty(),
          u"Banka adı ve kart adı zorunludur."_s);
    static const QRegularExpression sonHaneler(u"\\A([0-9]{4})?\\z"_s);
    kural(sonHaneler.match(alan(u"kart_no_son4").toString()).hasMatch(),
          u"Kart numarasının yalnız son 4 hanesi saklanır (4 rakam)."_s);
    kural(arasinda(alan(u"hesap_kesim_gunu"), 0, 31) && arasinda(alan(u"son_odeme_gunu"), 0, 31),
          u"Kesim / son ödeme günü 0–31 arasında olmalıdır."_s);
}

Gorev<QString> BankaServisi::kartKaydet(Alanlar degerler, Satir acilan)
{
    kirp(degerler);
    kartDenetle(acilan, degerler);
    const QString id = acilan.metin("id");
    const QString ad = sonHali(acilan, degerler, u"tanim").toString();
    const QString ozet = (id.isEmpty() ? u"Kredi kartı eklendi: "_s : u"Kredi kartı güncellendi: "_s) + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        if (degerler.bul(u"tanim") && co_await k.baskasindaVar(u"kredi_kartlari"_s, u"tanim"_s, ad, id))
            throw KuralHatasi(u"Aynı adla ikinci kart açılamaz."_s);
        co_return co_await kartYaz(k, u"kredi_kartlari"_s, degerler, id,
                                   u"Kart bulunamadı; bu arada silinmiş olabilir."_s, kartDenetle);
    });
}

Gorev<> BankaServisi::kartSil(Satir kart)
{
    const QString ozet = u"Kredi kartı silindi: "_s + kart.metin("tanim");
    co_await yazici.islem(ozet, [id = kart.metin("id")](IslemKurucu &k) -> Gorev<> {
        if (co_await kullaniliyor(k, u"kredi_karti_id"_s, u"kredi_karti_id"_s, id))
            throw KuralHatasi(u"Hareketi olan kredi kartı silinemez. Pasife alabilirsiniz."_s);
        co_await k.sil(u"kredi_kartlari"_s, id);
    });
}
