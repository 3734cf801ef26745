// An image button with an id: it is drawn smaller while it is pressed, and it may show a hint under a resting pointer.
#pragma once

#include "framework/graphics/ButtonId.h"
#include "scene/Image.h"
#include "scene/TextField.h"
#include "scene/controls/ButtonPress.h"
#include "scene/controls/CalloutBubble.h"
#include "scene/controls/Label.h"

class KSButton : public Container, public ButtonId {
public:
    static constexpr auto TRIGGERED = "triggered";                           // bubbles, as the next
    static constexpr auto EVENT_BUTTON_UNCLICKED = "EVENT_BUTTON_UNCLICKED"; // a press that came to nothing

    enum State { UP_STATE, OVER_STATE, DOWN_STATE, DISABLED_STATE, NUM_STATES };

    // Without a picture of their own, down looks like up, over like down, and disabled like up but faint.
    KSButton(std::string id, Ref<Texture> up, std::string text = {}, Ref<Texture> down = nullptr,
             Ref<Texture> over = nullptr, Ref<Texture> disabled = nullptr);
    void init() override;

    State state() const { return mState; }
    const Ref<Texture>& texture(State state) const { return mTextures[state]; }
    void setTexture(State state, Ref<Texture> texture); // seen at once in that state
    TextField& textField() { return *mText; }           // as large as the picture

    bool enabled() const { return mEnabled; }
    void setEnabled(bool enabled) override;
    void setLabel(std::string_view text) override { mText->setText(text); }

    // Opens beside the button ("left", "up", "right", "down") when the pointer has rested on it for so many
    // milliseconds.
    void addCallout(std::string text, std::string_view direction, double delay);

    double mDownScale = 0.9; // as it is drawn while it is pressed
    int mTouchPadding = -1;  // wider by this on every side for touches; -1: what is seen counts

    DisplayObject* hitTest(Point point) override;

protected:
    void render(Painter& painter) override;
    void onDispose() override;

private:
    void onTouch(Event& event);
    void onRemoved(); // what was pressed is forgotten
    void onFrame(Event& event);
    void show(State state);
    void openCallout();
    void closeCallout();

    std::array<Ref<Texture>, NUM_STATES> mTextures;
    double mDisabledAlpha;
    State mState = UP_STATE;
    ButtonPress mPress;
    bool mEnabled = true;

    Ref<Container> mContents = create<Container>();
    Ref<Image> mBackground;
    Ref<TextField> mText;

    std::string mCalloutText;
    Side mCalloutSide = Side::Below;
    double mCalloutDelay = -1; // below 0: none
    double mRested = 0;        // milliseconds
    Ref<CalloutBubble> mCallout;
};
