#pragma once

#include <QtGlobal>

struct TcpRequest;

// What the engine passes on for examinations and trainings alike: from the devices to the screens, and from
// the clinic server to the patients' records and the devices.
void registRelays();

// Sends the pupillary distance of the patient's record to his device, once the device is there.
void tellDistance(quint32 pid);

// After a change that failed, a device that has the new pupillary distance gets the stored one again.
void restoreDistance(const TcpRequest& change);
