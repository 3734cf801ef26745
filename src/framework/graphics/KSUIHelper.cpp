/*
 * Turns texture ids into ready buttons, and lays coloured frames over the stage. The button
 * functions share makeButton for the pictures, and then add what is special to them: a position, a
 * text style or an overlay, which putOnto centres. An animated overlay also goes onto the caller's
 * juggler. For the frames, drawOutlines walks down from an object by calling itself, and each
 * object's bounds become four thin quads that are children of the stage.
 */
#include "framework/graphics/KSUIHelper.h"

#include "framework/assets/AssetManager.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "scene/Stage.h"

namespace {

// A negative id stands for no picture, so the AssetManager isn't asked for it.
Ref<Texture> picture(int id) { return id < 0 ? nullptr : AssetManager::getTextureByID(id); }

Ref<KSButton> makeButton(const std::string& id, int normal, int pressed, int disabled, const std::string& text = {})
{
    return create<KSButton>(id, picture(normal), text, picture(pressed), nullptr, picture(disabled));
}

void putOnto(KSButton& button, const Ref<DisplayObject>& object, Point offset)
{
    // With an offset of 10, an object 50 wide on a button 200 wide gets x = (200 - 50) / 2 + 10 =
    // 85.
    object->setPosition((button.width() - object->width()) / 2 + offset.x,
                        (button.height() - object->height()) / 2 + offset.y);
    object->touchable = false;
    button.addChild(object);
}

} // namespace

Ref<KSButton> KSUIHelper::createImgButton(const std::string& id, int normalImageId, int pressedImageId, double x,
                                          double y, int disabledImageId)
{
    const Ref<KSButton> button = makeButton(id, normalImageId, pressedImageId, disabledImageId);
    button->setPosition(x, y);
    return button;
}

Ref<KSButton> KSUIHelper::createImgOverlayButton(const std::string& id, int normalImageId, int pressedImageId,
                                                 int disabledImageId, int overlayImageId, Point offset)
{
    const Ref<KSButton> button = makeButton(id, normalImageId, pressedImageId, disabledImageId);
    putOnto(*button, AssetManager::getImageByID(overlayImageId), offset);
    return button;
}

Ref<KSButton> KSUIHelper::createImgOverlayAnimatedButton(const std::string& id, int normalImageId, int pressedImageId,
                                                         int disabledImageId, std::string_view animPrefix, int atlasId,
                                                         Juggler& juggler, double fps, const Listener& onComplete,
                                                         GameSprite::AnimState state, Point offset)
{
    const Ref<KSButton> button = makeButton(id, normalImageId, pressedImageId, disabledImageId);
    const Ref<TextureAtlas> atlas = AssetManager::getAtlas(atlasId);
    // A missing atlas and a prefix without frames both end in a null overlay, and the button is
    // returned without one.
    if (const auto overlay =
            atlas ? KSUtils::gameSpriteFromPrefix(animPrefix, *atlas, fps, onComplete, state) : nullptr) {
        putOnto(*button, overlay, offset);
        juggler.add(overlay);
    }
    return button;
}

Ref<KSButton> KSUIHelper::createTextButton(const std::string& id, int normalImageId, int pressedImageId,
                                           const std::string& text, int fontId, double fontSize,
                                           std::uint32_t fontColor, double x, double y)
{
    const Ref<KSButton> button = makeButton(id, normalImageId, pressedImageId, -1, text);
    button->textField().setFontName(AssetManager::getFontName(fontId));
    button->textField().setFontSize(fontSize);
    button->textField().color = fontColor;
    button->setPosition(x, y);
    return button;
}

void KSUIHelper::drawOutlines(const Ref<DisplayObject>& object, int depth)
{
    constexpr std::uint32_t COLORS[] = {0xFF0000, 0x00FF00, 0x007FFF, 0xFF7F00, 0xFF00FF}; // one for each level
    Stage* stage = object->stage();
    // The bounds are taken in the stage's coordinates, so an object that isn't on a stage can't be
    // framed.
    if (!stage)
        return;
    // The depth counts down, so the colour tells how many levels are left: from 3, the object gets
    // 0xFF7F00, its children 0x007FFF, and the last level, at 0, red.
    drawOutlineForRect(*stage, object->bounds(stage), COLORS[static_cast<std::size_t>(depth) % std::size(COLORS)]);
    if (const auto* container = dynamic_cast<const Container*>(object.get()); container && depth > 0)
        for (const Ref<DisplayObject>& child : container->children())
            drawOutlines(child, depth - 1);
}

void KSUIHelper::drawOutlineForRect(Stage& stage, const Rectangle& area, std::uint32_t color)
{
    constexpr double LINE = 2;
    // The lines lie inside the area: one that begins at y = 20 and is 50 high has its lower line
    // at 70 - 2 = 68.
    const Rectangle sides[] = {{area.x, area.y, area.width, LINE},
                               {area.x, area.bottom() - LINE, area.width, LINE},
                               {area.x, area.y, LINE, area.height},
                               {area.right() - LINE, area.y, LINE, area.height}};
    for (const Rectangle& side : sides) {
        const auto line = stage.addChild(create<Quad>(side.width, side.height, color));
        line->setPosition(side.x, side.y);
        // The lines cover what they frame and mustn't catch its touches.
        line->touchable = false;
    }
}
