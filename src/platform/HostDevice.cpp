#include "platform/HostDevice.h"

#include <algorithm>
#include <cctype>

bool HostDevice::openAddress(std::string_view address)
{
    std::string scheme(address.substr(0, address.find(':')));
    std::ranges::transform(scheme, scheme.begin(), [](unsigned char letter) { return std::tolower(letter); });
    const bool isKnown = scheme == "https" || scheme == "http" || scheme == "mailto";
    const bool isClean =
        std::ranges::none_of(address, [](unsigned char letter) { return letter <= ' ' || letter == 127; });
    return isKnown && isClean && scheme.size() < address.size() && open(std::string(address));
}
