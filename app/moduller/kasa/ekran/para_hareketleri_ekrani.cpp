/*
 * One screen for the movements of whatever ledger a ParaDefteri describes: entries by hand,
 * transfers or a report. The constructor builds the filters, the table and the actions. A change
 * of filter, place or company leads to suz, which turns the filters into SQL conditions for the
 * table. When the table has listed its rows, bakiyeGoster writes the opening and closing balance
 * into the badge.
 */
#include "para_hareketleri_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/cari/cariler.h"
#include "ortak/bilesenler/donem_secici.h"
#include "ortak/sirket.h"
#include "temel/metin.h"

static Sutun<Satir> paraSutunu(const QString &baslik, const QByteArray &alan)
{
    // Gives an empty cell unless the amount is above zero, so a row shows its amount only on the
    // side where the money moved.
    const auto varsa = [alan](const Satir &h) { return ond(h[alan.data()]).pozitif() ? h[alan.data()] : QVariant(); };
    // Cast so that sorting goes by number: as text, 100 would come before 20.
    auto s = tutarSutunu(baslik, varsa, {.sqlSira = "CAST(h." + alan + " AS REAL)"});
    // Reads the sum from the first totals row, where the constructor's query gives it the name of
    // the column. The loaded rows aren't added up here.
    s.toplam = [alan](const QList<const Satir *> &toplamlar) {
        return Bicim::tutar(Sorgu::tl((*toplamlar.first())[alan.data()]));
    };
    return s;
}

// The first and the last take turns; all come one later after a value date.
enum HareketSutunu { YerSutunu = 2, KimSutunu = 4, BakiyeSutunu = 8 };

// The order must match HareketSutunu. Without a value date it is 0 date, 1 document number, 2
// place, 3 kind, 4 category or account, 5 note, 6 in, 7 out, 8 balance. A column put in between
// moves all that follow it.
static QList<Sutun<Satir>> sutunlar(const ParaDefteri &d)
{
    // The colour goes by the incoming amount and not by the kind, since a transfer can be either
    // way.
    const auto turRozeti = [turler = d.turler, giren = d.giren](const Satir &h) {
        return std::pair(gorunenAd(turler, h.metin("islem_turu")),
                         ond(h[giren.data()]).pozitif() ? RozetTuru::basari : RozetTuru::uyari);
    };
    QList<Sutun<Satir>> hepsi{tarihSutunu("Tarih", "tarih", {.genislik = 100, .sqlSira = "h.tarih"})};
    if (d.valorlu)
        hepsi << tarihSutunu("Valör", "valor", {.genislik = 100, .sqlSira = "h.valor"});
    return hepsi << metinSutunu("Evrak No", "evrak_no",
                                {.genislik = 150, .sayisal = true, .sqlSira = "h.evrak_no COLLATE TURKCE"})
                 << sarili(d.yerSutunu) << rozetSutunu("İşlem", turRozeti, {.genislik = 156, .sqlSira = "h.islem_turu"})
                 << sarili(d.kimSutunu)
                 << sarili(metinSutunu("Açıklama", "aciklama", {.esneklik = 2, .sqlSira = "h.aciklama COLLATE TURKCE"}))
                 << paraSutunu("Giriş", d.giren) << paraSutunu("Çıkış", d.cikan)
                 << tutarSutunu("Bakiye", [](const Satir &h) { return Sorgu::tl(h["yuruyen"]); },
                                {.genislik = 130, .sqlSira = "yuruyen"});
}

static QByteArray tutar(const QByteArray &alan) { return Sorgu::kurus("h." + alan); }

ParaHareketleriEkrani::ParaHareketleriEkrani(const EkranBaglami &baglam, HareketListesi liste,
                                             const ParaDefteri &defter)
    : Ekran(baglam)
    , liste(liste)
    , defter(defter)
{
    const bool rapor = liste == HareketListesi::rapor;
    // A report has no entry for all places, because it is about a single one.
    const Secenekler<QString> hepsi = rapor ? Secenekler<QString>() : Secenekler<QString>{{"", defter.butunYerler}};
    yer = new FiltreSecimi<>(hepsi, defter.yerGenisligi);
    yer->setAccessibleName(defter.yerSutunu.baslik);
    ilk = tarihSuzgeci("Başlangıç");
    son = tarihSuzgeci("Bitiş");
    gun = new FiltreSecimi<>({{"tarih", "İşlem tarihine göre"}, {"valor", "Valöre göre"}}, 170, "tarih");
    gun->setAccessibleName("Gün");
    auto *ara = new AramaKutusu("Evrak no, açıklama, cari…", 220);
    bakiye = new Rozet({}, RozetTuru::bilgi);

    tablo = new UzunTablo(kabuk, veritabaniSaglayici(kap),
                          {.tablo = defter.tablo + " h",
                           .baglar = defter.baglar,
                           .alanlar = defter.alanlar,
                           .sira = {"h.tarih", "h.olusturma"},
                           .aranan = defter.aranan,
                           .arananKartlar = {{"h.cari_id", "cariler", "kod, " + cariAdiSql("cariler")}},
                           .toplamlar = Sorgu::toplam(tutar(defter.giren)) + " AS " + defter.giren + ", " +
                                        Sorgu::toplam(tutar(defter.cikan)) + " AS " + defter.cikan,
                           .izlenen = defter.izlenen,
                           .bos = {.baslik = "Hareket yok", .ikon = defter.ikon}},
                          sutunlar(defter), defter.valorlu ? 980 : 920);
    // valorlu counts as 0 or 1, so this is column 4, or 5 when there is a value date.
    tablo->sutunGoster(KimSutunu + defter.valorlu, rapor || !defter.kimYalnizRaporda);
    tablo->birimVer("hareket");
    tablo->aktarimVer(kap, defter.ad + " Hareketleri");
    tablo->aramaKutusuVer(ara);
    connect(tablo, &UzunTablo::listelendi, this, &ParaHareketleriEkrani::bakiyeGoster);
    // The transfer list has no edit action, so opening a row only shows this notice.
    if (liste == HareketListesi::transfer)
        connect(tablo, &TabloGorunumu::acildi, this,
                [this] { bildir(this, "Bu hareket kendi ekranından düzenlenir.", RozetTuru::uyari); });

    const QString baslik = rapor                               ? defter.ad + " Raporu"
                           : liste == HareketListesi::transfer ? defter.ad + " Transferleri"
                                                               : defter.elleBaslik;
    setLayout(listeSayfasi(this,
                           {.baslik = baslik,
                            .altBaslik = defter.ad + " › " + baslik,
                            .ikon = rapor ? "raporlar" : defter.ikon,
                            .renk = defter.renk},
                           {yer, ilk, son, gun, ara, bakiye}, tablo, eylemler()));
    // Even when hidden, the selector keeps its default "tarih", which suz reads in every case.
    gun->setVisible(rapor && defter.valorlu);
    bakiye->hide();

    for (SecimTemeli *suzgec : {yer, gun})
        connect(suzgec, &SecimTemeli::degisti, this, &ParaHareketleriEkrani::suz);
    for (AlanCercevesi *alan : {ilk, son})
        connect(alan, &AlanCercevesi::degisti, this, &ParaHareketleriEkrani::suz);
    // The choices are set before suz runs, since suz reads the chosen place. For a report that was
    // opened before the places had loaded, this is the call that gets past the check at the top of
    // suz.
    defter.yerler.izle(this, [=, this, onceki = Secenekler<QString>()](const Satirlar &yerler) mutable {
        const Secenekler<QString> yeni = hepsi + secenekHaritasi(yerler, this->defter.yerAdi);
        if (std::exchange(onceki, yeni) != yeni) // not for every new balance: someone may be choosing
            yer->setSecenekler(yeni);
        suz();
    });
    // With no place chosen, the conditions contain the company's id, so another company needs a
    // new query.
    sirketSaglayici(kap).izle(this, [this](const QString &) { suz(); });
}

QList<Eylem<Satir>> ParaHareketleriEkrani::eylemler()
{
    if (liste == HareketListesi::rapor)
        return {};
    // An empty row means a new entry, which starts with the place chosen in the filter. The edit
    // action passes true as the direction for want of a better value; the cash form ignores it and
    // reads the row.
    const auto hareketAc = [this](bool giris, const Satir &hareket = {}) {
        (void)tablo->kaydedileniSec(defter.hareketAc(this, giris, yer->deger(), hareket));
    };
    QList<Eylem<Satir>> hepsi;
    if (liste == HareketListesi::transfer)
        hepsi << yeniEylemi("Yeni Transfer", [this] { defter.transferAc(this); });
    else
        hepsi << yeniEylemi(defter.girisAdi, [=] { hareketAc(true); })
              << Eylem<Satir>{.ad = defter.cikisAdi, .ikon = "arti", .yap = [=] { hareketAc(false); }}
              << duzenleEylemi([=](const Satir &h) { hareketAc(true, h); }) << defter.digerEylemler;
    // Only the list of entries by hand passes the ledger's own permission on to the delete action;
    // for transfers it stays empty.
    const EylemYetkisi yetki{liste == HareketListesi::elle ? defter.yetki : QString()};
    return hepsi << silEylemi(
               sorarak<Satir>(
                   this, {"Hareketi sil", "Sil", [](const Satir &h) { return h.metin("evrak_no") + " silinsin mi?"; }},
                   yazarak<Satir>(
                       this, [this](const Satir &h) { return defter.sil(h); }, "Hareket silindi.")),
               yetki);
}

// The balance of the lists is that of what they list, as a report's is that of the box or account itself. It counts
// what came before the period too, but nothing after it.
void ParaHareketleriEkrani::suz()
{
    if (liste == HareketListesi::rapor && !defter.yerler.yuklendi()) // it doesn't know yet whose it is
        return;
    const QString secilen = yer->deger();
    // A column name can't be bound as a parameter, so it is built into the text. The selector
    // offers just "tarih" and "valor".
    const QByteArray hangiGun = "h." + gun->deger().toLatin1();
    UzunSuzgec suzgec;
    // kapsam decides what counts towards the balance, while gorunen only narrows what is shown.
    Kosullar &kapsam = suzgec.kapsam;
    kapsam.ekle("h.silindi = 0");
    // In SQLite the unary plus keeps a condition from using an index, which leaves the choice to
    // the other conditions.
    if (secilen.isEmpty()) // what a company card has paid belongs to no account
        kapsam.ekle("+h.sirket_id = ?", {sirketSaglayici(kap).deger()}).ekle("+h." + defter.yer + " IS NOT NULL");
    else
        kapsam.ekle("h." + defter.yer + " = ?", {secilen});
    if (liste != HareketListesi::rapor) // not bound, so that they are found by their own index
        kapsam.ekle(liste == HareketListesi::elle ? "h.kaynak_tur = 'manuel'" : "h.kaynak_tur = 'transfer'");
    // The last day is included: for 5 March the limit is before 6 March.
    if (son->deger().isValid())
        kapsam.ekle(hangiGun + " < ?", {Bicim::sunucuTarih(son->deger().addDays(1))});
    // Goes into gorunen and not kapsam, so that earlier movements still count. With 1000 from
    // before the period, then 200 in and 50 out, the opening balance is 1000 and the closing one
    // 1150.
    if (ilk->deger().isValid())
        suzgec.gorunen.ekle(hangiGun + " >= ?", {Bicim::sunucuTarih(ilk->deger())});
    // A running balance is kept for a single place only; its column is hidden below in the other
    // case.
    if (!secilen.isEmpty())
        suzgec.yuruyen = tutar(defter.giren) + " - " + tutar(defter.cikan);
    // The running balance has to add up in the order of the chosen day; the date and the time of
    // creation settle ties.
    if (gun->deger() == "valor")
        suzgec.sira = {"h.valor", "h.tarih", "h.olusturma"};

    // The place is worth a column only while several are mixed, the balance only for one.
    tablo->sutunGoster(YerSutunu + defter.valorlu, secilen.isEmpty());
    tablo->sutunGoster(BakiyeSutunu + defter.valorlu, !secilen.isEmpty());
    tablo->suz(suzgec);
}

void ParaHareketleriEkrani::bakiyeGoster()
{
    // The table gives whole kuruş: 123456 with two decimals is 1234.56.
    const auto metin = [](qint64 kurus) { return Bicim::tutar(Ondalik::basamakli(kurus, 2)); };
    bakiye->ver("Devir " + metin(tablo->devir()) + " · Bakiye " + metin(tablo->kapanis()), RozetTuru::bilgi);
    // The other lists leave out part of the movements, so their sum wouldn't be what the box or
    // account holds.
    bakiye->setVisible(liste == HareketListesi::rapor && !yer->deger().isEmpty());
}
