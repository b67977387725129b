#include "ekstre_servisi.h"

#include "cekirdek/senkron/birlikte_yaz.h"
#include "cekirdek/senkron/turev_kimlik.h"
#include "moduller/cek_senet/cek_turleri.h"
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
    return masraf && satir.tutar.mutlak() < Ondalik(1000) ? EkstreIslem::masraf : EkstreIslem::cari;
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
struct Odeme {
    QDate gun;
    Ondalik tutar;
    Ondalik net; // after the commission that some banks keep
    Ondalik pay; // each sale's is rounded by itself
    bool cek;
    QString cariId;
};
} // namespace

// Entered by hand for an account, so that only its own line is the same money; the rows of a statement have their id as
// `bag_id`.
static const QByteArray elleHavale = "(h.islem_turu = 'dekont' AND h.cari_id > '' AND h.bag_id <> h.id)";

// What a bank may write in another way than the ledger: a day's card sales or a month's salaries as one sum, and what
// was paid on a holiday some days later. Of single ones only those of the amounts.
static QList<Odeme> odemeler(VtDosyasi &d, const QString &hesapId, QDate ilk, QDate son, const QString &tutarlar)
{
    const QByteArray tutar = Sorgu::kurus("h.borc") + " - " + Sorgu::kurus("h.alacak");
    const QByteArray kaynak = " FROM banka_hareketleri h LEFT JOIN banka_poslari p ON p.id = h.pos_id"
                              " WHERE h.hesap_id = ?1 AND h.valor >= ?2 AND h.valor < ?3 AND h.silindi = 0 AND ";
    QList<Odeme> sonuc;
    d.gez("SELECT h.valor, " + Sorgu::toplam(tutar) + ", COUNT(*), p.komisyon_orani, 0, NULL" + kaynak +
              "h.islem_turu IN ('pos', 'personel') GROUP BY h.valor, h.islem_turu, h.pos_id"
              " HAVING h.islem_turu = 'pos' OR COUNT(*) > 1 UNION ALL SELECT h.valor, " +
              tutar + ", 0, 0, h.islem_turu = 'cek', h.cari_id" + kaynak + tutar +
              " IN (SELECT value FROM json_each(?4)) AND (h.islem_turu IN ('cek', 'personel', 'transfer') OR"
              " h.kaynak_tur = 'masraf' OR " +
              elleHavale + ")",
          {hesapId, ilk.toString(Qt::ISODate), son.toString(Qt::ISODate), tutarlar}, [&](const Satir &s) {
              const Ondalik toplam = Sorgu::tl(s[1]);
              sonuc.append({QDate::fromString(s[0].toString().left(10), Qt::ISODate), toplam,
                            toplam - (toplam * ond(s[3])).bol(100), Sorgu::tl(s[2]), s[4].toBool(), s[5].toString()});
          });
    return sonuc;
}

static void baskaTurluYazilanlariBul(VtDosyasi &d, const Satir &hesap, const QList<BankaEkstresiSatiri> &satirlar,
                                     QDate ilk, QDate son, const QString &tutarlar, QList<Mevcut> &sonuc)
{
    constexpr int enCokGun = 6; // last week's is another one
    static const QRegularExpression cekSozu("\\b(cek|ceki|senet|senedi|takas)\\b");
    QList<Odeme> bilinenler =
        odemeler(d, hesap.metin("id"), ilk.addDays(-enCokGun), son.addDays(enCokGun + 1), tutarlar);
    QList<Ondalik> acikCekler;
    for (const Satir &c : d.oku("SELECT tur, tutar FROM cek_senetler WHERE sirket_id = ? AND silindi = 0"
                                " AND durum IN ('portfoy', 'takasta', 'cariye_verildi')",
                                {hesap["sirket_id"]}))
        acikCekler << (cekMusteri(c.metin("tur")) ? ond(c["tutar"]) : -ond(c["tutar"]));

    QList<std::pair<qsizetype, bool>> kalanlar; // lines, and whether they are about a cheque
    for (qsizetype i = 0; i < satirlar.size(); ++i) {
        const bool cek = cekSozu.match(sadeMetin(satirlar[i].aciklama)).hasMatch();
        if (cek && sonuc[i] == Mevcut::yok && acikCekler.removeOne(satirlar[i].tutar))
            sonuc[i] = Mevcut::cek;
        else
            kalanlar.append({i, cek});
    }
    // A payment is one line, and rather that of its day: the like of every week are others.
    for (int uzak = 0; uzak <= enCokGun; ++uzak)
        kalanlar.removeIf([&](const auto &kalan) {
            const auto [i, cek] = kalan;
            const BankaEkstresiSatiri &s = satirlar[i];
            const bool yeni = sonuc[i] == Mevcut::yok;
            const auto o = std::ranges::find_if(bilinenler, [&, cek = cek](const Odeme &o) {
                return o.cek == cek && (cek || s.cariId.isEmpty() || s.cariId == o.cariId) &&
                       std::abs(o.gun.daysTo(s.tarih)) == uzak &&
                       (o.tutar == s.tutar || (o.net - s.tutar).mutlak() <= o.pay);
            });
            if (o == bilinenler.end())
                return !yeni;
            bilinenler.erase(o);
            if (yeni)
                sonuc[i] = Mevcut::olabilir;
            return true;
        });
}

static QList<Mevcut> mevcutlariBul(VtDosyasi &d, const QString &hesapId, const QList<BankaEkstresiSatiri> &satirlar)
{
    const Satir hesap = d.satirOku("banka_hesaplari", hesapId).value_or(Satir());
    const auto [ilk, son] = std::ranges::minmax(satirlar | std::views::transform(&BankaEkstresiSatiri::tarih));
    QList<Mevcut> sonuc;
    QSet<QString> bulunanlar;
    for (const BankaEkstresiSatiri &s : satirlar) {
        const SatirKimligi kimlik(d, hesap, s);
        sonuc << (kimlik.aktarilmis ? Mevcut::var : Mevcut::yok); // also when its text was corrected since
        if (kimlik.aktarilmis)
            bulunanlar << kimlik.banka;
    }
    QStringList kuruslar; // an account may have thousands of movements a day: only these are read
    for (const BankaEkstresiSatiri &s : satirlar)
        kuruslar << (s.tutar * Ondalik(100)).m(0);
    const QString tutarlar = u'[' + kuruslar.join(u',') + u']';
    QMultiHash<QString, QString> digerleri; // the kinds of what was entered by hand, or by other modules
    for (const Satir &h :
         d.oku("SELECT h.id, h.tarih, h.borc, h.alacak, h.aciklama, IIF(" + elleHavale +
                   ", 'havale', h.islem_turu) AS tur FROM banka_hareketleri h"
                   " WHERE h.hesap_id = ? AND h.tarih >= ? AND h.tarih < ? AND h.silindi = 0 AND " +
                   Sorgu::kurus("h.borc") + " - " + Sorgu::kurus("h.alacak") + " IN (SELECT value FROM json_each(?))",
               {hesapId, ilk.toString(Qt::ISODate), son.addDays(1).toString(Qt::ISODate), tutarlar}))
        if (!bulunanlar.contains(h.metin("id")))
            digerleri.insert(
                ekstreAnahtari(h.metin("tarih").left(10), ond(h["borc"]) - ond(h["alacak"]), h.metin("aciklama")),
                h.metin("tur"));
    for (qsizetype i = 0; i < satirlar.size(); ++i)
        if (const auto ayni = digerleri.constFind(satirlar[i].anahtar());
            sonuc[i] == Mevcut::yok && ayni != digerleri.constEnd()) {
            digerleri.erase(ayni);
            sonuc[i] = Mevcut::var;
        }
    const auto gunVeTutar = [](const QString &anahtar) { return anahtar.section(u'|', 0, 1); };
    QHash<QString, int> kalanlar;
    QSet<QString> kartsizlar; // what the bank has from a card is no transfer of as much
    for (const auto &[anahtar, tur] : std::as_const(digerleri).asKeyValueRange()) {
        kalanlar[gunVeTutar(anahtar)] += tur != "havale";
        if (tur != "havale" && tur != "pos")
            kartsizlar << gunVeTutar(anahtar);
    }
    QHash<QString, int> ayniSatirlar; // of three like fees of which one was entered, two are new
    for (qsizetype i = 0; i < satirlar.size(); ++i) {
        const QString anahtar = satirlar[i].anahtar();
        const QString gunTutar = gunVeTutar(anahtar);
        if (sonuc[i] == Mevcut::yok && ++ayniSatirlar[anahtar] <= kalanlar.value(gunTutar) &&
            (satirlar[i].cariId.isEmpty() || kartsizlar.contains(gunTutar)))
            sonuc[i] = Mevcut::olabilir;
    }
    baskaTurluYazilanlariBul(d, hesap, satirlar, ilk, son, tutarlar, sonuc);
    return sonuc;
}

Gorev<QList<Mevcut>> EkstreServisi::mevcutlar(QString hesapId, QList<BankaEkstresiSatiri> satirlar)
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
