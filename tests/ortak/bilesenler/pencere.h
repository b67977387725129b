// Windows as a test sees them: what stands in them, and what can be pressed.
#pragma once

#include "deneme.h"
#include "ortak/bilesenler/temel.h"
#include "ortak/tema/tema.h"

#include <QtTest>

// All of a class within a window or a screen, also of one that has no meta object of its own.
template <class W> QList<W *> hepsi(const QObject &icinde)
{
    QList<W *> bulunan;
    for (QWidget *w : icinde.findChildren<QWidget *>())
        if (auto *bu = dynamic_cast<W *>(w))
            bulunan << bu;
    return bulunan;
}

template <class Temel> struct Denenen : Temel {
    using Temel::Temel;

    void ac(QSize boy)
    {
        if (static bool kuruldu = false; !std::exchange(kuruldu, true))
            zelmoraTema(*qApp);
        this->resize(boy);
        this->show();
        this->activateWindow();
        if (!QTest::qWaitForWindowActive(this, 60'000))
            qFatal("the window gets no keys");
    }

    // The last of its kind: dialogs lie above each other.
    template <class W> W *bul() const
    {
        const auto bulunan = hepsi<W>(*this);
        return bulunan.isEmpty() ? nullptr : bulunan.last();
    }
    QAbstractButton *dugme(const QString &ad) const // the last one, also of those that carry it for screen readers
    {
        const auto hepsi = this->template findChildren<QAbstractButton *>();
        const auto d = std::find_if(hepsi.rbegin(), hepsi.rend(), [&](auto *b) {
            return b->isVisible() && (b->text() == ad || b->accessibleName() == ad);
        });
        return d == hepsi.rend() ? nullptr : *d;
    }
    void bas(const QString &dugmeAdi) { QTest::mouseClick(dugme(dugmeAdi), Qt::LeftButton); }
    bool yaziyor(const QString &metin) const // somewhere in view
    {
        const auto yazilar = this->template findChildren<QLabel *>();
        return std::any_of(yazilar.begin(), yazilar.end(),
                           [&](const QLabel *y) { return y->isVisible() && y->text() == metin; });
    }
};

// To put controls into, with the program's look and the keyboard.
struct Pencere : Denenen<QWidget> {
    explicit Pencere(QLayout *icerik = nullptr)
    {
        if (icerik)
            setLayout(icerik);
        ac({1000, 700});
    }
};

inline void tusla(Qt::Key tus, Qt::KeyboardModifiers basili = {})
{
    QTest::keyClick(QApplication::focusWidget(), tus, basili);
}
inline void yazdir(const QString &metin)
{
    for (QChar c : metin) // as the keyboard sends them, Turkish letters too
        QTest::sendKeyEvent(QTest::Click, QApplication::focusWidget(), Qt::Key_unknown, QString(c), Qt::NoModifier);
}
// As a scanner does: its keys come faster than anybody types, and Enter at the end.
inline void okut(const QString &kod)
{
    static ulong an = 1'000'000'000; // when the key was pressed, however slow the test runs
    an += 1000;
    for (QChar c : kod + u'\r') {
        for (const auto tur : {QEvent::KeyPress, QEvent::KeyRelease}) {
            QKeyEvent tus(tur, c == u'\r' ? Qt::Key_Return : Qt::Key_unknown, Qt::NoModifier, QString(c));
            tus.setTimestamp(an += 2);
            QCoreApplication::sendEvent(QApplication::focusWidget(), &tus);
        }
    }
}
