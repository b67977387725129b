// The kinds of trade documents.
#pragma once

#include <QString>

QString faturaTurAdi(const QString &tur); // an unknown code stands for itself
