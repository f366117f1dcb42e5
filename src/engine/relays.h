#pragma once

// What the engine passes on for examinations and trainings alike: from the devices to the screens, and from
// the clinic server to the patients' records and the devices.
void registRelays();
