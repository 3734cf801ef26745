// Image buttons in one call, and coloured frames that show a layout's makers where everything stands.
#pragma once

#include "framework/graphics/GameSprite.h"
#include "framework/graphics/KSButton.h"
#include "scene/motion/Juggler.h"

namespace KSUIHelper {

// Without a picture of its own (-1) a disabled button looks as at rest, but faint.
Ref<KSButton> createImgButton(const std::string& id, int normalImageId, int pressedImageId, double x = 0, double y = 0,
                              int disabledImageId = -1);
// With a picture on it: centred, and moved by the offset.
Ref<KSButton> createImgOverlayButton(const std::string& id, int normalImageId, int pressedImageId, int disabledImageId,
                                     int overlayImageId, Point offset = {});
// The frames are those of the atlas whose names begin so; without any the button is plain.
Ref<KSButton> createImgOverlayAnimatedButton(const std::string& id, int normalImageId, int pressedImageId,
                                             int disabledImageId, std::string_view animPrefix, int atlasId,
                                             Juggler& juggler, double fps = -1, const Listener& onComplete = {},
                                             GameSprite::AnimState state = GameSprite::ANIM_STATE_LOOP,
                                             Point offset = {});
Ref<KSButton> createTextButton(const std::string& id, int normalImageId, int pressedImageId, const std::string& text,
                               int fontId, double fontSize, std::uint32_t fontColor = 0xFFFFFF, double x = 0,
                               double y = 0);

// Frames around an object and all that it holds, so many levels down. They stay on the stage until somebody removes
// them.
void drawOutlines(const Ref<DisplayObject>& object, int depth = 3);
void drawOutlineForRect(Stage& stage, const Rectangle& area, std::uint32_t color);

} // namespace KSUIHelper
