// ZIP archives, in memory or as a file.
#pragma once

#include <QIODevice>

#include <memory>

struct zip;
struct zip_source;

class ZipHatasi : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class ZipYazici {
public:
    ZipYazici();                            // in memory
    explicit ZipYazici(const QString &yol); // for archives of any length
    ~ZipYazici();
    ZipYazici(const ZipYazici &) = delete;

    void ekle(const QString &ad, const QByteArray &icerik);
    void ekle(const QString &ad, std::unique_ptr<QIODevice> icerik); // read when the archive ends
    void dosyaEkle(const QString &ad, const QString &yol);           // opened only then, however many there are
    QByteArray bitir();                                              // empty when it is a file

private:
    void kaynakEkle(const QString &ad, zip_source *kaynak);

    zip_source *cikti = nullptr;
    zip *arsiv = nullptr;
};

class ZipOkuyucu {
public:
    explicit ZipOkuyucu(const QByteArray &veri);
    ~ZipOkuyucu();
    ZipOkuyucu(const ZipOkuyucu &) = delete;

    // Unpacked while it is read, and never to more than the device's size, so that no archive fills the memory.
    // None for a name that the archive lacks.
    std::unique_ptr<QIODevice> ac(const QString &ad);
    qint64 boy() const { return veri.size(); } // packed

private:
    const QByteArray veri;
    zip *arsiv = nullptr;
};
