/*
 * Creates and deletes instalment plans and collects their instalments. Each method checks what it
 * was given and then, inside the write operation, reads the stored rows again, because they may
 * have changed since the user saw them. A broken rule is thrown as KuralHatasi with a text for the
 * user. Collecting writes no row of its own but passes the movement to CariServisi, tied to the
 * instalment by its id.
 */
#include "taksit_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/taksit_odemesi.h"
#include "moduller/kasa/para_hareketi.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;

static const QString planlar = "taksit_planlari";
static const QString taksitler = "taksitler";

TaksitServisi::TaksitServisi(Kap &kap) : Servis(kap), cariler(cariServisiSaglayici(kap)) {}

// ---------------------------------------------------------------- plans
QList<Ondalik> TaksitServisi::bol(const Ondalik &tutar, int n)
{
    // Needs n of at least 1, since last() below needs an element; planOlustur checks that before
    // calling.
    const Ondalik parca = tutar.bol(n, 4).y(2);
    QList<Ondalik> parcalar(n, parca);
    // The last part takes the rounding, so the parts add up to the exact amount: 100 in three
    // gives 33.33, 33.33 and 33.34.
    parcalar.last() = tutar - parca * (n - 1);
    return parcalar;
}

// The invoice may have gone while the form was open.
static Gorev<> faturaDenetle(IslemKurucu &k, QString belgeId)
{
    const Satir fatura =
        co_await k.canli("belgeler", belgeId, "Satış faturası bulunamadı; bu arada silinmiş olabilir.");
    if (fatura.bayrak("iptal"))
        throw KuralHatasi("Seçilen satış faturası bu arada iptal edilmiş.");
}

// The sums are checked before the write starts, the account and the invoice inside it, where their
// present state can be read.
Gorev<QString> TaksitServisi::planOlustur(TaksitPlani plan)
{
    // Rounded before the checks, so that what is tested, divided and stored is the same figure.
    const Ondalik toplam = plan.toplam.y(2);
    const Ondalik pesinat = plan.pesinat.y(2);
    if (!toplam.pozitif())
        throw KuralHatasi("Toplam sıfırdan büyük olmalıdır.");
    // A down payment of zero is fine, but one equal to the total would leave nothing to divide.
    if (pesinat.negatif() || pesinat >= toplam)
        throw KuralHatasi("Peşinat toplamdan küçük olmalıdır.");
    if (plan.taksitSayisi < 1 || plan.taksitSayisi > 60)
        throw KuralHatasi("Taksit sayısı 1–60 arasında olmalıdır.");
    const QList<Ondalik> tutarlar = bol(toplam - pesinat, plan.taksitSayisi);
    // 0.03 in ten parts gives a first part of 0.00. The last is tested on its own because it alone
    // carries the rounding.
    if (!tutarlar.first().pozitif() || !tutarlar.last().pozitif()) // a few kuruş in many parts
        throw KuralHatasi("Bu tutar bu kadar taksite bölünemez.");

    const QString ozet = u"Taksit planı: %1 taksit · %2 TL"_s.arg(plan.taksitSayisi).arg(toplam.m(2));
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        co_await canliCari(k, plan.cariId);
        if (!plan.belgeId.isEmpty())
            co_await faturaDenetle(k, plan.belgeId);
        // No invoice is stored as NULL and not as empty text. The instalments below need the id
        // that this gives.
        const QString id =
            co_await k.ekle(planlar, {{"cari_id", plan.cariId},
                                      {"belge_id", plan.belgeId.isEmpty() ? QVariant() : QVariant(plan.belgeId)},
                                      {"tarih", Bicim::sunucuTarih(plan.tarih)},
                                      {"toplam", toplam.m(2)},
                                      {"pesinat", pesinat.m(2)},
                                      {"taksit_sayisi", plan.taksitSayisi},
                                      {"aciklama", plan.aciklama}});
        for (int i = 0; i < plan.taksitSayisi; ++i) {
            // Counted from the first date each time, not from the one before: 31 January is
            // followed by 28 February and then 31 March. Stepping from month to month would stay
            // at the 28th.
            const QDate vade =
                plan.ilkVade.addMonths(i * plan.ayAraligi); // the month's last day where it lacks this one
            co_await k.ekle(taksitler, {{"plan_id", id},
                                        {"sira", i + 1},
                                        {"vade", Bicim::sunucuTarih(vade)},
                                        {"tutar", tutarlar[i].m(2)},
                                        {"odenen", "0.00"}});
        }
        co_return id;
    });
}

Gorev<> TaksitServisi::planSil(Satir plan)
{
    // Only the id is taken from the caller's row; the plan itself is read again inside.
    co_await yazici.islem("Taksit planı silindi", [id = plan.metin("id")](IslemKurucu &k) -> Gorev<> {
        const auto plan = co_await k.veritabani.satirOku(planlar, id);
        // A plan that is already gone is no error, so deleting twice does no harm.
        if (!plan || plan->bayrak("silindi"))
            co_return;
        const Satirlar satirlar =
            co_await k.veritabani.oku("SELECT id, odenen FROM taksitler WHERE plan_id = ? AND silindi = 0", {id});
        // All instalments are checked before the first is deleted, and a single one with money on
        // it keeps the whole plan.
        for (const Satir &t : satirlar)
            if (ond(t["odenen"]).pozitif())
                throw KuralHatasi("Tahsilatı yapılmış taksiti olan plan silinemez.");
        for (const Satir &t : satirlar)
            co_await butunSil(k, taksitler, t.metin("id")); // another device may have collected it
        co_await k.sil(planlar, id);
    });
}

// ---------------------------------------------------------------- collecting
static void tutarDenetle(const Satir &taksit, const Ondalik &tutar)
{
    // The whole remainder may be collected: with 300 left, 300 passes and 300.01 is refused.
    if (!tutar.pozitif() || tutar > kalan(taksit))
        throw KuralHatasi("Tutar sıfırdan büyük ve kalan taksit tutarından küçük olmalıdır.");
}

Gorev<> TaksitServisi::tahsilEt(Satir taksit, TaksitTahsilati t)
{
    // Refuses a wrong amount early, against the row that the user saw. The same test runs again
    // below against the stored row.
    tutarDenetle(taksit, t.tutar);
    co_await numara.hazirla("cari_evrak");
    co_await yazici.islem(
        u"Taksit %1 ödendi: %2 TL"_s.arg(taksit.metin("sira"), t.tutar.m(2)), [=, this](IslemKurucu &k) -> Gorev<> {
            const QString yok = "Taksit bulunamadı; bu arada silinmiş olabilir.";
            // Both the instalment and its plan must still be there, and the user gets the same
            // message for either.
            const Satir simdiki = co_await k.canli(taksitler, taksit.metin("id"), yok);
            const Satir plan = co_await k.canli(planlar, simdiki.metin("plan_id"), yok);
            // Compares what was paid then with what is paid now. If the user saw 0 paid of 500 and
            // another collected 200 meanwhile, this is refused and the message names the 300 left,
            // even if the new amount would still fit.
            if (ond(simdiki["odenen"]) != ond(taksit["odenen"]))
                throw KuralHatasi(u"Bu taksitin tahsilatı bu arada değişti (kalan %1 TL); listeden yeniden açın."_s.arg(
                    Bicim::tutar(kalan(simdiki))));
            // Equal payments do not prove that the instalment's own amount is unchanged, so the
            // limit is tested on the stored row too.
            tutarDenetle(simdiki, t.tutar);
            co_await tlYeriDenetle(k, t.yer);

            // The id follows from how many collections the instalment has had: what two devices collect without knowing
            // of each other stands once.
            const QStringList idler = co_await k.turevIdler("cari_hareketleri", simdiki, 1);
            // taksitId ties the movement to the instalment. odenen is not written here, because
            // CariServisi moves it along with the collection. The account comes from the stored
            // plan, not from the caller's row.
            co_await cariler.islemKaydet(
                {.cariId = plan.metin("cari_id"),
                 .yer = t.yer,
                 .tarih = t.tarih,
                 .aciklama = u"Taksit %1/%2 tahsilatı"_s.arg(simdiki.metin("sira"), plan.metin("taksit_sayisi")),
                 .taksitId = simdiki.metin("id"),
                 .tutar = t.tutar},
                {}, {}, {.cari = idler.first()});
        });
}
