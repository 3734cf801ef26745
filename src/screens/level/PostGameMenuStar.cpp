/*
 * Draws one can with its reward beneath it, and the light that shines around its star. init builds
 * the closed can, two invisible lights and the reward; setState then leaves the can closed, shows
 * it empty or missed, or puts its opening on the juggler. The light doesn't follow from the
 * opening: animateGlows must be called for it, and from then on pulse starts itself anew at the
 * end of each tween. The lights hang in mLight, which isn't a child of the can, so onDispose has
 * to remove it separately.
 */
#include "screens/level/PostGameMenuStar.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "framework/graphics/SkeletonHelper.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "scene/controls/LayoutGroup.h"
#include "screens/components/ControlLabelFactory.h"

namespace {

constexpr double WIDTH = 150, HEIGHT = 196;
constexpr double FOOT = 158;       // of the can; it is taller while it opens
constexpr double STAR_HEIGHT = 56; // over the foot
constexpr double REWARD_MIDDLE = 22, REWARD_GAP = 6, REWARD_TEXT_SIZE = 29, REWARD_PICTURE_SIZE = 32; // beneath it
constexpr std::uint32_t YELLOW = 0xFFFF00; // the light of gold

struct Animations {
    std::string_view closed, opens, empty, missed;
};
// Both sets follow the order of the fields in Animations, so code can pick the set by isGold and
// then the name by state.
constexpr Animations FOOD = {"off", "pop", "empty_can", "paid"};
constexpr Animations GOLD = {"off_gold", "pop_gold", "empty_can_gold", "paid_gold"};

} // namespace

// It comes up, then swings between dim and bright without end.
struct PostGameMenuStar::Light {
    // Divided by the texture's width it gives the scale, so a picture of another resolution shines
    // just as large.
    double size; // pixels
    double firstScale, firstAlpha, firstTurn;
    // Half of mostAlpha parts dim from bright, so leastAlpha has to lie below it: 0.1 under 0.2
    // for RAY, 0.2 under 0.45 for GLOW.
    double leastAlpha, mostAlpha;
    double swing; // of its size
    double turn;
    std::string_view curve;
};
constexpr PostGameMenuStar::Light PostGameMenuStar::RAY = {310, 0.125, 0.3, 0.35, 0.1, 0.4, 0.1, 0.5, "linear"};
// With no swing and no turn it keeps its size and angle, and only its alpha changes.
constexpr PostGameMenuStar::Light PostGameMenuStar::GLOW = {210, 1, 0.9, 0, 0.2, 0.9, 0, 0, "easeInQuad"};

PostGameMenuStar::PostGameMenuStar(std::string rewardType, int rewardAmount, SkeletonClock& clock, Ref<Juggler> juggler)
    : mStarRewardType(std::move(rewardType)), mStarRewardAmount(rewardAmount), mClock(clock),
      mJuggler(std::move(juggler))
{
}

void PostGameMenuStar::init()
{
    mLight->touchable = false;
    mSunRay1 = addLight(Ids::IMG_ALWAYS_LOADED_BIGSUN_ID);
    mGlow = addLight(Ids::IMG_ALWAYS_LOADED_GLOW_ID);
    const Animations& animations = isGold() ? GOLD : FOOD;
    mAnim = addChild(SkeletonHelper::getAnim(AnimAtlasConfig::FOOD_ID, animations.closed, mClock, WIDTH / 2, FOOT));
    showReward();
}

bool PostGameMenuStar::isGold() const { return mStarRewardType == ObjectivesConfig::REWARD_TYPE_GOLD; }

// The star sits 56 above the foot, at (75, 102).
Point PostGameMenuStar::starMiddle() const { return {WIDTH / 2, FOOT - STAR_HEIGHT}; }

Point PostGameMenuStar::measure() { return {WIDTH, HEIGHT}; }

Ref<Image> PostGameMenuStar::addLight(int image)
{
    const Ref<Image> light = mLight->addChild(AssetManager::getImageByID(image));
    // With the pivot in the middle the light grows and turns around the star; alpha 0 hides it
    // until animateGlows.
    light->pivotX = light->width() / 2;
    light->pivotY = light->height() / 2;
    light->alpha = 0;
    if (isGold())
        light->color = YELLOW;
    return light;
}

void PostGameMenuStar::showReward()
{
    // With nothing to pay mReward stays null, which is why setState asks for it before hiding it.
    if (mStarRewardAmount <= 0 || mStarRewardType == ObjectivesConfig::REWARD_TYPE_NONE)
        return;
    const auto reward = create<LayoutGroup>(
        Layout{.kind = Layout::Row, .gap = REWARD_GAP, .horizontal = HAlign::Center, .vertical = VAlign::Center});
    const Ref<Label> amount =
        reward->addChild(ControlLabelFactory::createDefaultLabel("+" + std::to_string(mStarRewardAmount)));
    TextFormat format = amount->format();
    format.size = REWARD_TEXT_SIZE;
    amount->setFormat(format);
    const Ref<Image> picture = reward->addChild(AssetManager::getImageByID(
        isGold() ? Ids::IMG_ALWAYS_LOADED_GOLD_PARTICLE_ID : Ids::IMG_ALWAYS_LOADED_FOOD_SMALL_ID));
    picture->setScale(REWARD_PICTURE_SIZE / picture->height());
    // The full width centres the row under the can, and validate lays it out before its height is
    // read. A row 32 high has its middle at 158 + 22 = 180 and reaches from 164 to 196, which is
    // just HEIGHT.
    reward->setWidth(WIDTH);
    reward->validate();
    reward->y = FOOT + REWARD_MIDDLE - reward->height() / 2;
    mReward = addChild(reward);
}

void PostGameMenuStar::setState(State state, double delay, Callback<> onOpened)
{
    if (state == STATE_AWARDED_THIS_GAME) {
        // A call that still waits is taken away first, so setting this state twice doesn't open
        // the can twice.
        mJuggler->remove(mDelayCall);
        mDelayCall = mJuggler->delayCall(Callback<>(this, &PostGameMenuStar::startAwardAnim, onOpened), delay);
    } else if (state != STATE_UNAWARDED) {
        // An emptied or missed can has nothing left to pay, so its reward goes. STATE_UNAWARDED
        // comes to neither branch: the can stays closed, as init made it, with the reward in
        // sight.
        const Animations& animations = isGold() ? GOLD : FOOD;
        mAnim->playAnim(state == STATE_AWARDED_PREVIOUSLY ? animations.empty : animations.missed);
        if (mReward)
            mReward->visible = false;
    }
}

void PostGameMenuStar::startAwardAnim(const Callback<>& onOpened)
{
    mAnim->playAnim((isGold() ? GOLD : FOOD).opens, onOpened);
}

// Brings both lights up in a quarter of a second, then hands each to pulse. If the texture of RAY
// were 155 wide, its full scale would be 310 / 155 = 2, and it would start from 2 * 0.125 = 0.25.
void PostGameMenuStar::animateGlows()
{
    constexpr double SECONDS = 0.25;
    burst();
    for (const auto& [light, look] : {std::pair(mSunRay1, &RAY), std::pair(mGlow, &GLOW)}) {
        const double scale = look->size / light->texture()->width();
        light->setScale(scale * look->firstScale);
        const Ref<Tween> coming = mJuggler->tween(light, SECONDS,
                                                  {{"scaleX", scale},
                                                   {"scaleY", scale},
                                                   {"alpha", look->firstAlpha},
                                                   {"rotation", light->rotation + look->firstTurn}},
                                                  "easeInQuad");
        // The light and the pointer are copied into the callback, since the loop's own bindings
        // are gone when the tween ends.
        coming->onComplete = Callback<>(this, [this, light = light, look = look] { pulse(light, *look); });
    }
}

void PostGameMenuStar::burst()
{
    constexpr double SECONDS = 0.1;
    const Ref<const ParticleDef> sparks = AssetManager::getParticleData(Ids::PARTICLE_FOOD_CAN_STAR_BURST_ID);
    if (!sparks || Config::NO_PARTICLES)
        return;
    const Ref<ParticleSystem> particles = KSUtils::createParticles(
        *mLight, 0, 0, *sparks, AssetManager::getTextureByID(Ids::IMG_CORE_PARTICLE_MATCH_ID), 1, SECONDS, mJuggler, 0);
    // 0xFF000000 adds full alpha to the yellow, so gold sparks start and end as 0xFFFFFF00.
    if (isGold())
        particles->def.startColor = particles->def.endColor = ParticleColor::argb(0xFF000000 | YELLOW);
}

void PostGameMenuStar::pulse(const Ref<Image>& light, const Light& look)
{
    constexpr double SECONDS = 2.5;
    const double middle = look.mostAlpha / 2;
    const bool dims = light->alpha >= middle;
    const double alpha =
        dims ? KSUtils::randRangeNumber(look.leastAlpha, middle) : KSUtils::randRangeNumber(middle, look.mostAlpha);
    const double size = 1 + look.swing * (KSUtils::randRangeNumber(-0.5, 0.5) - (dims ? 1 : 0));
    const double scale = size * look.size / light->texture()->width();
    const Ref<Tween> step = mJuggler->tween(
        light, SECONDS,
        {{"alpha", alpha}, {"scaleX", scale}, {"scaleY", scale}, {"rotation", light->rotation + look.turn}},
        look.curve);
    // look is held by reference, which works because RAY and GLOW are static; a temporary Light
    // would be gone by then.
    step->onComplete = Callback<>(this, [this, light, &look] { pulse(light, look); });
}

void PostGameMenuStar::onDispose()
{
    // Otherwise the waiting call could still try to open a can that is gone.
    mJuggler->remove(mDelayCall);
    mLight->removeFromParent(true);
    Control::onDispose();
}
