// Lightning, shakes, flashes and veils; what portals, oil and the spider show.
#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/KSUtilsDisplay.h"
#include "game/view/BoardAnim.h"
#include "game/view/BoardAnimConstants.h"

using B = BoardConstants;

namespace {

// For each of the two oil pools, splashes and removals, not for both together.
constexpr std::size_t MOST_OIL_CLIPS = 20;
constexpr double OVERLAY_FPS = 20, OIL_SPLASH_FPS = 15;
constexpr double OVERLAY_SCALE = 2;
constexpr double OIL_REMOVE_ALPHA = 0.9;

} // namespace

// The plain bolts, and those in the colour of the pet's family.
void BoardAnim::setBoltTextures(const std::string& color)
{
    // PLAIN and PARTS run side by side: the same index has to mean the same part of the bolt in
    // both.
    constexpr std::array PLAIN = {Ids::IMG_CORE_BOLT_L_ID, Ids::IMG_CORE_BOLT_M_ID, Ids::IMG_CORE_BOLT_R_ID};
    constexpr std::array<char, 3> PARTS = {'L', 'M', 'R'};
    std::string name = color;
    // The ids are written in capitals: "blue" gives IMG_CORE_BOLT_L_BLUE_ID for the first part.
    // The lambda takes an unsigned char because toupper is undefined for negative values.
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return std::toupper(c); });
    for (std::size_t i = 0; i < PLAIN.size(); ++i) {
        BOLT_TEXTURES[i] = AssetManager::getTextureByID(PLAIN[i]);
        const auto ofPet = name.empty()
            ? nullptr
            : AssetManager::getTextureByName("IMG_CORE_BOLT_" + std::string(1, PARTS[i]) + "_" + name + "_ID");
        // A part without a picture in the pet's colour, or an empty colour, falls back to the
        // plain one, part by part.
        BOLT_TEXTURES_PET[i] = ofPet ? ofPet : BOLT_TEXTURES[i];
    }
}

// All strikes share one Bolt, made at the first of them and then kept in the effects layer and the
// juggler. The bolt hands points back through the callback, and particles are put there.
double BoardAnim::strike(Point from, int to, const BoltSeg::Textures& textures, int minDivisions, double timeUnit)
{
    if (!mBolt) {
        mBolt = mBoard.mLayerEffects->addChild(create<Bolt>(
            Callback<Point>(this, [this](Point middle) { mBoardParticles->addBoltParticleFromPoint(middle); })));
        mJuggler->add(mBolt);
    }
    return mBolt->strike(from, centreOf(to), textures, minDivisions, timeUnit);
}

double BoardAnim::addLightningBoltFromPet(int position)
{
    // Without a HUD there is no pet to start from, so the bolt comes from the top right corner of
    // the game.
    const Point pet = mBoard.mHud ? mBoard.mHud->getPetPowerCenter() : Point{Config::GAME_WIDTH, 0};
    return strike(pet, position, BOLT_TEXTURES_PET);
}

// Only sets the clocks; updateShake() moves the board. A new call replaces the time and delay of
// the one before instead of adding to them.
void BoardAnim::setBoardShake(double delay)
{
    mShakeCountdown = B::SHAKE_TIME;
    mShakeDelay = delay;
}

void BoardAnim::updateShake(double seconds)
{
    // The delay runs out first, and the call that uses it up doesn't shake yet. With a delay of
    // 0.1 and steps of 0.06, the first two calls only count down and the third one shakes.
    if (mShakeDelay > 0) {
        mShakeDelay -= seconds;
        return;
    }
    // Read before the countdown goes down, so the step that uses up the time still shakes. The
    // call after it gets offsets of 0 and so puts the board back in its place.
    const bool shakes = mShakeCountdown > 0;
    const auto offset = [&] { return shakes ? KSUtils::randRangeInt(-B::SHAKE_PX, B::SHAKE_PX) : 0; };
    mShakeCountdown = std::max(0.0, mShakeCountdown - seconds);
    // Drawn in a statement of its own, as the order in which arguments are evaluated isn't fixed.
    // This way x takes the first random number and y the second.
    const double x = offset();
    cells().setPosition(x, offset());
}

// The quad is one pixel large until fitWindow() stretches it. It begins invisible and lets touches
// through, so it can stay in the layer all the time while doSkyFlash() and doBoardDarken() change
// its alpha.
Ref<Quad> BoardAnim::addVeil(std::uint32_t color)
{
    const auto veil = mBoard.mLayerGame->addChild(create<Quad>(1, 1, color));
    veil->touchable = false;
    veil->alpha = 0;
    return veil;
}

// The veils lie over all that the player sees, also while the board shakes.
void BoardAnim::fitWindow()
{
    // One shake's width is added on every side: were SHAKE_PX 5 and the screen 800 wide, the veil
    // would be 810 wide and begin 5 to the left of the screen's edge. Both veils must have been
    // made before this runs.
    for (const Ref<Quad>& veil : {mBoardDarken, mImgSkyOverlay}) {
        veil->setWidth(Config::sGameWidthScreen + 2 * B::SHAKE_PX);
        veil->setHeight(Config::sGameHeightScreen + 2 * B::SHAKE_PX);
        veil->setPosition(-Config::sStageOffsetX - B::SHAKE_PX, -Config::sStageOffsetY - B::SHAKE_PX);
    }
    if (mBoard.mHud)
        mBoardParticles->mPetBounds = mBoard.mHud->getPetBounds();
}

void BoardAnim::doSkyFlash(double seconds, double startAlpha)
{
    // A flash that still runs is dropped first, or two tweens would pull at the same alpha.
    mJuggler->removeTweens(mImgSkyOverlay.get());
    mImgSkyOverlay->alpha = startAlpha;
    mJuggler->tween(mImgSkyOverlay, seconds * timeUnit(), {{"alpha", 0}}, "easeOutBack");
}

void BoardAnim::doBoardDarken(double seconds, double startAlpha, double endAlpha, Callback<> onComplete)
{
    mJuggler->removeTweens(mBoardDarken.get());
    mBoardDarken->alpha = startAlpha;
    mJuggler->tween(mBoardDarken, seconds * timeUnit(), {{"alpha", endAlpha}}, "easeOutBack")->onComplete =
        std::move(onComplete);
}

// Takes no starting alpha: it fades from whatever darkness a running or finished doBoardDarken()
// has left, and puts the lights of the power grid out as well.
void BoardAnim::doBoardUnDarken()
{
    mJuggler->removeTweens(mBoardDarken.get());
    mJuggler->tween(mBoardDarken, 0.5 * timeUnit(), {{"alpha", 0}}, "easeOut");
    doPowerGridAnimations(false);
}

void BoardAnim::doPowerGridAnimations(bool play)
{
    for (const Ref<GameSprite>& light : cells().mGrid->mPowerUnderlayGameSprites) {
        // Lights already in the wanted state are passed over, so calling this again doesn't
        // restart their fade.
        if (light->isPlaying() == play)
            continue;
        // Going on, a light starts from alpha 0; going off, it stops first and its standing
        // picture fades from the alpha that it has. The fade takes one second whatever timeUnit()
        // says.
        mJuggler->removeTweens(light.get());
        if (play) {
            light->alpha = 0;
            light->play();
        } else {
            light->stop();
        }
        mJuggler->tween(light, 1, {{"alpha", play ? 1.0 : 0.0}}, play ? "easeIn" : "easeOut");
    }
}

// A hidden clip of the pool plays again; a new one is made while there are fewer than the most.
Ref<GameSprite> BoardAnim::showClip(std::vector<Ref<GameSprite>>& pool, std::size_t most, std::string_view prefix,
                                    double fps, Container& parent, int childIndex)
{
    // Being hidden is what marks a clip as free. Clips hide themselves when they have played,
    // through setHideOnComplete(), and so return to the pool.
    auto free = std::ranges::find_if(pool, [](const Ref<GameSprite>& clip) { return !clip->visible; });
    if (free == pool.end()) {
        // A full pool and a prefix without pictures both end in an empty list, and the caller gets
        // nullptr and has to do without the effect.
        const auto frames = pool.size() < most ? BoardScreen::frames(prefix) : KSFrameClip::Frames();
        if (frames.empty())
            return nullptr;
        // childIndex counts only here, when the clip is made; one that plays again keeps its depth
        // among the children.
        const auto clip = cells().mScreen.addClip(parent, frames, fps, KSFrameClip::ANIM_STATE_PLAY_ONCE, childIndex);
        clip->setHideOnComplete(true);
        // The insertion may move the vector's elements, so the iterator is taken anew from its
        // result.
        free = pool.insert(free, clip);
    }
    (*free)->stop();
    (*free)->play();
    (*free)->visible = true;
    return *free;
}

// An explosion, in front of all blocks but those of the last cell.
void BoardAnim::addOverlay(int position)
{
    const auto clip = showClip(mOverlayAnims, 2 * BoardLogic::NUM_BLOCKS, "bomb_power", OVERLAY_FPS, cells(),
                               cells().childIndex(&block(BoardLogic::NUM_BLOCKS - 1)));
    if (!clip)
        return;
    // Set before width() and height() are read below, from which the clip's corner is worked out.
    clip->setScale(OVERLAY_SCALE);
    const Point centre = centreOf(position) - B::OVERLAY_BOMB_OFFSET;
    clip->setPosition(centre.x - clip->width() / 2, centre.y - clip->height() / 2);
}

void BoardAnim::glowPortal(int position)
{
    for (const Ref<Portal>& portal : cells().mPortals)
        if (portal->mPos == position)
            portal->glow();
}

void BoardAnim::fadePortals()
{
    for (const Ref<Portal>& portal : cells().mPortals)
        portal->fade();
}

void BoardAnim::animateOilSplash(int position)
{
    // With the setting off, not even a clip is made for the pool.
    if (!Config::CORE_OIL_SPLASH)
        return;
    if (const auto splash =
            showClip(mOilSplashes, MOST_OIL_CLIPS, "oil_splash", OIL_SPLASH_FPS, cells(), cells().numChildren())) {
        const Point place = cells().getBlockInitPosition(position, true) + BoardAnimConstants::OIL_SPLASH_OFFSET;
        splash->setPosition(place.x, place.y);
    }
}

void BoardAnim::animateOilRemove(int position)
{
    const auto clip = showClip(mOilRemoveAnims, MOST_OIL_CLIPS, "oil_pop", B::OIL_REMOVE_ANIM_FPS, cells(),
                               cells().childIndex(&cells().oil(position)));
    if (!clip)
        return;
    const Point place = centreOf(position) + BoardAnimConstants::OIL_REMOVE_OFFSET;
    clip->alpha = OIL_REMOVE_ALPHA;
    clip->setPosition(place.x - clip->width() / 2, place.y - clip->height() / 2);
}

// From the top left one on, like a wave.
void BoardAnim::highlightOils()
{
    // Both begin one past the last index, so the first oil with layers lowers them. The smallest
    // row and the smallest column may come from different oils.
    int row = BoardLogic::NUM_ROWS, col = BoardLogic::NUM_COLS;
    for (const Ref<Oil>& oil : cells().mOils)
        if (oil->getTurns() > 0) {
            row = std::min(row, HexGeometry::row(oil->mPos));
            col = std::min(col, HexGeometry::col(oil->mPos));
        }
    // The delay grows with the distance from that corner. With the corner at row 2, column 1, an
    // oil at row 2, column 3 waits 0 + 2 + 1 = 3 steps, and one at row 4, column 1 also 3.
    for (const Ref<Oil>& oil : cells().mOils)
        oil->highlight(B::OIL_HIGHLIGHT_ROW_DELAY
                       * (HexGeometry::row(oil->mPos) - row + HexGeometry::col(oil->mPos) - col + 1));
}
