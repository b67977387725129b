/*
 * Lets the user move one cheque or note to a new state, and shows the steps it has taken so far.
 * cekDurumFormuAc asks for the right, formuAc reads the paper afresh and opens the form, and
 * kaydet gathers the fields into a CekDegisimi for the service. Which fields show and which place
 * of money is sent both follow from the chosen state and, for a collection, from the chosen place.
 * Before writing, kaydet may put up to three questions, and a refusal of any of them ends it with
 * nothing written.
 */
#include "cek_formlari.h"

#include "moduller/banka/ekran/ikinci_hareket.h"
#include "moduller/banka/ekran/tl_yeri_alanlari.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/cek_senet/cek_bordrolari.h"
#include "moduller/cek_senet/cek_servisi.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/katman.h"
#include "ortak/bilesenler/sayfa.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "temel/metin.h"

namespace {

// The visible fields and the values that kaydet sends are worked out by the same three small
// helpers, so a new state that needs a till or a bank account has to be added there.
class CekDurumFormu : public FormPenceresi<> {
public:
    CekDurumFormu(Kap &kap, const Satir &evrak);

private:
    // Never true together with bankaGerek: each looks for other values of the same state or of the
    // same collection place.
    bool kasaGerek() const { return yeni->deger() == "kasadan_odendi" || tahsilYeri() == "kasa"; }
    bool bankaGerek() const
    {
        return yeni->deger() == "bankadan_odendi" || yeni->deger() == "takasta" || tahsilYeri() == "banka";
    }
    // Empty unless the new state is a collection, so a choice left behind in the hidden field does
    // not count: "banka" chosen first and "ciro_edildi" afterwards needs no bank account.
    QString tahsilYeri() const { return yeni->deger() == "tahsil_edildi" ? yer->deger() : QString(); }
    void alanlariGoster();
    void gecmisiGoster(const Satirlar &bordrolar);
    Gorev<bool> kaydet() override;

    Kap &kap;
    CekServisi &servis;
    const Satir evrak; // as it was opened
    // Owned by the form, so that the watched history lives as long as the form does.
    const std::unique_ptr<IzlenenSorgu> gecmis;

    SecimAlani<> *yeni;
    TarihAlani *tarih;
    CariAlani *hedefCari;
    SecimAlani<> *yer;
    SecimAlani<> *kasa;
    SecimAlani<> *hesap;
    MetinAlani *aciklama;
    QVBoxLayout *gecmisSatirlari;
    QWidget *gecmisYeri;
};

} // namespace

// Offers only what cekHedefDurumlar allows from the state in which the paper was read.
static Secenekler<QString> hedefSecenekleri(const Satir &evrak)
{
    Secenekler<QString> hedefler;
    for (const QString &durum : cekHedefDurumlar(evrak.metin("tur"), evrak.metin("durum")))
        hedefler.append({durum, gorunenAd(cekDurumAdlari, durum)});
    return hedefler;
}

CekDurumFormu::CekDurumFormu(Kap &kap, const Satir &evrak)
    : FormPenceresi({.baslik = gorunenAd(cekTurAdlari, evrak.metin("tur")) + ' ' + evrak.metin("evrak_no") + " — durum",
                     .ikon = "cek_senet",
                     .renk = cekRengi,
                     .genislik = 620})
    , kap(kap)
    , servis(cekServisiSaglayici(kap))
    , evrak(evrak)
    , gecmis(cekGecmisi(kap, evrak.metin("id")))
{
    const bool takasta = evrak.metin("durum") == "takasta";
    const auto hedefler = hedefSecenekleri(evrak);
    // A paper that is at the bank is expected to be collected, so that is chosen beforehand, and
    // further down the bank as the place. Any other paper starts with its first target state, so
    // the list must not be empty there.
    yeni = new SecimAlani<>("Yeni durum", hedefler,
                            {.deger = takasta ? "tahsil_edildi" : hedefler.first().first, .zorunlu = true});
    tarih = new TarihAlani("Tarih", {.deger = QDate::currentDate(), .zorunlu = true, .islemGunu = true});
    hedefCari = new CariAlani("Ciro edilen cari", kap);
    yer = new SecimAlani<>("Tahsil yeri", {{"kasa", "Kasaya"}, {"banka", "Banka hesabına"}},
                           {.deger = takasta ? "banka" : "kasa"});
    kasa = tlKasaAlani(kap);
    hesap = tlHesapAlani(kap);
    aciklama = new MetinAlani("Açıklama", {.uzunluk = 100});
    gecmisSatirlari = new QVBoxLayout;
    gecmisSatirlari->setSpacing(4);
    gecmisYeri = new QWidget;
    gecmisYeri->setLayout(sutun({new Yazi("Durum geçmişi", yaziTipi(13, QFont::DemiBold)), gecmisSatirlari}, 6));

    govdeVer(
        sutun({new BilgiSatiri("Cari", cariMetni(evrak)),
               new BilgiSatiri("Tutar / Vade", Bicim::tutar(evrak["tutar"]) + " ₺ · " + Bicim::tarih(evrak["vade"]),
                               {.sayisal = true}),
               new BilgiSatiri("Mevcut durum", gorunenAd(cekDurumAdlari, evrak.metin("durum"))), bosluk(10),
               new AlanIzgarasi(2, {yeni, tarih, genisAlan(hedefCari), yer, kasa, hesap, genisAlan(aciklama)}),
               bosluk(12), gecmisYeri}));
    // Called once by hand, since the starting values were set before the signals below are
    // connected.
    alanlariGoster();
    gecmisYeri->hide();

    for (AlanCercevesi *alan : {yeni, yer})
        connect(alan, &AlanCercevesi::degisti, this, &CekDurumFormu::alanlariGoster);
    // Comes last because gecmisiGoster fills the layout and may set the bank account field, both
    // of which must exist by then.
    gecmis->izle(this, [this](const Satirlar &bordrolar) { gecmisiGoster(bordrolar); });
}

void CekDurumFormu::alanlariGoster()
{
    hedefCari->setVisible(yeni->deger() == "ciro_edildi");
    yer->setVisible(yeni->deger() == "tahsil_edildi");
    kasa->setVisible(kasaGerek());
    hesap->setVisible(bankaGerek());
}

// Builds one line such as "date · number · Giriş → state (account) · till"; the parts after the
// state appear only when the step has them.
static QString gecmisMetni(const Satir &b)
{
    const QString onceki = b.metin("onceki_durum");
    QString metin = QString("%1 · %2 · %3 → %4")
                        .arg(Bicim::tarih(b["tarih"]), b.metin("bordro_no"),
                             onceki.isEmpty() ? "Giriş" : gorunenAd(cekDurumAdlari, onceki),
                             gorunenAd(cekDurumAdlari, b.metin("yeni_durum")));
    if (const QString hedef = b.metin("hedef_unvan"); !hedef.isEmpty())
        metin += " (" + hedef + ')';
    for (const char *yer : {"kasa_ad", "hesap_tanim"})
        if (!b.metin(yer).isEmpty())
            metin += " · " + b.metin(yer);
    return metin;
}

void CekDurumFormu::gecmisiGoster(const Satirlar &bordrolar)
{
    // takeAt hands over the item, and deleting a layout item leaves its widget alive, so both are
    // deleted. The loop ends when the layout is empty and gives null.
    while (auto *oge = gecmisSatirlari->takeAt(0)) {
        delete oge->widget();
        delete oge;
    }
    for (const Satir &b : bordrolar)
        gecmisSatirlari->addWidget((new Yazi(gecmisMetni(b), yaziTipi(12.5), R::ikincil))->sarili());
    gecmisYeri->setVisible(!bordrolar.isEmpty());

    // What was sent to a bank is collected there, unless the user says otherwise.
    if (!bordrolar.isEmpty() && evrak.metin("durum") == "takasta" && !hesap->degismis())
        hesap->setDeger(bordrolar.first().metin("banka_hesap_id"));
}

// What a bounced cheque was for is mostly paid in another way.
static bool odenmedenSonraTahsilat(VtDosyasi &d, const Satir &evrak)
{
    // Looks for a live collection entered after the latest live step of the paper, which is the
    // bounce while this is its state. It compares the times of entry and not the dates on the
    // documents, so a payment dated back still counts.
    return evrak.metin("durum") == "odenmedi" &&
           d.tek("SELECT 1 FROM cari_hareketleri WHERE cari_id = ? AND kaynak_tur = 'tahsilat' AND silindi = 0"
                 " AND CAST(alacak AS REAL) > 0 AND olusturma > (SELECT MAX(olusturma) FROM cek_senet_bordrolari"
                 " WHERE cek_senet_id = ? AND silindi = 0) LIMIT 1",
                 {evrak["cari_id"], evrak["id"]});
}

Gorev<bool> CekDurumFormu::kaydet()
{
    // Whatever needs no till gets the bank form of the place, even a state that needs neither,
    // such as an endorsement.
    const CekDegisimi degisim{.durum = yeni->deger(),
                              .tarih = tarih->deger(),
                              .aciklama = aciklama->deger().trimmed(),
                              .hedefCariId = hedefCari->id(),
                              .yer =
                                  kasaGerek() ? ParaYeri{"nakit", kasa->deger()} : ParaYeri{"dekont", hesap->deger()}};
    // Collecting an endorsed paper books the money here and brings back the debt to the account it
    // was endorsed to, so the user has to confirm that the money really came.
    if (evrak.metin("durum") == "ciro_edildi" && degisim.durum == "tahsil_edildi" &&
        !co_await onayIste(
            this, "Bu evrak ciro edilmişti", "Para bize geldi",
            "Tahsil edilirse tutarı sizin kasanıza ya da hesabınıza yazılır, ciro ettiğiniz cariye "
            "borcunuz yeniden doğar.\n\nParayı o cari aldıysa yapılacak bir şey yok: \"Ciro Edildi\" kalır.",
            true))
        co_return false;
    const Ondalik tutar = ond(evrak["tutar"]);
    // The bounce made the customer owe the amount again, so a balance below it hints that it was
    // paid otherwise. With a paper of 1000 and a balance of 0 after a collection of 1000, the user
    // is asked; with 1000 or more still owed, not. The order matters: the database is read only if
    // the balance is too low, and the question comes only if a payment was found.
    if (cekMusteri(evrak.metin("tur")) && cariBakiye(cariBul(kap, evrak.metin("cari_id"))) < tutar &&
        co_await veritabaniSaglayici(kap).kisaOkuma(
            [e = evrak](VtDosyasi &d) { return odenmedenSonraTahsilat(d, e); }) &&
        !co_await onayIste(this, "Bu evrakın parası girilmiş olabilir", "Yine de kaydet",
                           cariMetni(evrak) + " evrakı ödemediğinde yeniden borçlanmıştı, şimdi o kadar borcu yok.\n\n"
                                              "Parası tahsilat olarak girildiyse vazgeçin, yoksa iki kez sayılır.",
                           true))
        co_return false;
    // Sending a paper to the bank names an account but moves no money yet, so it is left out. The
    // sign gives the direction: 500 collected is looked for as +500, 500 paid as -500.
    if (bankaGerek() && degisim.durum != "takasta" &&
        !co_await bankadaYokYaDaOnaylandi(this, kap, degisim.yer, degisim.tarih,
                                          degisim.durum == "tahsil_edildi" ? tutar : -tutar, evrak.metin("cari_id")))
        co_return false;
    // The service gets the paper as it was opened, so it is handed the state that the user decided
    // upon, along with copies that do not depend on the fields.
    co_return co_await yaz(
        this, [&servis = servis, evrak = evrak, degisim] { return servis.durumDegistir(evrak, degisim); },
        "Durum güncellendi: " + gorunenAd(cekDurumAdlari, degisim.durum));
}

// Reads the paper first: a list may be a moment behind.
static Gorev<> formuAc(QWidget &kimden, Kap &kap, QString evrakId)
{
    // The LEFT JOIN keeps a paper whose account card is not found. A deleted paper gives no row
    // and ends in the notice below.
    const auto evrak = co_await veritabaniSaglayici(kap).kisaOkuma([evrakId](VtDosyasi &d) {
        return d.tek("SELECT e.*, c.kod AS cari_kod, c.unvan, c.ad, c.soyad FROM cek_senetler e"
                     " LEFT JOIN cariler c ON c.id = e.cari_id WHERE e.id = ? AND e.silindi = 0",
                     {evrakId});
    });
    // Has to come after the read: two calls can both be waiting for it, and the second then finds
    // the form of the first open.
    if (Katman::acikMi(&kimden)) // it was asked for twice
        co_return;
    if (evrak)
        co_await formAc(&kimden, new CekDurumFormu(kap, *evrak));
    else
        bildir(&kimden, "Çek/senet bulunamadı; bu arada silinmiş olabilir.", RozetTuru::uyari);
}

Gorev<> cekDurumFormuAc(QWidget *kimden, Kap &kap, QString evrakId)
{
    if (yetkiIste(kimden, kap, "cek_senet.bordro.olustur"))
        co_await formuAc(*kimden, kap, evrakId);
}
