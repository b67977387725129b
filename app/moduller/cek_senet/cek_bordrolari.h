// The slips of cheques and notes: one for the entry and one for each change of state. Together they are a paper's
// history.
#pragma once

#include "cekirdek/kap.h"
#include "ortak/sorgu.h"

// For queries of "cek_senet_bordrolari b": to whom and where the money went, as `hedef_unvan`, `kasa_ad` and
// `hesap_tanim`.
extern const QByteArray bordroBaglari;
extern const QByteArray bordroYerleri;
extern const QSet<QString> bordroTablolari;

// Orders the slips of one paper, the newest first. What the service doesn't know yet is the newest; otherwise its order
// counts, since the clocks of two devices may differ.
extern const QByteArray bordroSirasi;

// Follows the history of one paper.
std::unique_ptr<IzlenenSorgu> cekGecmisi(Kap &kap, const QString &evrakId);
