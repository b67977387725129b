/*
 * Shows the leaves of the chosen company in a long table, with a row of badges above it that tell
 * what each active person has left. The person filter drives both: a change rebuilds the table's
 * condition and refills the badges. The badges are also refilled when the staff list changes, and
 * the table is filtered again when the company does. New and edited leaves go through the leave
 * form, whose task is handed to the table, while deleting goes straight to the service.
 */
#include "izinler_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "izin_formu.h"
#include "moduller/personel/personel_servisi.h"
#include "moduller/personel/personeller.h"
#include "ortak/sirket.h"
#include "personel_gorunumu.h"
#include "personel_secimi.h"
#include "temel/metin.h"

static QList<Sutun<Satir>> listeSutunlari()
{
    // The cast makes the database sort by number; as text, 10 would come before 9.
    auto gun = metinSutunu("Gün", [](const Satir &i) { return ond(i["gun"]).m(1); },
                           {.genislik = 80, .sayisal = true, .sqlSira = "CAST(i.gun AS REAL)"});
    gun.saga = true;
    return {
        sarili(metinSutunu("Personel", "ad_soyad", {.esneklik = 2, .sqlSira = "p.ad_soyad COLLATE TURKCE"})),
        metinSutunu("Tür",
                    [](const Satir &i) {
                        const QString tur = i.metin("tur");
                        const QString etiket = gorunenAd(izinTuruEtiketleri, tur);
                        // A kind without a label comes back from gorunenAd as it went in; the cell
                        // then stays blank instead of showing the raw key.
                        return etiket == tur ? QString() : etiket;
                    },
                    {.genislik = 140, .sqlSira = "i.tur"}),
        tarihSutunu("Başlangıç", "baslangic", {.sqlSira = "i.baslangic"}),
        tarihSutunu("Bitiş", "bitis", {.sqlSira = "i.bitis"}),
        gun,
        sarili(metinSutunu("Açıklama", "aciklama", {.esneklik = 2, .sqlSira = "i.aciklama COLLATE TURKCE"})),
    };
}

IzinlerEkrani::IzinlerEkrani(const EkranBaglami &baglam) : Ekran(baglam)
{
    personel = personelSuzgeci(kap);
    tablo = new UzunTablo(kabuk, veritabaniSaglayici(kap),
                          {.tablo = "personel_izinleri i",
                           .baglar = "JOIN personeller p ON p.id = i.personel_id",
                           .alanlar = "i.*, p.ad_soyad",
                           .sira = {"i.baslangic", "i.olusturma"},
                           .izlenen = {"personel_izinleri", "personeller"},
                           .bos = {.baslik = "İzin kaydı yok", .ikon = "takvim"}},
                          listeSutunlari(), 760);
    tablo->birimVer("izin · Kalan izin yalnız bu yılın yıllık izinlerinden hesaplanır");
    setLayout(sutun({
        new SayfaBasligi(
            *this, {.baslik = "İzinler", .altBaslik = "Personel › İzinler", .ikon = "takvim", .renk = personelRengi},
            eylemDugmeleri(this, tablo, eylemler())),
        new AracSatiri(kabuk, {personel}),
        kalanlar(),
        bosluk(10),
        esnek(new ListeGovdesi(kabuk, tablo)),
    }));

    connect(personel, &SecimTemeli::degisti, this, &IzinlerEkrani::suz);
    connect(personel, &SecimTemeli::degisti, this, &IzinlerEkrani::kalanlariGoster);
    personellerSaglayici(kap).izle(this, [this](const Satirlar &) { kalanlariGoster(); });
    sirketSaglayici(kap).izle(this, [this](const QString &) { suz(); });
}

QList<Eylem<Satir>> IzinlerEkrani::eylemler()
{
    PersonelServisi &servis = personelServisiSaglayici(kap);
    const EylemYetkisi yetki = gizleyen("personel.izin", "İzin girme yetkiniz yok.");
    auto yeni = yeniEylemi(
        "Yeni İzin", [this] { (void)tablo->kaydedileniSec(izinFormuAc(this, kap, {.personelId = personel->deger()})); },
        yetki);
    // Takes the key off the action; it is left to its button.
    yeni.tus = nullptr;
    return {
        yeni,
        duzenleEylemi([this](const Satir &i) { (void)tablo->kaydedileniSec(izinFormuAc(this, kap, {.izin = i})); },
                      yetki),
        {.ad = "Sil", // at once, and so without a key
         .ikon = "sil",
         .tur = DugmeTuru::tehlikeli,
         .yetki = yetki,
         .kayitla = yazarak<Satir>(
             this, [&servis](const Satir &i) { return servis.izinSil(i); }, "İzin silindi.")},
    };
}

// Three lines of them; those of a large staff come by scrolling.
QWidget *IzinlerEkrani::kalanlar()
{
    constexpr int ara = 6;
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    rozetYeri = new Akis({}, 8, ara);
    auto *kaydirma = new Kaydirma(pay(rozetYeri, kenar, 0, kenar, 0));
    // An explicit minimum overrides the one from the size hint, so the layout may squeeze this
    // area when height is short.
    kaydirma->setMinimumHeight(1);
    // A throwaway badge is measured for its height. If that is 20, the limit is 3 * 20 + 2 * 6 =
    // 72, the two gaps being those between the three lines.
    kaydirma->setMaximumHeight(3 * Rozet({}, RozetTuru::notr).sizeHint().height() + 2 * ara);
    return kaydirma;
}

// Refills the badges from the staff list, reusing those that exist: the list only grows, and sayi
// counts how many are in use. Going from five people to one rewrites the first badge and hides the
// other four. Until the staff is loaded sayi stays 0, which hides them all.
void IzinlerEkrani::kalanlariGoster()
{
    qsizetype sayi = 0;
    if (personellerSaglayici(kap).yuklendi())
        for (const Satir &p : personellerSaglayici(kap).deger()) {
            // With nobody chosen every active person gets a badge. Choosing somebody inactive
            // leaves none, though their leaves still show in the table.
            if (!p.bayrak("aktif") || (!personel->deger().isEmpty() && p.metin("id") != personel->deger()))
                continue;
            if (sayi == rozetler.size()) {
                rozetler << new Rozet({}, RozetTuru::notr);
                rozetYeri->ekle(rozetler.last());
            }
            rozetler[sayi]->ver(p.metin("ad_soyad") + ": kalan " + kalanIzin(p).m(1) + " / " +
                                    ond(p["yillik_izin_hakki"]).m(1) + " gün",
                                RozetTuru::notr);
            rozetler[sayi++]->show();
        }
    while (sayi < rozetler.size())
        rozetler[sayi++]->hide();
}

// Builds the filter anew each time, so no condition of an earlier choice lingers. Deleted leaves
// and those of other companies are kept out whatever is chosen; an empty choice adds no condition
// on the person.
void IzinlerEkrani::suz()
{
    UzunSuzgec suzgec;
    suzgec.kapsam.ekle("i.silindi = 0").ekle("i.sirket_id = ?", {sirketSaglayici(kap).deger()});
    if (!personel->deger().isEmpty())
        suzgec.gorunen.ekle("i.personel_id = ?", {personel->deger()});
    tablo->suz(suzgec);
}
