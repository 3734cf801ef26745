/*
 * Runs the game on a clock that moves only when told to. start() opens a silent window and creates
 * the game in it, pass() moves the clock and steps the window frame by frame, and each touch or
 * key is an event followed by one such frame. What can be pressed is found by walking the display
 * tree and testing points against the stage. end() lets go of the game before the sound device and
 * the window that it was given.
 */
#include "hand/Hand.h"

#include "base/Json.h"
#include "framework/assets/AssetManager.h"
#include "framework/graphics/KSButton.h"
#include "framework/graphics/KSControlButton.h"
#include "framework/shell/SceneManager.h"
#include "framework/stack/KSScreen.h"
#include "platform/Files.h"
#include "platform/KeyCodeUtils.h"

#include <future>

namespace {

// In its middle, or beside that where something lies over it.
std::optional<Point> findPlace(Stage& stage, DisplayObject& object)
{
    // Only what shows on the stage counts; the last column and row are left off so that a point at
    // the far edge still lies inside.
    const Rectangle seen = object.bounds(&stage).intersection({0, 0, stage.stageWidth() - 1, stage.stageHeight() - 1});
    if (seen.width <= 0 || seen.height <= 0)
        return std::nullopt;
    // Something 200 wide at x 100 is tried at 200, 150, 250, 120 and 280 before the next height
    // has its turn.
    for (const double down : {0.5, 0.25, 0.75, 0.1, 0.9})
        for (const double across : {0.5, 0.25, 0.75, 0.1, 0.9}) {
            const Point place = {seen.x + across * seen.width, seen.y + down * seen.height};
            // The hit is the innermost object, so a hit on a child of the object counts as well.
            for (const DisplayObject* met = stage.hitTest(place); met; met = met->parent())
                if (met == &object)
                    return place;
        }
    return std::nullopt;
}

// Rows are pressed by the buttons in them, which go by the row's name. Empty for what can't be pressed.
std::string nameOf(const DisplayObject& object)
{
    const auto* control = dynamic_cast<const Control*>(&object);
    if (control && !control->isEnabled())
        return "";
    // For an object that is no Control the pointer is null, and a cast of null stays null: then
    // only the test for KSButton can succeed.
    const bool isButton = dynamic_cast<const PushButton*>(control) || dynamic_cast<const ItemRenderer*>(control)
        || dynamic_cast<const KSButton*>(&object) || dynamic_cast<const TextInput*>(control);
    // The nearest id on the way up wins, which gives a button without one the id of its row.
    for (const DisplayObject* each = &object; isButton && each; each = each->parent())
        if (const auto* named = dynamic_cast<const ButtonId*>(each); named && !named->getId().empty())
            return named->getId();
    return isButton ? "nameless" : "";
}

void addThings(Stage& stage, Container& container, std::vector<Hand::Thing>& things)
{
    // A hidden or untouchable child takes everything inside it out of the search.
    for (const Ref<DisplayObject>& child : container.children()) {
        if (!child->visible || !child->touchable)
            continue;
        if (const std::string name = nameOf(*child); !name.empty())
            if (const auto place = findPlace(stage, *child)) {
                const PixelArea& view = stage.viewport();
                // From stage units to window pixels: 100 on the stage is 210 at a scale of 2 with
                // the viewport at 10.
                things.push_back(
                    {name, {view.x + place->x * stage.contentScale(), view.y + place->y * stage.contentScale()}});
            }
        if (auto* inner = dynamic_cast<Container*>(child.get()))
            addThings(stage, *inner, things);
    }
}

} // namespace

const Value& Hand::table(const std::string& name)
{
    // Shared by all hands. The references handed out stay good, as a map doesn't move its entries
    // when others are added.
    static std::map<std::string, Value> known;
    const auto [entry, isNew] = known.try_emplace(name);
    if (isNew)
        entry->second = readJson(readFile(TABLES + name).value()).value();
    return entry->second;
}

void Hand::start()
{
    mHasLeft = false;
    window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &mClock});
    mGame = create<Mossbud>(
        Mossbud::Machine{window, device, storage, mServers, mWorker, mSound.emplace(mClock), assets, {}, switches, {}});
    if (assets.empty())
        mGame->onStep = [](const std::string& step) {
            // A path is cut down to its file name; one without a slash is taken whole, since npos
            // + 1 is 0.
            for (const AssetRow& row : assetTable())
                if (const std::string file = row.path; step == "managers" && file.ends_with(".json"))
                    AssetManager::addData(row.id,
                                          table(file.substr(file.rfind('/') + 1))); // the loading screen reads it
        };
}

void Hand::end()
{
    // The destructor calls this too, perhaps after an earlier end, so there may be no game left.
    if (mGame)
        mGame->dispose();
    mGame = nullptr;
    mSound.reset();
    window = nullptr;
}

void Hand::pass(int frames, int milliseconds)
{
    constexpr int WITHOUT_LOOKING = 16; // threads that wait for one another take longer than a frame
    while (frames-- > 0 && !mHasLeft) {
        mClock.advance(milliseconds);
        mHasLeft = !window->step();
        // Waits in each frame while a screen loads, and otherwise in every sixteenth; frames of
        // loading aren't counted.
        if (KSScreen::screenLoading() || ++mFrames % WITHOUT_LOOKING == 0)
            waitForDisk();
        if (onFrame)
            onFrame();
    }
}

// It has a time of its own, which the handed clock would outrun; so has whoever decodes pictures of friends.
void Hand::waitForDisk()
{
    std::promise<void> done;
    mWorker.run([&] { done.set_value(); }); // behind all that is to be read
    done.get_future().wait();
}

void Hand::touch(PointerEvent::Phase phase, Point where)
{
    // The frame lets the game answer before the next touch, so a tap takes two frames.
    PointerEvent event(0, phase, where.x, where.y);
    window->dispatchEvent(event);
    pass(1);
}

void Hand::tap(Point where)
{
    touch(PointerEvent::Phase::Began, where);
    touch(PointerEvent::Phase::Ended, where);
}

// Takes twelve frames. From 0 to 400 the finger moves by 40 at a time, and the last move lands on
// the goal itself.
void Hand::drag(Point from, Point to)
{
    constexpr int STEPS = 10;
    touch(PointerEvent::Phase::Began, from);
    for (int step = 1; step <= STEPS; ++step)
        touch(PointerEvent::Phase::Moved,
              {from.x + (to.x - from.x) * step / STEPS, from.y + (to.y - from.y) * step / STEPS});
    touch(PointerEvent::Phase::Ended, to);
}

bool Hand::pressBack()
{
    KeyboardEvent key(KeyboardEvent::KEY_DOWN, 0, KeyCodeUtils::BACK);
    window->dispatchEvent(key);
    pass(1);
    return key.defaultPrevented;
}

std::vector<Hand::Thing> Hand::findThings() const
{
    std::vector<Thing> things;
    if (const Ref<Stage>& stage = SceneManager::getInstance().getSceneStage()) {
        // Controls settle their layout first, so that the bounds measured next are up to date.
        Control::validateAll(*stage);
        addThings(*stage, *stage, things);
    }
    return things;
}

Hand::Thing Hand::findThing(Point where) const
{
    // Needs a stage, whereas findThings() finds nothing without one.
    Stage& stage = *SceneManager::getInstance().getSceneStage();
    std::string id;
    for (const DisplayObject* met = stage.hitTest(stage.toStage(where.x, where.y)); met && id.empty();
         met = met->parent())
        id = nameOf(*met);
    return {id, where};
}
