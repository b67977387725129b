/*
 * Turns a link of the shop into a kind and a readable name, and lets the user choose one. The link
 * text is the only thing stored; linkTuru derives the kind from it whenever it is needed. In
 * LinkSecici each field writes its own value into link, and turSecildi resets link when the kind
 * changes, so deger always gives the text of the last choice.
 */
#include "link_secici.h"

#include "moduller/tanimlar/tanimlar.h"
#include "ortak/json_listesi.h"

static const QString kategoriYolu = "/kategori/";
static const QString sayfaYolu = "/sayfa/";
// Begins like an ordinary page, so it has to be recognised before sayfaYolu is tried.
static const QString iletisimYolu = "/sayfa/iletisim";

// Kinds that lead to one place each.
static const QList<std::pair<QString, QString>> yerler{
    {"yok", ""}, {"urunler", "/urunler"}, {"blog", "/blog"}, {"iletisim", iletisimYolu}};

static QString linkTuru(const QString &link)
{
    // Whole matches go first: "/sayfa/iletisim" is "iletisim", while another "/sayfa/…" falls
    // through to "sayfa". An empty link is "yok", "/kategori/5" is "kategori", and an address such
    // as "/urunler?x=1" matches nothing and becomes "ozel".
    for (const auto &[tur, yol] : yerler)
        if (link == yol)
            return tur;
    return link.startsWith(kategoriYolu) ? "kategori" : link.startsWith(sayfaYolu) ? "sayfa" : "ozel";
}

// The value of an option is the complete link and not the bare id, so a stored link can be
// compared with it directly.
static Secenekler<QString> kategoriSecenekleri(const Satirlar &kategoriler)
{
    Secenekler<QString> sonuc;
    for (const Satir &k : kategoriler)
        sonuc.append({kategoriYolu + k.metin("id"), k.metin("ad")});
    return sonuc;
}
static Secenekler<QString> sayfaSecenekleri(const QList<QJsonObject> &sayfalar)
{
    Secenekler<QString> sonuc;
    for (const QJsonObject &s : sayfalar)
        sonuc.append({sayfaYolu + alanMetni(s, "slug"), alanMetni(s, "baslik")});
    return sonuc;
}

QString linkAdi(const QString &link, const QList<QJsonObject> &sayfalar, const Satirlar &kategoriler)
{
    const QString tur = linkTuru(link);
    // A category or page that is not in the list, perhaps because it is not loaded or no longer
    // exists, gets the general word: "→ Kategori".
    const auto ad = [&](const Secenekler<QString> &secenekler, const QString &bilinmeyen) {
        const auto secenek = std::ranges::find(secenekler, link, &std::pair<QString, QString>::first);
        return "→ " + (secenek == secenekler.end() ? bilinmeyen : secenek->second);
    };
    if (tur == "yok")
        return "Bağlantı yok";
    if (tur == "kategori")
        return ad(kategoriSecenekleri(kategoriler), "Kategori");
    if (tur == "sayfa")
        return ad(sayfaSecenekleri(sayfalar), "Sayfa");
    // Here the link stands in for an unknown name, so an address of the user's own is shown as it
    // is.
    return ad({{"/urunler", "Tüm ürünler"}, {"/blog", "Blog"}, {iletisimYolu, "İletişim"}}, link);
}

// adres reads tur while it is being made, which works because tur is declared before it in the
// class. Only a link of the kind "ozel" is put into the address field.
LinkSecici::LinkSecici(Kap &kap, const QString &link, const QList<QJsonObject> &sayfalar)
    : link(link)
    , tur(new SecimAlani<>("Tıklayınca nereye gitsin?",
                           {{"yok", "Hiçbir yere"},
                            {"urunler", "Tüm ürünler"},
                            {"kategori", "Bir kategori"},
                            {"sayfa", "Bir sabit sayfa"},
                            {"blog", "Blog"},
                            {"iletisim", "İletişim"},
                            {"ozel", "Başka bir adres"}},
                           {.deger = linkTuru(link)}))
    , kategori(new SecimAlani<>("Kategori", {}, {.deger = link}))
    , sayfa(new SecimAlani<>("Sayfa", sayfaSecenekleri(sayfalar), {.deger = link}))
    , adres(new MetinAlani("Adres", {.deger = tur->deger() == "ozel" ? link : QString(), .ipucu = "https://…"}))
{
    setLayout(new AlanIzgarasi(2, {tur, kategori, sayfa, adres}));
    connect(tur, &AlanCercevesi::degisti, this, [this] { turSecildi(); });
    // this-> is needed here, as link alone would be the constructor's parameter.
    connect(kategori, &AlanCercevesi::degisti, this, [this] { this->link = kategori->deger(); });
    connect(sayfa, &AlanCercevesi::degisti, this, [this] { this->link = sayfa->deger(); });
    connect(adres, &AlanCercevesi::degisti, this, [this] { this->link = adres->deger().trimmed(); });
    // The categories may arrive or change later, so kategori starts without options and gets them
    // from here.
    gruplarSaglayici(kap, "stok").izle(this, [this](const Satirlar &gruplar) {
        kategori->setSecenekler(kategoriSecenekleri(gruplar));
    });
    goster();
}

void LinkSecici::turSecildi()
{
    const auto yer = std::ranges::find(yerler, tur->deger(), &std::pair<QString, QString>::first);
    // A kind with one place takes its path at once, and "ozel" takes up what is still in the
    // address field. For a category or page the link becomes empty: going from "/kategori/5" to
    // "sayfa" leads nowhere until a page is chosen.
    link = yer != yerler.end() ? yer->second : tur->deger() == "ozel" ? adres->deger().trimmed() : QString();
    kategori->setDeger(link); // nothing is chosen there yet
    sayfa->setDeger(link);
    goster();
}

void LinkSecici::goster()
{
    // At most one of the three is visible; kinds with a fixed place need none.
    const QString secilen = tur->deger();
    kategori->setVisible(secilen == "kategori");
    sayfa->setVisible(secilen == "sayfa");
    adres->setVisible(secilen == "ozel");
}
