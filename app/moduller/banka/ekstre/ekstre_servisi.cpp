#include "ekstre_servisi.h"

#include "cari_onerici.h"
#include "cekirdek/senkron/birlikte_yaz.h"
#include "cekirdek/senkron/turev_kimlik.h"
#include "moduller/cek_senet/cek_turleri.h"
#include "moduller/masraf/masraf_servisi.h"
#include "ortak/donem.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

#include <QRegularExpression>

#include <ranges>

using namespace Qt::StringLiterals;
using namespace banka;

static const QString hareketler = "banka_hareketleri";
static const QString cariHareketleri = "cari_hareketleri";

EkstreServisi::EkstreServisi(Kap &kap)
    : Servis(kap)
    , cariler(cariServisiSaglayici(kap))
    , banka(bankaServisiSaglayici(kap))
{
}

EkstreIslem banka::islemOner(const BankaEkstresiSatiri &satir, const QString &cariId)
{
    static const QStringList masraflar{"masraf", "komisyon", "ucret", "bsmv", "aidat", "kesinti", "hesap isletim"};
    const QString metin = satir.aciklama.toLower();
    if (!cariId.isEmpty())
        return EkstreIslem::cari;
    if (metin.contains("faiz"))
        return EkstreIslem::faiz;
    const bool masraf = std::ranges::any_of(masraflar, [&](const QString &m) { return metin.contains(m); });
    // What comes in is a customer's: the dues of a flat, the fee of a course.
    return masraf && satir.tutar.negatif() && satir.tutar > Ondalik(-1000) ? EkstreIslem::masraf : EkstreIslem::cari;
}

static QString ayrim(const BankaEkstresiSatiri &s) { return s.anahtar() + u'|' + QString::number(s.tekrar); }

namespace {
// The rows that a line has when it is posted, or would have. It counts as posted as long as either stands there: a
// collection that was corrected to cash has left the bank's ledger, but not the customer's.
struct SatirKimligi {
    SatirKimligi(VtDosyasi &d, const Satir &hesap, const BankaEkstresiSatiri &s)
        : banka(turevIdBul(d, hareketler, hesap, ayrim(s)))
        , cari(turevIdBul(d, cariHareketleri, hesap, ayrim(s)))
        , aktarilmis(d.satirOku(hareketler, banka) || d.satirOku(cariHareketleri, cari))
    {
    }
    QString banka;
    QString cari;
    bool aktarilmis;
};
} // namespace

// ---------------------------------------------------------------- what stands there
namespace {
constexpr int enCokGun = 6; // last week's is another one

struct Odeme {
    QStringList idler; // of its movements
    QDate gun;
    QDate valor;
    bool gecikir = false;    // the bank may write it some days later
    bool gecGirilir = false; // its screen proposes the day on which somebody gets to it
    bool cek = false;
    bool kart = false;
    bool toplam = false; // of several, or without its commission
    bool ekstreden = false;
    QString kayit;
    QString cariId = {};
    QStringList ad = {};  // of whose it is
    QString anahtar = {}; // of a line that reads like it

    int uzak(QDate tarih) const
    {
        const auto gunler = std::min(std::abs(gun.daysTo(tarih)), std::abs(valor.daysTo(tarih)));
        return int(gecGirilir && gun > tarih ? std::min<qint64>(gunler, enCokGun) : gunler);
    }
};
using Odemeler = QMultiHash<qint64, Odeme>; // by what a line would have, in kuruş
} // namespace

static qint64 kurus(const Ondalik &tutar) { return (tutar * 100).tamSayi(); }
static QDate gunu(const QVariant &hucre) { return QDate::fromString(hucre.toString().left(10), Qt::ISODate); }

static QString kayitMetni(const QVariant &tarih, const QString &ne)
{
    return Bicim::tarih(tarih) + (ne.isEmpty() ? ne : " · " + ne);
}

// What the ledger has of these amounts, but for what the lines themselves have posted. What was paid on a holiday comes
// some days later, unless a statement brought it: then the row has the bank's day, and its id as `bag_id`.
static Odemeler tekOdemeler(VtDosyasi &d, const QString &hesapId, QDate ilk, QDate son, const QSet<qint64> &tutarlar,
                            const QSet<QString> &aktarilanlar)
{
    QStringList kuruslar; // an account may have thousands of movements a day: only these are read
    for (const qint64 tutar : tutarlar)
        kuruslar << QString::number(tutar);
    Odemeler sonuc;
    d.gez(
        "SELECT h.*, c.unvan, c.ad, c.soyad, h.islem_turu IN ('cek', 'personel', 'transfer') OR h.kaynak_tur = "
        "'masraf' OR"
        " (h.islem_turu = 'dekont' AND h.cari_id > '' AND h.bag_id <> h.id) AS gecikir, h.islem_turu = 'cek' OR EXISTS"
        " (SELECT 1 FROM cari_hareketleri t JOIN taksitler ON taksitler.id = t.kaynak_id WHERE t.bag_id = h.bag_id) OR"
        " EXISTS (SELECT 1 FROM masraf_fisleri WHERE id = h.kaynak_id AND sablon_id > '') AS gec_girilir"
        " FROM banka_hareketleri h LEFT JOIN cariler c ON c.id = h.cari_id WHERE h.hesap_id = ? AND h.tarih >= ? AND "
        "h.silindi = 0 AND " +
            Sorgu::kurus("h.borc") + " - " + Sorgu::kurus("h.alacak") +
            " IN (SELECT value FROM json_each(?)) AND (h.tarih < ? OR gec_girilir)",
        {hesapId, ilk.addDays(-enCokGun).toString(Qt::ISODate), QString(u'[' + kuruslar.join(u',') + u']'),
         son.addDays(enCokGun + 1).toString(Qt::ISODate)},
        [&](const Satir &h) {
            if (aktarilanlar.contains(h.metin("id")))
                return;
            const Ondalik tutar = ond(h["borc"]) - ond(h["alacak"]);
            const QString tur = h.metin("islem_turu");
            sonuc.insert(kurus(tutar),
                         {.idler = {h.metin("id")},
                          .gun = gunu(h["tarih"]),
                          .valor = gunu(h["valor"]),
                          .gecikir = h.bayrak("gecikir"),
                          .gecGirilir = h.bayrak("gec_girilir"),
                          .cek = tur == "cek",
                          .kart = tur == "pos",
                          .ekstreden = h["bag_id"] == h["id"],
                          .kayit = kayitMetni(h["tarih"], cariAdi(h).isEmpty() ? h.metin("aciklama") : cariAdi(h)),
                          .cariId = h.metin("cari_id"),
                          .ad = adKelimeleri(sadeMetin(cariAdi(h)).split(u' ')),
                          .anahtar = ekstreAnahtari(h.metin("tarih").left(10), tutar, h.metin("aciklama"))});
        });
    return sonuc;
}

// What a bank writes as one sum: a day's card sales, with or without its commission, or a month's salaries; on Monday
// also those of the weekend together.
static void toplamlariEkle(VtDosyasi &d, const QString &hesapId, QDate ilk, QDate son, const QSet<qint64> &tutarlar,
                           Odemeler &odemeler)
{
    const QByteArray isGunu =
        "date(h.valor, CASE strftime('%w', h.valor) WHEN '6' THEN '+2 days' WHEN '0' THEN '+1 day'"
        " ELSE '+0 days' END)";
    for (const auto &[gun, kosul] :
         {std::pair<QByteArray, QByteArray>("date(h.valor)", "COUNT(*) > 1 OR h.islem_turu = 'pos'"),
          {isGunu, "COUNT(DISTINCT date(h.valor)) > 1"}})
        d.gez("SELECT " + gun + " AS gun, " + Sorgu::toplam(Sorgu::kurus("h.borc") + " - " + Sorgu::kurus("h.alacak")) +
                  " AS toplam, COUNT(*) AS sayi, GROUP_CONCAT(h.id) AS idler, p.komisyon_orani, h.islem_turu"
                  " FROM banka_hareketleri h LEFT JOIN banka_poslari p ON p.id = h.pos_id"
                  " WHERE h.hesap_id = ? AND h.valor >= ? AND h.valor < ?"
                  " AND h.silindi = 0 AND h.islem_turu IN ('pos', 'personel') GROUP BY gun, h.islem_turu, h.pos_id"
                  " HAVING " +
                  kosul,
              {hesapId, ilk.addDays(-enCokGun).toString(Qt::ISODate), son.addDays(enCokGun + 1).toString(Qt::ISODate)},
              [&](const Satir &t) {
                  const qint64 toplam = t["toplam"].toLongLong();
                  const qint64 net = toplam - kurus((Sorgu::tl(toplam) * ond(t["komisyon_orani"])).bol(100));
                  for (const qint64 tutar : tutarlar) // each sale's commission is rounded by itself
                      if (tutar == toplam || std::abs(net - tutar) <= t.sayi("sayi"))
                          odemeler.insert(
                              tutar, {.idler = t.metin("idler").split(u','),
                                      .gun = gunu(t["gun"]),
                                      .valor = gunu(t["gun"]),
                                      .gecikir = true,
                                      .kart = t.metin("islem_turu") == "pos",
                                      .toplam = tutar != toplam || t.sayi("sayi") > 1,
                                      .kayit = kayitMetni(t["gun"], u"%1 hareketin toplamı"_s.arg(t.sayi("sayi")))});
              });
}

// Two instalments, each collected by itself, come as one transfer.
static void birlikteOdenenleriEkle(VtDosyasi &d, const QString &hesapId, QDate ilk, QDate son,
                                   const QSet<qint64> &tutarlar, Odemeler &odemeler)
{
    d.gez("SELECT date(h.tarih) AS gun, " + Sorgu::toplam(Sorgu::kurus("h.borc") + " - " + Sorgu::kurus("h.alacak")) +
              " AS toplam, GROUP_CONCAT(h.id) AS idler, h.cari_id, c.unvan, c.ad, c.soyad FROM banka_hareketleri h"
              " JOIN cariler c ON c.id = h.cari_id WHERE h.hesap_id = ? AND h.tarih >= ? AND h.tarih < ?"
              " AND h.silindi = 0 AND h.islem_turu = 'dekont' AND h.bag_id <> h.id"
              " GROUP BY gun, h.cari_id HAVING COUNT(*) > 1",
          {hesapId, ilk.addDays(-enCokGun).toString(Qt::ISODate), son.addDays(enCokGun + 1).toString(Qt::ISODate)},
          [&](const Satir &t) {
              if (const qint64 toplam = t["toplam"].toLongLong(); tutarlar.contains(toplam))
                  odemeler.insert(toplam, {.idler = t.metin("idler").split(u','),
                                           .gun = gunu(t["gun"]),
                                           .valor = gunu(t["gun"]),
                                           .gecikir = true,
                                           .kayit = kayitMetni(t["gun"], cariAdi(t)),
                                           .cariId = t.metin("cari_id"),
                                           .ad = adKelimeleri(sadeMetin(cariAdi(t)).split(u' '))});
          });
}

namespace {
struct Okunan {
    qint64 tutar;
    QString anahtar;
    QStringList kelimeler;
    bool cek;    // it is about a cheque
    bool havale; // it came from somebody's account, and so from no card
};
struct Bekleyen { // posts its money from a screen of its own
    Mevcut tur;
    qint64 tutar;
    QString ad;
    QString ay = {}; // which an expense waits for
};
} // namespace

static QList<Bekleyen> bekleyenler(VtDosyasi &d, const Satir &hesap)
{
    QList<Bekleyen> sonuc;
    for (const Satir &c : d.oku("SELECT tur, tutar, evrak_no FROM cek_senetler WHERE sirket_id = ? AND silindi = 0"
                                " AND durum IN ('portfoy', 'takasta', 'cariye_verildi')",
                                {hesap["sirket_id"]}))
        sonuc.append(
            {Mevcut::cek, (cekMusteri(c.metin("tur")) ? 1 : -1) * kurus(ond(c["tutar"])), c.metin("evrak_no")});
    const QDate bugun = QDate::currentDate();
    const QDate aySonu(bugun.year(), bugun.month(), 28); // the bank may have taken it before its day
    for (const Satir &s : d.oku("SELECT * FROM masraf_sablonlari WHERE silindi = 0 AND odeme_turu = 'banka'"
                                " AND banka_hesap_id = ?",
                                {hesap["id"]}))
        if (const QString ay = bekleyenDonem(s, aySonu); !ay.isEmpty())
            for (const QString &biri : QSet{ay, donem(aySonu)}) // this month's follows that of the last one
                sonuc.append({Mevcut::masraf, -kurus(ond(s["tutar"])), s.metin("ad"), biri});
    return sonuc;
}

// The file was read for the wrong account before. Fees are the same at two banks, but not most of a file.
static void baskaHesaptakiler(VtDosyasi &d, const Satir &hesap, const QList<BankaEkstresiSatiri> &satirlar,
                              QList<Eslesme> &sonuc)
{
    for (const Satir &h : d.oku("SELECT * FROM banka_hesaplari WHERE id <> ? AND sirket_id = ? AND doviz_kod = 'TRY'"
                                " AND silindi = 0",
                                {hesap["id"], hesap["sirket_id"]})) {
        QMap<qsizetype, bool> oradakiler; // whether a customer had it
        for (qsizetype i = 0; i < satirlar.size(); ++i)
            if (const SatirKimligi kimlik(d, h, satirlar[i]); sonuc[i].mevcut == Mevcut::yok && kimlik.aktarilmis)
                oradakiler.insert(i, d.satirOku(cariHareketleri, kimlik.cari).has_value());
        for (const auto &[i, carinin] : oradakiler.asKeyValueRange())
            if (carinin || oradakiler.size() * 2 > satirlar.size())
                sonuc[i] = {Mevcut::olabilir, hesapAdi(h)};
    }
}

static QList<Eslesme> mevcutlariBul(VtDosyasi &d, const QString &hesapId, const QList<BankaEkstresiSatiri> &satirlar)
{
    static const QRegularExpression cekSozu("\\b(cek|ceki|senet|senedi|takas)\\b");
    static const QRegularExpression havaleSozu("\\b(eft|fast|havale)\\b");
    const Satir hesap = d.satirOku("banka_hesaplari", hesapId).value_or(Satir());
    const auto [ilk, son] = std::ranges::minmax(satirlar | std::views::transform(&BankaEkstresiSatiri::tarih));
    QList<Eslesme> sonuc;
    QList<Okunan> okunanlar;
    QSet<qint64> tutarlar;
    QSet<QString> aktarilanlar;
    for (const BankaEkstresiSatiri &s : satirlar) {
        const SatirKimligi kimlik(d, hesap, s);
        sonuc.append({kimlik.aktarilmis ? Mevcut::var : Mevcut::yok}); // also when its text was corrected since
        const QString metin = sadeMetin(s.aciklama);
        okunanlar.append({kurus(s.tutar), s.anahtar(), metin.split(u' '), cekSozu.match(metin).hasMatch(),
                          havaleSozu.match(metin).hasMatch()});
        tutarlar << kurus(s.tutar);
        if (kimlik.aktarilmis)
            aktarilanlar << kimlik.banka;
    }
    baskaHesaptakiler(d, hesap, satirlar, sonuc);
    Odemeler odemeler = tekOdemeler(d, hesapId, ilk, son, tutarlar, aktarilanlar);
    toplamlariEkle(d, hesapId, ilk, son, tutarlar, odemeler);
    birlikteOdenenleriEkle(d, hesapId, ilk, son, tutarlar, odemeler);

    // A payment is one line, and rather that of its day: the like of every week are others. Also a card sale, which
    // stands here by itself, in sums, and without its commission.
    QSet<QString> bulunanlar;
    const auto esle = [&](Mevcut bulunan, int gunler, const auto &uyar) {
        for (int uzak = 0; uzak <= gunler; ++uzak)
            for (qsizetype i = 0; i < satirlar.size(); ++i) {
                if (sonuc[i].mevcut != Mevcut::yok)
                    continue;
                const auto [bas, bitis] = odemeler.equal_range(okunanlar[i].tutar);
                const auto o = std::find_if(bas, bitis, [&](const Odeme &o) {
                    return o.uzak(satirlar[i].tarih) == uzak && (!uzak || o.gecikir) &&
                           !(o.kart && okunanlar[i].havale) && uyar(satirlar[i].cariId, okunanlar[i], o) &&
                           std::ranges::none_of(o.idler, [&](const QString &id) { return bulunanlar.contains(id); });
                });
                if (o == bitis)
                    continue;
                bulunanlar.unite({o->idler.begin(), o->idler.end()});
                sonuc[i] = {bulunan, o->kayit};
                odemeler.erase(o);
            }
    };
    constexpr int haftaSonu = 3;
    esle(Mevcut::var, 0, [](const QString &, const Okunan &s, const Odeme &o) { return s.anahtar == o.anahtar; });
    // Whoever is named has his own payment before a line that names nobody takes it, and a name that isn't quite that
    // of the books comes before any other words.
    esle(Mevcut::olabilir, enCokGun, [](const QString &cariId, const Okunan &s, const Odeme &o) {
        return s.cek ? o.cek : !cariId.isEmpty() && cariId == o.cariId && !o.cek && !o.kart;
    });
    esle(Mevcut::olabilir, enCokGun, [](const QString &cariId, const Okunan &s, const Odeme &o) {
        const auto gecer = [&](const QString &kelime) { return s.kelimeler.contains(kelime); };
        return cariId.isEmpty() && !s.cek && !o.cek && !o.kart && !o.ad.isEmpty() && gecer(o.ad.first()) &&
               std::ranges::count_if(o.ad, gecer) >= std::min<qsizetype>(2, o.ad.size());
    });
    // A sum is seldom anything else. A card sale that is in one may be as large as somebody's transfer.
    esle(Mevcut::olabilir, haftaSonu,
         [](const QString &cariId, const Okunan &s, const Odeme &o) { return cariId.isEmpty() && !s.cek && o.toplam; });
    esle(Mevcut::olabilir, enCokGun, [](const QString &cariId, const Okunan &s, const Odeme &o) {
        return cariId.isEmpty() && s.cek == o.cek && o.cariId.isEmpty();
    });
    // The same money in other words. What the bank has from a card is nobody's transfer, nor is what another line has
    // brought to somebody's account.
    esle(Mevcut::olabilir, 0, [](const QString &cariId, const Okunan &, const Odeme &o) {
        if (cariId.isEmpty())
            return !o.ekstreden;
        return !o.kart && !o.toplam && (o.cariId.isEmpty() || o.cariId == cariId);
    });
    // It may stand on the wrong customer, who is named then. Where several have that sum, each has paid his own.
    esle(Mevcut::yok, 0, [&](const QString &cariId, const Okunan &s, const Odeme &o) {
        return !cariId.isEmpty() && !o.cariId.isEmpty() && !o.kart && !o.ekstreden &&
               std::ranges::count(okunanlar, s.tutar, &Okunan::tutar) == 1 && odemeler.count(s.tutar) == 1;
    });

    QList<Bekleyen> kalanlar = bekleyenler(d, hesap);
    for (const bool adli : {false, true}) // who is named may have got as much for something else
        for (qsizetype i = 0; i < satirlar.size(); ++i) {
            if (sonuc[i].mevcut != Mevcut::yok || satirlar[i].cariId.isEmpty() == adli)
                continue;
            const auto b = std::ranges::find_if(kalanlar, [&](const Bekleyen &b) {
                return b.tutar == okunanlar[i].tutar &&
                       (b.tur == Mevcut::cek ? okunanlar[i].cek : satirlar[i].tarih.toString("yyyy-MM") == b.ay);
            });
            if (b == kalanlar.end())
                continue;
            sonuc[i] = {b->tur, b->ad};
            kalanlar.erase(b);
        }
    return sonuc;
}

Gorev<QList<Eslesme>> EkstreServisi::mevcutlar(QString hesapId, QList<BankaEkstresiSatiri> satirlar)
{
    if (satirlar.isEmpty())
        co_return {};
    co_return co_await veritabani.okumaIsi([=](VtDosyasi &d) { return mevcutlariBul(d, hesapId, satirlar); });
}

Gorev<QDate> EkstreServisi::acilisGunu(QString hesapId)
{
    const Satirlar gun = co_await veritabani.oku(
        "SELECT MAX(tarih) FROM banka_hareketleri WHERE hesap_id = ? AND islem_turu = 'acilis' AND silindi = 0",
        {hesapId});
    co_return Bicim::tarihCoz(gun[0][0]).date();
}

// ---------------------------------------------------------------- posting
Gorev<> EkstreServisi::numaralariAl(int cariler, int digerleri)
{
    if (cariler)
        co_await numara.hazirla("cari_evrak", cariler);
    if (digerleri)
        co_await numara.hazirla("banka", digerleri);
}

Gorev<bool> EkstreServisi::kaydet(QString hesapId, BankaEkstresiSatiri satir, EkstreIslem islem, QString cariId,
                                  std::optional<int> oturumNo)
{
    if (islem == EkstreIslem::atla)
        co_return true;
    const bool cari = islem == EkstreIslem::cari;
    if (cari && cariId.isEmpty())
        throw KuralHatasi(u"Satır %1: cari seçilmedi."_s.arg(satir.no));
    const Ondalik tutar = satir.tutar.mutlak();
    const QString evrakNo = satir.referans.right(20);
    const QString tur =
        cari ? (satir.giris() ? "tahsilat" : "tediye") : (satir.giris() ? "banka girişi" : "banka çıkışı");

    co_return co_await yazici.islem(
        u"Ekstreden %1: %2 TL"_s.arg(tur, tutar.m(2)),
        [=, this](IslemKurucu &k) -> Gorev<bool> {
            const Satir hesap = co_await k.canli("banka_hesaplari", hesapId, "Banka hesabı bulunamadı.");
            const SatirKimligi kimlik =
                co_await k.veritabani.isle([=](VtDosyasi &d) { return SatirKimligi(d, hesap, satir); });
            if (kimlik.aktarilmis)
                co_return false;
            for (const QString &tablo : {hareketler, cariHareketleri})
                co_await silinmisOlmali(k, tablo, hesap, ayrim(satir));
            if (cari) {
                co_await cariler.islemKaydet({.tahsilat = satir.giris(),
                                              .cariId = cariId,
                                              .yer = {"dekont", hesapId},
                                              .tarih = satir.tarih,
                                              .evrakNo = evrakNo,
                                              .aciklama = satir.kayitAciklama(),
                                              .tutar = tutar},
                                             {}, {}, {.cari = kimlik.cari, .banka = kimlik.banka, .bag = kimlik.banka});
            } else {
                static const QMap<EkstreIslem, QString> turler{{EkstreIslem::masraf, "masraf"},
                                                               {EkstreIslem::faiz, "faiz"}};
                co_await banka.hareket({.hesapId = hesapId,
                                        .giris = satir.giris(),
                                        .tur = turler.value(islem, "diger"),
                                        .tarih = satir.tarih,
                                        .tutar = tutar,
                                        .evrakNo = evrakNo,
                                        .aciklama = satir.kayitAciklama(),
                                        .id = kimlik.banka});
            }
            co_return true;
        },
        oturumNo);
}
