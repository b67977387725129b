// Cheques and notes, from their entry to their end.
#include "hareketler.h"

using namespace Qt::StringLiterals;
using namespace servis;

namespace {
// The state is empty until the first slip is written. Scheduled steps keep copies of this, but
// `cari` still points to the one shared account.
struct Kagit {
    QString id;
    QString tur;
    QString ad;
    QString evrakNo;
    QString durum;
    OrnekCari *cari;
    qint64 tutar;
    QDate vade;

    QString islemTuru() const { return tur.endsWith("cek"_L1) ? u"cek"_s : u"senet"_s; }
};
} // namespace

// Moves a paper to its next state: writes the slip with the old and new state, then brings card
// and copy up to date. The returned owner carries the slip's link id, so that postings made with
// it belong to the same slip.
static Sahip bordroYaz(Ornek &o, Kagit &k, const QString &yeniDurum, const QString &aciklama, const Alanlar &ek = {})
{
    const Sahip sahip{u"cek_senet"_s, k.id, k.evrakNo, k.ad + u" — "_s + aciklama, o.yeniId()};
    Alanlar alanlar{
        {u"cek_senet_id"_s, k.id},    {u"bordro_no"_s, o.numara("cek_senet_bordro")},
        {u"tarih"_s, o.gun()},        {u"onceki_durum"_s, k.durum.isEmpty() ? QVariant() : QVariant(k.durum)},
        {u"yeni_durum"_s, yeniDurum}, {u"aciklama"_s, aciklama},
        {u"bag_id"_s, sahip.bag}};
    alanlar += ek;
    o.ekle(u"cek_senet_bordrolari"_s, alanlar);
    // On the first slip the card was inserted with this state a moment ago and needs no update.
    if (!k.durum.isEmpty())
        o.guncelle(u"cek_senetler"_s, k.id, {{u"durum"_s, yeniDurum}});
    k.durum = yeniDurum;
    return sahip;
}

// No account is posted when the bank pays, because the entry of the paper has already done that.
static void bankadaBitir(Ornek &o, Kagit k, Yon yon)
{
    if (yon == giren && o.olur(6)) {
        // An unpaid paper puts the amount back on the customer's debt, undoing the entry, and no
        // money moves.
        const Sahip sahip = bordroYaz(o, k, u"odenmedi"_s, u"Ödenmedi (Karşılıksız)"_s);
        cariHareketi(o, *k.cari, {k.tutar}, k.islemTuru(), sahip, {{u"vade"_s, Ornek::gunMetni(k.vade)}});
        return;
    }
    const Alanlar banka{{u"banka_hesap_id"_s, o.banka}};
    Sahip sahip = yon == giren ? bordroYaz(o, k, u"tahsil_edildi"_s, u"Tahsil Edildi"_s, banka)
                               : bordroYaz(o, k, u"bankadan_odendi"_s, u"Bankadan Ödendi"_s, banka);
    sahip.id.clear(); // money rows name the slip alone
    bankaHareketi(o, o.banka, yon, {k.tutar}, u"cek"_s, sahip, {{u"cari_id"_s, k.cari->id}});
}

// Hands a customer's paper on to a creditor. Only the creditor's account is posted, as the
// customer's was settled when the paper came in.
static void ciroEt(Ornek &o, Kagit k)
{
    OrnekCari &hedef = o.enAlacakli();
    const Sahip sahip = bordroYaz(o, k, u"ciro_edildi"_s, u"Ciro Edildi"_s, {{u"hedef_cari_id"_s, hedef.id}});
    cariHareketi(o, hedef, {k.tutar}, k.islemTuru(), sahip, {{u"vade"_s, Ornek::gunMetni(k.vade)}});
}

static void kagitGir(Ornek &o, const QString &tur, const QString &ad, const QString &tahsilat)
{
    const bool musteri = tur.startsWith("musteri"_L1);
    const bool cek = tur.endsWith("cek"_L1);
    OrnekCari &cari = musteri ? o.musteri() : o.enAlacakli();
    // Takes some tenths of the balance and cuts them to whole hundreds of lira: half of 1'234'567
    // is 617'283, which becomes 610'000.
    const qint64 tutar = std::abs(cari.bakiye) * o.arasi(3, 9) / 10 / 10'000 * 10'000;
    // A customer must owe something and a supplier must be owed something, or nothing is written.
    // The test comes before any number is drawn.
    if (tutar == 0 || (cari.bakiye > 0) != musteri)
        return;
    const int vadeGun = o.arasi(30, 120);
    const QString islemKodu = o.numara("cek_senet");
    Kagit k{.id = o.yeniId(),
            .tur = tur,
            .ad = ad,
            .evrakNo = islemKodu.mid(2),
            .durum = {},
            .cari = &cari,
            .tutar = tutar,
            .vade = o.an.date().addDays(vadeGun)};
    // Own papers skip the portfolio, since they leave the house at once.
    const QString ilkDurum = musteri ? u"portfoy"_s : u"cariye_verildi"_s;
    o.ekle(u"cek_senetler"_s, {{u"id"_s, k.id},
                               {u"tur"_s, tur},
                               {u"durum"_s, ilkDurum},
                               {u"evrak_no"_s, k.evrakNo},
                               {u"islem_kodu"_s, islemKodu},
                               {u"cari_id"_s, cari.id},
                               {u"tarih"_s, o.gun()},
                               {u"vade"_s, Ornek::gunMetni(k.vade)},
                               {u"tutar"_s, Ornek::tl(k.tutar)},
                               {u"banka"_s, cek ? u"Mavi Yelken Bankası"_s : QString()},
                               {cek ? u"kesideci"_s : u"borclu"_s, musteri ? cari.unvan : o.kimlik.ad},
                               {u"odeme_yeri"_s, cek ? QString() : cari.il}});
    // The state in `k` is still empty here, which marks this slip as the first and leaves its
    // previous state null.
    Sahip sahip = bordroYaz(o, k, ilkDurum, tahsilat);
    sahip.aciklama = ad + u' ' + islemKodu;
    // Both signs bring the balance closer to zero: a customer's debt shrinks with a minus, our own
    // debt with a plus.
    cariHareketi(o, cari, {musteri ? -k.tutar : k.tutar}, k.islemTuru(), sahip, {{u"vade"_s, Ornek::gunMetni(k.vade)}});

    // The steps below capture the paper by value, because they run long after this function has
    // returned.
    if (musteri && o.olur(25)) {
        o.sonra(o.arasi(3, 20), [&o, k] { ciroEt(o, k); });
    } else if (musteri) {
        // Five days before it is due the paper goes to the bank, and five days later it is
        // settled. The inner step copies `k` after the slip has changed it, so the last slip gives
        // clearing as the previous state.
        o.sonra(vadeGun - 5, [&o, k]() mutable {
            bordroYaz(o, k, u"takasta"_s, u"Takasta"_s, {{u"banka_hesap_id"_s, o.banka}});
            o.sonra(5, [&o, k] { bankadaBitir(o, k, giren); });
        });
    } else {
        o.sonra(vadeGun, [&o, k] { bankadaBitir(o, k, cikan); });
    }
}

void servis::cekleriBaslat(Ornek &o)
{
    o.herGun([&o] {
        for (int n = o.gunluk(160); n > 0; --n) {
            // Of the ten values six give a customer's cheque, one a customer's note, two an own
            // cheque and one an own note.
            const int tur = o.sec(10);
            if (tur < 6)
                kagitGir(o, u"musteri_cek"_s, u"Müşteri Çeki"_s, u"Çek Tahsilat"_s);
            else if (tur < 7)
                kagitGir(o, u"musteri_senet"_s, u"Müşteri Senedi"_s, u"Senet Tahsilat"_s);
            else if (tur < 9)
                kagitGir(o, u"firma_cek"_s, u"Firma Çeki"_s, u"Çek Tediye"_s);
            else
                kagitGir(o, u"firma_senet"_s, u"Firma Senedi"_s, u"Senet Tediye"_s);
        }
    });
}
