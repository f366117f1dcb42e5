#pragma once

#include "core/ui/screen.h"

// Popups that set something on a running device, which pauses for them. Opened with its patient's PlayerUnit.
extern const Screen PupillarydisJawdisSettingScreen;
extern const Screen SoundSettingScreen;
