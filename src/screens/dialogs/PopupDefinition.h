// A small dialog over the current screen: two texts, and for each button a list of actions. It closes only when one of
// them says so.
#pragma once

#include "framework/assets/ScreenText.h"
#include "framework/stack/AppStateManager.h"

class PopupDefinition : public KSScreenDef, public IConfirmDefinition {
public:
    static constexpr std::string_view BTN_ID_POPUP_YES = "BTN_ID_POPUP_YES";
    static constexpr std::string_view BTN_ID_POPUP_NO = "BTN_ID_POPUP_NO";
    static constexpr std::string_view BTN_ID_POPUP_CLOSE = "BTN_ID_POPUP_CLOSE";

    using ActionList = std::vector<std::string>;

    // Without yes and no there is still a yes, unless it shall have no buttons at all.
    explicit PopupDefinition(std::string id = std::string(ID_UNDEFINED), int titleTextId = -1, int textId = -1,
                             bool showYesNo = true, bool hasCloseBtn = true, bool noButtons = false);

    void setYesActions(const ActionList& actions) override { mButtonActions.set(BTN_ID_POPUP_YES, toValue(actions)); }
    void setNoActions(const ActionList& actions) { mButtonActions.set(BTN_ID_POPUP_NO, toValue(actions)); }
    void setYesText(int textId) override { mButtonTextIds.set(BTN_ID_POPUP_YES, textId); }
    void setNoText(int textId) { mButtonTextIds.set(BTN_ID_POPUP_NO, textId); }

    std::vector<std::string> mButtonIds;
    Value mButtonActions; // a list for each button that does something; each action gets the definition's data
    Value mButtonTextIds; // by button
    ScreenText mTitleTextData, mTextData;

    HAS_FIELDS(PopupDefinition)
};
