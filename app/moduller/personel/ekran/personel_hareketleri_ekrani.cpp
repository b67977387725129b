/*
 * Lists the movements of the staff for the chosen company, filtered by person and kind. Each
 * amount stands in one of two columns, depending on whether it raises or lowers what is owed to
 * the person. Once a single person is chosen, suz() also has the table work out a running balance
 * and shows the column for it. New movements and the accrual of a month go through their forms,
 * while deleting asks first and then calls the service.
 */
#include "personel_hareketleri_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "moduller/personel/personel_servisi.h"
#include "ortak/sirket.h"
#include "personel_gorunumu.h"
#include "personel_hareket_formu.h"
#include "personel_secimi.h"
#include "temel/metin.h"

// The index in listeSutunlari(), counted from 0. The swap for mobile touches only the first two
// columns, so it holds there as well; a column added before the balance moves it.
static constexpr int bakiyeSutunu = 6; // only for one person

static QString islemMetni(const Satir &h)
{
    const QString donem = h.metin("donem");
    return gorunenAd(hareketTuruEtiketleri, h.metin("tur")) + (donem.isEmpty() ? QString() : " · " + donem);
}

// As the labels stand in the alphabet, where "Maaş tahakkuku" follows "Maaş ödemesi".
static const QByteArray islemSirasi = "CASE h.tur WHEN 'tahakkuk' THEN 'odeme ' ELSE h.tur END || h.donem";

// Both names come from outer joins and are null where nothing matched. The cash box is looked at
// first; a movement with neither, such as an accrual, gives an empty text.
static QString paraYeri(const Satir &h)
{
    if (!h["kasa_ad"].isNull())
        return h.metin("kasa_ad");
    return h["banka_adi"].isNull() ? QString() : h.metin("banka_adi") + " · " + h.metin("hesap_tanim");
}

// Made once for each side. A row has its amount in the column that matches alacakTuru and an
// invalid QVariant in the other, so the same movement never fills both. The closure keeps alan as
// a bare pointer, so it must outlive the column, as a string literal does.
static Sutun<Satir> paraSutunu(const char *baslik, const char *alan, bool alacak)
{
    return tutarSutunu(baslik,
                       [=](const Satir &h) { return alacakTuru(h.metin("tur")) == alacak ? h[alan] : QVariant(); },
                       {.sqlSira = "CAST(h." + QByteArray(alan) + " AS REAL)"});
}

static QList<Sutun<Satir>> listeSutunlari(bool mobil)
{
    QList<Sutun<Satir>> sutunlar{
        tarihSutunu("Tarih", "tarih", {.genislik = 100, .sqlSira = "h.tarih"}),
        sarili(metinSutunu("Personel", "ad_soyad", {.esneklik = 2, .sqlSira = "p.ad_soyad COLLATE TURKCE"})),
        metinSutunu("İşlem", islemMetni, {.genislik = 190, .sqlSira = islemSirasi}),
        sarili(metinSutunu("Kasa / Banka", paraYeri,
                           {.esneklik = 2, .sqlSira = "COALESCE(k.ad, b.banka_adi || b.tanim) COLLATE TURKCE"})),
        paraSutunu("Alacak", "alacak", true),
        paraSutunu("Borç", "borc", false),
        tutarSutunu("Bakiye", [](const Satir &h) { return Sorgu::tl(h["yuruyen"]); },
                    {.genislik = 130, .sqlSira = "yuruyen"}),
    };
    if (mobil)
        sutunlar.swapItemsAt(0, 1); // the name heads the card
    return sutunlar;
}

PersonelHareketleriEkrani::PersonelHareketleriEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    personel = personelSuzgeci(kap);
    tur = new FiltreSecimi<>(Secenekler<QString>{{"", "Tüm türler"}} + hareketTuruEtiketleri, 180);
    tur->setAccessibleName("İşlem");
    // The cash box and the bank account are joined with LEFT JOIN, since a movement need not have
    // either; a plain JOIN would drop those rows. The person is always needed, so there a plain
    // one does. The joined tables are watched too, as their names show in the rows.
    tablo =
        new UzunTablo(kabuk, veritabaniSaglayici(kap),
                      {.tablo = "personel_hareketleri h",
                       .baglar = "JOIN personeller p ON p.id = h.personel_id LEFT JOIN kasalar k ON k.id = h.kasa_id"
                                 " LEFT JOIN banka_hesaplari b ON b.id = h.banka_hesap_id",
                       .alanlar = "h.*, p.ad_soyad, k.ad AS kasa_ad, b.banka_adi, b.tanim AS hesap_tanim",
                       .sira = {"h.tarih", "h.olusturma"},
                       .izlenen = {"personel_hareketleri", "personeller", "kasalar", "banka_hesaplari"},
                       .bos = {.baslik = "Hareket yok", .ikon = "personel"}},
                      listeSutunlari(kabuk == KabukTuru::Mobil), 980);
    tablo->birimVer("hareket · Alacak: personele borcumuz artar · Borç: ödendi / kesildi");
    setLayout(listeSayfasi(this,
                           {.baslik = "Personel Hareketleri",
                            .altBaslik = "Personel › Hareketler",
                            .ikon = "personel",
                            .renk = personelRengi},
                           {personel, tur}, tablo, eylemler()));

    // Both filters and a change of company lead to the same suz(), which reads all three afresh.
    for (SecimTemeli *suzgec : {personel, tur})
        connect(suzgec, &SecimTemeli::degisti, this, &PersonelHareketleriEkrani::suz);
    sirketSaglayici(kap).izle(this, [this](const QString &) { suz(); });
}

QList<Eylem<Satir>> PersonelHareketleriEkrani::eylemler()
{
    PersonelServisi &servis = personelServisiSaglayici(kap);
    const EylemYetkisi yetki = gizleyen("personel.hareket", "Personel hareketi girme yetkiniz yok.");
    // The question mentions the cash or bank side because deleting the movement concerns the money
    // that went out with it.
    const Soru<Satir> soru{"Hareketi sil", "Sil", [](const Satir &) {
                               return QString("Seçili hareket (ve varsa kasa/banka çıkışı) silinsin mi?");
                           }};
    auto yeni = yeniEylemi(
        "Yeni Hareket", [this] { (void)tablo->kaydedileniSec(personelHareketFormuAc(this, kap, personel->deger())); },
        yetki);
    auto sil = silEylemi(
        sorarak<Satir>(
            this, soru,
            yazarak<Satir>(this, [&servis](const Satir &h) { return servis.hareketSil(h); }, "Silindi.")),
        yetki);
    // Neither action keeps a key, so both are reached through their buttons.
    yeni.tus = sil.tus = nullptr;
    return {yeni,
            {.ad = "Toplu Maaş Tahakkuku",
             .ikon = "liste",
             .yetki = yetki,
             .yap = [this] { (void)topluTahakkukAc(this, kap); }},
            sil};
}

void PersonelHareketleriEkrani::suz()
{
    UzunSuzgec suzgec;
    Kosullar &kapsam = suzgec.kapsam;
    kapsam.ekle("h.silindi = 0").ekle("h.sirket_id = ?", {sirketSaglayici(kap).deger()});
    if (!tur->deger().isEmpty())
        kapsam.ekle("h.tur = ?", {tur->deger()});
    // A running balance makes sense for one person only; over several, the debts to different
    // people would add up to one figure.
    const bool tekKisi = !personel->deger().isEmpty();
    if (tekKisi) {
        kapsam.ekle("h.personel_id = ?", {personel->deger()});
        // What raises the debt minus what lowers it, summed in kuruş, which the column turns back
        // into TL. An accrual of 30,000 followed by a payment of 10,000 leaves 20,000 owed.
        suzgec.yuruyen = Sorgu::kurus("h.alacak") + " - " + Sorgu::kurus("h.borc");
    }
    // The column reads and sorts by yuruyen, which is asked for only in the branch above, so the
    // two must be switched together.
    tablo->sutunGoster(bakiyeSutunu, tekKisi);
    tablo->suz(suzgec);
}
