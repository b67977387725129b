/*
 * Shows the expense vouchers as a long, filtered table with totals, either as a working list or as
 * a report. The filters, the company and the dates all pass through suz, which builds the
 * conditions anew and hands them to the table; when the table has listed, the total badges are
 * refreshed from it. The list, but not the report, also has the actions and a strip for recurring
 * expenses that are due. The strip follows the templates, the day and the session, and its button
 * issues the vouchers after one question.
 */
#include "masraf_fisleri_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "masraf_fisi_formu.h"
#include "masraf_gorunumu.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/masraf/masraf_servisi.h"
#include "moduller/masraf/masraflar.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/uyari_seridi.h"
#include "ortak/bugun.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"
#include "temel/metin.h"

// Shared by the toolbar action, the button of the empty list and the reminder strip, so that all
// three go by the same permission.
static const QString olusturmaYetkisi = "masraf.olustur";

// Reads the joined names by the aliases that the table's query gives them, such as `kasa_ad` and
// `hesap_tanim`, so a row without those joins lacks the name. An unknown kind of payment gives an
// empty text.
QString odemeYeriMetni(const Satir &fis)
{
    const QString odemeTuru = fis.metin("odeme_turu");
    if (odemeTuru == "kasa")
        return "Kasa: " + fis.metin("kasa_ad");
    if (odemeTuru == "banka")
        return "Banka: " + fis.metin("banka_adi") + " · " + fis.metin("hesap_tanim");
    if (odemeTuru == "kredi_karti")
        return "Kart: " + fis.metin("kart_tanim");
    return odemeTuru == "cari" ? "Cari: " + cariMetni(fis) : QString();
}

// `alan` has to be both a column of the vouchers and the alias of a total in the query. Sorting
// casts to a number, since as text 100 would come before 20. The pointer is kept by the footer's
// lambda, so it has to outlive the table, as a string literal does.
static Sutun<Satir> paraSutunu(const char *baslik, const char *alan, int genislik)
{
    auto s = tutarSutunu(baslik, alan, {.genislik = genislik, .sqlSira = "CAST(f." + QByteArray(alan) + " AS REAL)"});
    // The footer adds nothing up: the first row already holds the sums that the query made, and
    // Sorgu::tl turns them back from kuruş.
    s.toplam = [alan](const QList<const Satir *> &toplamlar) {
        return Bicim::tutar(Sorgu::tl((*toplamlar.first())[alan]));
    };
    return s;
}

// The sort expressions use the table aliases f, t, k, b, n and c from the query in the
// constructor, so changing an alias there means changing it here.
static QList<Sutun<Satir>> listeSutunlari(bool mobil)
{
    QList<Sutun<Satir>> sutunlar{
        tarihSutunu("Tarih", "tarih", {.genislik = 100, .sqlSira = "f.tarih"}),
        metinSutunu("Fiş No", "fis_no", {.genislik = 130, .sayisal = true, .sqlSira = "f.fis_no COLLATE TURKCE"}),
        sarili(metinSutunu("Tür", "tur_ad", {.genislik = 120, .sqlSira = "t.ad COLLATE TURKCE"})),
        sarili(metinSutunu("Açıklama", "aciklama", {.esneklik = 2, .sqlSira = "f.aciklama COLLATE TURKCE"})),
        sarili(metinSutunu(
            "Ödeme", odemeYeriMetni,
            {.esneklik = 2,
             .sqlSira = "f.odeme_turu || COALESCE(k.ad, b.banka_adi || b.tanim, n.tanim, c.kod) COLLATE TURKCE"})),
        paraSutunu("Matrah", "matrah", 110),
        paraSutunu("KDV", "kdv_tutar", 100),
        paraSutunu("Tutar", "tutar", 120),
    };
    // Position 2 is the kind in the list above; a column put in before it would shift this number.
    if (mobil)
        sutunlar.move(2, 0); // the kind heads the card
    return sutunlar;
}

// Sums in kuruş and names the result after the column itself, so "tutar" is read back as `tutar`.
// Whoever shows such a sum has to pass it through Sorgu::tl.
static QByteArray toplam(const QByteArray &alan) { return Sorgu::toplam(Sorgu::kurus("f." + alan)) + " AS " + alan; }

// The filters and the table are created before the watchers at the end are attached, because suz
// reads all of them.
MasrafFisleriEkrani::MasrafFisleriEkrani(const EkranBaglami &baglam, bool rapor) : Ekran(baglam), rapor(rapor)
{
    const QDate bugun = QDate::currentDate();
    auto *ara = new AramaKutusu("Fiş no, tür, açıklama…", 220);
    tur = new FiltreSecimi<>({{"", "Tüm türler"}}, 170);
    odeme = new FiltreSecimi<>(Secenekler<QString>{{"", "Tüm ödeme yerleri"}} + odemeYeriEtiketleri, 190);
    // The period starts at the first of the current month and has no end until the user sets one.
    ilk = tarihSuzgeci("Başlangıç", {bugun.year(), bugun.month(), 1});
    son = tarihSuzgeci("Bitiş");
    seritYeri = new QWidget;
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    seritYeri->setLayout(pay(sutun({}), kenar, 0, kenar, 10));
    seritYeri->hide();

    // The joins are LEFT JOINs because a voucher names only the place it was paid from; inner
    // joins would drop every row that lacks one of the others. The joined tables are also watched,
    // since their names appear in the rows. For the report, the breakdown sorts by its second
    // column, the sum, and its LIMIT 4 matches the four badges made in toplamlar.
    tablo = new UzunTablo(
        kabuk, veritabaniSaglayici(kap),
        {.tablo = "masraf_fisleri f",
         .baglar = "LEFT JOIN masraf_turleri t ON t.id = f.masraf_turu_id LEFT JOIN kasalar k ON k.id = f.kasa_id"
                   " LEFT JOIN banka_hesaplari b ON b.id = f.banka_hesap_id"
                   " LEFT JOIN kredi_kartlari n ON n.id = f.kredi_karti_id LEFT JOIN cariler c ON c.id = f.cari_id",
         .alanlar = "f.*, t.ad AS tur_ad, k.ad AS kasa_ad, b.banka_adi, b.tanim AS hesap_tanim, n.tanim AS kart_tanim,"
                    " c.kod AS cari_kod, c.unvan, c.ad AS cari_ad_, c.soyad",
         .sira = {"f.tarih", "f.fis_no"},
         .aranan = "f.fis_no, f.aciklama, f.belge_no",
         .arananKartlar = {{"f.masraf_turu_id", "masraf_turleri", "ad"}},
         .toplamlar = toplam("matrah") + ", " + toplam("kdv_tutar") + ", " + toplam("tutar"),
         .dagilim = rapor ? std::pair<QByteArray, QByteArray>(
                                "(SELECT ad FROM masraf_turleri WHERE id = f.masraf_turu_id) AS ad, " + toplam("tutar"),
                                "GROUP BY f.masraf_turu_id ORDER BY 2 DESC, 1 LIMIT 4")
                          : std::pair<QByteArray, QByteArray>(),
         .izlenen = {"masraf_fisleri", "masraf_turleri", "kasalar", "banka_hesaplari", "kredi_kartlari", "cariler"},
         .bos = {.baslik = "Masraf fişi yok", .ikon = "masraf"},
         .bosEylem = [this]() -> QWidget * {
             // The member is written with `this->` because the constructor's parameter of the same
             // name hides it and isn't captured.
             if (this->rapor || !yetkiVar(kap, olusturmaYetkisi))
                 return nullptr;
             auto *yeni = new AracDugmesi("Yeni Masraf", "arti", DugmeTuru::birincil);
             connect(yeni, &QAbstractButton::clicked, this,
                     [this] { (void)tablo->kaydedileniSec(masrafFormuAc(this, kap)); });
             return yeni;
         }},
        listeSutunlari(kabuk == KabukTuru::Mobil), 1000);
    tablo->birimVer("fiş");
    tablo->aktarimVer(kap, "Masraf Fişleri");
    tablo->aramaKutusuVer(ara);

    const QString baslik = rapor ? "Masraf Raporu" : "Masraf Fişleri";
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = baslik,
                          .altBaslik = "Masraf › " + baslik,
                          .ikon = rapor ? "raporlar" : "masraf",
                          .renk = masrafModulRengi},
                         eylemler()),
        seritYeri,
        new AracSatiri(kabuk, {ara, tur, odeme, ilk, son}),
        toplamlar(),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    for (SecimTemeli *suzgec : {tur, odeme})
        connect(suzgec, &SecimTemeli::degisti, this, &MasrafFisleriEkrani::suz);
    for (AlanCercevesi *alan : {ilk, son})
        connect(alan, &AlanCercevesi::degisti, this, &MasrafFisleriEkrani::suz);
    // The new options replace the old ones, so the entry for all kinds has to be put in front each
    // time.
    masrafTurleriSaglayici(kap).izle(this, [this](const Satirlar &turler) {
        tur->setSecenekler(Secenekler<QString>{{"", "Tüm türler"}} +
                           secenekHaritasi(turler, [](const Satir &t) { return t.metin("ad"); }));
    });
    // suz binds the id of the current company, so a change of company needs the conditions
    // rebuilt.
    sirketSaglayici(kap).izle(this, [this](const QString &) { suz(); });
    if (rapor)
        return;
    // What is due depends on the templates and the day, and whether the strip may show depends on
    // the session's permissions, so each of them calls hatirlat.
    masrafSablonlariSaglayici(kap).izle(this, [this](const Satirlar &) { hatirlat(); });
    for (const DegerTemeli *deger : std::initializer_list<DegerTemeli *>{&bugunSaglayici(kap), &oturumSaglayici(kap)})
        connect(deger, &DegerTemeli::degisti, this, &MasrafFisleriEkrani::hatirlat);
}

// A voucher that came from a template gets a further warning: deleting it doesn't make its period
// due again.
static QString silmeSorusu(const Satir &fis)
{
    const QString soru = fis.metin("fis_no") + " ve ödeme hareketi silinsin mi?";
    if (fis.metin("sablon_id").isEmpty())
        return soru;
    return soru + " Tekrarlayan masrafın bu dönemi yeniden kesilmez; gerekiyorsa fişini elle girin.";
}

QList<Oge> MasrafFisleriEkrani::eylemler()
{
    if (rapor)
        return {};
    MasrafServisi &servis = masrafServisiSaglayici(kap);
    return eylemDugmeleri(
        this, tablo,
        QList<Eylem<Satir>>{
            yeniEylemi(
                "Yeni Masraf", [this] { (void)tablo->kaydedileniSec(masrafFormuAc(this, kap)); },
                gizleyen(olusturmaYetkisi, "Masraf fişi oluşturma yetkiniz yok.")),
            duzenleEylemi([this](const Satir &f) { (void)tablo->kaydedileniSec(masrafFormuAc(this, kap, f)); },
                          solduran("masraf.duzenle", "Masraf fişi düzenleme yetkiniz yok.")),
            silEylemi(sorarak<Satir>(
                          this, {"Masraf fişini sil", "Sil", silmeSorusu},
                          yazarak<Satir>(
                              this, [&servis](const Satir &f) { return servis.fisSil(f); }, "Masraf fişi silindi.")),
                      {"masraf.sil", EylemYetkisi::reddet, "Masraf fişi silme yetkiniz yok."})});
}

// What the vouchers shown come to; in the report also the kinds that cost most.
QWidget *MasrafFisleriEkrani::toplamlar()
{
    auto *yer = new QWidget;
    auto *toplam = new Rozet({}, RozetTuru::bilgi);
    auto *kdv = new Rozet({}, RozetTuru::notr);
    auto *akis = new Akis({toplam, kdv}, 8, 6);
    QList<Rozet *> turler;
    // The condition includes `rapor`, so the list makes no badges for kinds and the loop over them
    // below does nothing.
    for (int i = 0; rapor && i < 4; ++i) {
        turler << new Rozet({}, RozetTuru::notr);
        turler.last()->hide();
        akis->ekle(turler.last());
    }
    yer->setLayout(pay(akis, kabuk == KabukTuru::Mobil ? 14 : 18, 0, 18, 10));

    // Runs once now and again after each listing. It outlives this function, so the badges are
    // captured as copied pointers.
    const auto goster = [this, toplam, kdv, turler] {
        const Satir &toplamlar = tablo->toplamlar();
        const auto tutar = [](const Satir &s, const char *alan) {
            // An empty row means that there are no sums yet, which shows as an ellipsis and not as
            // zero.
            return s.bos() ? QString("…") : Bicim::tutar(Sorgu::tl(s[alan])) + " ₺";
        };
        toplam->ver("Toplam: " + tutar(toplamlar, "tutar"), RozetTuru::bilgi);
        kdv->ver("KDV: " + tutar(toplamlar, "kdv_tutar"), RozetTuru::notr);
        const Satirlar &dagilim = tablo->dagilim();
        for (qsizetype i = 0; i < turler.size(); ++i) {
            turler[i]->setVisible(i < dagilim.size());
            if (i < dagilim.size())
                turler[i]->ver(dagilim[i].metin("ad") + ": " + tutar(dagilim[i], "tutar"), RozetTuru::notr);
        }
    };
    goster();
    connect(tablo, &UzunTablo::listelendi, yer, goster);
    return yer;
}

// Splits the conditions in two: `kapsam` holds the company and the undeleted rows, which apply at
// all times, and `gorunen` what the user has chosen. An empty choice or an invalid date adds no
// condition.
void MasrafFisleriEkrani::suz()
{
    UzunSuzgec suzgec;
    // In SQLite the unary plus keeps an index on `sirket_id` from being used for this term, which
    // leaves the planner to choose another; the result is the same.
    suzgec.kapsam.ekle("f.silindi = 0").ekle("+f.sirket_id = ?", {sirketSaglayici(kap).deger()});
    Kosullar &gorunen = suzgec.gorunen;
    if (!tur->deger().isEmpty())
        gorunen.ekle("f.masraf_turu_id = ?", {tur->deger()});
    if (!odeme->deger().isEmpty())
        gorunen.ekle("f.odeme_turu = ?", {odeme->deger()});
    if (ilk->deger().isValid())
        gorunen.ekle("f.tarih >= ?", {Bicim::sunucuTarih(ilk->deger())});
    // The end day is included by comparing with the day after: for 31 March the condition is
    // before 1 April, so a value with a time of day on the 31st still counts.
    if (son->deger().isValid())
        gorunen.ekle("f.tarih < ?", {Bicim::sunucuTarih(son->deger().addDays(1))});
    tablo->suz(suzgec);
}

// ---------------------------------------------------------------- what comes every month
static Satirlar bekleyenler(Kap &kap)
{
    // Until the templates are loaded nothing counts as due, so the strip doesn't appear too early.
    const Deger<Satirlar> &sablonlar = masrafSablonlariSaglayici(kap);
    return sablonlar.yuklendi() ? bekleyenSablonlar(sablonlar.deger(), QDate::currentDate()) : Satirlar();
}

void MasrafFisleriEkrani::hatirlat()
{
    const Satirlar hepsi = bekleyenler(kap);
    // Set before the early return below, because the permission can change while the text stays
    // the same.
    seritYeri->setVisible(!hepsi.isEmpty() && yetkiVar(kap, olusturmaYetkisi));
    const QString vurgu = QString("Kesilmeyi bekleyen %1 tekrarlayan masraf var:").arg(hepsi.size());
    QStringList adlar;
    for (const Satir &s : hepsi)
        adlar << s.metin("ad") + " (" + bekleyenDonem(s, QDate::currentDate()) + ')';
    // std::exchange returns the old text while `serit` already holds the new one, so this compares
    // the two. The text includes the periods, so a new period rebuilds the strip even with the
    // same names.
    if (std::exchange(serit, vurgu + adlar.join('\n')) == serit) // the button keeps the keyboard while nothing changes
        return;
    auto *dugme = new AracDugmesi("Fişleri Kes", "kaydet", DugmeTuru::birincil);
    connect(dugme, &QAbstractButton::clicked, this, [this] { (void)sablonlariKes(); });
    yerineKoy(seritYeri->layout(),
              new UyariSeridi(
                  {.ikon = "masraf", .vurgu = vurgu, .aciklama = adlar.join(", "), .renk = masrafModulRengi}, dugme));
}

Gorev<> MasrafFisleriEkrani::sablonlariKes()
{
    // Worked out again at the click, since the templates may have changed after the strip was
    // drawn.
    const Satirlar hepsi = bekleyenler(kap);
    // The flag is only raised when something is due, as the empty check comes first and ends the
    // condition. A second click during the question finds it raised and leaves.
    if (hepsi.isEmpty() || std::exchange(soruluyor, true))
        co_return;
    const bool kesilsin = co_await onayIste(this, "Tekrarlayan masraflar", "Kes",
                                            QString("%1 masraf fişi bugünün tarihiyle kesilsin mi?").arg(hepsi.size()));
    // Lowered after either answer; otherwise declining once would block the button for as long as
    // the screen lives.
    soruluyor = false;
    if (kesilsin)
        (void)yaz(
            this,
            [hepsi, &servis = masrafServisiSaglayici(kap)] {
                // The list is the copy that the question counted, so what is issued is what the
                // user agreed to.
                return servis.sablonlardanKes(hepsi, QDate::currentDate());
            },
            "Masraf fişleri kesildi.");
}
