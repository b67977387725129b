// Every colour of the program by its role.
#pragma once
#include <QColor>

namespace R {
inline QColor c(uint rgb) { return QColor::fromRgb(rgb); }
inline QColor saydam(QColor renk, double oran)
{
    renk.setAlphaF(float(oran));
    return renk;
}
QColor hex(const QString &metin, const QColor &varsayilan = c(0x0B6BC2)); // "#RRGGBB", as the server writes colours

inline const QColor marka = c(0x0B6BC2);
inline const QColor turuncu = c(0xF2711C);
inline const QColor yesil = c(0x16A34A);
inline const QColor hata = c(0xB42318);
// Surfaces.
inline const QColor zemin = c(0xE6EBF1);
inline const QColor yuzey = c(0xFFFFFF);
inline const QColor acikPanel = c(0xF4F7FA);
inline const QColor secim = c(0xD9E9FA);
inline const QColor uzeri = c(0xE8F1FB); // menu entry or day under the pointer
inline const QColor tekSatir = c(0xF6F9FC);
// Text, from strong to faint.
inline const QColor metin = c(0x142033);
inline const QColor etiket = c(0x3A4A60);
inline const QColor ikincil = c(0x4D5D73);
inline const QColor ipucu = c(0x7B8AA0);
inline const QColor pasif = c(0x94A3B5);
// Lines.
inline const QColor alanKenar = c(0xBFCADA);
inline const QColor alanKenarUzeri = c(0x93A4BA);
inline const QColor dugmeKenar = c(0xC3CEDB);
inline const QColor menuKenar = c(0xC9D3DF);
inline const QColor baslikCizgisi = c(0xC5D3E2);
inline const QColor ayirac = c(0xDCE3EB);
inline const QColor inceAyirac = c(0xE9EEF4);
// Navigation rail and status bar.
inline const QColor lacivert = c(0x13233C);
inline const QColor lacivertKoyu = c(0x0C182B);
inline const QColor lacivertAcik = c(0x1E3353);
inline const QColor lacivertYazi = c(0xBCCADF);
inline const QColor lacivertSonuk = c(0x7F93B1);
} // namespace R
