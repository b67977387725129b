// Keeps the keyboard where the user left it in a page. When the page itself gets it, by a click beside the fields or on
// a button or from a dialog that closes, or when the button that had it is switched off, it goes back to the field or
// to the list. The page's focus proxy says where people begin, and counts until then.
#pragma once
#include <QPointer>
#include <QWidget>

class OdakYeri : public QObject {
public:
    explicit OdakYeri(QWidget *sayfa);
    void ver(); // to what had it last, else to the list, else to the page

private:
    void degisti(const QWidget *eski, QWidget *yeni);

    QWidget *const sayfa;
    QPointer<QWidget> son;
};
