#include "framework/settings/Connection.h"

#include "framework/services/DeviceController.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"

bool KSUtils::hasConnection()
{
    if (GameSettings::OFFLINE_MODE)
        return false;
    return ConfigFramework::isDesktop() || ConfigFramework::isEmulator()
        || DeviceController::getInstance().hasConnection();
}
