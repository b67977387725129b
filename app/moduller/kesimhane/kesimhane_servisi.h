// The rules of the butchery: purchase batches, the operations that turn one stock into others, and the templates that
// they are begun with. Nothing else writes them.
//
// An operation owns its lines and its stock movements (`kaynak_tur` "kesim"): they change with it and never by
// themselves. What it brings out keeps the cost that it was saved with, also in later operations.
#pragma once

#include "cekirdek/servis.h"
#include "fifo_oku.h"
#include "moduller/stok/et_ayari.h"
#include "ortak/sirket.h"

// Every card that counts as meat: what was cut, what came out, what farmers sold.
QSet<QString> etStoklari(VtDosyasi &d, const QString &sirketId, const EtAyari &ayar);

class KesimhaneServisi : public Servis {
public:
    explicit KesimhaneServisi(Kap &kap) : Servis(kap), sirketId(sirketSaglayici(kap)), ayar(etAyariSaglayici(kap)) {}

    // A new batch, or the changes of an existing one: of that only the fields that the user changed since it was
    // opened, so that what another device has changed meanwhile stays. Gives the id.
    Gorev<QString> partiKaydet(Alanlar alanlar, QString id = {});
    Gorev<> partiSil(Satir parti); // only one without operations
    // The newest of partilerSaglayici, enough to fill a screen while all of them are being read.
    Gorev<Satirlar> ilkPartiler();
    // The newest purchases from a supplier that a batch can have come with: `id`, `tur`, `belge_no`, `tarih`, `matrah`
    // and `miktar_toplam`.
    Gorev<Satirlar> alisBelgeleri(QString cariId);

    // Saves a new operation, or the changes of a loaded one, and gives its id. It costs what the draft says.
    Gorev<QString> islemKaydet(IslemTaslagi taslak);
    Gorev<IslemTaslagi> yukle(QString id);
    Gorev<> islemSil(QString id); // with everything that it posted

    Gorev<QString> sablonKaydet(Alanlar alanlar, QString id = {}); // as a batch
    Gorev<> sablonSil(QString id);

    Gorev<EtAyari> etAyari() { return ayar.ilk(); }
    Gorev<QSet<QString>> etStoklari();

    // See fifo_oku.h.
    Gorev<FifoSonucu> fifo(QStringList stokIdleri, QDate sonGun, QString haricIslem = {});
    Gorev<GirdiMaliyeti> girdiFiyati(IslemTaslagi taslak); // for every weight,
    Gorev<Ondalik> girdiMaliyeti(IslemTaslagi taslak);     // or for that of the draft

private:
    Gorev<QString> yaz(IslemKurucu &k, IslemTaslagi taslak);

    Deger<QString> &sirketId;
    Deger<EtAyari> &ayar;
};

inline KesimhaneServisi &kesimhaneServisiSaglayici(Kap &kap) { return servis<KesimhaneServisi>(kap); }

// Newest first: the columns of the batch, `cari_kod`, `unvan`, `ad` and `soyad` of its supplier, and `islem_sayisi`,
// how many operations name it.
Deger<Satirlar> &partilerSaglayici(Kap &kap);
Deger<Satirlar> &kesimSablonlariSaglayici(Kap &kap); // by name, with that of the input card as `girdi_ad`
