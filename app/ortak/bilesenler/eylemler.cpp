/*
 * Builds the buttons of a screen from their descriptions and gives each the ways to run it: a
 * click, and a key or an opened row. All of these go through one lambda, which asks for the right
 * before it acts. When the session or the selection changes, a button that has an action goes
 * through ayarla again, which works out its whole state afresh.
 */
#include "eylemler.h"

#include "cekirdek/saglayicilar.h"
#include "ortak/yetki.h"
#include "sayfa.h"
#include "yetki_iste.h"

static void ayarla(AracDugmesi *dugme, Kap &kap, const eylemler::Tanim &t)
{
    const bool yetkili = t.yetki.ad.isEmpty() || yetkiVar(kap, t.yetki.ad);
    const bool gorunur = (yetkili || t.yetki.yoksa != EylemYetkisi::gizle) && (!t.gorunur || t.gorunur());
    // A button without a parent is not shown yet, since Qt would open it as a window of its own.
    if (dugme->parentWidget() || !gorunur)
        dugme->setVisible(gorunur);
    const bool kayitVar = !t.kayitVar || t.kayitVar();
    const QString engel = t.engel && kayitVar ? t.engel() : QString();
    dugme->setEnabled(kayitVar && engel.isNull() && (yetkili || t.yetki.yoksa != EylemYetkisi::soldur));
    ipucuVer(dugme, engel);
    if (t.adla)
        dugme->setText(kayitVar ? t.adla() : t.ad);
}

QList<Oge> eylemler::dugmeler(Ekran *ekran, TabloGorunumu *tablo, const QList<Tanim> &tanimlar)
{
    Kap &kap = ekran->kap;
    QList<Oge> sonuc;
    KisayolKapsami::Kisayollar kisayollar;
    for (const Tanim &t : tanimlar) {
        auto *dugme = new AracDugmesi(t.ad, t.ikon, t.tur, t.tus);
        sonuc << dugme;
        if (!t.yap) {
            dugme->setEnabled(false);
            continue;
        }
        const auto calistir = [=, &kap] {
            // The reason is read before the right is asked for, and told only once that is given.
            const QString engel = t.engel ? t.engel() : QString();
            if (!t.yetki.ad.isEmpty() && !yetkiIste(ekran, kap, t.yetki.ad, t.yetki.mesaj))
                return;
            engel.isNull() ? t.yap() : bildir(ekran, engel, RozetTuru::uyari);
        };
        QObject::connect(dugme, &QAbstractButton::clicked, ekran, calistir);
        oturumSaglayici(kap).izle(dugme, [=, &kap](const OturumDurumu &) { ayarla(dugme, kap, t); });
        QObject::connect(tablo, &TabloGorunumu::secimDegisti, dugme, [=, &kap] { ayarla(dugme, kap, t); });
        if (qstrcmp(t.tus, "Enter") == 0)
            QObject::connect(tablo, &TabloGorunumu::acildi, ekran, calistir);
        else if (t.tus)
            kisayollar.append({t.tus, [=] {
                                   // A disabled button takes no click, but its key still arrives,
                                   // so the missing row is caught here; `engel` is left to
                                   // calistir, which tells it.
                                   if (!t.kayitVar || t.kayitVar())
                                       calistir();
                               }});
    }
    new KisayolKapsami(ekran, kisayollar);
    return sonuc;
}
