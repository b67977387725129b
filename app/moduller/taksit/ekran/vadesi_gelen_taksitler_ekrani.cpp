/*
 * Lists the open instalments of all plans, narrowed by a choice of period, with actions to collect
 * one or to copy a reminder for the customer. The query brings every open instalment and the
 * filter picks among them in memory. The badge adds up what is left on the rows in the table each
 * time it is listed. Two of the three filters depend on today's date, so the filter is applied
 * again when the day changes.
 */
#include "vadesi_gelen_taksitler_ekrani.h"

#include "moduller/cari/cari_servisi.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/bilesenler/veri_tablosu.h"
#include "ortak/bugun.h"
#include "taksit_gorunumu.h"
#include "taksit_tahsilat_formu.h"

static QList<Sutun<Satir>> taksitSutunlari(KabukTuru kabuk)
{
    auto vade = tarihSutunu("Vade", "vade", {.genislik = 110});
    // Keeps the column's own date text and adds only the colour, so an overdue date stands out.
    vade.hucre = [metin = vade.metin](const Satir &t) {
        return Hucre{.metin = metin(t), .renk = vadeRengi(t)};
    };
    // The mobile number goes first and tel1 stands in when it is empty.
    const auto telefon = [](const Satir &t) {
        const QString cep = t.metin("cep");
        return cep.isEmpty() ? t.metin("tel1") : cep;
    };
    auto sira = metinSutunu("Taksit", [](const Satir &t) { return t.metin("sira") + '/' + t.metin("taksit_sayisi"); },
                            {.genislik = 80});
    // Sorts by the number and not by the text, where "10/12" would come before "2/12".
    sira.siralama = [](const Satir &t) -> SiraAnahtari { return t.sayi("sira"); };
    QList<Sutun<Satir>> sutunlar{
        vade,
        sarili(metinSutunu("Cari", cariMetni, {.esneklik = 3})),
        metinSutunu("Telefon", telefon, {.genislik = 140, .sayisal = true}),
        sira,
        tutarSutunu("Kalan", kalan, {.genislik = 130, .toplamli = true}),
    };
    // Relies on the account being the second column above.
    if (kabuk == KabukTuru::Mobil)
        sutunlar.move(1, 0); // the account heads the card
    return sutunlar;
}

// Gives the test for one choice; a value other than "geciken" and "tumu" falls through to the end
// of the month.
static std::function<bool(const Satir &)> suzgec(const QString &secim)
{
    if (secim == "geciken")
        return taksitGecikti;
    if (secim == "tumu")
        return [](const Satir &) { return true; };
    // The last day is worked out once, when the filter is made: on 15 May it is 31 May, and it
    // stays so until suzgec is called again. There is no lower limit, so instalments overdue from
    // earlier months pass too.
    const QDate bugun = QDate::currentDate();
    const QString aySonu = Bicim::sunucuTarih({bugun.year(), bugun.month(), bugun.daysInMonth()});
    // The dates are compared as text, so aySonu must have the same form as the stored vade.
    return [=](const Satir &t) { return t.metin("vade") <= aySonu; };
}

// Names what is still left, not the full amount, so a customer who has paid 200 of 500 is reminded
// of 300.
static QString hatirlatma(const Satir &t)
{
    return QString("Sayın %1, %2 vadeli %3. taksitinizin %4 TL tutarındaki ödemesini hatırlatırız. İyi günler dileriz.")
        .arg(cariAdi(t), Bicim::tarih(t["vade"]), t.metin("sira"), Bicim::tutar(kalan(t)));
}

VadesiGelenTaksitlerEkrani::VadesiGelenTaksitlerEkrani(const EkranBaglami &baglam)
    : Ekran(baglam)
    , taksitler(taksitlerSaglayici(kap))
{
    auto *filtre = new FiltreSecimi<>(
        {{"ay", "Bu ay sonuna kadar"}, {"geciken", "Gecikenler"}, {"tumu", "Tüm açık taksitler"}}, 200, "ay");
    auto *toplam = new Rozet({}, RozetTuru::bilgi);
    auto *tablo = new VeriTablosu<Satir>(kabuk, taksitSutunlari(kabuk), 860);
    tablo->birimVer("taksit");

    const QList<Eylem<Satir>> eylemler{
        {.ad = "Tahsil Et",
         .ikon = "kasa",
         .tur = DugmeTuru::birincil,
         .yetki = {"cari.tahsilat.olustur", EylemYetkisi::gizle},
         .kayitla = [this](const Satir &t) { (void)tahsilatFormuAc(this, kap, t); }},
        {.ad = "Hatırlatma Metni",
         .ikon = "belge",
         .kayitla =
             [this](const Satir &t) {
                 panoyaKopyala(hatirlatma(t));
                 bildir(this, "Hatırlatma metni kopyalandı (WhatsApp / SMS için yapıştırın).");
             }},
    };
    setLayout(sutun({
        new SayfaBasligi(*this,
                         {.baslik = "Vadesi Gelen Taksitler",
                          .altBaslik = "Taksit / Abonelik › Taksitler",
                          .ikon = "taksit",
                          .renk = taksitRengi},
                         eylemDugmeleri(this, tablo, eylemler)),
        new AracSatiri(kabuk, {filtre}),
        new AracSatiri(kabuk, {toplam}),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    // Starts again from zero at each listing, so the badge follows the filter and new collections.
    connect(tablo, &TabloGorunumu::listelendi, toplam, [=] {
        Ondalik acik;
        for (int i = 0; i < tablo->satirSayisi(); ++i)
            acik += kalan(tablo->satir(i));
        toplam->ver("Tahsil edilecek: " + Bicim::tutar(acik) + " ₺", RozetTuru::bilgi);
    });
    suzgecleriBagla(tablo, {filtre}, [=] { return suzgec(filtre->deger()); });
    // The rows need no new read here, unlike the plans: their query does not use today's date, and
    // only the filter and the overdue test do.
    connect(&bugunSaglayici(kap), &DegerTemeli::degisti, tablo, [=] { tablo->suz(suzgec(filtre->deger())); });
    listeyiGoster(tablo, *taksitler, {.baslik = "Vadesi gelen taksit yok", .ikon = "taksit"});
}
