// The player has changed how loud the device is.
#pragma once

#include "base/Event.h"

class VolumeEvent : public Event {
public:
    static constexpr std::string_view VOLUME_CHANGED = "volumeChanged";

    explicit VolumeEvent(double volume_) : Event(VOLUME_CHANGED, true), volume(volume_) {}

    const double volume; // from 0 to 1
};
