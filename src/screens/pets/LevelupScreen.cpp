/*
 * Supplies the evolution dialog's words from one localized text and the pet's level. setDefinition
 * has to come first, since the power's description and picture are read from mPetLevel unchecked.
 */
#include "screens/pets/LevelupScreen.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/utils/KSString.h"
#include "metagame/progression/PetController.h"

namespace {

std::string levelupText() { return AssetManager::getTextFromId(TextIds::MB_LEVELUP_BODY); }

} // namespace

void LevelupScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    mPetLevel = definition->mData.object<PetLevel>();
    // Without a level in the definition the selected pet's is shown.
    if (!mPetLevel)
        mPetLevel = PetController::getInstance().getPetSelectedLevel();
    MBScreen::setDefinition(definition);
}

std::vector<MenuButton> LevelupScreen::getButtons() const
{
    return {{BTN_ID_LEVELUP_BACK, -1, Actions::GOTO_PREVIOUS_POP_CURRENT}};
}

// For "Hello\nYour pet grew" this gives "Hello". Without a line break find returns npos, so the
// whole text becomes the title and the body stays empty.
std::string LevelupScreen::getTitleText() const { return levelupText().substr(0, levelupText().find('\n')); }

std::string LevelupScreen::getBodyText() const
{
    const std::string text = levelupText();
    const std::size_t lineEnd = text.find('\n');
    return lineEnd == text.npos ? "" : text.substr(lineEnd + 1);
}

std::string LevelupScreen::getPowerDesc() const
{
    const int blocks = mPetLevel->mBlocksToActivatePower;
    return blocks == -1 ? " "
                        : KSString::format(AssetManager::getTextFromId(TextIds::MB_PETS_BLOCKS_TO_ACTIVATE), blocks);
}
