/*
 * Looks up a tax or identity number on the server while it is typed and offers the answer for
 * filling in a form. Typing, Enter and the search button all lead to `sorgula`, which runs one
 * request at a time and passes its outcome to `sonucVer`. The answer lives in `sonuc`, and the box
 * below the field is visible exactly while there is one. The caller's function gets that answer
 * when the fill button is clicked.
 */
#include "vergi_sorgu_alani.h"

#include "ortak/bilesenler/dugme.h"
#include "ortak/kimlik.h"

using namespace std::chrono_literals;

// Ten digits are checked as a VKN, every other length as a TCKN.
static bool gecerli(const QString &no) { return no.size() == 10 ? Kimlik::vknGecerli(no) : Kimlik::tcknGecerli(no); }

VergiSorguAlani::VergiSorguAlani(ApiIstemci &api, std::function<void(const QJsonObject &)> doldur)
    : api(api)
    , numara(new MetinAlani("VKN / TCKN ile Sorgula",
                            {.ipucu = "Vergi no veya TC kimlik no yazın, e-fatura mükellefiyse bilgiler gelsin",
                             .yerTutucu = "10 haneli VKN veya 11 haneli TCKN",
                             .uzunluk = 11,
                             .izinli = "0123456789"}))
{
    auto *araDugmesi = new IkonDugmesi("ara", "Sorgula", 28, 16);
    araDugmesi->setFocusPolicy(Qt::NoFocus); // Enter in the field does the same, and Tab leads to the name
    ara = araDugmesi;
    bekliyor = new Cizim({28, 28}, [](QPainter &p, const QRectF &r) {
        const QRectF halka(r.center() - QPointF(7, 7), QSizeF(14, 14));
        p.setPen(QPen(R::ayirac, 2));
        p.drawEllipse(halka);
        p.setPen(QPen(R::marka, 2, Qt::SolidLine, Qt::RoundCap));
        // Qt counts angles in sixteenths of a degree: the arc starts at the top and runs 100
        // degrees clockwise.
        p.drawArc(halka, 90 * 16, -100 * 16);
    });
    bekliyor->hide();
    // The search icon, or the waiting ring in its place, lies inside the input. The margin of 30
    // keeps the text clear of their 28 pixels.
    numara->girdi()->setTextMargins(0, 0, 30, 0);
    numara->girdi()->setLayout(pay(satir({esnek(), ara, bekliyor}), 0, 0, 4, 0));

    // Painting reads `*sonuc` without a test, as does the fill button. Both sit in `kutu`, which
    // therefore must stay hidden while there is no answer.
    simge = new Cizim({16, 16}, [this](QPainter &p, const QRectF &r) {
        ikonCiz(p, (*sonuc)["mukellef"].toBool() ? "tamam" : "uyari", r.topLeft(), r.width(), durumRengi);
    });
    durum = (new Yazi({}, yaziTipi(12.5, QFont::DemiBold)))->sarili();
    unvan = (new Yazi({}, yaziTipi(13, QFont::Bold)))->sarili();
    vergiBilgisi = (new Yazi({}, yaziTipi(12), R::ikincil))->sarili();
    auto *doldurDugmesi = new AracDugmesi("Bilgileri doldur", "indir", DugmeTuru::birincil);
    kutu = new Cizim({}, [](QPainter &p, const QRectF &r) { yuvarlak(p, r, 8, R::acikPanel, R::ayirac); });
    kutu->setLayout(
        pay(satir({esnek(sutun({satir({hizali(simge, Qt::AlignTop), esnek(durum)}, 6), unvan, vergiBilgisi}, 3)),
                   hizali(doldurDugmesi, Qt::AlignVCenter)},
                  12),
            12));
    kutu->hide();
    setLayout(sutun({numara, kutu}, 8));

    gecikme.setSingleShot(true);
    gecikme.setInterval(600ms);
    connect(&gecikme, &QTimer::timeout, this, [this] { (void)sorgula(); });
    connect(numara->girdi(), &QLineEdit::textEdited, this, &VergiSorguAlani::yazildi);
    connect(araDugmesi, &QAbstractButton::clicked, this, [this] { (void)sorgula(); });
    connect(doldurDugmesi, &QAbstractButton::clicked, this, [this, doldur = std::move(doldur)] { doldur(*sonuc); });
}

// A letter that moves the focus is sent on to the widget that receives it, so the first character
// of the name isn't lost.
void VergiSorguAlani::keyPressEvent(QKeyEvent *e)
{
    if (harfYazar(e) && focusNextChild()) // behind the number comes the name, also when its answer lies between them
        return void(QCoreApplication::sendEvent(QApplication::focusWidget(), e));
    const bool enter = e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter;
    if (!enter || (sonuc && numara->deger() == sorgulanan)) // with its answer there, Enter goes on to the next field
        return e->ignore();
    (void)sorgula();
}

void VergiSorguAlani::yazildi(const QString &no)
{
    gecikme.stop();
    yazilinca(gecerli(no) ? no : QString());
    // Ten digits may be a whole VKN or the start of a TCKN. A valid ten waits 600 ms for an
    // eleventh digit, and an invalid ten stays without a message. At eleven no more can follow, so
    // a wrong number is reported at once.
    if (no.size() < 10)
        sonucVer({});
    else if (gecerli(no))
        gecikme.start();
    else if (no.size() == 11)
        (void)sorgula(); // says that the number is wrong
}

Gorev<> VergiSorguAlani::sorgula()
{
    gecikme.stop();
    const QString no = numara->deger();
    if (!gecerli(no)) {
        sonucVer({}, "Numara geçersiz (VKN 10, TC kimlik no 11 hane).");
        co_return;
    }
    // A call during a request can simply return, because that request looks at the field again
    // when it ends. After a failure `sonuc` is empty, so the same number can be tried again.
    if (mesgul || (no == sorgulanan && sonuc))
        co_return;

    mesgulYap(true);
    sonucVer({});
    sorgulanan = no;
    std::optional<QJsonObject> yanit;
    QString hata;
    try {
        yanit = co_await api.vazgecilirGet(this, "cariler/vergi-sorgu/" + no);
    } catch (const ApiHatasi &h) {
        hata = h.yanitsiz() ? "Sorgu için internet bağlantısı gerekli." : h.mesaj;
    }
    // This comes before the check below, since `sorgula` would return at once while `mesgul` is
    // set.
    mesgulYap(false);
    // An answer is shown only if its number is still in the field. Otherwise it is dropped, and a
    // valid new number starts its own request.
    if (numara->deger() == no)
        sonucVer(yanit, hata);
    else if (gecerli(numara->deger()))
        (void)sorgula(); // typed while this one was under way
}

void VergiSorguAlani::mesgulYap(bool m)
{
    mesgul = m;
    ara->setVisible(!m);
    bekliyor->setVisible(m);
}

void VergiSorguAlani::sonucVer(const std::optional<QJsonObject> &yeni, const QString &hata)
{
    sonuc = yeni;
    numara->hataVer(hata);
    kutu->setVisible(sonuc.has_value());
    if (!sonuc)
        return;

    const QJsonObject &s = *sonuc;
    const QString mesaj = s["mesaj"].toString();
    // A `mukellef` that isn't a boolean means that the status is unknown, which is kept apart from
    // false. The server's message is shown then, if there is one.
    if (!s["mukellef"].isBool()) {
        durumRengi = R::ikincil;
        durum->setText(mesaj.isEmpty() ? "Mükellef bilgisi alınamadı." : mesaj);
    } else if (s["mukellef"].toBool()) {
        durumRengi = R::c(0x166534);
        durum->setText("e-Fatura mükellefi");
    } else {
        durumRengi = R::c(0x92400E);
        durum->setText("e-Fatura mükellefi değil · fatura e-Arşiv olarak kesilir");
    }
    durum->renkVer(durumRengi);
    simge->update();
    unvan->setText(s["unvan"].toString());
    unvan->setVisible(!unvan->text().isEmpty());
    QStringList bilgiler{s["vergi_dairesi"].toString(), s["il"].toString(), s["ilce"].toString()};
    // Empty parts go before joining, so an office and a district without a city give "A · C" and
    // not "A ·  · C".
    bilgiler.removeAll(QString());
    vergiBilgisi->setText("Vergi bilgileri: " + bilgiler.join(" · "));
    vergiBilgisi->setVisible(s["rehber"].toBool() && !bilgiler.isEmpty());
}
