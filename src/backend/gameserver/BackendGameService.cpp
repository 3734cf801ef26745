#include "backend/gameserver/BackendGameService.h"

#include "base/Json.h"
#include "base/Log.h"
#include "configs/Config.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/stack/ScreenData.h"

void BackendGameService::getConfigType(Answer answer, const std::string& address, const std::string& type)
{
    mHttp.send({.address = withVariables(address)},
               Callback<const HttpAnswer&>(this, &BackendGameService::onConfigType, answer, type));
}

// The time keeps proxies from answering with an old copy.
std::string BackendGameService::withVariables(const std::string& address) const
{
    std::string full = address;
    full += address.find('?') == std::string::npos ? "?ts=" : "&ts=";
    full += std::to_string(mClock.deviceTime());
    if (ConfigFramework::ENSURE_VERSION)
        full += "&getDeviceVersion=" + Config::GAME_ID + "&hasDevice=" + ConfigFramework::DEVICE_TYPE_SHORT
            + "&hasVersion=" + ConfigFramework::APP_VERSION;
    return full;
}

void BackendGameService::onConfigType(const HttpAnswer& answer, const Answer& callback, const std::string& type)
{
    std::string error = answer.error;
    std::optional<Value> document;
    if (answer.result == HttpResult::Complete)
        document = readJson(answer.body, &error);
    if (!document) {
        trace("[BackendGameService] *" + type + "*", error);
        return callback({});
    }
    if (document->has("version") && document->has("data"))
        document = Value((*document)["data"]);
    if ((*document)["error_message"].text() == "OUTOFDATE_CLIENT")
        onError({StackTrace::GenerateNew(), "", ScreenData::ID_ERROR_POPUP_SERVER_OUTOFDATE_CLIENT});
    else
        callback(*document);
}
