// A bank statement of a thousand lines on the account that holds a million movements, read and posted while the lists
// are open that it changes and the service takes what is posted.
#include "buyuk_defter.h"
#include "cihaz.h"
#include "olcum.h"

#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/ekran_kaydi.h"
#include "ortak/bilesenler/pencere.h"
#include "ortak/bilesenler/secim.h"
#include "ortak/bilesenler/tablo_gorunumu.h"
#include "temel/bicim.h"

#include <QTemporaryFile>

using namespace olcum;

// Also the number of accounts asked for and the count expected on the button, so the three stay in
// step.
static constexpr int satirSayisi = 1000;

// What the database job hands back: the id of the account to post to, and the statement as the
// bytes of a CSV file.
struct Hazirlik {
    QString hesap;
    QByteArray ekstre;
};

// Most lines name an account in one of the ways that banks do; the bank's own number is missing on some.
static Hazirlik hazirla(VtDosyasi &d)
{
    QByteArray ekstre = "Tarih;Açıklama;Tutar;Dekont No\n";
    // A tax number carried by one account alone leaves no doubt whom a line means. At least a
    // thousand such accounts are needed, since the loop below takes one for each line, fees
    // included.
    const Satirlar cariler = d.oku("SELECT unvan, vergi_no FROM cariler WHERE LENGTH(vergi_no) = 10 AND silindi = 0"
                                   " GROUP BY vergi_no HAVING COUNT(*) = 1 ORDER BY id DESC LIMIT ?",
                                   {satirSayisi});
    for (int i = 0; i < satirSayisi; ++i) {
        const QString gun = Bicim::tarih(QDate::currentDate().addDays(-i / 34));
        const QString cari = cariler[i].metin("vergi_no") + ' ' + cariler[i].metin("unvan");
        ekstre += (i % 10 ? QString("%1;GELEN EFT %2;%3,25;%4\n").arg(gun, cari).arg(1000 + i).arg(i % 3 ? "" : "R1")
                          : QString("%1;EFT masraf %2;-%3,50;\n").arg(gun).arg(i).arg(990 + i % 7)) // none of its like
                      .toUtf8();
    }
    return {
        (*d.tek("SELECT id FROM banka_hesaplari WHERE silindi = 0 AND doviz_kod = 'TRY' ORDER BY id"))[0].toString(),
        ekstre};
}

OLCUM(ekstre)
{
    const QTemporaryDir klasor;
    const QTemporaryDir cihazKlasoru;
    DenemeServisi::Ayar ayar;
    ayar.veri = buyukSirket();
    DenemeServisi servis(klasor.path(), ayar);
    // Done before the device is made on the same folder, because QFile::copy doesn't replace a
    // file that exists.
    indirilmisKoy(cihazKlasoru.path(), ayar.veri, servis);
    Cihaz cihaz(servis.adres(), cihazKlasoru.path());
    cihaz.girisYap();

    const auto hazirlik = cihaz.vt().isle(&hazirla);
    olcum::olunca([&] { return hazirlik.isFinished(); });
    QTemporaryFile dosya(QDir::tempPath() + "/XXXXXX.csv");
    // Flushed, because the screen opens the file by its name while this object still holds it
    // open; the file is removed when the object goes.
    if (!dosya.open() || dosya.write(hazirlik.result().ekstre) < 0 || !dosya.flush())
        qFatal("the statement could not be written");
    // Stands in for the file dialog and answers at once with the path, so that the button can be
    // pressed without anybody there.
    disDunya.dosyaSec = [yol = dosya.fileName()](QPointer<QWidget>, DosyaIstegi) -> Gorev<QString> { co_return yol; };

    const auto ekranAc = [&](const char *rota) {
        return ekranKaydiSaglayici(cihaz.kap()).olustur({cihaz.kap(), KabukTuru::Masaustu, rota});
    };
    std::vector<std::unique_ptr<Pencere>> listeler;
    // Kept open with their rows loaded, so that the posting has lists to refresh.
    for (const char *rota : {"/cari", "/cari/hareket", "/banka", "/banka/hareket", "/banka/rapor"}) {
        listeler.push_back(std::make_unique<Pencere>(sutun({ekranAc(rota)})));
        const auto *tablo = listeler.back()->findChild<TabloGorunumu *>();
        olcum::olunca([&] { return tablo->satirSayisi() > 0; });
    }
    Pencere pencere(sutun({ekranAc("/banka/ekstre")}));
    auto *hesap = hepsi<FiltreSecimi<>>(pencere).first();
    // The accounts arrive later than the screen; the choice is made once there is more than one
    // entry.
    olcum::olunca([&] { return hesap->count() > 1; });
    hesap->setDeger(hazirlik.result().hesap);

    // The button carries the number of lines ready to post. Waiting for exactly 1000 also checks
    // that each line was read as one to post.
    const QString hazir = QString("Aktar (%1)").arg(satirSayisi);
    pencere.bas("Ekstre Dosyası Seç");
    const Sure okuma = olcum::olunca([&] { return pencere.dugme(hazir); });
    yaz("ekstre_okuma_ms", okuma.toplam, 2000);
    yaz("ekstre_okuma_tutma_ms", okuma.enUzunTutma, 50);

    // The button is kept by pointer, since its text changes as lines are posted and it couldn't be
    // found by the old one. The plain "Aktar" that appears after the press is another button,
    // which confirms.
    const auto *aktar = pencere.dugme(hazir);
    pencere.bas(hazir);
    olcum::olunca([&] { return pencere.dugme("Aktar"); });
    pencere.bas("Aktar");
    const Sure aktarim = olcum::olunca([&] { return aktar->text() == "Aktar (0)"; });
    yaz("ekstre_aktarim_ms", aktarim.toplam, 15'000);
    // The round that sends the postings has no figure for its length; its longest hold joins that
    // of the posting.
    const auto esitleme = cihaz.motor().tamTur(); // the lists go on with it
    const Sure gonderim = olcum::olunca([&] { return esitleme.bitti(); });
    yaz("ekstre_aktarim_tutma_ms", std::max(aktarim.enUzunTutma, gonderim.enUzunTutma), 50);
}
