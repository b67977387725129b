// Staff with their salaries and leave, tasks, and notes of calls.
#include "hareketler.h"
#include "numaralar.h"

using namespace Qt::StringLiterals;
using namespace servis;

namespace {
struct Personel {
    QString id;
    QString ad;
    qint64 maas;
};
} // namespace

// Books one line on the account of an employee. `tur` decides the side, and whether money leaves
// the bank as well.
static void hareket(Ornek &o, const Personel &p, const QString &tur, const QString &etiket, qint64 tutar,
                    const QString &donem = {})
{
    // Accruals and bonuses are what the company owes, so they go to `alacak`; any other kind goes
    // to `borc`.
    const bool alacak = tur == "tahakkuk"_L1 || tur == "prim"_L1;
    const bool odenen = tur == "avans"_L1 || tur == "odeme"_L1;
    const QString aciklama = etiket + ": "_L1 + p.ad + (donem.isEmpty() ? QString() : u" (%1)"_s.arg(donem));
    // Only a payment gets a `bag`; the line and the bank movement share it through `sahip`.
    const Sahip sahip{u"personel"_s, o.yeniId(), {}, aciklama, odenen ? o.yeniId() : QString()};
    Alanlar alanlar{{u"id"_s, sahip.id},
                    {u"personel_id"_s, p.id},
                    {u"tarih"_s, o.gun()},
                    {u"tur"_s, tur},
                    {u"donem"_s, tur == "tahakkuk"_L1 ? donem : QString()},
                    {u"aciklama"_s, aciklama},
                    {alacak ? u"alacak"_s : u"borc"_s, Ornek::tl(tutar)}};
    if (odenen)
        alanlar += Alanlar{{u"banka_hesap_id"_s, o.banka}, {u"bag_id"_s, sahip.bag}};
    o.ekle(u"personel_hareketleri"_s, alanlar);
    if (odenen)
        bankaHareketi(o, o.banka, cikan, {tutar}, u"personel"_s, sahip);
}

static void maaslariOde(Ornek &o, const QList<Personel> &personeller)
{
    // Wages are booked on the 5th for the month before, kept as year and month.
    const QString donem = Ornek::gunMetni(o.an.date().addMonths(-1)).left(7);
    for (const Personel &p : personeller) {
        hareket(o, p, u"tahakkuk"_s, u"Maaş tahakkuku"_s, p.maas, donem);
        const qint64 avans = o.olur(20) ? 500'000 : 0;
        if (avans)
            hareket(o, p, u"avans"_s, u"Avans"_s, avans);
        if (o.olur(8))
            hareket(o, p, u"prim"_s, u"Prim"_s, 250'000);
        // The advance is taken off: of 4'000'000 with an advance of 500'000 there remain
        // 3'500'000, and the two together settle the accrual.
        hareket(o, p, u"odeme"_s, u"Maaş ödemesi"_s, p.maas - avans);
    }
}

static void izinYaz(Ornek &o, const Personel &p)
{
    // Both ends count: one day of leave ends on the day it starts, hence `gun - 1` below.
    const int gun = o.arasi(1, 6);
    const bool yillik = o.olur(75);
    o.ekle(u"personel_izinleri"_s, {{u"personel_id"_s, p.id},
                                    {u"baslangic"_s, o.gun()},
                                    {u"bitis"_s, Ornek::gunMetni(o.an.date().addDays(gun - 1))},
                                    {u"gun"_s, QString::number(gun) + ".0"_L1},
                                    {u"tur"_s, yillik ? u"yillik"_s : u"rapor"_s}});
}

static void gorevYaz(Ornek &o)
{
    static const QStringList basliklar{u"Eksik ürünleri sipariş ver"_s, u"Raf etiketlerini yenile"_s,
                                       u"Vadesi geçenleri ara"_s, u"Soğuk oda sıcaklığını denetle"_s,
                                       u"Yeni fiyat listesini gönder"_s};
    const int gun = o.arasi(1, 10);
    // Days since the task fell due, seen from the last day of trade; negative while that still
    // lies ahead.
    const qint64 gecen = o.an.date().addDays(gun).daysTo(o.ayar.gun);
    // A task more than ten days overdue is done for certain, one to ten days overdue in four of
    // five cases, and one due on the last day or later stays open.
    const bool bitti = gecen > 10 || (gecen > 0 && o.olur(80));
    const QDateTime son(o.an.date().addDays(gun), QTime(17, 0));
    const OrnekCari &cari = o.musteri();
    // Values in braces are evaluated from left to right, so the draws in this list have a fixed
    // order.
    o.ekle(u"gorevler"_s,
           {{u"baslik"_s, o.biri(basliklar)},
            {u"cari_id"_s, o.olur(50) ? QVariant(cari.id) : QVariant()},
            {u"son_tarih"_s, son.toString(u"yyyy-MM-dd HH:mm:ss")},
            {u"oncelik"_s, o.olur(20) ? u"yuksek"_s : u"normal"_s},
            {u"durum"_s, bitti        ? u"bitti"_s
                         : o.olur(30) ? u"devam"_s
                                      : u"yapilacak"_s},
            {u"tamamlanma"_s, bitti ? QVariant(son.addSecs(-3600).toString(u"yyyy-MM-dd HH:mm:ss")) : QVariant()}});
}

// What somebody who opens the program today has before him.
void servis::guncelGorevleriYaz(Ornek &o)
{
    struct Gorev {
        QString baslik;
        int gun; // from today on
        int saat;
        QString durum = u"yapilacak"_s;
        QString oncelik = u"normal"_s;
        QString tekrar = {};
        // Fills both columns for the assignee, id and name.
        bool murata = false;
        int musteri = 0; // none for the first one
    };
    // The highest customer index here is 9, so the list of customers must hold at least ten before
    // this runs.
    static const QList<Gorev> gorevler{
        {.baslik = u"Çek tahsilatlarını bankaya götür"_s, .gun = 0, .saat = 15, .oncelik = u"yuksek"_s},
        {.baslik = u"Soğuk oda sıcaklıklarını deftere yaz"_s, .gun = 0, .saat = 18, .tekrar = u"gunluk"_s},
        {.baslik = u"Yeni fiyat listesini gönder"_s, .gun = 1, .saat = 11, .durum = u"devam"_s, .musteri = 4},
        {.baslik = u"Şarküteri reyonunu say"_s, .gun = 3, .saat = 9, .tekrar = u"haftalik"_s},
        {.baslik = u"Cari mutabakatlarını tamamla"_s, .gun = 2, .saat = 17, .durum = u"devam"_s, .murata = true},
        {.baslik = u"Zeytin için numune bırak"_s, .gun = 5, .saat = 14, .murata = true, .musteri = 9},
        {.baslik = u"KDV beyannamesi için belgeleri müşavire ver"_s, .gun = 9, .saat = 12, .oncelik = u"yuksek"_s,
         .tekrar = u"aylik"_s}};
    for (const Gorev &g : gorevler) {
        // Counted from the last day of trade and not from `an`, which events may have moved on.
        const QDateTime son(o.ayar.gun.addDays(g.gun), QTime(g.saat, 0));
        o.ekle(u"gorevler"_s,
               {{u"baslik"_s, g.baslik},
                {u"cari_id"_s, g.musteri ? QVariant(o.musteriler[g.musteri].id) : QVariant()},
                {u"atanan_id"_s, g.murata ? QVariant(u"0192a000-0000-7000-8000-000000000002"_s) : QVariant()},
                {u"atanan_ad"_s, g.murata ? u"Murat Tezcan"_s : QString()},
                {u"son_tarih"_s, son.toString(u"yyyy-MM-dd HH:mm:ss")},
                {u"oncelik"_s, g.oncelik},
                {u"durum"_s, g.durum},
                {u"tekrar"_s, g.tekrar}});
    }
}

static void notYaz(Ornek &o)
{
    static const QStringList notlar{u"Ödemeyi hafta sonuna kadar yapacak."_s, u"Yeni fiyatları istedi, gönderildi."_s,
                                    u"Siparişini perşembeye bekliyor."_s, u"Zeytin için numune bırakıldı."_s};
    o.ekle(u"cari_notlari"_s, {{u"cari_id"_s, o.musteri().id},
                               {u"tarih"_s, o.an.toString(u"yyyy-MM-dd HH:mm:00")},
                               {u"tur"_s, o.olur(70) ? u"telefon"_s : u"ziyaret"_s},
                               {u"not_metni"_s, o.biri(notlar)},
                               {u"kullanici_ad"_s, u"Selin Akar"_s}});
}

void servis::personeliBaslat(Ornek &o)
{
    static const std::pair<QString, QString> kadro[] = {
        {u"Hakan Uysal"_s, u"Depo sorumlusu"_s}, {u"Nalan Erdem"_s, u"Muhasebe"_s},
        {u"Sinan Koru"_s, u"Şoför"_s},           {u"Pınar Aksu"_s, u"Kasiyer"_s},
        {u"Cemil Taşan"_s, u"Kasap"_s},          {u"Filiz Oral"_s, u"Satış temsilcisi"_s}};
    QList<Personel> personeller;
    // Six at 100 per cent, and at least one at any size, which `biri` below relies on.
    for (int n = 0; n < o.adet(6); ++n) {
        const auto &[ad, gorev] = kadro[size_t(n) % std::size(kadro)];
        const qint64 maas = o.arasi(32, 60) * 100'000;
        // Names start over after the sixth; the number then keeps them apart, so the seventh is
        // the first name followed by 6.
        const QString tamAd = n < int(std::size(kadro)) ? ad : u"%1 %2"_s.arg(ad).arg(n);
        // `n` goes into the identity number, telephone and IBAN, which keeps them different for
        // each employee. The hiring date lies one to sixty months before `an`, still at the start
        // of the year, so nobody joins in the middle of it.
        const QString id =
            o.ekle(u"personeller"_s, {{u"ad_soyad"_s, tamAd},
                                      {u"tc_kimlik_no"_s, kimlikNo(900'000 + n)},
                                      {u"telefon"_s, telefon(9'000'000 + n)},
                                      {u"gorev"_s, gorev},
                                      {u"giris_tarihi"_s, Ornek::gunMetni(o.an.date().addMonths(-o.arasi(1, 60)))},
                                      {u"net_maas"_s, Ornek::tl(maas)},
                                      {u"iban"_s, iban(u"09990", 5000 + n)}});
        personeller << Personel{id, tamAd, maas};
    }
    // The list is copied into both events, as the local one is gone when the year runs.
    o.herAy(5, [&o, personeller] { maaslariOde(o, personeller); });
    o.herGun([&o, personeller] {
        // Averages at 100 per cent are 18 leaves, 24 tasks and 90 notes a year. The loops share
        // one generator, so swapping them would give a different company for the same seed.
        for (int n = o.gunluk(18); n > 0; --n)
            izinYaz(o, o.biri(personeller));
        for (int n = o.gunluk(24); n > 0; --n)
            gorevYaz(o);
        for (int n = o.gunluk(90); n > 0; --n)
            notYaz(o);
    });
}
