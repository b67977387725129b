/*
 * Holds two forms: one for a single movement of a person, such as an advance or a salary payment,
 * and one that accrues the salaries of a month for everybody. In the first, the chosen person and
 * kind steer the balance line, the proposed amount and which fields are visible. Saving takes a
 * snapshot of the fields, asks the user about a likely duplicate or an overpayment, then about the
 * bank where money leaves, and only then writes. The second leaves the choice of people to the
 * service and reports how many were accrued.
 */
#include "personel_hareket_formu.h"

#include "moduller/banka/ekran/ikinci_hareket.h"
#include "moduller/banka/ekran/tl_yeri_alanlari.h"
#include "moduller/personel/personel_servisi.h"
#include "moduller/personel/personeller.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/donem.h"
#include "ortak/sorgu.h"
#include "personel_gorunumu.h"
#include "personel_secimi.h"
#include "temel/metin.h"

static const QString hareketYetkisi = "personel.hareket";

// Two months back, for salaries that were forgotten, to the next one.
static SecimAlani<> *donemAlani()
{
    const QDate bugun = QDate::currentDate();
    Secenekler<QString> aylar;
    // Four months, so in May the list runs from March to June with May chosen. addMonths clamps
    // the day, so from 31 March one month back is still February and no month is skipped or
    // doubled.
    for (int ay = -2; ay <= 1; ++ay)
        aylar.append({donem(bugun.addMonths(ay)), donem(bugun.addMonths(ay))});
    return new SecimAlani<>("Dönem", aylar, {.deger = donem(bugun), .zorunlu = true});
}

namespace {

// The form of one movement. It works on the shared staff list, so the balance shown follows
// changes to that list while the form is open.
class PersonelHareketFormu : public FormPenceresi<QString> {
public:
    PersonelHareketFormu(Kap &kap, const QString &personelId);

private:
    Satir secilenPersonel() const; // empty while there is none
    void personelGoster();
    void maasOner();
    void alanlariGoster();
    Gorev<bool> onaylandi(PersonelHareketi h);
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    Deger<Satirlar> &personeller;
    PersonelServisi &servis;

    SecimAlani<> *personel;
    Yazi *bakiye;
    SecimAlani<> *tur;
    TutarAlani *tutar;
    TarihAlani *tarih;
    SecimAlani<> *ay;
    SecimAlani<> *yer;
    SecimAlani<> *kasa;
    SecimAlani<> *banka;
    MetinAlani *aciklama;
};

} // namespace

PersonelHareketFormu::PersonelHareketFormu(Kap &kap, const QString &personelId)
    : FormPenceresi({.baslik = "Personel Hareketi", .ikon = "personel", .renk = personelRengi, .genislik = 560})
    , kap(kap)
    , personeller(personellerSaglayici(kap))
    , servis(personelServisiSaglayici(kap))
{
    personel = personelAlani(kap, personelId);
    bakiye = new Yazi({}, rakamTipi(12.5), R::ikincil);
    tur = new SecimAlani<>("İşlem", hareketTuruEtiketleri, {.deger = "avans", .zorunlu = true});
    tutar = new TutarAlani("Tutar (TL)", {.zorunlu = true});
    tarih = new TarihAlani("Tarih", {.deger = QDate::currentDate(), .zorunlu = true, .islemGunu = true});
    ay = donemAlani();
    yer = new SecimAlani<>("Ödeme yeri", {{"kasa", "Kasa"}, {"banka", "Banka"}}, {.deger = "kasa"});
    kasa = tlKasaAlani(kap);
    banka = tlHesapAlani(kap);
    aciklama = new MetinAlani("Açıklama", {.uzunluk = 100});
    govdeVer(new AlanIzgarasi(2, {genisAlan(personel), genisAlan(bakiye->sarili()), tur, tutar, tarih, ay, yer, kasa,
                                  banka, genisAlan(aciklama)}));

    connect(personel, &AlanCercevesi::degisti, this, &PersonelHareketFormu::personelGoster);
    // Either choice can call for a salary proposal: the kind may be set before the person or
    // after.
    for (AlanCercevesi *alan : {personel, tur})
        connect(alan, &AlanCercevesi::degisti, this, &PersonelHareketFormu::maasOner);
    for (AlanCercevesi *alan : {tur, yer})
        connect(alan, &AlanCercevesi::degisti, this, &PersonelHareketFormu::alanlariGoster);
    personeller.izle(this, [this](const Satirlar &) { personelGoster(); });
    // The signals tell only of later changes, so the first state is set here. No salary needs
    // proposing yet, as the kind starts as an advance.
    personelGoster();
    alanlariGoster();
}

// Looks the person up anew on each call instead of keeping a row, so callers get the latest
// balance and salary. The result is also empty while the staff isn't loaded, or when the chosen id
// isn't in it.
Satir PersonelHareketFormu::secilenPersonel() const
{
    if (personeller.yuklendi())
        for (const Satir &p : personeller.deger())
            if (p.metin("id") == personel->deger())
                return p;
    return {};
}

void PersonelHareketFormu::personelGoster()
{
    const Satir p = secilenPersonel();
    bakiye->setVisible(!p.bos());
    if (!p.bos())
        bakiye->setText("Bakiye (borcumuz): " + Bicim::tutar(Sorgu::tl(p["bakiye_k"])) + " ₺ · Net maaş " +
                        Bicim::tutar(p["net_maas"]) + " ₺");
}

// A salary is that of whoever is chosen, until somebody types another amount.
void PersonelHareketFormu::maasOner()
{
    // With a salary of 30,000 proposed, switching to somebody who earns 35,000 changes the amount
    // to 35,000, but a typed 32,000 stays. Emptying the field lets the next change of person or
    // kind propose again.
    const Satir p = secilenPersonel();
    if (tur->deger() == "tahakkuk" && !p.bos() && (!tutar->degismis() || tutar->girdi()->text().isEmpty()))
        tutar->setDeger(ond(p["net_maas"]));
}

// The month belongs to an accrual, the place to kinds that pay money out, and of cash box and bank
// account only the one that fits the place is shown. This hides fields without emptying them:
// kaydet() reads the month and the place whatever the kind is.
void PersonelHareketFormu::alanlariGoster()
{
    const bool odenir = paraCikar(tur->deger());
    const bool nakit = yer->deger() == "kasa";
    ay->setVisible(tur->deger() == "tahakkuk");
    yer->setVisible(odenir);
    kasa->setVisible(odenir && nakit);
    banka->setVisible(odenir && !nakit);
}

// What a salary is paid above the balance: mostly advances that were forgotten. Where little is owed the salary hasn't
// been accrued yet, and a little more rounds the sum up.
static Ondalik fazlaOdenen(const PersonelHareketi &h, const Satir &personel)
{
    const Ondalik bakiye = Sorgu::tl(personel["bakiye_k"]);
    const Ondalik fazla = h.tutar - bakiye;
    // Only a payment is looked at, and only if the balance is at least a quarter of it and the
    // excess at least one percent. Paying 31,000 on a balance of 30,000 gives 1,000. Paying 30,000
    // gives nothing on 5,000, as 20,000 < 30,000, nor on 29,800, as 200 * 100 < 30,000. A payment
    // below the balance has a negative excess and ends here too.
    if (h.tur != "odeme" || bakiye * 4 < h.tutar || fazla * 100 < h.tutar)
        return {};
    return fazla;
}

// Asks at most one question: if a similar movement exists, the answer to that decides and the
// overpayment isn't checked. The movement is taken by value, because the coroutine still needs it
// after waiting for the service and the user.
Gorev<bool> PersonelHareketFormu::onaylandi(PersonelHareketi h)
{
    const Satir p = secilenPersonel();
    const QString ad = p.metin("ad_soyad");
    const QString tutari = Bicim::tutar(h.tutar);
    if (co_await servis.benzeriVar(h))
        co_return co_await onayIste(
            this, "Bu hareket girilmiş olabilir", "Yine de kaydet",
            QString("%1 için %2 tarihli, aynı tutarda bir kayıt var: %3, %4 TL.\n\nAynı hareket ikinci kez girilirse "
                    "para da iki kez sayılır. Yine de kaydedilsin mi?")
                .arg(ad, Bicim::tarih(h.tarih), gorunenAd(hareketTuruEtiketleri, h.tur), tutari),
            true);
    const Ondalik fazla = fazlaOdenen(h, p);
    // No excess means no question. Otherwise the debt in the text is worked back from the excess:
    // 31,000 paid with 1,000 too much means 30,000 owed.
    co_return fazla.sifir() ||
        co_await onayIste(this, "Ödeme borcumuzdan fazla", "Yine de kaydet",
                          QString("%1 personeline borcumuz %2 TL. %3 TL ödenirse %4 TL fazla ödenmiş olur.\n\nAldığı "
                                  "avanslar düşülmemiş olabilir. Yine de kaydedilsin mi?")
                              .arg(ad, Bicim::tutar(h.tutar - fazla), tutari, Bicim::tutar(fazla)),
                          true);
}

Gorev<std::optional<QString>> PersonelHareketFormu::kaydet()
{
    // Read once, before any question is asked, so that what the user confirms is exactly what gets
    // saved. The amount is dereferenced, which relies on the required field being filled by now.
    const PersonelHareketi h{.personelId = personel->deger(),
                             .tarih = tarih->deger(),
                             .tur = tur->deger(),
                             .tutar = *tutar->deger(),
                             .donem = ay->deger(),
                             .aciklama = aciklama->deger().trimmed(),
                             .yer = yer->deger() == "kasa" ? ParaYeri{"nakit", kasa->deger()}
                                                           : ParaYeri{"dekont", banka->deger()}};
    // The bank question comes last and only for kinds that pay money out; the amount is negative
    // because it leaves the account. A refusal at either step ends without writing.
    if (!co_await onaylandi(h) ||
        (paraCikar(h.tur) && !co_await bankadaYokYaDaOnaylandi(this, kap, h.yer, h.tarih, -h.tutar)))
        co_return std::nullopt;
    co_return co_await yaz(
        this, [&servis = servis, h] { return servis.hareket(h); },
        gorunenAd(hareketTuruEtiketleri, h.tur) + " kaydedildi.");
}

Gorev<std::optional<QString>> personelHareketFormuAc(QWidget *kimden, Kap &kap, QString personelId)
{
    if (!yetkiIste(kimden, kap, hareketYetkisi))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new PersonelHareketFormu(kap, personelId));
}

// ---------------------------------------------------------------- the salaries of a month
static Gorev<bool> tahakkukEt(QWidget *form, PersonelServisi &servis, QString donem, QDate gun)
{
    // The window is taken before the wait and held weakly: it may be closed while the service
    // works, and then the notice is dropped. The result still tells whether the accrual was
    // written.
    const QPointer<QWidget> pencere = form->window();
    const auto sayi = co_await yaz(form, [=, &servis] { return servis.topluTahakkuk(donem, gun); });
    if (sayi && pencere)
        bildir(pencere, QString("%1 maaşı %2 personele tahakkuk ettirildi.").arg(donem).arg(*sayi));
    co_return sayi.has_value();
}

Gorev<> topluTahakkukAc(QWidget *kimden, Kap &kap)
{
    if (!yetkiIste(kimden, kap, hareketYetkisi))
        co_return;
    auto *ay = donemAlani();
    // The text has no day, so it parses as the first of the month; a month on and a day back is
    // its last day. "2025-02" becomes 1 February, then 1 March, then 28 February. The format has
    // to match what donemAlani() offers as values.
    const auto sonGun = [ay] { return QDate::fromString(ay->deger(), "yyyy-MM").addMonths(1).addDays(-1); };
    auto *gun = new TarihAlani("Tahakkuk tarihi", {.deger = sonGun(), .zorunlu = true, .islemGunu = true});
    QObject::connect(ay, &AlanCercevesi::degisti, gun, [=] { gun->setDeger(sonGun()); }); // owed at that month's end
    auto *aciklama = new Yazi(
        "Aktif ve maaşı tanımlı, bu döneme henüz tahakkuku olmayan tüm personele net maaşı kadar alacak yazılır.",
        yaziTipi(12.5), R::ikincil);
    co_await formAc(
        kimden, {.baslik = "Toplu Maaş Tahakkuku", .ikon = "personel", .renk = personelRengi, .genislik = 480},
        new AlanIzgarasi(2, {ay, gun, genisAlan(aciklama->sarili())}),
        [=, &servis = personelServisiSaglayici(kap)] { return tahakkukEt(gun, servis, ay->deger(), gun->deger()); });
}
