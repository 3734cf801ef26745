// A stage drawn into memory, with a few pictures and a font, for tests that look.
#pragma once

#include "platform/Window.h"
#include "scene/BitmapFont.h"
#include "scene/Stage.h"
#include "scene/TextureAtlas.h"

class Canvas {
public:
    Canvas();

    Renderer& renderer() { return mWindow->renderer(); }
    Window& window() { return *mWindow; }

    // "disc": white, 32 across. "corners": red, green; blue, yellow, 32 across. "trimmed": a red 8 x 8 in the middle of
    // a frame of 16. "panel": a blue frame of 4 around white, 24 across.
    Ref<TextureAtlas> atlas;
    // Capitals and digits of 3 x 5 dots, each 4 units; 28 to a line.
    Ref<BitmapFont> font;

    const Pixels& paint(const Ref<Stage>& stage); // saved as $PICTURES/NAME-OF-TEST.png when PICTURES is set
    std::uint32_t colorAt(int x, int y) const;    // 0xRRGGBB of what was painted last

private:
    Ref<Window> mWindow;
    Pixels mPainted;
};
