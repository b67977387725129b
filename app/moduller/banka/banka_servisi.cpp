/*
 * Saves and deletes bank accounts, POS devices and company cards under the rules that hold for
 * each. A save trims the input, checks it against the record as it was opened, and then opens a
 * transaction that looks for duplicates and writes through one shared function. The input may hold
 * only the changed fields, so the checks look at the old record and the new values together. A
 * deletion first looks for records that still refer to the one in question and refuses if there
 * are any.
 */
#include "banka_servisi.h"

#include "ortak/degisen_alanlar.h"

#include <QRegularExpression>

static const QString hesapYok = "Banka hesabı bulunamadı.";

// Lira is taken for granted, and another currency is added: "Banka · Ana (USD)".
QString hesapAdi(const Satir &hesap)
{
    const QString doviz = hesap.metin("doviz_kod");
    const QString ad = hesap.metin("banka_adi") + " · " + hesap.metin("tanim");
    return doviz == "TRY" ? ad : ad + " (" + doviz + u')';
}

// Changes the values in place and leaves numbers and nulls alone. It must run before the checks,
// or a name of spaces would pass as filled in.
static void kirp(Alanlar &degerler)
{
    for (auto &[ad, deger] : degerler)
        if (deger.typeId() == QMetaType::QString)
            deger = deger.toString().trimmed();
}

// Both ends are allowed. A null, an empty text or one that is no number fails, whatever the range.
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
    // A new record was checked in full by the caller against the same values, so it goes straight
    // in.
    if (id.isEmpty())
        co_return co_await k.ekle(tablo, degerler);
    denetle(co_await k.canli(tablo, id, yokMesaji), degerler);
    co_await k.guncelle(tablo, id, degerler);
    co_return id;
}

// ---------------------------------------------------------------- accounts
static void hesapDenetle(const Satir &eski, const Alanlar &yeni)
{
    // Takes the new value of a field when there is one, otherwise the old, so a partial change is
    // judged as the whole record it leads to.
    const auto alan = [&](QStringView ad) { return sonHali(eski, yeni, ad).toString(); };
    kural(!alan(u"banka_adi").isEmpty() && !alan(u"tanim").isEmpty(), "Banka adı ve hesap tanımı zorunludur.");
    // An empty old record means a new account, for which the bank name is still free.
    kural(eski.bos() || alan(u"banka_adi") == eski.metin("banka_adi"), "Banka adı kayıttan sonra değiştirilemez.");
    // The group is optional, so no IBAN at all is accepted. Spaces and small letters do not match,
    // so hesapKaydet removes them before the check.
    static const QRegularExpression iban("\\A(TR[0-9]{24}|[A-Z]{2}[0-9]{2}[A-Z0-9]{10,30})?\\z");
    kural(iban.match(alan(u"iban")).hasMatch(), "IBAN geçersiz (TR + 24 rakam).");
}

Gorev<QString> BankaServisi::hesapKaydet(Alanlar degerler, Satir acilan)
{
    kirp(degerler);
    // Runs only if the IBAN is among the values, so an untouched one is not written: "tr12 3456"
    // becomes "TR123456". The dotted capital survives toUpper() and has to be replaced separately.
    if (const QVariant *iban = degerler.bul(u"iban"))
        degerler.koy("iban", iban->toString().remove(u' ').toUpper().replace(u'İ', u'I')); // Turkish capitals
    hesapDenetle(acilan, degerler);
    const QString id = acilan.metin("id");
    const QString ozet = (id.isEmpty() ? "Banka hesabı eklendi: " : "Banka hesabı güncellendi: ") +
                         sonHali(acilan, degerler, u"banka_adi").toString() + u' ' +
                         sonHali(acilan, degerler, u"tanim").toString();
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        const QString tablo = "banka_hesaplari";
        const QString no = degerler.deger(u"hesap_no").toString();
        // An empty number is not compared, so several accounts may go without one. The account's
        // own id is passed along, so that it does not count as its own duplicate.
        if (!no.isEmpty() && co_await k.baskasindaVar(tablo, "hesap_no", no, id))
            throw KuralHatasi("Bu hesap numarası başka bir hesapta kayıtlı.");
        if (!id.isEmpty() && degerler.bul(u"doviz_kod")) {
            // Compares with the record as it stands now, since another device may have changed the
            // currency after the form was opened. Movements are looked for only when the currency
            // really differs; their amounts were converted under the old one.
            const Satir simdiki = co_await k.canli(tablo, id, hesapYok);
            if (degerler.deger(u"doviz_kod") != simdiki["doviz_kod"] &&
                co_await k.bagliVar("banka_hareketleri", "hesap_id", id))
                throw KuralHatasi("Hareketi olan hesabın para birimi değiştirilemez.");
        }
        co_return co_await kartYaz(k, tablo, degerler, id, hesapYok, hesapDenetle);
    });
}

// Only what was never used is deleted. A recurring expense counts too: it would post every month, where nobody looks.
static Gorev<bool> kullaniliyor(IslemKurucu &k, QString hareketSutunu, QString masrafSutunu, QString id)
{
    // The recurring expenses are asked only if no movement was found. The column names come from
    // the caller, as accounts and cards are referred to by different ones.
    co_return co_await k.bagliVar("banka_hareketleri", hareketSutunu, id) ||
        co_await k.bagliVar("masraf_sablonlari", masrafSutunu, id);
}

Gorev<> BankaServisi::hesapSil(Satir hesap)
{
    const QString ozet = "Banka hesabı silindi: " + hesap.metin("tanim");
    co_await yazici.islem(ozet, [id = hesap.metin("id")](IslemKurucu &k) -> Gorev<> {
        if (co_await kullaniliyor(k, "hesap_id", "banka_hesap_id", id))
            throw KuralHatasi("Hareketi olan banka hesabı silinemez. Pasife alabilirsiniz.");
        // A device needs an account to post to, so the account cannot go before it.
        if (co_await k.bagliVar("banka_poslari", "hesap_id", id))
            throw KuralHatasi("Bu hesaba bağlı POS tanımı var; önce POS'u silin.");
        co_await k.sil("banka_hesaplari", id);
    });
}

// ---------------------------------------------------------------- POS devices
static void posDenetle(const Satir &eski, const Alanlar &yeni)
{
    const auto alan = [&](QStringView ad) { return sonHali(eski, yeni, ad); };
    const Ondalik komisyon = ond(alan(u"komisyon_orani"));
    kural(!alan(u"tanim").toString().isEmpty(), "POS adı zorunludur.");
    kural(!alan(u"hesap_id").toString().isEmpty(), "POS'un bağlı olduğu banka hesabı seçilmelidir.");
    // Both 0 and 100 are allowed.
    kural(!komisyon.negatif() && komisyon <= Ondalik(100), "Komisyon oranı 0–100 arasında olmalıdır.");
    kural(arasinda(alan(u"vade_gun"), 0, 999), "Valör günü 0–999 arasında olmalıdır.");
    // The lowest value is 1, not 0, so a single payment counts as one instalment.
    kural(arasinda(alan(u"taksit"), 1, 99), "Taksit sayısı 1–99 arasında olmalıdır.");
}

Gorev<QString> BankaServisi::posKaydet(Alanlar degerler, Satir acilan)
{
    kirp(degerler);
    // Brought to three places before the check, so the limits are tested on the value that will be
    // stored: 2.5 becomes 2.500.
    if (const QVariant *oran = degerler.bul(u"komisyon_orani"))
        degerler.koy("komisyon_orani", ond(*oran).m(3));
    posDenetle(acilan, degerler);
    const QString id = acilan.metin("id");
    const QString ad = sonHali(acilan, degerler, u"tanim").toString();
    const QString ozet = (id.isEmpty() ? "POS eklendi: " : "POS güncellendi: ") + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        // The name is compared only when it is among the values, so saving another field does not
        // ask again.
        if (degerler.bul(u"tanim") && co_await k.baskasindaVar("banka_poslari", "tanim", ad, id))
            throw KuralHatasi("Aynı adla ikinci POS açılamaz.");
        // The chosen account may have been deleted since the form was opened, so it is looked up
        // again within the transaction.
        if (const QVariant *hesap = degerler.bul(u"hesap_id"))
            co_await k.canli("banka_hesaplari", hesap->toString(), hesapYok);
        co_return co_await kartYaz(k, "banka_poslari", degerler, id, "POS bulunamadı; bu arada silinmiş olabilir.",
                                   posDenetle);
    });
}

Gorev<> BankaServisi::posSil(Satir pos)
{
    co_await yazici.islem("POS silindi: " + pos.metin("tanim"), [id = pos.metin("id")](IslemKurucu &k) -> Gorev<> {
        // Only movements are looked for here, through their `pos_id`; the check and the deletion
        // share one transaction, so nothing of this device comes between them.
        if (co_await k.bagliVar("banka_hareketleri", "pos_id", id))
            throw KuralHatasi("Hareketi olan POS silinemez. Pasife alabilirsiniz.");
        co_await k.sil("banka_poslari", id);
    });
}

// ---------------------------------------------------------------- company cards
static void kartDenetle(const Satir &eski, const Alanlar &yeni)
{
    const auto alan = [&](QStringView ad) { return sonHali(eski, yeni, ad); };
    kural(!alan(u"banka_adi").toString().isEmpty() && !alan(u"tanim").toString().isEmpty(),
          "Banka adı ve kart adı zorunludur.");
    // Either nothing or exactly four digits, so a full card number can never be stored by mistake.
    static const QRegularExpression sonHaneler("\\A([0-9]{4})?\\z");
    kural(sonHaneler.match(alan(u"kart_no_son4").toString()).hasMatch(),
          "Kart numarasının yalnız son 4 hanesi saklanır (4 rakam).");
    // Each day may be 0 to 31, but it must be a number: arasinda() refuses an empty field.
    kural(arasinda(alan(u"hesap_kesim_gunu"), 0, 31) && arasinda(alan(u"son_odeme_gunu"), 0, 31),
          "Kesim / son ödeme günü 0–31 arasında olmalıdır.");
}

Gorev<QString> BankaServisi::kartKaydet(Alanlar degerler, Satir acilan)
{
    kirp(degerler);
    kartDenetle(acilan, degerler);
    const QString id = acilan.metin("id");
    const QString ad = sonHali(acilan, degerler, u"tanim").toString();
    const QString ozet = (id.isEmpty() ? "Kredi kartı eklendi: " : "Kredi kartı güncellendi: ") + ad;
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        // Unlike accounts, which are told apart by their number, cards must differ in name. The
        // card's own id is left out of the comparison.
        if (degerler.bul(u"tanim") && co_await k.baskasindaVar("kredi_kartlari", "tanim", ad, id))
            throw KuralHatasi("Aynı adla ikinci kart açılamaz.");
        co_return co_await kartYaz(k, "kredi_kartlari", degerler, id, "Kart bulunamadı; bu arada silinmiş olabilir.",
                                   kartDenetle);
    });
}

Gorev<> BankaServisi::kartSil(Satir kart)
{
    const QString ozet = "Kredi kartı silindi: " + kart.metin("tanim");
    co_await yazici.islem(ozet, [id = kart.metin("id")](IslemKurucu &k) -> Gorev<> {
        // Movements and recurring expenses refer to a card by the same column name, hence the
        // repeated argument.
        if (co_await kullaniliyor(k, "kredi_karti_id", "kredi_karti_id", id))
            throw KuralHatasi("Hareketi olan kredi kartı silinemez. Pasife alabilirsiniz.");
        co_await k.sil("kredi_kartlari", id);
    });
}
