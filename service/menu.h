#pragma once

#include <QJsonArray>
#include <QStringList>

namespace servis {
QJsonArray menu(const QStringList &ikonlar); // the groups with these icons, all for an empty list
}
