/*
 * Runs the program's core without a window: a container with a real database file and a token
 * store in memory, talking to a test service. baslat binds these two, sets the address and waits
 * until the session has loaded; the other methods drive it from there. Folder and token belong to
 * the Cihaz and not to the container, so they outlast a restart. farklar compares the device's
 * tables with those of the service.
 */
#include "cihaz.h"

#include "cekirdek/okunacaklar.h"
#include "deneme.h"

using namespace Qt::StringLiterals;

namespace {
class BellekDeposu : public TokenDeposu {
public:
    explicit BellekDeposu(std::shared_ptr<QString> token) : token(std::move(token)) {}
    Gorev<QString> oku() override { co_return *token; }
    Gorev<> yaz(QString yeni) override
    {
        *token = yeni;
        co_return;
    }
    Gorev<> sil() override
    {
        token->clear();
        co_return;
    }

private:
    // Shared with the Cihaz, so a sign-in is still known to the store that the next baslat
    // creates.
    const std::shared_ptr<QString> token;
};
} // namespace

Cihaz::Cihaz(const QString &sunucuAdresi, const QString &klasor)
    : sunucuAdresi(sunucuAdresi)
    , yol(klasor.isEmpty() ? gecici.path() : klasor)
    , token(std::make_shared<QString>())
{
    baslat();
}

void Cihaz::baslat()
{
    icerik = std::make_unique<Kap>();
    // Database and store are bound before anything else is taken from the container.
    veritabaniBagla(kap(), std::make_unique<YerelVeritabani>(yol + "/zelmora.sqlite"_L1));
    tokenDeposuBagla(kap(), std::make_unique<BellekDeposu>(token));
    api().adres = sunucuAdresi;
    motor().saklamaKlasoru = yol + u"/Downloads"_s; // which does not exist yet
    if (!olunca([this] { return durum().asama != OturumAsamasi::yukleniyor; }))
        throw std::runtime_error("the session does not start");
}

void Cihaz::yenidenBaslat()
{
    // The old container must go first, since its database holds the lock and the file cannot be
    // opened twice.
    kapat();
    baslat();
}

bool Cihaz::asamada(OturumAsamasi asama)
{
    return olunca([&] { return durum().asama == asama; });
}

void Cihaz::girisYap(const QString &eposta, const QString &parola)
{
    bekle(oturum().girisYap(eposta, parola));
    // Only an account with several companies stops here; the first one is taken.
    if (durum().asama == OturumAsamasi::sirketSecimi)
        bekle(oturum().sirketSec(durum().bilgi->sirketler().first().id()));
    if (durum().asama != OturumAsamasi::hazir)
        throw std::runtime_error("not ready after the sign-in: " + durum().mesaj.toStdString());
}

QStringList Cihaz::okunanlar()
{
    return bekle(vt().isle([](VtDosyasi &d) {
        // Reads and marks in one piece of work on the database, so exactly the texts returned are
        // marked as read.
        const QStringList metinler = okunacaklar::oku(d);
        okunacaklar::okundu(d, metinler);
        return metinler;
    }));
}

bool Cihaz::esitle() { return bekle(motor().tamTur()); }

// A further request on the same way is overtaken by nothing but what is read in the same moment, so it takes two.
void Cihaz::yanitlariAl(DenemeServisi &servis)
{
    servis.birak();
    for (int i = 0; i < 2; ++i) {
        bekle(api().get(u"ben"_s));
        bekle(api().yokla(u"ben"_s));
    }
}

static QString metin(const Satir &satir)
{
    QStringList alanlar;
    for (qsizetype i = 0; i < satir.hepsi().size(); ++i)
        alanlar << satir.sutunlar()[i] + u'=' + (satir[int(i)].isNull() ? u"null"_s : satir[int(i)].toString());
    return alanlar.join(u' ');
}

QStringList farklar(YerelVeritabani &vt, const DenemeServisi &servis, int sirket)
{
    QStringList sonuc;
    for (const TabloTanimi *t : YerelVeritabani::senkronTablolari()) {
        QStringList anahtar;
        for (const int i : t->anahtar)
            anahtar << t->sutunlar[i].ad;
        // Ordered by the primary key on both sides, so that equal rows meet at the same index.
        const QByteArray sql = u"SELECT * FROM %1 ORDER BY %2"_s.arg(t->ad, anahtar.join(u',')).toUtf8();
        const Satirlar burada = bekle(vt.oku(sql));
        const Satirlar orada = servis.oku(sql, {}, sirket);
        for (qsizetype i = 0; i < std::max(burada.size(), orada.size()); ++i) {
            // Past the end of the shorter list value() gives an empty row, so a row that is
            // missing on one side counts as a difference.
            const Satir b = burada.value(i);
            const Satir o = orada.value(i);
            if (b == o)
                continue;
            sonuc << u"%1, here: %2, there: %3"_s.arg(t->ad, metin(b), metin(o));
            // One missing row shifts all that follow, so further differences in this table would
            // say little.
            break;
        }
    }
    return sonuc;
}
