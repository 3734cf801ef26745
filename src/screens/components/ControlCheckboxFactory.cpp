/*
 * Builds a check box with its two pictures, the font and colour of its text, and the text itself.
 */
#include "screens/components/ControlCheckboxFactory.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"

Ref<KSCheckbox> ControlCheckboxFactory::createDefaultCheckbox(const std::string& id, const std::string& text)
{
    const auto box = create<KSCheckbox>(id);
    box->handCursor = true;
    // The unticked picture comes first, then the ticked one; swapped, the box would show the
    // opposite of its state.
    box->setIcon(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_CHECKBOX_OFF_ID),
                 AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_CHECKBOX_ON_ID));
    box->setLabelFormat({.font = AssetManager::getFontName(FontConstants::FONT_CHECKBOX_ID),
                         .color = FontConstants::COLOR_DARK_PURPLE});
    box->setLabel(text);
    return box;
}
