/*
 * Builds a dialog in the middle of the game: a box that stacks title, picture, body, footer and
 * buttons, with a close button at its corner. The screen supplies the texts, the button ids and
 * their states, and the view asks for them again on each refresh. Buttons are kept by id in
 * mButtons, so a refresh can reuse those that stay, while the close button is held apart. Sizes
 * come before places: layOut() settles the box, then the box and what hangs on it are positioned.
 */
#include "framework/stack/KSScreenView.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/settings/GameSettings.h"
#include "framework/stack/KSScreen.h"

#include <cmath>

namespace {

constexpr Point CLOSE_BUTTON_PLACE = {-34, 16}; // its middle, from the box's upper right corner
constexpr double TITLE_MARGIN = 50;             // free of the box's corners
constexpr int CLOSE_BUTTON_TOUCH_PADDING = 12;  // a corner is hard to hit with a thumb

// The maps and parents hold plain display objects. One that isn't a ButtonId makes this cast
// throw.
ButtonId& pressed(DisplayObject& button) { return dynamic_cast<ButtonId&>(button); }

// Pictures keep theirs.
void giveWidth(DisplayObject& button, double width)
{
    if (auto* control = dynamic_cast<Control*>(&button)) {
        control->setWidth(width);
        // The new width has to hold at once, as the layout is measured right after.
        control->validate();
    }
}

} // namespace

void KSScreenView::init()
{
    KSView::init();
    addAlphaQuad();
}

void KSScreenView::initPostLoading()
{
    KSView::initPostLoading();
    // The box must exist before its parts, and the parts stand in it in the order of these calls.
    // Placing comes last, when the height is known.
    addGroup();
    createTitle();
    createMainImg();
    createBody();
    createFooter();
    createButtons(mResizeButtons);
    positionMainContainter();
}

void KSScreenView::continueFrom(const KSView& before)
{
    // The cast holds because rebuildView() makes both views from the class in the same definition.
    const auto& old = static_cast<const KSScreenView&>(before);
    if (mLongPart && old.mLongPart)
        mLongPart->scrollTo(old.mLongPart->scrollPosition());
}

void KSScreenView::addGroup()
{
    // This comes first because the box takes mBg as its background below.
    initBg();
    mMainSpriteScrollContainer = create<ScrollContainer>(Layout{.kind = Layout::Column,
                                                                .gap = GAP_MAIN_CONTAINTER,
                                                                .padding = Insets::sides(mPaddingHorz, mPaddingVert),
                                                                .horizontal = HAlign::Center});
    mMainSpriteScrollContainer->setBackground(mBg);
    mMainSpriteScrollContainer->setLimits({.maxWidth = largestWidth(), .maxHeight = mBoxMaxHeight});
    mMainSpriteScrollContainer->setWidth(mBoxWidth);
    addChild(mMainSpriteScrollContainer);
    // It lies beside the box and not in it, so its contents stay in front and don't scroll along.
    mFront = addChild(create<Container>());
}

// NaN stands for a box without a fixed width, which may then grow up to LARGEST_WIDTH.
double KSScreenView::largestWidth() const { return std::isnan(mBoxWidth) ? LARGEST_WIDTH : mBoxWidth; }

// A box of 600 with 40 of padding on each side leaves 520.
double KSScreenView::contentWidth() const { return largestWidth() - 2 * mPaddingHorz; }

void KSScreenView::createTitle()
{
    mTitleLabel = mMainSpriteScrollContainer->addChild(makeTitleLabel(mSceneScreen.getTitleText()));
    // Of a content width of 520 the title gets 520 - 2 * 50 = 420.
    mTitleLabel->setLimits({.maxWidth = contentWidth() - 2 * TITLE_MARGIN});
    mTitleLabel->setFit(1, 0); // a long one gets smaller, its line stays as high
}

void KSScreenView::createMainImg()
{
    mMainSprite = create<Container>();
    // Without a picture the container is still added, empty, so getCalloutTarget() can return it
    // either way.
    if (const int image = mSceneScreen.getMainImgId(); image != -1)
        mMainSprite->addChild(AssetManager::getImageByID(image));
    mMainSpriteScrollContainer->addChild(mMainSprite);
}

void KSScreenView::createBody()
{
    // An empty text gets a label too, which updateBodyText() can fill later.
    mBodyLabel = mMainSpriteScrollContainer->addChild(makeBodyLabel(mSceneScreen.getBodyText(), BODY_TEXT_WIDTH));
}

void KSScreenView::createFooter()
{
    mFooterLabel = mMainSpriteScrollContainer->addChild(makeBodyLabel(mSceneScreen.getFooterText(), BODY_TEXT_WIDTH));
}

// Buttons.

void KSScreenView::createButtonsGroup()
{
    const bool vertical = mSceneScreen.mDefinition->mButtonsLayout == KSScreenDef::BUTTONS_LAYOUT_VERTICAL;
    mButtonsGroup = create<LayoutGroup>(
        vertical ? Layout{.kind = Layout::Column, .gap = mButtonsGroupVertGap, .horizontal = HAlign::Center}
                 : Layout{.kind = Layout::Row, .gap = mButtonsGroupHorzGap, .vertical = VAlign::Center});
    mMainSpriteScrollContainer->addChild(mButtonsGroup);
}

void KSScreenView::createButtons(bool resize)
{
    if (!mButtonsGroup)
        createButtonsGroup();
    const std::string closeId = mSceneScreen.getCloseBtnId();
    // Going through the ids in order also sorts the group. If it holds a, c and the ids are a, b,
    // c, then a moves to the end, b is made behind it and c moves behind b. Buttons that stand
    // elsewhere keep their place.
    for (const std::string& id : mSceneScreen.getButtonIds())
        if (id == closeId) {
            if (!mCloseBtn)
                createCloseButton();
        } else if (const auto found = mButtons.find(id); found == mButtons.end())
            createButton(id, *mButtonsGroup);
        else if (isInGroup(*found->second))
            mButtonsGroup->addChild(found->second); // behind those that were asked for before it
    if (resize)
        makeEquallyWide();
}

void KSScreenView::makeEquallyWide()
{
    double widest = 0;
    for (const auto& [id, button] : mButtons)
        if (isInGroup(*button))
            widest = std::max(widest, getButtonWidth(id));
    const Layout& layout = mButtonsGroup->layout();
    // In a column each button has the whole width. In a row of three with a gap of 20, a content
    // width of 520 leaves (520 - 40) / 3 = 160 each, so a widest button of 200 is cut to 160. The
    // minimum of 1 avoids dividing by zero in an empty row.
    const int inRow = layout.kind == Layout::Row ? std::max(1, mButtonsGroup->numChildren()) : 1;
    const double room = (contentWidth() - (inRow - 1) * layout.gap) / inRow;
    for (const auto& [id, button] : mButtons)
        if (isInGroup(*button))
            giveWidth(*button, std::min(widest, room));
}

void KSScreenView::createButton(const std::string& buttonId, Container& parent)
{
    const Ref<DisplayObject> button = makeButton(buttonId, mSceneScreen.getButtonText(buttonId));
    pressed(*button).setEnabled(mSceneScreen.isButtonActive(buttonId));
    place(button, parent);
}

void KSScreenView::createButtonNegative(const std::string& buttonId, Container& parent)
{
    place(makeNegativeButton(buttonId, mSceneScreen.getButtonText(buttonId)), parent);
}

void KSScreenView::place(const Ref<DisplayObject>& button, Container& parent)
{
    pressed(*button).setDoSwrveEvent(mSceneScreen.mDefinition->mDoSwrveBtnEvents);
    button->addEventListener(PushButton::TRIGGERED, Listener(this, &KSScreenView::handleInputEvent));
    parent.addChild(button);
    // The button needs its real size now, because makeEquallyWide() reads its width.
    Control::validateAll(*button);
    // A second button with the same id takes over the entry.
    mButtons[pressed(*button).getId()] = button;
}

void KSScreenView::createCloseButton()
{
    if (!mSceneScreen.hasCloseBtn())
        return;
    mCloseBtn = create<KSButton>(mSceneScreen.getCloseBtnId(),
                                 AssetManager::getTextureByID(Ids::IMG_ALWAYS_LOADED_MENU_CLOSE_BTN_UP_ID), "",
                                 AssetManager::getTextureByID(Ids::IMG_ALWAYS_LOADED_MENU_CLOSE_BTN_DOWN_ID));
    // With the pivot in its middle, the position set later is that of its centre, as
    // CLOSE_BUTTON_PLACE expects.
    mCloseBtn->pivotX = mCloseBtn->width() / 2;
    mCloseBtn->pivotY = mCloseBtn->height() / 2;
    mCloseBtn->mTouchPadding = CLOSE_BUTTON_TOUCH_PADDING;
    mCloseBtn->setDoSwrveEvent(mSceneScreen.mDefinition->mDoSwrveBtnEvents);
    mCloseBtn->addEventListener(KSButton::TRIGGERED, Listener(this, &KSScreenView::handleInputEvent));
    // This puts it directly in front of mFront, but behind anything added to the view later.
    addChildAt(mCloseBtn, childIndex(mFront.get()) + 1);
    setCloseBtnPos();
}

void KSScreenView::removeAllButtons() { removeButtonsExcept({}); }

void KSScreenView::removeButtonsExcept(const std::vector<std::string>& ids)
{
    const auto isGone = [&](const std::string& id) { return std::ranges::find(ids, id) == ids.end(); };
    // The loop runs over a copy, since erasing from the map itself would break the iteration. The
    // copy also keeps the button alive until it has left its parent.
    for (const auto& [id, button] : std::map(mButtons))
        if (isInGroup(*button) && isGone(id)) {
            mButtons.erase(id);
            button->removeFromParent(true);
        }
    if (mCloseBtn && isGone(mCloseBtn->getId()))
        std::exchange(mCloseBtn, nullptr)->removeFromParent(true);
}

void KSScreenView::refreshButtons()
{
    removeButtonsExcept(mSceneScreen.getButtonIds());
    for (const auto& [id, button] : mButtons) {
        refreshButton(id);
        // Buttons go back to their natural width before createButtons() compares them. Otherwise a
        // group once made 200 wide would measure 200 again, even if its longest label now needs
        // 120.
        if (isInGroup(*button))
            giveWidth(*button, Control::NATURAL);
    }
    createButtons(mResizeButtons);
    layOut();
    setCloseBtnPos();
}

void KSScreenView::refreshButton(const std::string& buttonId)
{
    // An unknown id throws here, while getButtonWidth() and updateButtonText() put up with one.
    pressed(*mButtons.at(buttonId)).setEnabled(mSceneScreen.isButtonActive(buttonId));
    if (const std::string text = mSceneScreen.getButtonText(buttonId); text != buttonId) // else it has none
        updateButtonText(buttonId, text);
}

double KSScreenView::getButtonWidth(const std::string& buttonId) const
{
    const auto found = mButtons.find(buttonId);
    // An unknown button counts as 0 wide and so can't become the widest.
    return found == mButtons.end() ? 0 : found->second->width();
}

void KSScreenView::updateButtonText(const std::string& buttonId, const std::string& text)
{
    if (const auto found = mButtons.find(buttonId); found != mButtons.end())
        pressed(*found->second).setLabel(text);
}

void KSScreenView::setButtonStates(bool enabled)
{
    // A dialog that moves can't be touched anyway. Its buttons would only flash.
    if (!enabled && mSceneScreen.isTransitioning())
        return;
    // Enabling the view doesn't enable a button that the screen holds inactive.
    for (const auto& [id, button] : mButtons)
        pressed(*button).setEnabled(enabled && mSceneScreen.isButtonActive(id));
}

// Places.

void KSScreenView::layOut()
{
    ScrollContainer& box = *mMainSpriteScrollContainer;
    if (mLongPart) {
        // The long part first gets the full height again, or it could not grow after having
        // shrunk. What the box would then have to scroll is taken off it: 480 high with 130.5 too
        // much gives 349. So the part scrolls and the box doesn't, and rounding down leaves no
        // fraction over.
        mLongPart->setLimits({.maxHeight = mBoxMaxHeight});
        box.validate();
        mLongPart->setLimits({.maxHeight = std::floor(mLongPart->height() - box.scrollRoom().y)});
    }
    box.validate();
}

void KSScreenView::positionMainContainter(double offsetX, double offsetY)
{
    // The offset is remembered for positionObjectsToFinalPosition(), which puts the box back in
    // the same place.
    mBoxOffset = {offsetX, offsetY};
    ScrollContainer& box = *mMainSpriteScrollContainer;
    layOut();
    box.setPosition((GameSettings::GAME_WIDTH - box.width()) / 2 + offsetX,
                    (GameSettings::GAME_HEIGHT - box.height()) / 2 + offsetY);
    setCloseBtnPos();
}

void KSScreenView::setCloseBtnPos()
{
    const ScrollContainer& box = *mMainSpriteScrollContainer;
    // mFront shares the box's corner, so its children can use the box's coordinates.
    mFront->setPosition(box.x, box.y);
    // A box at 100, 50 that is 400 wide puts the button's middle at 100 + 400 - 34 = 466 and 50 +
    // 16 = 66.
    if (mCloseBtn)
        mCloseBtn->setPosition(box.x + box.width() + CLOSE_BUTTON_PLACE.x, box.y + CLOSE_BUTTON_PLACE.y);
}

void KSScreenView::positionObjectsToFinalPosition()
{
    KSView::positionObjectsToFinalPosition();
    // Before initPostLoading() there is no box to place.
    if (mMainSpriteScrollContainer)
        positionMainContainter(mBoxOffset.x, mBoxOffset.y);
}

void KSScreenView::updateBodyText() { mBodyLabel->setText(mSceneScreen.getBodyText()); }

KSView::CalloutTarget KSScreenView::getCalloutTarget(std::string_view targetId, int cell)
{
    // The cell has no meaning for the picture. Before the picture's container exists, the base
    // class answers.
    if (targetId == CalloutDefinition::MAIN_SPRITE && mMainSprite)
        return mMainSprite;
    return KSView::getCalloutTarget(targetId, cell);
}
