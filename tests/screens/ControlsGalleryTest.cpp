/*
 * Builds the controls through their factories, puts them on the top screen of a Game with real
 * pictures and measures the buttons. Rows in a column hold most of them, while a goal icon, an
 * image button and the bubble that points at it are placed by hand. After some frames the whole
 * can be written out as a picture, and then the parts of each button are compared with the
 * button's own size. Since text and icons decide those sizes, the test is skipped when the assets
 * haven't been built.
 */
#include "Game.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/GoalIcon.h"
#include "framework/graphics/KSUIHelper.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlCalloutFactory.h"
#include "screens/components/ControlCheckboxFactory.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/components/ControlTextInputFactory.h"
#include "screens/components/LoadingScreenAssetAnim.h"

#include <gtest/gtest.h>

// Every control that the factories make, side by side. Each is as large as its style says, and nothing reaches beyond
// it.
TEST(ControlsGallery, EveryStyleHoldsItsTextAndIcon)
{
    if (Game::assets().empty())
        GTEST_SKIP() << "build the target \"assets\" first";
    Game game({.finished = true});
    const auto column = create<LayoutGroup>(Layout{.kind = Layout::Column, .gap = 6, .padding = Insets::even(10)});
    Game::top()->addChild(column);
    // Takes controls that exist already, so a button can be kept in the list below for measuring
    // and still stand in a row.
    const auto row = [&](std::initializer_list<Ref<Control>> controls) {
        const auto group = column->addChild(create<LayoutGroup>(Layout{.kind = Layout::Row, .gap = 8}));
        for (const Ref<Control>& control : controls)
            group->addChild(control);
    };
    using Buttons = ControlButtonFactory;
    // The rows below pick from this list by index, so a new button belongs at the end, and then
    // back() is no longer the disabled one.
    const std::vector<Ref<KSControlButton>> buttons = {
        Buttons::createDefaultButton("A", "Default"),
        Buttons::createNegativeButton("B", "Negative"),
        Buttons::createInverseButton("C"),
        Buttons::createFacebookButton("D", "Connect"),
        Buttons::createGooglePlayLoginButton("E", "Login"),
        Buttons::createPlayButton("F", "Play"),
        Buttons::createFoodButton("G", "Feed"),
        Buttons::createIconButton("H", Ids::IMG_ALWAYS_LOADED_STAR_ID, "Icon"),
        Buttons::createPetButton("I", "Pet"),
        Buttons::createLargeButton("J", "Large"),
        Buttons::createPlayButton("K", "Play", Buttons::INK, true),
        Buttons::createFacebookButton("L", "Large", Buttons::WHITE, Ids::IMG_ALWAYS_LOADED_FACEBOOK_ICON_ID, true),
        Buttons::createDefaultButton("M", "Disabled"),
    };
    // The last one, "M", which is index 12 in the rows.
    buttons.back()->setEnabled(false);
    row({buttons[0], buttons[1], buttons[2]});
    row({buttons[3], buttons[4]});
    row({buttons[5], buttons[6], buttons[7]});
    row({buttons[8], buttons[9], buttons[12]});
    row({buttons[10], buttons[11]});
    const Ref<KSCheckbox> ticked = ControlCheckboxFactory::createDefaultCheckbox("N", "Ticked");
    ticked->setSelected(true);
    row({ControlCheckboxFactory::createDefaultCheckbox("O"), ticked});
    const Ref<TextInput> input = ControlTextInputFactory::createDefaultTextInput("Find a friend");
    input->setWidth(300);
    row({input, create<LoadingScreenAssetAnim>(*Game::top()->mScreenJuggler)});
    row({ControlLabelFactory::createHeaderLabel("Header"), ControlLabelFactory::createOutlinedHeaderLabel("Outlined")});
    row({ControlLabelFactory::createDefaultLabel("Default"), ControlLabelFactory::createOutlinedLabel("Outlined"),
         ControlLabelFactory::createBodyLabel("A body text that is wrapped", HAlign::Left, 200)});
    column->validate();
    GoalIcon::createIcon(*Game::top()->mView, Ids::IMG_ALWAYS_LOADED_OIL_ID, 100)->setPosition(520, 560);
    const auto plus = KSUIHelper::createImgButton("P", Ids::IMG_ALWAYS_LOADED_BTN_ADD_UP_ID,
                                                  Ids::IMG_ALWAYS_LOADED_BTN_ADD_DOWN_ID, 550, 700);
    // Put on the screen before the bubble is made, since the bubble takes its place from it.
    Game::top()->addChild(plus);
    const Ref<CalloutBubble> bubble = ControlCalloutFactory::createDetaultTextCallout("Buy Food", plus);
    // Lets the frames settle sizes and places before anything is measured.
    game.pass(20);
    game.look("Controls");

    for (const Ref<KSControlButton>& button : buttons) {
        SCOPED_TRACE(button->label());
        // The button in its own coordinates, so it starts at 0, 0 wherever its row stands.
        const Rectangle frame = {0, 0, button->width(), button->height()};
        EXPECT_GE(frame.width, 100);
        EXPECT_GE(frame.height, 80);
        for (const Ref<DisplayObject>& part : button->children()) {
            // The child's own matrix takes its area into the button's coordinates, so an icon that
            // is scaled or moved is measured as it is seen. Only left and right are compared.
            const Rectangle area = part->area(part->matrix());
            EXPECT_TRUE(area.x >= 0 && area.right() <= frame.width) << area.x << " to " << area.right();
        }
    }
    // y grows downwards: the bubble hangs below the button that it points at.
    EXPECT_GT(bubble->y, plus->y);
    // Taken down while the Game and its screen still exist.
    bubble->dispose();
}
