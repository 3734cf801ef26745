// The services that a phone has and a desktop hasn't.
#pragma once

#include "platform/NativeExtensions.h"
#include "platform/SoundDevice.h"

// Puts them where the game asks for them. Those that this phone lacks stay as if nobody were there.
void usePhoneServices(const NativeExtensions& extensions, SoundDevice& sound);
