/*
 * Extends the common bar by a second label, the number of lives, laid over the icon, while the
 * inherited one shows the controller's text. update() has to look after both.
 */
#include "screens/components/LivesBar.h"

#include "framework/assets/Ids.h"
#include "framework/utils/KSString.h"
#include "metagame/currencies/LivesController.h"
#include "screens/components/ControlLabelFactory.h"

namespace {

std::string amount() { return KSString::format("%n", lives().getLivesRemaining()); }

} // namespace

LivesBar::LivesBar(bool touchable)
    : CounterBar({.icon = Ids::IMG_ALWAYS_LOADED_LIFE_ICON_ID,
                  .iconSize = 56,
                  .width = 184,
                  .addButton = LivesController::ADD_LIVES_BTN_ID},
                 touchable)
{
}

void LivesBar::init()
{
    // The icon has to exist first, as the label takes its width and place from it.
    CounterBar::init();
    mLives = addChild(ControlLabelFactory::createBodyLabel(amount(), HAlign::Center));
    mLives->setWidth(mIcon->width());
    mLives->validate();
    mLives->setPosition(mIcon->x, (HEIGHT - mLives->height()) / 2);
}

bool LivesBar::update()
{
    const bool hasChanged = CounterBar::update();
    // show() stands on the left so that it runs even when the other text has changed; the other
    // way round, || would skip it and leave an old number.
    return show(*mLives, amount()) || hasChanged;
}

std::string LivesBar::text() const { return lives().getLivesText(); }

void LivesBar::openShop() { lives().onAddLivesPressed(); }
