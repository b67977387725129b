// The card of a product: its units, groups, barcodes, prices and picture.
#pragma once

#include "cekirdek/gorev.h"
#include "cekirdek/kap.h"
#include "cekirdek/veritabani/satir.h"

#include <QWidget>

// Gives the id of the saved card. For a new one `aranan` is what the user has searched for: a barcode or a name.
Gorev<std::optional<QString>> stokFormuAc(QWidget *kimden, Kap &kap, Satir stok = {}, QString aranan = {});
