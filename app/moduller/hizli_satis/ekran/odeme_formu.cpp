/*
 * Asks how a sale is paid and turns the fields into an OdemeSonucu. Each change of method or
 * amount ends in goster, which derives visibility, notes and the card share from the current
 * fields. News about the cash registers arrives through kasalariGoster, which rebuilds their list
 * and then calls goster too. On completion kaydet waits for the registers, and sonucuBul checks
 * the entries and either builds the result or warns and returns nothing.
 */
#include "odeme_formu.h"

#include "ortak/bilesenler/cip.h"
#include "ortak/bilesenler/dokunmatik.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/json_listesi.h"

OdemeFormu::OdemeFormu(const Ondalik &toplam, OdemeYontemi yontem, const PosAyari &ayar, bool perakende,
                       std::shared_ptr<YazarKasalar> kasalar, const Ondalik &avans)
    : FormPenceresi({.baslik = "Ödeme · " + Bicim::tutar(toplam) + " TL",
                     .ikon = "hizli_satis",
                     .renk = R::turuncu,
                     .genislik = 500,
                     .kaydetMetni = "Satışı Tamamla (Enter)"})
    , toplam(toplam)
    , ayar(ayar)
    , perakende(perakende)
    , kasalar(std::move(kasalar))
    , avans(avans)
    , yontem(yontem)
    , alinan(new TutarAlani("Alınan para (TL)", {.deger = toplam}))
    , nakitKismi(new TutarAlani("Nakit kısmı (TL)", {.deger = Ondalik(0)}))
    , yazdir(new OnayKutusu("Satıştan sonra fiş yazdır"))
    , fark(new Cizim({0, 84}, [this](QPainter &p, const QRectF &r) { farkCiz(p, r); }))
{
    for (TutarAlani *alan : {alinan, nakitKismi}) {
        alan->girdi()->setFont(rakamTipi(24, QFont::Bold));
        alan->girdi()->setMinimumHeight(56);
        connect(alan, &AlanCercevesi::degisti, this, &OdemeFormu::goster);
    }
    QStringList dilimler{"Nakit"};
    if (!ayar.poslar.isEmpty())
        dilimler << "Kart"
                 << "Karma";
    // Segments are matched to OdemeYontemi by position, so the labels must keep the order of the
    // enum. A method without a segment selects none: without a POS there is one label, and karma,
    // which is 2, gives -1.
    auto *secim = new DilimliSecim(dilimler, int(yontem) < dilimler.size() ? int(yontem) : -1);
    connect(secim, &DilimliSecim::degisti, this, [this](int secilen) { yontemSec(OdemeYontemi(secilen)); });

    Secenekler<QString> poslar;
    for (const Satir &p : ayar.poslar)
        poslar.append({p.metin("id"), p.metin("tanim")});
    pos = new SecimAlani<>("POS", poslar, {.deger = poslar.isEmpty() ? QString() : poslar.first().first});
    yazarKasa = new SecimAlani<>("Yazar kasa", {});
    kasaNotu = (new Yazi({}, yaziTipi(12.5), R::hata))->sarili();
    kartYazisi = new Yazi({}, rakamTipi(20, QFont::Bold));

    nakitBolumu = new QWidget;
    nakitBolumu->setLayout(sutun({alinan, bosluk(10), hazirTutarYeri(), bosluk(14), fark}));
    kartBolumu = new QWidget;
    kartBolumu->setLayout(sutun(
        {pos, nakitKismi, satir({new Yazi("Karttan çekilecek", yaziTipi(15, QFont::DemiBold)), esnek(), kartYazisi})},
        14));
    avansNotu = (new Yazi({}, yaziTipi(13), R::c(0x9A3412)))->sarili();
    govdeVer(sutun({satir({secim, esnek()}), avansNotu, nakitBolumu, kartBolumu, yazarKasa, kasaNotu, yazdir}, 14));
    parmakBoyuVer(this);
    for (auto *dugme : findChildren<QPushButton *>())
        kabukTuruVer(dugme, KabukTuru::Mobil); // without key caps: the label names its key

    // The parameter of the same name was moved from in the initializer list, so only the member
    // still holds the registers.
    if (this->kasalar)
        connect(this->kasalar.get(), &YazarKasalar::degisti, this, &OdemeFormu::kasalariGoster);
    // Sets the first visibility of all sections through goster, so it has to come after every
    // field, note and chip has been created.
    kasalariGoster();
    if (yontem == OdemeYontemi::karma)
        ilkOdakVer(nakitKismi->girdi());
}

QLayout *OdemeFormu::hazirTutarYeri()
{
    // The exact sum always comes first, then round amounts above it until there are five chips. A
    // total of 120 offers 120, 200, 500 and 1000; a total of 30 offers 30, 50, 100, 200 and 500,
    // and 1000 is left out.
    constexpr int enCok = 5;
    auto *cipler = new Akis({}, 8, 8);
    for (const Ondalik &tutar : {toplam, Ondalik(50), Ondalik(100), Ondalik(200), Ondalik(500), Ondalik(1000)}) {
        const bool tam = hazirTutarlar.isEmpty();
        if (hazirTutarlar.size() == enCok || (!tam && tutar <= toplam))
            continue;
        auto *cip =
            new Cip(tam ? "Tam (" + Bicim::tutar(tutar) + ")" : Bicim::tutar(tutar, 0), {.secili = tam, .boy = parmak});
        cip->setFocusPolicy(Qt::NoFocus);
        connect(cip, &QAbstractButton::clicked, this, [this, tutar] {
            alinan->setDeger(tutar);
            goster();
        });
        cipler->ekle(cip);
        hazirTutarlar.append({tutar, cip});
    }
    return cipler;
}

void OdemeFormu::yontemSec(OdemeYontemi yeni)
{
    yontem = yeni;
    // An earlier cash part must not carry over into the new method: a mixed payment starts again
    // with the whole sum on the card.
    nakitKismi->setDeger(Ondalik(0));
    // Before the focus moves, since it shows the section that belongs to the new method.
    goster();
    (yontem == OdemeYontemi::nakit ? alinan : nakitKismi)->girdi()->setFocus();
}

Ondalik OdemeFormu::kartTutari() const
{
    // Only a mixed payment lowers the card share: with a total of 250 and 100 in cash, 150 goes to
    // the card. An empty cash field counts as 0.
    return yontem == OdemeYontemi::karma ? toplam - nakitKismi->deger().value_or(0).y(2) : toplam;
}

void OdemeFormu::goster()
{
    const bool nakit = yontem == OdemeYontemi::nakit;
    const bool kismen = nakit && (!kasalar || kasalar->hepsi().isEmpty()); // a card and a register take the whole sum
    // An advance below one percent of the total isn't worth a note: for a total of 500 it appears
    // from 5 on.
    avansNotu->setHidden(avans * 100 < toplam);
    const Ondalik kalan = toplam - avans;
    // With a total of 500 and an advance of 200, cash without a register is told to take only 300;
    // with an advance of 600 nothing is left and 0 is to be entered. Where the whole sum must be
    // taken, the advice is a sale on account, with any rest entered as a collection.
    const QString alinacak = kismen ? kalan.pozitif() ? "yalnız " + Bicim::tutar(kalan) + " TL alın." : "0 yazın."
                             : kalan.pozitif() ? "veresiye satın, kalanı tahsilat olarak girin."
                                               : "veresiye satın.";
    avansNotu->setText("Müşterinin sizden " + Bicim::tutar(avans) + " TL alacağı var. Ondan düşülecekse " + alinacak);
    nakitBolumu->setHidden(!nakit);
    kartBolumu->setHidden(yontem == OdemeYontemi::nakit);
    nakitKismi->setHidden(yontem != OdemeYontemi::karma);
    // Compared by value, so an amount typed by hand marks its chip as well.
    for (const auto &[tutar, cip] : hazirTutarlar)
        cip->setChecked(tutar == alinan->deger());
    kartYazisi->setText(Bicim::tutar(kartTutari()) + " TL");
    fark->update();
}

void OdemeFormu::kasalariGoster()
{
    const bool var = kasalar && !kasalar->hepsi().isEmpty();
    yazarKasa->setHidden(!var);
    // Tells whether there was already a list to choose from. When registers first appear there is
    // no choice to keep, and the first one is preselected.
    const bool secilmisti = std::exchange(kasaSecilir, var);
    if (var) {
        const QString secilen = yazarKasa->deger();
        Secenekler<QString> secenekler;
        for (const QJsonObject &c : kasalar->hepsi())
            secenekler.append({alanMetni(c, "id"), c["ad"].toString()});
        // Taken before the entry for not sending is added, so the default is a real register; var
        // guarantees that there is one.
        const QString ilk = secenekler.first().first;
        secenekler += Secenekler<QString>{{"", "Gönderme (fişi elle keseceğim)"}};
        yazarKasa->setSecenekler(secenekler);
        // A later answer doesn't undo what the cashier has chosen: it would print a second receipt.
        const bool kalir =
            secilmisti && std::ranges::any_of(secenekler, [&](const auto &s) { return s.first == secilen; });
        yazarKasa->setDeger(kalir ? secilen : ilk);
    }
    const QString metin = !kasalar                  ? QString()
                          : kasalar->soruluyor()    ? "Yazar kasa aranıyor…"
                          : kasalar->ulasilamiyor() ? "Yazar kasaya ulaşılamıyor. Satış programa kaydedilir; fişi "
                                                      "yazar kasadan elle kesin."
                                                    : QString();
    kasaNotu->renkVer(kasalar && kasalar->soruluyor() ? R::ikincil : R::hata);
    kasaNotu->setText(metin);
    kasaNotu->setHidden(metin.isEmpty());
    // Whether there are registers also changes the advice in the advance note.
    goster();
}

void OdemeFormu::farkCiz(QPainter &p, const QRectF &r) const
{
    // Negative when too little was given. For a total of 80, 100 shows 20 as change; 50 shows 30,
    // as missing in a retail sale and otherwise as debt on the customer's account. An empty field
    // counts as 0.
    const Ondalik d = alinan->deger().value_or(0).y(2) - toplam;
    const QColor renk = d.negatif() ? R::hata : R::c(0x166534);
    yuvarlak(p, r, 10, d.negatif() ? R::c(0xFEF2F2) : R::c(0xDCFCE7), R::saydam(renk, .25));
    const QString metin = !d.negatif() ? "Para üstü" : perakende ? "Eksik" : "Cariye borç yazılacak";
    p.setFont(yaziTipi(16, QFont::DemiBold));
    p.setPen(renk);
    p.drawText(r.adjusted(18, 0, 0, 0), Qt::AlignVCenter, metin);
    const double sol = 36 + p.fontMetrics().horizontalAdvance(metin);
    buyukTutarCiz(p, r.adjusted(sol, 0, -18, 0), Bicim::tutar(d.mutlak()), 50, renk);
}

// ---------------------------------------------------------------- completing
void OdemeFormu::keyPressEvent(QKeyEvent *e)
{
    if (e->key() != Qt::Key_Return && e->key() != Qt::Key_Enter)
        return FormPenceresi::keyPressEvent(e);
    // Enter is handed to the base class as F9. The repeat flag goes along, so that a key held down
    // can still be told from a fresh press.
    QKeyEvent tamamla(QEvent::KeyPress, Qt::Key_F9, Qt::NoModifier, {}, e->isAutoRepeat());
    FormPenceresi::keyPressEvent(&tamamla);
}

std::optional<OdemeSonucu> OdemeFormu::sonucuBul()
{
    const auto uyar = [this](const QString &metin) {
        bildir(this, metin, RozetTuru::uyari);
        return std::nullopt;
    };
    OdemeSonucu s{.yazdir = yazdir->deger()};
    // The register is looked up again by its id in the current list; s.yazarKasa stays empty when
    // none matches.
    if (kasalar)
        for (const QJsonObject &c : kasalar->hepsi())
            if (alanMetni(c, "id") == yazarKasa->deger())
                s.yazarKasa = c;
    if (yontem == OdemeYontemi::nakit) {
        s.alinan = alinan->deger().value_or(0).y(2);
        // What was handed over and what stays in the till differ by the change: 200 for a total of
        // 180 gives alinan 200 and nakit 180.
        s.nakit = std::min(s.alinan, toplam);
        if (ayar.kasaId.isEmpty())
            return uyar("Nakit satış için kasa tanımlı değil.");
        // Outside retail a smaller sum, even 0, passes here and the rest is owed. With a register
        // chosen the next check still demands the full total.
        if (s.alinan.negatif() || (perakende && s.alinan < toplam))
            return uyar("Alınan tutar toplamdan az olamaz.");
        if (!s.yazarKasa.isEmpty() && s.nakit < toplam)
            return uyar("Yazar kasada tutarın tamamı tahsil edilmelidir.");
        return s;
    }
    s.posId = pos->deger();
    s.kart = kartTutari();
    // The cash is what the card leaves over, so a pure card payment has 0 and no change arises.
    s.alinan = s.nakit = toplam - s.kart;
    if (s.posId.isEmpty())
        return uyar("POS seçin.");
    // This bounds the card share too: 300 in cash for a total of 250 would put -50 on the card and
    // is refused.
    if (s.nakit.negatif() || s.nakit > toplam)
        return uyar("Nakit kısmı 0 ile toplam arasında olmalıdır.");
    if (s.nakit.pozitif() && ayar.kasaId.isEmpty())
        return uyar("Nakit için kasa tanımlı değil.");
    return s;
}

Gorev<OdemeFormu::Sonuc> OdemeFormu::kaydet()
{
    // Remembered before the wait, because only a press made while the registers were still being
    // asked is held back. Once they are known to be out of reach, the next press goes on to
    // sonucuBul. Without kasalar this is false, which also keeps the check below from using the
    // null pointer.
    const bool soruluyordu = kasalar && kasalar->soruluyor();
    if (kasalar)
        co_await kasalar->bekle();
    if (soruluyordu && kasalar->ulasilamiyor()) // the note about it has just come up: the cashier decides knowing it
        co_return std::nullopt;
    co_return sonucuBul();
}
