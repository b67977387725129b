// Customer groups of the web shop, its members, and the transfers that they report.
#include "cekirdek/json.h"
#include "magaza.h"
#include "ortak/sorgu.h"
#include "temel/bicim.h"

using namespace Qt::StringLiterals;
using namespace servis;
using namespace magaza;

// Keeps customer groups, members and reported transfers in three mgz_ tables and serves them as
// JSON through the routes listed in uyeUclari. A handler gets an Is with the request (is.c) and
// the database (is.vt), throws ServisHatasi to refuse, and, where it changes a group or closes a
// transfer, ends by calling the listing handler so that the client gets the fresh list. A member
// points to a group and to an account in cariler. Balances are summed from the account's movements
// at each read, not stored with the member. Accounts are opened and changed through is.c.defter,
// while the mgz_ tables are written directly.
static QString simdi() { return Bicim::isoAn(QDateTime::currentDateTime()); }

// Builds the error without throwing it, so that the throw stays visible at the place that refuses
// the input.
static ServisHatasi gecersiz(const QString &mesaj) { return {422, u"GECERSIZ_ISTEK"_s, mesaj}; }

// ---------------------------------------------------------------- groups
static Cevap gruplar(const Is &is)
{
    // Members are counted in a subquery for each group, so a group without members is still
    // listed, with 0.
    return QJsonObject{
        {"gruplar", dizi(is.vt,
                         "g.id, g.ad, g.aciklama, g.indirim, g.cari_odeme, (SELECT COUNT(*) FROM mgz_uyeler u"
                         " WHERE u.grup_id = g.id) AS uye",
                         "mgz_gruplar g ORDER BY g.rowid")}};
}

static Cevap grupYaz(const Is &is)
{
    // Text that does not parse as a number is refused together with rates outside the range. Both
    // ends are allowed: 0 and 100 pass, 100.01 does not.
    const auto indirim = Bicim::ondalikCoz(is.c.veri["indirim"].toVariant());
    if (!indirim || indirim->negatif() || *indirim > 100)
        throw gecersiz(u"İndirim oranı 0 ile 100 arasında olmalı."_s);
    const QString id = is.c.veri["id"].toString();
    const QString ad = gerekli(is.c, "ad", 60, u"Grup adı"_s);
    // The group's own row is left out, so saving it under its old name passes. A new group has no
    // id, and "id <> NULL" is never true in SQL; the empty string in its place keeps the check
    // working for new groups.
    if (is.vt.tek("SELECT 1 FROM mgz_gruplar WHERE ad = ? AND id <> ?", {ad, id.isNull() ? u""_s : id}))
        throw ServisHatasi(409, u"GRUP_VAR"_s, u"Bu adda bir grup zaten var."_s);
    const Alanlar alanlar{{u"ad"_s, ad},
                          {u"aciklama"_s, metin(is.c, "aciklama", 200)},
                          {u"indirim"_s, indirim->m(2)},
                          {u"cari_odeme"_s, int(json::bayrak(is.c.veri["cari_odeme"]))}};
    kaydet(is.vt, "mgz_gruplar", id, alanlar);
    return gruplar(is);
}

static Cevap grupSil(const Is &is)
{
    sil(is.vt, "mgz_gruplar", is.c.parca);
    // No foreign key ties members to groups, so they are detached by hand. Without this they would
    // keep the id of a group that is gone. The members themselves stay, without a group.
    is.vt.yaz("UPDATE mgz_uyeler SET grup_id = NULL WHERE grup_id = ?", {is.c.parca});
    return gruplar(is);
}

// ---------------------------------------------------------------- members
static const QByteArray uyelerVeCariler = "mgz_uyeler u LEFT JOIN mgz_gruplar g ON g.id = u.grup_id"
                                          " LEFT JOIN cariler c ON c.id = u.cari_id AND c.silindi = 0";

// Lists members with their group and account. Both are optional, hence the left joins; a deleted
// account is treated like no account.
static Cevap uyeler(const Is &is)
{
    // NULL means that the member has no account, while an account without movements gives 0.00,
    // because the sum over no rows is turned into 0. Dividing by 100.0 and not by 100 keeps the
    // fraction of a whole number of kuruş: 12345 becomes 123.45, not 123.
    static const QByteArray bakiye = "iif(c.id IS NULL,NULL,printf('%.2f',(SELECT COALESCE(SUM(" +
                                     Sorgu::kurus("h.borc") + " - " + Sorgu::kurus("h.alacak") +
                                     "),0) FROM cari_hareketleri h WHERE h.cari_id = c.id AND h.silindi = 0)/100.0))";
    // The request only picks one of these fixed conditions; its own text does not enter the
    // statement. An unknown or missing value finds nothing here and adds no condition, so all
    // members are listed. Applicants are kept out of "pasif", although they are inactive too.
    static const QHash<QString, QByteArray> suzgecler{{u"onay"_s, " AND u.onay_bekliyor"},
                                                      {u"aktif"_s, " AND u.aktif"},
                                                      {u"pasif"_s, " AND NOT u.aktif AND NOT u.onay_bekliyor"}};
    const QUrlQuery &sorgu = is.c.istek.sorgu;
    // Those who wait for approval come first, then the rest by company name, or by first and last
    // name where that is empty. The empty string added to the search text turns a missing q, which
    // is a null string, into an empty one.
    const QByteArray liste = listeMetni(
        is.vt,
        "SELECT " +
            nesneSql("u.id, u.unvan, u.ad, u.soyad, u.eposta, u.telefon, u.aktif, u.onay_bekliyor, g.ad AS grup, "
                     "c.kod AS cari_kod, " +
                     bakiye + " AS bakiye") +
            " FROM " + uyelerVeCariler + " WHERE eslesir(?, u.unvan, u.ad, u.soyad, u.eposta, u.telefon)" +
            suzgecler.value(sorgu.queryItemValue(u"durum"_s)) +
            " ORDER BY u.onay_bekliyor DESC, COALESCE(NULLIF(u.unvan, ''), u.ad || ' ' || u.soyad) COLLATE TURKCE",
        {sorgu.queryItemValue(u"q"_s, QUrl::FullyDecoded) + u""_s});
    // Counted apart from the list, so the number stays the same whatever is searched or filtered.
    // COUNT gives a row even for an empty table, so the result can be dereferenced.
    const Satir bekleyen = *is.vt.tek("SELECT COUNT(*) FROM mgz_uyeler WHERE onay_bekliyor");
    // The list is JSON text already, so the answer is joined as text instead of being parsed and
    // written again.
    return Cevap(R"({"onay_bekleyen":)" + bekleyen[0].toString().toUtf8() + R"(,"uyeler":)" + liste + '}');
}

// What the account owes, has ordered and can still buy for, as the books have it.
static QJsonObject cariDurumu(VtDosyasi &vt, const Satir &cari)
{
    // The queries add up whole kuruş, which avoids rounding on the way; 12345 becomes 123.45 only
    // here.
    const auto tl = [](const QVariant &kurus) { return Ondalik::basamakli(kurus.toLongLong(), 2); };
    const Satir toplam =
        *vt.tek("SELECT " + Sorgu::toplam(Sorgu::kurus("borc")) + ", " + Sorgu::toplam(Sorgu::kurus("alacak")) +
                    " FROM cari_hareketleri WHERE cari_id = ? AND silindi = 0",
                {cari["id"]});
    // Open orders are those neither cancelled nor invoiced, with a status outside 3 to 5. An order
    // without a status counts as 1 and is included; without COALESCE the comparison would give
    // NULL and drop it.
    const Satir acik = *vt.tek("SELECT " + Sorgu::toplam(Sorgu::kurus("genel_toplam")) +
                                   " FROM belgeler WHERE cari_id = ? AND tur = 'alinan_siparis' AND silindi = 0"
                                   " AND NOT iptal AND NOT faturalandi AND COALESCE(durum_kod, 1) NOT BETWEEN 3 AND 5",
                               {cari["id"]});
    const Ondalik borc = tl(toplam[0]);
    const Ondalik alacak = tl(toplam[1]);
    const Ondalik siparis = tl(acik[0]);
    QJsonObject durum{
        {"borc", borc.m(2)}, {"alacak", alacak.m(2)}, {"bakiye", (borc - alacak).m(2)}, {"acik_siparis", siparis.m(2)}};
    // Without a positive limit the key is left out, so "no limit" is not mistaken for "nothing
    // left". With a limit of 1000, a debit of 700, a credit of 200 and open orders of 150, it is
    // 1000 - 500 - 150 = 350. It goes below zero once the limit is exceeded.
    if (const Ondalik limit = ond(cari["risk_limiti"]); limit.pozitif())
        durum["kullanilabilir"] = (limit - (borc - alacak) - siparis).m(2);
    return durum;
}

static std::optional<Satir> bagliCari(VtDosyasi &vt, const Satir &uye) // none when it has been deleted
{
    const auto cari = vt.satirOku(u"cariler"_s, uye.metin("cari_id"));
    // Deleted accounts keep their row with silindi set, so finding the row is not enough.
    return cari && !cari->bayrak("silindi") ? cari : std::nullopt;
}

static Cevap uye(const Is &is)
{
    const Satir uye = bul(is.vt, "mgz_uyeler", is.c.parca);
    QJsonObject sonuc = nesne(uye);
    // The bare link is taken out because it may still name a deleted account. The account is added
    // below as an object, and only while it exists.
    sonuc.remove("cari_id");
    // Orders are matched by e-mail address, ignoring case, and count only where the order is
    // marked as a member's.
    sonuc["siparis_sayisi"] =
        (*is.vt.tek("SELECT COUNT(*) FROM web_siparisler WHERE uye AND eposta = ? COLLATE NOCASE", {uye["eposta"]}))[0]
            .toInt();
    if (const auto cari = bagliCari(is.vt, uye)) {
        QJsonObject bagli;
        for (const char *alan : {"id", "kod", "unvan", "ad", "soyad", "risk_limiti"})
            bagli[QLatin1String(alan)] = QJsonValue::fromVariant((*cari)[alan]);
        sonuc["cari"] = bagli;
        sonuc["cari_durum"] = cariDurumu(is.vt, *cari);
    }
    return sonuc;
}

// Opens an account from the member's fields and returns its id. uyeYaz must have filled those
// fields before, since nothing is read from the request here.
static QString cariAc(const Is &is, const Alanlar &uye)
{
    // The length decides the kind of number: 11 characters go in as a personal identity number,
    // anything else, also an empty value, as a tax number.
    const QString vergiNo = uye.deger(u"vergi_no").toString();
    Alanlar cari{{u"kod"_s, is.c.defter->numaraVer(u"cari_kod"_s)},
                 {vergiNo.size() == 11 ? u"tc_kimlik_no"_s : u"vergi_no"_s, vergiNo},
                 {u"cep"_s, uye.deger(u"telefon")}};
    for (const char *alan : {"unvan", "ad", "soyad", "vergi_dairesi", "eposta", "adres", "il", "ilce"})
        cari.koy(QLatin1String(alan), uye.deger(QString::fromLatin1(alan)));
    return is.c.defter->ekle(u"cariler"_s, cari);
}

// Whoever has an account already gets no second one: the same request may come once more.
static QVariant cariSec(const Is &is, const Alanlar &uye, const QVariant &simdiki)
{
    const QString secim = is.c.veri["cari"].toString();
    // No choice means no change, so a request that leaves "cari" out keeps the present account.
    if (secim.isEmpty() || (secim == "yeni"_L1 && !simdiki.isNull()))
        return simdiki;
    // Only the link is dropped; the account and its movements stay as they are.
    if (secim == "yok"_L1)
        return {};
    // Any other value is taken as the id of an existing account and looked up before it is linked.
    return secim == "yeni"_L1 ? cariAc(is, uye) : bul(is.vt, "cariler", secim).metin("id");
}

// Sets the limit on the account, not on the member, so it also holds for whatever else uses that
// account. A request without the key leaves the limit alone. Zero is accepted, and cariDurumu then
// reports no amount left to buy for.
static void limitYaz(const Is &is, const QVariant &cariId)
{
    if (cariId.isNull() || !is.c.veri.contains("risk_limiti"_L1))
        return;
    const auto limit = Bicim::ondalikCoz(is.c.veri["risk_limiti"].toVariant());
    if (!limit || limit->negatif())
        throw gecersiz(u"Cari limit geçersiz."_s);
    is.c.defter->guncelle(u"cariler"_s, cariId.toString(), {{u"risk_limiti"_s, limit->m(2)}});
}

// Adds a member when the id is empty and updates one otherwise. The fields are gathered first,
// because cariSec may open an account from them.
static Cevap uyeYaz(const Is &is)
{
    const QString id = is.c.veri["id"].toString();
    Alanlar alanlar;
    // Each field comes with its greatest length. The first entry spells out std::pair so that the
    // type of the plain braces after it is known.
    for (const auto &[alan, enCok] : {std::pair("telefon", 30),
                                      {"soyad", 60},
                                      {"unvan", 150},
                                      {"vergi_dairesi", 60},
                                      {"vergi_no", 11},
                                      {"il", 40},
                                      {"ilce", 40},
                                      {"adres", 300}})
        alanlar.koy(QLatin1String(alan), metin(is.c, alan, enCok));
    const QString eposta = gerekli(is.c, "eposta", 120, u"E-posta"_s);
    alanlar += Alanlar{{u"ad"_s, gerekli(is.c, "ad", 60, u"Ad"_s)}, {u"eposta"_s, eposta}};
    // Addresses that differ only in ASCII case count as the same, and the member's own row is left
    // out.
    if (is.vt.tek("SELECT 1 FROM mgz_uyeler WHERE eposta = ? COLLATE NOCASE AND id <> ?",
                  {eposta, id.isNull() ? u""_s : id}))
        throw ServisHatasi(409, u"EPOSTA_VAR"_s, u"Bu e-posta ile kayıtlı bir üye var."_s);
    // Nobody signs in here, so passwords are not kept.
    if (const QString sifre = is.c.veri["sifre"].toString(); sifre.size() < 8 && (id.isEmpty() || !sifre.isEmpty()))
        throw gecersiz(u"Şifre en az 8 karakter olmalı."_s);
    const QString grup = is.c.veri["grup_id"].toString();
    // An empty choice writes NULL and so takes the member out of the group.
    alanlar.koy(u"grup_id"_s, grup.isEmpty() ? QVariant() : bul(is.vt, "mgz_gruplar", grup)["id"]);

    const bool aktif = json::bayrak(is.c.veri["aktif"]);
    alanlar.koy(u"aktif"_s, int(aktif));
    const Satir eski = id.isEmpty() ? Satir() : bul(is.vt, "mgz_uyeler", id);
    // Activating a member also settles the application. Saving one as inactive leaves the flag
    // alone, so an applicant can be edited and still wait for approval.
    if (aktif)
        alanlar.koy(u"onay_bekliyor"_s, 0);
    const auto bagli = bagliCari(is.vt, eski);
    // A deleted account is passed on as none. "yeni" then opens a new one, and a save without a
    // choice clears the dead link.
    const QVariant cariId = cariSec(is, alanlar, bagli ? (*bagli)["id"] : QVariant());
    // Comes after cariSec, so that an account opened just now gets its limit in the same request.
    limitYaz(is, cariId);
    alanlar.koy(u"cari_id"_s, cariId);
    if (!id.isEmpty()) {
        guncelle(is.vt, "mgz_uyeler", id, alanlar);
    } else {
        // Set only on adding, so later edits do not move the date of joining.
        alanlar.koy(u"olusturma"_s, simdi());
        ekle(is.vt, "mgz_uyeler", alanlar);
    }
    return QJsonObject();
}

// ---------------------------------------------------------------- reported transfers
static Cevap bildirimler(const Is &is)
{
    const QString durum = is.c.istek.sorgu.queryItemValue(u"durum"_s);
    // An empty status is in ('', b.durum) for each row and lists everything; "red" matches only
    // rows with that status. A null would match nothing, hence the empty string added to the
    // parameter. Reports need their member, but not an account, to be listed.
    const QJsonArray liste =
        dizi(is.vt,
             "b.id, b.tutar, b.tarih, b.banka, b.aciklama, b.durum, b.yanit, u.unvan, u.ad, u.soyad, "
             "c.kod AS cari_kod",
             "mgz_bildirimler b JOIN mgz_uyeler u ON u.id = b.uye_id"
             " LEFT JOIN cariler c ON c.id = u.cari_id AND c.silindi = 0"
             " WHERE ?1 IN ('', b.durum) ORDER BY b.rowid DESC",
             {durum + u""_s});
    const Satir bekleyen = *is.vt.tek("SELECT COUNT(*) FROM mgz_bildirimler WHERE durum = 'bekliyor'");
    return QJsonObject{{"bildirimler", liste}, {"bekleyen", bekleyen[0].toInt()}};
}

// Closes a waiting report as processed or refused. Only the status and the reply are written; no
// movement is booked to the account here.
static Cevap bildirimIsle(const Is &is)
{
    const QString durum = is.c.veri["durum"].toString();
    if (durum != "islendi"_L1 && durum != "red"_L1)
        throw gecersiz(u"Bildirimin durumu geçersiz."_s);
    // A closed report cannot be changed again. If two people have it open, the second is told what
    // the first one decided.
    if (const QString eski = bul(is.vt, "mgz_bildirimler", is.c.parca).metin("durum"); eski != "bekliyor"_L1)
        throw ServisHatasi(409, u"BILDIRIM_KAPALI"_s,
                           eski == "red"_L1 ? u"Bu bildirim bu arada reddedilmiş."_s
                                            : u"Bu bildirim bu arada işlenmiş."_s);
    guncelle(is.vt, "mgz_bildirimler", is.c.parca, {{u"durum"_s, durum}, {u"yanit"_s, metin(is.c, "yanit", 300)}});
    // The listing reads the query of this same request, so a "durum" in its address filters the
    // returned list.
    return bildirimler(is);
}

// ---------------------------------------------------------------- what is done on the pages of the shop
static Cevap bayiBasvurusu(const Is &is)
{
    // Both flags are given because the table's defaults, active and not waiting, are the opposite
    // of what an application needs. It waits until uyeYaz saves it as active.
    Alanlar alanlar{{u"aktif"_s, 0}, {u"onay_bekliyor"_s, 1}, {u"olusturma"_s, simdi()}};
    for (const char *alan :
         {"ad", "soyad", "eposta", "telefon", "unvan", "vergi_dairesi", "vergi_no", "il", "ilce", "adres"})
        alanlar.koy(QLatin1String(alan), metin(is.c, alan, 300));
    return QJsonObject{{"id", ekle(is.vt, "mgz_uyeler", alanlar)}};
}

static Cevap odemeBildir(const Is &is)
{
    const auto uye = is.vt.tek("SELECT id FROM mgz_uyeler WHERE eposta = ?", {is.c.veri["eposta"].toString()});
    if (!uye)
        throw ServisHatasi(404, u"UYE_YOK"_s, u"Üye bulunamadı."_s);
    const QString tarih = metin(is.c, "tarih", 10);
    // The status is not given, so the column's default, "bekliyor", puts the report among the
    // waiting ones. A missing date becomes today.
    return QJsonObject{{"id", ekle(is.vt, "mgz_bildirimler",
                                   {{u"uye_id"_s, (*uye)[0]},
                                    {u"tutar"_s, ond(is.c.veri["tutar"].toVariant()).m(2)},
                                    {u"tarih"_s, tarih.isEmpty() ? Bicim::sunucuTarih(QDate::currentDate()) : tarih},
                                    {u"banka"_s, metin(is.c, "banka", 60)},
                                    {u"aciklama"_s, metin(is.c, "aciklama", 300)}})}};
}

// ---------------------------------------------------------------- a shop that has been open for a while
static QString ornekUye(VtDosyasi &vt, Alanlar alanlar, const QVariant &grup, int gun)
{
    // The extra seconds spread the times of day: 40 days also go back by 29240 seconds, about 8
    // hours and 7 minutes.
    const QDateTime uyelik = QDateTime::currentDateTime().addDays(-gun).addSecs(-gun * 731);
    // The last sign-in lies three quarters of the way to today: for 63 days it is 47 days after
    // joining. When the days divide by 4, as with 40, the member has never signed in.
    alanlar += Alanlar{{u"grup_id"_s, grup},
                       {u"olusturma"_s, Bicim::isoAn(uyelik)},
                       {u"son_giris"_s, gun % 4 ? QVariant(Bicim::isoAn(uyelik.addDays(gun * 3 / 4))) : QVariant()}};
    return ekle(vt, "mgz_uyeler", alanlar);
}

// Fills the tables from accounts that have sales invoices, so that the sample members come with
// real balances. Groups go in first, because members need their ids.
static void ornekler(VtDosyasi &vt)
{
    const auto grup = [&vt](const QString &ad, const QString &aciklama, int indirim, int cariOdeme) {
        return ekle(vt, "mgz_gruplar",
                    {{u"ad"_s, ad},
                     {u"aciklama"_s, aciklama},
                     {u"indirim"_s, Ondalik(indirim).m(2)},
                     {u"cari_odeme"_s, cariOdeme}});
    };
    const QVariantList grupIdleri{grup(u"Bayi"_s, u"Sözleşmeli bayiler"_s, 10, 1),
                                  grup(u"Toptancı"_s, u"Koli ile alanlar"_s, 15, 1),
                                  grup(u"Kurumsal"_s, u"Otel ve lokantalar"_s, 5, 0)};

    const Satirlar musteriler =
        vt.oku("SELECT * FROM cariler WHERE silindi = 0 AND aktif = 1 AND unvan <> '' AND eposta <> '' AND id IN"
               " (SELECT cari_id FROM belgeler WHERE tur = 'satis_faturasi' AND silindi = 0 LIMIT 500)"
               " ORDER BY kod LIMIT 12");
    QStringList bayiler;
    int sira = 0;
    for (const Satir &m : musteriler) {
        // Of up to 12 customers, numbers 10 and 11 become applicants without group or account, and
        // number 7 an inactive member.
        const bool basvuru = sira >= 10;
        Alanlar uye{{u"telefon"_s, m["cep"]},
                    {u"cari_id"_s, basvuru ? QVariant() : m["id"]},
                    {u"aktif"_s, int(!basvuru && sira != 7)},
                    {u"onay_bekliyor"_s, int(basvuru)}};
        for (const char *alan : {"ad", "soyad", "eposta", "unvan", "vergi_dairesi", "vergi_no", "il", "ilce", "adres"})
            uye.koy(QLatin1String(alan), m[alan]);
        // The ids are kept in order for the reports below. Groups take turns, and the days since
        // joining grow from 40 for the first customer to 247 for the tenth.
        bayiler << ornekUye(vt, uye, basvuru ? QVariant() : grupIdleri[sira % 3], basvuru ? 1 : 40 + sira * 23);
        ++sira;
    }
    // These have no account and no group, and are active by the table's default. The count goes on
    // from the customers: after 12 of them, the first joined 9 * 13 = 117 days ago.
    for (const auto &[ad, soyad, eposta, telefon] :
         {std::tuple(u"Onur"_s, u"Ilgaz"_s, u"onur@ornek.test"_s, u"0530 000 21 14"_s),
          {u"Selin"_s, u"Kara"_s, u"selinkara@ornek.test"_s, u"0530 000 21 15"_s},
          {u"Ebru"_s, u"Deniz"_s, u"ebru@ornek.test"_s, u""_s},
          {u"Işıl"_s, u"Tan"_s, u"isil@ornek.test"_s, u"0530 000 21 17"_s}})
        ornekUye(vt, {{u"ad"_s, ad}, {u"soyad"_s, soyad}, {u"eposta"_s, eposta}, {u"telefon"_s, telefon}}, {},
                 9 * ++sira);

    const QDate bugun = QDate::currentDate();
    // The first number is a position in bayiler, and a report is skipped when there are too few
    // customers. Amounts are in kuruş: 875'000 is 8750.00.
    for (const auto &[uye, tutar, gun, banka, aciklama, durum, yanit] :
         {std::tuple(0, 875'000, 21, u"Mavi Yelken Bankası"_s, u"Fatura ödemesi"_s, u"islendi"_s, u""_s),
          {3, 412'050, 12, u"Yeni Liman Bankası"_s, u""_s, u"red"_s,
           u"Hesabımıza ulaşmadı, dekontu iletir misiniz?"_s},
          {1, 1'250'000, 2, u"Mavi Yelken Bankası"_s, u"Açık faturalara mahsuben"_s, u"bekliyor"_s, u""_s},
          {4, 96'490, 0, u"Mavi Yelken Bankası"_s, u""_s, u"bekliyor"_s, u""_s}})
        if (uye < bayiler.size())
            ekle(vt, "mgz_bildirimler",
                 {{u"uye_id"_s, bayiler[uye]},
                  {u"tutar"_s, Ondalik::basamakli(tutar, 2).m(2)},
                  {u"tarih"_s, Bicim::sunucuTarih(bugun.addDays(-gun))},
                  {u"banka"_s, banka},
                  {u"aciklama"_s, aciklama},
                  {u"durum"_s, durum},
                  {u"yanit"_s, yanit}});
}

// Can run again on an existing database, since it creates only what is not there. The table
// belgeler must exist before it is called.
void magaza::uyeTablolari(VtDosyasi &vt)
{
    vt.komut(R"(
CREATE TABLE IF NOT EXISTS mgz_gruplar (id TEXT PRIMARY KEY, ad TEXT, aciklama TEXT, indirim TEXT, cari_odeme INTEGER);
CREATE TABLE IF NOT EXISTS mgz_uyeler (id TEXT PRIMARY KEY, ad TEXT DEFAULT '', soyad TEXT DEFAULT '',
    eposta TEXT DEFAULT '', telefon TEXT DEFAULT '', unvan TEXT DEFAULT '', vergi_dairesi TEXT DEFAULT '',
    vergi_no TEXT DEFAULT '', il TEXT DEFAULT '', ilce TEXT DEFAULT '', adres TEXT DEFAULT '', grup_id TEXT,
    cari_id TEXT, aktif INTEGER DEFAULT 1, onay_bekliyor INTEGER DEFAULT 0, olusturma TEXT, son_giris TEXT);
CREATE INDEX IF NOT EXISTS mgz_grup_uyeleri ON mgz_uyeler (grup_id);
CREATE TABLE IF NOT EXISTS mgz_bildirimler (id TEXT PRIMARY KEY, uye_id TEXT, tutar TEXT, tarih TEXT, banka TEXT,
    aciklama TEXT, durum TEXT DEFAULT 'bekliyor', yanit TEXT DEFAULT '');
)");
    // Samples go only into a shop without groups and members whose books already hold a sales
    // invoice; a new company starts empty.
    if (!vt.tek("SELECT 1 FROM mgz_gruplar UNION ALL SELECT 1 FROM mgz_uyeler LIMIT 1") &&
        vt.tek("SELECT 1 FROM belgeler WHERE tur = 'satis_faturasi' LIMIT 1"))
        vt.yazimda([&vt] { ornekler(vt); });
}

QList<Uc> magaza::uyeUclari()
{
    using enum Gerek;
    // What stands in place of the * reaches the handler as is.c.parca. The magaza/ routes take
    // what customers send from the shop's pages, the eticaret/ ones serve those who run it.
    return {
        {"GET", u"eticaret/grup"_s, Uc::sirkete, uc<siparis, gruplar>},
        {"POST", u"eticaret/grup"_s, Uc::sirkete, uc<siparis, grupYaz>},
        {"DELETE", u"eticaret/grup/*"_s, Uc::sirkete, uc<siparis, grupSil>},
        {"GET", u"eticaret/uye"_s, Uc::sirkete, uc<siparis, uyeler>},
        {"POST", u"eticaret/uye"_s, Uc::sirkete, uc<siparis, uyeYaz>},
        {"GET", u"eticaret/uye/*"_s, Uc::sirkete, uc<siparis, uye>},
        {"GET", u"eticaret/odeme-bildirimi"_s, Uc::sirkete, uc<siparis, bildirimler>},
        {"POST", u"eticaret/odeme-bildirimi/*"_s, Uc::sirkete, uc<siparis, bildirimIsle>},
        {"POST", u"magaza/bayi-basvurusu"_s, Uc::sirkete, uc<siparis, bayiBasvurusu>},
        {"POST", u"magaza/odeme-bildirimi"_s, Uc::sirkete, uc<siparis, odemeBildir>},
    };
}
