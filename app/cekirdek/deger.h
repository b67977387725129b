// A shared value that others watch: not loaded yet, loaded, or failed.
#pragma once

#include "gorev.h"

#include <QObject>

class DegerTemeli : public QObject {
    Q_OBJECT
signals:
    void degisti(); // a new value or a failure
};

template <class T> class Deger : public DegerTemeli {
public:
    Deger() = default;
    explicit Deger(T ilk) : icerik(std::move(ilk)) {}

    bool yuklendi() const { return icerik.has_value(); }
    std::exception_ptr hata() const { return sonHata; } // of the last load; the value before it stays readable
    const T &deger() const { return *icerik; }          // only once it is loaded

    // Calls f now, if there is a value, and after every real change, for as long as the context object lives.
    template <class F> void izle(QObject *baglam, F f)
    {
        connect(this, &DegerTemeli::degisti, baglam, [this, f, gorulen = sayi]() mutable {
            if (std::exchange(gorulen, sayi) != sayi) // a failure changes no value
                f(*icerik);
        });
        if (yuklendi())
            f(*icerik);
    }

    // Waits for the first value, or fails with the failure of the first load.
    Gorev<T> ilk()
    {
        while (!yuklendi()) {
            if (sonHata)
                std::rethrow_exception(sonHata);
            co_await QtFuture::connect(static_cast<DegerTemeli *>(this), &DegerTemeli::degisti);
        }
        co_return *icerik;
    }

    void koy(T yeni)
    {
        if (icerik == yeni)
            sonHata = nullptr;
        else
            degistir(std::move(yeni));
    }
    void degistir(T yeni) // for a value that is known to be another
    {
        sonHata = nullptr;
        icerik = std::move(yeni);
        ++sayi;
        emit degisti();
    }
    void hataKoy(std::exception_ptr h)
    {
        sonHata = std::move(h);
        emit degisti();
    }

private:
    std::optional<T> icerik;
    std::exception_ptr sonHata;
    int sayi = 0; // of the values so far
};
