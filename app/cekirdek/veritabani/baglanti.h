// The local database as the program sees it: asynchronous, one connection that writes, two that read, and one for short
// reads, each on a thread of its own that starts with its first job.
//
// Writing jobs run in the order in which they were given. While a write is open only its own jobs run; all others wait,
// so nobody outside ever sees half of it, and a write always reads what it has written. Which write a job belongs to
// follows from the coroutine that gives it (gorev::etkinYazim): a service that reads the database works inside and
// outside a write without knowing. Reads outside a write never wait for one.
//
// In the body of a write: no signals to screens, no nested event loop, no request to the server, one inner write after
// the other.
#pragma once

#include "../gorev.h"
#include "vt_dosyasi.h"

#include <QMutex>
#include <QObject>
#include <QPromise>
#include <QThread>

#include <atomic>
#include <deque>
#include <functional>

struct Yazim {
    bool acik = true;
    bool bozuk = false;                  // an inner write could not be taken back, so the whole must not be committed
    std::shared_ptr<struct Paket> paket; // what the write will tell the server, see YerelYazici
};
namespace gorev {
inline bool yazimda() { return etkinYazim && etkinYazim->acik; }
} // namespace gorev

class Baglanti : public QObject {
    Q_OBJECT
signals:
    void degisti(const Degisenler &degisenler); // after the commit, once for the whole write

public:
    // The file is opened by the first job, which fails if that is not possible; `kur` runs on it before anything else,
    // and `islendi` after every commit that changed something, where it was written.
    explicit Baglanti(const QString &yol, std::function<void(VtDosyasi &)> kur = {},
                      std::function<void(VtDosyasi &, const Degisenler &)> islendi = {});
    ~Baglanti() override;

    QFuture<Satirlar> oku(QByteArray sql, QVariantList degerler = {});

    // Runs f(VtDosyasi &) where reads run, for results that are worked on before they are handed over.
    template <class F> auto okumaIsi(F f)
    {
        return gonder(std::move(f), gorev::yazimda() ? IsTuru::Siradan : IsTuru::Okuma);
    }

    // The same for what a save or a scan waits for: a few rows, found by an index, that never wait behind long lists.
    template <class F> auto kisaOkuma(F f)
    {
        return gonder(std::move(f), gorev::yazimda() ? IsTuru::Siradan : IsTuru::Kisa);
    }

    // Runs f(VtDosyasi &) on the writing connection as one job: inside the open write, or else as a write of its own.
    template <class F> auto isle(F f)
    {
        return gonder(std::move(f), gorev::yazimda() ? IsTuru::Siradan : IsTuru::Butun);
    }

    // Runs f(VtDosyasi &) on the writing connection outside any write, for the few statements that need it so.
    template <class F> auto yalniz(F f) { return gonder(std::move(f), IsTuru::Siradan); }

    // Runs the body as one write: committed when the body returns, rolled back when it throws.
    // Called inside a write, the body joins it, so that services can be put together; a failing inner body takes back
    // only what it wrote itself, and the outer one decides whether to go on.
    template <class Govde> std::invoke_result_t<Govde> yazimda(Govde govde)
    {
        if (gorev::yazimda())
            co_return co_await icteki(std::move(govde));

        const auto yazim = std::make_shared<Yazim>();
        const QPointer<Baglanti> duruyor(this);
        std::exception_ptr hata;
        try {
            co_await gonder(komut("BEGIN IMMEDIATE"), IsTuru::Baslatir, yazim);
            auto sonuc = co_await gorev::sonuclu(baslat(yazim, govde));
            if (yazim->bozuk)
                throw VeritabaniHatasi("İşlemin bir bölümü geri alınamadığı için hiçbiri kaydedilmedi.");
            co_await gonder(komut("COMMIT"), IsTuru::Bitirir, yazim);
            GOREV_DON(sonuc);
        } catch (...) {
            hata = std::current_exception();
        }
        if (duruyor) // the file takes back by itself what was open when it closed
            co_await gonder(komut("ROLLBACK"), IsTuru::GeriAlir, yazim);
        std::rethrow_exception(hata);
    }

    QFuture<void> bosalt(); // done when no write is open or waiting

    // For tests: so many writing jobs from now, one fails like a broken disk; rollbacks don't count. Below 0: none.
    std::atomic<int> bozulacakIs = -1;

private:
    enum class IsTuru { Okuma, Kisa, Siradan, Butun, Baslatir, Bitirir, IcGeriAlir, GeriAlir };
    struct Is {
        IsTuru tur;
        std::shared_ptr<Yazim> yazim;
        std::function<void(VtDosyasi &)> calistir;     // on the worker thread
        std::function<void(std::exception_ptr)> bitir; // here
    };
    struct Isci {
        QThread iplik;
        QObject nesne; // lives on the thread
        std::unique_ptr<VtDosyasi> dosya;
        bool mesgul = false;
    };

    static std::function<void(VtDosyasi &)> komut(const char *sql)
    {
        return [sql](VtDosyasi &d) { d.komut(sql); };
    }

    template <class Govde> std::invoke_result_t<Govde> icteki(Govde govde)
    {
        const auto yazim = gorev::etkinYazim;
        const QPointer<Baglanti> duruyor(this);
        co_await gonder(komut("SAVEPOINT icteki"), IsTuru::Siradan);
        std::exception_ptr hata;
        try {
            auto sonuc = co_await gorev::sonuclu(govde());
            co_await gonder(komut("RELEASE icteki"), IsTuru::Siradan);
            GOREV_DON(sonuc);
        } catch (...) {
            hata = std::current_exception();
        }
        if (!duruyor)
            std::rethrow_exception(hata);
        try {
            co_await gonder(komut("ROLLBACK TO icteki; RELEASE icteki"), IsTuru::IcGeriAlir, yazim);
        } catch (const VeritabaniHatasi &) {
            yazim->bozuk = true;
        }
        std::rethrow_exception(hata);
    }

    // Starts the body as part of the write; everything that it starts and awaits inherits that.
    template <class Govde> static auto baslat(const std::shared_ptr<Yazim> &yazim, Govde &govde)
    {
        const auto onceki = std::exchange(gorev::etkinYazim, yazim);
        auto g = govde();
        gorev::etkinYazim = onceki;
        return g;
    }

    template <class F>
    QFuture<std::invoke_result_t<F, VtDosyasi &>> gonder(F f, IsTuru tur, std::shared_ptr<Yazim> yazim = {})
    {
        using Sonuc = std::invoke_result_t<F, VtDosyasi &>;
        const auto soz = std::make_shared<QPromise<Sonuc>>();
        soz->start();
        auto calistir = [soz, f = std::move(f)](VtDosyasi &d) mutable {
            if constexpr (std::is_void_v<Sonuc>)
                f(d);
            else
                soz->addResult(f(d));
        };
        auto bitir = [soz](const std::exception_ptr &hata) {
            if (hata)
                soz->setException(hata);
            soz->finish();
        };
        siraya({tur,
                yazim              ? std::move(yazim)
                : gorev::yazimda() ? gorev::etkinYazim
                                   : nullptr,
                std::move(calistir), bitir});
        return soz->future();
    }

    void siraya(Is is);
    void ilerle();
    void basla(Isci &isci, Is is);
    void yurut(Isci &isci, const Is &is, Degisenler &degisenler); // on the worker thread
    void bitti(Isci &isci, const Is &is, const std::exception_ptr &hata, const Degisenler &degisenler);
    void ac();

    const QString yol;
    const std::function<void(VtDosyasi &)> kur;
    const std::function<void(VtDosyasi &, const Degisenler &)> islendi;
    QMutex acilis;
    Isci yazan;
    std::array<Isci, 3> okuyanlar; // the last for short reads alone
    std::deque<Is> yazmalar;
    std::deque<Is> okumalar;
    std::shared_ptr<Yazim> acikYazim;
    std::vector<QPromise<void>> bosBekleyenler;
};

// What nearly every file waits for is compiled once, in baglanti.cpp.
extern template class QFutureInterface<Satirlar>;
extern template class QFutureWatcher<Satirlar>;
extern template struct gorev::GelecekBekleyici<Satirlar>;
extern template class QFutureInterface<QString>;
extern template class QFutureWatcher<QString>;
extern template struct gorev::GelecekBekleyici<QString>;
extern template struct gorev::GelecekBekleyici<void>;
