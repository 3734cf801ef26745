/*
 * Answers for a pop-up's texts, buttons and actions straight from its definition, and holds no
 * copy of them. A press goes from handleViewInput() to runActions(), which looks up the button's
 * actions and hands them on with the definition's data. setDefinition() has to come first, since
 * all the rest reads through the pointer it sets.
 */
#include "screens/dialogs/PopupScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/shell/ActionsManager.h"
#include "screens/dialogs/PopupDefinition.h"

void PopupScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    MBScreen::setDefinition(definition);
    // The definition must be a PopupDefinition: the cast gives null for any other kind.
    mDefinitionPopup = std::dynamic_pointer_cast<PopupDefinition>(definition);
}

std::string PopupScreen::getTitleText() const { return mDefinitionPopup->mTitleTextData.getText(); }

std::string PopupScreen::getBodyText() const { return mDefinitionPopup->mTextData.getText(); }

std::vector<std::string> PopupScreen::getButtonIds() const { return mDefinitionPopup->mButtonIds; }

std::string PopupScreen::getButtonText(const std::string& buttonId) const
{
    return AssetManager::getTextFromId(mDefinitionPopup->mButtonTextIds[buttonId].integer(-1));
}

void PopupScreen::handleViewInput(const std::string& buttonId) { runActions(buttonId, false); }

void PopupScreen::runActions(const std::string& buttonId, bool force)
{
    std::vector<std::string> actions;
    fromValue(mDefinitionPopup->mButtonActions[buttonId], actions, Convert::Lenient);
    ActionsManager::getInstance().handleActions(actions, Value(mDefinitionPopup->mData), force);
}
