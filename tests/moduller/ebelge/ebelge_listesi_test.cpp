/*
 * Works through the screens of documents that live on the server: incoming invoices, receipts,
 * settings and the archive of former years. Documents are put into the test service, fetched or
 * listed by the screen, and then acted on by its buttons; the outcome is read from the window, the
 * server's tables or the device's database. Anything that would leave the program, such as opening
 * a link or choosing a file, goes through the global disDunya, which the fixture replaces and puts
 * back. While a screen works its buttons are off, so the tests wait for it to be idle before the
 * next step.
 */
#include "moduller/isyeri.h"

#include "cekirdek/zip.h"
#include "moduller/ebelge/eski_belge.h"
#include "ortak/bilesenler/disari.h"

using namespace std::chrono_literals;

namespace {

class SunucudakiBelgeler : public Isyeri {
protected:
    SunucudakiBelgeler()
    {
        // Links are noted instead of opened. The hook refers to this fixture, so it must not
        // outlive it.
        disDunya.ac = [this](const QUrl &adres) {
            acilan = adres.toString();
            return true;
        };
    }
    // Puts back the whole structure, and with it the file choosers that single tests replace.
    ~SunucudakiBelgeler() override { disDunya = onceki; }

    // Selects the first row with this name. Incoming lists name a sender and receipts a recipient,
    // so both columns are asked for. A failed ASSERT leaves only this method, and the calling test
    // goes on.
    void sec(const QString &unvan) // its row
    {
        const QStringList unvanlar = satirlar({"Gönderen", "Alıcı"});
        const auto yer = unvanlar.indexOf(unvan);
        ASSERT_GE(yer, 0) << unvan.toStdString();
        tablo()->satirSec(int(yer));
    }
    bool yazar(const QString &metin)
    {
        return olunca([&] { return pencere->yaziyor(metin); });
    }
    // The button has to exist, as nothing here checks for null; tests wait for buttons that appear
    // later.
    bool acik(const QString &dugme) const { return pencere->dugme(dugme)->isEnabled(); }
    bool bosta() // nothing is being done any more
    {
        // Incoming documents and receipts have different refresh buttons, and the one that is
        // there tells that work has ended by being enabled again.
        const char *dugme = pencere->dugme("Gelenleri Al") ? "Gelenleri Al" : "Durumları Güncelle";
        return olunca([&] { return acik(dugme); });
    }

    // Copied before the constructor's body runs, since members are initialized first, so it still
    // holds the original hooks.
    const DisDunya onceki = disDunya;
    QString acilan;
    const QString marmara = "Marmara Ambalaj Sanayi ve Ticaret Anonim Şirketi";
};

} // namespace

TEST_F(SunucudakiBelgeler, whatWasTypedFromPaperIsNotImportedUnseen)
{
    servis.ebelgeGelsin({{"karsi_unvan", "Ak Et"}, {"karsi_vkn", "7770001112"}, {"belge_no", "GLN1"}});
    servis.ebelgeGelsin({{"karsi_unvan", "Bal Ltd"}, {"karsi_vkn", "8880001112"}, {"belge_no", "GLN2"}});
    servis.ebelgeGelsin({{"karsi_unvan", "Süt AŞ"},
                         {"karsi_vkn", "9990001112"},
                         {"belge_no", "GLN3"},
                         {"tarih", "2026-05-04"}});
    bekle(cihaz.yazici().islem("Fatura", [](IslemKurucu &k) -> Gorev<> {
        // Matches GLN3 by tax number only: it has no e-document number and is dated two days
        // later. That makes it a possible duplicate, and the question below says "olabilir" and
        // names MF7.
        const QString sutcu =
            co_await k.ekle("cariler", {{"kod", "SUT"}, {"unvan", "Süt"}, {"vergi_no", "9990001112"}});
        co_await k.ekle("belgeler", {{"tur", "masraf_faturasi"}, // its number wasn't typed
                                     {"belge_no", "MF7"},
                                     {"tarih", "2026-05-06"},
                                     {"cari_id", sutcu},
                                     {"genel_toplam", "3525.00"}});
        // Account 120 has the tax number of 320 but no invoice, so looking at one account of that
        // number isn't enough. The numbers are typed in small letters and must still match GLN1
        // and GLN2. BAL has no tax number, so only the invoice number can find that one. Each
        // invoice takes its account's code as its own number, which shows in the message which one
        // was found.
        for (const auto &[kod, vkn, no] : {std::tuple("120", "7770001112", ""), // a supplier, who is a customer as well
                                           {"320", "7770001112", "gln1"},
                                           {"BAL", "", "gln2"}}) {
            const QString cari = co_await k.ekle("cariler", {{"kod", kod}, {"unvan", "Ak"}, {"vergi_no", vkn}});
            if (*no)
                co_await k.ekle("belgeler", {{"tur", "alis_faturasi"},
                                             {"belge_no", kod},
                                             {"tarih", "2026-05-04"},
                                             {"cari_id", cari},
                                             {"ebelge_no", no}});
        }
    }));
    ac("/edonusum/gelen");
    pencere->bas("Gelenleri Al");
    ASSERT_TRUE(olunca([&] { return satirlar({"Gönderen"}).contains("Ak Et"); }));
    ASSERT_TRUE(bosta());
    for (const auto &[gonderen, no, kayitli] : {std::tuple("Ak Et", "GLN1", "320"), {"Bal Ltd", "GLN2", "BAL"}}) {
        sec(gonderen);
        pencere->bas("İçe Aktar");
        EXPECT_TRUE(yazar(QString("%1 — %2 alış faturası olarak kaydedilsin mi?\nCari VKN ile bulunur, yoksa açılır; "
                                  "stok kodu/barkodu eşleşen satırlar stoğa girer.\n\nBu fatura zaten kayıtlı (%3). "
                                  "Önce onu silin, yoksa borç ve stok iki kez yazılır; bu, aktarılmasa da birkaç gün "
                                  "sonra kendiliğinden alış faturası olur.")
                              .arg(gonderen, no, kayitli)));
        tusla(Qt::Key_Escape);
        // The question has to be gone before the next row is chosen, or the keys and buttons would
        // still go to it.
        ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    }
    // Locked only now, so the two questions above come without the paragraph about the lock. GLN3
    // is dated 2026-05-04, before the lock's end on 2026-05-31.
    bekle(cihaz.yazici().islem("Kilit", [](IslemKurucu &k) -> Gorev<> {
        co_await k.ekle("ayarlar", {{"anahtar", "donem_kilit_tarihi"}, {"deger", "2026-05-31"}});
    }));
    sec("Süt AŞ");
    pencere->bas("İçe Aktar");
    EXPECT_TRUE(yazar("Süt AŞ — GLN3 alış faturası olarak kaydedilsin mi?\nCari VKN ile bulunur, yoksa açılır; stok "
                      "kodu/barkodu eşleşen satırlar stoğa girer.\n\nBu fatura numarasız girilmiş olabilir (MF7, Süt). "
                      "Önce onu silin, yoksa borç ve stok iki kez yazılır; bu, aktarılmasa da birkaç gün sonra "
                      "kendiliğinden alış faturası olur.\n\n⚠  31.05.2026 ve öncesi kilitli (dönem kilidi). Bu işlem "
                      "yine de yapılır ve o dönemin KDV'sini değiştirir."));
}

TEST_F(SunucudakiBelgeler, goodsThatCameWithADispatchNoteAreNotImportedUnseen)
{
    servis.ebelgeGelsin({{"karsi_unvan", "Ak Et"}, {"karsi_vkn", "7770001112"}, {"belge_no", "GLN1"}});
    bekle(cihaz.yazici().islem("İrsaliyeler", [](IslemKurucu &k) -> Gorev<> {
        const QString cari = co_await k.ekle("cariler", {{"kod", "320"}, {"unvan", "Ak"}, {"vergi_no", "7770001112"}});
        // AI1 is still to be invoiced and AI2 already is, so the question may name AI1 alone.
        for (const auto &[no, faturalandi] : {std::pair("AI1", 0), {"AI2", 1}})
            co_await k.ekle("belgeler", {{"tur", "alis_irsaliyesi"},
                                         {"belge_no", no},
                                         {"tarih", "2026-05-04"},
                                         {"cari_id", cari},
                                         {"faturalandi", faturalandi}});
    }));
    ac("/edonusum/gelen");
    pencere->bas("Gelenleri Al");
    ASSERT_TRUE(olunca([&] { return satirlar({"Gönderen"}).contains("Ak Et"); }));
    ASSERT_TRUE(bosta());
    sec("Ak Et");
    pencere->bas("İçe Aktar");
    EXPECT_TRUE(yazar("Ak Et — GLN1 alış faturası olarak kaydedilsin mi?\nCari VKN ile bulunur, yoksa açılır; stok "
                      "kodu/barkodu eşleşen satırlar stoğa girer.\n\nBu firmanın AI1 numaralı irsaliyesi "
                      "faturalanmadı. Bu fatura onunsa borç ve stok iki kez yazılır; aktardıktan sonra irsaliyeyi "
                      "silin."));

    // A month's deliveries come with one invoice.
    tusla(Qt::Key_Escape);
    ASSERT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
    bekle(cihaz.yazici().islem("İrsaliye", [](IslemKurucu &k) -> Gorev<> {
        // The card was made in an earlier transaction and its id stayed there, so it is looked up
        // by its code.
        const QVariant cari = (co_await k.veritabani.oku("SELECT id FROM cariler WHERE kod = '320'"))[0]["id"];
        co_await k.ekle("belgeler",
                        {{"tur", "alis_irsaliyesi"}, {"belge_no", "AI3"}, {"tarih", "2026-05-05"}, {"cari_id", cari}});
    }));
    // The row is still selected. With two open notes the wording turns to the plural and the later
    // one comes first, AI3 of 5 May before AI1 of 4 May.
    pencere->bas("İçe Aktar");
    EXPECT_TRUE(yazar("Ak Et — GLN1 alış faturası olarak kaydedilsin mi?\nCari VKN ile bulunur, yoksa açılır; stok "
                      "kodu/barkodu eşleşen satırlar stoğa girer.\n\nBu firmanın faturalanmamış irsaliyeleri var: "
                      "AI3, AI1. Bu faturada olanların borcu ve stoğu iki kez yazılır; aktardıktan sonra onları "
                      "silin."));
}

TEST_F(SunucudakiBelgeler, anIncomingInvoiceIsFetchedReadAnsweredAndImported)
{
    // How the sender below must appear: on one line, with the line break and the tab each turned
    // into a space, and the direction mark and the control character gone. The tags stay as plain
    // text, for a label that took them as markup would show other words.
    const QString yabanci = "<b>Kara & Ak</b> \"Ltd\"";
    servis.ebelgeGelsin({{"karsi_unvan", "<b>Kara &\r\n\u202EAk</b>\t\"Ltd\"\x01"},
                         {"karsi_vkn", "7770001112"},
                         {"belge_no", "<i>GLN</i>1"}});
    ac("/edonusum/gelen");
    pencere->bas("Gelenleri Al");
    // The one added above and the two that the service starts with.
    EXPECT_TRUE(yazar("Gelen kutusu güncellendi: 3 yeni gelen belge."));
    ASSERT_TRUE(olunca([&] { return satirlar({"Gönderen"}).contains(yabanci); }));
    ASSERT_TRUE(bosta());

    // Nothing is selected yet, and the PDF needs a row. Return on the selected row then opens it.
    EXPECT_FALSE(acik("PDF"));
    sec(yabanci);
    tablo()->setFocus();
    tusla(Qt::Key_Return);
    EXPECT_TRUE(olunca([&] { return acilan.startsWith("https://") && acilan.endsWith("1.pdf"); }));

    // Set for many requests, so that trying again doesn't get through either; kusurlariSil ends it
    // below.
    servis.kusurVer("senkron/gonder", Kusur::sunucuHatasi, 9); // it may be the card of this supplier that waits
    // Gives the device something unsent. Importing syncs first, and it has to stop when that
    // fails, as the server might otherwise open a second card for a supplier it doesn't know of
    // yet.
    bekle(cihaz.yazici().islem("Yeni cari", [](IslemKurucu &k) -> Gorev<> {
        co_await k.ekle("cariler", {{"kod", "YENI"}, {"unvan", "Yeni"}});
    }));
    pencere->bas("İçe Aktar");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Aktar"); }));
    pencere->bas("Aktar");
    EXPECT_TRUE(yazar("Yapılmadı, çünkü kayıtlar sunucuyla eşitlenemedi: Sunucuda bir hata oluştu."));
    ASSERT_TRUE(bosta());
    servis.kusurlariSil();

    pencere->bas("İçe Aktar");
    EXPECT_TRUE(yazar(yabanci + " — <i>GLN</i>1 alış faturası olarak kaydedilsin mi?\n"
                                "Cari VKN ile bulunur, yoksa açılır; stok kodu/barkodu eşleşen satırlar "
                                "stoğa girer."));
    pencere->bas("Aktar");
    EXPECT_TRUE(yazar("Alış faturası oluşturuldu. Yeni cari açıldı: " + yabanci +
                      "\nStok kartı bulunamayan 1 satır stoğa girmedi: Koli, 40 x 30 x 25"));
    ASSERT_TRUE(bosta());
    // An invoice that was imported can't be imported again from here.
    EXPECT_FALSE(acik("İçe Aktar"));
    EXPECT_TRUE(olunca([&] { // it comes by itself
        return !bekle(cihaz.vt().oku("SELECT 1 FROM belgeler WHERE tur = 'alis_faturasi' AND ebelge_no = ?",
                                     {"<i>GLN</i>1"}))
                    .isEmpty();
    }));

    pencere->bas("Red");
    // Confirms with an empty reason. The form stays open after the message, so the reason can be
    // typed straight into it.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(yazar("Red gerekçesi boş olamaz."));
    yazdir(" Mal gelmedi ");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(yazar("Fatura reddedildi."));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Sil"); })); // it is in the books
    pencere->bas("Sil");
    EXPECT_TRUE(yazar("Alış Faturası silindi."));
    ASSERT_TRUE(bosta());
    EXPECT_FALSE(acik("Red"));
    EXPECT_FALSE(acik("Kabul"));
    // What the server keeps has lost the spaces typed around it.
    EXPECT_EQ(servis.oku("SELECT durum_aciklama FROM servis_ebelgeler WHERE yanit = 'red'")[0][0].toString(),
              "Mal gelmedi");
}

TEST_F(SunucudakiBelgeler, anAnswerThatGotLostIsNotGivenTwice)
{
    const auto kabulEt = [&] {
        pencere->bas("Kabul");
        pencere->bas("Kabul et");
    };
    // Counted in the server's own table, so it tells what really happened, whatever the window
    // says.
    const auto kabuller = [&] { return servis.oku("SELECT 1 FROM servis_ebelgeler WHERE yanit = 'kabul'").size(); };
    ac("/edonusum/gelen");
    sec(marmara);
    // Without a connection the request can't have left, so the message is a plain one and not the
    // one about an unknown outcome.
    servis.dur(); // nothing can have happened
    kabulEt();
    EXPECT_TRUE(yazar("E-belge işlemleri için internet bağlantısı gerekli."));
    ASSERT_TRUE(bosta());
    EXPECT_TRUE(tablo()); // its rows stay
    servis.basla();
    EXPECT_EQ(kabuller(), 0);

    // With reddeder the server answers that it refused, so the outcome is known and the list isn't
    // asked again. With ulasmaz and gecitHatasi no usable answer comes, so the window says so and
    // fetches the list once. After ulasmaz the invoice can still be accepted; after gecitHatasi it
    // already is. That one has to be last, because it uses up the invoice that the rounds share.
    for (const Kusur kusur : {Kusur::reddeder, Kusur::ulasmaz, Kusur::gecitHatasi}) {
        const QString id = servis
                               .oku("SELECT id FROM servis_ebelgeler WHERE durum = 'gelen' AND yon = 'gelen' AND"
                                    " profil = 'TICARIFATURA'")[0][0]
                               .toString();
        servis.kusurVer("ebelge/belgeler/" + id + "/yanit", kusur);
        const int liste = servis.istekSayisi("ebelge/belgeler");
        kabulEt();
        const QString bilinmiyor =
            "Sunucudan yanıt gelmedi. İşlemin yapılıp yapılmadığı bilinmiyor; yeniden denemeden önce listeye bakın.";
        // Waits for the work to begin. Without this, bosta() could be true before the request had
        // even started.
        ASSERT_TRUE(olunca([&] { return !acik("Gelenleri Al"); }));
        ASSERT_TRUE(bosta());
        EXPECT_EQ(pencere->yaziyor(bilinmiyor), kusur != Kusur::reddeder);
        EXPECT_EQ(servis.istekSayisi("ebelge/belgeler") - liste, kusur == Kusur::reddeder ? 0 : 1);
        EXPECT_EQ(acik("Kabul"), kusur != Kusur::gecitHatasi); // there it was done, as the list says now
        // Replaces the notice, so that the next round can't find the text of this one.
        bildir(kabukta(), "…");
    }
    EXPECT_EQ(kabuller(), 1);
}

TEST_F(SunucudakiBelgeler, aReceiptIsFollowedToItsEndAndCancelled)
{
    const Satir cari = bekle(cihaz.vt().oku("SELECT id, unvan FROM cariler WHERE vergi_no <> '' LIMIT 1"))[0];
    const QString gun = Bicim::sunucuTarih(QDate::currentDate());
    // Makes the service move documents on almost at once, so a single refresh already finds the
    // final state.
    servis.ebelgeSeyri(1ms);
    // Made by a direct request, without the receipt window. No withholding is given, so the amount
    // is 1000 + 20 percent = 1200.
    bekle(apiSaglayici(cihaz.kap())
              .post("ebelge/smm",
                    QJsonObject{{"cari_id", cari.metin("id")},
                                {"tarih", gun},
                                {"satirlar", QJsonArray{QJsonObject{
                                                 {"ad", "Danışmanlık"}, {"brut", "1000"}, {"kdv_orani", 20}}}}}));
    ac("/edonusum/esmm");
    pencere->bas("Durumları Güncelle");
    EXPECT_TRUE(yazar("Durumlar güncellendi."));
    listede({"Alıcı", "Tutar", "Durum"}, {cari.metin("unvan") + "|1.200,00 ₺|Başarılı"});
    ASSERT_TRUE(bosta());

    sec(cari.metin("unvan"));
    pencere->bas("WhatsApp");
    // The document's link is itself a part of the WhatsApp address, so its slash arrives as %2F.
    EXPECT_TRUE(olunca([&] { return acilan.startsWith("https://wa.me/") && acilan.contains("ebelge%2FAKS"); }));
    pencere->bas("İptal");
    // The screen counts as busy while the question is still open, before anything has been sent.
    EXPECT_FALSE(acik("Durumları Güncelle"));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("İptal et"); }));
    pencere->bas("İptal et");
    EXPECT_TRUE(yazar("e-Serbest Meslek Makbuzu iptal edildi."));
    listede({"Durum"}, {"İptal"});
    ASSERT_TRUE(bosta());
    EXPECT_FALSE(acik("İptal"));
    pencere->bas("Yeni Makbuz");
    EXPECT_TRUE(Katman::acikMi(kabukta()));
}

TEST_F(SunucudakiBelgeler, theListFollowsItsFiltersOrSaysWhatItNeeds)
{
    ac("/edonusum/gelen");
    const auto hepsi = satirlar({"Gönderen"});
    ara("marmara");
    listede({"Gönderen"}, {marmara});
    EXPECT_TRUE(pencere->yaziyor("1 belge"));

    servis.dur(); // the rows would stand below a filter that is not theirs
    // Adds to the text already in the search box, making "marmara ambalaj". The same row fits it,
    // so the list after the retry also shows that the filter was kept.
    yazdir(" ambalaj");
    ASSERT_TRUE(yazar("E-belge listesi için internet bağlantısı gerekli."));
    EXPECT_FALSE(tablo());
    servis.basla();
    pencere->bas("Tekrar dene");
    ASSERT_TRUE(olunca([&] { return tablo(); }));
    listede({"Gönderen"}, {marmara});

    // Coming back to the screen asks again, and says nothing when that fails.
    rotaAc(kabukta(), "/cari");
    // The answer will be unreadable. The rows shown before are still right for the filter, so they
    // stay and no retry is offered.
    servis.kusurVer("ebelge/belgeler", Kusur::cop);
    const int istek = servis.istekSayisi("ebelge/belgeler");
    rotaAc(kabukta(), "/edonusum/gelen");
    ASSERT_TRUE(olunca([&] { return servis.istekSayisi("ebelge/belgeler") > istek; }));
    // The answer has to be dealt with first. Until then the old rows are there anyway, and the
    // checks below would prove nothing.
    cihaz.yanitlariAl(servis);
    EXPECT_EQ(satirlar({"Gönderen"}), QStringList{marmara});
    EXPECT_FALSE(pencere->dugme("Tekrar dene"));
}

TEST_F(SunucudakiBelgeler, allDocumentsOfTheFilterGoToExcel)
{
    // More than the 50 rows the screen loads at first, so that the export has to fetch the rest.
    // With the two from the start that makes 122, and the search leaves those two out.
    for (int i = 0; i < 120; ++i)
        servis.ebelgeGelsin({{"karsi_unvan", QString("Tedarikçi %1").arg(i)}});
    ac("/edonusum/gelen");
    pencere->bas("Gelenleri Al");
    ASSERT_TRUE(yazar("Gelen kutusu güncellendi: 122 yeni gelen belge."));
    ara("Tedarikçi");
    ASSERT_TRUE(yazar("İlk 50 / 120 belge"));
    ASSERT_TRUE(bosta());
    // Exporting needs a selection. Selecting the 50 loaded rows stands for the whole filter, which
    // is why the button then says 120.
    EXPECT_FALSE(acik("Excel"));
    QTest::mouseClick(tablo(), Qt::LeftButton, {}, {18, 18}); // selects all
    EXPECT_TRUE(pencere->yaziyor("İlk 50 / 120 belge · 50 seçili · Excel'e filtredeki 120 belgenin hepsi aktarılır"));

    const QString yol = klasor.filePath("liste.xlsx");
    // Stands in for the save dialog. The path is copied into the hook, which stays in disDunya
    // after this line.
    disDunya.kayitYeriSec = [=](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return yol; };
    pencere->bas("Excel (120)");
    ASSERT_TRUE(yazar("Excel dosyası kaydedildi."));
    QFile dosya(yol);
    ASSERT_TRUE(dosya.open(QIODevice::ReadOnly));
    const QByteArray sayfa = ZipOkuyucu(dosya.readAll()).ac("xl/worksheets/sheet1.xml")->readAll();
    // The "<" ends the name in the sheet's XML. Without it "Tedarikçi 1" would also be found in 10
    // to 19 and in 100 to 119, 31 times in all. Exactly one each means that no page was left out
    // or written twice.
    for (int i = 0; i < 120; ++i)
        EXPECT_EQ(sayfa.count(QString("Tedarikçi %1<").arg(i).toUtf8()), 1) << i;
}

TEST_F(SunucudakiBelgeler, theSettingsShowWhatTheServiceKeeps)
{
    rotaAc(kabukta(), "/edonusum/ayarlar");
    ASSERT_TRUE(yazar("Fatura görünümü (logo)"));
    auto *eposta = static_cast<QAbstractButton *>(alan("e-Fatura / e-Arşiv gönderilince müşteriye e-posta at"));
    EXPECT_TRUE(eposta->isChecked()); // as long as nobody has said otherwise

    eposta->setFocus();
    tusla(Qt::Key_Space);
    EXPECT_TRUE(yazar("Fatura e-postası kapatıldı."));
    EXPECT_TRUE(olunca([&] { return eposta->isEnabled(); }));
    // The box is disabled during the request, which takes the focus from a widget. It has to come
    // back, as the next Space goes to whatever has the focus.
    EXPECT_TRUE(eposta->hasFocus());
    servis.kusurVer("ebelge/ayarlar/musteri-eposta", Kusur::reddeder);
    tusla(Qt::Key_Space);
    EXPECT_TRUE(olunca([&] { return eposta->isEnabled(); }));
    // The server refused the change, so the box shows again what is kept there: off.
    EXPECT_FALSE(eposta->isChecked());

    const QString gorsel = klasor.filePath("logo.png");
    QImage resim(40, 20, QImage::Format_RGB32);
    resim.fill(Qt::red);
    resim.save(gorsel);
    disDunya.dosyaSec = [=](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return gorsel; };
    pencere->bas("Logo Yükle");
    EXPECT_TRUE(yazar("Logo yüklendi."));
    // The button to remove the logo is there only while there is one, so it also tells that the
    // upload has reached the screen.
    ASSERT_TRUE(olunca([&] { return pencere->dugme("Logoyu Kaldır") && acik("Logoyu Kaldır"); }));
    pencere->bas("Logoyu Kaldır");
    EXPECT_TRUE(yazar("Logo kaldırıldı."));
    EXPECT_TRUE(olunca([&] { return !pencere->dugme("Logoyu Kaldır"); }));
    pencere->bas("Görünümü Önizle");
    EXPECT_TRUE(olunca([&] { return acilan == "https://zelmora.test/ebelge/onizleme.pdf"; }));
}

TEST_F(SunucudakiBelgeler, documentsOfFormerYearsGoInOneArchive)
{
    // Writes a file into the test's folder and returns its full path. The file is closed on
    // return, so its content is on disk before anyone reads it.
    const auto yaz = [&](const QString &ad, const QByteArray &icerik) {
        QFile dosya(klasor.filePath(ad));
        EXPECT_TRUE(dosya.open(QIODevice::WriteOnly));
        dosya.write(icerik);
        return dosya.fileName();
    };
    QStringList secilen{yaz("ağustos.xml", "<Invoice/>"), yaz("eylül.xml", "<Invoice>2</Invoice>")};
    // Refers to the list instead of copying it, so changing secilen later changes what the next
    // press chooses.
    disDunya.dosyalarSec = [&](QPointer<QWidget>, DosyaIstegi) -> Gorev<QStringList> { co_return secilen; };

    // Several files are packed into one archive and keep their names, Turkish letters included. A
    // single zip goes as it is under its own name, even with the ending in capitals.
    ZipOkuyucu paket(eskiBelgePaketi(secilen).bayt);
    EXPECT_EQ(paket.ac("eylül.xml")->readAll(), "<Invoice>2</Invoice>");
    EXPECT_EQ(eskiBelgePaketi({yaz("2019.ZIP", "PK")}).ad, "2019.ZIP");

    rotaAc(kabukta(), "/edonusum/eski-belgeler");
    ASSERT_TRUE(yazar("Henüz yükleme yok"));
    pencere->bas("Dosya Seç ve Yükle");
    EXPECT_TRUE(yazar("2 dosya arşive gönderildi. İşlenince aşağıdaki listede \"Başarılı\" görünür."));
    ASSERT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi() == 1 && acik("Dosya Seç ve Yükle"); }));

    // Whether it arrived is not known, but the list tells.
    servis.kusurVer("ebelge/eski-belge", Kusur::yanitsizKapat);
    pencere->bas("Dosya Seç ve Yükle");
    EXPECT_TRUE(yazar("Sunucudan yanıt gelmedi. Dosyanın ulaşıp ulaşmadığı bilinmiyor; yeniden yüklemeden önce listeye "
                      "bakın."));
    // The second row shows that the upload did arrive although no answer came. The list has to be
    // fetched again after such an error for this to be seen.
    EXPECT_TRUE(olunca([&] { return tablo() && tablo()->satirSayisi() == 2 && acik("Dosya Seç ve Yükle"); }));

    QFile buyuk(yaz("buyuk.zip", "PK"));
    // One byte over the limit, without writing that much data. It is refused before anything is
    // sent, so the request count stays the same.
    buyuk.resize(EskiBelgePaketi::enBuyuk + 1);
    secilen = {buyuk.fileName()};
    const int istek = servis.istekSayisi("ebelge/eski-belge");
    pencere->bas("Dosya Seç ve Yükle");
    EXPECT_TRUE(yazar("Dosya 100 MB'ı geçemez; belgeleri birkaç parçada yükleyin."));
    EXPECT_EQ(servis.istekSayisi("ebelge/eski-belge"), istek);
}
