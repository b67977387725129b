/*
 * Shows the stations in a window where each can be edited, deleted or tried with a test slip. The
 * base window is given the texts and calls the overrides here to open the form, connect a new row
 * and fill it; its yanit, the service's answer, also tells which device this is. A test goes to
 * the service first, whose answer decides whether this device prints the slip or leaves it to the
 * printing computer. A strip at the top shows while this device prints from the queue and lets the
 * user stop that.
 */
#include "istasyonlar.h"

#include "adli_kayitlar.h"
#include "istasyon_formu.h"
#include "masa_karti.h"
#include "moduller/restoran/mutfak_koprusu.h"
#include "moduller/restoran/mutfak_yazici.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/yetki_iste.h"

static QString yazicisi(const QJsonObject &istasyon)
{
    const QString tur = adisyon::metin(istasyon, "yazici_tur");
    return tur == "ag" ? "Ağ yazıcısı " + adisyon::metin(istasyon, "ip") + ':' + adisyon::metin(istasyon, "port")
           : tur == "sistem" ? "Bilgisayardaki yazıcı: " + adisyon::metin(istasyon, "yazici_adi")
                             : "Yazıcı yok (yalnız ekran)";
}

namespace {
// A row is built empty and gets its station through ver, which can be called again with newer
// data; so ver has to set or hide every part that depends on the record.
class IstasyonSatiri : public QWidget {
public:
    IstasyonSatiri()
    {
        // The icon is chosen at each painting from the record held then, so the lambda needs no
        // new setup when the station changes.
        simge = new Cizim({parmak, parmak}, [this](QPainter &p, const QRectF &r) {
            ikonKareCiz(p, r, yazicisiz() ? "cihaz" : "yazdir", restoranRengi, 20);
        });
        setLayout(pay(satir({hizali(simge, Qt::AlignTop), bosluk(12),
                             esnek(sutun({new Akis({ad, varsayilan, ekran, gruplar, buCihaz, cihazYok}, 8, 4), yazici,
                                          satir({dene, esnek()})},
                                         6)),
                             bosluk(8), hizali(duzenle, Qt::AlignTop), hizali(sil, Qt::AlignTop)}),
                      0, 10, 0, 10));
    }
    void ver(const QJsonObject &yeni, const QString &cihazId = {})
    {
        // Stored first, because yazicisiz reads kayit and not the argument; further down it would
        // judge by the previous station.
        kayit = yeni;
        const QString kopru = adisyon::metin(yeni, "kopru_cihaz_id");
        const auto grup = yeni["gruplar"].toArray().size();
        ad->setText(adisyon::metin(yeni, "ad"));
        yazici->setText(yazicisi(yeni));
        varsayilan->setVisible(json::bayrak(yeni["varsayilan"]));
        ekran->setVisible(json::bayrak(yeni["ekran"]));
        gruplar->ver(QString("%1 grup").arg(grup), RozetTuru::notr);
        gruplar->setVisible(grup > 0);
        // cihazId is empty by default, and so is kopru when no device is chosen. Without the
        // isEmpty check the two would match and the badge would claim that this device prints.
        buCihaz->setVisible(!yazicisiz() && !kopru.isEmpty() && kopru == cihazId);
        // Only a printer connected to a computer depends on that computer. A network printer
        // without a chosen device is still reached by the device that sends the order, so it gets
        // no warning.
        cihazYok->setVisible(yeni["yazici_tur"] == "sistem" && kopru.isEmpty());
        dene->setHidden(yazicisiz());
        // The icon has no setter, so it must be asked to paint again with the new record.
        simge->update();
    }

    AracDugmesi *const dene = new AracDugmesi("Deneme yazdır", "yazdir");
    IkonDugmesi *const duzenle = new IkonDugmesi("duzenle", "Düzenle", parmak, 18);
    IkonDugmesi *const sil = new IkonDugmesi("sil", "Sil", parmak, 18, R::hata);
    QJsonObject kayit;

private:
    // An empty record has no printer either, so a row not yet filled shows the device icon.
    bool yazicisiz() const { return kayit["yazici_tur"] != "ag" && kayit["yazici_tur"] != "sistem"; }

    QWidget *simge;
    Yazi *const ad = new Yazi({}, yaziTipi(14, QFont::Bold), R::metin, true);
    Yazi *const yazici = (new Yazi({}, yaziTipi(12.5), R::ikincil))->sarili();
    Rozet *const varsayilan = new Rozet("Varsayılan", RozetTuru::bilgi);
    Rozet *const ekran = new Rozet("Mutfak Ekranı", RozetTuru::notr);
    Rozet *const gruplar = new Rozet({}, RozetTuru::notr);
    Rozet *const buCihaz = new Rozet("Bu cihaz basıyor", RozetTuru::basari);
    Rozet *const cihazYok = new Rozet("Yazdıran bilgisayar yok", RozetTuru::uyari);
};

class IstasyonlarPenceresi : public AdliKayitPenceresi<IstasyonSatiri> {
public:
    explicit IstasyonlarPenceresi(Kap &kap);

private:
    Gorev<bool> formuAc(const QJsonObject &istasyon) override
    {
        // The form takes the whole answer and not just the station, as it reads this device's id
        // from it.
        return formAc(this, new IstasyonFormu(kap, yanit, istasyon));
    }
    void satirHazir(IstasyonSatiri *satir) override
    {
        // The record is read at the click and not when connecting, so after a later ver the button
        // tests the station that the row shows by then.
        connect(satir->dene, &QAbstractButton::clicked, this, [=, this] { (void)dene(satir->dene, satir->kayit); });
    }
    void satiriGoster(IstasyonSatiri *satir, const QJsonObject &istasyon) override
    {
        satir->ver(istasyon, adisyon::metin(yanit, "cihaz_id"));
    }
    Gorev<> dene(QPointer<AracDugmesi> dugme, QJsonObject istasyon);
};
} // namespace

IstasyonlarPenceresi::IstasyonlarPenceresi(Kap &kap)
    : AdliKayitPenceresi(
          kap,
          {.baslik = "Mutfak ve Yazıcılar",
           .ikon = "restoran",
           .renk = restoranRengi,
           .genislik = 620,
           .boy = 480,
           .kaydetMetni = {},
           .vazgecMetni = "Kapat"},
          {.tur = "istasyonlar",
           .bilgi = {.ikon = "restoran",
                     .vurgu = "İstasyon:",
                     .aciklama = "siparişin gittiği yer (Mutfak, Bar…). Stok gruplarını istasyonlara bağlayın; sipariş "
                                 "gönderilince her istasyonun yazıcısına fiş çıkar ve Mutfak Ekranı'nda görünür. Ağ "
                                 "(IP) yazıcıya telefon / PDA doğrudan basar; bilgisayara USB ile bağlı yazıcıya o "
                                 "bilgisayardaki Zelmora basar (program açık kalmalı).",
                     .renk = R::marka},
           .yok = "Henüz istasyon yok. İstasyon eklemezseniz siparişler mutfağa fiş çıkarmaz.",
           .yeni = "Yeni İstasyon",
           .silBasligi = "İstasyonu sil",
           .silSorusu = " silinsin mi? Gruplarının ürünleri varsayılan istasyona gider."})
{
    MutfakKoprusu &kopru = mutfakKoprusuSaglayici(kap);
    auto *birak = new AracDugmesi("Kapat");
    birak->setAccessibleName("Yazdırmayı kapat"); // another button is called the same
    // Holds the object by reference, so it has to outlive this window.
    connect(birak, &QAbstractButton::clicked, this, [&kopru] { kopru.degistir(false); });
    auto *basiyor = new UyariSeridi({.ikon = "yazdir",
                                     .vurgu = "Bu cihaz yazdırma bilgisayarı:",
                                     .aciklama = "kuyruktaki fişleri basıyor.",
                                     .renk = R::yesil},
                                    birak);
    kur(basiyor);
    // The strip follows the state and not its own button. It therefore also appears when saving a
    // station in the form makes this device the printing one.
    kopru.izle(basiyor, [basiyor](bool acik) { basiyor->setVisible(acik); });
}

Gorev<> IstasyonlarPenceresi::dene(QPointer<AracDugmesi> dugme, QJsonObject istasyon)
{
    // The row may be removed while the service is being asked, so the button is held weakly and
    // checked again before it is set back.
    dugme->setMesgul(true);
    const QString yol = AdliKayit::yol("istasyonlar", adisyon::metin(istasyon, "id")) + "/deneme";
    try {
        // This local yanit hides the window's member of the same name, which keeps the station
        // list's answer.
        const QJsonObject yanit = co_await apiSaglayici(kap).post(yol);
        // Not direct means that the slip waits in the queue for another printer of slips. Whether
        // a device is chosen for the station decides if the user hears that it was sent there or
        // that nobody has been picked to print it.
        if (!json::bayrak(yanit["dogrudan"])) {
            const bool kopru = !adisyon::metin(istasyon, "kopru_cihaz_id").isEmpty();
            bildir(this,
                   kopru ? "Deneme fişi yazdırma bilgisayarına gönderildi."
                         : "Deneme fişi kuyruğa alındı ama bu yazıcıyı basacak bilgisayar seçilmemiş.",
                   RozetTuru::bilgi);
        } else if (co_await mutfakYaziciSaglayici(kap).fisBas(adisyon::metin(yanit, "id"))) {
            bildir(this, "Deneme fişi basıldı.");
        } else {
            // The service has the slip already, so a failure here isn't the end of it: a printing
            // computer, if there is one, can still try.
            bildir(this,
                   "Bu cihazdan basılamadı (IP / port doğru mu, yazıcı açık mı?). Yazdırma bilgisayarı varsa o "
                   "deneyecek.",
                   RozetTuru::uyari);
        }
    } catch (const std::exception &) {
        hataGoster(this);
    }
    if (dugme)
        dugme->setMesgul(false);
}

Gorev<> istasyonlariYonet(QWidget *kimden, Kap &kap)
{
    // The window is created only after yetkiIste has agreed; otherwise this ends at once and
    // nothing opens.
    if (yetkiIste(kimden, kap, "restoran.ayarlar"))
        co_await formAc(kimden, new IstasyonlarPenceresi(kap));
}
