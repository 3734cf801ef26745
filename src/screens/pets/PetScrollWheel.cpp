/*
 * Shows the pet families as a row of heads in which each page of the scroll container is one head.
 * Presses on a head and calls of scroll only start a scroll; the selection changes in onScrolled,
 * once it has come to rest, and the owner hears of it through mOnSettled.
 */
#include "screens/pets/PetScrollWheel.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "metagame/progression/PetController.h"

namespace {

constexpr double ICON_SIZE = 115, ICON_GAP = 10;
constexpr std::uint32_t PAPER = 0xFFFAEC; // into which the outer heads fade

} // namespace

PetScrollWheel::PetScrollWheel(int index, Callback<> onSettled, Ref<Juggler> juggler)
    : mSelected(index), mOnSettled(std::move(onSettled)), mJuggler(std::move(juggler))
{
}

void PetScrollWheel::init()
{
    // Room at both ends lets the first and last heads reach the middle.
    constexpr double SIDE = (WIDTH - ICON_SIZE) / 2;
    mScrollContainer = addChild(create<ScrollContainer>(
        Layout{.kind = Layout::Row, .gap = ICON_GAP, .padding = {SIDE, 0, SIDE, 0}, .vertical = VAlign::Center}));
    mScrollContainer->setWidth(WIDTH);
    mScrollContainer->setHeight(HEIGHT);
    mScrollContainer->setScrolling(true, false);
    mScrollContainer->setDraggable(Config::PETS_SCROLL_POLICY_ON);
    mScrollContainer->setFollowsAtOnce(true);
    // One head and its gap make 125, so page 2 lies 250 along and page numbers equal indices in
    // mIcons.
    mScrollContainer->setPageWidth(ICON_SIZE + ICON_GAP);

    for (const std::string_view family : PetConfig::SEQ_PET_FAMILIES) {
        const auto icon = mScrollContainer->addChild(create<PetIconSelector>(std::string(family), ICON_SIZE, mJuggler));
        const int index = static_cast<int>(mIcons.size());
        icon->addEventListener(PushButton::TRIGGERED, Listener(this, [this, index](Event& event) {
                                   event.stopPropagation(); // no button of the dialog
                                   mScrollContainer->scrollToPage(index);
                               }));
        mIcons.push_back(icon);
    }
    // Jumps there without a scroll. mSelected already holds this page, so opening the wheel is not
    // reported as a change.
    mScrollContainer->scrollToPage(mSelected, 0);
    mIcons[static_cast<std::size_t>(mSelected)]->setSelected(true);
    mScrollContainer->addEventListener(ScrollContainer::SCROLL_COMPLETE, Listener(this, &PetScrollWheel::onScrolled));

    // Added after the container so that the edges lie over the heads; being untouchable, they let
    // presses through.
    addEdge(Ids::IMG_ALWAYS_LOADED_PET_SCROLL_OVERLAY_LEFT_ID, false);
    addEdge(Ids::IMG_ALWAYS_LOADED_PET_SCROLL_OVERLAY_RIGHT_ID, true);
}

void PetScrollWheel::addEdge(int imageId, bool isRight)
{
    const Ref<Image> edge = addChild(AssetManager::getImageByID(imageId));
    edge->setHeight(HEIGHT);
    edge->color = PAPER;
    edge->touchable = false;
    edge->x = isRight ? WIDTH - edge->width() : 0;
}

void PetScrollWheel::scroll(int step)
{
    const int count = static_cast<int>(mIcons.size());
    // Counts from the page being scrolled to, so quick presses add up. Adding count wraps steps to
    // the left: with 5 heads, step -1 from 0 gives (0 - 1 + 5) % 5 = 4. A step must not go below
    // -count.
    mScrollContainer->scrollToPage((mScrollContainer->goalPage() + step + count) % count);
}

void PetScrollWheel::refreshLocks()
{
    for (const Ref<PetIconSelector>& each : mIcons)
        each->refreshLock();
}

void PetScrollWheel::onScrolled()
{
    // The page is capped at the last head, as it serves as an index.
    const int index = std::min(mScrollContainer->page(), static_cast<int>(mIcons.size()) - 1);
    // Stores the new index while comparing with the old; a scroll that ends where it began changes
    // nothing.
    if (index == std::exchange(mSelected, index))
        return;
    for (std::size_t i = 0; i < mIcons.size(); ++i)
        mIcons[i]->setSelected(static_cast<int>(i) == index);
    // Called last, when the selection and the heads already agree.
    mOnSettled();
}
