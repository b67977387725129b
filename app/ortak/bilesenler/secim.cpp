/*
 * Builds the option lists that combo boxes are filled with, and gives the combo base, the on/off
 * filter and the search box their look and keyboard handling. The search box and the list given to
 * it pass keys both ways: Up and Down go from the box to the list, letters and digits typed on the
 * list go to the box. This can't loop, because an arrow key carries no text and the event filter
 * lets it through.
 */
#include "secim.h"

Secenekler<QString> adSecenekleri(const QStringList &adlar, const QString &secili)
{
    Secenekler<QString> secenekler;
    for (const QString &ad : adlar)
        secenekler.append({ad, ad});
    if (!secili.isEmpty() && !adlar.contains(secili))
        secenekler.append({secili, secili});
    return secenekler;
}

Secenekler<QString> secenekHaritasi(const Satirlar &satirlar, const std::function<QString(const Satir &)> &etiket)
{
    Secenekler<QString> secenekler;
    QHash<QString, qsizetype> yerler;
    for (const Satir &s : satirlar) {
        const QString id = s.metin("id");
        // With ids 7, 9, 7 the third row finds place 0 and overwrites its label, so two entries
        // remain.
        if (const auto yer = yerler.constFind(id); yer != yerler.cend()) {
            secenekler[*yer].second = etiket(s);
            continue;
        }
        yerler.insert(id, secenekler.size());
        secenekler.append({id, etiket(s)});
    }
    return secenekler;
}

SecimTemeli::SecimTemeli()
{
    setItemDelegate(new QStyledItemDelegate(this)); // the default delegate ignores the style
    setFont(yaziTipi(13));
    setFocusPolicy(Qt::StrongFocus); // the wheel takes no focus
    // The width hint follows the minimum length set next, so a long label does not widen the box.
    setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
    setMinimumContentsLength(4);
    setMaxVisibleItems(14);
}

FiltreDugmesi::FiltreDugmesi(const QString &etiket)
{
    setText(etiket);
    setFont(yaziTipi(13, QFont::Medium));
    setCheckable(true);
    setCursor(Qt::PointingHandCursor);
    setAttribute(Qt::WA_Hover);
    setFocusPolicy(Qt::TabFocus);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
}
// paintEvent starts the text at 33, so of the 46 added here 13 stay free at its right.
QSize FiltreDugmesi::sizeHint() const { return {qCeil(QFontMetricsF(font()).horizontalAdvance(text())) + 46, 34}; }
void FiltreDugmesi::paintEvent(QPaintEvent *)
{
    QPainter p(this);
    const QRectF r = rect();
    const QColor dolgu = isChecked() ? R::secim : underMouse() ? R::uzeri : R::yuzey;
    yuvarlak(p, r, r.height() / 2, dolgu, isChecked() || odakHalkasi(this) ? R::marka : R::dugmeKenar);
    onayCiz(p, {11, 9, 16, 16}, isChecked() ? Qt::Checked : Qt::Unchecked, underMouse());
    p.setPen(isChecked() ? R::marka : R::metin);
    p.drawText(r.adjusted(33, 0, 0, 0), Qt::AlignVCenter, text());
}

AramaKutusu::AramaKutusu(const QString &ipucu, int genislik)
{
    setPlaceholderText(ipucu);
    setAccessibleName(ipucu);
    setFont(yaziTipi(13));
    setFixedHeight(34);
    if (genislik)
        setFixedWidth(genislik);
    setTextMargins(24, 0, 0, 0);
}
void AramaKutusu::listeVer(QWidget *yeniListe)
{
    liste = yeniListe;
    liste->installEventFilter(this);
}
bool AramaKutusu::eventFilter(QObject *, QEvent *e)
{
    if (e->type() != QEvent::KeyPress)
        return false;
    auto *tus = static_cast<QKeyEvent *>(e);
    const bool komut = tus->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
    if (komut || tus->text().isEmpty() || !tus->text().front().isLetterOrNumber())
        return false;
    // With the old text selected, the typed character replaces it and starts a new search.
    selectAll();
    setFocus();
    keyPressEvent(tus);
    return true;
}
void AramaKutusu::paintEvent(QPaintEvent *e)
{
    QLineEdit::paintEvent(e);
    QPainter p(this);
    ikonCiz(p, "ara", {10, 8.5}, 17, hasFocus() ? R::marka : R::ipucu);
}
void AramaKutusu::keyPressEvent(QKeyEvent *e)
{
    // Once the list is destroyed the pointer is null, and the arrows stay in the box.
    if (liste && (e->key() == Qt::Key_Down || e->key() == Qt::Key_Up))
        QCoreApplication::sendEvent(liste, e);
    else
        QLineEdit::keyPressEvent(e);
}
