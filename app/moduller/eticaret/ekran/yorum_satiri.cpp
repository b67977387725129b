/*
 * Shows one customer review as a row and turns its buttons into signals that carry the whole
 * review. The constructor builds the widgets once, stacked for mobile and side by side otherwise;
 * ver() fills them and can be called again with another review. The last review given is kept,
 * both for the signals and to skip calls that change nothing.
 */
#include "yorum_satiri.h"

#include "cekirdek/json.h"
#include "ortak/json_listesi.h"
#include "tek_basis.h"
#include "temel/bicim.h"

static QString yildizlar(const QJsonObject &y)
{
    // Clamped before the cut to int, so that neither count can be negative and both add up to
    // five: 3.7 gives three full stars and two empty ones, a missing rating five empty ones.
    const int dolu = int(std::clamp(y["puan"].toVariant().toDouble(), 0., 5.));
    return QString(dolu, u'★') + QString(5 - dolu, u'☆');
}

YorumSatiri::YorumSatiri(bool mobil)
    : mobil(mobil)
    , puan(new Yazi({}, yaziTipi(15), R::c(0xD97706)))
    , ad(new Yazi({}, yaziTipi(14, QFont::Bold), R::metin, true))
    , urun(new Yazi({}, yaziTipi(12.5), R::ikincil, true))
    , metin((new Yazi({}, yaziTipi(13.5)))->sarili()->secilebilir())
    , yanit((new Yazi({}, yaziTipi(13), R::etiket))->sarili()->secilebilir())
    , rozet(new Rozet({}, RozetTuru::notr))
    , yayinla(new IkonDugmesi("tamam", "Onayla (yayınla)", 32, 17, R::yesil, R::saydam(R::yesil, .12)))
    , kaldir(new IkonDugmesi("goz_yok", "Yayından kaldır", 32, 17))
    , yanitla(new IkonDugmesi("not", "Yanıtla", 32, 17))
    , sil(new IkonDugmesi("sil", "Sil", 32, 17, R::hata, R::saydam(R::hata, .1)))
{
    for (Yazi *yazi : {metin, yanit})
        yazi->setMinimumWidth(1); // a word without an end would push the buttons out of the window
    if (mobil)
        setLayout(pay(sutun({satir({puan, esnek(), rozet}), ad, urun, bosluk(3), metin, yanit,
                             satir({esnek(), yayinla, kaldir, yanitla, sil})},
                            3),
                      15, 11, 11, 5));
    else
        setLayout(pay(satir({esnek(sutun({satir({puan, bosluk(10), ad, bosluk(6), esnek(urun)}), metin, yanit}, 5)),
                             bosluk(16), rozet, bosluk(14), yayinla, kaldir, yanitla, sil}),
                      15, 11, 11, 12));
    for (auto *dugme : {yayinla, kaldir})
        new TekBasis(dugme);
    // The lambdas read `yorum` at the click, so they send the review shown by then, not the one
    // from the time of connecting.
    connect(yayinla, &QAbstractButton::clicked, this, [this] { emit yayinlansin(yorum, true); });
    connect(kaldir, &QAbstractButton::clicked, this, [this] { emit yayinlansin(yorum, false); });
    connect(yanitla, &QAbstractButton::clicked, this, [this] { emit yanitlansin(yorum); });
    connect(sil, &QAbstractButton::clicked, this, [this] { emit silinsin(yorum); });
}

void YorumSatiri::ver(const QJsonObject &yeni, bool degisir)
{
    // The permission is compared too, because it changes the buttons even when the review is the
    // same.
    if (yorum == yeni && degisebilir == degisir)
        return;
    yorum = yeni;
    degisebilir = degisir;
    const bool yayinda = json::bayrak(yeni["onayli"]);
    const QString yanitMetni = alanMetni(yeni, "yanit");
    puan->setText(yildizlar(yeni));
    ad->setText(alanMetni(yeni, "ad"));
    // On mobile the product has a line of its own, so the dot that parts it from the name is left
    // out.
    urun->setText((mobil ? "" : "· ") + alanMetni(yeni, "urun") + " · " +
                  Bicim::tarih(alanMetni(yeni, "olusturma").left(10)));
    metin->setText(alanMetni(yeni, "metin"));
    yanit->setText("↳ Yanıtınız: " + yanitMetni);
    // Hiding the label keeps the bare prefix out of sight when there is no answer.
    yanit->setVisible(!yanitMetni.isEmpty());
    rozet->ver(yayinda ? "Yayında" : "Onay bekliyor", yayinda ? RozetTuru::basari : RozetTuru::uyari);
    // Of these two buttons one at most is visible, the one that changes the present state.
    yayinla->setVisible(degisir && !yayinda);
    kaldir->setVisible(degisir && yayinda);
    yanitla->setVisible(degisir);
    sil->setVisible(degisir);
}

void YorumSatiri::paintEvent(QPaintEvent *)
{
    // The topmost row lies at 0 and gets no line above it.
    if (y())
        QPainter(this).fillRect(0, 0, width(), 1, R::inceAyirac);
}
