#include "token_deposu.h"

#include <qt6keychain/keychain.h>

static const QString hizmet = "Zelmora";
static const QString anahtar = // a trial doesn't sign the user's own program out
    qEnvironmentVariableIsEmpty("ZELMORA_VERI") ? "zelmora_token" : "zelmora_token_deneme";

// Runs one job of the system's store; false when there is no store or it refuses.
static Gorev<bool> calistir(QKeychain::Job *is)
{
    is->setAutoDelete(false);
    is->setKey(anahtar);
    const auto bitti = QtFuture::connect(is, &QKeychain::Job::finished);
    is->start();
    co_await bitti;
    is->deleteLater();
    co_return is->error() == QKeychain::NoError || is->error() == QKeychain::EntryNotFound;
}

Gorev<QString> GuvenliTokenDeposu::oku()
{
    auto *is = new QKeychain::ReadPasswordJob(hizmet);
    const bool depoVar = co_await calistir(is);
    co_return depoVar && !is->textData().isEmpty() ? is->textData() : bellekte;
}

Gorev<> GuvenliTokenDeposu::yaz(QString token)
{
    auto *is = new QKeychain::WritePasswordJob(hizmet);
    is->setTextData(token);
    bellekte = co_await calistir(is) ? QString() : token;
}

Gorev<> GuvenliTokenDeposu::sil()
{
    bellekte.clear();
    co_await calistir(new QKeychain::DeletePasswordJob(hizmet));
}
