/*
 * Plans the instalments of a sale. The choice of an account loads its invoices, the choice of an
 * invoice fills in total and down payment, and `onizle` shows the resulting instalments. `oku`
 * gathers the fields into one `TaksitPlani` for preview and saving alike; `kaydet` looks for a
 * plan that asks for the same debt and then hands the new one to the service.
 */
#include "plan_formu.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/fatura/fatura_turleri.h"
#include "moduller/taksit/taksit_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/sirket.h"
#include "taksit_gorunumu.h"

namespace {

class PlanFormu : public FormPenceresi<QString> {
public:
    explicit PlanFormu(Kap &kap);

private:
    void cariDegisti();
    Gorev<> faturaSecildi();
    TaksitPlani oku() const;
    void onizle();
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    // Replaced with each change of account; the options of `fatura` and the amounts in
    // `faturaSecildi` come from it.
    std::unique_ptr<IzlenenSorgu> faturalar; // of the chosen account

    CariAlani *cari;
    SecimAlani<> *fatura;
    TutarAlani *toplam;
    TutarAlani *pesinat;
    SecimAlani<int> *sayi;
    SecimAlani<int> *aralik;
    TarihAlani *tarih;
    TarihAlani *ilkVade;
    MetinAlani *aciklama;
    Yazi *onizleme;
    Yazi *borcNotu;
};

} // namespace

static std::unique_ptr<IzlenenSorgu> cariFaturalari(Kap &kap, const QString &cariId)
{
    // The unary plus keeps SQLite from using an index for `sirket_id` and `tur`, which leaves the
    // search to `cari_id`. Deleted and cancelled invoices are not offered, and the newest come
    // first.
    return sirketSorgusu(kap,
                         "SELECT id, belge_no, tarih, odenecek FROM belgeler WHERE silindi = 0 AND iptal = 0"
                         " AND +sirket_id = ? AND cari_id = ? AND +tur IN " +
                             turListesi(satisTuru) + " ORDER BY tarih DESC, belge_no DESC" + Sorgu::ilk(50),
                         {"belgeler"}, {cariId});
}

static Secenekler<int> sayiSecenekleri()
{
    Secenekler<int> secenekler;
    for (const int n : {2, 3, 4, 5, 6, 8, 9, 10, 12, 18, 24, 36})
        secenekler.append({n, QString::number(n)});
    return secenekler;
}

// What was paid on the invoice is recorded already, so the note asks for the excess alone: with
// 300 paid and a down payment of 500, 200 remain to be entered as a collection.
static QString borcMetni(const Ondalik &odenen)
{
    const QString borc = "Plan carinin borcunu değiştirmez (borç faturadan gelir). ";
    return borc + (odenen.pozitif() ? "Faturanın " + Bicim::tutar(odenen) +
                                          " ₺ tutarı ödenmiş: peşinatın yalnız bundan fazlasını tahsilat olarak girin."
                                    : QString("Peşinatı ayrıca tahsilat olarak girin."));
}

PlanFormu::PlanFormu(Kap &kap)
    : FormPenceresi({.baslik = "Taksitli Satış", .ikon = "taksit", .renk = taksitRengi, .genislik = 620})
    , kap(kap)
{
    const QDate bugun = QDate::currentDate();
    cari = new CariAlani("Cari", kap);
    fatura = new SecimAlani<>("Satış faturası (isteğe bağlı)", {secimsiz});
    toplam = new TutarAlani("Toplam (TL)", {.zorunlu = true});
    pesinat = new TutarAlani("Peşinat (TL)", {.deger = Ondalik()});
    sayi = new SecimAlani<int>("Taksit sayısı", sayiSecenekleri(), {.deger = 3});
    aralik = new SecimAlani<int>("Aralık", {{1, "Her ay"}, {2, "2 ayda bir"}, {3, "3 ayda bir"}}, {.deger = 1});
    tarih = new TarihAlani("Plan tarihi", {.deger = bugun, .zorunlu = true});
    ilkVade = new TarihAlani("İlk vade", {.deger = bugun.addMonths(1), .zorunlu = true, .islemGunu = true});
    aciklama = new MetinAlani("Açıklama", {.uzunluk = 100});
    onizleme = new Yazi({}, rakamTipi(12.5), R::metin);
    borcNotu = new Yazi(borcMetni({}), yaziTipi(12.5), R::ikincil);

    govdeVer(sutun({new AlanIzgarasi(2, {genisAlan(cari), genisAlan(fatura), toplam, pesinat, sayi, aralik, tarih,
                                         ilkVade, genisAlan(aciklama)}),
                    onizleme, borcNotu->sarili()},
                   12));

    connect(cari, &AlanCercevesi::degisti, this, &PlanFormu::cariDegisti);
    connect(fatura, &AlanCercevesi::degisti, this, &PlanFormu::faturaSecildi);
    // Interval and dates are not connected, since the preview shows none of them.
    for (AlanCercevesi *alan : std::initializer_list<AlanCercevesi *>{toplam, pesinat, sayi})
        connect(alan, &AlanCercevesi::degisti, this, &PlanFormu::onizle);
    onizle();
}

void PlanFormu::cariDegisti()
{
    // The old choice goes first, as it belongs to the previous account. Until the new query
    // delivers, "none" is the only option.
    fatura->setDeger("");
    fatura->setSecenekler({secimsiz});
    // The assignment destroys the query of the previous account, so that its rows cannot fill the
    // list any more.
    faturalar = cariFaturalari(kap, cari->id());
    faturalar->izle(this, [this](const Satirlar &satirlar) {
        // "None" is put in front again with each delivery, because a plan needs no invoice.
        fatura->setSecenekler(Secenekler<QString>{secimsiz} + secenekHaritasi(satirlar, [](const Satir &f) {
                                  return f.metin("belge_no") + " · " + Bicim::tarih(f["tarih"]) + " · " +
                                         Bicim::tutar(f["odenecek"]) + " ₺";
                              }));
    });
    (void)faturaSecildi(); // none
}

// What was paid of the invoice already is in no instalment.
Gorev<> PlanFormu::faturaSecildi()
{
    const QString id = fatura->deger();
    const auto kalan = co_await cariServisiSaglayici(kap).faturaKalan(id);
    // The user may have chosen another invoice during the wait. This answer is then out of date,
    // and the call for the newer choice fills the fields.
    if (fatura->deger() != id)
        co_return;
    Ondalik odenen;
    if (!id.isEmpty())
        for (const Satir &f : faturalar->deger())
            if (f.metin("id") == id) {
                // An invoice of 1000 with 400 left has 600 paid. The total becomes 1000 and the
                // down payment 600, so that the instalments share the 400. If no remainder is
                // known, the invoice counts as unpaid.
                const Ondalik odenecek = ond(f["odenecek"]);
                odenen = odenecek - kalan.value_or(odenecek);
                toplam->setDeger(odenecek);
            }
    // A down payment that the user typed himself is kept. Otherwise it follows the invoice, and
    // goes back to zero when none is chosen; the total stays as it is in that case.
    if (!pesinat->degismis())
        pesinat->setDeger(odenen);
    borcNotu->setText(borcMetni(odenen));
    onizle();
}

// Empty amounts become 0 here, so whoever must tell empty from zero has to ask the field, as
// `onizle` does with `toplam`.
TaksitPlani PlanFormu::oku() const
{
    return {.cariId = cari->id(),
            .belgeId = fatura->deger(),
            .tarih = tarih->deger(),
            .toplam = toplam->deger().value_or(0),
            .pesinat = pesinat->deger().value_or(0),
            .taksitSayisi = sayi->deger(),
            .ayAraligi = aralik->deger(),
            .ilkVade = ilkVade->deger(),
            .aciklama = aciklama->deger().trimmed()};
}

void PlanFormu::onizle()
{
    const TaksitPlani plan = oku();
    // Both amounts are brought to two decimals before the subtraction, so that the preview divides
    // whole hundredths.
    const Ondalik acik = plan.toplam.y(2) - plan.pesinat.y(2);
    // Hidden while the total is empty or the down payment covers it: 1000 with 1000 down leaves
    // nothing to divide.
    onizleme->setVisible(toplam->deger() && acik.pozitif());
    // `first` and `last` need a list that is not empty; the choices for the number of instalments
    // start at 2.
    const QList<Ondalik> tutarlar = TaksitServisi::bol(acik, plan.taksitSayisi);
    QString metin = QString("%1 × %2 ₺").arg(plan.taksitSayisi).arg(Bicim::tutar(tutarlar.first()));
    // Named apart when the division leaves a difference, as parts of 33.33, 33.33 and 33.34 would.
    if (tutarlar.last() != tutarlar.first())
        metin += " (son taksit " + Bicim::tutar(tutarlar.last()) + " ₺)";
    onizleme->setText(metin);
}

// Another plan of the invoice, or one that still asks for an invoice that is gone; where one of the two names none, of
// the same sum on that day.
static std::optional<Satir> oncekiPlan(VtDosyasi &d, const TaksitPlani &plan)
{
    // The numbered parameters let account and invoice be used several times. An empty ?2 stands
    // for a plan without invoice, and then day and sum decide, as they do for a stored plan that
    // names none. The last branch finds plans whose invoice was deleted or cancelled while some
    // instalment is not fully paid. Both sums go through the same `Sorgu::kurus` expression, so a
    // different notation does not hide a match.
    return d.tek("SELECT tarih, toplam FROM taksit_planlari WHERE cari_id = ?1 AND silindi = 0 AND (belge_id = ?2 OR"
                 " ((belge_id IS NULL OR ?2 = '') AND tarih = ?3 AND " +
                     Sorgu::kurus("toplam") + " = " + Sorgu::kurus("?4") +
                     ") OR (belge_id IN (SELECT id FROM belgeler WHERE cari_id = ?1 AND (silindi = 1 OR iptal = 1)) AND"
                     " id IN (SELECT plan_id FROM taksitler WHERE silindi = 0 AND " +
                     Sorgu::kurus("odenen") + " < " + Sorgu::kurus("tutar") + "))) LIMIT 1",
                 {plan.cariId, plan.belgeId, Bicim::sunucuTarih(plan.tarih), plan.toplam.m(2)});
}

Gorev<std::optional<QString>> PlanFormu::kaydet()
{
    // Read once, before the first wait: the plan that is checked for a duplicate is the very one
    // that gets saved, whatever happens to the fields meanwhile.
    const TaksitPlani plan = oku();
    const auto onceki =
        co_await veritabaniSaglayici(kap).okumaIsi([plan](VtDosyasi &d) { return oncekiPlan(d, plan); });
    // A match is a question and not a refusal. If the user declines, the result is empty and
    // nothing has been written.
    if (onceki &&
        !co_await onayIste(
            this, "Bu taksit planı zaten var", "Yine de kaydet",
            QString("%1 için %2 tarihli, %3 TL tutarında bir taksit planı var.\n\nİkinci bir plan yapılırsa "
                    "aynı borç müşteriden iki kez istenir. Yine de kaydedilsin mi?")
                .arg(cariAdi(cari->deger()), Bicim::tarih((*onceki)["tarih"]), Bicim::tutar((*onceki)["toplam"])),
            true))
        co_return std::nullopt;
    co_return co_await yaz(
        this, [&servis = taksitServisiSaglayici(kap), plan] { return servis.planOlustur(plan); },
        "Taksit planı oluşturuldu.");
}

Gorev<std::optional<QString>> taksitPlaniFormuAc(QWidget *kimden, Kap &kap)
{
    // Asked before the form is built, so without the permission no window opens and the result is
    // empty.
    if (!yetkiIste(kimden, kap, "taksit.olustur"))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new PlanFormu(kap));
}
