/*
 * Describes the pop-ups in two constant tables and registers them as screen definitions.
 * addToScreenData() walks both, turns each row into a definition and files it under the row's id,
 * so a new row is registered without further code. Plain rows carry flags for their buttons, while
 * error rows name an action and a text for yes and for no.
 */
#include "screens/dialogs/Popups.h"

#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/stack/ScreenData.h"
#include "screens/dialogs/ErrorPopupDefinition.h"

#include <array>

namespace {

// The title and the text are ids from TextIds, not words, so the table holds nothing that depends
// on the language.
struct PopupRow {
    std::string_view id;
    int title, text;
    // Rows give these two by position, in this order: the Facebook row's false, true means no yes
    // and no, but a close button.
    bool showYesNo, hasCloseBtn;
};

// What yes does, whoever opens the pop-up decides.
constexpr PopupRow POPUPS[] = {
    {ScreenData::ID_PAUSE_CONFIRM_RESTART, TextIds::MB_PAUSE_CONFIRM_RESTART_TITLE,
     TextIds::MB_PAUSE_CONFIRM_RESTART_CONTENT, true, true},
    {ScreenData::ID_PAUSE_CONFIRM_QUIT, TextIds::MB_PAUSE_CONFIRM_QUIT_TITLE, TextIds::MB_PAUSE_CONFIRM_QUIT_CONTENT,
     true, true},
    {ScreenData::ID_QUIT_APP_CONFIRM, TextIds::MB_QUIT_APP_CONFIRM_TITLE, TextIds::MB_QUIT_APP_CONFIRM_CONTENT, true,
     true},
    {ScreenData::ID_NOT_CONNECTED_TO_FACEBOOK, TextIds::MB_NOT_CONNECTED_TO_FACEBOOK_TITLE,
     TextIds::MB_NOT_CONNECTED_TO_FACEBOOK_CONTENT, false, true},
    {ScreenData::ID_NO_CONNECTION, TextIds::MB_NO_CONNECTION_POPUP_TITLE, TextIds::MB_NO_CONNECTION_POPUP_CONTENT,
     false, false},
    {ScreenData::ID_SHOP_PURCHASE_CANCELLED, TextIds::MB_SHOP_PURCHASE_CANCELLED_TITLE,
     TextIds::MB_SHOP_PURCHASE_CANCELLED_CONTENT, false, false},
    {ScreenData::ID_SHOP_PURCHASE_FAIL, TextIds::MB_SHOP_PURCHASE_FAIL_TITLE, TextIds::MB_SHOP_PURCHASE_FAIL_CONTENT,
     false, false},
    {ScreenData::ID_SEND_LIVES_FAIL, TextIds::MB_SEND_LIVES_FAIL_TITLE, TextIds::MB_SEND_LIVES_FAIL_CONTENT, false,
     false},
    {ScreenData::ID_IAP_RESTORE_COMPLETED, TextIds::MB_IAP_RESTORE_COMPLETED_TITLE,
     TextIds::MB_IAP_RESTORE_COMPLETED_CONTENT, false, false},
    {ScreenData::ID_IAP_RESTORE_FAILED, TextIds::MB_IAP_RESTORE_FAILED_TITLE, TextIds::MB_IAP_RESTORE_FAILED_CONTENT,
     false, false},
    {ScreenData::ID_LOGIN_CANCELLED, TextIds::MB_LOGIN_CANCELLED_TITLE, TextIds::MB_LOGIN_CANCELLED_CONTENT, false,
     false},
    {ScreenData::ID_LOGIN_FAIL, TextIds::MB_LOGIN_FAIL_TITLE, TextIds::MB_LOGIN_FAIL_CONTENT, false, false},
    {ScreenData::ID_FB_REQUEST_FAIL, TextIds::MB_FB_REQUEST_FAIL_TITLE, TextIds::MB_FB_REQUEST_FAIL_CONTENT, false,
     false},
};

// An empty action means that the row has no such button, and a text of -1 goes with it. Whoever
// adds a button has to set both.
struct ErrorButton {
    std::string_view action;
    int text = -1;
};
// Both defaults together, which actionsOf() turns into an empty list of actions.
constexpr ErrorButton NOTHING = {};
constexpr ErrorButton RETRY = {Actions::RETRY_BACKEND_CALL, TextIds::ALL_RETRY};
constexpr ErrorButton RELOAD = {Actions::RELOAD_APP, TextIds::ALL_RELOAD};
constexpr ErrorButton UPGRADE = {Actions::PUSH_TO_STORE, TextIds::ALL_UPGRADE};

// Each button is a whole ErrorButton, so that an action and its text can't be mixed up between yes
// and no.
struct ErrorRow {
    std::string_view id;
    int title, text;
    ErrorButton yes, no;
};
// The yes button comes before the no button. A timeout offers a retry as yes and a reload as no,
// while the catch-all has only the reload, and that as yes.
constexpr ErrorRow ERRORS[] = {
    {ScreenData::ID_ERROR_POPUP_SERVER_MISMATCH, TextIds::ALL_ERROR_SERVER_MISMATCH_TITLE,
     TextIds::ALL_ERROR_SERVER_MISMATCH_CONTENT, RETRY, RELOAD},
    {ScreenData::ID_ERROR_POPUP_SERVER, TextIds::ALL_ERROR_SERVER_TITLE, TextIds::ALL_ERROR_SERVER_CONTENT, RETRY,
     RELOAD},
    {ScreenData::ID_ERROR_POPUP_SERVER_OUTOFDATE_CLIENT, TextIds::ALL_ERROR_SERVER_OUTOFDATE_CLIENT_TITLE,
     TextIds::ALL_ERROR_SERVER_OUTOFDATE_CLIENT_CONTENT, UPGRADE, NOTHING},
    {ScreenData::ID_ERROR_POPUP_SERVER_SESSION_INVALID, TextIds::ALL_ERROR_SERVER_TITLE,
     TextIds::ALL_ERROR_SERVER_SESSION_INVALID, RETRY, RELOAD},
    {ScreenData::ID_ERROR_POPUP_SERVER_ACCESS_TOKEN_INVALID, TextIds::ALL_ERROR_SERVER_TITLE,
     TextIds::ALL_ERROR_SERVER_ACCESS_TOKEN_INVALID, RETRY, RELOAD},
    {ScreenData::ID_ERROR_POPUP_SERVER_TIMEOUT, TextIds::ALL_ERROR_SERVER_TITLE, TextIds::ALL_ERROR_SERVER_TIMEOUT,
     RETRY, RELOAD},
    {ScreenData::ID_ERROR_POPUP_CATCHALL, TextIds::ALL_ERROR_CATCHALL_TITLE, TextIds::ALL_ERROR_CATCHALL_CONTENT,
     RELOAD, NOTHING},
    {ScreenData::ID_ERROR_POPUP_UNABLE_TO_SAVE, TextIds::ALL_ERROR_UNABLE_TO_SAVE_TITLE,
     TextIds::ALL_ERROR_UNABLE_TO_SAVE_CONTENT, NOTHING, NOTHING},
};

PopupDefinition::ActionList actionsOf(const ErrorButton& button)
{
    // Without the test, NOTHING would become a list that holds one empty action name instead of a
    // list that holds none. The action is copied into a string, because the row has only a view of
    // it.
    return button.action.empty() ? PopupDefinition::ActionList()
                                 : PopupDefinition::ActionList{std::string(button.action)};
}

} // namespace

void Popups::addToScreenData()
{
    // The id is used twice, as the key in the screen data and inside the definition, and both come
    // from the same field so that they agree.
    for (const PopupRow& row : POPUPS)
        ScreenData::setDef(
            row.id, create<PopupDefinition>(std::string(row.id), row.title, row.text, row.showYesNo, row.hasCloseBtn));
    // The last argument is true only for a row without a yes action, which among these rows is the
    // one for being unable to save. The no button's text is passed even when it has no action, and
    // is -1 then.
    for (const ErrorRow& row : ERRORS)
        ScreenData::setDef(row.id,
                           create<ErrorPopupDefinition>(std::string(row.id), row.title, row.text, actionsOf(row.yes),
                                                        row.yes.text, actionsOf(row.no), row.no.text, false,
                                                        row.yes.action.empty()));
}
