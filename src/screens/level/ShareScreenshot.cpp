#include "screens/level/ShareScreenshot.h"

#include "configs/Config.h"
#include "framework/services/DeviceController.h"
#include "framework/settings/ConfigFramework.h"

bool canShareScreenshot()
{
    return Config::ENABLE_SHARE_SCREENSHOT && ConfigFramework::isAndroid()
        && DeviceController::getInstance().canWrite();
}

Value screenshotToShare(std::string_view subject, std::string_view screenId)
{
    return Value::Record{{"title", "Share Mossbud Screenshot"},
                         {"subject", subject},
                         {"extra",
                          "Play Mossbud on Android - " + Config::SHARE_SCREENSHOT_LINK_ANDROID + ", or iPhone - "
                              + Config::SHARE_SCREENSHOT_LINK_IOS},
                         {"screenId", screenId}};
}
