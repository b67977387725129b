/*
 * Turns one movement of money or goods into rows of the account, cash, bank and stock ledgers, and
 * keeps the running balances held in memory in step with them. Each ledger function takes the
 * common fields from ortak(), adds its own columns and passes them to o.ekle(). odeme() and
 * aktar() stand above these and write two rows that share one bag. Dates come from o, so it has to
 * stand at the right day before a call. Amounts are whole kuruş.
 */
#include "hareketler.h"

using namespace Qt::StringLiterals;
using namespace servis;

// A reference that is missing is stored as null, not as an empty text.
static QVariant yoksaNull(const QString &metin) { return metin.isEmpty() ? QVariant() : QVariant(metin); }

static Alanlar ortak(Ornek &o, const QString &islemTuru, const Sahip &sahip, const Alanlar &ek)
{
    Alanlar alanlar{{u"tarih"_s, o.gun()},
                    {u"islem_turu"_s, islemTuru},
                    {u"evrak_no"_s, sahip.evrakNo},
                    {u"aciklama"_s, sahip.aciklama},
                    {u"kaynak_tur"_s, sahip.tur},
                    {u"kaynak_id"_s, yoksaNull(sahip.id)},
                    {u"bag_id"_s, yoksaNull(sahip.bag)}};
    // The caller's fields go in last, so they win over the common ones, such as another date or
    // text.
    for (const auto &[ad, deger] : ek)
        alanlar.koy(ad, deger);
    return alanlar;
}

// The amount stands in the one column and zero in the other.
static void iki(Alanlar &alanlar, const QString &arti, const QString &eksi, bool artida, qint64 tutar)
{
    // Takes the amount without a sign; the side alone tells the direction. With artida true, 12500
    // stands in arti and 0 in eksi.
    alanlar.append({arti, Ornek::tl(artida ? tutar : 0)});
    alanlar.append({eksi, Ornek::tl(artida ? 0 : tutar)});
}

static void dovizKoy(Alanlar &alanlar, const Tutar &t)
{
    if (!t.doviz.isEmpty())
        alanlar += Alanlar{{u"doviz_kod"_s, t.doviz}, {u"doviz_kuru"_s, Ornek::kurMetni(t.kur)}};
}

void servis::cariHareketi(Ornek &o, OrnekCari &cari, const Tutar &tutar, const QString &islemTuru, const Sahip &sahip,
                          const Alanlar &ek)
{
    Alanlar alanlar = ortak(o, islemTuru, sahip, ek);
    // The sign of the lira amount picks the side for the currency columns too, so both amounts
    // must have the same sign. -5000 is written as 5000 in alacak and lowers the balance by 5000.
    const bool borc = tutar.kurus > 0;
    iki(alanlar, u"borc"_s, u"alacak"_s, borc, std::abs(tutar.kurus));
    iki(alanlar, u"doviz_borc"_s, u"doviz_alacak"_s, borc, std::abs(tutar.dovizTutar));
    dovizKoy(alanlar, tutar);
    alanlar.append({u"cari_id"_s, cari.id});
    if (!alanlar.bul(u"vade"))
        alanlar.append({u"vade"_s, o.gun()});
    o.ekle(u"cari_hareketleri"_s, alanlar);
    // A row marked as deleted is still written but leaves the balances alone.
    if (alanlar.deger(u"silindi").toInt() == 0) {
        cari.bakiye += tutar.kurus;
        cari.dovizBakiye += tutar.dovizTutar;
    }
}

void servis::kasaHareketi(Ornek &o, const QString &kasa, Yon yon, const Tutar &tutar, const QString &islemTuru,
                          const Sahip &sahip, const Alanlar &ek)
{
    Alanlar alanlar = ortak(o, islemTuru, sahip, ek);
    iki(alanlar, u"giris"_s, u"cikis"_s, yon == giren, tutar.kurus);
    dovizKoy(alanlar, tutar);
    alanlar.append({u"doviz_tutar"_s, Ornek::tl(tutar.dovizTutar)});
    alanlar.append({u"kasa_id"_s, kasa});
    o.ekle(u"kasa_hareketleri"_s, alanlar);
    // The amount must come in positive, as yon brings the sign: 20000 with cikan lowers the box by
    // 20000.
    o.kasaBakiyeleri[kasa] += yon * tutar.kurus;
}

void servis::bankaHareketi(Ornek &o, const QString &hesap, Yon yon, const Tutar &tutar, const QString &islemTuru,
                           const Sahip &sahip, const Alanlar &ek)
{
    Alanlar alanlar = ortak(o, islemTuru, sahip, ek);
    iki(alanlar, u"borc"_s, u"alacak"_s, yon == giren, tutar.kurus);
    dovizKoy(alanlar, tutar);
    alanlar.append({u"hesap_id"_s, yoksaNull(hesap)});
    if (!alanlar.bul(u"valor"))
        alanlar.append({u"valor"_s, o.gun()});
    o.ekle(u"banka_hareketleri"_s, alanlar);
    // No account means the company's credit card. A payment with it is cikan, so the double minus
    // raises the debt on the card.
    if (hesap.isEmpty())
        o.kartBorcu -= yon * tutar.kurus;
}

void servis::stokHareketi(Ornek &o, OrnekStok &stok, const QString &depo, Yon yon, qint64 miktar, qint64 tutar,
                          const QString &islemTuru, const Sahip &sahip, const Alanlar &ek)
{
    Alanlar alanlar = ortak(o, islemTuru, sahip, ek);
    // Replaces the plain date of ortak(), because stock rows carry the time too.
    alanlar.koy(u"tarih"_s, o.an.toString(u"yyyy-MM-dd HH:mm:ss"));
    alanlar += Alanlar{{u"stok_id"_s, stok.id},
                       {u"depo_id"_s, depo},
                       {u"yon"_s, int(yon)},
                       {u"miktar"_s, Ornek::miktar(miktar)},
                       {u"birim_fiyat"_s, Ornek::birimFiyat(tutar, miktar)},
                       {u"tutar"_s, Ornek::tl(tutar)}};
    o.ekle(u"stok_hareketleri"_s, alanlar);
    // Only the first warehouse counts for the quantity in memory; a movement in another one is
    // just written.
    if (alanlar.deger(u"silindi").toInt() == 0 && depo == o.depolar.first())
        stok.miktar += yon * miktar;
}

void servis::odeme(Ornek &o, OrnekCari &cari, Yon yon, const Tutar &tutar, const QString &sekil, const QString &kasa,
                   Sahip sahip)
{
    sahip.bag = o.yeniId();
    const bool nakit = sekil == "nakit"_L1;
    // Cash and credit card have no bank account. Otherwise lira goes to o.banka and any currency
    // to o.euroBanka.
    const QString hesap = nakit || sekil == "kredi_karti"_L1 ? QString()
                          : tutar.doviz.isEmpty()            ? o.banka
                                                             : o.euroBanka;
    Alanlar banka; // what the account's row and the bank's row say alike
    if (sekil == "pos"_L1)
        banka = {{u"pos_id"_s, o.pos}, {u"valor"_s, Ornek::gunMetni(o.an.date().addDays(posVadesi))}};
    else if (sekil == "kredi_karti"_L1)
        banka = {{u"kredi_karti_id"_s, o.krediKarti}};

    Alanlar ek = banka;
    ek += Alanlar{{u"kasa_id"_s, yoksaNull(nakit ? kasa : QString())}, {u"banka_hesap_id"_s, yoksaNull(hesap)}};
    // Money that comes in lowers what the account owes: 10000 with giren becomes -10000 and lands
    // in alacak. A payment with cikan raises it.
    const Tutar isaretli{-yon * tutar.kurus, tutar.doviz, tutar.kur, -yon * tutar.dovizTutar};
    cariHareketi(o, cari, isaretli, sekil, sahip, ek);
    if (sahip.tur == "tahsilat"_L1)
        sahip.id.clear(); // the account's row alone names the instalment
    const Alanlar kim{{u"cari_id"_s, cari.id}};
    if (nakit)
        kasaHareketi(o, kasa, yon, tutar, yon == giren ? u"tahsilat"_s : u"tediye"_s, sahip, kim);
    else
        bankaHareketi(o, hesap, yon, tutar, sekil, sahip, [&] {
            Alanlar hepsi = banka;
            hepsi += kim;
            return hepsi;
        }());
    if (sekil == "pos"_L1)
        posKomisyonu(o, tutar.kurus);
}

void servis::posKomisyonu(Ornek &o, qint64 kurus)
{
    // The whole-number division drops the part below one kuruş. The fee is a row of its own, with
    // its own number and no bag, so it is not tied to the payment.
    bankaHareketi(o, o.banka, cikan, {kurus * posKomisyonOrani / 100'000}, u"masraf"_s,
                  {u"manuel"_s, {}, o.numara("banka"), u"POS komisyonu"_s});
}

void servis::aktar(Ornek &o, const QString &kaynakKasa, const QString &hedefKasa, const QString &hedefHesap,
                   qint64 kurus)
{
    // A given bank account decides the target, and hedefKasa is then not used.
    const bool bankaya = !hedefHesap.isEmpty();
    const Sahip sahip{u"transfer"_s,
                      {},
                      o.numara(bankaya ? "banka" : "kasa"),
                      bankaya ? u"Bankaya yatırılan"_s : u"Kasa devri"_s,
                      o.yeniId()};
    kasaHareketi(o, kaynakKasa, cikan, {kurus}, u"transfer"_s, sahip);
    if (bankaya)
        bankaHareketi(o, hedefHesap, giren, {kurus}, u"transfer"_s, sahip);
    else
        kasaHareketi(o, hedefKasa, giren, {kurus}, u"transfer"_s, sahip);
}
