// A company at work that looks at what it prints.
#pragma once

#include "kagit.h"
#include "moduller/isyeri.h"
#include "ortak/bilesenler/disari.h"

class Onizleyen : public Isyeri {
protected:
    Onizleyen()
    {
        // Answers in place of the file dialog: keeps the proposed name for the test and always
        // gives the same path.
        disDunya.kayitYeriSec = [this](QPointer<QWidget>, DosyaIstegi istek) -> Gorev<QString> {
            onerilen = istek.dosyaAdi;
            co_return klasor.filePath("kagit.pdf");
        };
    }
    // disDunya outlives the test, so what the constructor replaced is put back.
    ~Onizleyen() override { disDunya = oncekiler; }

    // What the preview shows, which is closed again.
    std::unique_ptr<Kagit> onizlenen(const QString &baslik)
    {
        EXPECT_TRUE(olunca([&] {
            const auto *dugme = pencere->dugme("PDF Olarak Kaydet");
            return dugme && dugme->isEnabled();
        }));
        EXPECT_TRUE(pencere->yaziyor(baslik)) << baslik.toStdString();
        QFile dosya(klasor.filePath("kagit.pdf"));
        // An old file would satisfy the wait for a size above zero, so it goes before the button
        // is pressed.
        dosya.remove();
        pencere->bas("PDF Olarak Kaydet");
        EXPECT_TRUE(olunca([&] { return dosya.size() > 0; }));
        EXPECT_TRUE(dosya.open(QIODevice::ReadOnly));
        tusla(Qt::Key_Escape);
        EXPECT_TRUE(olunca([&] { return !Katman::acikMi(kabukta()); }));
        return std::make_unique<Kagit>(dosya.readAll());
    }

    const SizintiAranmaz sizinti;
    // Copied before the body of the constructor runs, and therefore still without the replacement.
    const DisDunya oncekiler = disDunya;
    QString onerilen;
};
