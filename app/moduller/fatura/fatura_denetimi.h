// The rules that a document keeps by itself, whatever is stored.
#pragma once

#include "fatura_taslagi.h"

void faturaDenetle(const FaturaTaslagi &taslak); // fails with the first rule that is broken
