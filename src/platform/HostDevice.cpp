/*
 * Passes an address on to open() only when its scheme is listed, in large or small letters.
 */
#include "platform/HostDevice.h"

#include "base/Text.h"

#include <algorithm>

bool HostDevice::openAddress(std::string_view address)
{
    const std::string scheme = lowerCase(address.substr(0, address.find(':')));
    constexpr std::string_view KNOWN[] = {"https", "http", "mailto", "itms-apps", "fb"};
    const bool isKnown = std::ranges::find(KNOWN, scheme) != std::end(KNOWN);
    const bool isClean =
        std::ranges::none_of(address, [](unsigned char letter) { return letter <= ' ' || letter == 127; });
    // Without a colon the whole text is the scheme, so "https" alone fails.
    return isKnown && isClean && scheme.size() < address.size() && open(std::string(address));
}
