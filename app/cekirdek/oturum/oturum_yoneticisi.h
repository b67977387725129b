// The session from start to sign-out: who works here, on which company's books, and whether they are ready.
#pragma once

#include "../senkron/senkron_motoru.h"
#include "oturum_bilgisi.h"
#include "token_deposu.h"

enum class OturumAsamasi {
    yukleniyor,   // the stored session has not been read yet
    giris,        // nobody is signed in
    hazirlaniyor, // the company's books are being downloaded from the start, and closed
    sirketSecimi, // signed in, no company prepared
    hazir,
};

struct OturumDurumu {
    OturumAsamasi asama = OturumAsamasi::yukleniyor;
    std::optional<OturumBilgisi> bilgi = {};
    QString sirketId = {}; // null when none is selected
    QString cihazId = {};  // null until the server has given one
    QString mesaj = {};    // for the login or the company screen

    std::optional<SirketOzet> sirket() const;
    QString saltOkunurMesaji() const; // set while writes are refused

    bool operator==(const OturumDurumu &) const = default;
};

// Every step that begins or ends a session raises the session's number (ApiIstemci::oturumNo) first. Whatever was on
// its way then, also a step of this class, finds another number when it comes back and changes nothing.
class OturumYoneticisi : public Deger<OturumDurumu> {
    Q_OBJECT
signals:
    // The user or the company has gone: whatever belongs to them, such as tabs, drafts and open dialogs, goes too.
    void sifirlandi();

public:
    OturumYoneticisi(YerelVeritabani &veritabani, ApiIstemci &api, TokenDeposu &depo, SenkronMotoru &motor);
    ~OturumYoneticisi() override;

    // Both fail with what the calling screen shows. Once books are being downloaded, another screen has taken its
    // place, and a failure is told by the state's message.
    Gorev<> girisYap(QString eposta, QString sifre);
    Gorev<> sirketSec(QString sirketId); // refused while changes of another company wait to be sent

    Gorev<> benYenile();
    Gorev<> cikisYap();
    Gorev<> sunucuAdresiDegistir(QString adres); // empty for the service's own

    Gorev<int> gonderilmemisPaketler(); // in the outbox, whatever their state
    Gorev<> paketleriSaklaVeBirak();    // writes them to a file that the user is told of, and drops them

    // Asked before unsent work of another user is dropped: title, question and the label of "yes". After a "no" nobody
    // is signed in.
    std::function<Gorev<bool>(QString baslik, QString soru, QString onay)> sor =
        [](QString, QString, QString) -> Gorev<bool> { co_return false; };

private:
    Gorev<> baslat();
    Gorev<> sirketiSor(QString sirketId);
    Gorev<> hazirla(OturumDurumu yeni);
    void calis(const OturumDurumu &hazir);
    Gorev<> yerelCikis(QString mesaj, bool veriyiSil = false);
    Gorev<> sunucudanCik(QString token);
    Gorev<bool> devralinabilir(QString kullaniciId);
    void oturumHatasi(const ApiHatasi &hata);
    int yeniOturum();

    YerelVeritabani &veritabani;
    ApiIstemci &api;
    TokenDeposu &depo;
    SenkronMotoru &motor;
    QTimer yenileme;
};
