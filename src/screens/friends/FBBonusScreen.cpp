/*
 * Cuts one text into title, body, list and footer, and offers a log-in or a refusal. The refusal
 * runs DO_FIRST_ACTION, and logIn() sends the same action once the log-in has called back.
 */
#include "screens/friends/FBBonusScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/shell/ActionsManager.h"
#include "metagame/profile/ProfileMossbud.h"

namespace {

// Drops one leading paragraph per step and then cuts at the next blank line. For "A\n\nB", index 1
// gives "B" and index 2 gives an empty string, so a text with too few paragraphs does no harm.
std::string paragraph(int index)
{
    constexpr std::string_view END = "\n\n";
    std::string text = AssetManager::getTextFromId(TextIds::MB_FB_BONUS_BODY);
    for (; index > 0; --index) {
        const std::size_t end = text.find(END);
        text = end == text.npos ? "" : text.substr(end + END.size());
    }
    return text.substr(0, text.find(END));
}

} // namespace

int FBBonusScreen::getMainImgId() const { return Ids::IMG_ALWAYS_LOADED_FB_INCENT_ID; }

std::string FBBonusScreen::getTitleText() const { return paragraph(0).substr(0, paragraph(0).find('\n')); }

std::string FBBonusScreen::getBodyText() const
{
    const std::string text = paragraph(0);
    const std::size_t line = text.find('\n');
    // A first paragraph of a single line is all title and leaves no body.
    return line == text.npos ? "" : text.substr(line + 1);
}

std::string FBBonusScreen::getListText() const { return paragraph(1); }
std::string FBBonusScreen::getFooterText() const { return paragraph(2); }

std::vector<MenuButton> FBBonusScreen::getButtons() const
{
    return {{BTN_ID_FB_BONUS_CONNECT, TextIds::MB_LOGIN, &FBBonusScreen::logIn},
            {BTN_ID_FB_BONUS_NO, TextIds::MB_NO_THANKS, Actions::DO_FIRST_ACTION}};
}

bool FBBonusScreen::havePrevLoggedInWithFB() { return profile().havePrevLoggedInWithFB(); }

void FBBonusScreen::logIn()
{
    // The result is ignored, so whatever it says, the animation goes away and the game goes on.
    const auto onComplete = [](const Value&) {
        send(Actions::REMOVE_LOADING_ANIM);
        sendAction(Actions::DO_FIRST_ACTION, {}, true);
    };
    send(Actions::ADD_LOADING_ANIM);
    send(Actions::LOGIN_TO_FB,
         Value::Record{{"callback", Value::Function(this, onComplete)}, {"showErrorPopup", false}});
}
