/*
 * Tells whether a screenshot can be shared here, and builds the record of texts and screen id that
 * goes with one.
 */
#include "screens/level/ShareScreenshot.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/services/DeviceController.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/utils/KSString.h"

bool canShareScreenshot()
{
    // All three must hold. The device is asked last, and only if the first two do.
    return Config::ENABLE_SHARE_SCREENSHOT && ConfigFramework::isAndroid()
        && DeviceController::getInstance().canWrite();
}

Value screenshotToShare(int subjectId, std::string_view screenId)
{
    // The localized text is the pattern for both links, Android's first.
    return Value::Record{{"title", AssetManager::getTextFromId(TextIds::MB_SHARE_SCREENSHOT_TITLE)},
                         {"subject", AssetManager::getTextFromId(subjectId)},
                         {"extra",
                          KSString::format(AssetManager::getTextFromId(TextIds::MB_SHARE_SCREENSHOT_LINKS),
                                           Config::SHARE_SCREENSHOT_LINK_ANDROID, Config::SHARE_SCREENSHOT_LINK_IOS)},
                         {"screenId", screenId}};
}
