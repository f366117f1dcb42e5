#pragma once

#include "patients/usermanager.h"
#include "platform/text.h"

// The clinic's name over a report. As it is stored, it marks a line break with two characters.
inline QString clinicName() { return QString(UserManager::HospitalName).replace(u"\\n"_s, u"\n"_s); }
