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

private:
    QPointer<QWidget> acik;
};
