/*
 * Plays a crowded stage at random to see whether objects survive being released or moved in the
 * middle of their own events. Playground::run sends touches, time and frames to the stage, and the
 * listeners and tweens these reach call meddle, which changes the same stage and so sets off
 * further events. The random numbers start from a fixed seed, so that a failure can be met again.
 */
#include "scene/Quad.h"
#include "scene/Stage.h"
#include "scene/motion/Juggler.h"

#include <gtest/gtest.h>

#include <random>

namespace {

// Screens, their buttons and tweens that, whenever they are told of anything, take away, end or make one another.
class Playground : public Object {
public:
    void init() override { fill(); }

    void run(int frames)
    {
        for (int frame = 0; frame < frames; ++frame) {
            const Point where{number(640.0), number(960.0)};
            // Three fingers with phases in any order, so touches also end that never began, or
            // begin twice.
            stage->touch(number(3), static_cast<TouchPhase>(number(5)), where);
            juggler->advanceTime(0.016);
            stage->enterFrame();
            stage->drawFrame(renderer);
            if (number(50) == 0)
                stage->cancelTouches();
            if (number(4) == 0)
                fill();
            // Takes the lowest screen away, one a frame at most, which keeps the stage from
            // growing without bound as fill goes on adding.
            if (stage->numChildren() > 8)
                stage->childAt(0)->dispose();
        }
    }

    const Ref<Stage> stage = create<Stage>();
    int meddled = 0;

private:
    // Gives 0 to below - 1. The bound must not be 0, which is why meddle asks for children first.
    // A literal such as 400.0 picks the other overload, which gives fractions in steps of a
    // thousandth of the bound.
    int number(int below) { return static_cast<int>(mRandom() % static_cast<unsigned>(below)); }
    double number(double below) { return below * (mRandom() % 1000) / 1000; }

    void fill()
    {
        const auto screen = create<Container>();
        for (int i = 0; i < 4; ++i) {
            const auto button = screen->addChild(create<Quad>(300, 300));
            button->setPosition(number(400.0), number(700.0));
            for (const char* type :
                 {TouchEvent::TOUCH, Stage::ADDED_TO_STAGE, Stage::REMOVED_FROM_STAGE, Stage::ENTER_FRAME})
                button->addEventListener(type, Listener(this, &Playground::meddle));
            // At 0.3 seconds or less, the tweens end while their buttons may be on the stage,
            // taken off or already disposed of.
            juggler->tween(button, number(0.3), {{"alpha", 0.5}, {"x", 100}})->onComplete =
                Callback<>(this, &Playground::meddle);
        }
        screen->addEventListener(TouchEvent::TOUCH, Listener(this, &Playground::meddle));
        stage->addChild(screen);
    }

    void meddle()
    {
        // Three gates: at most four calls inside one another, one in eight of the rest, and never
        // on an empty stage.
        if (mDepth > 3 || number(8) != 0 || stage->numChildren() == 0)
            return;
        ++mDepth;
        ++meddled;
        // The cast holds because fill puts nothing but Containers on the stage; case 5 below adds
        // a button to a screen, never to the stage itself.
        const auto screen = std::static_pointer_cast<Container>(stage->childAt(number(stage->numChildren())));
        // Held by a Ref, so the button outlives whatever the chosen case does to its screen. It
        // may be empty if the screen has lost children.
        const Ref<DisplayObject> button = screen->childAt(number(4));
        switch (number(7)) {
        case 0:
            screen->dispose();
            break;
        case 1:
            stage->removeChild(screen.get());
            break;
        case 2:
            screen->removeChildren(true);
            break;
        case 3:
            // Puts the screen lowest, where run takes the next one to dispose of.
            stage->setChildIndex(screen.get(), 0);
            break;
        case 4:
            juggler->removeTweens(button.get());
            break;
        case 5:
            if (button)
                std::static_pointer_cast<Container>(stage->childAt(0))->addChild(button);
            break;
        default:
            fill();
        }
        --mDepth;
    }

    const Ref<Juggler> juggler = create<Juggler>();
    SilentRenderer renderer;
    std::mt19937 mRandom{7};
    int mDepth = 0;
};

} // namespace

// What would go wrong here is found by the sanitizers.
TEST(Release, ObjectsEndOneAnotherFromInsideTheirOwnCalls)
{
    const auto playground = create<Playground>();
    playground->run(3000);
    // Guards the test itself: if the events stopped arriving, the run would pass without having
    // tried anything.
    EXPECT_GT(playground->meddled, 1000);
    // The removal events sent here can still reach meddle, which may add new screens; the stage
    // has to end up empty all the same.
    playground->stage->dispose();
    EXPECT_EQ(playground->stage->numChildren(), 0);
}
