/*
 * Plays skeleton animations and checks which one runs at a given moment and when its callback is
 * told. The fixture builds a figure with three animations of one second; after moves the skeleton
 * clock on and returns the current animation, and the callbacks made by tell add to one shared
 * text, so their order and number can be compared together.
 */
#include "framework/assets/AssetManager.h"
#include "framework/graphics/SkeletonHelper.h"
#include "scene/skeleton/SkeletonData.h"

#include <gtest/gtest.h>

namespace {

// A figure whose animations take a second; "idle" goes on without end.
class Figure : public testing::Test {
protected:
    Figure()
    {
        // The data must be there before getAnim. Without it there would still be a figure, but one
        // with no animations, like the ghost further down.
        AssetManager::addData(Ids::DATA_ANIMS_FOOD_DAT_ID, SkeletonData::read(R"({"name": "can",
            "rigs": {"can": [{"id": "can"}]},
            "tracks": {"once": {"length": 1}, "loop": {"length": 1, "loop": true}},
            "animations": {"pop": {"rig": "can", "track": "once"}, "off": {"rig": "can", "track": "once"},
                           "idle": {"rig": "can", "track": "loop"}}})"));
        figure = SkeletonHelper::getAnim(AnimAtlasConfig::FOOD_ID, "idle", *skeletons, 10, 20);
    }
    ~Figure() override { AssetManager::deinit(); }

    Callback<> tell(const std::string& what)
    {
        return [this, what] { told += what + " "; };
    }
    // What plays after so many seconds.
    std::string after(double seconds)
    {
        // The seconds go straight to the skeleton clock; the manual clock beneath it isn't moved.
        skeletons->advanceTime(seconds);
        return figure->getCurrentAnimTrackId();
    }

    ManualClock clock;
    Ref<SkeletonClock> skeletons = create<SkeletonClock>(clock);
    Ref<SkeletonAnim> figure;
    std::string told;
};

} // namespace

TEST_F(Figure, PlaysOneAnimationAfterAnother)
{
    figure->playAnim("pop", tell("popped"));
    figure->queueAnim("idle", tell("idled"));
    figure->queueAnim("off", tell("off"));
    EXPECT_EQ(after(0.5), "pop");
    // 0.5 + 0.6 = 1.1 seconds, so pop ended at 1 and idle took over. Though idle loops, it gives
    // way after one round, because off is waiting.
    EXPECT_EQ(after(0.6), "idle");
    EXPECT_EQ(after(1), "off");
    EXPECT_EQ(told, "popped idled ");
    after(5);
    EXPECT_EQ(told, "popped idled off ");

    // One that is queued while something else goes on gets its turn, and is told of only then.
    figure->playAnim("idle");
    after(1.5);
    figure->queueAnim("pop", tell("again"));
    // idle has run for 1.7 seconds and finishes its second round first. After 0.4 more it is past
    // 2, and pop begins.
    EXPECT_EQ(after(0.2), "idle");
    EXPECT_EQ(after(0.4), "pop");
    EXPECT_EQ(told, "popped idled off ");
    after(1);
    EXPECT_EQ(told, "popped idled off again ");
}

TEST_F(Figure, TellsOnceOfAnAnimationThatItDoesNotHave)
{
    figure->playAnim("fly", tell("flown"));
    EXPECT_EQ(told, "flown ");
    figure->queueAnim("pop");
    figure->queueAnim("swim", tell("swum"));
    // The figure is disposed from inside its own callback while time is being advanced, and the
    // later calls of after must bear that.
    figure->queueAnim("off", [this] { figure->dispose(); });
    after(1);
    after(1);
    EXPECT_EQ(told, "flown swum ");
    after(5);

    // Without files there is a figure all the same.
    const auto ghost = SkeletonHelper::getAnim(AnimAtlasConfig::GATE_ID, "break", *skeletons);
    // The callback comes at once, so whoever waits for the end of an animation isn't left waiting.
    ghost->playAnim("break", tell("broken"));
    EXPECT_EQ(told, "flown swum broken ");
}

TEST_F(Figure, HoldsAPose)
{
    figure->gotoFrameAtPercent("pop", 0.5, true);
    after(3);
    // Half of a one-second track, unmoved by the 3 seconds that passed. 0.5 and 0.75 are exact as
    // binary fractions, so they may be compared with EXPECT_EQ.
    EXPECT_EQ(figure->armature()->currentTime(), 0.5);
    figure->resume();
    after(0.25);
    EXPECT_EQ(figure->armature()->currentTime(), 0.75);
    // The beginning of a name is enough: only "pop" exists.
    EXPECT_TRUE(figure->hasAnim("po"));
    EXPECT_FALSE(figure->hasAnim("po", "_gold"));
}
