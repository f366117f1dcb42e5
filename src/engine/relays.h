#pragma once

#include <QtGlobal>

struct TcpRequest;

// What the engine passes on for examinations and trainings alike: from the devices to the screens, and from
// the clinic server to the patients' records and the devices.
void registRelays();

// The patient's device gets the pupillary distance of his record, once it is there.
void tellDistance(quint32 pid);

// It may have one that the server didn't take with this change.
void restoreDistance(const TcpRequest& change);
