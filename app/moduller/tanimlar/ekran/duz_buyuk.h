// Plain capitals while somebody types: codes and document numbers know no dotted İ.
#pragma once

#include <QValidator>

class DuzBuyuk : public QValidator {
public:
    using QValidator::QValidator;

    State validate(QString &metin, int &) const override
    {
        metin = metin.toUpper();
        return Acceptable;
    }
};
