/*
 * Shows the company's stores in a table and lets the user add, edit, test and delete them. The
 * rows come from the shared accounts provider through oku(). Tests and deletions run through
 * `icerik`, which does one at a time and has the accounts read again afterwards. The form goes its
 * own way: formuAc() reads the accounts before opening it and renews them once it has closed.
 */
#include "magazalar_ekrani.h"

#include "cekirdek/json.h"
#include "magaza_formu.h"
#include "ortak/bilesenler/eylemler.h"
#include "ortak/simdiki_hali.h"
#include "pazaryeri_rengi.h"

// ---------------------------------------------------------------- columns
static QString fiyatKurali(const QJsonObject &m)
{
    // Only "yuzde" and "sabit" use the number, as a percentage and as an amount in TL. Any other
    // rule, an empty one too, reads as the plain card price.
    const QString tip = alanMetni(m, "fiyat_tipi");
    const Ondalik deger = ond(m["fiyat_deger"].toVariant());
    if (tip == "yuzde")
        return "Kart fiyatı + %" + Bicim::miktar(deger);
    return tip == "sabit" ? "Kart fiyatı + " + Bicim::tutar(deger) + " TL" : "Kart fiyatı";
}

static std::pair<QString, RozetTuru> magazaDurumu(const QJsonObject &m)
{
    // An error outranks the switch: a closed store whose last run failed shows "Hata" and not
    // "Kapalı".
    if (!alanMetni(m, "son_hata").isEmpty())
        return {"Hata", RozetTuru::hata};
    return json::bayrak(m["aktif"]) ? std::pair("Açık", RozetTuru::basari) : std::pair("Kapalı", RozetTuru::notr);
}

static QList<Sutun<QJsonObject>> magazaSutunlari()
{
    // Only the text of the date column is replaced: it shows the time as well, and a dash for a
    // store whose orders were never fetched.
    auto kontrol = tarihSutunu("Son sipariş kontrolü", uye("son_siparis_cekim"), {.genislik = 170});
    kontrol.metin = [](const QJsonObject &m) {
        const QVariant an = m["son_siparis_cekim"].toVariant();
        return an.toString().isEmpty() ? "—" : Bicim::tarihSaat(an);
    };
    auto durum = rozetSutunu("Durum", &magazaDurumu, {.genislik = 110});
    // The capture copies the original cell function before the assignment replaces it, so the new
    // one can call it for the badge and add a tooltip. That is the error if there is one, else the
    // result of the last test.
    durum.hucre = [rozetli = durum.hucre](const QJsonObject &m) {
        Hucre h = rozetli(m);
        const QString hata = alanMetni(m, "son_hata");
        h.ipucu = hata.isEmpty() ? alanMetni(m, "son_test_sonuc") : hata;
        return h;
    };
    return {
        sarili(metinSutunu("Mağaza", uye("ad"), {.esneklik = 2})),
        metinSutunu("Pazaryeri", uye("saglayici_ad"), {.genislik = 150}),
        metinSutunu("Fiyat", &fiyatKurali, {.genislik = 190}),
        miktarSutunu("Güvenlik stoku", uye("guvenlik_stoku"), {.genislik = 130}),
        kontrol,
        durum,
    };
}

// ---------------------------------------------------------------- screen
MagazalarEkrani::MagazalarEkrani(const EkranBaglami &baglam) : Ekran(baglam), hesaplar(pazaryeriHesaplariSaglayici(kap))
{
    tablo = new VeriTablosu<QJsonObject>(kabuk, magazaSutunlari(), 760,
                                         [](const QJsonObject &m) { return alanMetni(m, "id"); });
    tablo->birimVer("mağaza");
    tablo->bosVer(
        new BosDurum({.baslik = "Mağaza yok",
                      .aciklama = "Pazaryeri hesabınızı ekleyin. Denemek için \"Deneme Mağazası\" seçebilirsiniz.",
                      .ikon = "pazaryeri"}));
    icerik = new PazaryeriIcerigi(kap, [this](auto) { return oku(); }, tablo);

    const EylemYetkisi yetki = solduran("pazaryeri.ayarlar", "Pazaryeri ayarları yetkiniz yok.");
    // A null string lets the action go ahead; a text holds it back and is the reason given.
    const auto islemVar = [this] { return icerik->degistiriliyor() ? "Önceki işlem sürüyor." : QString(); };
    auto silme =
        silEylemi<QJsonObject>(sorarak<QJsonObject>(this,
                                                    {"Mağazayı sil", "Sil",
                                                     [](const QJsonObject &m) {
                                                         return alanMetni(m, "ad") +
                                                                " mağazası ve ürün eşlemeleri silinsin mi? Alınmış "
                                                                "siparişler silinmez.";
                                                     }},
                                                    [this](const QJsonObject &m) { sil(m); }),
                               yetki);
    silme.simdiDegil = islemVar;
    // Testing and deleting wait for `islemVar`. Adding and editing don't: formuAc() has a guard of
    // its own.
    const QList<Eylem<QJsonObject>> eylemler{
        yeniEylemi<QJsonObject>(
            "Yeni Mağaza", [this] { (void)formuAc({}); }, yetki),
        duzenleEylemi<QJsonObject>([this](const QJsonObject &m) { (void)formuAc(m); }, yetki),
        {.ad = "Bağlantıyı Test Et",
         .ikon = "tamam",
         .yetki = yetki,
         .kayitla = [this](const QJsonObject &m) { testEt(m); },
         .simdiDegil = islemVar},
        silme,
    };
    setLayout(listeSayfasi(this,
                           {.baslik = "Mağazalar",
                            .altBaslik = "E-Ticaret / Pazaryeri › Mağazalar",
                            .ikon = "pazaryeri",
                            .renk = pazaryeriRengi},
                           {}, tablo, eylemler,
                           notuyla(kabuk,
                                   "Mağaza = bir pazaryerindeki satıcı hesabınız. Stok ve fiyatlar eşlenmiş ürünler "
                                   "için kendiliğinden gönderilir, siparişler 5 dakikada bir alınır.",
                                   icerik)));
    connect(icerik, &YuklenenIcerik::durumDegisti, tablo, &TabloGorunumu::secimDegisti); // for the buttons
}

// Reading and showing are separate steps: the function returned here holds the answer and fills
// the table when it is called.
Gorev<YuklenenIcerik::Goster> MagazalarEkrani::oku()
{
    const QJsonObject yanit = co_await hesaplar.oku();
    co_return YuklenenIcerik::Goster([this, yanit] { tablo->satirlariVer(nesneler(yanit["hesaplar"])); });
}

// The store is taken by value because the coroutine outlives the call, while the buttons pass a
// reference.
Gorev<> MagazalarEkrani::formuAc(QJsonObject magaza)
{
    // A second click while the accounts are being read does nothing. The flag covers the reading
    // only, and it is lowered before the failure check so that a failed attempt doesn't block the
    // next one.
    if (std::exchange(formAciliyor, true))
        co_return;
    hesaplar.yenile(); // others may have changed its prices since the list was read, and the form saves all of it
    const auto yanit = co_await yaz(this, [&h = hesaplar] { return h.oku(); });
    formAciliyor = false;
    if (!yanit)
        co_return;
    // The row that was clicked may be out of date, so the form gets the store as the fresh answer
    // has it.
    magaza = simdikiHali(nesneler((*yanit)["hesaplar"]), magaza);
    co_await formAc(this, new MagazaFormu(kap, magaza, *yanit));
    hesaplar.yenile(); // also when the user gave up: what got no answer may have been saved
}

// A failed test arrives as an ordinary answer with `ok` false. Throwing its message makes
// degistir() treat it as a failure; otherwise the same message is the success text.
void MagazalarEkrani::testEt(const QJsonObject &magaza)
{
    (void)icerik->degistir(
        [&api = apiSaglayici(kap), yol = hesapYolu(alanMetni(magaza, "id"), "test")]() -> Gorev<QString> {
            const QJsonObject yanit = co_await api.post(yol);
            const QString mesaj = alanMetni(yanit, "mesaj");
            if (!json::bayrak(yanit["ok"]))
                throw KuralHatasi(mesaj);
            co_return mesaj;
        });
}

// The empty text means that success isn't announced. The path is made up front, so the reference
// to the store isn't needed once the call has returned.
void MagazalarEkrani::sil(const QJsonObject &magaza)
{
    (void)icerik->degistir([&api = apiSaglayici(kap), yol = hesapYolu(alanMetni(magaza, "id"))]() -> Gorev<QString> {
        co_await api.sil(yol);
        co_return QString();
    });
}
