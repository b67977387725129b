#include "oturum_bilgisi.h"

template <class T> static QList<T> nesneler(const QJsonValue &liste)
{
    QList<T> sonuc;
    for (const QJsonValue &oge : liste.toArray())
        sonuc << T{oge.toObject()};
    return sonuc;
}

QList<MenuOgesi> MenuGrubu::ogeler() const { return nesneler<MenuOgesi>(ham["ogeler"]); }

// ---------------------------------------------------------------- what must be there
static bool metinler(const QJsonObject &nesne, std::initializer_list<const char *> adlar)
{
    return std::all_of(adlar.begin(), adlar.end(), [&](auto ad) { return nesne[QLatin1String(ad)].isString(); });
}

static bool nesneListesi(const QJsonValue &liste, std::initializer_list<const char *> adlar)
{
    if (liste.isUndefined() || liste.isNull())
        return true;
    const QJsonArray ogeler = liste.toArray();
    return liste.isArray() && std::all_of(ogeler.begin(), ogeler.end(), [&](const QJsonValue &oge) {
               return oge.isObject() && metinler(oge.toObject(), adlar);
           });
}

QString OturumBilgisi::kusur() const
{
    const QJsonArray gruplar = ham["menu"].toArray();
    const QJsonArray yetkiListesi = ham["yetkiler"].toArray();
    const std::pair<bool, const char *> sinamalar[] = {
        {metinler(ham["kullanici"].toObject(), {"id", "ad_soyad", "eposta"}), "kullanici"},
        {metinler(ham["musteri"].toObject(), {"musteri_no", "unvan"}), "musteri"},
        {nesneListesi(ham["sirketler"], {"id", "ad"}), "sirketler"},
        {std::all_of(yetkiListesi.begin(), yetkiListesi.end(), [](const QJsonValue &y) { return y.isString(); }),
         "yetkiler"},
        {nesneListesi(ham["menu"], {"grup"}) &&
             std::all_of(gruplar.begin(), gruplar.end(),
                         [](const QJsonValue &g) { return nesneListesi(g["ogeler"], {"ad", "rota"}); }),
         "menu"},
        {nesneListesi(ham["hizli_islemler"], {"ad", "rota"}), "hizli_islemler"},
        {nesneListesi(ham["ozel_ekranlar"], {}), "ozel_ekranlar"},
        {nesneListesi(ham["duyurular"], {}), "duyurular"},
    };
    for (const auto &[dogru, ad] : sinamalar)
        if (!dogru)
            return QLatin1String(ad);
    return {};
}

// ---------------------------------------------------------------- getters
QString OturumBilgisi::kullaniciId() const { return ham["kullanici"]["id"].toString(); }

QString OturumBilgisi::adSoyad() const { return ham["kullanici"]["ad_soyad"].toString(); }

QString OturumBilgisi::eposta() const { return ham["kullanici"]["eposta"].toString(); }

bool OturumBilgisi::anaKullanici() const { return ham["kullanici"]["ana_kullanici"].toBool(); }

QString OturumBilgisi::musteriNo() const { return ham["musteri"]["musteri_no"].toString(); }

QString OturumBilgisi::musteriUnvan() const { return ham["musteri"]["unvan"].toString(); }

QList<SirketOzet> OturumBilgisi::sirketler() const { return nesneler<SirketOzet>(ham["sirketler"]); }

QString OturumBilgisi::sunucuSeciliSirket() const { return ham["secili_sirket_id"].toString(); }

QStringList OturumBilgisi::yetkiler() const { return ham["yetkiler"].toVariant().toStringList(); }

bool OturumBilgisi::saltOkunur() const { return ham["salt_okunur"].toBool(); }

QList<MenuGrubu> OturumBilgisi::menu() const
{
    QList<MenuGrubu> gruplar = nesneler<MenuGrubu>(ham["menu"]);
    gruplar.removeIf([](const MenuGrubu &g) { return g.ham["ogeler"].toArray().isEmpty(); });
    return gruplar;
}

QList<HizliIslem> OturumBilgisi::hizliIslemler() const { return nesneler<HizliIslem>(ham["hizli_islemler"]); }

QList<QJsonObject> OturumBilgisi::ozelEkranlar() const { return nesneler<QJsonObject>(ham["ozel_ekranlar"]); }

QList<Duyuru> OturumBilgisi::duyurular() const
{
    QList<Duyuru> sonuc;
    for (const QJsonValue &d : ham["duyurular"].toArray())
        sonuc << Duyuru{d["baslik"].toVariant().toString(), d["icerik"].toVariant().toString()};
    return sonuc;
}

QMap<QString, QString> OturumBilgisi::yardimVideolari() const
{
    QMap<QString, QString> sonuc;
    const QJsonObject videolar = ham["yardim_videolari"].toObject();
    for (auto v = videolar.begin(); v != videolar.end(); ++v)
        sonuc.insert(v.key(), v.value().toVariant().toString());
    return sonuc;
}

QString OturumBilgisi::basHarfler() const
{
    const QStringList sozler = adSoyad().simplified().split(u' ', Qt::SkipEmptyParts);
    if (sozler.isEmpty())
        return {};
    const auto ilk = [](const QString &soz) { return soz.left(soz.front().isHighSurrogate() ? 2 : 1); };
    const QString harfler = ilk(sozler.first()) + (sozler.size() > 1 ? ilk(sozler.last()) : QString());
    return harfler.toUpper();
}

bool OturumBilgisi::garsonCihazi() const
{
    static const QStringList garsonYetkileri{"restoran.goruntule", "restoran.siparis", "restoran.mutfak"};
    const QStringList hepsi = yetkiler();
    return !anaKullanici() && !hepsi.isEmpty() &&
           std::all_of(hepsi.begin(), hepsi.end(), [](const QString &y) { return garsonYetkileri.contains(y); });
}

bool OturumBilgisi::yetkiVar(const QString &yetki) const
{
    return anaKullanici() || yetki == u'*' || yetkiler().contains(yetki);
}
