/*
 * Writes units and numbering series, and refuses changes that would break what refers to them.
 * Each write runs inside yazici.islem, where the row to be changed is read again, so the rules are
 * judged by what is stored then and not only by the row a form was opened with. A KuralHatasi
 * thrown there leaves before anything is written. The two plain functions for names and sample
 * numbers only make text for the screens.
 */
#include "tanim_servisi.h"

#include "moduller/fatura/fatura_turleri.h"
#include "ortak/degisen_alanlar.h"
#include "temel/metin.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

// ---------------------------------------------------------------- units
// Cards name their unit. Where two devices have made the same one, either can go.
static Gorev<bool> kullaniliyor(IslemKurucu &k, Satir birim)
{
    const QString ad = birim.metin("ad");
    const Satirlar ikizler =
        co_await k.veritabani.oku("SELECT 1 FROM birimler WHERE silindi = 0 AND sirket_id = ? AND ad = ? AND id <> ?",
                                  {k.sirketId(), ad, birim.metin("id")});
    // The cards find their unit by name, and the twin keeps that name alive, so they needn't be
    // looked at.
    if (!ikizler.isEmpty())
        co_return false;
    // The name is bound once as ?1 and compared with both units of a stock card and the one of a
    // service. One hit is enough, so the whole union stops at the first row.
    const Satirlar kartlar =
        co_await k.veritabani.oku("SELECT 1 FROM stoklar WHERE silindi = 0 AND (birim = ?1 OR birim2 = ?1)"
                                  " UNION ALL SELECT 1 FROM hizmetler WHERE silindi = 0 AND birim = ?1 LIMIT 1",
                                  {ad});
    co_return !kartlar.isEmpty();
}

static const QString birimYok = "Birim bulunamadı; bu arada silinmiş olabilir.";

Gorev<QString> TanimServisi::birimKaydet(Alanlar degerler, Satir acilan)
{
    const QString id = acilan.metin("id");
    const QString ozet =
        (id.isEmpty() ? "Birim eklendi: " : "Birim güncellendi: ") + sonHali(acilan, degerler, u"ad").toString();
    co_return co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<QString> {
        // Read again inside the write, as the unit may have been changed or deleted since the form
        // was opened. A new one has no stored row.
        const Satir simdiki = id.isEmpty() ? Satir() : co_await k.canli("birimler", id, birimYok);
        const QString ad = sonHali(simdiki, degerler, u"ad").toString();
        // The names are compared in the form used for searching, which is made here and not in
        // SQL. The unit itself is left out, or saving it under its own name would fail; a new one
        // has an empty id and is compared with all others.
        for (const Satir &b : co_await k.veritabani.oku(
                 "SELECT id, ad FROM birimler WHERE silindi = 0 AND sirket_id = ?", {k.sirketId()}))
            if (b.metin("id") != id && aramaBicimi(b.metin("ad")) == aramaBicimi(ad))
                throw KuralHatasi("Bu birim zaten tanımlı.");
        if (id.isEmpty())
            co_return co_await k.ekle("birimler", degerler);
        // Only another name can cut cards off from their unit, so the code may change even while
        // it is in use. The comparison is exact: a change from "Kg" to "KG" counts as a new name.
        // Usage is looked up under the stored name, which is the one the cards hold.
        if (ad != simdiki.metin("ad") && co_await kullaniliyor(k, simdiki))
            throw KuralHatasi("Kartlarda kullanılan birimin adı değiştirilemez.");
        co_await k.guncelle("birimler", id, degerler);
        co_return id;
    });
}

Gorev<> TanimServisi::birimSil(Satir birim)
{
    // Only the id is taken from the row given; the name to look for in the cards comes from the
    // stored one.
    co_await yazici.islem("Birim silindi: " + birim.metin("ad"), [id = birim.metin("id")](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await k.canli("birimler", id, birimYok);
        if (co_await kullaniliyor(k, simdiki))
            throw KuralHatasi("Kartlarda kullanılan birim silinemez.");
        co_await k.sil("birimler", id);
    });
}

// ---------------------------------------------------------------- series
QString seriAdi(const QString &belgeTur)
{
    static const QHash<QString, QString> adlar{{"servis_faturasi", "Servis Faturası"},
                                               {"transfer_irsaliyesi", "Transfer İrsaliyesi"},
                                               {"stok_hareketi", "Stok Hareketi"},
                                               {"cari_evrak", "Cari Evrak (tahsilat/tediye)"},
                                               {"kasa", "Kasa Hareketi"},
                                               {"banka", "Banka Hareketi"},
                                               {"cek_senet", "Çek / Senet"},
                                               {"cek_senet_bordro", "Çek/Senet Bordrosu"},
                                               {"masraf_fisi", "Masraf Fişi"},
                                               {"kesim_partisi", "Kesim Partisi"},
                                               {"kesim_islemi", "Kesim İşlemi"},
                                               {"cari_kod", "Cari Kodu"},
                                               {"stok_kod", "Stok Kodu"}};
    // Kinds of document that the table lacks are left to faturaTurAdi.
    return adlar.value(belgeTur, faturaTurAdi(belgeTur));
}

QString ornekNumara(const QString &onek, bool yilli, int hane, int yil)
{
    // The sequence is shown as 1, filled up with zeros to hane digits: AB with the year 2025 and 5
    // digits gives AB202500001.
    return onek + (yilli ? QString::number(yil) : QString()) + u"1"_s.rightJustified(hane, u'0');
}

Gorev<QString> TanimServisi::seriKaydet(Alanlar degerler, Satir seri)
{
    // Looks at the row with the changes applied, since either the prefix or the year setting may
    // be the one that changed. Without the year, A2024 is refused and A202 passes; with it both
    // pass.
    const auto denetle = [degerler](const Satir &simdiki) {
        static const QRegularExpression yilGibi("[0-9]{4}\\z");
        if (!sonHali(simdiki, degerler, u"yil_ekle").toInt() &&
            yilGibi.match(sonHali(simdiki, degerler, u"onek").toString()).hasMatch())
            throw KuralHatasi("Yıl eklenmeyen seride önek dört rakamla bitemez; numaradaki yıl sanılır.");
    };
    // Checked with the opened row first, which refuses bad input before a write is started, and
    // inside the write with the stored row, whose other fields may have changed in the meantime.
    denetle(seri);
    co_return co_await yazici.islem("Seri güncellendi: " + seri.metin("belge_tur"),
                                    [=, id = seri.metin("id")](IslemKurucu &k) -> Gorev<QString> {
                                        denetle(co_await k.canli("belge_serileri", id, "Seri bulunamadı."));
                                        co_await k.guncelle("belge_serileri", id, degerler);
                                        co_return id;
                                    });
}
