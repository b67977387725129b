/*
 * Wraps libzip for writing and reading ZIP archives. Entries given to a writer become sources that
 * libzip reads when bitir() closes the archive, so what they draw on must stay readable until
 * then. A reader finds an entry by name and returns a device that unpacks as it is read. hataVer()
 * turns a libzip error into a ZipHatasi.
 */
#include "zip.h"

#include <QBuffer>
#include <QFile>

#include <zip.h>

namespace {
[[noreturn]] void hataVer(zip_error_t *hata)
{
    // Copied first, since the text may belong to the error that the next line clears.
    const std::string metin = zip_error_strerror(hata);
    zip_error_fini(hata);
    throw ZipHatasi(metin);
}

// Hands a device to the library, which asks for it piece by piece.
zip_int64_t aygittanOku(void *durum, void *veri, zip_uint64_t boy, zip_source_cmd_t komut)
{
    auto *aygit = static_cast<QIODevice *>(durum);
    switch (komut) {
    case ZIP_SOURCE_OPEN:
        // Reading starts from the beginning, so the device must be open and able to seek.
        return aygit->seek(0) ? 0 : -1;
    case ZIP_SOURCE_READ:
        return aygit->read(static_cast<char *>(veri), qint64(boy));
    case ZIP_SOURCE_CLOSE:
        return 0;
    case ZIP_SOURCE_STAT: {
        auto *bilgi = static_cast<zip_stat_t *>(veri);
        zip_stat_init(bilgi);
        bilgi->valid = ZIP_STAT_SIZE | ZIP_STAT_MTIME;
        bilgi->size = zip_uint64_t(aygit->size());
        bilgi->mtime = time(nullptr);
        return sizeof(zip_stat_t);
    }
    case ZIP_SOURCE_ERROR: {
        // libzip expects two ints here: its own error code and the errno.
        const int hata[2] = {ZIP_ER_READ, EIO};
        memcpy(veri, hata, sizeof hata);
        return sizeof hata;
    }
    case ZIP_SOURCE_FREE:
        delete aygit;
        return 0;
    case ZIP_SOURCE_SUPPORTS:
        return ZIP_SOURCE_SUPPORTS_READABLE;
    default:
        return -1;
    }
}

class ZipDosyasi : public QIODevice {
public:
    ZipDosyasi(zip_file_t *dosya, qint64 boy) : dosya(dosya), boy(boy), kalan(boy) { open(ReadOnly); }
    ~ZipDosyasi() override { zip_fclose(dosya); }
    bool isSequential() const override { return true; }
    qint64 size() const override { return boy; }

protected:
    qint64 readData(char *veri, qint64 enCok) override
    {
        // Asks for no more than is left of the announced size: with 100 bytes announced and 80
        // read, a request for 80 becomes 20.
        const qint64 okunan = zip_fread(dosya, veri, zip_uint64_t(std::min(enCok, kalan)));
        kalan -= std::max(okunan, qint64(0));
        return okunan;
    }
    qint64 writeData(const char *, qint64) override { return -1; }

private:
    zip_file_t *const dosya;
    const qint64 boy;
    qint64 kalan;
};
} // namespace

ZipYazici::ZipYazici()
{
    zip_error_t hata;
    zip_error_init(&hata);
    cikti = zip_source_buffer_create(nullptr, 0, 0, &hata);
    if (cikti)
        arsiv = zip_open_from_source(cikti, ZIP_CREATE | ZIP_TRUNCATE, &hata);
    if (!arsiv) {
        // The source still belongs to the caller when opening fails, and the destructor doesn't
        // run after a constructor throws.
        zip_source_free(cikti);
        hataVer(&hata);
    }
    zip_source_keep(cikti); // the archive frees its own hold on it when it closes
}

ZipYazici::ZipYazici(const QString &yol)
{
    int kod = 0;
    arsiv = zip_open(QFile::encodeName(yol).constData(), ZIP_CREATE | ZIP_TRUNCATE, &kod);
    if (!arsiv) {
        zip_error_t hata;
        zip_error_init_with_code(&hata, kod);
        hataVer(&hata);
    }
}

ZipYazici::~ZipYazici()
{
    // Still set when bitir() wasn't reached or failed; the entries are then dropped unwritten.
    if (arsiv)
        zip_discard(arsiv);
    zip_source_free(cikti);
}

void ZipYazici::ekle(const QString &ad, const QByteArray &icerik)
{
    auto tampon = std::make_unique<QBuffer>();
    tampon->setData(icerik);
    tampon->open(QIODevice::ReadOnly);
    ekle(ad, std::move(tampon));
}

void ZipYazici::ekle(const QString &ad, std::unique_ptr<QIODevice> icerik)
{
    // The unique_ptr keeps the device until the source exists, so a failure here still deletes it.
    zip_source_t *kaynak = zip_source_function(arsiv, aygittanOku, icerik.get());
    if (!kaynak)
        hataVer(zip_get_error(arsiv));
    (void)icerik.release(); // freed with the source from here on
    kaynakEkle(ad, kaynak);
}

void ZipYazici::dosyaEkle(const QString &ad, const QString &yol)
{
    zip_source_t *kaynak = zip_source_file(arsiv, QFile::encodeName(yol).constData(), 0, -1);
    if (!kaynak)
        hataVer(zip_get_error(arsiv));
    kaynakEkle(ad, kaynak);
}

void ZipYazici::kaynakEkle(const QString &ad, zip_source_t *kaynak)
{
    // Without an overwrite flag, a name that the archive already has is an error. On success the
    // archive owns the source; on failure it must be freed here, which also deletes a device
    // behind it.
    const zip_int64_t sira = zip_file_add(arsiv, ad.toUtf8().constData(), kaynak, ZIP_FL_ENC_UTF_8);
    if (sira < 0) {
        zip_source_free(kaynak);
        hataVer(zip_get_error(arsiv));
    }
    zip_file_set_mtime(arsiv, zip_uint64_t(sira), time(nullptr), 0);
    zip_set_file_compression(arsiv, zip_uint64_t(sira), ZIP_CM_DEFLATE, 0);
    // The upper 16 bits hold the Unix file mode: 0100644 is a regular file, rw-r--r--.
    zip_file_set_external_attributes(arsiv, zip_uint64_t(sira), 0, ZIP_OPSYS_UNIX, 0100644u << 16);
}

QByteArray ZipYazici::bitir()
{
    if (zip_close(arsiv) != 0)
        hataVer(zip_get_error(arsiv));
    // zip_close() has freed the archive, so the destructor must not discard it again.
    arsiv = nullptr;
    if (!cikti)
        return {};

    zip_stat_t bilgi;
    if (zip_source_stat(cikti, &bilgi) != 0 || zip_source_open(cikti) != 0)
        hataVer(zip_source_error(cikti));
    QByteArray sonuc(qsizetype(bilgi.size), Qt::Uninitialized);
    const zip_int64_t okunan = zip_source_read(cikti, sonuc.data(), bilgi.size);
    zip_source_close(cikti);
    if (okunan != sonuc.size())
        hataVer(zip_source_error(cikti));
    return sonuc;
}

ZipOkuyucu::ZipOkuyucu(const QByteArray &veri) : veri(veri)
{
    zip_error_t hata;
    zip_error_init(&hata);
    // The archive reads straight from this buffer, so it gets the member, which lives as long as
    // the reader, and not the parameter.
    zip_source_t *kaynak = zip_source_buffer_create(this->veri.constData(), zip_uint64_t(veri.size()), 0, &hata);
    if (kaynak)
        arsiv = zip_open_from_source(kaynak, ZIP_RDONLY, &hata);
    if (!arsiv) {
        zip_source_free(kaynak);
        hataVer(&hata);
    }
}

ZipOkuyucu::~ZipOkuyucu() { zip_discard(arsiv); }

std::unique_ptr<QIODevice> ZipOkuyucu::ac(const QString &ad)
{
    zip_stat_t bilgi;
    if (zip_stat(arsiv, ad.toUtf8().constData(), 0, &bilgi) != 0)
        return nullptr;
    zip_file_t *dosya = zip_fopen_index(arsiv, bilgi.index, 0);
    if (!dosya)
        hataVer(zip_get_error(arsiv));
    return std::make_unique<ZipDosyasi>(dosya, qint64(bilgi.size));
}
