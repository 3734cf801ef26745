/*
 * Builds a one-line text field from a text format, a padding and a stretchable background. The id
 * comes second here but first in the KSTextInput constructor.
 */
#include "screens/components/ControlTextInputFactory.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"

namespace {

// Only the 4 by 4 patch that starts 20 in from the left and top stretches, so the corners keep
// their shape at any size.
constexpr Rectangle INLAY_SCALE_9_RECT = {20, 20, 4, 4}; // the middle of its skin
constexpr double TEXT_INPUT_DEFAULT_PADDING_HORZ = 20, TEXT_INPUT_DEFAULT_PADDING_VERT = 0;
constexpr double TEXT_SIZE = 30;

} // namespace

Ref<KSTextInput> ControlTextInputFactory::createDefaultTextInput(const std::string& text, const std::string& id)
{
    const auto input = create<KSTextInput>(id, text,
                                           TextFormat{.font = AssetManager::getFontName(FontConstants::FONT_FLAT_ID),
                                                      .size = TEXT_SIZE,
                                                      .color = FontConstants::COLOR_DARK_PURPLE});
    // Keeps the text 20 away from the left and right edges, with nothing added above or below.
    input->setPadding(Insets::sides(TEXT_INPUT_DEFAULT_PADDING_HORZ, TEXT_INPUT_DEFAULT_PADDING_VERT));
    input->setBackground(
        create<NineSliceImage>(AssetManager::getTextureByID(Ids::IMG_ALWAYS_LOADED_SEARCH_BG_ID), INLAY_SCALE_9_RECT));
    return input;
}
