// Tables and what they have ordered.
//
// New lines are known by their id and closes by their document, however often they come: both are sent again when
// their answer was lost. A lock belongs to the device that takes the bill.
#include "restoran.h"

#include "cekirdek/senkron/yerel_yazici.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace restoran;

// ---------------------------------------------------------------- the ticket
QJsonObject restoran::adisyon(VtDosyasi &vt, const QString &id)
{
    // The id must be that of an existing ticket; the callers here have it from bul, from a query
    // or from a row just added.
    QJsonObject a = nesne(*vt.tek("SELECT * FROM rst_hesaplar WHERE id = ?", {id}));
    for (const char *ad : {"kilit_cihaz", "kilit_an", "hazir", "kalem"})
        a.remove(QLatin1String(ad));
    const bool odendi = a["durum"] == "kapandi"_L1; // then it tells what was paid
    // topla puts into toplam just the lines that are neither paid nor free. On a ticket of 250
    // that was paid in full it is 0 and odenen is 250, so the answer shows 250.
    if (odendi)
        a["toplam"] = a["odenen"];
    // While the ticket is open both values are 'acik', so lines already paid in part are left out.
    // On a closed one the paid lines come, and with them the free ones, which are never marked as
    // paid and stay 'acik'. All lines of one sending share their zaman, so rowid keeps them in
    // order.
    a["kalemler"] = dizi(vt,
                         "id, stok_id, kod, ad, birim, kdv_orani, fiyat, miktar, tutar, ikram, mutfak_durum, zaman,"
                         " garson, \"not\", islem_sebep",
                         "rst_kalemler WHERE adisyon_id = ? AND durum IN ('acik', ?) ORDER BY zaman, rowid",
                         {id, odendi ? u"odendi"_s : u"acik"_s});
    a["iptaller"] = dizi(vt, "id, ad, miktar, tutar, islem_sebep, islem_yapan, islem_zaman",
                         "rst_kalemler WHERE adisyon_id = ? AND durum = 'iptal' ORDER BY islem_zaman, rowid", {id});
    return a;
}

static Cevap yanit(const Is &is, const QString &id, const std::optional<QJsonArray> &fisler = {})
{
    QJsonObject a = adisyon(is.vt, id);
    // An empty list still puts the key into the answer; without a list the key is missing.
    if (fisler)
        a["mutfak_fisleri"] = *fisler;
    return a;
}

static QString acikAdisyon(const Is &is, const QString &masaId) // null for a free table
{
    // A table counts as taken as long as an open ticket names it, so closing or moving the ticket
    // is enough to free it.
    const auto a = is.vt.tek("SELECT id FROM rst_adisyonlar WHERE masa_id = ? AND durum = 'acik'", {masaId});
    return a ? a->metin("id") : QString();
}

static Satir acik(const Is &is, const QString &id) // refuses one that is closed
{
    const Satir a = bul(is.vt, "rst_hesaplar", id);
    if (a.metin("durum") != "acik"_L1)
        throw ServisHatasi(409, u"ADISYON_KAPALI"_s, u"%1 hesabı bu arada kapandı."_s.arg(a.metin("masa")));
    return a;
}

static Satir degisebilir(const Is &is, const QString &id) // refuses also while another device takes its bill
{
    // The device that holds the lock passes and can go on changing its own bill. Both conditions
    // are needed: once kilitli is off, others pass too, even if kilit_cihaz still names a device.
    const Satir a = acik(is, id);
    if (a.bayrak("kilitli") && a.metin("kilit_cihaz") != is.c.cihazId)
        throw ServisHatasi(
            409, u"ADISYON_KILITLI"_s,
            u"%1: hesabı %2 alıyor, şu an değiştirilemez."_s.arg(a.metin("masa"), a.metin("kilit_kullanici")));
    return a;
}

void restoran::topla(const Is &is, const QString &id, bool degisti)
{
    // The sums are worked out anew from the lines, not adjusted, so it has to be called after each
    // change of lines. With 100 open, 30 free, 50 paid and 20 cancelled, toplam becomes 100, ikram
    // 30 and odenen 50.
    Ondalik toplam, odenen, ikram;
    int kalem = 0;
    int hazir = 0;
    for (const Satir &k :
         is.vt.oku("SELECT durum, ikram, tutar, mutfak_durum FROM rst_kalemler WHERE adisyon_id = ?", {id})) {
        const QString durum = k.metin("durum");
        if (durum == "iptal"_L1)
            continue;
        (durum == "odendi"_L1 ? odenen : k.bayrak("ikram") ? ikram : toplam) += ond(k["tutar"]);
        hazir += durum == "acik"_L1 && k.metin("mutfak_durum") == "hazir"_L1;
        // Free lines count here as well, so a ticket that has nothing else left still has kalem
        // above 0.
        kalem += durum == "acik"_L1;
    }
    // degisti adds 1 to surum if true and 0 if false. kilit compares that number with the one the
    // device has seen, so a change that touches the bill has to raise it.
    is.vt.yaz("UPDATE rst_adisyonlar SET toplam = ?, odenen = ?, ikram_toplam = ?, kalem = ?, hazir = ?,"
              " surum = surum + ? WHERE id = ?",
              {toplam.m(2), odenen.m(2), ikram.m(2), kalem, hazir, degisti, id});
}

static void kapat(const Is &is, const QString &id, const QString &durum, const QString &sebep = {})
{
    // durum is 'kapandi', 'iptal' or 'tasindi' here. The lock goes in the same step, so no closed
    // ticket keeps one. Sums aren't touched; topla sees to them.
    guncelle(is.vt, "rst_adisyonlar", id,
             {{u"durum"_s, durum},
              {u"kapanis"_s, simdiStr()},
              {u"kapanis_sebep"_s, sebep},
              {u"kilit_cihaz"_s, QVariant()},
              {u"kilit_kullanici"_s, QVariant()}});
}

// ---------------------------------------------------------------- lines
static Alanlar miktari(const Satir &kalem, const Ondalik &miktar)
{
    // The two go together, so that after a split the sum of each part still follows from its own
    // quantity: 1.5 at a price of 40 gives 60.
    return {{u"miktar"_s, miktar.m(4)}, {u"tutar"_s, (miktar * ond(kalem["fiyat"])).m(2)}};
}

static ServisHatasi kalemYok(const Satir &kalem)
{
    // Returned and not thrown, so that the caller's throw shows where the path ends. It stands for
    // a line that is no longer open, lies on another ticket or has less left than was asked for.
    return {409, u"KALEM_DEGISTI"_s,
            u"%1 bu arada değişti; masadaki siparişlere yeniden bakın."_s.arg(kalem.metin("ad"))};
}

static Satir acikKalem(const Is &is, const QString &id)
{
    const Satir kalem = bul(is.vt, "rst_kalemler", id);
    if (kalem.metin("durum") != "acik"_L1)
        throw kalemYok(kalem);
    return kalem;
}

// The part of a line that something happens to, as a line of its own; the rest stays as it is. Without a quantity it is
// the whole one.
static QString ayir(const Is &is, const Satir &kalem, const QJsonValue &miktar)
{
    const QString id = kalem.metin("id");
    // Of 3 teas, 1 is to be cancelled: the old row keeps 2, a new row gets 1, and the id of the
    // new row is returned for the caller to change. Splitting alone leaves the ticket's sums as
    // they are, so topla is left to the caller.
    const Ondalik var = ond(kalem["miktar"]);
    const Ondalik parca = miktar.isUndefined() || miktar.isNull() ? var : ond(miktar.toVariant()).y(4);
    if (!parca.pozitif())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Miktar sıfırdan büyük olmalıdır."_s);
    // More than is left means that the device has an old view of the line, for instance because a
    // part was paid meanwhile.
    if (parca > var)
        throw kalemYok(kalem);
    if (parca == var)
        return id;

    // All columns are copied first and then quantity, sum and id are replaced. kok thus goes on
    // naming the line that was first ordered, also for a part of a part. The rest keeps the old
    // id, by which siparisAl knows an order that is sent again.
    Alanlar yeni;
    for (int i = 0; i < int(kalem.hepsi().size()); ++i)
        yeni.append({kalem.sutunlar()[i], kalem[i]});
    for (const auto &[ad, deger] : miktari(kalem, parca))
        yeni.koy(ad, deger);
    yeni.koy(u"id"_s, YerelYazici::yeniId());
    guncelle(is.vt, "rst_kalemler", id, miktari(kalem, var - parca));
    return ekle(is.vt, "rst_kalemler", yeni);
}

static Alanlar islemi(const Is &is, const QString &sebep)
{
    return {{u"islem_sebep"_s, sebep}, {u"islem_yapan"_s, is.kim.ad}, {u"islem_zaman"_s, simdiStr()}};
}

// Writes one ordered line with the id that the device gave it; that id is what makes a repeated
// sending recognisable. It neither prints nor sums up, which siparisAl does once for all lines.
static void kalemYaz(const Is &is, const QString &adisyonId, const QString &gonderim, const QString &simdi,
                     const QJsonObject &k)
{
    // Texts that are too long are cut to the given length, not refused.
    const auto metin = [&](const char *alan, int enCok) {
        return k[QLatin1String(alan)].toVariant().toString().left(enCok);
    };
    const Ondalik miktar = ond(k["miktar"].toVariant()).y(4);
    const Ondalik fiyat = ond(k["fiyat"].toVariant()).y(4);
    const QString id = k["id"].toString();
    // A price of 0 is accepted, a negative one isn't, while the quantity has to be above 0.
    if (id.isEmpty() || metin("ad", 1).isEmpty() || !miktar.pozitif() || fiyat.negatif())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Sipariş satırı eksik ya da hatalı."_s);
    const QString istasyon = istasyonBul(is.vt, metin("stok_id", 64));
    // Just a station with a screen gives the line a kitchen state to start with. Elsewhere it
    // stays without one, so it isn't counted as waiting for a cook to finish it.
    const bool ekranda = is.vt.tek("SELECT 1 FROM rst_istasyonlar WHERE id = ? AND ekran = 1", {istasyon}).has_value();
    ekle(is.vt, "rst_kalemler",
         {{u"id"_s, id},
          {u"kok"_s, id},
          {u"gonderim"_s, gonderim},
          {u"adisyon_id"_s, adisyonId},
          {u"stok_id"_s, metin("stok_id", 64)},
          {u"kod"_s, metin("kod", 50)},
          {u"ad"_s, metin("ad", 200)},
          {u"birim"_s, metin("birim", 20)},
          {u"kdv_orani"_s, k["kdv_orani"].toInt()},
          {u"fiyat"_s, fiyat.m(4)},
          {u"miktar"_s, miktar.m(4)},
          {u"tutar"_s, (miktar * fiyat).m(2)},
          {u"not"_s, metin("not", 200)},
          {u"zaman"_s, simdi},
          {u"garson"_s, is.kim.ad},
          {u"garson_id"_s, is.kim.garsonId},
          {u"istasyon_id"_s, istasyon},
          {u"mutfak_durum"_s, ekranda ? u"bekliyor"_s : QString()},
          {u"mutfak_zaman"_s, simdi}});
}

// The lines of a request that are new go to the open ticket. One that has come before is on a ticket already, even when
// that has been closed since.
static Cevap siparisAl(const Is &is, QString adisyonId, const std::function<QString()> &ac)
{
    QJsonArray yeniler;
    QString eskiAdisyon;
    const QJsonArray gelenler = is.c.veri["kalemler"].toArray();
    // Sorts the lines by whether their id is known already. A request can hold both kinds, and
    // then just the new ones are written.
    for (const QJsonValue &k : gelenler) {
        const auto eski = is.vt.tek("SELECT adisyon_id FROM rst_kalemler WHERE id = ?", {k["id"].toString()});
        if (eski)
            eskiAdisyon = eski->metin("adisyon_id");
        else
            yeniler << k;
    }
    // Has to come before the next test, as a request without lines has no new ones either and
    // would pass for a repeat.
    if (gelenler.isEmpty())
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Gönderilecek sipariş yok."_s);
    // A plain repeat is answered before the ticket is checked, so it succeeds even if that is
    // closed or locked by now. If the table is free again, the ticket on which the lines were
    // found is shown.
    if (yeniler.isEmpty())
        return yanit(is, adisyonId.isNull() ? eskiAdisyon : adisyonId, basilacaklar(is, idler(gelenler)));

    // A ticket is opened only here, once it is certain that there is something new to put on it.
    if (adisyonId.isNull())
        adisyonId = ac();
    else
        degisebilir(is, adisyonId);
    const QString gonderim = YerelYazici::yeniId();
    const QString simdi = simdiStr(); // one for all: what was sent at once stands together
    QStringList yazilanlar;
    for (const QJsonValue &k : std::as_const(yeniler)) {
        kalemYaz(is, adisyonId, gonderim, simdi, k.toObject());
        yazilanlar << k["id"].toString();
    }
    // The kitchen gets the new lines only, while the answer asks for the slips of all that came,
    // so that a repeat can still bring those of the lines written before.
    mutfagaYaz(is, adisyonId, yazilanlar);
    topla(is, adisyonId);
    return yanit(is, adisyonId, basilacaklar(is, idler(gelenler)));
}

static QString masayaAc(const Is &is, const QString &masaId)
{
    return ekle(is.vt, "rst_adisyonlar",
                {{u"tur"_s, u"masa"_s}, {u"masa_id"_s, masaId}, {u"acilis"_s, simdiStr()}, {u"garson"_s, is.kim.ad}});
}

static Cevap masayaSiparis(const Is &is)
{
    const QString masa = bul(is.vt, "rst_masalar", is.c.parca).metin("id");
    // The opening is handed over as a function. Done at once, a repeated order for a table that
    // has been cleared since would leave an empty ticket on it.
    return siparisAl(is, acikAdisyon(is, masa), [&] { return masayaAc(is, masa); });
}

static Cevap adisyonaSiparis(const Is &is)
{
    // The ticket is given by its id, which is never null here, so the missing function isn't
    // called.
    return siparisAl(is, bul(is.vt, "rst_adisyonlar", is.c.parca).metin("id"), {});
}

static Cevap ikram(const Is &is)
{
    iptalIste(is);
    const Satir kalem = acikKalem(is, is.c.parca);
    const QString adisyonId = degisebilir(is, kalem.metin("adisyon_id")).metin("id");
    // False takes the gift back and blanks the reason; the line then counts in toplam again.
    const bool deger = is.c.veri["deger"].toBool();
    Alanlar alanlar = islemi(is, deger ? metin(is.c, "sebep", 200) : QString());
    alanlar.append({u"ikram"_s, deger});
    // Of 3 teas at 20 one may be made free: it is split off, toplam goes from 60 to 40 and
    // ikram_toplam rises by 20.
    guncelle(is.vt, "rst_kalemler", ayir(is, kalem, is.c.veri["miktar"]), alanlar);
    topla(is, adisyonId);
    return yanit(is, adisyonId);
}

static void iptalEt(const Is &is, const QString &kalemId, const QString &sebep)
{
    // The row stays and only changes its state, so adisyon can list it among the cancelled ones
    // with its reason.
    Alanlar alanlar = islemi(is, sebep);
    alanlar.append({u"durum"_s, u"iptal"_s});
    guncelle(is.vt, "rst_kalemler", kalemId, alanlar);
}

static Cevap iptal(const Is &is)
{
    iptalIste(is);
    const Satir kalem = acikKalem(is, is.c.parca);
    const QString adisyonId = degisebilir(is, kalem.metin("adisyon_id")).metin("id");
    // Asked for before ayir, so a missing reason is refused before the line is split.
    const QString sebep = gerekli(is.c, "sebep", 200, u"Sebep"_s);
    const QString parca = ayir(is, kalem, is.c.veri["miktar"]);
    iptalEt(is, parca, sebep);
    // Only the cancelled part is passed on, not the rest that stays ordered.
    const QJsonArray fisler = iptaliYaz(is, adisyonId, {parca}, sebep);
    topla(is, adisyonId);
    return yanit(is, adisyonId, fisler);
}

// ---------------------------------------------------------------- the whole ticket
static void hepsiniTasi(const Is &is, const Satir &a, const QString &masaId, const QString &hedef)
{
    // The table is free: the ticket itself moves, with its id, its lines and its lock.
    if (hedef.isNull()) {
        guncelle(is.vt, "rst_adisyonlar", a.metin("id"), {{u"masa_id"_s, masaId}});
        topla(is, a.metin("id"));
        return;
    }
    // The table may have been free when the device chose it, so joining two tickets needs an
    // explicit wish.
    if (!is.c.veri["birlestir"].toBool())
        throw ServisHatasi(409, u"MASA_DOLU"_s, u"Bu masa bu arada doldu; birleştirmek için yeniden seçin."_s);
    // Paid and cancelled lines move too. With 100 open and 50 paid, both amounts are then found on
    // the target and the old ticket sums up to 0.
    is.vt.yaz("UPDATE rst_kalemler SET adisyon_id = ? WHERE adisyon_id = ?", {hedef, a.metin("id")});
    kapat(is, a.metin("id"), u"tasindi"_s);
    topla(is, a.metin("id"));
    topla(is, hedef);
}

static Cevap tasi(const Is &is)
{
    const Satir a = degisebilir(is, is.c.parca);
    const QString id = a.metin("id");
    const QString masaId = bul(is.vt, "rst_masalar", is.c.veri["hedef_masa_id"].toString()).metin("id");
    if (a.metin("tur") != "masa"_L1 || a.metin("masa_id") == masaId)
        throw ServisHatasi(400, u"GECERSIZ_ISTEK"_s, u"Sipariş bu masaya taşınamaz."_s);
    // The target changes as well, so a bill that another device is taking there stops the move.
    QString hedef = acikAdisyon(is, masaId);
    if (!hedef.isNull())
        degisebilir(is, hedef);
    // It is the key that decides: without it the whole ticket moves and the answer shows the
    // ticket that now holds the lines; with it the answer shows the ticket they were taken from.
    if (!is.c.veri.contains("kalemler"_L1)) {
        hepsiniTasi(is, a, masaId, hedef);
        return yanit(is, hedef.isNull() ? id : hedef);
    }

    if (hedef.isNull())
        hedef = masayaAc(is, masaId);
    for (const QJsonValue &k : is.c.veri["kalemler"].toArray()) {
        const Satir kalem = acikKalem(is, k["id"].toString());
        // The lock was checked for this ticket and the target, so a line of a third one may not be
        // moved along.
        if (kalem.metin("adisyon_id") != id)
            throw kalemYok(kalem);
        guncelle(is.vt, "rst_kalemler", ayir(is, kalem, k["miktar"]), {{u"adisyon_id"_s, hedef}});
    }
    topla(is, id);
    topla(is, hedef);
    // Read again, since a still holds the counts from before the move.
    const Satir kalan = bul(is.vt, "rst_adisyonlar", id);
    // Nothing open is left, free lines included. If a part was paid here before, the ticket ends
    // as a sale, 'kapandi'; otherwise it has merely moved.
    if (!kalan.sayi("kalem"))
        kapat(is, id, ond(kalan["odenen"]).pozitif() ? u"kapandi"_s : u"tasindi"_s);
    return yanit(is, id);
}

static Cevap hesapIstendi(const Is &is) // no change of its content
{
    // acik and not degisebilir: the bill may be asked for while another device has the lock. As
    // topla isn't called, surum isn't raised and a device's view of the ticket stays valid.
    const QString id = acik(is, is.c.parca).metin("id");
    guncelle(is.vt, "rst_adisyonlar", id, {{u"hesap_istendi"_s, is.c.veri["deger"].toBool()}});
    return yanit(is, id);
}

static Cevap bosalt(const Is &is)
{
    iptalIste(is);
    const QString id = degisebilir(is, is.c.parca).metin("id");
    const QString sebep = gerekli(is.c, "sebep", 200, u"Sebep"_s);
    const bool odendi = is.c.veri["tur"] == "odendi"_L1; // its bill was taken in another way
    QStringList kalemler;
    // Collected before the states change, because afterwards the query would no longer find them.
    for (const Satir &k : is.vt.oku("SELECT id FROM rst_kalemler WHERE adisyon_id = ? AND durum = 'acik'", {id}))
        kalemler << k.metin("id");
    QJsonArray fisler;
    if (odendi) {
        // Free lines stay as they are, so they don't get into odenen. The other branch cancels
        // them together with the rest and tells the kitchen.
        is.vt.yaz("UPDATE rst_kalemler SET durum = 'odendi' WHERE adisyon_id = ? AND durum = 'acik' AND ikram = 0",
                  {id});
    } else {
        for (const QString &kalem : std::as_const(kalemler))
            iptalEt(is, kalem, sebep);
        fisler = iptaliYaz(is, id, kalemler, sebep);
    }
    topla(is, id);
    // Read after topla. If 100 of 300 was paid earlier and the other 200 is now cancelled, the
    // ticket still ends as 'kapandi', since something was sold.
    const bool satildi = ond(bul(is.vt, "rst_adisyonlar", id)["odenen"]).pozitif();
    kapat(is, id, odendi || satildi ? u"kapandi"_s : u"iptal"_s, sebep);
    return yanit(is, id, fisler);
}

// ---------------------------------------------------------------- the bill
static Cevap kilit(const Is &is)
{
    const Satir a = degisebilir(is, is.c.parca);
    const QJsonValue surum = is.c.veri["surum"];
    // A device that sends the version it shows is refused if the ticket has changed since, so it
    // can't take a bill with old lines. Without a version the lock is given as it is.
    if (!surum.isUndefined() && surum.toVariant().toInt() != a.sayi("surum"))
        throw ServisHatasi(409, u"ADISYON_DEGISTI"_s,
                           (a.metin("tur") == "masa"_L1 ? u"Masa"_s : u"Sipariş"_s) +
                               u" bu arada değişti; hesabı yeniden alın."_s);
    guncelle(is.vt, "rst_adisyonlar", a.metin("id"),
             {{u"kilit_cihaz"_s, is.c.cihazId},
              {u"kilit_kullanici"_s, is.kim.ad},
              {u"kilit_an"_s, QDateTime::currentMSecsSinceEpoch()}});
    // Notes which lines were open at this moment, for hesapKapat to know what the bill covered.
    // Free ones are in the list too and are left out there. A ticket with no open line gives '[]',
    // which is not the same as having no list.
    is.vt.yaz("INSERT OR REPLACE INTO rst_kilitlenenler (adisyon_id, cihaz_id, kalemler) SELECT ?1, ?2,"
              " json_group_array(id) FROM rst_kalemler WHERE adisyon_id = ?1 AND durum = 'acik'",
              {a.metin("id"), is.c.cihazId});
    return yanit(is, a.metin("id"));
}

static void kilitAc(const Is &is, const QString &id)
{
    // Both statements name the device, so another one's lock and list stay untouched.
    is.vt.yaz("UPDATE rst_adisyonlar SET kilit_cihaz = NULL, kilit_kullanici = NULL WHERE id = ? AND kilit_cihaz = ?",
              {id, is.c.cihazId});
    is.vt.yaz("DELETE FROM rst_kilitlenenler WHERE adisyon_id = ? AND cihaz_id = ?", {id, is.c.cihazId});
}

static Cevap kilitBirak(const Is &is)
{
    // bul instead of acik, so that a device can also let go of a ticket that has been closed
    // meanwhile.
    const QString id = bul(is.vt, "rst_adisyonlar", is.c.parca).metin("id");
    kilitAc(is, id);
    return yanit(is, id);
}

static void odendi(const Is &is, const QString &kalemId, const QString &belgeId)
{
    guncelle(is.vt, "rst_kalemler", kalemId, {{u"durum"_s, u"odendi"_s}, {u"belge_id"_s, belgeId}});
}

// The sale stands in the books already, so neither a lock nor a change since then keeps it from being counted here.
static Cevap hesapKapat(const Is &is)
{
    const QString belgeId = gerekli(is.c, "belge_id", 64, u"Belge"_s);
    // Comes before the check for an open ticket, which the first request may itself have closed. A
    // repeat gets the stored answer word for word and counts nothing twice.
    if (const auto onceki = is.vt.tek("SELECT yanit FROM rst_kapamalar WHERE id = ?", {belgeId}))
        return onceki->metin("yanit").toUtf8();

    const QString id = acik(is, is.c.parca).metin("id");
    // With lines given, just these are paid, a part of a quantity too: 1 of 3 is split off and the
    // other 2 stay open.
    if (is.c.veri.contains("kalemler"_L1)) {
        for (const QJsonValue &k : is.c.veri["kalemler"].toArray()) {
            const Satir kalem = acikKalem(is, k["id"].toString());
            if (kalem.metin("adisyon_id") != id || kalem.bayrak("ikram"))
                throw kalemYok(kalem);
            odendi(is, ayir(is, kalem, k["miktar"]), belgeId);
        }
    } else {
        // It may come late. What was ordered after the device had locked the bill isn't on that.
        for (const Satir &k : is.vt.oku("SELECT k.id FROM rst_kalemler k LEFT JOIN rst_kilitlenenler l"
                                        " ON l.adisyon_id = k.adisyon_id AND l.cihaz_id = ? WHERE k.adisyon_id = ?"
                                        " AND k.durum = 'acik' AND k.ikram = 0 AND (l.kalemler IS NULL"
                                        " OR k.id IN (SELECT value FROM json_each(l.kalemler)))",
                                        {is.c.cihazId, id}))
            odendi(is, k.metin("id"), belgeId);
    }
    topla(is, id);
    // Not before the query above, which needs the list that this deletes. The lock goes even if
    // something is left to pay, so others can go on with the ticket.
    kilitAc(is, id);
    // Free lines don't keep a ticket open here, unlike in tasi.
    if (!is.vt.tek("SELECT 1 FROM rst_kalemler WHERE adisyon_id = ? AND durum = 'acik' AND ikram = 0", {id}))
        kapat(is, id, u"kapandi"_s);
    // Made after the closing, so that the stored answer shows the final state to a repeat as well.
    const Cevap cevap = yanit(is, id);
    ekle(is.vt, "rst_kapamalar", {{u"id"_s, belgeId}, {u"yanit"_s, QString::fromUtf8(cevap.json)}});
    return cevap;
}

// ---------------------------------------------------------------- what the devices watch
static Cevap durum(const Is &is)
{
    // Built once, as the text never changes. json() makes SQLite nest the ticket as an object and
    // not as a quoted string, gives a real null for a free table, and turns the lock into true or
    // false, without naming the device.
    static const QByteArray masalar =
        "SELECT " +
        nesneSql("m.id, m.ad, m.salon_id", "'adisyon', json(CASE WHEN a.id IS NULL THEN 'null' ELSE " +
                                               nesneSql("a.id, a.toplam, json(iif(a.kilit_cihaz IS "
                                                        "NULL,'false','true')) AS kilitli, a.hesap_istendi, a.garson,"
                                                        " a.kalem, a.hazir, a.acilis") +
                                               " END)") +
        " FROM rst_masalar m JOIN rst_salonlar s ON s.id = m.salon_id"
        " LEFT JOIN rst_adisyonlar a ON a.masa_id = m.id AND a.durum = 'acik'"
        " WHERE m.silindi = 0 ORDER BY s.sira, m.sira";
    const auto paket = is.vt.tek("SELECT COUNT(*) FROM rst_adisyonlar WHERE" + QByteArray(panodaki));
    QByteArray json =
        Cevap(QJsonObject{{"salonlar", dizi(is.vt, "id, ad", "rst_salonlar WHERE silindi = 0 ORDER BY sira")},
                          {"sunucu_zaman", simdiStr()},
                          {"paket", (*paket)[0].toInt()},
                          {"basilamayan", basilamayanlar(is)},
                          {"garson_var", garsonVar(is.vt)}})
            .json;
    // The tables come from the database as finished JSON text. To spare parsing them, the closing
    // brace is cut off and they are put in as the last key; the object before is never empty, so
    // the comma fits.
    json.chop(1);
    return json + ",\"masalar\":" + listeMetni(is.vt, masalar) + '}';
}

static Cevap masaAdisyonu(const Is &is)
{
    const QString id = acikAdisyon(is, bul(is.vt, "rst_masalar", is.c.parca).metin("id"));
    // A free table is no error: it gives "adisyon": null.
    return QJsonObject{{"adisyon", id.isNull() ? QJsonValue() : adisyon(is.vt, id)}};
}

static Cevap adisyonOku(const Is &is)
{
    return QJsonObject{{"adisyon", adisyon(is.vt, bul(is.vt, "rst_adisyonlar", is.c.parca).metin("id"))}};
}

// What stands in the place of * reaches the handler as is.c.parca: the id of a table, a ticket or
// a line, depending on the word before it. Reading asks for gormek, ordering and changing for
// siparis, and locking and closing the bill for hesap.
QList<Uc> restoran::adisyonUclari()
{
    using enum Gerek;
    return {
        {"GET", u"restoran/durum"_s, Uc::sirkete, uc<gormek, durum>},
        {"GET", u"restoran/masalar/*/adisyon"_s, Uc::sirkete, uc<gormek, masaAdisyonu>},
        {"GET", u"restoran/adisyonlar/*"_s, Uc::sirkete, uc<gormek, adisyonOku>},
        {"POST", u"restoran/masalar/*/kalemler"_s, Uc::sirkete, uc<siparis, masayaSiparis>},
        {"POST", u"restoran/adisyonlar/*/kalemler"_s, Uc::sirkete, uc<siparis, adisyonaSiparis>},
        {"POST", u"restoran/kalemler/*/ikram"_s, Uc::sirkete, uc<siparis, ikram>},
        {"POST", u"restoran/kalemler/*/iptal"_s, Uc::sirkete, uc<siparis, iptal>},
        {"POST", u"restoran/adisyonlar/*/tasi"_s, Uc::sirkete, uc<siparis, tasi>},
        {"POST", u"restoran/adisyonlar/*/hesap-istendi"_s, Uc::sirkete, uc<siparis, hesapIstendi>},
        {"POST", u"restoran/adisyonlar/*/bosalt"_s, Uc::sirkete, uc<siparis, bosalt>},
        {"POST", u"restoran/adisyonlar/*/kilit"_s, Uc::sirkete, uc<hesap, kilit>},
        {"POST", u"restoran/adisyonlar/*/kilit-birak"_s, Uc::sirkete, uc<hesap, kilitBirak>},
        {"POST", u"restoran/adisyonlar/*/kapat"_s, Uc::sirkete, uc<hesap, hesapKapat>},
    };
}
