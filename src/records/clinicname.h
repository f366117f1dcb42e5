#pragma once

#include "patients/usermanager.h"
#include "platform/text.h"

// The clinic's name over a report. The stored name marks a line break with the two characters "\n".
inline QString clinicName() { return QString(UserManager::HospitalName).replace(u"\\n"_s, u"\n"_s); }
