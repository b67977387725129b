/*
 * Lists the cheques and notes of the company with filters for type, state and due date, and shows
 * totals of what is open. The constructor builds the filters and the table, and every change of a
 * filter or of the company ends in suz, which makes the whole filter anew. The table's query also
 * computes the totals, which the amount column and the badges read by their names. The same class
 * serves as the report, in which case eylemler and ilkEvrakDugmesi give nothing that could change
 * a paper.
 */
#include "cek_senet_listesi_ekrani.h"

#include "cek_formlari.h"
#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/cari/cariler.h"
#include "moduller/cek_senet/cek_servisi.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bugun.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"
#include "temel/metin.h"

static RozetTuru cekDurumTuru(const QString &durum)
{
    static const QMap<QString, RozetTuru> turler{
        {"tahsil_edildi", RozetTuru::basari},   {"ciro_edildi", RozetTuru::notr},
        {"odenmedi", RozetTuru::hata},          {"cariye_verildi", RozetTuru::notr},
        {"bankadan_odendi", RozetTuru::basari}, {"kasadan_odendi", RozetTuru::basari},
        {"iade_alindi", RozetTuru::notr}};
    // States that the table leaves out, such as "portfoy" and "takasta", are still open and get
    // the neutral information colour.
    return turler.value(durum, RozetTuru::bilgi);
}

static QString kimden(const Satir &e)
{
    // Empty parts are removed before joining, so a paper with only a drawer shows the name without
    // stray dots.
    QStringList adlar{e.metin("banka"), e.metin("kesideci"), e.metin("borclu")};
    adlar.removeAll(QString());
    return adlar.join(" · ");
}

// Money that should have come or gone by now.
static bool gecikti(const Satir &e)
{
    // Only papers still in hand or given out can be late; one at the bank is not marked. The dates
    // are compared as text, which needs both to be written year first. A paper due today is not
    // late yet.
    return (e.metin("durum") == "portfoy" || e.metin("durum") == "cariye_verildi") &&
           e.metin("vade") < Bicim::sunucuTarih(QDate::currentDate());
}

static QList<Sutun<Satir>> listeSutunlari(bool mobil)
{
    auto vade = tarihSutunu("Vade", "vade", {.genislik = 100, .sqlSira = "e.vade"});
    // The formatter is copied into the lambda, so the cell keeps the usual date text and only its
    // colour depends on the row.
    vade.hucre = [metin = vade.metin](const Satir &e) {
        return Hucre{.metin = metin(e), .renk = gecikti(e) ? R::hata : R::metin};
    };
    auto tutar = tutarSutunu("Tutar", "tutar", {.genislik = 130, .sqlSira = "CAST(e.tutar AS REAL)"});
    // The total is not added up from the rows on display but taken from the "tutar" column of the
    // totals query.
    tutar.toplam = [](const QList<const Satir *> &toplamlar) {
        return Bicim::tutar(Sorgu::tl((*toplamlar.first())["tutar"]));
    };
    const auto durumRozeti = [](const Satir &e) {
        return std::pair(gorunenAd(cekDurumAdlari, e.metin("durum")), cekDurumTuru(e.metin("durum")));
    };
    QList<Sutun<Satir>> sutunlar{
        vade,
        metinSutunu("Evrak No", "evrak_no", {.genislik = 130, .sayisal = true, .sqlSira = "e.evrak_no COLLATE TURKCE"}),
        metinSutunu("Tür", [](const Satir &e) { return gorunenAd(cekTurAdlari, e.metin("tur")); },
                    {.genislik = 130, .sqlSira = "e.tur"}),
        sarili(metinSutunu("Cari", cariMetni, {.esneklik = 3, .sqlSira = "c.kod COLLATE TURKCE"})),
        sarili(metinSutunu("Banka / Keşideci", kimden,
                           {.esneklik = 2, .sqlSira = "e.banka || e.kesideci || e.borclu COLLATE TURKCE"})),
        rozetSutunu("Durum", durumRozeti, {.genislik = 190, .sqlSira = "e.durum"}),
        tutar,
    };
    // Index 3 is the "Cari" column, counted from 0; keep it in step with the list above.
    if (mobil)
        sutunlar.move(3, 0); // the account heads the card
    return sutunlar;
}

static QByteArray toplami(const QByteArray &kosul)
{
    // Sums the amount of the rows that meet the condition and counts the others as 0: with 100 in
    // "cariye_verildi" and 250 in "portfoy", a condition on the first gives 100, and "1" gives
    // 350. The condition goes into the SQL as it stands, so pass fixed text only. The sum is made
    // with Sorgu::kurus, so readers turn it back with Sorgu::tl.
    return Sorgu::toplam("CASE WHEN " + kosul + " THEN " + Sorgu::kurus("e.tutar") + " ELSE 0 END");
}

CekSenetListesiEkrani::CekSenetListesiEkrani(const EkranBaglami &baglam, bool rapor) : Ekran(baglam), rapor(rapor)
{
    auto *ara = new AramaKutusu("Evrak no, cari, banka, keşideci…", 230);
    tur = new FiltreSecimi<>(Secenekler<QString>{{"", "Tüm türler"}} + cekTurAdlari, 160);
    durum = new FiltreSecimi<>(Secenekler<QString>{{"", "Tüm durumlar"}} + cekDurumAdlari, 190);
    ilk = tarihSuzgeci("Vade başl.");
    son = tarihSuzgeci("Vade bitiş");

    // The names given to the totals are read elsewhere: "tutar" by the amount column, the other
    // three by the badges. "yaklasan" has no lower limit, so papers already overdue count too; on
    // 1 March it reaches to 31 March. It adds received and given papers without a sign, so 100 to
    // come and 40 to pay make 140.
    tablo = new UzunTablo(
        kabuk, veritabaniSaglayici(kap),
        {.tablo = "cek_senetler e",
         .baglar = "LEFT JOIN cariler c ON c.id = e.cari_id",
         .alanlar = "e.*, c.kod AS cari_kod, c.unvan, c.ad, c.soyad",
         .sira = {"e.vade", "e.evrak_no"},
         .eskilerOnce = true,
         .aranan = "e.evrak_no, e.islem_kodu, e.banka, e.kesideci, e.borclu",
         .arananKartlar = {{"e.cari_id", "cariler", "kod, " + cariAdiSql("cariler")}},
         .toplamlar = toplami("1") + " AS tutar, " + toplami("e.durum IN ('portfoy', 'takasta')") + " AS portfoy, " +
                      toplami("e.durum = 'cariye_verildi'") + " AS odenecek, " +
                      toplami("e.durum IN ('portfoy', 'takasta', 'cariye_verildi') AND"
                              " e.vade <= date('now', 'localtime', '+30 days')") +
                      " AS yaklasan",
         .izlenen = {"cek_senetler", "cariler"},
         .bos = {.baslik = "Çek / senet yok", .ikon = "cek_senet"},
         .bosEylem = [this] { return ilkEvrakDugmesi(); }},
        listeSutunlari(kabuk == KabukTuru::Mobil), 1060);
    tablo->birimVer("evrak");
    tablo->aktarimVer(kap, "Çek / Senet Listesi");
    tablo->aramaKutusuVer(ara);

    const QString baslik = rapor ? "Çek / Senet Raporu" : "Çek / Senet";
    // The table must exist before this, as eylemler and toplamlar both tie their widgets to it.
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = baslik,
                          .altBaslik = "Çek / Senet › " + baslik,
                          .ikon = rapor ? "raporlar" : "cek_senet",
                          .renk = cekRengi},
                         eylemler()),
        new AracSatiri(kabuk, {ara, tur, durum, ilk, son}),
        toplamlar(),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    // The four filters are connected only after they and the table have been made, because suz
    // reads them all at each call.
    for (SecimTemeli *suzgec : {tur, durum})
        connect(suzgec, &SecimTemeli::degisti, this, &CekSenetListesiEkrani::suz);
    for (AlanCercevesi *alan : {ilk, son})
        connect(alan, &AlanCercevesi::degisti, this, &CekSenetListesiEkrani::suz);
    sirketSaglayici(kap).izle(this, [this](const QString &) { suz(); });
    // What was due yesterday is overdue.
    connect(&bugunSaglayici(kap), &DegerTemeli::degisti, tablo, &UzunTablo::tekrarOku);
}

QList<Oge> CekSenetListesiEkrani::eylemler()
{
    if (rapor)
        return {};
    QList<Eylem<Satir>> hepsi;
    for (const auto &[evrakTuru, ad] : cekIslemAdlari) {
        // True on the first pass only, so the first entry of cekIslemAdlari gets the main button
        // and F2. Reordering that list moves both.
        const bool ilkTur = hepsi.isEmpty();
        hepsi << Eylem<Satir>{
            .ad = ad,
            .ikon = "arti",
            .tur = ilkTur ? DugmeTuru::birincil : DugmeTuru::cerceveli,
            .tus = ilkTur ? "F2" : nullptr,
            .yetki = {"cek_senet.olustur", EylemYetkisi::gizle},
            .yap = [this, t = evrakTuru] { (void)tablo->kaydedileniSec(cekGirisFormuAc(this, kap, t)); }};
    }
    CekServisi &servis = cekServisiSaglayici(kap);
    // Only the id is passed on, since the form reads the paper again. The delete action keeps a
    // reference to the service, which therefore has to outlive this screen.
    hepsi << Eylem<Satir>{.ad = "Durum Değiştir",
                          .ikon = "yenile",
                          .tus = "Enter",
                          .yetki = {"cek_senet.bordro.olustur", EylemYetkisi::soldur},
                          .kayitla = [this](const Satir &e) { (void)cekDurumFormuAc(this, kap, e.metin("id")); }}
          << silEylemi(sorarak<Satir>(
                 this,
                 {"Evrakı sil", "Sil",
                  [](const Satir &e) { return e.metin("evrak_no") + " silinsin mi? Cari hareketi de silinir."; }},
                 yazarak<Satir>(this, [&servis](const Satir &e) { return servis.sil(e); }, "Evrak silindi.")));
    return eylemDugmeleri(this, tablo, hepsi);
}

// What is still to come and to be paid, of the papers shown.
QWidget *CekSenetListesiEkrani::toplamlar()
{
    // Makes a badge that shows "…" until the table has a totals row, and again whenever a listing
    // brings none. alan is kept as a bare pointer, so it must be a string literal. The badge is
    // the context of the connection, which therefore ends with it.
    const auto rozet = [this](const QString &ad, const char *alan, RozetTuru rozetTuru) {
        auto *r = new Rozet(ad + "…", rozetTuru);
        connect(tablo, &UzunTablo::listelendi, r, [=, this] {
            const Satir &t = tablo->toplamlar();
            r->ver(ad + (t.bos() ? "…" : Bicim::tutar(Sorgu::tl(t[alan])) + " ₺"), rozetTuru);
        });
        return r;
    };
    return new AracSatiri(kabuk, {rozet("Portföy / takas: ", "portfoy", RozetTuru::bilgi),
                                  rozet("Ödenecek firma evrakı: ", "odenecek", RozetTuru::uyari),
                                  rozet("30 gün içinde vadesi gelen: ", "yaklasan", RozetTuru::notr)});
}

QWidget *CekSenetListesiEkrani::ilkEvrakDugmesi()
{
    // Null stands for no button: a report enters nothing, and a user without the right could not
    // use it.
    if (rapor || !yetkiVar(kap, "cek_senet.olustur"))
        return nullptr;
    auto *yeni = new AracDugmesi("Çek Tahsilat", "arti", DugmeTuru::birincil);
    connect(yeni, &QAbstractButton::clicked, this,
            [this] { (void)tablo->kaydedileniSec(cekGirisFormuAc(this, kap, "musteri_cek")); });
    return yeni;
}

void CekSenetListesiEkrani::suz()
{
    // Builds a fresh filter each time, so a cleared field leaves no condition behind. What must
    // hold regardless of the user goes into kapsam, and the user's choices go into gorunen. The
    // plus before sirket_id keeps SQLite from choosing an index on that column.
    UzunSuzgec suzgec;
    suzgec.kapsam.ekle("e.silindi = 0").ekle("+e.sirket_id = ?", {sirketSaglayici(kap).deger()});
    Kosullar &gorunen = suzgec.gorunen;
    if (!tur->deger().isEmpty())
        gorunen.ekle("e.tur = ?", {tur->deger()});
    if (!durum->deger().isEmpty())
        gorunen.ekle("e.durum = ?", {durum->deger()});
    if (ilk->deger().isValid())
        gorunen.ekle("e.vade >= ?", {Bicim::sunucuTarih(ilk->deger())});
    // The end day is included by asking for less than the day after: an end of 31 May becomes "< 1
    // June", which also takes in a due date stored with a time of day.
    if (son->deger().isValid())
        gorunen.ekle("e.vade < ?", {Bicim::sunucuTarih(son->deger().addDays(1))});
    tablo->suz(suzgec);
}
