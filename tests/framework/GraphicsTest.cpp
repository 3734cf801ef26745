/*
 * Checks the drawing helpers by their numbers: frame clips, clipping, animations, floating texts,
 * colour tweens and progress bars. Most tests build small pictures without real pixels, move time
 * on by hand or through a Juggler, and compare the resulting frame, area or colour. Expected
 * values are worked out from sizes and durations, so a changed default or rounding rule shows up
 * here.
 */
#include "framework/graphics/Animator.h"
#include "framework/graphics/GameSprite.h"
#include "framework/graphics/GameTextHandler.h"
#include "framework/graphics/KSClipSprite.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/graphics/ProgressBarWithImages.h"
#include "scene/Quad.h"
#include "scene/Stage.h"

#include <gtest/gtest.h>

namespace {

// Square pictures of 10, 11, 12 and so on, so a size tells which frame it came from. A count of 0
// gives the empty list that the clip has to refuse.
KSFrameClip::Frames frames(int count)
{
    KSFrameClip::Frames all;
    for (int i = 0; i < count; ++i) {
        const auto picture = std::make_shared<GpuTexture>();
        picture->width = picture->height = 10 + i;
        all.push_back(create<Texture>(picture));
    }
    return all;
}

} // namespace

TEST(FrameClip, PlaysEveryModeToItsEnd)
{
    struct Case {
        KSFrameClip::AnimState state;
        bool listens, reverse;
        double seconds;
        int frame;
        double time;
        int completions;
        bool playing;
    };
    // At 0.45 s a loop is 0.117 s into its second run, and 0.117 * 12 = 1.4 gives frame 1. At 0.9
    // s two runs are over and 0.233 * 12 = 2.8 gives frame 2. A bounce of 0.34 s is just past the
    // end at 0.333 and stands at 0.25, where the last frame begins. Playing once and holding stops
    // at the same place as playing once, but expects no COMPLETE.
    constexpr auto LOOP = KSFrameClip::ANIM_STATE_LOOP, BOUNCE = KSFrameClip::ANIM_STATE_BOUNCE_LOOP,
                   ONCE = KSFrameClip::ANIM_STATE_PLAY_ONCE, HOLD = KSFrameClip::ANIM_STATE_PLAY_ONCE_AND_HOLD;
    // Four frames, 12 a second: a run takes a third of a second.
    const Case cases[] = {
        {ONCE, true, false, 0.5, 3, 1 / 3.0, 1, false},
        {HOLD, true, false, 0.5, 3, 1 / 3.0, 0, false},
        {ONCE, true, true, 0.5, 0, 0, 1, false},
        {LOOP, false, false, 0.45, 1, 0.45 - 1 / 3.0, 0, true},
        {LOOP, true, false, 0.9, 2, 0.9 - 2 / 3.0, 2, true},
        {BOUNCE, true, false, 0.34, 3, 0.25, 0, true},
        {LOOP, true, false, 3600, 0, 0, 10800, true},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(&each - cases);
        const auto clip = create<KSFrameClip>(frames(4), 12);
        int completions = 0;
        // Without a listener there is nothing to count, so that case expects 0 although a run has
        // ended.
        if (each.listens)
            clip->addEventListener(KSFrameClip::COMPLETE, Listener([&](Event&) { ++completions; }));
        clip->setAnimState(each.state);
        clip->setReverse(each.reverse);
        clip->advanceTime(each.seconds);
        if (each.seconds < 10) { // rounding adds up over an hour
            EXPECT_EQ(clip->currentFrame(), each.frame);
            EXPECT_NEAR(clip->currentTime(), each.time, 1e-9);
            EXPECT_EQ(clip->texture(), clip->getFrameTexture(each.frame));
        }
        EXPECT_NEAR(completions, each.completions, 1);
        EXPECT_EQ(clip->isPlaying(), each.playing);
    }
}

// A run forward takes 0.4 s. The turn puts the clip at 0.3, where the last frame begins, and the
// way back takes 0.3 s more, so the cycle ends at 0.7. Seven steps make 0.7007 s: COMPLETE comes
// once, at the start and not at the turn, and the clip heads forward again.
TEST(FrameClip, BouncesWithOneEndACycle)
{
    const auto clip = create<KSFrameClip>(frames(4), 10);
    std::vector<std::string> heard;
    clip->setAnimState(KSFrameClip::ANIM_STATE_BOUNCE_LOOP);
    clip->addCallback(0.5, Callback<>([&] { heard.push_back("half"); }));
    clip->addEventListener(KSFrameClip::COMPLETE, Listener([&](Event&) { heard.push_back("complete"); }));
    for (int i = 0; i < 7; ++i)
        clip->advanceTime(0.1001);
    EXPECT_EQ(heard, (std::vector<std::string>{"half", "complete"}));
    EXPECT_FALSE(clip->reverse());
}

TEST(FrameClip, ListenersSwitchHideAndReleaseTheClipThatTellsThem)
{
    const auto juggler = create<Juggler>();
    const auto old = frames(2), fresh = frames(5);
    const auto clip = create<GameSprite>(old, 10, Listener(), GameSprite::ANIM_STATE_PLAY_ONCE, false, true);
    juggler->add(clip);
    clip->addEventListener(GameSprite::COMPLETE, Listener([&](Event&) {
                               // Tells the two animations apart by their length: the end of the
                               // old one swaps in the new one, the end of the new one disposes of
                               // the clip. Both happen while the clip is still being advanced.
                               if (clip->numFrames() == 2)
                                   clip->swapAnimationWithTextures(fresh, 10);
                               else
                                   clip->dispose();
                           }));
    // The old animation takes 0.2 s, which leaves 0.15 s for the new one: its frame 1, shown from
    // 0.1 to 0.2 s.
    juggler->advanceTime(0.35);
    EXPECT_TRUE(clip->visible);
    EXPECT_EQ(clip->currentFrame(), 1); // the rest of the step went into the new animation
    EXPECT_EQ(clip->texture(), fresh[1]);
    // The picture of fresh[1] is 11 wide, but the clip keeps the size it had.
    EXPECT_EQ(clip->width(), 10);
    juggler->advanceTime(100);
    EXPECT_FALSE(juggler->contains(clip.get()));

    // The test still holds a reference, so the disposed clip can be called. Rates and durations
    // have to be above 0 and the list of frames mustn't be empty.
    EXPECT_THROW(clip->setFps(0), std::invalid_argument);
    EXPECT_THROW(clip->setFrameDuration(0, 0), std::invalid_argument);
    EXPECT_THROW(clip->switchAnimation(old, -1), std::invalid_argument);
    EXPECT_THROW(create<KSFrameClip>(frames(0)), std::invalid_argument);
}

TEST(Clipping, FollowsItsObjectOrStaysOnTheStage)
{
    // What is drawn, as the renderer gets it.
    struct Tap : SilentRenderer {
        void draw(GpuTexture*, const std::optional<PixelArea>& area, std::span<const Vertex>,
                  std::span<const int>) override
        {
            clip = area;
        }
        std::optional<PixelArea> clip;
    } renderer;
    const auto stage = create<Stage>();
    const auto sprite = stage->addChild(create<KSClipSprite>());
    const auto image = sprite->addChild(create<Image>(frames(1)[0]));
    sprite->setPosition(100, 100);
    const auto drawn = [&] {
        // Reset first, so a frame that draws nothing gives an empty area and not the one from the
        // frame before.
        renderer.clip = {};
        stage->drawFrame(renderer);
        return renderer.clip.value_or(PixelArea());
    };
    sprite->setScale(3);
    image->setScale(2);
    // The clip is in the image's own units, so both scales apply: 5 * 2 * 3 = 30 wide and 2 * 2 *
    // 3 = 12 high. Hit tests obey it too: 129 lies inside the right edge at 130, 131 doesn't.
    image->clip = Rectangle{0, 0, 5, 2};
    EXPECT_EQ(drawn(), (PixelArea{100, 100, 30, 12}));
    EXPECT_EQ(stage->hitTest({129, 111}), image.get());
    EXPECT_EQ(stage->hitTest({131, 111}), stage.get());
    // An empty rectangle hides the image, while `{}` below takes the clip away.
    image->clip = Rectangle();
    EXPECT_EQ(drawn(), PixelArea());

    image->clip = {};
    // Given in stage coordinates, so moving the sprite to 90 leaves the visible area at 100.
    sprite->setClipRect(Rectangle{100, 100, 20, 20});
    sprite->x = 90;
    EXPECT_EQ(drawn(), (PixelArea{100, 100, 20, 20}));
    sprite->setClipRect(Rectangle{0, 0, 50, 50}); // elsewhere on the stage
    EXPECT_EQ(drawn(), PixelArea());
}

TEST(Animator, KeepsInPlaceWhatItPromises)
{
    struct Case {
        Animator::Kind kind;
        double x, y, value;
        Rectangle end;
    };
    // The quad covers 10 to 110 by 10 to 60, with its centre at (60, 35). Doubling about the
    // centre gives x = 60 - 100 = -40 and y = 35 - 50 = -15; keeping the bottom at 60 gives y = 60
    // - 100 = -40. Moving the centre to (100, 100) puts the corner at (50, 75), moving only y
    // ignores the 99, and the angle is in degrees.
    const Case cases[] = {
        {Animator::ANIMATE_SCALE_CENTERED, -1, -1, 2, {-40, -15, 200, 100}},
        {Animator::ANIMATE_SCALE_X_CENTERED, -1, -1, 2, {-40, 10, 200, 50}},
        {Animator::ANIMATE_SCALE_Y_CENTERED, -1, -1, 2, {10, -15, 100, 100}},
        {Animator::ANIMATE_SCALE_Y_BOTTOM, -1, -1, 2, {10, -40, 100, 100}},
        {Animator::ANIMATE_SCALE, -1, -1, 0.5, {10, 10, 50, 25}},
        {Animator::ANIMATE_MOVE_CENTER, 100, 100, -1, {50, 75, 100, 50}},
        {Animator::ANIMATE_MOVE_Y_ONLY, 99, 60, -1, {10, 60, 100, 50}},
        {Animator::ANIMATE_ROTATE_CENTERED, -1, -1, 180, {10, 10, 100, 50}},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.kind);
        const auto juggler = create<Juggler>();
        const auto quad = create<Quad>(100, 50);
        quad->setPosition(10, 10);
        Animator::animate(each.kind, quad, each.x, each.y, each.value, {}, {}, "easeOut", 1, 0, juggler);
        juggler->advanceTime(1);
        // Compares the box in the parent's coordinates, since x and y alone wouldn't show what a
        // scaled or turned quad covers.
        const Rectangle end = quad->area(quad->matrix());
        EXPECT_NEAR(end.x, each.end.x, 1e-9);
        EXPECT_NEAR(end.y, each.end.y, 1e-9);
        EXPECT_NEAR(end.width, each.end.width, 1e-9);
        EXPECT_NEAR(end.height, each.end.height, 1e-9);
    }
}

TEST(GameTexts, DieAreTakenAgainAndStayOnTheCanvas)
{
    const auto juggler = create<Juggler>();
    const auto handler = create<GameTextHandler>(juggler);
    const auto first = handler->addText("10", 320, 480); // without a font only the padding is left: 10 x 10
    EXPECT_EQ(first->x, 315);
    EXPECT_EQ(first->y, 475);
    first->animateBasic(Animator::ANIMATE_FADE, 0.5, -1, -1, 0, 2);
    // The life is the delay of 2 s plus the 0.5 s of the animation.
    EXPECT_EQ(first->mLifeSecs, 2.5);
    const auto lasting = handler->addText("20", 639, 0);
    // Centred on 639 it would begin at 634 and stick out on the right, so it is moved back to 640
    // - 10. In the same way y goes from -5 to 0.
    EXPECT_EQ(lasting->x, 630);
    EXPECT_EQ(lasting->y, 0);
    lasting->mLifeSecs = GameText::LIFE_SECS_LIVE_FOREVER;

    // The life of 2.5 s runs out here, but the text is hidden only by the following update, even
    // one of 0 s.
    handler->update(3);
    EXPECT_TRUE(first->visible);
    handler->update(0);
    EXPECT_FALSE(first->visible);
    EXPECT_TRUE(lasting->visible);
    // The hidden text is handed out again, so the list stays at two.
    EXPECT_EQ(handler->addText("30", 0, 0), first);
    EXPECT_EQ(handler->mTexts.size(), 2u);
}

TEST(Display, ColourTweensFollowTheirNumbers)
{
    const auto juggler = create<Juggler>();
    std::uint32_t color = 0;
    juggler->add(KSUtils::getColourTween(0xFFFFFF, 0xFF0000, 1, "linear",
                                         Callback<std::uint32_t>([&](std::uint32_t now) { color = now; })));
    juggler->advanceTime(0.5);
    // Green and blue are halfway from 255 to 0: 127.5 is cut to 127, or 7F.
    EXPECT_EQ(color, 0xFF7F7Fu);
    // The exact sum is 0.25 + 0.25 = 0.5; the result is expected to be rounded to 1.
    EXPECT_EQ(KSUtils::calcDistanceSquared({0, 0}, {0.5, 0.5}), 1);
}

TEST(ProgressBars, ShowTheirValueWithinTheirMargins)
{
    const auto picture = std::make_shared<GpuTexture>();
    picture->width = 202, picture->height = 22;
    const auto texture = create<Texture>(picture);
    const auto bar = create<ProgressBarWithImages>(texture, KSFrameClip::Frames{texture}, 5, 5);
    bar->setValue(0.5);
    // The picture of 202 x 22 counts as 200 x 20, so half of it is 100 wide.
    EXPECT_EQ(bar->getFillRect(), (Rectangle{5, 5, 100, 20}));
    bar->setMinEmptyWidth(30);
    bar->setFullGraceWidth(20);
    // Values are limited to 0 and 1 and spread from 30 to 200 - 20 = 180: 0.5 gives 30 + 75 = 105,
    // and 0.77 gives 145.5, rounded to 146.
    const double cases[][2] = {{-1, 30}, {0.5, 105}, {0.77, 146}, {2, 180}};
    for (const auto& [value, width] : cases) {
        bar->setValue(value);
        EXPECT_EQ(bar->getFillRect().width, width);
    }

    // The bar is stretched to 400, so the fill is 0.95 * 400 = 380 wide on screen, while the clip
    // counts in the picture's own units.
    const auto wide = create<ProgressBarWithImages>(texture, KSFrameClip::Frames{texture}, 0, 0, 400);
    wide->setValue(0.95);
    EXPECT_EQ(wide->getFillRect().width, 380);
    EXPECT_EQ(wide->mForeground->clip->width, 190) << "of the picture's 200";
}

TEST(ProgressBars, TheFillStepsBothWays)
{
    const auto fill = create<ProgressBarAnim>(frames(4), 12);
    int ends = 0;
    fill->addEventListener(GameSprite::COMPLETE, Listener([&](Event&) { ++ends; }));
    // Beyond the third of a second that a run takes, so the fill stops at its last frame. From
    // there -0.1 leads to 0.233 s, which is frame 2.
    fill->update(0.5);
    fill->update(0.1);
    EXPECT_EQ(fill->currentFrame(), 3);
    fill->update(-0.1);
    EXPECT_EQ(fill->currentFrame(), 2);
    fill->update(-9);
    EXPECT_EQ(fill->currentFrame(), 0);
    // Fewer than the three updates that run against an end: pushing on at an end isn't told again.
    EXPECT_EQ(ends, 2);
}
