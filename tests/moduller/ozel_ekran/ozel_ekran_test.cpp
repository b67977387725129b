/*
 * Drives the custom screen at /ozel/arac_bakim through its window: records are entered, searched,
 * filtered, reported on, deleted and imported from a file. The fixture opens the screen and
 * answers the file chooser with a path of its own, so a test writes that file and then presses the
 * button. Changes by other devices are made at the service and are brought over by a session
 * refresh or a sync; whether that happens before or after a form is opened matters to the tests
 * about shared editing. Results are read from the window, the device's database or the service.
 */
#include "moduller/isyeri.h"

#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/sabit_deger.h"
#include "ortak/donem.h"
#include "ozel_denemesi.h"

namespace {
class OzelEkran : public Isyeri {
protected:
    OzelEkran()
    {
        disDunya.dosyaSec = [this](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return yol; };
        ac("/ozel/arac_bakim");
    }
    ~OzelEkran() override { disDunya.dosyaSec = eski; }

    // Takes the first description of the session, so there must be at least one; after
    // ekranKalksin() it can't be relied on.
    QJsonObject tanim() { return cihaz.oturum().deger().bilgi->ozelEkranlar().first(); }
    void tanimDegissin(const std::function<void(QJsonArray &alanlar)> &degistir) // at the service
    {
        // JSON objects and arrays are copied out here, so each level has to be written back into
        // the one above it. The version goes up by one, and the refresh comes after the post
        // because the session learns of the new description that way.
        QJsonObject yeni = tanim();
        QJsonObject icerik = yeni["tanim"].toObject();
        QJsonArray alanlar = icerik["alanlar"].toArray();
        degistir(alanlar);
        icerik["alanlar"] = alanlar;
        yeni["tanim"] = icerik;
        yeni["surum"] = yeni["surum"].toInt() + 1;
        servis.baskaCihaz("POST", "ozel-ekranlar", yeni);
        bekle(cihaz.oturum().benYenile());
    }
    void ekranKalksin()
    {
        servis.baskaCihaz("DELETE", "ozel-ekranlar/arac_bakim");
        bekle(cihaz.oturum().benYenile());
    }
    bool altinda(const QString &metin) const
    {
        return olunca([&] { return pencere->yaziyor(metin); });
    }
    QString hesaplanan() const // what the formula shows
    {
        // The first fixed value in the window is taken, which is enough for a form with one
        // formula; without any the text is empty.
        for (const QWidget *w : pencere->findChildren<QWidget *>())
            if (const auto *sonuc = dynamic_cast<const SabitDeger *>(w))
                return sonuc->accessibleName();
        return {};
    }
    void raporlar(Qt::Key tus = Qt::Key_Right)
    {
        // The arrow key goes to whatever has the focus, so the visible switch gets it first. Right
        // leads from the list to the reports, Left leads back.
        for (auto *s : pencere->findChildren<DilimliSecim *>())
            if (s->isVisible())
                s->setFocus();
        tusla(tus);
    }
    void suz(const QString &ilkSecenek, int yer)
    {
        // A filter is recognised by its first entry, the one that lets everything through, such as
        // "Tüm İşlem"; the position counts from that entry as 0.
        for (auto *s : hepsi<FiltreSecimi<>>(*pencere))
            if (s->isVisible() && s->itemText(0) == ilkSecenek)
                secenegeGit(s, yer);
    }
    void dosyadanAl(const QByteArray &veri, const QString &dugme)
    {
        QFile d(yol);
        ASSERT_TRUE(d.open(QIODevice::WriteOnly));
        d.write(veri);
        // Closed before the button is pressed, so that the whole content is on the disk when the
        // screen reads it. The button awaited below carries the number of records that can be
        // imported, so waiting for it also checks how the file was understood.
        d.close();
        pencere->bas("Excel'den Al");
        EXPECT_TRUE(olunca([&] { return pencere->dugme(dugme); }));
    }
    // Counts at the device, not at the service, and leaves out records that are only marked as
    // deleted.
    int adet() { return bekle(cihaz.vt().oku("SELECT COUNT(*) FROM ozel_kayitlar WHERE silindi = 0"))[0][0].toInt(); }

    // Member initialisers run before the constructor's body, so this holds the chooser as it was
    // before it was replaced.
    const decltype(disDunya.dosyaSec) eski = disDunya.dosyaSec;
    const QString yol = klasor.filePath("kayitlar.csv");
};
} // namespace

TEST_F(OzelEkran, aRecordIsEnteredFoundAndDeleted)
{
    const int once = tablo()->satirSayisi();
    tablo()->setFocus();
    tusla(Qt::Key_F2);
    doldur("Plaka", "35 YENİ 1");
    sec("İşlem", "Onarım");
    sectir("Servis", "Yakamoz");
    doldur("İşçilik", "1250,5");
    EXPECT_EQ(hesaplanan(), "1.250,50");
    doldur("Parça", "10");
    EXPECT_EQ(hesaplanan(), "1.260,50");
    // Typed on in the field that still has the focus: "10" becomes "100", and 1.250,50 + 100 gives
    // 1.350,50. The total has to follow each key, not only a finished field.
    yazdir("0");
    EXPECT_EQ(hesaplanan(), "1.350,50");
    doldur("Notlar", "ilk bakım");
    kaydet("Kaydedildi.");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == once + 1; }));

    ara("ilk BAKIM");
    const QString bugun = QDate::currentDate().toString("dd.MM.yyyy");
    listede({"Tarih", "Plaka", "İşlem", "Toplam"}, {bugun + "|35 YENİ 1|Onarım|1.350,50"});
    EXPECT_TRUE(altinda(QString("1 kayıt (toplam %1)").arg(once + 1)));
    raporlar();
    // The search still holds in the report, so the month has one record: its count, labour, parts
    // and total. The name of the month is put before the year, as in "Mar 2024".
    listede({}, {QString(QDate::currentDate().toString("yyyy"))
                     .prepend(' ')
                     .prepend(ayKisaltmasi(QDate::currentDate().month())) +
                 "|1|1.250,50|100,00|1.350,50"});
    EXPECT_TRUE(altinda("1 grup · 1 kayıt"));
    // A row of the report is a group and not a record, so there is nothing to delete.
    EXPECT_FALSE(pencere->dugme("Sil")->isEnabled());
    pencere->bas("Araca göre");
    listede({}, {"35 YENİ 1|1|1.350,50"});
    raporlar(Qt::Key_Left);

    // Back in the list the search still leaves only the new record, so row 0 is that one, and
    // after the deletion no row is left.
    satirda(0, Qt::Key_Delete);
    ASSERT_TRUE(altinda("Seçili kayıt silinsin mi?"));
    pencere->bas("Sil");
    EXPECT_TRUE(altinda("Kayıt silindi."));
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 0; }));
}

TEST_F(OzelEkran, theFiltersNarrowListAndReport)
{
    const int hepsi = tablo()->satirSayisi();
    suz("Tüm İşlem", 3);
    // The expected list is as long as the table itself, so this says that no row of another kind
    // is left; that rows have gone is checked by the comparison with the earlier count.
    listede({"İşlem"}, QStringList(tablo()->satirSayisi(), "Muayene"));
    const int kalan = tablo()->satirSayisi();
    ASSERT_LT(kalan, hepsi);
    EXPECT_TRUE(altinda(QString("%1 kayıt (toplam %2)").arg(kalan).arg(hepsi)));
    raporlar();
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() > 0; }));
    // The groups are counted from the table, but the number of records must be that of the
    // filtered list, since the filter applies to both views.
    EXPECT_TRUE(altinda(QString("%1 grup · %2 kayıt").arg(tablo()->satirSayisi()).arg(kalan)));
}

TEST_F(OzelEkran, twoDevicesChangeDifferentFieldsOfOneRecord)
{
    const Satir kayit = bekle(cihaz.vt().oku("SELECT id, veri FROM ozel_kayitlar ORDER BY id LIMIT 1")).first();
    QJsonObject veri = QJsonDocument::fromJson(kayit.metin("veri").toUtf8()).object();
    // The list shows thousands with a dot, so a stored "84500" has to be searched as "84.500".
    ara(veri["km"].toString().insert(veri["km"].toString().size() - 3, '.'));
    ASSERT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    // The form is opened before the other device writes, so it holds the old notes when it is
    // saved.
    satirda(0, Qt::Key_Return);
    doldur("Plaka", "35 BİZİM 1");

    veri["notlar"] = "başka cihazdan";
    // Replaces the whole JSON text at the service. The sync brings it to the device under the open
    // form, and saving must then put in the number plate without putting the old notes back.
    servis.guncelle("ozel_kayitlar", kayit.metin("id"), {{"veri", jsonMetni(veri)}});
    ASSERT_TRUE(cihaz.esitle());
    kaydet("Kaydedildi.");
    ASSERT_TRUE(cihaz.esitle());
    veri["plaka"] = "35 BİZİM 1";
    veri["garanti"] = false; // the form has shown it so
    const QString sonuc =
        servis.oku("SELECT veri FROM ozel_kayitlar WHERE id = ?", {kayit.metin("id")})[0].metin("veri");
    EXPECT_EQ(QJsonDocument::fromJson(sonuc.toUtf8()).object(), veri);
}

// It was written before the program started, and nobody has saved anything since.
TEST_F(OzelEkran, aChangeThatHasWaitedIsJoinedWithThatOfAnotherDevice)
{
    const Satir kayit = bekle(cihaz.vt().oku("SELECT id, veri FROM ozel_kayitlar ORDER BY id LIMIT 1")).first();
    // Both sides start from the record as it was first read and change one field each, so each
    // text contradicts the other in the other's field.
    const auto degisen = [&](const char *alan, const char *deger) {
        QJsonObject veri = QJsonDocument::fromJson(kayit.metin("veri").toUtf8()).object();
        veri[alan] = deger;
        return jsonMetni(veri);
    };
    servis.guncelle("ozel_kayitlar", kayit.metin("id"), {{"veri", degisen("notlar", "onların")}});
    // Written straight to the device's database with no sync before it, so the change is still
    // waiting when that of the service arrives.
    bekle(cihaz.yazici().islem("Bakım", [=](IslemKurucu &k) -> Gorev<> {
        co_await k.guncelle("ozel_kayitlar", kayit.metin("id"), {{"veri", degisen("plaka", "35 BİZİM 2")}});
    }));
    ASSERT_TRUE(cihaz.esitle());
    // Found by their note and showing our number plate, the one row proves that both changes are
    // in it; the last check proves that the service has the same.
    ara("onların");
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 1; }));
    EXPECT_EQ(satirlar({"Plaka"}), QStringList("35 BİZİM 2"));
    EXPECT_EQ(farklar(cihaz.vt(), servis), QStringList());
}

TEST_F(OzelEkran, theListFollowsAnotherDescription)
{
    ara("lastik");
    const int bulunan = tablo()->satirSayisi();
    // Only the label of the second field changes. The search, its result and the focus must
    // survive the rebuilding of the list, and the column is then found under its new name.
    tanimDegissin([](QJsonArray &alanlar) {
        QJsonObject plaka = alanlar[1].toObject();
        plaka["etiket"] = "Araç";
        alanlar[1] = plaka;
    });
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == bulunan; }));
    EXPECT_EQ(satirlar({"Araç"}).size(), bulunan);
    EXPECT_TRUE(qobject_cast<AramaKutusu *>(QApplication::focusWidget()));
    yazdir("x"); // goes on where it was
    // The letter was added to the old text, making "lastikx", which no record contains.
    EXPECT_TRUE(olunca([&] { return tablo()->satirSayisi() == 0; }));

    ekranKalksin();
    EXPECT_TRUE(pencere->yaziyor("Ekran bulunamadı"));
    EXPECT_FALSE(pencere->dugme("Yeni"));
}

TEST_F(OzelEkran, whatIsEnteredStaysWhenTheDescriptionChanges)
{
    const int once = adet();
    tablo()->setFocus();
    tusla(Qt::Key_F2);
    doldur("Plaka", "35 SABIR 1");
    doldur("Notlar", "uzun uzun");
    // While the form is open its last field, the notes, goes away and a required one is added, so
    // what was entered no longer fits the description.
    tanimDegissin([](QJsonArray &alanlar) {
        alanlar.removeLast();
        alanlar << ozelAlan("surucu", "metin", {{"etiket", "Sürücü"}, {"zorunlu", true}});
    });
    // The first attempt saves nothing: it shows the new fields, names the one that is gone and
    // keeps the number plate.
    tusla(Qt::Key_F9);
    EXPECT_TRUE(altinda("Bu ekranın alanları bu arada değişti. Bilgileri gözden geçirip yeniden kaydedin."
                        " Artık sorulmayan: Notlar."));
    EXPECT_EQ(static_cast<QLineEdit *>(alan("Plaka"))->text(), "35 SABIR 1");
    doldur("Sürücü", "Ali");

    // Kept before the screen is removed, because the session doesn't have it afterwards. Posting
    // it again lets the same open form be saved without entering anything anew.
    const QJsonObject sonuncu = tanim();
    ekranKalksin();
    tusla(Qt::Key_F9);
    EXPECT_TRUE(altinda("Bu özel ekran bu arada kaldırıldı; girdikleriniz kaydedilmedi."));
    EXPECT_EQ(adet(), once);
    servis.baskaCihaz("POST", "ozel-ekranlar", sonuncu);
    bekle(cihaz.oturum().benYenile());
    kaydet("Kaydedildi.");
    EXPECT_EQ(adet(), once + 1);
}

TEST_F(OzelEkran, aFileComesInOnceHoweverOftenItBreaks)
{
    const int once = adet();
    QByteArray dosya = "Tarih;Plaka;İşlem;Tutar\n";
    // Ten rows have an operation the screen doesn't know and 220 have a known one in capitals.
    // Hence the button offers 220 at first, and all 230 once the operation is left blank.
    for (int i = 0; i < 230; ++i)
        dosya += "01.02.2026;35 AKT " + QByteArray::number(i) + (i < 10 ? ";boya;1,50\n" : ";LASTİK;1,50\n");
    dosyadanAl(dosya, "220 kaydı aktar");
    EXPECT_TRUE(pencere->bul<Katman>());
    sec("İşçilik", "Tutar");
    sec("İşlem", "— boş bırak");
    ASSERT_TRUE(olunca([&] { return pencere->dugme("230 kaydı aktar"); }));

    // Records are written by hundreds, so a failure at the 150th job undoes the second hundred
    // only: 100 stay, and 230 - 100 = 130 are offered again. The value -1 turns the failure off.
    cihaz.vt().bozulacakIs = 150;
    tusla(Qt::Key_F9);
    ASSERT_TRUE(olunca([&] { return pencere->dugme("130 kaydı aktar"); }));
    cihaz.vt().bozulacakIs = -1;
    EXPECT_EQ(adet(), once + 100);
    // A change of the description in between is told once and the import waits for another key;
    // the 130 rows that are left must not be forgotten or counted anew.
    tanimDegissin([](QJsonArray &alanlar) { alanlar.removeAt(2); });
    tusla(Qt::Key_F9);
    EXPECT_TRUE(altinda("Bu ekranın alanları bu arada değişti. Sütunları gözden geçirip yeniden aktarın."));
    ASSERT_TRUE(olunca([&] { return pencere->dugme("130 kaydı aktar"); }));
    kaydet("130 kayıt aktarıldı.");
    EXPECT_EQ(adet(), once + 230);
    // The number of records alone would not show a row that came twice while another was lost. 230
    // different number plates do, and the amount shows that the chosen column was read.
    EXPECT_EQ(bekle(cihaz.vt().oku("SELECT COUNT(DISTINCT json_extract(veri, '$.plaka')) FROM ozel_kayitlar"
                                   " WHERE json_extract(veri, '$.iscilik') = '1.50'"))[0][0],
              230);
}

TEST_F(OzelEkran, aListThatGoesOnGrowingBringsWhatIsNew)
{
    const int once = adet();
    // Two equal rows in one file are two records, not a repetition, so both come in.
    QByteArray dosya = "Tarih;Plaka;İşçilik\n01.02.2026;35 AKT 1;1,50\n01.02.2026;35 AKT 1;1,50\n";
    dosyadanAl(dosya, "2 kaydı aktar");
    kaydet("2 kayıt aktarıldı.");
    // Equal rows are compared by number: the file now has the first row three times and two are
    // stored, so one is new, and so is the row of the next day. That makes 2 new and 2 known.
    dosya += "01.02.2026;35 AKT 1;1,50\n02.02.2026;35 AKT 1;1,50\n";
    dosyadanAl(dosya, "4 kaydı aktar");
    kaydet("2 kayıt aktarıldı. 2 kayıt zaten vardı.");
    dosyadanAl(dosya, "4 kaydı aktar");
    tusla(Qt::Key_F9);
    EXPECT_TRUE(altinda("Yeni kayıt yok. 4 kayıt zaten vardı."));
    EXPECT_EQ(adet(), once + 4);
}

TEST_F(OzelEkran, filesThatHoldNoRecordsAreRefused)
{
    for (const auto &[dosya, mesaj] :
         {std::pair("Tarih;Plaka\n", "Dosyada başlık satırı ve en az bir veri satırı olmalı."),
          {"", "Dosyada başlık satırı ve en az bir veri satırı olmalı."}}) {
        QFile d(yol);
        ASSERT_TRUE(d.open(QIODevice::WriteOnly));
        d.write(dosya);
        d.close();
        pencere->bas("Excel'den Al");
        reddedilir(mesaj);
    }
    // With the file gone, opening it fails. The rest of the message depends on the system, so only
    // its beginning is compared.
    QFile::remove(yol);
    pencere->bas("Excel'den Al");
    EXPECT_TRUE(olunca([&] {
        const auto yazilar = pencere->findChildren<QLabel *>();
        return std::ranges::any_of(yazilar, [](auto *y) { return y->text().startsWith("Dosya okunamadı: "); });
    }));
}

TEST_F(Izleyen, looksAtRecordsAndChangesNone)
{
    ac("/ozel/arac_bakim");
    // Buttons that add records are not there at all, while the one for editing is there but
    // disabled. The keys don't go through the buttons, so they are tried separately and must be
    // refused with a message.
    EXPECT_FALSE(pencere->dugme("Yeni"));
    EXPECT_FALSE(pencere->dugme("Excel'den Al"));
    satirda(0, Qt::Key_F2);
    reddedilir("Bu işlem için yetkiniz yok.");
    EXPECT_FALSE(pencere->dugme("Düzenle")->isEnabled());
    tusla(Qt::Key_Return);
    reddedilir("Bu işlem için yetkiniz yok.");
    rotaAc(kabukta(), "/ozel/yok");
    EXPECT_TRUE(pencere->yaziyor("Ekran bulunamadı"));
}
