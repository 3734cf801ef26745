/*
 * Decides whether requests may go out: desktops and emulators pass at once, and only for real
 * phones does the device's report count.
 */
#include "framework/settings/Connection.h"

#include "framework/services/DeviceController.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/GameSettings.h"

bool KSUtils::hasConnection() { return !GameSettings::OFFLINE_MODE && mayFetchDocuments(); }

bool KSUtils::mayFetchDocuments()
{
    return ConfigFramework::isDesktop() || ConfigFramework::isEmulator()
        || DeviceController::getInstance().hasConnection();
}
