// Pages one above the other, of which one is shown. The hidden ones are asked for nothing, however many there are.
#pragma once

#include <QPointer>
#include <QWidget>

class Yigin : public QWidget {
public:
    void goster(QWidget *sayfa) // takes a new one over; whoever made it deletes it
    {
        if (sayfa == acik)
            return;
        if (acik)
            acik->hide();
        acik = sayfa;
        sayfa->setParent(this);
        setFocusProxy(sayfa);
        sayfa->setGeometry(rect());
        sayfa->show();
    }
    QWidget *gosterilen() const { return acik; }

protected:
    void resizeEvent(QResizeEvent *) override
    {
        if (acik)
            acik->setGeometry(rect());
    }
    // A page begins at its most important field, and so do all around it. Tab would take that for a short cut past what
    // stands before the field.
    bool focusNextPrevChild(bool ileri) override
    {
        QList<std::pair<QWidget *, QWidget *>> baslangiclar;
        for (QWidget *w = acik; w; w = w->parentWidget())
            if (QWidget *alan = w->focusProxy()) {
                baslangiclar.emplaceBack(w, alan);
                w->setFocusProxy(nullptr);
            }
        const bool gitti = QWidget::focusNextPrevChild(ileri);
        for (const auto &[w, alan] : baslangiclar)
            w->setFocusProxy(alan);
        return gitti;
    }

private:
    QPointer<QWidget> acik;
};
