/*
 * Reads a small skeleton from JSON and plays it on an Armature, either through a Juggler or by
 * calling advanceTime directly. The tests follow the events in the order they are heard, the
 * points that move with the parts, and what happens when a listener starts another animation or
 * releases the armature. Every test but the last uses the same text, CAT, so a change to its times
 * or joints alters the numbers expected below.
 */
#include "scene/motion/Juggler.h"
#include "scene/skeleton/Armature.h"

#include <gtest/gtest.h>

namespace {

// Deliberately untidy: head comes before its parent body, aura names a parent that is no part of
// the rig, and the events of nod are not sorted by time. The reader has to accept all of it.
constexpr std::string_view CAT = R"({"name": "cat",
    "rigs": {"cat_1": [
        {"id": "head", "parent": "body", "joint": [0, -50], "shown": true},
        {"id": "body", "parent": "root", "joint": [0, 0], "shown": true},
        {"id": "eyes_open", "slot": "eyes", "parent": "head", "joint": [0, -60], "shown": true},
        {"id": "eyes_closed", "slot": "eyes", "parent": "head", "joint": [0, -60]},
        {"id": "aura", "parent": "air", "joint": [0, -50]}]},
    "tracks": {
        "nod": {"length": 1, "events": [{"t": 0.5, "name": "down"}, {"t": 1, "name": "up"}, {"t": 0, "name": "start"}],
                "curves": [{"part": "body", "keys": [{"t": 0, "r": 0}, {"t": 0.5, "r": 90, "ease": "lin"}]},
                           {"part": "eyes", "keys": [{"t": 0.5, "show": "closed"}]}]},
        "idle": {"length": 0.5, "loop": true}},
    "animations": {"nod": {"rig": "cat_1", "track": "nod"}, "idle": {"rig": "cat_1", "track": "idle"}}})";

} // namespace

TEST(Skeleton, TellsEveryEventOnceAlsoOnALongFrame)
{
    const auto data = SkeletonData::read(CAT);
    ASSERT_TRUE(data);
    const auto armature = create<Armature>(data, nullptr);
    const auto clock = create<Juggler>();
    clock->add(armature);
    std::vector<std::string> heard;
    const auto hear = [&](Event& event) {
        // Frame events carry their name as data. The two completion events carry none and are
        // noted by their type, so one list shows how they mix.
        heard.push_back(event.data().isNull() ? event.type() : event.data().text());
    };
    armature->addEventListener(Armature::FRAME_EVENT, Listener(hear));
    armature->addEventListener(Armature::COMPLETE, Listener(hear));
    armature->addEventListener(Armature::LOOP_COMPLETE, Listener(hear));

    EXPECT_FALSE(armature->gotoAndPlay("dance"));
    // Two rounds of one second each.
    EXPECT_TRUE(armature->gotoAndPlay("nod", 0, 2));
    // Ends exactly on the event at 0.5. That one has to be told now and not again in the next
    // step.
    clock->advanceTime(0.5);
    clock->advanceTime(0.25);
    // Crosses the end of the first round and the whole second one. Everything in between must be
    // told in order, with the event at t 1 before the completion of its round.
    clock->advanceTime(10);
    EXPECT_EQ(heard,
              (std::vector<std::string>{"start", "down", "up", "loopComplete", "start", "down", "up", "complete"}));
    EXPECT_FALSE(armature->isPlaying());
}

TEST(Skeleton, PointsMoveWithTheirParts)
{
    const auto armature = create<Armature>(SkeletonData::read(CAT), nullptr);
    // No animation has been chosen yet, so there is no rig to look in.
    EXPECT_FALSE(armature->placeOf("head"));
    armature->gotoAndPlay("nod", 0);
    // A step of no length still puts the parts in their places for time 0.
    armature->advanceTime(0);
    EXPECT_EQ(armature->placeOf("head"), (Point{0, -50}));
    armature->advanceTime(0.5);
    // The quarter turn of the body takes the head's joint from (0, -50) to (50, 0).
    EXPECT_NEAR(armature->placeOf("head")->x, 50, 1e-6); // the body lies on its side
    EXPECT_FALSE(armature->placeOf("wing"));
}

TEST(Skeleton, ListenersStartOtherAnimationsAndReleaseTheArmature)
{
    const auto data = SkeletonData::read(CAT);
    auto armature = create<Armature>(data, nullptr);
    const auto clock = create<Juggler>();
    clock->add(armature);
    // Starts the next animation while the end of the last one is still being told.
    armature->addEventListener(Armature::COMPLETE, Listener([&](Event&) { armature->gotoAndPlay("idle"); }));
    armature->addEventListener(Armature::LOOP_COMPLETE, Listener([&](Event&) {
                                   armature->dispose();
                                   // Clears the variable that the listener captured by reference,
                                   // in the middle of the armature's own event.
                                   armature.reset();
                               }));
    armature->gotoAndPlay("nod");
    // Nod ends after 1 second, which leaves idle at most 0.4, too little for its round of 0.5. The
    // next 0.6 completes a round in any case.
    clock->advanceTime(1.4);
    EXPECT_EQ(armature->currentAnimation(), "idle");
    clock->advanceTime(0.6);
    EXPECT_FALSE(armature);
}

TEST(Skeleton, DamagedFilesSayWhatIsWrong)
{
    const std::string_view files[] = {
        "", "{}", "x\x9cgarbage", R"({"rigs": {}, "tracks": {"a": {"length": 0}}})",
        R"({"tracks": {}, "rigs": {"a": [{"id": "b", "parent": "b"}]}, "animations": {}})"};
    for (const std::string_view file : files) {
        std::string error;
        EXPECT_FALSE(SkeletonData::read(file, &error)) << file;
        EXPECT_FALSE(error.empty()) << file;
    }
}
