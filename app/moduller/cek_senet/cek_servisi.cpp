/*
 * Writes cheques and notes together with their slips and postings, each action as one
 * `yazici.islem`. `giris` adds the paper, its first slip and the account's movement.
 * `durumDegistir` cleans and checks the wish, checks again inside the write, and then lets
 * `kayitlar` work out both the reversal of the last slip and the postings of the new one. Slips
 * are thus more than a history: the next change reads from them what it has to take back. Ids
 * derived from the paper or slip and a shared `bag_id` hold the rows of an action together.
 */
#include "cek_servisi.h"

#include "cek_bordrolari.h"
#include "cekirdek/senkron/taslak_numara.h"
#include "cekirdek/senkron/turev_kimlik.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/kasa/para_hareketi.h"
#include "temel/bicim.h"
#include "temel/metin.h"

using namespace Qt::StringLiterals;

static const QString evraklar = "cek_senetler";
static const QString bordrolar = "cek_senet_bordrolari";

// Of the listed row only the id counts; the callers go on with the row as it stands inside the
// write.
static QFuture<Satir> canliEvrak(IslemKurucu &k, const Satir &evrak)
{
    return k.canli(evraklar, evrak.metin("id"), "Çek/senet bulunamadı; bu arada silinmiş olabilir.");
}

// ---------------------------------------------------------------- entry
// Credits the account for a positive sign, debits it for a negative one.
static Alanlar cariSatiri(const Satir &evrak, const QString &cariId, int isaret, const QString &gun)
{
    // Both sides are filled. For 1500 and a positive sign `alacak` is "1500.00" and `borc` "0.00";
    // a reversal swaps the two instead of writing a negative amount.
    const QString tutar = ond(evrak["tutar"]).m(2);
    return {{"cari_id", cariId},
            {"tarih", gun},
            {"vade", evrak["vade"]},
            {"islem_turu", cekMi(evrak.metin("tur")) ? "cek" : "senet"},
            {"evrak_no", evrak["evrak_no"]},
            {"kaynak_tur", "cek_senet"},
            {"kaynak_id", evrak["id"]},
            {"alacak", isaret > 0 ? tutar : "0.00"},
            {"borc", isaret > 0 ? "0.00" : tutar}};
}

static QFuture<bool> numaraVar(IslemKurucu &k, const QString &tur, const QString &evrakNo)
{
    // The lambda holds copies, since it may run after this function has returned its future.
    // Deleted papers don't block a number.
    return k.veritabani.isle([=, sirket = k.sirketId()](VtDosyasi &d) {
        return d
            .tek("SELECT 1 FROM cek_senetler WHERE sirket_id = ? AND tur = ? AND evrak_no = ? AND silindi = 0 LIMIT 1",
                 {sirket, tur, evrakNo})
            .has_value();
    });
}

// What can be judged from the input alone is refused before any number is prepared; what depends
// on stored rows is tested inside the write, where it still holds when the rows are added.
Gorev<QString> CekServisi::giris(CekGirisi evrak)
{
    paraTutariDenetle(evrak.tutar);
    // Trimmed before all else, because the number goes into the search for duplicates and into the
    // derived id: " 1001" and "1001" have to be one paper.
    evrak.evrakNo = evrak.evrakNo.trimmed();
    if (evrak.evrakNo.isEmpty())
        throw KuralHatasi("Evrak no zorunludur.");
    // A paper due on the day of its entry passes.
    if (evrak.vade < evrak.tarih)
        throw KuralHatasi("Vade, işlem tarihinden önce olamaz.");
    // Both kinds are drawn with `sonraki` inside the write, so they are prepared ahead of it.
    for (const QString &tur : {"cek_senet", "cek_senet_bordro"})
        co_await numara.hazirla(tur);

    const QString islem = gorunenAd(cekIslemAdlari, evrak.tur);
    co_return co_await yazici.islem(
        u"%1: %2 · %3 TL"_s.arg(islem, evrak.evrakNo, evrak.tutar.m(2)), [=, this](IslemKurucu &k) -> Gorev<QString> {
            co_await canliCari(k, evrak.cariId);
            if (co_await numaraVar(k, evrak.tur, evrak.evrakNo))
                throw KuralHatasi("Aynı türde bu evrak numarası zaten kayıtlı.");

            const QString gun = Bicim::sunucuTarih(evrak.tarih);
            const QString durum = cekIlkDurum(evrak.tur);
            const QString islemKodu = co_await numara.sonraki("cek_senet");
            // The same on every device, so that what two people enter of one paper stands once.
            const Satir sirket = sirketKaydi(k.sirketId());
            // The type belongs to the key: 1001 as `musteri_cek` and 1001 as `firma_cek` are two
            // papers with different ids.
            const QString ayrim = evrak.tur + u'\n' + evrak.evrakNo;
            co_await silinmisOlmali(k, evraklar, sirket, ayrim);
            const QString id = co_await k.turevId(evraklar, sirket, ayrim);
            co_await k.ekle(evraklar,
                            {{"tur", evrak.tur},
                             {"durum", durum},
                             {"evrak_no", evrak.evrakNo},
                             {"islem_kodu", islemKodu},
                             {"cari_id", evrak.cariId},
                             {"tarih", gun},
                             {"vade", Bicim::sunucuTarih(evrak.vade)},
                             {"tutar", evrak.tutar.m(2)},
                             {"banka", evrak.banka},
                             {"sube", evrak.sube},
                             {"hesap_no", evrak.hesapNo},
                             {"kesideci", evrak.kesideci},
                             {"borclu", evrak.borclu},
                             {"odeme_yeri", evrak.odemeYeri},
                             {"aciklama", evrak.aciklama}},
                            id);
            // Read back because the ids of the slip and the movement are derived from the stored
            // row, and `cariSatiri` takes its values from it.
            const Satir yeni = co_await k.canli(evraklar, id, {});
            const QString bagId = co_await k.turevId(bordrolar, yeni, "giris");
            // Has no `onceki_durum`, which is how `durumDegistir` later tells the entry's slip
            // from that of a change. Its own id serves as `bag_id` too, and the movement below
            // gets the same one.
            co_await k.ekle(bordrolar,
                            {{"cek_senet_id", id},
                             {"bordro_no", co_await numara.sonraki("cek_senet_bordro")},
                             {"tarih", gun},
                             {"yeni_durum", durum},
                             {"aciklama", islem},
                             {"bag_id", bagId}},
                            bagId);
            // Customers' papers credit the account, the firm's own debit it. This is posted here
            // directly and not through `kayitlar`.
            Alanlar hareket = cariSatiri(yeni, evrak.cariId, cekMusteri(evrak.tur) ? 1 : -1, gun);
            hareket.koy("aciklama",
                        gorunenAd(cekTurAdlari, evrak.tur) + (taslakNumara(islemKodu) ? QString() : u' ' + islemKodu));
            hareket.koy("bag_id", bagId);
            co_await k.ekle("cari_hareketleri", hareket, co_await k.turevId("cari_hareketleri", yeni, evrak.cariId));
            co_return id;
        });
}

// ---------------------------------------------------------------- changes of state
// Without what the form remembers of other states.
static CekDegisimi yalin(CekDegisimi d)
{
    if (d.durum != "ciro_edildi")
        d.hedefCariId.clear();
    // A cash box fits only `kasadan_odendi`, a bank account `bankadan_odendi` and `takasta`, and
    // `tahsil_edildi` takes either. A cash box left over with `bankadan_odendi` is dropped, so
    // that `degisimDenetle` then asks for a bank account.
    const bool olur =
        d.yer.tur == "nakit" ? d.durum == "kasadan_odendi" : d.durum == "bankadan_odendi" || d.durum == "takasta";
    if (!olur && d.durum != "tahsil_edildi")
        d.yer = {};
    return d;
}

// Expects a change that has been through `yalin`: for places it tests only that there is an id,
// not that the kind fits.
static void degisimDenetle(const Satir &evrak, const CekDegisimi &d)
{
    const QString durum = evrak.metin("durum");
    if (d.durum == durum)
        throw KuralHatasi("Evrak zaten bu durumda.");
    // The list leaves out the present state as well; the test before it only gives that case a
    // clearer message.
    if (!cekHedefDurumlar(evrak.metin("tur"), durum).contains(d.durum))
        throw KuralHatasi("Bu evrak için geçersiz durum.");
    if (d.durum == "ciro_edildi" && d.hedefCariId.isEmpty())
        throw KuralHatasi("Ciro edilen cari seçilmelidir.");
    // The ids of the postings rely on this too. Going from `ciro_edildi` to `odenmedi` writes a
    // movement for the endorsee and one for the paper's account under the same slip, and only the
    // account tells their ids apart.
    if (d.durum == "ciro_edildi" && d.hedefCariId == evrak.metin("cari_id"))
        throw KuralHatasi("Çek, alındığı cariye ciro edilemez.");
    if (d.durum == "tahsil_edildi" && d.yer.id.isEmpty())
        throw KuralHatasi("Tahsil için kasa veya banka hesabı seçilmelidir.");
    if (d.durum == "kasadan_odendi" && d.yer.id.isEmpty())
        throw KuralHatasi("Kasa seçilmelidir.");
    if ((d.durum == "bankadan_odendi" || d.durum == "takasta") && d.yer.id.isEmpty())
        throw KuralHatasi("Banka hesabı seçilmelidir.");
}

// Who gets the money, or the place where it goes, may have gone meanwhile.
static Gorev<> yerleriDenetle(IslemKurucu &k, Satir evrak, CekDegisimi d)
{
    // The place passed here is arbitrary, as it has no influence on the `cari` part of the effect.
    if (cekEtki(evrak.metin("tur"), d.durum, CekYeri::kasa).cari)
        co_await canliCari(k, evrak.metin("cari_id"));
    if (!d.hedefCariId.isEmpty())
        co_await canliCari(k, d.hedefCariId);
    co_await tlYeriDenetle(k, d.yer);
}

namespace {
struct Kayit {
    QString tablo;
    QString yer; // the account, box or bank account, which it is told apart by
    Alanlar alanlar;
};
} // namespace

// What a state posts (`isaret` 1), or what takes that back (-1), as its slip names the places.
static QList<Kayit> kayitlar(const Satir &evrak, const Satir &bordro, int isaret, const QString &gun)
{
    // The places come from the slip and not from the form, so a reversal reaches the same account
    // or box as the posting that it takes back.
    const QString cari = evrak.metin("cari_id");
    const QString hedef = bordro.metin("hedef_cari_id");
    const QString kasa = bordro.metin("kasa_id");
    const QString hesap = bordro.metin("banka_hesap_id");
    // A slip without a bank account counts as cash, which makes a difference for `tahsil_edildi`
    // alone.
    const CekEtkisi etki =
        cekEtki(evrak.metin("tur"), bordro.metin("yeni_durum"), hesap.isEmpty() ? CekYeri::kasa : CekYeri::banka);

    QList<Kayit> sonuc;
    if (etki.cari)
        sonuc << Kayit{"cari_hareketleri", cari, cariSatiri(evrak, cari, etki.cari * isaret, gun)};
    if (etki.hedefCari)
        sonuc << Kayit{"cari_hareketleri", hedef, cariSatiri(evrak, hedef, etki.hedefCari * isaret, gun)};
    // At most one of the two is set, so their sum carries the sign. A collected cheque gives 1
    // and, when it is taken back, -1, which turns the direction round.
    if (const int para = etki.kasa + etki.banka) {
        const ParaYeri yer = etki.kasa ? ParaYeri{"nakit", kasa} : ParaYeri{"dekont", hesap};
        const DefterSatiri satir = defterSatiri(
            yer, para * isaret > 0, ond(evrak["tutar"]), gun,
            {{"islem_turu", "cek"}, {"evrak_no", evrak["evrak_no"]}, {"cari_id", cari}, {"kaynak_tur", "cek_senet"}});
        sonuc << Kayit{satir.tablo, yer.id, satir.alanlar};
    }
    return sonuc;
}

// The newest slip that led to the state in which the paper is.
static QFuture<Satir> sonBordro(IslemKurucu &k, const Satir &evrak)
{
    // Slips that led to other states are passed over, even newer ones. Without a match the result
    // is an empty row, which the caller has to expect.
    return k.veritabani.isle([evrak](VtDosyasi &d) {
        return d
            .tek("SELECT b.* FROM cek_senet_bordrolari b WHERE b.cek_senet_id = ? AND b.yeni_durum = ? AND"
                 " b.silindi = 0" +
                     bordroSirasi + " LIMIT 1",
                 {evrak["id"], evrak["durum"]})
            .value_or(Satir());
    });
}

// `evrak` is the row as it was listed and serves the early checks and the texts; what is written
// follows `simdiki`.
Gorev<> CekServisi::durumDegistir(Satir evrak, CekDegisimi degisim)
{
    // Has to come before the check, or a leftover place of the wrong kind would pass as a chosen
    // one.
    const CekDegisimi d = yalin(degisim);
    degisimDenetle(evrak, d);
    co_await numara.hazirla("cek_senet_bordro");

    const QString tur = gorunenAd(cekTurAdlari, evrak.metin("tur"));
    const QString durum = gorunenAd(cekDurumAdlari, d.durum);
    co_await yazici.islem(
        u"%1 %2: %3"_s.arg(tur, evrak.metin("evrak_no"), durum), [=, this](IslemKurucu &k) -> Gorev<> {
            const Satir simdiki = co_await canliEvrak(k, evrak);
            // `degisimDenetle` judged the listed state, so its verdict holds only while the stored
            // one is the same.
            if (simdiki.metin("durum") != evrak.metin("durum"))
                throw KuralHatasi(u"Bu evrakın durumu bu arada değişti: %1. Listeden yeniden açın."_s.arg(
                    gorunenAd(cekDurumAdlari, simdiki.metin("durum"))));
            co_await yerleriDenetle(k, simdiki, d);

            const QString gun = Bicim::sunucuTarih(d.tarih);
            const Satir onceki = co_await sonBordro(k, simdiki);
            const bool degismisti = !onceki.metin("onceki_durum").isEmpty(); // the entry's own posting always stays
            // A change that follows another one makes sense only if the service takes that one too.
            if (degismisti && !onceki.sayi("senkron_sira"))
                co_await k.guncelle(bordrolar, onceki.metin("id"), {}, Gonderilen::ButunSatir);

            // Nothing follows a slip twice, also when another device has gone on with the paper and this one knows only
            // a part of that.
            const QString id = co_await k.turevId(bordrolar, onceki.bos() ? simdiki : onceki, {});
            // Of a paper that hasn't arrived yet the service may know another one with the same number.
            co_await k.guncelle(evraklar, simdiki.metin("id"), {{"durum", d.durum}},
                                simdiki.sayi("senkron_sira") ? Gonderilen::Degisenler : Gonderilen::ButunSatir);
            co_await k.ekle(bordrolar,
                            {{"cek_senet_id", simdiki["id"]},
                             {"bordro_no", co_await numara.sonraki("cek_senet_bordro")},
                             {"tarih", gun},
                             {"onceki_durum", simdiki["durum"]},
                             {"yeni_durum", d.durum},
                             {"aciklama", d.aciklama},
                             {"hedef_cari_id", d.hedefCariId.isEmpty() ? QVariant() : d.hedefCariId},
                             {"kasa_id", d.yer.sutunda(u"kasa_id")},
                             {"banka_hesap_id", d.yer.sutunda(u"banka_hesap_id")},
                             {"bag_id", id}},
                            id);
            // `kayitlar` reads the new slip as stored, just as it will when the next change takes
            // these postings back.
            const Satir yeni = co_await k.canli(bordrolar, id, {});
            // A customer's cheque that is endorsed and then collected: the endorsement only debits
            // the endorsee, since the entry's credit stays. The collection credits the endorsee
            // again and books the money in.
            for (Kayit &kayit :
                 (degismisti ? kayitlar(simdiki, onceki, -1, gun) : QList<Kayit>()) + kayitlar(simdiki, yeni, 1, gun)) {
                // Reversals get the new state's text and the new slip's `bag_id` too, so they
                // belong to this change and not to the one that they undo.
                kayit.alanlar.koy("aciklama", tur + " — " + durum);
                kayit.alanlar.koy("bag_id", id);
                co_await k.ekle(kayit.tablo, kayit.alanlar, co_await k.turevId(kayit.tablo, yeni, kayit.yer));
            }
        });
}

// ---------------------------------------------------------------- deletion
Gorev<> CekServisi::sil(Satir evrak)
{
    const QString tur = evrak.metin("tur");
    const QString ozet = u"%1 silindi: %2"_s.arg(gorunenAd(cekTurAdlari, tur), evrak.metin("evrak_no"));
    co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await canliEvrak(k, evrak);
        const Satirlar gecmis = co_await k.veritabani.oku(
            "SELECT id, bag_id FROM cek_senet_bordrolari WHERE cek_senet_id = ? AND silindi = 0", {simdiki["id"]});
        // The state alone isn't enough: a customer's paper can go from `portfoy` to `takasta` and
        // back, and then has three slips.
        if (simdiki.metin("durum") != cekIlkDurum(tur) || gecmis.size() > 1)
            throw KuralHatasi("Durum geçmişi olan çek/senet silinemez; yalnız ilk durumdaki evrak silinir.");
        // After the test above there is at most one slip left.
        for (const Satir &b : gecmis) {
            if (!b.metin("bag_id").isEmpty())
                co_await birlikteYaz(k, co_await islemHali(k, b.metin("bag_id")));
            co_await k.sil(bordrolar, b.metin("id"));
        }
        co_await butunSil(k, evraklar, simdiki.metin("id")); // another device may have changed its state
    });
}
