// Files for the user: reports, backups, what couldn't be sent.
#pragma once

#include <QFile>

// Writes the content and gives what went wrong, or an empty text.
QString dosyaYaz(const QString &yol, QIODevice &icerik, QFile::Permissions izin = {});
