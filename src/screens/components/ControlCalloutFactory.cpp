/*
 * Shows a text in a bubble below a target. The text becomes a wrapping label, makeSkin builds the
 * bubble's look afresh for each call, and CalloutBubble::show joins them and may return none.
 */
#include "screens/components/ControlCalloutFactory.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "screens/components/ControlLabelFactory.h"

namespace {

// Columns 8 to 23 and rows 24 to 57 stretch; the borders around them keep their size.
constexpr Rectangle CALLOUT_SCALE_9_GRID = {8, 24, 15, 33}; // the middle of its skin
constexpr double SMALLEST_SIZE = 48;
constexpr double MARGIN = 16;
constexpr double ARROW_GAP = -5; // it overlaps the bubble's edge

BubbleSkin makeSkin()
{
    const auto background = create<NineSliceImage>(
        AssetManager::getTextureByID(Ids::IMG_ALWAYS_LOADED_CALLOUT_BACKGROUND_SKIN_ID), CALLOUT_SCALE_9_GRID);
    background->setWidth(SMALLEST_SIZE);
    background->setHeight(SMALLEST_SIZE);
    // The arrows stand in the order left, top, right, bottom, and nothing but the position tells
    // them apart.
    return {.background = background,
            .arrows = {AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_CALLOUT_ARROW_LEFT_SKIN_ID),
                       AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_CALLOUT_ARROW_TOP_SKIN_ID),
                       AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_CALLOUT_ARROW_RIGHT_SKIN_ID),
                       AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_CALLOUT_ARROW_BOTTOM_SKIN_ID)},
            .arrowGap = ARROW_GAP,
            .margin = Insets::even(MARGIN)};
}

} // namespace

Ref<CalloutBubble> ControlCalloutFactory::createDetaultTextCallout(const std::string& text,
                                                                   const Ref<DisplayObject>& target)
{
    const Ref<Label> label = ControlLabelFactory::createDefaultLabel(text, HAlign::Center);
    label->setWrap(true);
    // Only a limit, not a fixed width, so a short text can keep its bubble narrow.
    label->setLimits({.maxWidth = TEXT_MAX_WIDTH});
    const Ref<CalloutBubble> bubble = CalloutBubble::show(label, target, Side::Below, makeSkin());
    // Callers get the null passed on and must check for it too.
    if (bubble)
        bubble->validate();
    return bubble;
}
