// Labels for shelves and goods: how many of each card, how large, and what stands on them.
#pragma once

#include "moduller/yazdirma/yazdirma_sablonu.h"
#include "ortak/bilesenler/kabuk_turu.h"
#include "ortak/bilesenler/veri_tablosu.h"

#include <QMutex>

// How many labels are wanted, by card. A long list is sorted by them in the background, hence the lock.
class EtiketAdetleri {
public:
    int adet(const QString &stokId) const
    {
        const QMutexLocker kilitli(&kilit);
        return adetler.value(stokId);
    }
    void ver(const QString &stokId, int adet)
    {
        const QMutexLocker kilitli(&kilit);
        adetler[stokId] = adet;
    }
    void temizle()
    {
        const QMutexLocker kilitli(&kilit);
        adetler.clear();
    }
    qint64 toplam() const
    {
        const QMutexLocker kilitli(&kilit);
        return std::accumulate(adetler.begin(), adetler.end(), qint64());
    }

private:
    mutable QMutex kilit;
    QHash<QString, int> adetler;
};

class EtiketEkrani : public Ekran {
public:
    explicit EtiketEkrani(const EkranBaglami &baglam);

protected:
    void keyPressEvent(QKeyEvent *e) override;

private:
    QList<Sutun<Satir>> sutunlari();
    Gorev<> sablonuAl();
    void adetVer(const Satir &stok, int adet);
    void toplamiGoster();
    Gorev<> bas();

    const std::shared_ptr<EtiketAdetleri> adetler = std::make_shared<EtiketAdetleri>();
    std::optional<YazdirmaSablonu> sablon; // what is chosen here is for these labels alone, and not stored

    AracDugmesi *basDugmesi;
    AracDugmesi *temizle;
    FiltreSecimi<> *boyut;
    QList<std::pair<QString, FiltreDugmesi *>> basilanlar; // what stands on a label, by the template's key
    VeriTablosu<Satir> *tablo;
};
