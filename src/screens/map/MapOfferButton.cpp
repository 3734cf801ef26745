/*
 * Slides an offer button in and out and lets a sheen run over it at intervals. setEnabled starts a
 * slide when the state changes, and mIsHere remembers that state for update(). The countdown
 * mTimeToSheen is stopped while the sheen plays and set anew when it has ended, so the two
 * callbacks keep the cycle going.
 */
#include "screens/map/MapOfferButton.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/stack/KSTransitionHelper.h"
#include "framework/utils/KSUtils.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/map/MapScreenDefinition.h"

#include <limits>

MapOfferButton::MapOfferButton(const Ref<KSJuggler>& juggler, const Listener& onPress)
    : mJuggler(juggler),
      mButton(ControlButtonFactory::createSpecialOfferButton(std::string(MapScreenDefinition::BTN_ID_MAP_OFFER),
                                                             Ids::IMG_ALWAYS_LOADED_SPECIAL_OFFER_ICON_ID,
                                                             AssetManager::getTextFromId(TextIds::MB_SPECIAL_OFFER)))
{
    mButton->addEventListener(PushButton::TRIGGERED, onPress);
}

void MapOfferButton::init()
{
    constexpr double SCALE = 0.75; // it shall not hide the road
    setScale(SCALE);
    addChild(mButton);
    // Lays the button out now, as the sheen is later sized from its width and height.
    mButton->validate();
}

void MapOfferButton::setEnabled(bool enabled)
{
    mButton->setEnabled(enabled);
    // mIsHere begins as true, so enabling a new button causes no slide.
    if (enabled == std::exchange(mIsHere, enabled))
        return;
    // A slide to the left that is cut short must not reach its end, where it would hide the button
    // that has just come back.
    mJuggler->removeTweens(mButton.get());
    mButton->visible = true;
    if (enabled) {
        // An interrupted slide may have left it somewhere on the way.
        mButton->x = 0;
        KSTransitionHelper::slideOnComponantFromLeft(*mButton, *mJuggler, Callback<>(this, &MapOfferButton::playSheen));
    } else
        KSTransitionHelper::slideOffComponantToLeft(*mButton, *mJuggler,
                                                    Callback<>(this, [this] { mButton->visible = false; }));
}

void MapOfferButton::update(double seconds)
{
    mTimeToSheen -= seconds;
    // The countdown goes on while the button is away, but no sheen is started then.
    if (mTimeToSheen <= 0 && mIsHere)
        playSheen();
}

void MapOfferButton::playSheen()
{
    constexpr double FPS = 20;
    constexpr Point INSET = {10, 8};
    // Taking seconds from infinity leaves infinity, so update() starts no second sheen before
    // onSheenComplete sets a new time.
    mTimeToSheen = std::numeric_limits<double>::infinity();
    // Made once, at the first sheen, and kept, so it is added to the button and the juggler a
    // single time.
    if (!mSheen) {
        mSheen = create<GameSprite>(AssetManager::getTexturesFromAtlas("sheen", Ids::ATLAS_ALWAYS_LOADED_ID), FPS,
                                    Listener(this, &MapOfferButton::onSheenComplete), GameSprite::ANIM_STATE_PLAY_ONCE,
                                    false, true);
        mSheen->touchable = false;
        mSheen->setWidth(mButton->width() - 2 * INSET.x);
        mSheen->setHeight(mButton->height() - 20);
        mButton->addChild(mSheen);
        mSheen->setPosition(INSET.x, INSET.y);
        mJuggler->add(mSheen);
    }
    mSheen->visible = true;
    mSheen->stop();
    mSheen->play();
}

// The pause of 2 to 5 seconds counts from the end of the last sheen, not from its start.
void MapOfferButton::onSheenComplete() { mTimeToSheen = KSUtils::randRangeNumber(2, 5); }
