// The root of all that is shown: passes touches and keys to the objects and draws them.
#pragma once

#include "platform/KeyboardEvent.h"
#include "scene/Container.h"
#include "scene/TouchEvent.h"

class Stage : public Container {
public:
    static constexpr auto ADDED_TO_STAGE = "addedToStage";
    static constexpr auto REMOVED_FROM_STAGE = "removedFromStage";
    static constexpr auto ENTER_FRAME = "enterFrame";
    static constexpr auto WHEEL = "wheel";

    std::uint32_t color = 0xFFFFFF;

    // Its size in design units and the pixels of the target that it fills.
    void setView(double width, double height, const PixelArea& viewport);
    double stageWidth() const { return mWidth; }
    double stageHeight() const { return mHeight; }
    double contentScale() const { return mWidth > 0 ? mViewport.width / mWidth : 1; }
    const PixelArea& viewport() const { return mViewport; }
    Point toStage(double pixelX, double pixelY) const; // from pixels of the target

    // Input, in stage units, at the moment it happens.
    void touch(int id, TouchPhase phase, Point where);
    void cancelTouches();
    bool isTouched() const; // a finger is down, which may only hold the phone
    double secondsUntouched() const { return mSecondsUntouched; } // since a finger came, moved or left
    // Gives a touch to another object, such as a list that begins to scroll: its target hears that it was cancelled,
    // and the rest of it goes to the taker.
    void takeTouch(int id, const Ref<DisplayObject>& taker);
    // Tells the object under the mouse, and all that hold it, how far the wheel moves toward a content's end.
    void wheel(double distance);
    void key(std::string_view type, int charCode, int keyCode, bool shift);

    // The pointer rests on an object that asks for a hand.
    bool isOverHandCursor() const;

    // Tells every object on the stage that a frame begins; the event's data is the seconds since the last one.
    void enterFrame(double seconds = 1.0 / 60);
    void drawFrame(Renderer& renderer);                                    // between the renderer's begin and end
    int drawCalls() const { return mPainter ? mPainter->drawCalls() : 0; } // in the last frame

    DisplayObject* hitTest(Point point) override; // itself where nothing else is

protected:
    void onDispose() override;

private:
    void send(const Touch& changed);

    double mWidth = 640, mHeight = 960;
    PixelArea mViewport{0, 0, 640, 960};
    std::vector<Touch> mTouches;
    double mSecondsUntouched = 0;
    Ref<DisplayObject> mHovered;
    std::vector<Ref<DisplayObject>> mFrameListeners; // kept for its memory
    std::unique_ptr<Painter> mPainter;
};
