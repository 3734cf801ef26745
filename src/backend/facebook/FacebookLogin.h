// Chooses how the player logs in here: by the phone's own log-in where there is one, else by his browser.
#pragma once

#include "backend/facebook/ExtFBInteraction.h"
#include "backend/facebook/WebFBInteraction.h"
#include "platform/NativeExtensions.h"

struct FacebookLogin {
    static constexpr std::string_view EXTENSION_ID = "facebook";

    static Ref<FacebookInteraction> getFBInteraction(const NativeExtensions& extensions, HttpClient& http,
                                                     HostDevice& device, PlatformTimer& timer)
    {
        if (const Ref<NativeExtension> extension = extensions.open(EXTENSION_ID))
            return create<ExtFBInteraction>(http, extension);
        return create<WebFBInteraction>(http, device, timer);
    }
};
