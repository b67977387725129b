/*
 * Shows the trade documents of a group in a searchable table, either those of one kind or, when
 * the kind is empty, a report over the whole group. The constructor builds filters, table and
 * buttons; from then on a change of a filter or of the company leads to suz(), which builds the
 * conditions anew and hands them to the table. The table answers with a signal once it has listed,
 * and the currency column and the totals per kind follow from that. Actions on a row are guarded
 * by functions that return the reason for a refusal, or a null string.
 */
#include "fatura_listesi_ekrani.h"

#include "belge_islemleri.h"
#include "belge_sutunlari.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/ebelge/ebelge.h"
#include "moduller/ebelge/ekran/ebelge_gonder.h"
#include "moduller/ebelge/ekran/ebelge_iptal.h"
#include "moduller/fatura/belge_durumu.h"
#include "moduller/fatura/fatura_excel.h"
#include "moduller/fatura/fatura_servisi.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"

// A list of one kind gets this filter too, preset to that kind and hidden, so that suz() can read
// the kind from the filter in both cases.
static FiltreSecimi<> *turSuzgeci(BelgeGrubu grup, const QString &tur)
{
    Secenekler<QString> turler{{"", "Tüm türler"}};
    for (const QString &t : grup.turler())
        turler.append({t, faturaTurAdi(t)});
    auto *secim = new FiltreSecimi<>(turler, 170, tur);
    if (!tur.isEmpty()) // the list shows nothing else
        secim->hide();
    return secim;
}

// ornekTur stands in wherever a single kind is needed, such as for the colour, the conversions and
// the status field. In a report it is the first kind of the group, so a group must have at least
// one.
FaturaListesiEkrani::FaturaListesiEkrani(const EkranBaglami &baglam, BelgeGrubu grup, const QString &tur,
                                         const QString &baslik)
    : Ekran(baglam)
    , grup(grup)
    , tur(tur)
    , ornekTur(tur.isEmpty() ? grup.turler().first() : tur)
    , baslik(baslik)
{
    auto *ara = new AramaKutusu("Belge no, cari, açıklama…", 280);
    turSecimi = turSuzgeci(grup, tur);
    doviz = new FiltreSecimi<>({{"", "TL + döviz"}, {"tl", "Sadece TL"}, {"doviz", "Sadece dövizli"}}, 140);
    gorunum = new FiltreSecimi<>(
        {{"aktif", "Aktif belgeler"}, {"arsiv", "Arşivlenenler"}, {"iptal", "İptal edilenler"}, {"tumu", "Tümü"}}, 160,
        "aktif");
    ilk = tarihSuzgeci("Başlangıç");
    son = tarihSuzgeci("Bitiş");

    QList<Sutun<Satir>> sutunlar = belgeSutunlari(grup, tur);
    // Gives the position of a column by its title, or the number of columns if there is none. It
    // looks at the list by reference and so sees the move below.
    const auto yeri = [&sutunlar](const char *baslik) {
        return int(std::ranges::find(sutunlar, baslik, &Sutun<Satir>::baslik) - sutunlar.begin());
    };
    // This has to come before any position is remembered, because it shifts the columns that stood
    // before "Cari": with "Cari" at 3, a column at 1 ends up at 2.
    if (kabuk == KabukTuru::Mobil)
        sutunlar.move(yeri("Cari"), 0); // heads the card
    // Without a "Tür" column this is one past the end; suz() uses it only in a report.
    turYeri = yeri("Tür");
    const BelgeSorgusu sorgu(grup, tur);
    tablo = new UzunTablo(kabuk, veritabaniSaglayici(kap),
                          {.tablo = "belgeler b",
                           .baglar = "LEFT JOIN cariler c ON c.id = b.cari_id",
                           .alanlar = sorgu.alanlar,
                           .sira = {"b.tarih", "b.belge_no"},
                           .aranan = "b.belge_no, b.cari_unvan, b.aciklama",
                           .arananKartlar = {{"b.cari_id", "cariler", "kod"}},
                           .toplamlar = sorgu.toplamlar,
                           .izlenen = sorgu.izlenen,
                           .bos = {.baslik = "Belge yok", .ikon = "fatura"},
                           .bosEylem = [this] { return ilkBelgeDugmesi(); }},
                          sutunlar, 1040);
    tablo->birimVer("belge");
    tablo->aktarimVer(kap, baslik);
    tablo->aramaKutusuVer(ara);
    if (const int dovizYeri = yeri("Döviz"); dovizYeri < sutunlar.size()) {
        // It takes no room as long as all documents shown are in lira.
        tablo->sutunGoster(dovizYeri, false);
        connect(tablo, &UzunTablo::listelendi, this, [this, dovizYeri] {
            // While there are no totals yet the column stays as it is, instead of being hidden and
            // shown again with each listing.
            if (!tablo->toplamlar().bos())
                tablo->sutunGoster(dovizYeri, tablo->toplamlar().bayrak("dovizli"));
        });
    }

    // The table and the filters must exist by now: eylemler() and turToplamlari() both attach
    // themselves to the table.
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = baslik,
                          .altBaslik = grup.baslik() + " › " + baslik,
                          .ikon = tur.isEmpty() ? "raporlar" : belgeIkonu(tur),
                          .renk = belgeRengi(ornekTur)},
                         eylemler()),
        new AracSatiri(kabuk, {ara, turSecimi, doviz, gorunum, ilk, son}),
        turToplamlari(),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    for (SecimTemeli *suzgec : {turSecimi, doviz, gorunum})
        connect(suzgec, &SecimTemeli::degisti, this, &FaturaListesiEkrani::suz);
    // A row selected in one view may not belong to the next, so the selection is dropped and no
    // action can act on a document out of sight.
    connect(gorunum, &SecimTemeli::degisti, tablo, [this] { tablo->satirSec(-1); });
    for (AlanCercevesi *alan : {ilk, son})
        connect(alan, &AlanCercevesi::degisti, this, &FaturaListesiEkrani::suz);
    // The company is bound as a value in the conditions, so a change of it needs a new query.
    sirketSaglayici(kap).izle(this, [this](const QString &) { suz(); });
}

// How much each kind comes to, of the documents shown.
QWidget *FaturaListesiEkrani::turToplamlari()
{
    auto *yer = new QWidget;
    // A single kind needs no breakdown; the hidden, empty widget merely fills its place in the
    // layout.
    if (!tur.isEmpty()) {
        yer->hide();
        return yer;
    }
    QList<std::pair<QString, Rozet *>> rozetler;
    auto *akis = new Akis({}, 8, 6);
    for (const QString &t : grup.turler()) {
        rozetler.append({t, new Rozet(faturaTurAdi(t), RozetTuru::bilgi)});
        akis->ekle(rozetler.last().second);
    }
    yer->setLayout(pay(akis, kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 10));
    // The connection belongs to the row of badges and ends with it, so the captured badge pointers
    // are not used after that.
    connect(tablo, &UzunTablo::listelendi, yer, [this, rozetler] {
        const Satir &toplamlar = tablo->toplamlar();
        for (const auto &[t, rozet] : rozetler) {
            // The totals carry one sum under the name of each kind. Until they arrive the badge
            // shows "…", so that nobody takes a missing sum for zero.
            const QString tutar = toplamlar.bos() ? "…" : Bicim::tutar(Sorgu::tl(toplamlar[t])) + " ₺";
            rozet->ver(faturaTurAdi(t) + ": " + tutar, RozetTuru::bilgi);
        }
    });
    return yer;
}

QWidget *FaturaListesiEkrani::ilkBelgeDugmesi()
{
    // A report has no single kind to create, so an empty one offers no button, just as when the
    // user may not create this kind.
    if (tur.isEmpty() || !yetkiVar(kap, faturaYetkileri(tur).olustur))
        return nullptr;
    auto *yeni = new AracDugmesi("Yeni " + faturaTurAdi(tur), "arti", DugmeTuru::birincil);
    connect(yeni, &QAbstractButton::clicked, this, [this] { yeniFatura(this, tur); });
    return yeni;
}

// ---------------------------------------------------------------- actions
// In a report the rows are of both directions, and each becomes a document of its own.
static QString kendiHedefi(const Satir &belge, const QString &hedef)
{
    // The button was made for the target of ornekTur; this looks among the row's own targets for
    // the first in the same group. If the button stands for satis_faturasi and the row's targets
    // include alis_faturasi, the row becomes an alis_faturasi. Without such a target the button's
    // own is kept.
    const QStringList hedefler = donusumHedefleri(belge.metin("tur"));
    const auto kendi = std::ranges::find_if(
        hedefler, [&](const QString &h) { return BelgeGrubu::turden(h) == BelgeGrubu::turden(hedef); });
    return kendi == hedefler.end() ? hedef : *kendi;
}

static QString kullanimDisi(const Satir &belge)
{
    // Cancelled is tested first, so a document that is both cancelled and archived is reported as
    // cancelled. The null string means it is in use, and the callers test for exactly that.
    if (belge.bayrak("iptal"))
        return "Bu belge iptal edildi.";
    return belge.bayrak("arsiv") ? "Bu belge arşivde." : QString();
}

static QString iptalEngeli(const Satir &belge)
{
    const QString durum = belge.metin("ebelge_durum");
    if (const QString neden = kullanimDisi(belge); !neden.isNull())
        return neden;
    // Only these two states can be cancelled; a document with an empty state gets the message.
    return durum == "gonderildi" || durum == "basarili" ? QString() : "Bu belgenin iptal edilebilir e-belgesi yok.";
}

static QString gonderimEngeli(const Satir &belge)
{
    if (const QString neden = kullanimDisi(belge); !neden.isNull())
        return neden;
    if (!ebelgeGonderilebilir(belge.metin("ebelge_durum")))
        return "Bu belgenin e-belgesi gönderildi.";
    // A senkron_sira of 0 holds the sending back; any other value lets it through.
    return belge.sayi("senkron_sira") ? QString() : "Bu belge henüz sunucuya ulaşmadı.";
}

QList<Oge> FaturaListesiEkrani::eylemler()
{
    // In a report the kind is empty, so "Yeni" is left out and the conversions and the status
    // action go by ornekTur.
    const bool rapor = tur.isEmpty();
    QList<Eylem<Satir>> hepsi{
        {.ad = "Yeni",
         .ikon = "arti",
         .tur = DugmeTuru::birincil,
         .tus = "F2",
         .yetki = gizleyen(faturaYetkileri(tur).olustur, faturaTurAdi(tur) + " oluşturma yetkiniz yok."),
         .yap = [this] { yeniFatura(this, tur); },
         .yok = rapor},
        {.ad = "Aç",
         .ikon = "duzenle",
         .tus = "Enter",
         .kayitla = [this](const Satir &belge) { faturaAc(this, belge); }},
    };
    // The target is captured by value for each button, and the row's own kind is considered only
    // when the button is pressed.
    for (const QString &hedef : donusumHedefleri(ornekTur))
        hepsi << Eylem<Satir>{
            .ad = donusumAdi(hedef),
            .ikon = "fatura",
            .kayitla = [this, hedef](const Satir &b) { belgeDonustur(this, kap, b, kendiHedefi(b, hedef)); },
            .engel = donusumEngeli};

    // The action that takes a document out of the archive keeps a reference to this service, which
    // therefore has to outlive the screen.
    FaturaServisi &servis = faturaServisiSaglayici(kap);
    const bool ebelgeli = ebelgeTuruAcik(kap, tur);
    hepsi << Eylem<Satir>{.ad = "Durum",
                          .ikon = "yenile",
                          .kayitla = [this](const Satir &belge) { (void)belgeDurumuDegistir(this, kap, belge); },
                          .yok = durumAlani(ornekTur).isEmpty()}
          << Eylem<Satir>{.ad = "Sil",
                          .ikon = "sil",
                          .tur = DugmeTuru::tehlikeli,
                          .tus = "Del",
                          .kayitla = [this](const Satir &b) { (void)belgeSil(this, kap, b.metin("id")); },
                          .engel =
                              [](const Satir &b) { // what was sent is offered to be archived instead
                                  // An invoiced document is refused only if nothing else forbids
                                  // deleting it. If silinemezNedeni() gives a reason, the result
                                  // here is null and belgeSil() goes on to deal with it.
                                  return b.bayrak("faturalandi") && silinemezNedeni(b).isNull()
                                             ? "Faturalanmış belge silinemez; önce faturayı silin."
                                             : QString();
                              }}
          << Eylem<Satir>{.ad = "Arşivden Çıkar",
                          .ikon = "yenile",
                          .kayitla = yazarak<Satir>(
                              this, [&servis](const Satir &b) { return servis.arsivle(b.metin("id"), false); },
                              "Arşivden çıkarıldı."),
                          .gorunur =
                              [this] {
                                  // Offered only in the archive view and for a selected row that
                                  // is itself archived; the selection may be empty, so it is
                                  // tested before it is read.
                                  const auto belge = tablo->secili();
                                  return gorunum->deger() == "arsiv" && belge && belge->bayrak("arsiv");
                              }}
          << Eylem<Satir>{.ad = "e-Arşiv İptal",
                          .ikon = "sil",
                          .kayitla = [this](const Satir &b) { (void)iptalEt(b); },
                          .engel = iptalEngeli,
                          .yok = !ebelgeli || ebelgeYetkileri(tur).iptal.isEmpty()}
          << Eylem<Satir>{.ad = "E-Belge Gönder",
                          .ikon = "e_donusum",
                          .kayitla =
                              [this](const Satir &b) {
                                  (void)ebelgeGonderTur(this, kap, b.metin("id"), b.metin("belge_no"), tur);
                              },
                          .engel = gonderimEngeli,
                          .yok = !ebelgeli};
    return eylemDugmeleri(this, tablo, hepsi);
}

Gorev<> FaturaListesiEkrani::iptalEt(Satir belge) // however often it is pressed until that is done
{
    // The first call finds false and leaves true behind; a second one during the wait finds true
    // and returns at once. The row is taken by value, so it survives the suspension.
    if (std::exchange(iptalEdiliyor, true))
        co_return;
    co_await faturayiIptalEt(this, kap, belge);
    iptalEdiliyor = false;
}

void FaturaListesiEkrani::suz()
{
    const QString secilenTur = turSecimi->deger();
    UzunSuzgec suzgec;
    // The scope holds what belongs to this screen at all, and the visible part below what the user
    // narrows it to. In SQLite the unary plus keeps a term from being used for an index, so the
    // company does not decide the query plan.
    suzgec.kapsam.ekle("b.silindi = 0").ekle("+b.sirket_id = ?", {sirketSaglayici(kap).deger()});
    const bool seyrek = gorunum->deger() == "arsiv" || gorunum->deger() == "iptal";
    // With one kind chosen the term stays open to an index. For several, the plus is put in front
    // unless the view is archived or cancelled. The kinds travel as one JSON value, so the text
    // has one placeholder however many there are.
    if (!secilenTur.isEmpty())
        suzgec.kapsam.ekle("b.tur = ?", {secilenTur});
    else // the index of the dates gives the newest of many at once, but that of the kinds finds the few
        suzgec.kapsam.ekle(QByteArray(seyrek ? "" : "+") + "b.tur IN (SELECT value FROM json_each(?))",
                           {Sorgu::idListesi(grup.turler())});
    Kosullar &gorunen = suzgec.gorunen;
    // "tumu" matches no branch and adds no condition.
    if (gorunum->deger() == "aktif")
        gorunen.ekle("b.arsiv = 0 AND b.iptal = 0");
    else if (gorunum->deger() == "arsiv")
        gorunen.ekle("b.arsiv = 1");
    else if (gorunum->deger() == "iptal")
        gorunen.ekle("b.iptal = 1");
    // A missing currency code counts as lira: COALESCE turns NULL into the empty text, while the
    // comparison for foreign currency is not true for NULL. Each document thus falls under exactly
    // one of the two.
    if (!doviz->deger().isEmpty())
        gorunen.ekle(doviz->deger() == "tl" ? "COALESCE(b.doviz_kod, '') = ''" : "b.doviz_kod <> ''");
    if (ilk->deger().isValid())
        gorunen.ekle("b.tarih >= ?", {Bicim::sunucuTarih(ilk->deger())});
    // The end date is inclusive: 31 January becomes "before 1 February", so a document with a time
    // of day on the 31st is still found. An invalid date sets no limit.
    if (son->deger().isValid())
        gorunen.ekle("b.tarih < ?", {Bicim::sunucuTarih(son->deger().addDays(1))});

    // Once a report is narrowed to one kind, this column would say the same in each row.
    if (tur.isEmpty())
        tablo->sutunGoster(turYeri, secilenTur.isEmpty());
    // The export is set anew each time because it carries the chosen kind by value; where it does
    // not apply, the empty one clears what an earlier filter had set.
    if (grup == BelgeGrubu::fatura && !mustahsilTuru(secilenTur))
        tablo->excelVer([this, secilenTur](std::vector<qint64> belgeler) {
            return faturaExcelVerisi(veritabaniSaglayici(kap), std::move(belgeler), baslik, secilenTur);
        });
    else
        tablo->excelVer({});
    tablo->suz(suzgec);
}
