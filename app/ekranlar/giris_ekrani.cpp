/*
 * Builds the sign-in page: a brand panel beside a card with e-mail, password and links, and the
 * dialog that changes the server address. kart() creates the fields that the constructor then
 * uses, so it has to run first. girisYap() checks both fields, waits for the session and shows a
 * failure in a box above them. resizeEvent() decides between the wide and the narrow layout, and
 * paintEvent() follows it.
 */
#include "giris_ekrani.h"

#include "cekirdek/saglayicilar.h"
#include "cekirdek/surum.h"
#include "kabuk/pencere/pencere.h"
#include "ortak/bilesenler/disari.h"
#include "ortak/bilesenler/form.h"
#include "sunucu_adresi.h"

namespace {
class BaglantiYazisi : public QPushButton { // a text that can be clicked
public:
    explicit BaglantiYazisi(const QString &metin)
    {
        setText(metin);
        setFont(yaziTipi(12.5, QFont::Medium));
        setAutoDefault(true); // Enter presses it
        setCursor(Qt::PointingHandCursor);
    }
    // Only the text counts, without the frame and padding of a usual push button: a font 16 high
    // gives a height of 24.
    QSize sizeHint() const override { return {fontMetrics().horizontalAdvance(text()), fontMetrics().height() + 8}; }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        QFont tip = font();
        // With no frame drawn, the underline is what shows the mouse or the keyboard focus.
        tip.setUnderline(underMouse() || hasFocus());
        p.setFont(tip);
        p.setPen(R::marka);
        p.drawText(rect(), Qt::AlignCenter, text());
    }
};

QWidget *markaPaneliKur()
{
    auto ozellik = [](const QString &ikon, const QString &metin) {
        auto *kare = new Cizim({36, 36}, [ikon](QPainter &p, const QRectF &r) {
            yuvarlak(p, r, 10, R::saydam(Qt::white, .16));
            ikonCiz(p, ikon, {9, 9}, 18, Qt::white);
        });
        return satir({kare, esnek((new Yazi(metin, yaziTipi(14), Qt::white))->sarili())}, 14);
    };
    auto *govde = sutun({
        satir({new Logo(Logo::beyaz, 44), esnek()}),
        esnek(),
        (new Yazi("İşletmenizin tüm hesabı\ntek programda.", yaziTipi(32, QFont::Bold), Qt::white))->sarili(),
        bosluk(14),
        (new Yazi("Cari, stok, kasa, fatura ve e-dönüşüm — internet olmasa da çalışır.", yaziTipi(15),
                  R::saydam(Qt::white, .85)))
            ->sarili(),
        bosluk(34),
        ozellik("bulut_yok", "İnternet kesilse de kayıt yapmaya devam edin"),
        bosluk(14),
        ozellik("eticaret", "Ön Muhasebe, B2B ve E-Ticaret Hepsi Tek Platformda"),
        bosluk(14),
        ozellik("cihaz", "Windows, Mac, telefon ve tarayıcıda aynı veriler"),
        bosluk(14),
        ozellik("e_donusum", "E-Fatura, e-Arşiv, e-İrsaliye aynı panelde"),
        esnek(),
    });
    return new Serit({}, pay(govde, 56, 52, 56, 52));
}

// Answers with the trimmed address. An empty string is an answer too, given by the default button
// or a cleared field, and differs from no answer, which sunucuDegistir() ignores.
class SunucuFormu : public FormPenceresi<QString> {
public:
    explicit SunucuFormu(const QString &simdiki)
        : FormPenceresi({.baslik = "Sunucu adresi", .ikon = "bulut", .genislik = 460})
    {
        adres = new MetinAlani(
            "API adresi",
            {.deger = simdiki, .ipucu = "Örnek: https://sunucu.ornek.com/api/v1", .dogrula = [](const QString &metin) {
                 // The check trims as kaydet() does, so blanks around an address don't fail it and
                 // blanks alone pass as empty.
                 const QString a = metin.trimmed();
                 return a.isEmpty() || sunucuAdresiGecerli(a) ? QString()
                                                              : "https:// ile başlayan geçerli bir adres girin.";
             }});
        auto *varsayilan = new AracDugmesi("Varsayılan");
        connect(varsayilan, &QAbstractButton::clicked, this, [this] { kapat(""); });
        govdeVer(sutun({adres}), {varsayilan});
    }

protected:
    Gorev<std::optional<QString>> kaydet() override { co_return adres->deger().trimmed(); }

private:
    MetinAlani *adres;
};
} // namespace

// Box that tells why something has not worked, or why the user is here.
class GirisEkrani::Uyari : public QWidget {
public:
    explicit Uyari(RozetTuru tur) : hata(tur == RozetTuru::hata)
    {
        const QColor renk = hata ? R::hata : R::c(0x1E40AF);
        yazi = (new Yazi({}, yaziTipi(12.5), renk))->sarili();
        // Bottom padding is 10 + 12 = 22; paintEvent() leaves the last 12 unpainted as the gap.
        setLayout(
            pay(satir({hizali(new VIkon("uyari", renk, 16), Qt::AlignTop), esnek(yazi)}, 9), 12, 10, 12, 10 + ara));
        hide();
    }
    void ver(const QString &metin)
    {
        yazi->setText(metin);
        // An empty text hides the box, so ver({}) clears it.
        setVisible(!metin.isEmpty());
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        yuvarlak(p, rect().adjusted(0, 0, 0, -ara), 8, hata ? R::c(0xFEF2F2) : R::c(0xEFF6FF),
                 hata ? R::c(0xF3C6C1) : R::c(0xBFDBFE));
    }

private:
    static constexpr int ara = 12; // to what follows, and gone with the box
    const bool hata;
    Yazi *yazi;
};

// Blanks count in a password, and it can be made readable.
class GirisEkrani::SifreAlani : public AlanCercevesi {
public:
    SifreAlani() : AlanCercevesi("Şifre", true, {}), kutu(new QLineEdit)
    {
        kutu->setFont(yaziTipi(13));
        kutu->setEchoMode(QLineEdit::Password);
        // Room for the 30 wide button at the right, so that long passwords don't run under it.
        kutu->setTextMargins(0, 0, 30, 0);
        auto *goz = new BoyaliDugme(
            {}, {30, 30},
            [this](QPainter &p, const QRectF &r, bool uzerinde) {
                const QColor renk = uzerinde ? R::metin : R::ikincil;
                ikonCiz(p, "goz", r.center() - QPointF(8.5, 8.5), 17, renk);
                if (acik()) { // struck through
                    // A wide stroke in the surface colour first cuts a gap through the icon, so
                    // the thin line over it stands out.
                    p.setPen(QPen(R::yuzey, 4));
                    p.drawLine(QPointF(9, 9), QPointF(21, 21));
                    p.setPen(QPen(renk, 1.5, Qt::SolidLine, Qt::RoundCap));
                    p.drawLine(QPointF(8, 8), QPointF(22, 22));
                }
            },
            R::marka);
        kutu->setLayout(pay(satir({esnek(), goz}), 0, 0, 4, 0));
        auto adlandir = [this, goz] {
            // Names what the next click does, not the present state, so it has to be set again
            // after each switch.
            const QString ad = acik() ? "Şifreyi gizle" : "Şifreyi göster";
            goz->setAccessibleName(ad);
            ipucuVer(goz, ad);
        };
        adlandir();
        connect(goz, &QAbstractButton::clicked, this, [=, this] {
            kutu->setEchoMode(acik() ? QLineEdit::Password : QLineEdit::Normal);
            adlandir();
        });
        // textEdited comes from the user's input and not from setText(), so text set by the
        // program doesn't reach kullaniciGirdi() this way.
        connect(kutu, &QLineEdit::textEdited, this, &SifreAlani::kullaniciGirdi);
        denetimVer(kutu);
    }
    QLineEdit *girdi() const { return kutu; }

protected:
    QString kusur() const override { return kutu->text().isEmpty() ? bosMesaji() : QString(); }

private:
    bool acik() const { return kutu->echoMode() == QLineEdit::Normal; }

    QLineEdit *const kutu;
};

GirisEkrani::GirisEkrani(Kap &kap) : kap(kap)
{
    markaPaneli = markaPaneliKur();
    logo = new Logo(Logo::beyaz, 40);
    auto *ortadaki = sutun({
        esnek(),
        hizali(logo, Qt::AlignHCenter),
        bosluk(24),
        satir({esnek(), esnek(kart(), 1000), esnek()}),
        esnek(),
    });
    setLayout(satir({esnek(markaPaneli, 5), esnek(new Kaydirma(pay(ortadaki, 24)), 4)}));

    // In no layout: resizeEvent() gives it its place and size.
    ustKenar = surukleAlani(new QWidget(this));
    // eposta exists only since kart() ran above.
    setFocusProxy(eposta);

    // bilgi carries the session's message and hata the result of the last attempt, so neither
    // overwrites the other.
    oturumSaglayici(kap).izle(this, [this](const OturumDurumu &d) { bilgi->ver(d.mesaj); });
}

QWidget *GirisEkrani::kart()
{
    bilgi = new Uyari(RozetTuru::bilgi);
    hata = new Uyari(RozetTuru::hata);
    eposta =
        new MetinAlani("E-posta", {.zorunlu = true, .dogrula = [](const QString &metin) {
                                       return metin.contains(u'@') ? QString() : "Geçerli bir e-posta adresi girin.";
                                   }});
    eposta->girdi()->setInputMethodHints(Qt::ImhEmailCharactersOnly);
    sifre = new SifreAlani;
    giris = new AracDugmesi("Giriş Yap", {}, DugmeTuru::birincil);
    giris->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    giris->setFixedHeight(42);
    auto *unuttum = new BaglantiYazisi("Şifremi unuttum");
    auto *sunucuBaglantisi = new BaglantiYazisi("Sunucu");

    connect(giris, &QAbstractButton::clicked, this, [this] { (void)girisYap(); });
    // Enter in either field signs in as the button does.
    for (QLineEdit *kutu : {eposta->girdi(), sifre->girdi()})
        connect(kutu, &QLineEdit::returnPressed, this, [this] { (void)girisYap(); });
    // The address is read at the click, so a server changed in the meantime is followed.
    connect(unuttum, &QAbstractButton::clicked, this,
            [this] { tarayicidaAc(apiSaglayici(kap).adres + "/sifremi-unuttum"); });
    connect(sunucuBaglantisi, &QAbstractButton::clicked, this, [this] { (void)sunucuDegistir(); });

    auto *govde = sutun({
        new Yazi("Giriş Yap", yaziTipi(22, QFont::Bold)),
        bosluk(4),
        new Yazi("Zelmora hesabınızla devam edin.", yaziTipi(13), R::ikincil),
        bosluk(18),
        bilgi,
        hata,
        eposta,
        bosluk(12),
        sifre,
        bosluk(4),
        satir({esnek(), unuttum}),
        bosluk(10),
        giris,
        bosluk(16),
        satir({esnek(), new Yazi("Sürüm " + uygulama::surum + "  ·  ", yaziTipi(12.5), R::ikincil), sunucuBaglantisi,
               esnek()}),
    });
    auto *k = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 14, R::yuzey, R::menuKenar); });
    k->setLayout(pay(govde, 28, 28, 28, 20));
    k->setMaximumWidth(400);
    return k;
}

void GirisEkrani::resizeEvent(QResizeEvent *)
{
    // 900 still counts as narrow, 901 as wide. Either the brand panel or the logo shows, not both.
    genis = width() > 900;
    markaPaneli->setVisible(genis);
    logo->setVisible(!genis);
    ustKenar->setGeometry(0, 0, width(), 40);
    // Keeps the strip above the layout's widgets, so that the mouse reaches it first.
    ustKenar->raise();
}

void GirisEkrani::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    // In the narrow layout the brand panel is hidden, so the page paints the gradient itself.
    if (!genis)
        markaGecisi(p, rect());
}

Gorev<> GirisEkrani::girisYap()
{
    // Enter in a field gets here without the button, so its disabled state has to be tested here.
    if (!giris->isEnabled())
        co_return;
    // Runs before the e-mail check can return early, so that one attempt checks both fields; the
    // focus goes to the first that fails.
    const bool sifreDogru = sifre->dogrula();
    if (!eposta->dogrula()) {
        eposta->setFocus(Qt::TabFocusReason);
        co_return;
    }
    if (!sifreDogru) {
        sifre->setFocus(Qt::TabFocusReason);
        co_return;
    }

    giris->setMesgul(true);
    hata->ver({});
    // Stays empty on success, which is how the code after the try block tells the outcomes apart.
    QString mesaj;
    try {
        co_await oturumSaglayici(kap).girisYap(eposta->deger(), sifre->girdi()->text());
    } catch (const ApiHatasi &h) {
        mesaj = h.mesaj;
    } catch (const std::exception &) {
        // An ApiHatasi is shown in its own words; other errors get this lead-in.
        mesaj = "Giriş yapılamadı: " + hataMetni(std::current_exception());
    }
    giris->setMesgul(false);
    if (mesaj.isEmpty()) // another page has the keyboard now
        co_return;
    hata->ver(mesaj);
    sifre->setFocus();
    // Selected, so that the next key replaces the refused password.
    sifre->girdi()->selectAll();
}

Gorev<> GirisEkrani::sunucuDegistir()
{
    // No value means that nothing was answered and the address stays; an empty string is passed
    // on.
    if (const auto adres = co_await formAc(this, new SunucuFormu(apiSaglayici(kap).adres)))
        co_await oturumSaglayici(kap).sunucuAdresiDegistir(*adres);
}
