// The server's clock, by its last answer; this computer's as long as there was none.
#pragma once

#include <QDateTime>

QDateTime sunucuSaati();
