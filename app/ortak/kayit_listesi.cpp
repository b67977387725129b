#include "kayit_listesi.h"

#include <QJsonArray>
#include <QJsonDocument>

KayitListesi::KayitListesi(Baglanti &baglanti, Deger<QString> &sirketId, Tanim tanim)
    : baglanti(baglanti)
    , sirketId(sirketId)
    , tanim(std::move(tanim))
{
    bekleme.setSingleShot(true);
    bekleme.setInterval(aralik);
    connect(&bekleme, &QTimer::timeout, this, &KayitListesi::yurut);
    connect(&baglanti, &Baglanti::degisti, this, [this](const Degisenler &d) {
        hepsiBekliyor |= d.toplu;
        bekleyenler |= d.*(this->tanim.dokunulan);
        if (!bekleme.isActive())
            yurut();
    });
    connect(&sirketId, &DegerTemeli::degisti, this, &KayitListesi::bastan);
    yurut();
}

void KayitListesi::bastan()
{
    ++surum;
    hepsiBekliyor = true;
    yurut();
}

void KayitListesi::yurut()
{
    if (!calisiyor && (hepsiBekliyor || !bekleyenler.isEmpty()))
        (void)oku();
}

// Takes the touched cards out and puts those that are still live where they belong now.
Satirlar KayitListesi::yerlestir(VtDosyasi &d, const Tanim &tanim, const QString &sirketId, Satirlar liste,
                                 const QSet<QString> &idler)
{
    const QByteArray json = QJsonDocument(QJsonArray::fromStringList(idler.values())).toJson(QJsonDocument::Compact);
    liste.removeIf([&](const Satir &s) { return idler.contains(s[0].toString()); });
    const qsizetype kalan = liste.size();
    liste += d.oku(tanim.secilenler, {sirketId, QString::fromUtf8(json)});
    std::inplace_merge(liste.begin(), liste.begin() + kalan, liste.end(), tanim.once);
    return liste;
}

Gorev<> KayitListesi::oku()
{
    calisiyor = true;
    bekleme.start();
    const int baslangic = surum;
    const bool hepsi = std::exchange(hepsiBekliyor, false);
    const auto idler = std::exchange(bekleyenler, {});
    try {
        Satirlar yeni = co_await baglanti.okumaIsi([tanim = tanim, sirket = sirketId.deger(), idler,
                                                    eski = hepsi ? Satirlar() : deger(), hepsi](VtDosyasi &d) {
            return hepsi ? d.oku(tanim.hepsi, {sirket}) : yerlestir(d, tanim, sirket, eski, idler);
        });
        if (surum == baslangic)
            degistir(std::move(yeni));
    } catch (const std::exception &) {
        hepsiBekliyor = true; // what was to be read is not known any more
        if (surum == baslangic)
            hataKoy(std::current_exception());
    }
    calisiyor = false;
    if (!bekleme.isActive())
        yurut();
}
