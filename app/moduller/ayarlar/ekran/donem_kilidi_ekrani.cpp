/*
 * Shows the date up to which records are locked and lets a user with the right set or lift that
 * lock. The date comes from a watched query on ayarlar, and goster() turns it, the user's right
 * and the busy flag into badge and buttons. kaydet() doesn't write that row itself: it asks, posts
 * the date to the service and runs a sync pass, and the row comes back through the watch. When a
 * lock is set, a pass runs before the post as well, and nothing is posted while work is still
 * waiting or failed.
 */
#include "donem_kilidi_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/bilesenler/bildirim.h"
#include "ortak/bilesenler/dugme.h"
#include "ortak/bilesenler/kartlar.h"
#include "ortak/sirket.h"
#include "ortak/yetki.h"

// Shared by the watched value and the direct read in kilidiOku(), so both look at the same row.
// The placeholder takes the company, and column 0 is what kilitTarihi() parses.
static const char sorgu[] = "SELECT deger FROM ayarlar WHERE sirket_id = ? AND anahtar = 'donem_kilit_tarihi'";

static Deger<Satirlar> &donemKilidiSaglayici(Kap &kap)
{
    return kap.tek<donemKilidiSaglayici>([&] {
        return sirketSorgusu(kap, sorgu, {"ayarlar"});
    });
}

// No row means no lock. The first ten characters are parsed, so "2024-03-31T00:00:00" gives 31
// March; text that is no ISO date gives an invalid day, which counts as no lock too.
static QDate kilitTarihi(const Satirlar &ayar)
{
    return ayar.isEmpty() ? QDate() : QDate::fromString(ayar.first()[0].toString().left(10), Qt::ISODate);
}

static QDate oncekiAySonu()
{
    // The first of this month less one day: 15 March 2024 gives 1 March and then 29 February.
    // January needs no case of its own, since 1 January 2025 goes back to 31 December 2024.
    const QDate bugun = QDate::currentDate();
    return QDate(bugun.year(), bugun.month(), 1).addDays(-1);
}

static Gorev<QDate> kilidiOku(Kap &kap) // as it is stored by now
{
    co_return kilitTarihi(co_await veritabaniSaglayici(kap).oku(sorgu, {sirketSaglayici(kap).deger()}));
}

DonemKilidiEkrani::DonemKilidiEkrani(const EkranBaglami &baglam) : Ekran(baglam), ayar(donemKilidiSaglayici(kap))
{
    const auto paragraf = [](const QString &metin) { return (new Yazi(metin, yaziTipi(13), R::etiket))->sarili(); };
    rozet = new Rozet("Kilit yok", RozetTuru::notr);
    tarih = new TarihAlani("Kilit tarihi (dahil)", {.deger = oncekiAySonu()});
    tarih->setFixedWidth(200);
    kilitle = new AracDugmesi("Kilitle", "kilit", DugmeTuru::birincil);
    kaldir = new AracDugmesi("Kilidi kaldır", "kilit_acik");
    yetkisiz = paragraf("Dönem kilidini yalnız ayar düzenleme yetkisi olan kullanıcı değiştirebilir.");

    auto *kart = new Kart(
        {.baslik = "Kapanan dönemi kilitle", .eylem = rozet},
        sutun({paragraf("Beyannamesi verilmiş ayları kilitleyin: seçtiğiniz tarih ve öncesine fatura, irsaliye, "
                        "tahsilat/ödeme, kasa, banka, stok hareketi, çek/senet, masraf ve personel kaydı eklenemez, "
                        "silinemez, tutarı değiştirilemez. Eski irsaliyenin faturalanması, sipariş durumu ve e-belge "
                        "durumu gibi işlemler devam eder."),
               paragraf("Zelmora'da yıl sonu \"devir\" işlemi gerekmez: tüm yıllar tek veritabanında süreklidir, yeni "
                        "yıla bakiyeler kendiliğinden geçer. Kilit yalnız geçmişin değişmemesi içindir."),
               new QWidget,
               satir({tarih, bosluk(12), hizali(kilitle, Qt::AlignBottom), bosluk(8), hizali(kaldir, Qt::AlignBottom),
                      esnek()}),
               yetkisiz},
              12));
    kart->setMaximumWidth(720);
    const int kenar = kabuk == KabukTuru::Mobil ? 14 : 18;
    setLayout(sutun({
        new SayfaBasligi(*this, {.baslik = "Dönem Kilidi", .altBaslik = "Ayarlar › Dönem Kilidi", .ikon = "ayarlar"}),
        esnek(new Kaydirma(pay(sutun({satir({esnek(kart, 1000), esnek()}), esnek()}), kenar, 4, kenar, 18))),
    }));

    connect(tarih, &AlanCercevesi::degisti, this, &DonemKilidiEkrani::goster);
    // Nobody waits for the coroutine here or in the next line, so kaydet() has to report its own
    // errors.
    connect(kilitle, &QAbstractButton::clicked, this, [this] { (void)kaydet(tarih->deger()); });
    connect(kaldir, &QAbstractButton::clicked, this, [this] { (void)kaydet({}); });
    ayar.izle(this, [this](const Satirlar &yeni) {
        const QDate gun = kilitTarihi(yeni);
        // The exchange stands first so that kilit takes the new day even when the field keeps its
        // own. If the lock moves from 31 January to 29 February, an untouched field follows; one
        // in which 31 March was typed stays, and the badge alone changes.
        if (std::exchange(kilit, gun) != gun && (!tarih->degismis() || tarih->deger() == gun)) // else it's being typed
            tarih->setDeger(gun.isValid() ? gun : oncekiAySonu());
        goster();
    });
    // The right to edit depends on the session, so a change there has to set the buttons anew.
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &) { goster(); });
    goster();
}

void DonemKilidiEkrani::goster()
{
    const bool yetkili = yetkiVar(kap, "ayarlar.duzenle");
    if (kilit.isValid())
        rozet->ver(Bicim::tarih(kilit) + " ve öncesi kilitli", RozetTuru::uyari);
    else
        rozet->ver("Kilit yok", RozetTuru::notr);
    // Locking needs a valid day in the field; lifting doesn't look at the field at all.
    kilitle->setEnabled(yetkili && !mesgul && tarih->deger().isValid());
    kaldir->setEnabled(yetkili && !mesgul);
    kaldir->setVisible(kilit.isValid());
    yetkisiz->setVisible(!yetkili);
}

// What this device has not sent yet would be refused for good once the period is closed: it goes first.
Gorev<> DonemKilidiEkrani::kaydet(QDate yeni)
{
    const QString gun = Bicim::tarih(yeni);
    // The lock includes its own day, so today or a later day also stops today's work, and the
    // question says so.
    const QString bugunDe = yeni >= QDate::currentDate() ? "\nBugün de kilitlenir: yeni satış ve tahsilat girilemez." : "";
    const bool onay =
        yeni.isValid()
            ? co_await onayIste(this, "Dönemi kilitle", "Kilitle",
                                gun + " ve öncesindeki kayıtlar kilitlensin mi?\nBu tarihe fatura, tahsilat, stok "
                                      "hareketi vb. eklenemez, silinemez, değiştirilemez." +
                                    bugunDe)
            : co_await onayIste(this, "Kilidi kaldır", "Kaldır",
                                "Dönem kilidi kaldırılsın mı? Eski tarihli kayıtlar yeniden değiştirilebilir hale "
                                "gelir.",
                                true);
    // The buttons still work while the question is open, so the flag is tested and set in one step
    // after the answer. A second confirmed call ends here and leaves the flag to the first; a
    // cancelled one doesn't touch it.
    if (!onay || std::exchange(mesgul, true))
        co_return;
    goster();
    SenkronMotoru &motor = senkronSaglayici(kap);
    QString sorun;
    try {
        if (yeni.isValid()) {
            const bool gitti = co_await motor.tamTur();
            const SenkronDurumu &durum = motor.durum.deger();
            // Waiting and failed entries both stop the lock: 2 and 1 give a message about 3, even
            // if the pass itself went through. Lifting the lock skips this check.
            if (const int kalan = durum.bekleyen + durum.hatali)
                sorun = QString("Bu cihazda gönderilmeyi bekleyen %1 işlem var; kilitlenirse sunucu onları kabul "
                                "etmez. Önce gönderin (Ayarlar › Senkron Durumu).")
                            .arg(kalan);
            else if (!gitti)
                sorun = "Dönem kilidi için internet bağlantısı gerekli.";
        }
        if (sorun.isEmpty()) {
            // What is sent may have been done although no good answer came: what the pass brings tells.
            std::optional<ApiHatasi> belirsiz;
            try {
                co_await apiSaglayici(kap).post(
                    "donem-kilidi", QJsonObject{{"tarih", yeni.isValid() ? Bicim::sunucuTarih(yeni) : QJsonValue()}});
            } catch (const ApiHatasi &h) {
                // These two go on to the outer handler at once. After any other error the lock may
                // still have been changed.
                if (h.reddedildi() || h.oturumDegisti())
                    throw;
                // Kept instead of dealt with here, because a handler can't contain co_await and
                // the pass has to run first.
                belirsiz.emplace(h);
            }
            // Brings the new row to this device and settles a post in doubt. Say the post of 31
            // March got no answer: if the pass succeeds and 31 March is stored, it is reported as
            // done; if 29 February is still stored, the kept error is thrown. For a lifted lock
            // both days are invalid and compare equal.
            const bool geldi = co_await motor.tamTur();
            if (belirsiz && !geldi)
                sorun = "Dönem kilidi için internet bağlantısı gerekli. Kilidin değişip değişmediği bilinmiyor; bir "
                        "sonraki senkronda görülür.";
            else if (belirsiz && co_await kilidiOku(kap) != yeni)
                throw ApiHatasi(*belirsiz);
            else if (!geldi)
                bildir(this, "Kilit sunucuda değişti; bu cihaza bir sonraki senkronda gelecek.", RozetTuru::uyari);
            else if (yeni.isValid())
                bildir(this, "Dönem " + gun + " tarihine kadar kilitlendi.");
            else
                bildir(this, "Dönem kilidi kaldırıldı.");
        }
    } catch (const ApiHatasi &h) {
        sorun = h.yanitsiz() ? "Dönem kilidi için internet bağlantısı gerekli." : h.mesaj;
    } catch (const std::exception &) {
        sorun = hataMetni(std::current_exception());
    }
    if (!sorun.isEmpty())
        bildir(this, sorun, RozetTuru::hata);
    // Reached after success and after the errors handled above. A co_return added between the
    // exchange and this line would leave both buttons off.
    mesgul = false;
    goster();
}
