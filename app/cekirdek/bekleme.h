// Waiting that has an end, for whatever a user waits for.
#pragma once

#include "gorev.h"

#include <QDeadlineTimer>

// Waits for the end of an operation, but no longer than that; false when it still goes on.
Gorev<bool> sonunaKadar(QFuture<void> is, QDeadlineTimer son);
