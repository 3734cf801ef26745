// A phone's own services, for makers who let a desktop play the phone: device, notifications, advertisements,
// analytics. The log tells what the game asks of them.
//
//     ./play --as android --set SCRIPTED_PHONE.VIDEOS=watched,skipped    the first video, and all that follow
#pragma once

#include "base/Field.h"
#include "platform/NativeExtensions.h"
#include "platform/Window.h"

#include <filesystem>

class ScriptedPhone : public Object {
public:
    // How videos end: watched, skipped, hidden, refused or silent; long ones are watched, too.
    static inline std::string VIDEOS = "watched";
    static inline int TOKEN_SECONDS = 20; // until notifications can reach the phone

    // What the game shares is written to the folder; without one it can't share.
    static void addTo(NativeExtensions& extensions, const Ref<Window>& window, const std::filesystem::path& folder);

    HAS_FIELDS(ScriptedPhone)
};
