// A small bubble beside an object, with an arrow that points at it. It follows the object, keeps itself on the stage,
// lies above everything else, takes no touches, and ends with the object or by dispose().
#pragma once

#include "scene/controls/Control.h"

#include <array>

enum class Side { Left, Above, Right, Below };
// From "left", "up", "right" or "down"; below the object for anything else.
Side sideNamed(std::string_view name);

// Without a background the bubble is a plain light box.
struct BubbleSkin {
    Ref<DisplayObject> background;
    // By the bubble's edge on which it sits: left, top, right, bottom; it points away from the bubble.
    std::array<Ref<DisplayObject>, 4> arrows;
    double arrowGap = 0;              // below 0 the arrow overlaps the bubble
    Insets margin = Insets::even(16); // around the content
};

class CalloutBubble : public Control {
public:
    // Shown at once on the object's stage; none when the object is on no stage.
    static Ref<CalloutBubble> show(const Ref<DisplayObject>& content, const Ref<DisplayObject>& origin, Side side,
                                   BubbleSkin skin = {});

    CalloutBubble(Ref<DisplayObject> content, WeakRef<DisplayObject> origin, Side side, BubbleSkin skin);
    void init() override;

protected:
    Point measure() override;

private:
    void onFrame(Event& event);
    void follow(const DisplayObject& origin);

    Ref<DisplayObject> mContent, mArrow;
    WeakRef<DisplayObject> mOrigin;
    Side mSide;
    BubbleSkin mSkin;
};
