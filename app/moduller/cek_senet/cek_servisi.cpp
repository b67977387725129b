#include "cek_servisi.h"

#include "cek_bordrolari.h"
#include "cekirdek/senkron/taslak_numara.h"
#include "cekirdek/senkron/turev_kimlik.h"
#include "moduller/cari/cari_servisi.h"
#include "moduller/kasa/para_hareketi.h"
#include "temel/bicim.h"
#include "temel/metin.h"

using namespace Qt::StringLiterals;

static const QString evraklar = u"cek_senetler"_s;
static const QString bordrolar = u"cek_senet_bordrolari"_s;

static QFuture<Satir> canliEvrak(IslemKurucu &k, const Satir &evrak)
{
    return k.canli(evraklar, evrak.metin("id"), u"Çek/senet bulunamadı; bu arada silinmiş olabilir."_s);
}

// Puts the paper's amount into one of two columns of a movement, by its sign.
static Alanlar tutarli(Alanlar hareket, const Satir &evrak, int isaret, const QString &arti, const QString &eksi)
{
    const QString tutar = ond(evrak["tutar"]).m(2);
    const QString sifir = u"0.00"_s;
    hareket.koy(arti, isaret > 0 ? tutar : sifir);
    hareket.koy(eksi, isaret > 0 ? sifir : tutar);
    return hareket;
}

// ---------------------------------------------------------------- entry
// Credits the account for a positive sign, debits it for a negative one.
static Alanlar cariSatiri(const Satir &evrak, const QString &cariId, int isaret, const QString &gun)
{
    return tutarli({{u"cari_id"_s, cariId},
                    {u"tarih"_s, gun},
                    {u"vade"_s, evrak["vade"]},
                    {u"islem_turu"_s, cekMi(evrak.metin("tur")) ? u"cek"_s : u"senet"_s},
                    {u"evrak_no"_s, evrak["evrak_no"]},
                    {u"kaynak_tur"_s, u"cek_senet"_s},
                    {u"kaynak_id"_s, evrak["id"]}},
                   evrak, isaret, u"alacak"_s, u"borc"_s);
}

static QFuture<bool> numaraVar(IslemKurucu &k, const QString &tur, const QString &evrakNo)
{
    return k.veritabani.isle([=, sirket = k.sirketId()](VtDosyasi &d) {
        return d
            .tek("SELECT 1 FROM cek_senetler WHERE sirket_id = ? AND tur = ? AND evrak_no = ? AND silindi = 0 LIMIT 1",
                 {sirket, tur, evrakNo})
            .has_value();
    });
}

Gorev<QString> CekServisi::giris(CekGirisi evrak)
{
    paraTutariDenetle(evrak.tutar);
    evrak.evrakNo = evrak.evrakNo.trimmed();
    if (evrak.evrakNo.isEmpty())
        throw KuralHatasi(u"Evrak no zorunludur."_s);
    if (evrak.vade < evrak.tarih)
        throw KuralHatasi(u"Vade, işlem tarihinden önce olamaz."_s);
    for (const QString &tur : {u"cek_senet"_s, u"cek_senet_bordro"_s})
        co_await numara.hazirla(tur);

    const QString islem = gorunenAd(cekIslemAdlari, evrak.tur);
    co_return co_await yazici.islem(
        u"%1: %2 · %3 TL"_s.arg(islem, evrak.evrakNo, evrak.tutar.m(2)), [=, this](IslemKurucu &k) -> Gorev<QString> {
            co_await canliCari(k, evrak.cariId);
            if (co_await numaraVar(k, evrak.tur, evrak.evrakNo))
                throw KuralHatasi(u"Aynı türde bu evrak numarası zaten kayıtlı."_s);

            const QString gun = Bicim::sunucuTarih(evrak.tarih);
            const QString durum = cekIlkDurum(evrak.tur);
            const QString islemKodu = co_await numara.sonraki(u"cek_senet"_s);
            // The same on every device, so that what two people enter of one paper stands once.
            const QString id =
                co_await k.turevId(evraklar, sirketKaydi(k.sirketId()), evrak.tur + u'\n' + evrak.evrakNo);
            co_await k.ekle(evraklar,
                            {{u"tur"_s, evrak.tur},
                             {u"durum"_s, durum},
                             {u"evrak_no"_s, evrak.evrakNo},
                             {u"islem_kodu"_s, islemKodu},
                             {u"cari_id"_s, evrak.cariId},
                             {u"tarih"_s, gun},
                             {u"vade"_s, Bicim::sunucuTarih(evrak.vade)},
                             {u"tutar"_s, evrak.tutar.m(2)},
                             {u"banka"_s, evrak.banka},
                             {u"sube"_s, evrak.sube},
                             {u"hesap_no"_s, evrak.hesapNo},
                             {u"kesideci"_s, evrak.kesideci},
                             {u"borclu"_s, evrak.borclu},
                             {u"odeme_yeri"_s, evrak.odemeYeri},
                             {u"aciklama"_s, evrak.aciklama}},
                            id);
            const Satir yeni = co_await k.canli(evraklar, id, {});
            const QString bagId = co_await k.turevId(bordrolar, yeni, u"giris"_s);
            co_await k.ekle(bordrolar,
                            {{u"cek_senet_id"_s, id},
                             {u"bordro_no"_s, co_await numara.sonraki(u"cek_senet_bordro"_s)},
                             {u"tarih"_s, gun},
                             {u"yeni_durum"_s, durum},
                             {u"aciklama"_s, islem},
                             {u"bag_id"_s, bagId}},
                            bagId);
            Alanlar hareket = cariSatiri(yeni, evrak.cariId, cekMusteri(evrak.tur) ? 1 : -1, gun);
            hareket.koy(u"aciklama"_s,
                        gorunenAd(cekTurAdlari, evrak.tur) + (taslakNumara(islemKodu) ? QString() : u' ' + islemKodu));
            hareket.koy(u"bag_id"_s, bagId);
            co_await k.ekle(u"cari_hareketleri"_s, hareket,
                            co_await k.turevId(u"cari_hareketleri"_s, yeni, evrak.cariId));
            co_return id;
        });
}

// ---------------------------------------------------------------- changes of state
// Without what the form remembers of other states.
static CekDegisimi yalin(CekDegisimi d)
{
    const bool tahsil = d.durum == "tahsil_edildi"_L1;
    if (d.durum != "ciro_edildi"_L1)
        d.hedefCariId.clear();
    if (d.durum != "kasadan_odendi"_L1 && !tahsil)
        d.kasaId.clear();
    if (d.durum != "bankadan_odendi"_L1 && d.durum != "takasta"_L1 && !(tahsil && d.kasaId.isEmpty()))
        d.bankaHesapId.clear();
    return d;
}

static void degisimDenetle(const Satir &evrak, const CekDegisimi &d)
{
    const QString durum = evrak.metin("durum");
    if (d.durum == durum)
        throw KuralHatasi(u"Evrak zaten bu durumda."_s);
    if (!cekHedefDurumlar(evrak.metin("tur"), durum).contains(d.durum))
        throw KuralHatasi(u"Bu evrak için geçersiz durum."_s);
    if (d.durum == "ciro_edildi"_L1 && d.hedefCariId.isEmpty())
        throw KuralHatasi(u"Ciro edilen cari seçilmelidir."_s);
    if (d.durum == "ciro_edildi"_L1 && d.hedefCariId == evrak.metin("cari_id"))
        throw KuralHatasi(u"Çek, alındığı cariye ciro edilemez."_s);
    if (d.durum == "tahsil_edildi"_L1 && d.kasaId.isEmpty() && d.bankaHesapId.isEmpty())
        throw KuralHatasi(u"Tahsil için kasa veya banka hesabı seçilmelidir."_s);
    if (d.durum == "kasadan_odendi"_L1 && d.kasaId.isEmpty())
        throw KuralHatasi(u"Kasa seçilmelidir."_s);
    if ((d.durum == "bankadan_odendi"_L1 || d.durum == "takasta"_L1) && d.bankaHesapId.isEmpty())
        throw KuralHatasi(u"Banka hesabı seçilmelidir."_s);
}

// Who gets the money, or the place where it goes, may have gone meanwhile.
static Gorev<> yerleriDenetle(IslemKurucu &k, Satir evrak, CekDegisimi d)
{
    if (cekEtki(evrak.metin("tur"), d.durum, CekYeri::kasa).cari)
        co_await canliCari(k, evrak.metin("cari_id"));
    if (!d.hedefCariId.isEmpty())
        co_await canliCari(k, d.hedefCariId);
    co_await tlYeriDenetle(k, d.kasaId, d.bankaHesapId);
}

namespace {
struct Kayit {
    QString tablo;
    QString yer; // the account, box or bank account, which it is told apart by
    Alanlar alanlar;
};
} // namespace

// What a state posts (`isaret` 1), or what takes that back (-1), as its slip names the places.
static QList<Kayit> kayitlar(const Satir &evrak, const Satir &bordro, int isaret, const QString &gun)
{
    const QString cari = evrak.metin("cari_id");
    const QString hedef = bordro.metin("hedef_cari_id");
    const QString kasa = bordro.metin("kasa_id");
    const QString hesap = bordro.metin("banka_hesap_id");
    const CekEtkisi etki =
        cekEtki(evrak.metin("tur"), bordro.metin("yeni_durum"), hesap.isEmpty() ? CekYeri::kasa : CekYeri::banka);

    QList<Kayit> sonuc;
    if (etki.cari)
        sonuc << Kayit{u"cari_hareketleri"_s, cari, cariSatiri(evrak, cari, etki.cari * isaret, gun)};
    if (etki.hedefCari)
        sonuc << Kayit{u"cari_hareketleri"_s, hedef, cariSatiri(evrak, hedef, etki.hedefCari * isaret, gun)};
    Alanlar para{{u"tarih"_s, gun},
                 {u"islem_turu"_s, u"cek"_s},
                 {u"evrak_no"_s, evrak["evrak_no"]},
                 {u"cari_id"_s, cari},
                 {u"kaynak_tur"_s, u"cek_senet"_s}};
    if (etki.kasa) {
        para.koy(u"kasa_id"_s, kasa);
        sonuc << Kayit{u"kasa_hareketleri"_s, kasa, tutarli(para, evrak, etki.kasa * isaret, u"giris"_s, u"cikis"_s)};
    }
    if (etki.banka) {
        para.koy(u"hesap_id"_s, hesap);
        para.koy(u"valor"_s, gun);
        sonuc << Kayit{u"banka_hareketleri"_s, hesap,
                       tutarli(para, evrak, etki.banka * isaret, u"borc"_s, u"alacak"_s)};
    }
    return sonuc;
}

// The newest slip that led to the state in which the paper is.
static QFuture<Satir> sonBordro(IslemKurucu &k, const Satir &evrak)
{
    return k.veritabani.isle([evrak](VtDosyasi &d) {
        return d
            .tek("SELECT b.* FROM cek_senet_bordrolari b WHERE b.cek_senet_id = ? AND b.yeni_durum = ? AND"
                 " b.silindi = 0" +
                     bordroSirasi + " LIMIT 1",
                 {evrak["id"], evrak["durum"]})
            .value_or(Satir());
    });
}

static QVariant varsa(const QString &id) { return id.isEmpty() ? QVariant() : QVariant(id); }

Gorev<> CekServisi::durumDegistir(Satir evrak, CekDegisimi degisim)
{
    const CekDegisimi d = yalin(degisim);
    degisimDenetle(evrak, d);
    co_await numara.hazirla(u"cek_senet_bordro"_s);

    const QString tur = gorunenAd(cekTurAdlari, evrak.metin("tur"));
    const QString durum = gorunenAd(cekDurumAdlari, d.durum);
    co_await yazici.islem(
        u"%1 %2: %3"_s.arg(tur, evrak.metin("evrak_no"), durum), [=, this](IslemKurucu &k) -> Gorev<> {
            const Satir simdiki = co_await canliEvrak(k, evrak);
            if (simdiki.metin("durum") != evrak.metin("durum"))
                throw KuralHatasi(u"Bu evrakın durumu bu arada değişti: %1. Listeden yeniden açın."_s.arg(
                    gorunenAd(cekDurumAdlari, simdiki.metin("durum"))));
            co_await yerleriDenetle(k, simdiki, d);

            const QString gun = Bicim::sunucuTarih(d.tarih);
            const Satir onceki = co_await sonBordro(k, simdiki);
            const bool degismisti = !onceki.metin("onceki_durum").isEmpty(); // the entry's own posting always stays
            // A change that follows another one makes sense only if the service takes that one too.
            if (degismisti && !onceki.sayi("senkron_sira"))
                co_await k.guncelle(bordrolar, onceki.metin("id"), {}, Gonderilen::ButunSatir);

            // Nothing follows a slip twice, also when another device has gone on with the paper and this one knows only
            // a part of that.
            const QString id = co_await k.turevId(bordrolar, onceki.bos() ? simdiki : onceki, {});
            co_await k.guncelle(evraklar, simdiki.metin("id"), {{u"durum"_s, d.durum}});
            co_await k.ekle(bordrolar,
                            {{u"cek_senet_id"_s, simdiki["id"]},
                             {u"bordro_no"_s, co_await numara.sonraki(u"cek_senet_bordro"_s)},
                             {u"tarih"_s, gun},
                             {u"onceki_durum"_s, simdiki["durum"]},
                             {u"yeni_durum"_s, d.durum},
                             {u"aciklama"_s, d.aciklama},
                             {u"hedef_cari_id"_s, varsa(d.hedefCariId)},
                             {u"kasa_id"_s, varsa(d.kasaId)},
                             {u"banka_hesap_id"_s, varsa(d.bankaHesapId)},
                             {u"bag_id"_s, id}},
                            id);
            const Satir yeni = co_await k.canli(bordrolar, id, {});
            for (Kayit &kayit :
                 (degismisti ? kayitlar(simdiki, onceki, -1, gun) : QList<Kayit>()) + kayitlar(simdiki, yeni, 1, gun)) {
                kayit.alanlar.koy(u"aciklama"_s, tur + u" — "_s + durum);
                kayit.alanlar.koy(u"bag_id"_s, id);
                co_await k.ekle(kayit.tablo, kayit.alanlar, co_await k.turevId(kayit.tablo, yeni, kayit.yer));
            }
        });
}

// ---------------------------------------------------------------- deletion
Gorev<> CekServisi::sil(Satir evrak)
{
    const QString tur = evrak.metin("tur");
    const QString ozet = u"%1 silindi: %2"_s.arg(gorunenAd(cekTurAdlari, tur), evrak.metin("evrak_no"));
    co_await yazici.islem(ozet, [=](IslemKurucu &k) -> Gorev<> {
        const Satir simdiki = co_await canliEvrak(k, evrak);
        const Satirlar gecmis = co_await k.veritabani.oku(
            "SELECT id, bag_id FROM cek_senet_bordrolari WHERE cek_senet_id = ? AND silindi = 0", {simdiki["id"]});
        if (simdiki.metin("durum") != cekIlkDurum(tur) || gecmis.size() > 1)
            throw KuralHatasi(u"Durum geçmişi olan çek/senet silinemez; yalnız ilk durumdaki evrak silinir."_s);
        for (const Satir &b : gecmis) {
            if (!b.metin("bag_id").isEmpty())
                co_await birlikteYaz(k, co_await islemHali(k, b.metin("bag_id")));
            co_await k.sil(bordrolar, b.metin("id"));
        }
        // A deleted paper has no state: so the service notices when another device changes it without knowing.
        co_await k.guncelle(evraklar, simdiki.metin("id"), {{u"durum"_s, QString()}});
        co_await k.sil(evraklar, simdiki.metin("id"));
    });
}
