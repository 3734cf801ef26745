// Requests to friends, high scores, sharing and rating.
#include "app/actions/ActionHandlerMossbud.h"
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/services/DeviceController.h"
#include "framework/services/IFBInteraction.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "framework/shell/AppManager.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/friends/MessageRequest.h"
#include "metagame/friends/OfflineHighscores.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/rewards/RateGameController.h"
#include "platform/Picture.h"
#include "screens/map/MapScreen.h"

#include <algorithm>
#include <fstream>

namespace {

// Requests

void sendRequest(const MessageRequest& request, int messageId, const IFBInteraction::Answer& answer)
{
    // Travels with the request and names the sender and the type. The receiver isn't part of it
    // but goes into the to field below.
    const Value data = Value::Record{{std::string(MessageRequest::UID_KEY), request.getSenderUid()},
                                     {std::string(MessageRequest::FBID_KEY), request.getSenderFbid()},
                                     {std::string(MessageRequest::TYPE_KEY), request.getType()}};
    // The texts are looked up here at the time of sending; callers pass only the id of the
    // message.
    IFBInteraction::getInstance().sendRequest({.to = request.getReceiverFbid(),
                                               .title = AssetManager::getTextFromId(TextIds::MB_GAME_TITLE),
                                               .message = AssetManager::getTextFromId(messageId),
                                               .data = data,
                                               .answeredId = request.getReplyingToMsgId()},
                                              answer);
}

// The player chooses whom he asks. Whoever wants to know hears Facebook's answer as it is.
void ask(std::string_view type, int messageId, const Value& completion)
{
    // The data may hold no function. An empty Answer is then passed on, and nobody here learns how
    // the request went.
    const auto answer = completion.get<Value::Function>();
    sendRequest({profile().getServerUid(), profile().mFBid, "", "", type}, messageId,
                answer ? *answer : IFBInteraction::Answer());
}

void askForLives(const Value& completion)
{
    ask(MessageRequest::TYPE_ASK_LIVES, TextIds::MB_ASK_FOR_LIVES_REQUEST, completion);
}

void askForGateUnlock(const Value& completion)
{
    ask(MessageRequest::TYPE_ASK_GATE_UNLOCK, TextIds::MB_ASK_FOR_GATE_UNLOCK_REQUEST, completion);
}

// False when nothing was sent: there is no way to Facebook's dialog from a desktop.
bool sendGift(const Value& data, int messageId)
{
    // True means only that the request was handed over. Whether it was really sent comes later,
    // through the request's own callback, which is called unchecked and so has to be set.
    const auto request = data.object<MessageRequest>();
    if (!request)
        return false;
    // Holds the request by reference count, so it's still there when the answer arrives after this
    // function has returned.
    const auto tell = [request](bool sent) {
        request->getCallback()(sent, request->getReplyingToMsgId(), request->getReceiverFbid());
    };
    // The callback hears of this failure at once, before the function returns, so a caller has to
    // be ready for it by then.
    if (!MessageRequest::canSend()) {
        tell(false);
        return false;
    }
    // An answer counts as sent if it has a request field, whatever else is in it.
    sendRequest(*request, messageId, [tell](const Value& answer) { tell(answer.has("request")); });
    return true;
}

void giftLives(const Value& request) { sendGift(request, TextIds::MB_GIFT_LIVES_REQUEST); }
void giftGateUnlock(const Value& request) { sendGift(request, TextIds::MB_GIFT_GATE_UNLOCK_REQUEST); }

void invite(const Value& request)
{
    // Receivers stand in one string with commas between them: 11,22,33 has two commas and so
    // counts as 3 friends. The event goes out when the request is handed over, not when it is
    // answered. The cast can't fail here, since sendGift returns true only for a MessageRequest.
    if (sendGift(request, TextIds::MB_MESSAGES_INVITE_FRIEND_DESC))
        sendAction(Actions::SWRVE_INVITE_FRIENDS_INIT,
                   std::ranges::count(request.object<MessageRequest>()->getReceiverFbid(), ',') + 1);
}

// After the inbox the map may have a gate to open: friends have sent their keys.
void refreshMap()
{
    for (const Ref<KSScreen>& screen : AppStateManager::getInstance().screens())
        if (const auto map = std::dynamic_pointer_cast<MapScreen>(screen)) {
            // The gate is asked for after the check, so that one found just now counts too.
            // Returning right after the action also ends the loop, which matters because opening
            // the map may change the list of screens.
            map->refreshHudButtons();
            map->checkNextGateUnlocked();
            if (!map->getGateToUnlock().empty())
                return sendAction(ScreenData::ID_MAP); // which opens it on its way in
        }
}

// Sharing

void shareScreenshot(const Value& data)
{
    constexpr const char* FILE_NAME = "mossbud.jpg";
    // Sent before the picture is taken, so it counts the wish to share, even if the file can't be
    // written.
    sendAction(Actions::SWRVE_SCREENSHOT, data["screenId"]);
    DeviceController& device = DeviceController::getInstance();
    const std::string picture = writeJpeg(SceneManager::getInstance().captureScene());
    std::ofstream file(device.getFilepath(FILE_NAME), std::ios::binary);
    // The file stays open until the function ends, so without flush the share sheet could find it
    // incomplete. It also brings a failed write to light here, before the app is suspended for a
    // sheet that wouldn't come.
    if (picture.empty() || !file.write(picture.data(), static_cast<std::streamsize>(picture.size())).flush())
        return;
    AppManager::getInstance().onSuspend(); // the share sheet takes the foreground
    device.shareScreenshot(FILE_NAME, data["title"].text(), data["subject"].text(), data["extra"].text());
}

void shareMessage(const Value& text) { DeviceController::getInstance().shareMessage(text.text()); }

// Rating

// It counts when the store's page has opened; else he is asked again some day.
void acceptRating()
{
    // Captures nothing, so it can be called long after acceptRating has returned. A page that
    // didn't open is recorded and reported just like a refusal.
    const auto onPageOpened = [](const Value& opened) {
        RateGameController::getInstance().setRateGameShown(opened.truth());
        sendAction(opened.truth() ? Actions::SWRVE_RATE_GAME_ACCEPTED : Actions::SWRVE_RATE_GAME_DISMISSED);
    };
    sendAction(Actions::PUSH_TO_STORE, Value::Function(onPageOpened));
}

// Unlike acceptRating it has nothing to wait for: it records the refusal, leaves the current
// screen and reports it at once.
void dismissRating()
{
    RateGameController::getInstance().setRateGameShown(false);
    AppStateManager::getInstance().handleAction(Actions::GOTO_PREVIOUS_POP_CURRENT, {});
    sendAction(Actions::SWRVE_RATE_GAME_DISMISSED);
}

} // namespace

// The functions that take a Value get the action's data, and the others are called without it.
// Gifts and invitations share sendGift, but only an invitation is followed by an event of its own.
const ActionTable ActionHandlerMossbud::FRIENDS = {
    {Actions::ASK_FOR_LIVES_FB_POPUP, askForLives},
    {Actions::ASK_FOR_GATE_UNLOCK_FB_POPUP, askForGateUnlock},
    {Actions::GIFT_LIVES, giftLives},
    {Actions::GIFT_GATE_UNLOCK, giftGateUnlock},
    {Actions::INVITE_REQUEST, invite},
    {Actions::REFRESH_MAP_POST_MESSAGES_SCREEN, refreshMap},

    {Actions::POST_HIGHSCORES, [] { OfflineHighscores::getInstance().post(); }},

    {Actions::SHARE_SCREENSHOT, shareScreenshot},
    {Actions::SHARE_MESSAGE, shareMessage},
    {Actions::RATE_GAME_ACCEPT, acceptRating},
    {Actions::RATE_GAME_DISMISS, dismissRating},
};
