// Messages that the user sends from WhatsApp: the program opens it with the person and the text.
#pragma once

#include "cekirdek/veritabani/satir.h"

QString waTelefon(QString telefon);       // 905321234567, however it was entered; null for anything but a mobile number
QString cariWaTelefon(const Satir &cari); // the first one of the account that can be used; null without one

// Without a number WhatsApp asks for the person. False when it did not open.
bool whatsappAc(const QString &telefon, const QString &mesaj);
