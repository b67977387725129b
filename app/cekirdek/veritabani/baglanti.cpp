/*
 * Takes jobs into two queues and hands them to worker threads. A job passes from siraya through
 * ilerle and basla to yurut, which runs it on the worker; bitti, back on this object's thread,
 * settles the caller's future and calls ilerle for the next one. The queues, the mesgul flags and
 * acikYazim have no lock, so jobs must be given on that same thread. The mutex acilis covers the
 * opening of the files and the pointers to them.
 */
#include "baglanti.h"

#include <array>

Baglanti::Baglanti(const QString &yol, std::function<void(VtDosyasi &)> kur,
                   std::function<void(VtDosyasi &, const Degisenler &)> islendi)
    : yol(yol)
    , kur(std::move(kur))
    , islendi(std::move(islendi))
{
    yazan.nesne.moveToThread(&yazan.iplik);
    for (Isci &i : okuyanlar)
        i.nesne.moveToThread(&i.iplik);
}

Baglanti::~Baglanti()
{
    const auto bitir = [](Isci &i) {
        i.iplik.quit();
        i.iplik.wait();
        i.dosya.reset();
    };
    for (Isci &i : okuyanlar) { // nobody waits for their answers any more
        // A reader may be storing its newly opened file at this moment.
        const QMutexLocker kilit(&acilis);
        if (i.dosya)
            i.dosya->kes();
    }
    for (Isci &i : okuyanlar)
        bitir(i);
    bitir(yazan); // last: it tidies up the file
}

QFuture<Satirlar> Baglanti::oku(QByteArray sql, QVariantList degerler)
{
    return okumaIsi(
        [sql = std::move(sql), degerler = std::move(degerler)](VtDosyasi &d) { return d.oku(sql, degerler); });
}

QFuture<void> Baglanti::bosalt()
{
    QPromise<void> soz;
    soz.start();
    auto gelecek = soz.future();
    bosBekleyenler.push_back(std::move(soz));
    // With nothing open or waiting no job would come to finish the promise, so it is looked at
    // right away.
    ilerle();
    return gelecek;
}

void Baglanti::siraya(Is is)
{
    (is.tur == IsTuru::Okuma || is.tur == IsTuru::Kisa ? okumalar : yazmalar).push_back(std::move(is));
    ilerle();
}

void Baglanti::ilerle()
{
    for (Isci &isci : okuyanlar) {
        // The last reader takes short reads and no others, the rest never take them, so a long
        // list cannot hold one up.
        const IsTuru tur = &isci == &okuyanlar.back() ? IsTuru::Kisa : IsTuru::Okuma;
        const auto siradaki = std::ranges::find(okumalar, tur, &Is::tur);
        if (isci.mesgul || siradaki == okumalar.end())
            continue;
        Is is = std::move(*siradaki);
        okumalar.erase(siradaki);
        basla(isci, std::move(is));
    }
    if (yazan.mesgul)
        return;
    for (auto is = yazmalar.begin(); is != yazmalar.end(); ++is) {
        // Jobs of others are passed over but keep their place: with A open and B1, A2 queued, A2
        // runs and B1 waits for A's end.
        if (acikYazim && is->yazim != acikYazim)
            continue;
        // Set when BEGIN is handed out, not when it is done, so that no other job comes between.
        if (is->tur == IsTuru::Baslatir)
            acikYazim = is->yazim;
        Is simdiki = std::move(*is);
        yazmalar.erase(is);
        basla(yazan, std::move(simdiki));
        return;
    }
    // The list is taken out first, since what a finished promise sets off may call bosalt again.
    if (yazmalar.empty() && !acikYazim)
        for (QPromise<void> &soz : std::exchange(bosBekleyenler, {}))
            soz.finish();
}

void Baglanti::basla(Isci &isci, Is is)
{
    isci.mesgul = true;
    if (!isci.iplik.isRunning())
        isci.iplik.start();
    QMetaObject::invokeMethod(&isci.nesne, [this, &isci, is = std::move(is)]() mutable {
        std::exception_ptr hata;
        Degisenler degisenler;
        try {
            yurut(isci, is, degisenler);
        } catch (...) {
            hata = std::current_exception();
        }
        is.calistir = {}; // its values go where they were used
        QMetaObject::invokeMethod(
            this, [this, &isci, is = std::move(is), hata, degisenler] { bitti(isci, is, hata, degisenler); });
    });
}

void Baglanti::yurut(Isci &isci, const Is &is, Degisenler &degisenler)
{
    ac();
    if (is.tur == IsTuru::Okuma || is.tur == IsTuru::Kisa) {
        if (!isci.dosya) {
            auto yeni = std::make_unique<VtDosyasi>(yol, true);
            yeni->komut("PRAGMA cache_size = -64000");
            const QMutexLocker kilit(&acilis);
            isci.dosya = std::move(yeni);
        }
        is.calistir(*isci.dosya);
        return;
    }

    VtDosyasi &d = *isci.dosya;
    if (is.tur == IsTuru::GeriAlir) {
        d.degisenler = {};
        if (d.yazimAcik()) // not when the write could not even begin
            is.calistir(d);
        return;
    }
    // With 2 here, two jobs pass and the third fails; that leaves -1, so later ones pass again.
    if (is.tur != IsTuru::IcGeriAlir && bozulacakIs >= 0 && bozulacakIs-- == 0)
        throw VeritabaniHatasi("Diske yazılamadı.");
    if (is.tur == IsTuru::Butun)
        d.yazimda([&] { is.calistir(d); });
    else if (is.tur != IsTuru::Baslatir && is.yazim && is.yazim->acik)
        d.acikYazimda([&] { is.calistir(d); });
    else
        is.calistir(d);
    // Inside an open write the changes stay gathered in the file; the job that ends the
    // transaction, such as COMMIT, takes them all at once.
    if (!d.yazimAcik())
        degisenler = std::exchange(d.degisenler, {});
    if (degisenler.bos() || !islendi)
        return;
    try {
        islendi(d, degisenler);
    } catch (const std::exception &hata) { // the commit stands, and must not be reported as failed
        qWarning("after a commit: %s", hata.what());
    }
}

void Baglanti::bitti(Isci &isci, const Is &is, const std::exception_ptr &hata, const Degisenler &degisenler)
{
    isci.mesgul = false;
    // A failed COMMIT leaves the write open for the ROLLBACK that yazimda sends next. That one
    // ends it even when it fails, or the other writes would wait forever.
    if (is.tur == IsTuru::GeriAlir || (is.tur == IsTuru::Bitirir && !hata)) {
        is.yazim->acik = false;
        acikYazim.reset();
    }
    if (!degisenler.bos())
        emit degisti(degisenler);
    // Comes after the state above is settled, because the resumed caller may give its next job
    // from in here.
    is.bitir(hata);
    ilerle();
}

// The first job of any thread opens the file and prepares it; the others wait for that.
void Baglanti::ac()
{
    const QMutexLocker kilit(&acilis);
    if (yazan.dosya)
        return;
    auto yeni = std::make_unique<VtDosyasi>(yol, false);
    if (kur)
        kur(*yeni);
    // Stored after kur has succeeded; if it throws, the pointer stays empty and the next job tries
    // again.
    yazan.dosya = std::move(yeni);
}

template class QFutureInterface<Satirlar>;
template class QFutureWatcher<Satirlar>;
template struct gorev::GelecekBekleyici<Satirlar>;
template class QFutureInterface<QString>;
template class QFutureWatcher<QString>;
template struct gorev::GelecekBekleyici<QString>;
template struct gorev::GelecekBekleyici<void>;
