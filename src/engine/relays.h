#pragma once

#include <QtGlobal>

struct TcpRequest;

// What the engine passes on for examinations and trainings alike: from the devices to the screens, and from
// the clinic server to the patients' records and the devices.
void registRelays();

// The patient's device gets the pupillary distance of his record, once it is there.
void tellDistance(quint32 pid);

// The server hasn't taken this change. A device that has its pupillary distance gets the stored one again.
void restoreDistance(const TcpRequest& change);
