/*
 * Puts a level's button on the map and spreads its stars and number over layers of the view. As
 * those parts are not children of the button, placeAsPart gives them its position and a matching
 * pivot, and scaleParts copies its scale to them, so all of it grows as one picture. A touch
 * claims the flag mLevelButtonPressed, which the level buttons share through the view; letting go
 * frees it and shrinks the button. If it was triggered, the view hears of it when the shrinking is
 * done.
 */
#include "screens/map/MapLevelButton.h"

#include "configs/FontDeclarations.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/shell/AppManager.h"
#include "metagame/catalogue/GoalKind.h"
#include "metagame/profile/LevelProfileData.h"
#include "screens/map/MapScreen.h"
#include "screens/map/MapScreenConfig.h"
#include "screens/map/MapScreenView.h"

namespace {

// In units of the button's picture.
constexpr Point LEVEL_NUMBER_CENTER_POS = {63.333, 56.667};
constexpr Point PLAYER_IMG_POS = {20, -103.333};
constexpr Point GOO_POS = {24, 0};
constexpr struct {
    Point place;
    int image;
} STAR_POS[] = {
    {{13.667, 97.333}, Ids::IMG_SCREEN_MAP_SMALLSTAR_ID},
    {{42.667, 94.333}, Ids::IMG_SCREEN_MAP_BIGSTAR_ID},
    {{83.667, 97.333}, Ids::IMG_SCREEN_MAP_SMALLSTAR_ID},
};

// The first match wins: locked, then timed, then the first goal kind that the level requires.
// Kinds with a negative mapButton have no picture of their own and are passed over.
int getBaseImgId(const ObjectivesDef& level, bool isLocked)
{
    if (isLocked)
        return Ids::IMG_ALWAYS_LOADED_BASELOCKED_ID;
    if (MapScreen::isTimedLevel(level))
        return Ids::IMG_ALWAYS_LOADED_BASETIME_ID;
    for (const GoalKind& kind : GoalKind::all())
        if (kind.mapButton >= 0 && level.hasRequirement(kind.requirement))
            return kind.mapButton;
    return Ids::IMG_ALWAYS_LOADED_BASE_ID;
}

// The player sees at a glance where he is.
void bob(const Ref<Container>& portrait)
{
    constexpr double SECONDS = 0.7, RISE = 9;
    // The pivot moves and not y, so the portrait keeps the button's position. A pivot 9 lower in
    // the picture lifts it by 9 times the scale: 6.3 at the normal 0.7.
    const Ref<Tween> rising = AppManager::getInstance().getJuggler().tween(
        portrait, SECONDS, {{"pivotY", portrait->pivotY + RISE}}, "easeInOut");
    rising->repeatCount = 0;
    rising->reverse = true;
}

} // namespace

void MapLevelButton::init()
{
    const int status = MapScreen::getLevelStatus(mLevelOrGateObjDef->mId);
    const bool isLocked = status == LevelProfileData::LEVEL_STATUS_LOCKED;
    // The button comes before its parts, which read its size, pivot and position.
    createButton(isLocked);
    if (status == LevelProfileData::LEVEL_STATUS_UNLOCKED)
        addStars();
    addNumber(isLocked ? COLOR_LOCKED : COLOR_UNLOCKED);
    addPortrait();
    // The parts still have their own scale here; later it is copied only while a tween runs.
    scaleParts();
}

void MapLevelButton::createButton(bool isLocked)
{
    const std::string& id = mLevelOrGateObjDef->mId;
    // The button carries the level's id, by which the view can tell what was pressed.
    mButton = addChild(create<KSButton>(id, AssetManager::getTextureByID(getBaseImgId(*mLevelOrGateObjDef, isLocked))));
    mButton->mDownScale = 1; // it grows instead
    mButton->pivotX = mButton->width() / 2;
    mButton->pivotY = mButton->height() / 2;
    mButton->setScale(BTN_NORMAL_SCALE);
    mButton->setPosition(MapScreenConfig::getMapPosX(id), MapScreenConfig::getMapPosY(id));
    mButton->touchable = !isLocked;
    mButton->addEventListener(TouchEvent::TOUCH, Listener(this, &MapLevelButton::onTouch));
    mButton->addEventListener(KSButton::TRIGGERED, Listener(this, &MapLevelButton::onTriggered));
    mButton->addEventListener(KSButton::EVENT_BUTTON_UNCLICKED, Listener(this, &MapLevelButton::onUnclicked));
}

void MapLevelButton::addStars()
{
    // A child of the button, so it grows without being listed in mParts.
    if (mLevelOrGateObjDef->hasRequirement(GoalKind::of(Goal::Oil).requirement))
        mButton->addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_GOO_ID, GOO_POS.x, GOO_POS.y));
    const int won = MapScreen::getLevelCompleteStars(mLevelOrGateObjDef->mId);
    if (won == 0)
        return;
    const Ref<Container> stars = addPart(*mView.mLayers.stars);
    // Taken from the left: two stars won give the small one and the big one. The count must not
    // exceed the three places.
    for (const auto& [place, image] : std::span(STAR_POS).first(static_cast<std::size_t>(won)))
        stars->addChild(AssetManager::getImageByID(image, place.x, place.y));
}

void MapLevelButton::addNumber(std::uint32_t color)
{
    constexpr double SIZE = 42, SIZE_FOR_THREE_DIGITS = 35;
    const std::string text = mLevelOrGateObjDef->getNameText();
    // The field is as large as the button's picture. Text of three or more characters, such as
    // "100", gets the smaller size.
    const auto number = addPart(*mView.mLayers.numbers)
                            ->addChild(create<TextField>(mButton->width(), mButton->height(), text,
                                                         AssetManager::getFontName(FontDeclarations::FONT_MEDIUM_ID),
                                                         text.size() > 2 ? SIZE_FOR_THREE_DIGITS : SIZE, color));
    number->setPosition(LEVEL_NUMBER_CENTER_POS.x - number->width() / 2,
                        LEVEL_NUMBER_CENTER_POS.y - number->height() / 2);
}

void MapLevelButton::addPortrait()
{
    const Ref<Container> portrait = addProfileImages();
    if (!portrait)
        return;
    const Ref<DisplayObject> base = portrait->childAt(0);
    // Without the player's icon, the portrait's first child is centred above the button with its
    // lower edge on the picture's top: half a width of 63 and a base 60 wide give x = 33.
    placeAsPart(portrait, mPlayerIcon ? PLAYER_IMG_POS : Point{mButton->pivotX - base->width() / 2, -base->height()});
    if (mPlayerIcon)
        bob(portrait);
}

Ref<Container> MapLevelButton::addPart(Container& layer)
{
    const Ref<Container> part = layer.addChild(create<Container>());
    part->touchable = false;
    placeAsPart(part);
    return part;
}

void MapLevelButton::placeAsPart(const Ref<Container>& part, Point place)
{
    // This brings the part's origin to the given place in the button's picture at any scale. With
    // the button's pivot at 63 and a place of 20 the pivot is 43, so the origin lies 43 times the
    // scale left of the button's x, just like point 20 of the picture.
    part->pivotX = mButton->pivotX - place.x;
    part->pivotY = mButton->pivotY - place.y;
    part->setPosition(mButton->x, mButton->y);
    mParts.push_back(part);
}

// Pressing. While one button is held, neither another nor the map moves.

void MapLevelButton::onTouch(Event& event)
{
    if (mView.mLevelButtonPressed || !static_cast<TouchEvent&>(event).touch(mButton.get(), TouchPhase::Began))
        return;
    mIsHighlighted = mView.mLevelButtonPressed = true;
    // To the end of the parent's children, so that the grown button is drawn over its neighbours.
    parent()->setChildIndex(this, parent()->numChildren());
    scaleTo(BTN_HIGHLIGHT_SCALE, 0.3, "easeOutBack");
}

void MapLevelButton::onTriggered()
{
    // Passed on as the end of the shrinking; a button that was not highlighted drops it and opens
    // nothing.
    unhighlight(Callback<>(this, [this] { mView.handleInput(mButton.get()); }));
}

void MapLevelButton::onUnclicked() { unhighlight(); }

void MapLevelButton::unhighlight(const Callback<>& onComplete)
{
    // Both events end here, but one press is undone once: a second call would replace the tween
    // that carries onComplete. A button whose touch was refused also stops here, and so leaves the
    // flag of the one that is held.
    if (!std::exchange(mIsHighlighted, false))
        return;
    mView.mLevelButtonPressed = false;
    scaleTo(BTN_NORMAL_SCALE, 0.1, "linear", onComplete);
}

void MapLevelButton::scaleTo(double scale, double seconds, std::string_view curve, const Callback<>& onComplete)
{
    KSJuggler& juggler = AppManager::getInstance().getJuggler();
    // Growing and shrinking would otherwise pull at the same scale together.
    juggler.removeTweens(mButton.get());
    const Ref<Tween> tween = juggler.tween(mButton, seconds, {{"scaleX", scale}, {"scaleY", scale}}, curve);
    tween->onUpdate = Callback<>(this, &MapLevelButton::scaleParts);
    tween->onComplete = onComplete;
}

void MapLevelButton::scaleParts()
{
    for (const Ref<Container>& part : mParts)
        part->setScale(mButton->scaleX);
}
