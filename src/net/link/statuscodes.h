#pragma once

#include <QtGlobal>

// What the tablet does about the status codes of the clinic server.

// Does what the status code of a reply asks for; true when that is nothing.
bool DealWithTCPCode(quint16 code, quint16 protocol, quint16 tcpIndex);

void LogInAgain();  // leaves the operator's screens for the login screen
