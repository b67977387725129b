/*
 * Builds the head of the document's page and keeps it in step with the draft, which it changes in
 * place through a reference. Simple fields write straight into the draft by bagla(); account,
 * date, currency and invoice type have handlers of their own, because they alter other values as
 * well. Values that were derived, such as the due date or the rate, follow a change only while
 * they still equal what was derived before, so those handlers compare first and assign afterwards.
 * degisti() reports any edit, satirlarDegisti() one that affects the lines, and cariDegisti()
 * hands over the former account.
 */
#include "belge_karti.h"

#include "belge_islemleri.h"
#include "cekirdek/senkron/taslak_numara.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cari/ekran/cari_sec.h"
#include "moduller/depo/depolar.h"
#include "moduller/doviz/ekran/doviz_alanlari.h"
#include "moduller/doviz/kurlar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/kartlar.h"

namespace {

// Keeps the head of the document low, so that its lines are in view: the description, which is the last one, takes
// what its row has left, and on the phone two fields stand side by side.
class BilgiIzgarasi : public AlanIzgarasi {
public:
    using AlanIzgarasi::AlanIzgarasi;

protected:
    int genislik(const QLayoutItem *o, int toplam) const override
    {
        constexpr int ara = 12;
        if (o == itemAt(0)) // the account
            return toplam;
        // Two columns must fit beside each other, however narrow the card is: at a width of 300 a
        // column gets at most (300 - 12) / 2 = 144.
        const int sutun = std::min(AlanIzgarasi::genislik(itemAt(1), toplam), (toplam - ara) / 2);
        if (o != itemAt(count() - 1))
            return sutun;
        // With a width of 1000 and columns of 238, (1000 + 12) / (238 + 12) gives 4 columns. If 6
        // fields stand before the description, 2 are in the last row, 2 places are free and it
        // gets 2 * 250 - 12 = 488. With 7 only one place would be free, so it takes a whole row.
        const int sutunlar = (toplam + ara) / (sutun + ara);
        int dolu = 0;
        // Hidden fields, such as the rate of a document in lira, count as empty and take no place.
        for (int i = 1; i < count() - 1; ++i)
            dolu += !itemAt(i)->isEmpty();
        const int bos = sutunlar - dolu % sutunlar;
        return bos > 1 ? bos * (sutun + ara) - ara : toplam;
    }
};

// For a number that is copied from elsewhere: the blanks before it take no room from its last digits. What doesn't fit
// is left out where it was typed or pasted, as the text box does itself.
class KopyaSuzgeci : public QValidator {
public:
    // The box is the parent and so deletes the filter.
    KopyaSuzgeci(QLineEdit *kutu, int uzunluk) : QValidator(kutu), uzunluk(uzunluk) { kutu->setValidator(this); }
    // Corrects the text in place and accepts whatever is left, so it never blocks an entry. The
    // cursor moves back with the blanks that were removed before it.
    State validate(QString &metin, int &imlec) const override
    {
        const auto yazi = std::ranges::find_if_not(metin, [](QChar c) { return c.isSpace(); });
        const int bosluklar = int(yazi - metin.begin());
        metin.remove(0, bosluklar);
        imlec = std::max(0, imlec - bosluklar);
        // After typing or pasting, the cursor stands behind the new characters, so the surplus is
        // cut just before it. With a limit of 16 and a full box, a character typed at position 3
        // makes 17 with the cursor at 4: position 3 is removed, and the old text stays whole.
        if (const int fazla = int(metin.size()) - uzunluk; fazla > 0) {
            imlec = std::max(0, imlec - fazla);
            metin.remove(imlec, fazla);
        }
        return Acceptable;
    }

private:
    const int uzunluk;
};

} // namespace

static QString cariBilgisi(const Satir &cari)
{
    QStringList bilgiler;
    if (cari.var("borc_k")) // the list has it
        bilgiler << "Bakiye: " + bakiyeMetni(cariBakiye(cari));
    if (const QString no = cari.metin("vergi_no"); !no.isEmpty())
        bilgiler << "VKN " + no;
    if (const QString il = cari.metin("il"); !il.isEmpty())
        bilgiler << il;
    if (!cari.bayrak("aktif"))
        bilgiler << "PASİF";
    return bilgiler.join(" · ");
}

// Both references are kept, so the container and the draft must outlive the card. The grid relies
// on the order of the fields: the account goes in first and the description last, and a new field
// belongs between them.
BelgeKarti::BelgeKarti(Kap &kap, FaturaTaslagi &taslak) : kap(kap), t(taslak)
{
    const QString etiket = t.mustahsil()      ? "Üretici (Çiftçi)"
                           : satisYonu(t.tur) ? "Cari (Müşteri)"
                                              : "Cari (Tedarikçi)";
    cari = new SeciciAlan(
        etiket,
        {.sec = [this, &kap] { return cariSec(this, kap); }, .metin = kodluCariAdi, .deger = t.cari, .zorunlu = true});
    connect(cari, &AlanCercevesi::degisti, this, &BelgeKarti::cariSecildi);
    carilerSaglayici(kap).izle(cari, [this](const Satirlar &) { cariyiTazele(); });

    auto *alanlar = new BilgiIzgarasi(4, {cari});
    tarihleriEkle(*alanlar);
    paraEkle(*alanlar);
    if (t.tedarikciNoVar()) {
        auto *no = new MetinAlani("Tedarikçinin Fatura No", {.deger = t.ebelgeNo});
        new KopyaSuzgeci(no->girdi(), 16);
        alanlar->ekle(bagla(no, &FaturaTaslagi::ebelgeNo));
    }
    alanlar->ekle(bagla(new MetinAlani("Açıklama", {.deger = t.aciklama, .uzunluk = 100}), &FaturaTaslagi::aciklama));

    // A number that taslakNumara() recognises is shown as a warning; a document without one gets a
    // hint instead.
    const RozetTuru tur = taslakNumara(t.belgeNo) ? RozetTuru::uyari : RozetTuru::notr;
    auto *no = t.belgeNo.isEmpty() ? new Rozet("Numara kayıtta verilir", RozetTuru::bilgi) : new Rozet(t.belgeNo, tur);
    setLayout(sutun({new Kart({.baslik = "Belge Bilgileri", .renk = belgeRengi(t.tur), .eylem = no}, alanlar)}));
}

// What the user enters goes straight into the draft.
template <class Alan, class D> Alan *BelgeKarti::bagla(Alan *alan, D FaturaTaslagi::*uye)
{
    // The draft is written before the signal goes out, so that listeners already see the new
    // value.
    connect(alan, &AlanCercevesi::degisti, this, [=, this] {
        t.*uye = alan->deger();
        emit degisti();
    });
    return alan;
}

void BelgeKarti::tarihleriEkle(AlanIzgarasi &alanlar)
{
    const BelgeGrubu grup = BelgeGrubu::turden(t.tur);
    const QString etiket = t.mustahsil() ? "Makbuz Tarihi" : grup.baslik() + " Tarihi";
    auto *tarih = new TarihAlani(etiket, {.deger = t.tarih, .zorunlu = true});
    connect(tarih, &AlanCercevesi::degisti, this, [=, this] {
        // Both must be taken before the date changes, because carininVadesi() compares the due
        // date with the date in the draft. With terms of 30 days, 1 March and 31 March belong
        // together, and a move to 5 March gives 4 April; a due date of 20 March isn't taken for
        // one of the account's terms.
        const QDate eski = t.tarih;
        const bool izler = carininVadesi();
        // While the field holds no valid date, the draft keeps its former one.
        if (tarih->deger().isValid())
            t.tarih = tarih->deger();
        if (izler)
            vadeVer();
        // The rate follows the date only if it is still that of the old day; one that was typed in
        // differs from it and stays.
        if (t.tarih != eski && t.dovizli() && // and nobody has given another rate
            t.dovizSatis.value_or(0) == gununKuru(kap, t.dovizKod, eski).value_or(DovizKuru()).satis) {
            kurVer();
            emit satirlarDegisti();
        }
        emit degisti();
    });
    // A page left open overnight moves on to the new day, but only while the draft is new and has
    // neither account nor lines.
    gunDonunce(kap, tarih, [=, this](QDate bugun) {
        if (t.yeni() && t.cari.bos() && t.satirlar.isEmpty()) // nobody has begun it
            tarih->setDeger(t.tarih = bugun);
    });
    alanlar.ekle(tarih);
    // `vade` is set for invoices only, so other code has to test it before use, as vadeVer() does.
    if (grup == BelgeGrubu::fatura)
        alanlar.ekle(vade = bagla(new TarihAlani("Vade Tarihi", {.deger = t.vade}), &FaturaTaslagi::vade));
    if (grup == BelgeGrubu::siparis || grup == BelgeGrubu::servis)
        alanlar.ekle(bagla(new TarihAlani("Teslim Tarihi", {.deger = t.teslimTarihi}), &FaturaTaslagi::teslimTarihi));
    if (grup == BelgeGrubu::teklif)
        alanlar.ekle(bagla(new TarihAlani("Geçerlilik Tarihi", {.deger = t.gecerlilikTarihi}),
                           &FaturaTaslagi::gecerlilikTarihi));
}

void BelgeKarti::paraEkle(AlanIzgarasi &alanlar)
{
    if (!masrafTuru(t.tur)) {
        depo = new SecimAlani<>("Depo", {}, {.deger = t.depoId});
        depolarSaglayici(kap).izle(depo, [this](const Satirlar &depolar) {
            Secenekler<QString> secenekler{{"", "Stok kartındaki / varsayılan"}};
            // A warehouse out of use is no longer offered, except the one that the document
            // already has, which would otherwise vanish from the box.
            for (const Satir &d : depolar)
                if (d.bayrak("aktif") || d.metin("id") == t.depoId)
                    secenekler.append({d.metin("id"), d.metin("ad")});
            depo->setSecenekler(secenekler);
        });
        connect(depo, &AlanCercevesi::degisti, this, [this] {
            t.depoSec(depo->deger());
            emit degisti();
        });
        alanlar.ekle(depo);
        depoyuAc();
    }
    // A document of this kind gets neither currency nor rate field. `doviz` must therefore be
    // tested, and kurVer() may run only where `kur` exists.
    if (!t.mustahsil()) {
        doviz = new SecimAlani<>("Para Birimi", paraBirimleri, {.deger = t.dovizKod, .zorunlu = true});
        connect(doviz, &AlanCercevesi::degisti, this, [this] {
            dovizSecildi(doviz->deger());
            emit degisti();
        });
        kur = new TutarAlani("Kur (satış)", {.deger = t.dovizSatis, .ondalik = 4, .zorunlu = true});
        connect(kur, &AlanCercevesi::degisti, this, [this] {
            t.dovizSatis = kur->deger();
            emit satirlarDegisti();
            emit degisti();
        });
        if (!t.dovizli())
            kur->hide();
        // Fills in the rate when the history arrives later, but not over one that is known or a
        // field that the user has touched.
        dovizKurGecmisiSaglayici(kap).izle(kur, [this](const Satirlar &) {
            if (!t.dovizli() || t.dovizSatis || kur->degismis())
                return;
            kurVer(); // which was not known yet when the date was typed
            emit satirlarDegisti();
        });
        alanlar.ekle(doviz);
        alanlar.ekle(kur);
    }
    if (senaryoluTur(t.tur)) {
        auto *tip = new SecimAlani<>(
            "Fatura Tipi",
            {{"SATIS", "Satış"}, {"ISTISNA", "İstisna"}, {"TEVKIFAT", "Tevkifat"}, {"IHRACKAYITLI", "İhraç Kayıtlı"}},
            {.deger = t.senaryo, .zorunlu = true});
        connect(tip, &AlanCercevesi::degisti, this, [=, this] { senaryoSecildi(tip->deger()); });
        alanlar.ekle(tip);
    }
}

// The goods of a dispatch note have left its warehouse: only those that were added to them leave this one.
void BelgeKarti::depoyuAc()
{
    // Expense documents have no warehouse field. For the others it is open if nothing came from a
    // dispatch note, or if at least one stock line was added by hand; with lines from the note
    // alone it is locked and the tip says why.
    if (!depo)
        return;
    const bool acik = t.irsaliyedekiler.isEmpty() || std::ranges::any_of(t.satirlar, [](const FaturaSatiri &s) {
                          return s.tip == "stok" && !s.irsaliyeden;
                      });
    depo->setEnabled(acik);
    ipucuVer(depo, acik ? "" : "Mal irsaliyeyle hareket etti; deposu, irsaliye faturalanmadan önce orada düzeltilir.");
}

// Its card may be corrected, or taken into use again, while this page stands open. What nobody has saved gets the new
// terms.
void BelgeKarti::cariyiTazele()
{
    const Satir simdiki = cariBul(kap, t.cari.metin("id"));
    if (!simdiki.bos() && !simdiki.bayrak("silindi")) { // the list says so in the name, which is printed
        // Asked with the old card, before it is replaced. If the terms go from 30 to 45 days, a
        // due date that followed the 30 no longer fits the new card, so it is cleared and given
        // again. In a saved document it stays as it was.
        const bool izler = t.yeni() && carininVadesi();
        t.cari = simdiki;
        cari->setDeger(simdiki);
        if (izler && !carininVadesi()) {
            t.vade = {};
            vadeVer();
        }
    }
    // Without a row in the list, the account that is stored in the draft supplies the text.
    if (!t.cari.bos())
        cari->altMetinVer(cariBilgisi(simdiki.bos() ? t.cari : simdiki));
}

// ---------------------------------------------------------------- choices with consequences
void BelgeKarti::cariSecildi()
{
    const auto parasi = [](const Satir &c) {
        const QString kod = c.bayrak("doviz_kullan") ? c.metin("doviz_kod") : QString();
        return kod.isEmpty() ? "TRY" : kod;
    };
    // Must be read before the account is exchanged, as must the test of the due date below.
    const bool eskininParasi = t.dovizKod == parasi(t.cari); // what the former account brought goes with it
    if (carininVadesi())
        t.vade = {};
    const Satir onceki = std::exchange(t.cari, cari->deger());
    cari->altMetinVer(cariBilgisi(t.cari));
    const QString para = parasi(t.cari);
    // The currency changes only while there are no lines. A foreign one of the new account is
    // always taken, but lira only if the present currency came from the former account: going from
    // a USD account to a lira one gives TRY, while EUR chosen by hand under a lira account stays
    // when another lira account follows.
    if (doviz && t.satirlar.isEmpty() && para != t.dovizKod && (para != "TRY" || eskininParasi)) {
        doviz->setDeger(para);
        dovizSecildi(para);
    }
    vadeVer();
    emit cariDegisti(onceki);
    emit degisti();
}

// Tells whether the due date is the one that the account's terms give. Terms of 0 days never
// count, and a date typed by hand that happens to be the same does.
bool BelgeKarti::carininVadesi() const
{
    const qint64 gun = t.cari.sayi("vade_gun");
    return gun > 0 && t.vade == t.tarih.addDays(gun);
}

void BelgeKarti::vadeVer()
{
    t.vadeVer();
    if (vade)
        vade->setDeger(t.vade);
}

// Without a rate for that day both are emptied rather than left at those of another day or
// currency. The listener on the rate history can then fill them in.
void BelgeKarti::kurVer()
{
    const auto gununki = gununKuru(kap, t.dovizKod, t.tarih);
    t.dovizAlis = gununki ? std::optional(gununki->alis) : std::nullopt;
    t.dovizSatis = gununki ? std::optional(gununki->satis) : std::nullopt;
    kur->setDeger(t.dovizSatis);
}

void BelgeKarti::dovizSecildi(const QString &kod)
{
    t.dovizKod = kod;
    kurVer();
    kur->setVisible(t.dovizli());
    // Payments are put aside when the document turns foreign, and come back when it returns to
    // lira, unless new ones have been entered by then. The currency must already be set, since
    // dovizli() goes by it.
    if (t.dovizli() && !t.odemeler.isEmpty()) {
        kaldirilanlar = std::exchange(t.odemeler, {});
        bildir(this, "Dövizli belgede peşin ödeme girilemez; ödeme satırları kaldırıldı.", RozetTuru::uyari);
    } else if (!t.dovizli() && t.odemeler.isEmpty()) {
        t.odemeler = std::exchange(kaldirilanlar, {});
    }
    emit satirlarDegisti();
}

void BelgeKarti::senaryoSecildi(const QString &senaryo)
{
    t.senaryo = senaryo;
    // TEVKIFAT keeps the withholding and drops the exemption code, SATIS drops both, and the other
    // two types keep the exemption code alone. What is cleared doesn't come back when the former
    // type is chosen again.
    for (FaturaSatiri &s : t.satirlar) { // a code that nobody sees any more must not count
        if (senaryo != "TEVKIFAT") {
            s.tevkifatKodu.clear();
            s.tevkifatOrani = {};
        }
        if (senaryo == "TEVKIFAT" || senaryo == "SATIS")
            s.istisnaKodu.clear();
    }
    emit satirlarDegisti();
    emit degisti();
}
