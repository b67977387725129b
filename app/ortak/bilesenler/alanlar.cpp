/*
 * Builds the fields of a form: a common frame with label, hint and error line, around a control
 * for text, amounts, dates, records or a check box. Input by the user ends in kullaniciGirdi,
 * which marks the field as changed, clears its error and emits degisti; a value set by the program
 * ends in degerVerildi instead. dogrula asks the field's own kusur for a message and shows it in
 * the frame. Where characters are restricted, Suzgec corrects the text before the line edit
 * reports it, so the handlers see only what was let through.
 */
#include "alanlar.h"

#include "dugme.h"
#include "ilk_tik.h"
#include "ortak/yazilan.h"
#include "takvim.h"
#include "temel/metin.h"

// ---------------------------------------------------------------- frame
AlanCercevesi::AlanCercevesi(const QString &etiket, bool zorunlu, const QString &ipucu)
    : etiket(etiket)
    , zorunlu(zorunlu)
    , duzen(sutun({}))
{
    if (!etiket.isEmpty()) {
        const QFont tip = yaziTipi(11.5, QFont::DemiBold);
        etiketYazisi = new Yazi(etiket, tip, R::etiket);
        auto *ustSatir = satir({etiketYazisi});
        if (zorunlu)
            ustSatir->addWidget(new Yazi(" *", tip, R::hata));
        ustSatir->addStretch();
        duzen->addLayout(ustSatir);
        duzen->addSpacing(5);
    }
    // Remembers the place behind the label. The control arrives later, when hint and error line
    // already stand in the layout, and denetimVer has to insert it above them.
    denetimYeri = duzen->count();
    if (!ipucu.isEmpty()) {
        auto *ipucuYazisi = (new Yazi(ipucu, yaziTipi(11.5), R::ikincil))->sarili();
        ipucuYazisi->setContentsMargins(0, 4, 0, 0);
        duzen->addWidget(ipucuYazisi);
    }
    hataYazisi = (new Yazi({}, yaziTipi(11.5), R::hata))->sarili();
    hataYazisi->setContentsMargins(0, 4, 0, 0);
    hataYazisi->hide();
    duzen->addWidget(hataYazisi);
    duzen->addStretch();
    setLayout(duzen);
}
AlanCercevesi::AlanCercevesi(const QString &etiket, QWidget *denetim, bool zorunlu, const QString &ipucu)
    : AlanCercevesi(etiket, zorunlu, ipucu)
{
    denetimVer(denetim);
}
void AlanCercevesi::denetimVer(QWidget *d)
{
    // Has to run before dogrula, hataVer or etiketVer, which use denetim without asking whether it
    // is there.
    denetim = d;
    denetim->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Preferred); // higher where its text wraps
    denetim->setAccessibleName(etiket);
    duzen->insertWidget(denetimYeri, denetim);
    setFocusProxy(denetim);
}
// Only for a field built with a label, since etiketYazisi is created only then.
void AlanCercevesi::etiketVer(const QString &yeni)
{
    etiket = yeni;
    etiketYazisi->setText(yeni);
    denetim->setAccessibleName(yeni);
}
bool AlanCercevesi::dogrula()
{
    // A hidden or disabled field passes, and an old message goes away, since the user couldn't
    // correct anything there. isHidden looks at the field's own state: one that is out of sight
    // only because its parent is hidden is still checked.
    const QString mesaj = isHidden() || !denetim->isEnabled() ? QString() : kusur();
    hataVer(mesaj);
    return mesaj.isEmpty();
}
void AlanCercevesi::hataVer(const QString &mesaj)
{
    // The control of SeciciAlan reads this property while painting, hence the repaint below.
    denetim->setProperty("hata", !mesaj.isEmpty());
    denetim->setAccessibleDescription(mesaj);
    denetim->update();
    hataYazisi->setText(mesaj);
    hataYazisi->setVisible(!mesaj.isEmpty());
}
void AlanCercevesi::kullaniciGirdi()
{
    kullaniciDegistirdi = true;
    hataVer({});
    // Comes last, so that listeners find the change marked and the old error gone.
    emit degisti();
}

// ---------------------------------------------------------------- what can be typed
namespace {

// Changes the text as it is typed, pasted or dropped: leaves out what does not belong there, or turns it into capitals.
class Suzgec : public QValidator {
public:
    Suzgec(QLineEdit *kutu, std::function<void(QString &)> duzelt, int uzunluk = 0)
        : QValidator(kutu)
        , duzelt(std::move(duzelt))
        , uzunluk(uzunluk)
    {
        // setValidator takes no ownership. The line edit deletes the filter because it is its
        // parent, which is why callers can create one and drop the pointer.
        kutu->setValidator(this);
    }
    // Filters the part before the cursor separately, because its new length is the new place of
    // the cursor: with only figures allowed, 12a3 with the cursor behind the a becomes 123 with
    // the cursor behind the 2. What exceeds the limit is cut just before the cursor. With a limit
    // of 5, a 9 typed after the 2 of 12345 gives 129345, and the 9 goes again while the old
    // figures stay.
    State validate(QString &metin, int &imlec) const override
    {
        QString once = metin.left(imlec);
        duzelt(once);
        duzelt(metin);
        imlec = int(once.size());
        if (const int fazla = uzunluk ? int(metin.size()) - uzunluk : 0; fazla > 0) { // of what came in last
            imlec = std::max(0, imlec - fazla);
            metin.remove(imlec, fazla);
        }
        // The text has been corrected by now. Invalid would make the line edit refuse a whole
        // paste for one wrong character.
        return Acceptable;
    }

private:
    const std::function<void(QString &)> duzelt;
    const int uzunluk; // of what is left, so that a number pasted with its blanks stays whole; 0 for no limit
};

void yalniz(QString &metin, const QString &izinli)
{
    metin.removeIf([&](QChar c) { return !izinli.contains(c); });
}

QLineEdit *satirKutusu(const QFont &tip = yaziTipi(13))
{
    auto *kutu = new QLineEdit;
    kutu->setFont(tip);
    return kutu;
}
void metinVer(QLineEdit *kutu, const QString &metin)
{
    kutu->setText(metin);
    kutu->setCursorPosition(0); // a long text shows its beginning
}

} // namespace

// ---------------------------------------------------------------- text
QLineEdit *metinKutusu(const QString &etiket, const MetinBicimi &bicim)
{
    QLineEdit *kutu = satirKutusu();
    kutu->setAccessibleName(etiket);
    kutu->setPlaceholderText(bicim.yerTutucu);
    // Qt's own limit applies while text is inserted, before the filter has removed anything, so it
    // is used only where no characters are filtered out.
    if (bicim.uzunluk && bicim.izinli.isEmpty())
        kutu->setMaxLength(bicim.uzunluk);
    if (bicim.gizli)
        kutu->setEchoMode(QLineEdit::Password);
    if (bicim.buyuk || !bicim.izinli.isEmpty())
        new Suzgec(
            kutu,
            [buyuk = bicim.buyuk, izinli = bicim.izinli](QString &metin) {
                // Capitals come first, so izinli needs to list only these; in the other order
                // small letters would be thrown away.
                if (buyuk)
                    metin = buyukHarf(metin);
                if (!izinli.isEmpty())
                    yalniz(metin, izinli);
            },
            bicim.izinli.isEmpty() ? 0 : bicim.uzunluk);
    if (!bicim.izinli.isEmpty()) // a number: 45 typed behind a 30 is 3045
        ilkTiktaSec(kutu);
    metinVer(kutu, bicim.deger);
    return kutu;
}
MetinAlani::MetinAlani(const QString &etiket, const MetinBicimi &bicim)
    : AlanCercevesi(etiket, bicim.zorunlu, bicim.ipucu)
    , kutu(metinKutusu(etiket, bicim))
    , ekDenetim(bicim.dogrula)
{
    denetimVer(kutu);
    // textEdited is sent for the user's input but not for setText, so setDeger doesn't count as a
    // change by the user.
    connect(kutu, &QLineEdit::textEdited, this, &MetinAlani::kullaniciGirdi);
}
void MetinAlani::setDeger(const QString &metin)
{
    metinVer(kutu, metin);
    hataVer({}); // it was about what stood there before
    degerVerildi();
}
QString MetinAlani::kusur() const
{
    if (zorunlu && deger().trimmed().isEmpty())
        return bosMesaji();
    // Also runs on the empty text of an optional field, so a check that allows this has to return
    // an empty message for it.
    return ekDenetim ? ekDenetim(deger()) : QString();
}

// Qt repaints only the text when the focus changes, and the border shows it too. Where the form is longer than the
// window, the line that someone writes stays in view.
class YaziKutusu : public QPlainTextEdit {
public:
    YaziKutusu() { connect(this, &QPlainTextEdit::cursorPositionChanged, this, &YaziKutusu::imleciGoster); }

protected:
    void showEvent(QShowEvent *e) override
    {
        QPlainTextEdit::showEvent(e);
        if (form)
            return;
        // Searched at the first showing, because the box has no parents yet while it is
        // constructed. The range of the scroll bar is watched as well: when the box grows with its
        // text, the form gets longer and the line would slip out of view without a move of the
        // cursor.
        for (QWidget *w = parentWidget(); w && !form; w = w->parentWidget())
            form = qobject_cast<QScrollArea *>(w);
        if (form)
            connect(form->verticalScrollBar(), &QScrollBar::rangeChanged, this, &YaziKutusu::imleciGoster);
    }
    void focusInEvent(QFocusEvent *e) override
    {
        QPlainTextEdit::focusInEvent(e);
        update();
    }
    void focusOutEvent(QFocusEvent *e) override
    {
        QPlainTextEdit::focusOutEvent(e);
        update();
    }

private:
    void imleciGoster()
    {
        if (!form || !hasFocus())
            return;
        const QRect imlec = cursorRect();
        // ensureVisible counts in the coordinates of the form's content, not in those of the box.
        // The margin of one cursor height keeps the whole line in sight, not just its middle.
        const QPoint yer = viewport()->mapTo(form->widget(), imlec.center());
        form->ensureVisible(yer.x(), yer.y(), 0, imlec.height());
    }

    QPointer<QScrollArea> form;
};

CokSatirAlani::CokSatirAlani(const QString &etiket, const CokSatirBicimi &bicim)
    : AlanCercevesi(etiket, bicim.zorunlu, bicim.ipucu)
    , kutu(new YaziKutusu)
{
    denetimVer(kutu);
    kutu->setFont(yaziTipi(13));
    kutu->setPlaceholderText(bicim.yerTutucu);
    kutu->setTabChangesFocus(true);
    kutu->document()->setDocumentMargin(8);
    // Follows setFont, since the height is computed from the font's line spacing.
    boyVer(bicim.satir);
    // The height follows the number of lines between satir and enCokSatir; beyond that the text
    // scrolls. std::clamp needs enCokSatir to be no smaller than satir.
    if (bicim.enCokSatir)
        connect(kutu->document()->documentLayout(), &QAbstractTextDocumentLayout::documentSizeChanged, this,
                [this, enAz = bicim.satir, enCok = bicim.enCokSatir] {
                    boyVer(std::clamp(kutu->document()->lineCount(), enAz, enCok));
                });
    setDeger(bicim.deger);
    connect(kutu, &QPlainTextEdit::textChanged, this, [this, uzunluk = bicim.uzunluk] {
        // textChanged comes when the text is already in, so the excess is taken out again before
        // the cursor. With a limit of 5, xyz pasted between ab and cde makes 8 characters with the
        // cursor at 5; positions 2 to 5 are removed and abcde is back. The blocker keeps the
        // removal from calling this handler again.
        if (uzunluk && deger().size() > uzunluk) {
            const QSignalBlocker sus(kutu);
            QTextCursor imlec = kutu->textCursor();
            const int fazla = int(deger().size()) - uzunluk; // what was just typed or pasted
            imlec.setPosition(std::max(0, imlec.position() - fazla), QTextCursor::KeepAnchor);
            imlec.removeSelectedText();
        }
        kullaniciGirdi();
    });
}
void CokSatirAlani::boyVer(int satir) { kutu->setFixedHeight(satir * kutu->fontMetrics().lineSpacing() + 22); }
void CokSatirAlani::setDeger(const QString &metin)
{
    // textChanged, unlike textEdited, is also sent for changes by the program and would count them
    // as input. The signals of the document's layout are not blocked, so the height still follows
    // the new text.
    const QSignalBlocker sus(kutu);
    kutu->setPlainText(metin);
    degerVerildi();
}
QString CokSatirAlani::kusur() const { return zorunlu && deger().trimmed().isEmpty() ? bosMesaji() : QString(); }

// ---------------------------------------------------------------- amount
TutarKutusu::TutarKutusu(const QString &etiket, const TutarBicimi &bicim)
    : ondalik(bicim.ondalik)
    , binlikli(ondalik <= 2 || bicim.fiyat)
{
    setFont(rakamTipi(13));
    setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    setAccessibleName(etiket);
    // Signs of a sum stay, and make it unreadable: without them 5+3 would be 53.
    new Suzgec(this, [](QString &metin) { yalniz(metin, "0123456789.,-\u2212+*/"); });
    ilkTiktaSec(this);
    setDeger(bicim.deger);
    connect(this, &QLineEdit::textEdited, this, [this](const QString &metin) {
        sayi = yazilanTutar(metin, binlikli);
        const QString kesir = metin.section(u',', 1);
        // Three figures after the comma may be meant as thousands. With up to two decimals, 1,250
        // is rejected like 5,000, since both end in 0; with more decimals only 000 is doubtful and
        // 1,250 stands. Without sayi the text isn't taken for an amount.
        if (binlikli && kesir.size() == 3 && kesir.endsWith(ondalik <= 2 ? "0" : "000")) // 5,000 is hardly five
            sayi.reset();
    });
}
void TutarKutusu::setDeger(const std::optional<Ondalik> &yeni)
{
    sayi = yeni;
    // The new value replaces a text left half written, so the next focus has to format it as
    // usual.
    yarimBirakildi = false;
    goster();
}
void TutarKutusu::goster()
{
    QString metin = sayi ? gorunum(*sayi) : QString();
    if (sayi && sayi->ondalikSayisi() > ondalik && property("tam").toBool()) // it was to be saved
        metin = Bicim::tutar(*sayi, sayi->ondalikSayisi());
    // While someone writes, the dots are left out: 1.234,50 is edited as 1234,50, and no dot ends
    // up in the wrong place when figures are added.
    if (hasFocus())
        metin.remove(u'.');
    setText(metin);
    sigdir();
}
// Without its first digit it would be another amount: where nobody writes in it, it rather gets smaller.
void TutarKutusu::sigdir()
{
    QStyleOptionFrame secenek;
    initStyleOption(&secenek);
    constexpr int kenar = 2; // that a line edit leaves on either side
    const double yer = style()->subElementRect(QStyle::SE_LineEditContents, &secenek, this).width() -
                       textMargins().left() - textMargins().right() - 2 * kenar;
    // kuculme is the factor in force. Dividing by it gives the width at full size, so that
    // repeated calls don't shrink the text further and further.
    const double gereken = QFontMetricsF(font()).horizontalAdvance(text()) / kuculme;
    // Text that needs 100 where there is room for 80 gets the factor 0.8. With the focus, or
    // before the box has any width, it stays at full size.
    const double yeni = hasFocus() || yer <= 0 || gereken <= yer ? 1 : yer / gereken;
    if (yeni == kuculme)
        return;
    QFont tip = font();
    tip.setPointSizeF(tip.pointSizeF() / kuculme * yeni);
    kuculme = yeni;
    setFont(tip);
}
void TutarKutusu::resizeEvent(QResizeEvent *e)
{
    QLineEdit::resizeEvent(e);
    sigdir();
}
void TutarKutusu::focusInEvent(QFocusEvent *e)
{
    // True when the focus had left only for a popup or another window. The text is then continued
    // as it stood, neither formatted again nor selected.
    const bool surer = std::exchange(yarimBirakildi, false);
    if (!surer && !okunmuyor())
        goster();
    QLineEdit::focusInEvent(e);
    if (!surer && (e->reason() == Qt::OtherFocusReason || e->reason() == Qt::ActiveWindowFocusReason))
        selectAll(); // a dialog opens on it: the amount is typed anew, not continued
}
void TutarKutusu::focusOutEvent(QFocusEvent *e)
{
    yarimBirakildi = e->reason() == Qt::PopupFocusReason || e->reason() == Qt::ActiveWindowFocusReason;
    // The focus has already moved when this event comes, so goster writes the dots again and may
    // shrink the text. An unreadable text is left alone: it has no sayi, and goster would empty
    // the box instead of letting the user correct it.
    if (!yarimBirakildi && !okunmuyor())
        goster();
    QLineEdit::focusOutEvent(e);
}

TutarAlani::TutarAlani(const QString &etiket, const TutarBicimi &bicim)
    : AlanCercevesi(etiket, bicim.zorunlu, bicim.ipucu)
    , kutu(new TutarKutusu(etiket, bicim))
{
    denetimVer(kutu);
    // The box connected its own handler in its constructor, and Qt calls handlers in the order of
    // connection, so sayi is up to date when degisti goes out.
    connect(kutu, &QLineEdit::textEdited, this, &TutarAlani::kullaniciGirdi);
}
void TutarAlani::setDeger(const std::optional<Ondalik> &yeni)
{
    kutu->setDeger(yeni);
    hataVer({});
    degerVerildi();
}
QString TutarAlani::kusur() const
{
    // Asks the text, not the value: an unreadable amount has no value either, and must not pass as
    // an empty field.
    if (kutu->text().isEmpty())
        return zorunlu ? bosMesaji() : QString();
    return kutu->okunmuyor() ? "Geçerli bir tutar girin." : QString();
}

// ---------------------------------------------------------------- date
TarihAlani::TarihAlani(const QString &etiket, const TarihBicimi &bicim)
    : AlanCercevesi(etiket, bicim.zorunlu, bicim.ipucu)
    , kutu(satirKutusu(rakamTipi(13)))
    , islemGunu(bicim.islemGunu)
{
    denetimVer(kutu);
    kutu->setPlaceholderText("gg.aa.yyyy");
    kutu->setMaxLength(10);
    // Keeps the text clear of the calendar button, which lies inside the box at its right end.
    kutu->setTextMargins(0, 0, 28, 0);
    kutu->installEventFilter(this);
    new Suzgec(kutu, [](QString &metin) { yalniz(metin, "0123456789."); });
    ilkTiktaSec(kutu); // nothing more goes into a whole date: what is typed there would be lost
    auto *takvim = new IkonDugmesi("takvim", "Takvim", 28, 16);
    // If the button took the focus, a click on it would end the editing and check a half written
    // date.
    takvim->setFocusPolicy(Qt::NoFocus);
    kutu->setLayout(pay(satir({esnek(), takvim}), 0, 0, 4, 0));
    setDeger(bicim.deger);
    connect(takvim, &QAbstractButton::clicked, this, &TarihAlani::takvimAc);
    connect(kutu, &QLineEdit::textEdited, this, &TarihAlani::kullaniciGirdi);
    // Nobody saves a list: without a word, what can't be read would look as if it counted.
    connect(kutu, &QLineEdit::editingFinished, this, [this] {
        // An empty box is not checked on leaving it, so someone who passes through a required
        // field sees no error until dogrula is called.
        if (!kutu->text().isEmpty())
            dogrula();
    });
}
QDate TarihAlani::deger() const { return yazilanTarih(kutu->text()); }
// The leading :: reaches the free function, which the method's own name would hide.
bool TarihAlani::yiliSupheli() const { return islemGunu && degismis() && ::yiliSupheli(deger()); }
void TarihAlani::setDeger(QDate tarih)
{
    kutu->setText(Bicim::tarih(tarih));
    hataVer({});
    degerVerildi();
}
void TarihAlani::takvimAc()
{
    auto *takvim = new Takvim(deger());
    // setDeger alone is no input by the user, so kullaniciGirdi follows it. In this order
    // listeners of degisti already find the new date.
    connect(takvim, &Takvim::secildi, this, [this](QDate gun) {
        setDeger(gun);
        kullaniciGirdi();
    });
    takvim->ac(kutu);
}
// Opens the calendar from the keyboard, as its button can't get the focus. Returning true keeps
// the key from the box.
bool TarihAlani::eventFilter(QObject *, QEvent *e)
{
    if (e->type() != QEvent::KeyPress || static_cast<QKeyEvent *>(e)->key() != Qt::Key_Down)
        return false;
    takvimAc();
    return true;
}
QString TarihAlani::kusur() const
{
    const QString metin = kutu->text();
    if (metin.isEmpty())
        return zorunlu ? bosMesaji() : QString();
    if (deger().isValid())
        return {};
    return tarihBicimli(metin) ? "Böyle bir tarih yok." : "Tarih gg.aa.yyyy biçiminde olmalı.";
}

// ---------------------------------------------------------------- record
class SeciciAlan::Kutu : public Dugme {
public:
    Kutu(const QString &bosMetin, bool temizlenir)
        : temizle(new IkonDugmesi("kapat", "Seçimi temizle", 26, 14, R::ipucu))
        , bosMetin(bosMetin)
        , temizlenir(temizlenir)
    {
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::StrongFocus);
        // The last 32 pixels stay free for the search icon, which paintEvent draws there itself.
        setLayout(pay(satir({esnek(), temizle, bosluk(32)}), 0));
        temizle->setFocusPolicy(Qt::NoFocus); // the next key belongs to the next field
        temizle->hide();
    }
    void goster(const QString &metin, const QString &yeniAlt)
    {
        setText(metin);
        altMetin = yeniAlt;
        temizle->setVisible(temizlenir && !metin.isEmpty());
        // The preferred height changes between 36 and 48 with the second line, and the layout has
        // to ask for it again.
        updateGeometry();
        update();
    }
    QSize sizeHint() const override { return {200, altMetin.isEmpty() ? 36 : 48}; }

    IkonDugmesi *const temizle;

protected:
    bool event(QEvent *e) override
    {
        // Once the override is accepted, Qt sends the key as an ordinary press, and keyPressEvent
        // clears the choice.
        if (e->type() == QEvent::ShortcutOverride && temizler(static_cast<QKeyEvent *>(e)))
            e->accept(); // a list around it would take the key for its own row
        return Dugme::event(e);
    }
    void keyPressEvent(QKeyEvent *e) override // what someone types is searched for in the picker
    {
        if (temizler(e))
            return temizle->click();
        if (!text().isEmpty() && (e->key() == Qt::Key_Return || e->key() == Qt::Key_Enter))
            return e->ignore(); // who has chosen goes on; with one more Enter the picker would take its first record
        if (!harfYazar(e))
            return Dugme::keyPressEvent(e);
        // The click starts sectir. If a line edit has the focus afterwards, it is sent the same
        // key, so the first letter of the search isn't lost.
        click();
        if (auto *arama = qobject_cast<QLineEdit *>(QApplication::focusWidget()))
            QCoreApplication::sendEvent(arama, e);
    }
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const bool dolu = !text().isEmpty();
        // The later rule wins: an error colours the border even with the focus, which then shows
        // only in its double width.
        QColor kenar = underMouse() && isEnabled() ? R::alanKenarUzeri : R::alanKenar;
        if (hasFocus())
            kenar = R::marka;
        if (property("hata").toBool())
            kenar = R::hata;
        yuvarlak(p, rect(), 6, isEnabled() ? R::yuzey : R::acikPanel, kenar, hasFocus() ? 2 : 1);

        // 20 go to the margins, 24 to the icon and 26 to the clear button while it is visible: of
        // 300 pixels the text gets 256 or 230.
        const double genislik = width() - 20 - 24 - (temizle->isVisible() ? 26 : 0);
        auto yaz = [&](double y, double boy, const QString &metin, const QFont &tip, const QColor &renk) {
            p.setFont(tip);
            p.setPen(renk);
            p.drawText(QRectF(10, y, genislik, boy), int(Qt::AlignVCenter) | Qt::TextSingleLine,
                       QFontMetricsF(tip).elidedText(metin, Qt::ElideRight, genislik));
        };
        const double orta = height() / 2.0;
        // The two lines are 18 and 16 high, 34 together, so they start 17 above the middle: at a
        // height of 48 they stand at 7 and 25.
        const double y = altMetin.isEmpty() ? 0 : orta - 17;
        const double boy = altMetin.isEmpty() ? height() : 18;
        if (dolu)
            yaz(y, boy, text(), yaziTipi(13, QFont::DemiBold), R::metin);
        else
            yaz(y, boy, bosMetin, yaziTipi(13), R::ikincil);
        if (!altMetin.isEmpty())
            yaz(y + 18, 16, altMetin, yaziTipi(11.5), R::ikincil);
        ikonCiz(p, "ara", QPointF(width() - 25, orta - 7.5), 15, isEnabled() ? R::ikincil : R::menuKenar);
    }

private:
    bool temizler(const QKeyEvent *e) const
    {
        return temizle->isVisible() && (e->key() == Qt::Key_Backspace || e->key() == Qt::Key_Delete);
    }

    const QString bosMetin;
    const bool temizlenir;
    QString altMetin;
};

SeciciAlan::SeciciAlan(const QString &etiket, const SeciciBicimi &bicim)
    : AlanCercevesi(etiket, bicim.zorunlu, {})
    , bicim(bicim)
    , kutu(new Kutu(bicim.bosMetin, bicim.temizlenir))
{
    denetimVer(kutu);
    // Without sec there is nothing to open. The disabled box then passes dogrula too, even if the
    // field is required.
    kutu->setEnabled(bool(bicim.sec));
    setDeger(bicim.deger);
    connect(kutu, &QAbstractButton::clicked, this, [this] { (void)sectir(); });
    connect(kutu->temizle, &QAbstractButton::clicked, this, [this] {
        setDeger({});
        kullaniciGirdi();
    });
}
Gorev<> SeciciAlan::sectir()
{
    const auto secilen = co_await bicim.sec();
    // Nothing was chosen, so the record, its error and the mark of a change stay as they were.
    if (!secilen)
        co_return;
    setDeger(*secilen);
    kullaniciGirdi();
}
void SeciciAlan::setDeger(const Satir &yeni)
{
    kayit = yeni;
    // The callbacks are asked only about a record that isn't empty; altMetin may be left out
    // altogether.
    kutu->goster(kayit.bos() ? QString() : bicim.metin(kayit),
                 kayit.bos() || !bicim.altMetin ? QString() : bicim.altMetin(kayit));
    kutu->setAccessibleName(kayit.bos() ? etiket : etiket + ": " + kutu->text());
    degerVerildi();
}
// Changes only what is shown, not the record; the next setDeger writes its own second line over
// it.
void SeciciAlan::altMetinVer(const QString &metin) { kutu->goster(kutu->text(), metin); }
QString SeciciAlan::kusur() const { return zorunlu && kayit.bos() ? secilmediMesaji() : QString(); }

// ---------------------------------------------------------------- check box
class OnayKutusu::Kutu : public QAbstractButton {
public:
    Kutu(const QString &metin, const QString &aciklama)
        : etiket((new Yazi(metin, yaziTipi(13, QFont::DemiBold)))->sarili())
    {
        setCheckable(true);
        setCursor(Qt::PointingHandCursor);
        setAttribute(Qt::WA_Hover);
        setFocusPolicy(Qt::StrongFocus);
        auto *yazilar = sutun({etiket}, 2);
        if (!aciklama.isEmpty())
            yazilar->addWidget((new Yazi(aciklama, yaziTipi(11.5), R::ikincil))->sarili());
        // The 30 pixels on the left are kept for the box that paintEvent draws, while the texts
        // are widgets of their own.
        setLayout(pay(satir({bosluk(30), esnek(yazilar)}), 0, 6, 0, 6));
    }

protected:
    void changeEvent(QEvent *e) override
    {
        // paintEvent doesn't draw the label, so its colour has to be changed here.
        if (e->type() == QEvent::EnabledChange)
            etiket->renkVer(isEnabled() ? R::metin : R::pasif);
    }
    void paintEvent(QPaintEvent *) override
    {
        QPainter p(this);
        const QRectF kutu(2, 6, 18, 18);
        if (odakHalkasi(this))
            yuvarlak(p, kutu.adjusted(-2, -2, 2, 2), 6, {}, R::saydam(R::marka, .4), 2);
        onayCiz(p, kutu, isChecked() ? Qt::Checked : Qt::Unchecked, underMouse(), isEnabled());
    }

private:
    Yazi *const etiket;
};

OnayKutusu::OnayKutusu(const QString &etiket, bool deger, const QString &aciklama)
    : AlanCercevesi({}, false, {})
    , kutu(new Kutu(etiket, aciklama))
{
    denetimVer(kutu);
    // denetimVer has just given the control the frame's empty label as its name, so the real one
    // must be set after it.
    kutu->setAccessibleName(etiket);
    dayanakVer(this, 15);
    setDeger(deger);
    // clicked, unlike toggled, isn't sent by setChecked, so setDeger doesn't look like input.
    connect(kutu, &QAbstractButton::clicked, this, &OnayKutusu::kullaniciGirdi);
}
void OnayKutusu::setDeger(bool deger)
{
    kutu->setChecked(deger);
    degerVerildi();
}
