/*
 * Puts buttons on a bare stage, touches them at given points and checks their looks and what they
 * send. The reports made through ButtonId::sReport and the events that reach the stage go into one
 * list, heard, so their order can be compared too. place() sets a button at (200, 200); with the
 * texture used here it covers x from 200 to 300 and y from 200 to 250. The report hook is static
 * and captures the fixture, so TearDown has to take it away.
 */
#include "framework/graphics/KSButton.h"
#include "framework/graphics/KSControlButton.h"
#include "scene/Stage.h"

#include <gtest/gtest.h>

namespace {

// Has a size but no pixels. Each call gives a new object, so comparing pointers tells which state
// is shown.
Ref<Texture> texture()
{
    const auto picture = std::make_shared<GpuTexture>();
    picture->width = 100, picture->height = 50;
    return create<Texture>(picture);
}

class Buttons : public testing::Test {
protected:
    void SetUp() override
    {
        ButtonId::sReport = [this](const std::string& id) { heard.push_back("report " + id); };
        // Listens on the stage, so an event is heard only if it bubbles up from a button that is
        // still there.
        for (const char* type : {KSButton::TRIGGERED, KSButton::EVENT_BUTTON_UNCLICKED})
            stage->addEventListener(type, Listener([this](Event& event) { heard.push_back(event.type()); }));
    }
    void TearDown() override { ButtonId::sReport = nullptr; }

    template <class Button>
    Ref<Button> place(const Ref<Button>& button)
    {
        stage->addChild(button);
        button->setPosition(200, 200);
        button->setDoSwrveEvent(true);
        return button;
    }
    void touch(TouchPhase phase, double x, double y = 220) { stage->touch(0, phase, {x, y}); }

    const Ref<Stage> stage = create<Stage>();
    std::vector<std::string> heard;
};

} // namespace

TEST_F(Buttons, AnImageButtonShowsItsStates)
{
    const Ref<Texture> up = texture(), down = texture(), disabled = texture();
    const auto button = place(create<KSButton>("BTN_ID_PAUSE", up, "", down));
    // Looks again at each call, since a change of state may replace the image. The casts are
    // unchecked: the first child must be a container with an image as its first child.
    const auto shown = [&] {
        return std::static_pointer_cast<Image>(std::static_pointer_cast<Container>(button->childAt(0))->childAt(0));
    };
    touch(TouchPhase::Hover, 210);
    // No texture was given for hovering, so the one for pressing serves.
    EXPECT_EQ(shown()->texture(), down);
    touch(TouchPhase::Began, 210);
    EXPECT_EQ(button->state(), KSButton::DOWN_STATE);
    EXPECT_EQ(shown()->bounds(stage.get()), (Rectangle{200, 200, 100, 50})); // only drawn smaller
    touch(TouchPhase::Ended, 210);
    EXPECT_EQ(shown()->texture(), up);
    EXPECT_EQ(button->width(), 100);

    button->setEnabled(false);
    // Without a texture of its own the disabled state is shown by fading the content.
    EXPECT_EQ(button->childAt(0)->alpha, 0.5);
    button->setTexture(KSButton::DISABLED_STATE, disabled);
    EXPECT_EQ(shown()->texture(), disabled);
    touch(TouchPhase::Began, 210);
    touch(TouchPhase::Ended, 210);
    // Both entries come from the first press: the disabled button added nothing. The report goes
    // out before the event.
    EXPECT_EQ(heard, (std::vector<std::string>{"report BTN_ID_PAUSE", "triggered"}));
}

TEST_F(Buttons, AFingerThatWandersOffUndoesThePress)
{
    const auto button = place(create<KSButton>("A", texture()));
    touch(TouchPhase::Began, 295);
    // The right edge is at 300 and a pressed button tolerates 50 more, so 349 still counts and 351
    // undoes the press.
    touch(TouchPhase::Moved, 349);
    touch(TouchPhase::Ended, 349);
    EXPECT_EQ(heard.size(), 2u);
    heard.clear();

    touch(TouchPhase::Began, 295);
    touch(TouchPhase::Moved, 351);
    // Coming back does not revive the press; the finger has to be lifted and set down again.
    touch(TouchPhase::Moved, 295);
    touch(TouchPhase::Ended, 295);
    touch(TouchPhase::Began, 295);
    stage->cancelTouches();
    EXPECT_EQ(heard, (std::vector<std::string>(2, KSButton::EVENT_BUTTON_UNCLICKED)));
    heard.clear();

    // 30 to the left of the button and so a miss, until a padding of 40 moves its edge to 160.
    touch(TouchPhase::Began, 170);
    touch(TouchPhase::Ended, 170);
    EXPECT_TRUE(heard.empty());
    button->mTouchPadding = 40;
    touch(TouchPhase::Began, 170);
    touch(TouchPhase::Ended, 170);
    EXPECT_EQ(heard.size(), 2u);
}

TEST_F(Buttons, AButtonThatWasTakenAwayForgetsItsPress)
{
    const auto button = place(create<KSButton>("A", texture()));
    int presses = 0;
    // Listens on the button itself, because once removed it no longer reaches the stage.
    button->addEventListener(KSButton::TRIGGERED, Listener([&](Event&) { ++presses; }));
    touch(TouchPhase::Began, 210);
    button->removeFromParent();
    touch(TouchPhase::Ended, 210);
    EXPECT_EQ(presses, 0);
    EXPECT_EQ(button->state(), KSButton::UP_STATE);
    EXPECT_TRUE(heard.empty());
}

TEST_F(Buttons, AHintOpensUnderARestingPointer)
{
    const auto button = place(create<KSButton>("A", texture()));
    button->addCallout("Hint", "down", 500);
    const auto rest = [&](double seconds) { stage->enterFrame(seconds); };
    touch(TouchPhase::Hover, 210);
    rest(0.4);
    // Leaving starts the wait over: 0.4 and 0.4 seconds don't add up to the 500 milliseconds asked
    // for. Another 0.2 makes 0.6 since the return, and the hint opens as a second child of the
    // stage.
    touch(TouchPhase::Hover, 10);
    touch(TouchPhase::Hover, 210);
    rest(0.4);
    EXPECT_EQ(stage->numChildren(), 1);
    rest(0.2);
    EXPECT_EQ(stage->numChildren(), 2);
    touch(TouchPhase::Began, 210);
    EXPECT_EQ(stage->numChildren(), 1);
}

TEST_F(Buttons, ControlsReportTheirPressesAfterAllHaveHeardThem)
{
    const auto button = place(create<KSControlButton>("A"));
    button->setWidth(100);
    button->setHeight(50);
    touch(TouchPhase::Began, 210);
    touch(TouchPhase::Ended, 210);
    // The other way round than for KSButton: the event comes first and the report after it.
    EXPECT_EQ(heard, (std::vector<std::string>{"triggered", "report A"}));
    button->dispose();
    heard.clear();

    const auto box = place(create<KSCheckbox>()); // nobody knows it by name
    // The box has no size of its own here, so the icon gives it an area to touch.
    box->setIcon(create<Quad>(50, 50));
    touch(TouchPhase::Began, 210);
    touch(TouchPhase::Ended, 210);
    EXPECT_TRUE(box->isSelected());
    EXPECT_EQ(heard, std::vector<std::string>{"triggered"});
}
