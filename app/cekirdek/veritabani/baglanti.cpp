#include "baglanti.h"

#include <array>

Baglanti::Baglanti(const QString &yol, std::function<void(VtDosyasi &)> kur) : yol(yol), kur(std::move(kur))
{
    for (Isci *i : {&yazan, &okuyanlar[0], &okuyanlar[1]}) {
        i->nesne.moveToThread(&i->iplik);
        i->iplik.start();
    }
}

Baglanti::~Baglanti()
{
    for (Isci *i : {&okuyanlar[0], &okuyanlar[1], &yazan}) {
        i->iplik.quit();
        i->iplik.wait();
        i->dosya.reset(); // the writing connection last: it tidies up the file
    }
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
    ilerle();
    return gelecek;
}

void Baglanti::siraya(Is is)
{
    (is.tur == IsTuru::Okuma ? okumalar : yazmalar).push_back(std::move(is));
    ilerle();
}

void Baglanti::ilerle()
{
    for (Isci &isci : okuyanlar) {
        if (isci.mesgul || okumalar.empty())
            continue;
        Is is = std::move(okumalar.front());
        okumalar.pop_front();
        basla(isci, std::move(is));
    }
    if (yazan.mesgul)
        return;
    for (auto is = yazmalar.begin(); is != yazmalar.end(); ++is) {
        if (acikYazim && is->yazim != acikYazim)
            continue;
        if (is->tur == IsTuru::Baslatir)
            acikYazim = is->yazim;
        Is simdiki = std::move(*is);
        yazmalar.erase(is);
        basla(yazan, std::move(simdiki));
        return;
    }
    if (yazmalar.empty() && !acikYazim)
        for (QPromise<void> &soz : std::exchange(bosBekleyenler, {}))
            soz.finish();
}

void Baglanti::basla(Isci &isci, Is is)
{
    isci.mesgul = true;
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
    if (is.tur == IsTuru::Okuma) {
        if (!isci.dosya) {
            isci.dosya = std::make_unique<VtDosyasi>(yol, true);
            isci.dosya->komut("PRAGMA cache_size = -64000");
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
    if (is.tur != IsTuru::IcGeriAlir && bozulacakIs >= 0 && bozulacakIs-- == 0)
        throw VeritabaniHatasi("disk I/O error");
    if (is.tur != IsTuru::Butun) {
        is.calistir(d);
    } else {
        d.komut("BEGIN IMMEDIATE");
        try {
            is.calistir(d);
            d.komut("COMMIT");
        } catch (...) {
            d.degisenler = {};
            if (d.yazimAcik())
                d.komut("ROLLBACK");
            throw;
        }
    }
    if (!d.yazimAcik())
        degisenler = std::exchange(d.degisenler, {});
}

void Baglanti::bitti(Isci &isci, const Is &is, const std::exception_ptr &hata, const Degisenler &degisenler)
{
    isci.mesgul = false;
    if (is.tur == IsTuru::GeriAlir || (is.tur == IsTuru::Bitirir && !hata)) {
        is.yazim->acik = false;
        acikYazim.reset();
    }
    if (!degisenler.bos())
        emit degisti(degisenler);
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
    yazan.dosya = std::move(yeni);
}

template class QFutureInterface<Satirlar>;
template class QFutureWatcher<Satirlar>;
template struct gorev::GelecekBekleyici<Satirlar>;
template class QFutureInterface<QString>;
template class QFutureWatcher<QString>;
template struct gorev::GelecekBekleyici<QString>;
template struct gorev::GelecekBekleyici<void>;
