// What someone enters in the rows of a list, by their ids. A long list is sorted by it in the background, hence the
// lock.
#pragma once

#include <QHash>
#include <QMutex>
#include <QString>

template <class T> class SatirGirdileri {
public:
    T deger(const QString &id) const
    {
        const QMutexLocker kilitli(&kilit);
        return girdiler.value(id);
    }
    void ver(const QString &id, const T &deger)
    {
        const QMutexLocker kilitli(&kilit);
        girdiler[id] = deger;
    }
    void temizle()
    {
        const QMutexLocker kilitli(&kilit);
        girdiler.clear();
    }
    QHash<QString, T> hepsi() const
    {
        const QMutexLocker kilitli(&kilit);
        return girdiler;
    }

private:
    mutable QMutex kilit;
    QHash<QString, T> girdiler;
};
