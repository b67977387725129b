/*
 * Keeps the user accounts in a table, checks their passwords and describes a user's session as
 * JSON. The constructor adds the sample accounts that are missing, so the table has to exist
 * before it runs. Rights and companies are lists, stored as JSON text in one column each and
 * unpacked on reading. A right is a module, a dot and an action; oturumBilgisi takes the module
 * part to choose the menu groups and the quick actions.
 */
#include "kullanicilar.h"

#include "menu.h"
#include "temel/bicim.h"

#include <QPasswordDigestor>
#include <QRandomGenerator>

using namespace Qt::StringLiterals;
using namespace servis;

const QList<DenemeKullanicisi> &servis::denemeKullanicilari()
{
    // The ids are fixed so that the constructor finds these accounts again at the next start. A
    // changed id would add a second account beside the old one.
    static const QList<DenemeKullanicisi> hepsi{
        {{.id = u"0192a000-0000-7000-8000-000000000001"_s,
          .adSoyad = u"Selin Akar"_s,
          .eposta = u"selin@zelmora.test"_s,
          .ana = true},
         u"main user, works on both companies"_s},
        {{.id = u"0192a000-0000-7000-8000-000000000002"_s,
          .adSoyad = u"Murat Tezcan"_s,
          .eposta = u"murat@zelmora.test"_s,
          .yetkiler = {u"genel_bakis.goruntule"_s, u"cari.goruntule"_s, u"cari.olustur"_s, u"cari.tahsilat.olustur"_s,
                       u"fatura.satis.olustur"_s, u"cek_senet.olustur"_s, u"taksit.olustur"_s}},
         u"bookkeeper with some rights, chooses the company"_s,
         true},
        {{.id = u"0192a000-0000-7000-8000-000000000003"_s,
          .adSoyad = u"Deniz Yalın"_s,
          .eposta = u"garson@zelmora.test"_s,
          .yetkiler = {u"restoran.goruntule"_s, u"restoran.siparis"_s}},
         u"waiter, whose PIN is 1234"_s},
        {{.id = u"0192a000-0000-7000-8000-000000000004"_s,
          .adSoyad = u"Ece Sungur"_s,
          .eposta = u"izleyen@zelmora.test"_s,
          .saltOkunur = true,
          .yetkiler = {u"genel_bakis.goruntule"_s, u"cari.goruntule"_s, u"efatura.gelen.goruntule"_s}},
         u"may only look"_s},
        {{.id = u"0192a000-0000-7000-8000-000000000005"_s,
          .adSoyad = u"Hasan Usta"_s,
          .eposta = u"mutfak@zelmora.test"_s,
          .yetkiler = {u"restoran.mutfak"_s}},
         u"cook"_s},
    };
    return hepsi;
}

// ---------------------------------------------------------------- the records
static QString sifreOzeti(const QString &sifre, const QByteArray &tuz)
{
    // Neither the number of rounds nor the key length is stored with the digest. If one of them
    // changes, the digests already in the table stop matching their passwords.
    constexpr int tur = 20000;
    const QByteArray anahtar =
        QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, sifre.toUtf8(), tuz, tur, 32);
    // The salt goes in front so that girebilir can take it back out. With 16 bytes of salt and 32
    // of key this makes 32 + 1 + 64 = 97 characters.
    return QString::fromLatin1(tuz.toHex() + ':' + anahtar.toHex());
}

static QString json(const QStringList &liste)
{
    return QString::fromUtf8(QJsonDocument(QJsonArray::fromStringList(liste)).toJson(QJsonDocument::Compact));
}
static QStringList liste(const QString &json)
{
    // The reverse of json(). Text that is empty or no JSON array gives an empty list, not an
    // error.
    return QJsonDocument::fromJson(json.toUtf8()).toVariant().toStringList();
}

static Kullanici kullaniciOku(const Satir &s)
{
    // The digest in sifre is left out on purpose of the record, so a Kullanici can be passed
    // around without it; girebilir reads it by itself. Designated initialisers must keep the order
    // in which the struct declares its members.
    return {.id = s.metin("id"),
            .adSoyad = s.metin("ad_soyad"),
            .eposta = s.metin("eposta"),
            .telefon = s.metin("telefon"),
            .sonGiris = s.metin("son_giris"),
            .ana = s.bayrak("ana"),
            .saltOkunur = s.bayrak("salt_okunur"),
            .aktif = s.bayrak("aktif"),
            .yetkiler = liste(s.metin("yetkiler")),
            .sirketler = liste(s.metin("sirketler"))};
}

Kullanicilar::Kullanicilar(VtDosyasi &vt, const QStringList &sirketler) : vt(vt)
{
    for (const DenemeKullanicisi &d : denemeKullanicilari()) {
        Kullanici k = d.kullanici;
        // The ids of the companies are known only at run time, so the static list carries a mark
        // and the copy gets them here.
        if (d.herSirket)
            k.sirketler = sirketler;
        // Only missing accounts are written. Writing them at each start would undo what has been
        // changed since, such as rights or the phone number.
        if (!bul(k.id))
            yaz(k);
    }
}

QList<Kullanici> Kullanicilar::hepsi() const
{
    QList<Kullanici> sonuc;
    for (const Satir &s : vt.oku("SELECT * FROM servis_kullanicilari ORDER BY id"))
        sonuc << kullaniciOku(s);
    return sonuc;
}

std::optional<Kullanici> Kullanicilar::bul(const QString &id) const
{
    const auto satir = vt.tek("SELECT * FROM servis_kullanicilari WHERE id = ?", {id});
    return satir ? std::optional(kullaniciOku(*satir)) : std::nullopt;
}

std::optional<Kullanici> Kullanicilar::epostadan(const QString &eposta) const
{
    // Compared here and not in SQL, because SQLite by itself folds the case of ASCII letters only.
    // hepsi() sorts by id, so the lowest id wins if two addresses differ only in case.
    for (const Kullanici &k : hepsi())
        if (!k.eposta.compare(eposta, Qt::CaseInsensitive))
            return k;
    return {};
}

QString Kullanicilar::ad(const QString &id) const
{
    const auto kim = bul(id);
    return kim ? kim->adSoyad : u"—"_s;
}

void Kullanicilar::yaz(const Kullanici &k, const QString &sifre)
{
    // Numbered marks let the update reuse the values of the insert. For a known id, eposta, ana
    // and salt_okunur stay as they are in the table, whatever k holds, and so does son_giris.
    vt.yaz("INSERT INTO servis_kullanicilari (id, ad_soyad, eposta, telefon, ana, salt_okunur, aktif, yetkiler,"
           " sirketler) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9) ON CONFLICT (id) DO UPDATE SET ad_soyad = ?2,"
           " telefon = ?4, aktif = ?7, yetkiler = ?8, sirketler = ?9",
           {k.id, k.adSoyad, k.eposta, k.telefon, k.ana, k.saltOkunur, k.aktif, json(k.yetkiler), json(k.sirketler)});
    // No password given means that the stored one stays. A new account is then left without a
    // digest, and girebilir compares with parola.
    if (sifre.isEmpty())
        return;
    // The bytes hold nothing useful until the next line fills them. Each password gets a salt of
    // its own, so two users with the same password have different digests.
    QByteArray tuz(16, Qt::Uninitialized);
    QRandomGenerator::system()->generate(tuz.begin(), tuz.end());
    vt.yaz("UPDATE servis_kullanicilari SET sifre = ? WHERE id = ?", {sifreOzeti(sifre, tuz), k.id});
}

bool Kullanicilar::girebilir(const Kullanici &k, const QString &sifre)
{
    // The row is dereferenced unasked, so k must be a user who is in the table, as bul or
    // epostadan return them.
    const QString ozet = (*vt.tek("SELECT sifre FROM servis_kullanicilari WHERE id = ?", {k.id})).metin("sifre");
    // A digest cannot be turned back, so the given password is hashed again with the stored salt,
    // the part before the colon, and the two texts are compared.
    const bool dogru = ozet.isEmpty()
                           ? sifre == parola
                           : ozet == sifreOzeti(sifre, QByteArray::fromHex(ozet.section(u':', 0, 0).toLatin1()));
    // The result speaks of the password alone. A user who is not aktif still gets true for the
    // right one, only without a new son_giris, so the caller has to look at aktif itself.
    if (dogru && k.aktif)
        vt.yaz("UPDATE servis_kullanicilari SET son_giris = ? WHERE id = ?",
               {Bicim::isoAn(QDateTime::currentDateTime()), k.id});
    return dogru;
}

// ---------------------------------------------------------------- rights
const QStringList &servis::yetkiKatalogu()
{
    // Built once, at the first call. Each line of the table is a module followed by its actions,
    // parted by single blanks: "cari sil tahsilat.olustur" gives cari.sil and
    // cari.tahsilat.olustur. The order of the lines is the order of the result.
    static const QStringList hepsi = [] {
        static constexpr char moduller[] = R"(
ayarlar duzenle
banka duzenle hareket.olustur olustur
cari duzenle olustur sil tahsilat.olustur tediye.olustur
cek_senet bordro.olustur olustur
depo duzenle olustur sil transfer
doviz duzenle
efatura gelen.goruntule gelen.yanitla gonder iptal
eirsaliye olustur
emustahsil olustur sil
eticaret ayarlar goruntule icerik siparis urun
fatura alis.duzenle alis.goruntule alis.olustur alis.sil fis.olustur masraf.goruntule masraf.olustur satis.duzenle satis.goruntule satis.olustur satis.sil
genel_bakis goruntule
gorev duzenle not olustur sil
hizli_satis olustur
hizmet duzenle olustur
irsaliye duzenle goruntule olustur sil
kasa duzenle olustur
kesimhane islem sil tanim
kullanicilar yonet
masraf duzenle olustur sil
ozel_ekran duzenle sil
pazaryeri ayarlar siparis urun
personel duzenle hareket izin olustur sil
restoran ayarlar goruntule hesap iptal mutfak rapor siparis
servis duzenle goruntule olustur sil
siparis duzenle goruntule olustur sil
stok duzenle hareket.olustur maliyet.goruntule olustur sil
taksit abonelik olustur sil
tanimlar duzenle
teklif duzenle goruntule olustur sil
yazar_kasa ayarlar satis
)";
        QStringList yetkiler;
        // The raw string begins and ends with a line break; skipping empty parts keeps these from
        // becoming modules without a name.
        for (const QString &satir : QString::fromUtf8(moduller).split(u'\n', Qt::SkipEmptyParts)) {
            const QStringList parcalar = satir.split(u' ');
            for (const QString &islem : parcalar.mid(1))
                yetkiler << parcalar[0] + u'.' + islem;
        }
        return yetkiler;
    }();
    return hepsi;
}

// The groups of the menu in which somebody may do something; empty for all of them.
static QStringList menuGruplari(const Kullanici &k)
{
    if (k.ana || k.saltOkunur)
        return {};
    // Only modules whose menu group has another name stand here, or those that open more than one.
    // A module that is not listed counts as its own group, so a new one needs an entry only if its
    // name differs.
    static const QHash<QString, QStringList> baskaAdli{
        {u"genel_bakis"_s, {u"genel_bakis"_s, u"raporlar"_s}},
        {u"depo"_s, {u"stok"_s}},
        {u"hizmet"_s, {u"stok"_s}},
        {u"teklif"_s, {u"siparis"_s}},
        {u"efatura"_s, {u"e_donusum"_s}},
        {u"eirsaliye"_s, {u"e_donusum"_s}},
        {u"emustahsil"_s, {u"e_donusum"_s}},
        {u"yazar_kasa"_s, {u"hizli_satis"_s}},
        {u"ozel_ekran"_s, {u"takvim"_s}},
        {u"kullanicilar"_s, {u"ayarlar"_s}},
        {u"tanimlar"_s, {u"ayarlar"_s}},
    };
    QStringList gruplar{u"-"_s}; // who has no right at all gets none of them
    for (const QString &yetki : k.yetkiler) {
        // Only the part before the first dot counts: cari.tahsilat.olustur gives cari. Groups may
        // repeat, as depo.sil and hizmet.olustur both add stok.
        const QString modul = yetki.section(u'.', 0, 0);
        gruplar << baskaAdli.value(modul, {modul});
    }
    return gruplar;
}

static QJsonObject hizliIslem(const QString &ad, const QString &rota, const QString &ikon, const QString &renk)
{
    return {{"ad", ad}, {"rota", rota}, {"ikon", ikon}, {"renk", renk}};
}

QJsonObject servis::oturumBilgisi(const Kullanici &k, const QJsonArray &sirketler, const QJsonArray &ozelEkranlar)
{
    const QStringList gruplar = menuGruplari(k);
    // Somebody who is not the main user and has two or more companies gets null as
    // secili_sirket_id and must choose. Otherwise the first company is taken, so sirketler must
    // not be empty.
    const bool sirketiSecer = !k.ana && sirketler.size() > 1;
    QJsonArray hizli;
    // An empty list stands for no limit, so it has to be tested apart from contains. The actions
    // come all together or not at all: with restoran rights alone the array stays empty.
    if (gruplar.isEmpty() || gruplar.contains(u"cari"_s))
        hizli = {
            hizliIslem(u"Satış Faturası"_s, u"/fatura/satis/yeni"_s, u"fatura"_s, u"#F2711C"_s),
            hizliIslem(u"Tahsilat"_s, u"/cari/tahsilat/yeni"_s, u"kasa"_s, u"#16A34A"_s),
            hizliIslem(u"Tediye"_s, u"/cari/tediye/yeni"_s, u"kasa"_s, u"#DC2626"_s),
            hizliIslem(u"Cari Kart"_s, u"/cari/yeni"_s, u"cari"_s, u"#0EA5E9"_s),
            hizliIslem(u"Stok Kartı"_s, u"/stok/yeni"_s, u"stok"_s, u"#0D9488"_s),
            hizliIslem(u"Hızlı Satış"_s, u"/hizli-satis"_s, u"hizli_satis"_s, u"#EA580C"_s),
        };
    return {
        {"kullanici",
         QJsonObject{{"id", k.id}, {"ad_soyad", k.adSoyad}, {"eposta", k.eposta}, {"ana_kullanici", k.ana}}},
        {"musteri", QJsonObject{{"musteri_no", "100248"}, {"unvan", u"Akar Ticaret"_s}}},
        {"sirketler", sirketler},
        {"secili_sirket_id", sirketiSecer ? QJsonValue() : sirketler.first()["id"]},
        {"yetkiler", QJsonArray::fromStringList(k.yetkiler)},
        {"salt_okunur", k.saltOkunur},
        {"menu", menu(gruplar)},
        {"hizli_islemler", hizli},
        {"ozel_ekranlar", ozelEkranlar},
        {"duyurular",
         QJsonArray{QJsonObject{{"baslik", u"Örnek şirkete hoş geldiniz"_s},
                                {"icerik", u"Buradaki kayıtların hepsi uydurmadır; dilediğiniz gibi deneyin."_s}}}},
        {"yardim_videolari", QJsonObject{{"/cari", "https://zelmora.test/yardim/cari"}}},
    };
}
