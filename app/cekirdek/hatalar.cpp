#include "hatalar.h"

QString hataMetni(const std::exception_ptr &hata)
{
    try {
        std::rethrow_exception(hata);
    } catch (const std::exception &e) {
        return QString::fromUtf8(e.what());
    } catch (...) {
        return QStringLiteral("Beklenmeyen hata");
    }
}
