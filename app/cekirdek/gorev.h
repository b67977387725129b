// An asynchronous operation on the UI thread, written as a coroutine: Gorev<QString> sonraki();
//
// - It starts at once and runs to its first co_await. The caller awaits it, or drops it and lets it run on.
// - A coroutine that is a member of a QObject (a screen, a form) belongs to that object. When the object is gone
//   by the time an awaited operation ends, the coroutine is unwound with SahipKapandi instead of being resumed,
//   so screen code after a co_await may always use its own members.
// - Everything that is started inside a write to the database (see Yazim) belongs to that write, across every
//   co_await, and nothing else does.
//
// Two things stay with the caller: a lambda's captures live only as long as the lambda, and the body of a write goes on
// when the screen that started it has gone, so it captures values and services, never a screen.
#pragma once

#include <QFuture>
#include <QFutureWatcher>
#include <QPointer>
#include <QScopeGuard>

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <variant>

struct Yazim;

// Unwinds a coroutine whose owner has gone. Not a std::exception, so that error handlers never see it.
struct SahipKapandi {};

template <class T = void> class Gorev;

namespace gorev {

// The write that the running coroutine belongs to, if any. A new coroutine takes it over from its caller and finds it
// again after every wait.
inline std::shared_ptr<Yazim> etkinYazim;

// Told of every failure that nobody awaited, so that a dropped Gorev never fails in silence.
inline std::function<void(std::exception_ptr)> sahipsizHata = [](std::exception_ptr) {
    qWarning("an operation failed unseen");
};

struct VaatTemeli {
    QPointer<const QObject> sahip;
    bool sahipli = false;
    bool birakildi = false;           // the Gorev object was dropped before the end
    std::coroutine_handle<> bekleyen; // the coroutine that awaits this one
    std::exception_ptr hata;
    bool hataIletildi = false;
    std::shared_ptr<Yazim> yazim = etkinYazim;

    ~VaatTemeli()
    {
        if (hata && !hataIletildi)
            sahipsizHata(hata);
    }

    VaatTemeli() = default;
    template <class Ilk, class... Digerleri> explicit VaatTemeli(Ilk &ilk, Digerleri &&...)
    {
        if constexpr (std::is_base_of_v<QObject, std::remove_cvref_t<Ilk>>) {
            sahip = &ilk;
            sahipli = true;
        }
    }

    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() noexcept
    {
        hata = std::current_exception();
        try {
            throw;
        } catch (const SahipKapandi &) {
            hataIletildi = true; // an end, not a failure
        } catch (...) {
        }
    }
};

// Wraps every awaited thing: re-enters the coroutine's write and checks its owner before going on.
template <class Bekleyici> struct Korunan {
    Bekleyici ic;
    VaatTemeli &vaat;

    bool await_ready() { return ic.await_ready(); }
    template <class Tutamak> auto await_suspend(Tutamak h) { return ic.await_suspend(h); }
    decltype(auto) await_resume()
    {
        etkinYazim = vaat.yazim;
        if (vaat.sahipli && !vaat.sahip)
            throw SahipKapandi{};
        return ic.await_resume();
    }
};

template <class T> struct GelecekBekleyici {
    QFuture<T> gelecek;

    bool await_ready() const { return gelecek.isFinished(); }
    void await_suspend(std::coroutine_handle<> h)
    {
        auto *izleyici = new QFutureWatcher<T>;
        const auto surdur = [izleyici, h] {
            izleyici->deleteLater();
            const auto onceki = std::exchange(etkinYazim, nullptr);
            h.resume();
            etkinYazim = onceki;
        };
        // Once and never again: a watcher has been seen to tell of the end twice, and a coroutine ends but once.
        QObject::connect(izleyici, &QFutureWatcherBase::finished, izleyici, surdur, Qt::SingleShotConnection);
        izleyici->setFuture(gelecek);
    }
    T await_resume()
    {
        gelecek.waitForFinished(); // rethrows
        if constexpr (std::is_void_v<T>) {
            if (gelecek.isCanceled())
                throw SahipKapandi{};
        } else {
            if (!gelecek.isValid() || !gelecek.resultCount()) // given up by whoever had promised it
                throw SahipKapandi{};
            return gelecek.takeResult();
        }
    }
};

// Starts something that goes on beside the running write and is no part of it, such as a request to the server.
template <class F> auto yazimDisinda(F f)
{
    const auto geriKoy = qScopeGuard([onceki = std::exchange(etkinYazim, nullptr)] { etkinYazim = onceki; });
    return f();
}

template <class T> GelecekBekleyici<T> bekleyici(QFuture<T> f) { return {std::move(f)}; }
template <class T> Gorev<T> &&bekleyici(Gorev<T> &&g) { return std::move(g); }

} // namespace gorev

template <class T> class [[nodiscard]] Gorev {
    template <class Deger> struct VaatDegeri : gorev::VaatTemeli {
        using VaatTemeli::VaatTemeli;
        std::optional<Deger> deger;
        template <class U = Deger> void return_value(U &&u) { deger.emplace(std::forward<U>(u)); }
        Deger al() { return std::move(*deger); }
    };
    struct VaatBos : gorev::VaatTemeli {
        using VaatTemeli::VaatTemeli;
        void return_void() {}
        void al() {}
    };

public:
    struct promise_type
        : std::conditional_t<std::is_void_v<T>, VaatBos, VaatDegeri<std::conditional_t<std::is_void_v<T>, int, T>>> {
        using Temel =
            std::conditional_t<std::is_void_v<T>, VaatBos, VaatDegeri<std::conditional_t<std::is_void_v<T>, int, T>>>;
        using Temel::Temel;

        Gorev get_return_object() { return Gorev(std::coroutine_handle<promise_type>::from_promise(*this)); }

        struct Son {
            bool await_ready() noexcept { return false; }
            std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> h) noexcept
            {
                const auto sonraki = h.promise().bekleyen;
                if (h.promise().birakildi)
                    h.destroy();
                return sonraki ? sonraki : std::noop_coroutine();
            }
            void await_resume() noexcept {}
        };
        Son final_suspend() noexcept { return {}; }

        template <class A> auto await_transform(A &&a)
        {
            using B = decltype(gorev::bekleyici(std::forward<A>(a)));
            return gorev::Korunan<B>{gorev::bekleyici(std::forward<A>(a)), *this};
        }
    };

    Gorev(Gorev &&o) noexcept : h(std::exchange(o.h, {})) {}
    Gorev &operator=(Gorev &&) = delete;
    ~Gorev()
    {
        if (!h)
            return;
        if (h.done())
            h.destroy();
        else
            h.promise().birakildi = true;
    }

    bool bitti() const { return h.done(); }

    bool await_ready() const { return h.done(); }
    void await_suspend(std::coroutine_handle<> bekleyen) { h.promise().bekleyen = bekleyen; }
    T await_resume()
    {
        if (h.promise().hata) {
            h.promise().hataIletildi = true;
            std::rethrow_exception(h.promise().hata);
        }
        return h.promise().al();
    }

private:
    explicit Gorev(std::coroutine_handle<promise_type> x) : h(x) {}
    std::coroutine_handle<promise_type> h;
};

namespace gorev {

// Gives the operation's value, or a stand-in where it has none, so that one text serves both kinds.
template <class T> Gorev<std::conditional_t<std::is_void_v<T>, std::monostate, T>> sonuclu(Gorev<T> g)
{
    if constexpr (std::is_void_v<T>) {
        co_await std::move(g);
        co_return std::monostate{};
    } else {
        co_return co_await std::move(g);
    }
}

} // namespace gorev

// Ends a coroutine template with the value of gorev::sonuclu.
#define GOREV_DON(sonuc)                                                                                               \
    if constexpr (std::is_same_v<decltype(sonuc), std::monostate>)                                                     \
        co_return;                                                                                                     \
    else                                                                                                               \
        co_return std::move(sonuc)
