/*
 * Collects the cards and quantities of a transfer and hands them to DepoServisi in one write.
 * Lines come from the stock picker, the barcode reader or all that lies in the source, and meet in
 * `satirlar`, from which kalem() builds the visible rows. After a change of the lines
 * kalemleriGoster() has to run, since the rows know their line by index and `mevcut` reads only
 * the listed cards. Saving first lets the reader finish, then writes, and keeps the form open when
 * more was scanned meanwhile.
 */
#include "transfer_formu.h"

#include "cekirdek/saglayicilar.h"
#include "depo_secimi.h"
#include "moduller/depo/depo_servisi.h"
#include "moduller/depo/depolar.h"
#include "moduller/stok/ekran/stok_okuyucu.h"
#include "moduller/stok/ekran/stok_sec.h"
#include "moduller/stok/stoklar.h"
#include "ortak/bilesenler/barkod_okuyucu.h"
#include "ortak/bilesenler/form.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/kalem_listesi.h"
#include "ortak/bilesenler/yetki_iste.h"
#include "ortak/sirket.h"
#include "ortak/yazilan.h"
#include "temel/bicim.h"

namespace {

class TransferFormu : public FormPenceresi<QString> {
public:
    TransferFormu(Kap &kap, const Satir &depo);

private:
    using Miktarlar = QHash<QString, Ondalik>; // by card

    void depolariGoster();
    std::function<Miktarlar(VtDosyasi &)> kaynaktakiler() const;
    QLayout *kalem(int i);
    void kalemleriGoster(int ilkDegisen = 0);
    int satirBul(const Satir &stok) const; // behind the last one when there is none
    Gorev<> stokEkle();
    bool okutulaniEkle(const Satir &stok);
    Gorev<> tumunuEkle();
    // The lines are held outside the fields, so they have to be counted as unsaved input here.
    bool kaydedilmemis() const override { return !satirlar.isEmpty() || FormPenceresi::kaydedilmemis(); }
    bool dogrula() override;
    Gorev<std::optional<QString>> kaydet() override;

    Kap &kap;
    const Satir silinen; // the source that it was opened for, when that is gone and what lies there is left
    SecimAlani<> *const kaynak;
    SecimAlani<> *const hedef;
    TarihAlani *const tarih;
    MetinAlani *const aciklama;
    Yazi *const kalemBasligi;
    AracDugmesi *const tumu;
    KalemListesi *const kalemler;
    StokOkuyucu *const okuyucu;
    QList<TransferSatiri> satirlar;
    QSet<QString> okunamayanlar; // cards whose quantity is no amount
    QSet<QString> yazilanlar;    // cards whose quantity was typed since they were scanned
    // Declared last because its reader uses `kaynak` and `satirlar`: they are built before it and
    // destroyed after it.
    Izlenen<Miktarlar> mevcut;   // what lies in the source of the cards on the lines, as far as it has been read
};

} // namespace

TransferFormu::TransferFormu(Kap &kap, const Satir &depo)
    : FormPenceresi({.baslik = "Depo Transferi", .ikon = "depo", .renk = R::turuncu, .genislik = 760, .boy = 700})
    , kap(kap)
    , silinen(depo.bayrak("silindi") ? depo : Satir())
    , kaynak(new SecimAlani<>("Kaynak depo (çıkış)", {}, {.deger = depo.metin("id"), .zorunlu = true}))
    , hedef(new SecimAlani<>("Hedef depo (giriş)", {}, {.zorunlu = true}))
    , tarih(new TarihAlani("Tarih", {.deger = QDate::currentDate(), .zorunlu = true, .islemGunu = true}))
    , aciklama(new MetinAlani("Açıklama", {.uzunluk = 100}))
    , kalemBasligi(new Yazi({}, yaziTipi(13, QFont::DemiBold)))
    , tumu(new AracDugmesi("Depodaki tümünü ekle", "liste"))
    , kalemler(new KalemListesi({.bosMetni = "Stok ekleyin veya kaynak depodaki tüm stokları getirin."},
                                [this](int i) { return kalem(i); }))
    , okuyucu(new StokOkuyucu(kap, "Eklenmeyen", [this](const Satir &stok) { return okutulaniEkle(stok); }))
    , mevcut(veritabaniSaglayici(kap), {"stok_hareketleri"}, [this] { return kaynaktakiler(); })
{
    auto *stokEkleDugmesi = new AracDugmesi("Stok Ekle", "arti", DugmeTuru::birincil);
    govdeVer(sutun(
        {
            new AlanIzgarasi(2, {kaynak, hedef, tarih, aciklama}),
            new Akis({kalemBasligi, satir({tumu, stokEkleDugmesi}, 8)}, 8, 8),
            okuyucu,
            esnek(kalemler),
            (new Yazi("Her kalem için kaynak depoda çıkış, hedef depoda giriş hareketi oluşur (alış fiyatı 1 ile)."
                      " Transfer bütün olarak silinir.",
                      yaziTipi(12), R::ikincil))
                ->sarili(),
        },
        12));

    // A scanned code goes to `okuyucu`, which hands the card that it found to okutulaniEkle().
    connect(new BarkodOkuyucu(this), &BarkodOkuyucu::okundu, okuyucu, &StokOkuyucu::okut);
    connect(tumu, &QAbstractButton::clicked, this, [this] { (void)tumunuEkle(); });
    connect(stokEkleDugmesi, &QAbstractButton::clicked, this, [this] { (void)stokEkle(); });
    connect(kaynak, &AlanCercevesi::degisti, this, [this] {
        depolariGoster();
        // Empties the quantities at once, so that those of the former source don't stand under the
        // name of the new one until the reading is done.
        mevcut.koy({});
        mevcut.bastan();
    });
    tumu->setEnabled(false); // until the warehouses are there
    // Runs again whenever a warehouse changes, also while the form is open.
    depolarSaglayici(kap).izle(this, [this](const Satirlar &) { depolariGoster(); });
    kalemleriGoster();
}

// A target that has become the source shows as not chosen.
void TransferFormu::depolariGoster()
{
    // Tells whether the id was among the choices, which the button for all the stock relies on
    // below.
    const auto sil = [](Secenekler<QString> &depolar, const QString &id) {
        return depolar.removeIf([&](const auto &depo) { return depo.first == id; }) > 0;
    };
    Secenekler<QString> depolar = depoSecenekleri(depolarSaglayici(kap).deger());
    // The list of warehouses leaves deleted ones out, so this one has to be added by hand for its
    // remaining goods to be moved.
    if (!silinen.bos())
        depolar.append({silinen.metin("id"), silinen.metin("ad")});
    kaynak->setSecenekler(depolar);
    // One call does two things. With A, B and C and A as the source, the target offers B and C and
    // the button is on. With no source nothing is removed, and the button is off.
    tumu->setEnabled(sil(depolar, kaynak->deger()));
    // Goods may leave a deleted warehouse but not enter it. This matters once another source is
    // chosen, as the line above then removes only that one.
    sil(depolar, silinen.metin("id"));
    hedef->setSecenekler(depolar);
}

// ---------------------------------------------------------------- lines
std::function<TransferFormu::Miktarlar(VtDosyasi &)> TransferFormu::kaynaktakiler() const
{
    // The ids, the warehouse and the company are copied into the reader, so that it touches
    // neither the fields nor `satirlar` when it runs.
    QStringList idler;
    for (const TransferSatiri &satir : satirlar)
        idler << satir.stok.metin("id");
    return [idler, depoId = kaynak->deger(), sirketId = sirketSaglayici(kap).deger()](VtDosyasi &d) {
        Miktarlar miktarlar;
        // Without a source or without lines there is nothing to ask, and the result stays empty.
        if (!depoId.isEmpty() && !idler.isEmpty())
            for (const Satir &stok : stokSorgusu(d, sirketId, {.depoId = depoId, .idler = idler}))
                miktarlar.insert(stok.metin("id"), stokMiktar(stok));
        return miktarlar;
    };
}

QLayout *TransferFormu::kalem(int i)
{
    // A copy, as the handlers below outlive this call and the line may move or go.
    const Satir stok = satirlar[i].stok;
    auto *ad = new Yazi(stok.metin("kod") + " · " + stok.metin("ad"), yaziTipi(13, QFont::Medium), R::metin, true);
    auto *kaynakta = new Yazi({}, yaziTipi(12), R::ikincil, true);
    auto *miktar =
        new TutarKutusu("Miktar", {.deger = satirlar[i].miktar, .ondalik = 3, .fiyat = taneyle(stok.metin("birim"))});
    miktar->setFixedWidth(kabukTuru(this) == KabukTuru::Mobil ? 110 : 150);
    auto *kaldir = new IkonDugmesi("kapat", "Kaldır", 30, 15);
    // Keeps the focus in the quantities: neither Tab nor a click stops at this button.
    kaldir->setFocusPolicy(Qt::NoFocus);

    // A card that is not in the result shows a dash, which is not the same as zero. The red is
    // only a hint and stops nothing: with 5 in the source, 6 turns red and can still be saved.
    const auto mevcutGoster = [=, this] {
        const Miktarlar miktarlar = mevcut.yuklendi() ? mevcut.deger() : Miktarlar();
        const auto olan = miktarlar.constFind(stok.metin("id"));
        const bool biliniyor = olan != miktarlar.constEnd();
        kaynakta->setText("Kaynak depoda: " + (biliniyor ? Bicim::miktar(*olan) + ' ' + stok.metin("birim") : "—"));
        kaynakta->renkVer(biliniyor && miktar->deger().value_or(0) > *olan ? R::hata : R::ikincil);
    };
    mevcutGoster();
    // Bound to the quantity box, so the connection ends with the row and never reaches labels that
    // are gone.
    connect(&mevcut, &DegerTemeli::degisti, miktar, mevcutGoster);
    // Qt sends this signal for typing only, not for text set by the program, so a quantity that
    // comes from a scan is not marked as typed.
    connect(miktar, &QLineEdit::textEdited, this, [=, this] {
        satirlar[i].miktar = miktar->deger();
        yazilanlar.insert(stok.metin("id"));
        // An empty box is allowed and means no quantity. Text that gives no amount, such as "abc",
        // is remembered, because `miktar` is then as empty as for a blank box and dogrula() could
        // not tell them apart.
        if (miktar->deger() || miktar->text().trimmed().isEmpty())
            okunamayanlar.remove(stok.metin("id"));
        else
            okunamayanlar.insert(stok.metin("id"));
        mevcutGoster();
    });
    connect(kaldir, &QAbstractButton::clicked, this, [=, this] {
        okunamayanlar.remove(stok.metin("id"));
        satirlar.removeAt(i);
        kalemleriGoster(i);
    });
    return satir({esnek(sutun({esnek(), ad, kaynakta, esnek()}, 2)), miktar, kaldir}, 10);
}

void TransferFormu::kalemleriGoster(int ilkDegisen)
{
    kalemBasligi->setText(QString("Kalemler (%1)").arg(satirlar.size()));
    kalemler->satirSayisiVer(int(satirlar.size()), ilkDegisen);
    // The reader took its ids from the former lines, so it has to start again with the present
    // ones.
    mevcut.bastan();
}

int TransferFormu::satirBul(const Satir &stok) const
{
    const auto ayni = [&](const TransferSatiri &satir) { return satir.stok.metin("id") == stok.metin("id"); };
    // For a card that isn't listed this is satirlar.size(), the index that it gets when it is
    // appended. The callers rely on that.
    return int(std::find_if(satirlar.begin(), satirlar.end(), ayni) - satirlar.begin());
}

Gorev<> TransferFormu::stokEkle()
{
    const auto stok = co_await stokSec(this, kap);
    if (!stok)
        co_return;
    // Looked up after the choice has been made, against the lines as they are by then. A listed
    // card is not counted up here, unlike a scanned one.
    const int i = satirBul(*stok);
    if (i < satirlar.size()) {
        bildir(this, "Bu stok zaten listede.", RozetTuru::uyari);
        co_return;
    }
    // Starts without a quantity and is left out of the transfer unless one is entered, which is
    // why it gets the focus.
    satirlar.append({.stok = *stok});
    kalemleriGoster(i);
    kalemler->odaklan(i);
}

// One more of it moves, and the next digit is meant for its quantity.
bool TransferFormu::okutulaniEkle(const Satir &stok)
{
    const int i = satirBul(stok);
    // With 200 lines an unlisted card gives 200 and is refused, while a listed one gives 199 at
    // most and can still be counted up.
    if (i == DepoServisi::enCokKalem) {
        bildir(this, QString("Bir transferde en çok %1 kalem olabilir.").arg(i), RozetTuru::uyari);
        return false;
    }
    // Takes the mark away while asking for it, so the notice below comes once. After a typed 12 a
    // scan gives 13 with the notice, and the next gives 14 without it.
    const bool yazildi = yazilanlar.remove(stok.metin("id"));
    if (i < satirlar.size()) {
        // A line with an empty or unreadable quantity counts from 0, so it becomes 1 and is
        // readable again. The mark has to go with it, or saving would still be refused.
        satirlar[i].miktar = satirlar[i].miktar.value_or(0) + Ondalik(1);
        okunamayanlar.remove(stok.metin("id"));
        // Only this row is built anew. The cards are the same, so what was read into `mevcut`
        // still holds.
        kalemler->yenile(i);
        if (yazildi)
            zatenSatirda(this, stok.metin("ad"), i, *satirlar[i].miktar);
    } else {
        satirlar.append({.stok = stok, .miktar = Ondalik(1)});
        kalemleriGoster(i);
    }
    kalemler->odaklan(i);
    return true;
}

Gorev<> TransferFormu::tumunuEkle()
{
    // Kept for the comparison after the reading, since the source can be changed while it runs.
    const QString depoId = kaynak->deger();
    Satirlar stoklar;
    try {
        stoklar =
            co_await veritabaniSaglayici(kap).okumaIsi([depoId, sirketId = sirketSaglayici(kap).deger()](VtDosyasi &d) {
                // One more than fits tells whether something is left over: 201 rows are cut to 200
                // with a notice, exactly 200 pass without one.
                return depodakiStoklar(d, sirketId, depoId, DepoServisi::enCokKalem + 1);
            });
    } catch (const std::exception &) {
        hataGoster(this);
        co_return;
    }
    if (depoId != kaynak->deger()) // another one has been chosen meanwhile
        co_return;
    if (stoklar.size() > DepoServisi::enCokKalem) {
        stoklar.resize(DepoServisi::enCokKalem);
        bildir(this, "İlk 200 kalem eklendi; kalanı için ikinci bir transfer yapın.", RozetTuru::uyari);
    }
    // Replaces the lines, including those entered by hand. Their marks for unreadable text go too,
    // as they would refuse the new lines of the same cards.
    satirlar.clear();
    okunamayanlar.clear();
    // `miktar_b` is in thousandths: 1234 becomes 1.234, which fits the three decimals of the
    // quantity box.
    for (const Satir &stok : std::as_const(stoklar))
        satirlar.append({.stok = stok, .miktar = Ondalik::basamakli(stok.sayi("miktar_b"), 3)});
    kalemleriGoster();
}

// ---------------------------------------------------------------- saving
// A line without a quantity is left out, but not one whose quantity can't be read.
bool TransferFormu::dogrula()
{
    // Comes before the checks of the fields and stops at the first such line, which gets the focus
    // so that it can be found in a long list.
    for (int i = 0; i < satirlar.size(); ++i) {
        if (!okunamayanlar.contains(satirlar[i].stok.metin("id")))
            continue;
        kalemler->odaklan(i);
        bildir(this, "Geçerli bir miktar girin.", RozetTuru::uyari);
        return false;
    }
    return FormPenceresi::dogrula();
}

Gorev<std::optional<QString>> TransferFormu::kaydet()
{
    if (!co_await okuyucu->bitir()) // the form stays until somebody has read why
        co_return std::nullopt;
    // The write holds copies of everything, so that changes in the form while it runs don't reach
    // the transfer being saved.
    const auto id = co_await yaz(
        this,
        [&servis = depoServisiSaglayici(kap), aciklama = aciklama->deger().trimmed(), hedefId = hedef->deger(),
         kaynakId = kaynak->deger(), satirlar = satirlar,
         tarih = tarih->deger()] { return servis.transfer(aciklama, hedefId, kaynakId, satirlar, tarih); },
        "Transfer kaydedildi.");
    // A failed write gives no id, and then the lines stay for another try. Only after a successful
    // one are they cleared for the scans that wait.
    const bool surer = id && okuyucu->bekleyenVar();
    if (surer) { // what was scanned meanwhile is the next transfer's
        satirlar.clear();
        yazilanlar.clear();
        kalemleriGoster();
    }
    // Needed after a failed write as well, since scanning was brought to an end above.
    okuyucu->surdur();
    // No id here means that the form stays open, although the first transfer has been saved.
    co_return surer ? std::nullopt : id;
}

Gorev<std::optional<QString>> transferFormuAc(QWidget *kimden, Kap &kap, Satir depo)
{
    // Asked here because the form is reached in several ways, from the list of warehouses and by
    // its own path.
    if (!yetkiIste(kimden, kap, "depo.transfer", "Depo transferi yetkiniz yok."))
        co_return std::nullopt;
    co_return co_await formAc(kimden, new TransferFormu(kap, depo));
}
