/*
 * Shows a search field and a list of friends where the base class has its main picture. Each
 * change of the search text asks the screen for matching pairs and hands them to the list, while a
 * tap flips a friend's tick and refreshes the buttons. A guest gets neither field nor list, and if
 * there are no friends a text takes their place. So mSearch and mList are made together or not at
 * all.
 */
#include "screens/friends/FriendSelectScreenView.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/assets/TextIds.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/components/ControlTextInputFactory.h"
#include "screens/friends/FriendItemRenderer.h"
#include "screens/friends/SelectAllRow.h"

namespace {

constexpr double MIN_WIDTH = 608;
constexpr double BOX_GAP = 12, BODY_SIZE = 24;
constexpr double SEARCH_BOX_W = 450, SEARCH_BOX_H = 42;
constexpr double SEARCH_ICON_X = 12, SEARCH_TEXT_X = 50;
constexpr std::uint32_t PLACEHOLDER_COLOR = 0x8A6C9C;
// EDGE is the panel's padding and is taken off the list's own. 530 less 3 on either side makes a
// list 524 wide, and its padding of 12 on either side leaves 500, exactly a row of two cells of
// 240 with a gap of 20.
constexpr double LIST_WIDTH = 530, ROW_GAP = 8, LIST_PAD = 15, EDGE = 3; // which rows never cover

} // namespace

FriendSelectScreenView::FriendSelectScreenView(KSScreen& screen)
    : MBScreenView(screen), mPicker(dynamic_cast<FriendSelectScreen&>(screen))
{
    mBoxWidth = MIN_WIDTH;
    mButtonsGroupHorzGap = 0;
    mResizeButtons = false;
}

void FriendSelectScreenView::addGroup()
{
    MBScreenView::addGroup();
    Layout layout = mMainSpriteScrollContainer->layout();
    layout.gap = BOX_GAP;
    mMainSpriteScrollContainer->setLayout(layout);
}

// The dialog keeps its size while a search finds fewer friends.
void FriendSelectScreenView::initPostLoading()
{
    MBScreenView::initPostLoading();
    // Setting the height it already has turns a measured height into a fixed one. This has to wait
    // until the list holds all the friends.
    if (mList)
        mList->setHeight(mList->height());
}

void FriendSelectScreenView::continueFrom(const KSView& before)
{
    const auto& old = static_cast<const FriendSelectScreenView&>(before);
    // Either view may lack the field, if the player logged in or out in between or the friends ran
    // out.
    if (mSearch && old.mSearch) {
        mSearch->setText(old.mSearch->text());
        showPlaceholder();
        // createMainImg() filled this list with an empty search, which also emptied the screen's
        // mSearchStr. Filling it again with the old text puts both right.
        populateFriendsList();
    }
    MBScreenView::continueFrom(before);
}

void FriendSelectScreenView::createMainImg()
{
    // No field and no list for a guest, so the other methods have to do without them.
    if (!mPicker.isLoggedIn())
        return;
    // Asks without a search text, so this means that there are no friends at all, not that none
    // were found.
    if (mPicker.getFriendItems().empty())
        return checkToAddEmptyFriendsListText();
    createSearchBar();
    createFriendsList();
    populateFriendsList();
}

void FriendSelectScreenView::createBody()
{
    MBScreenView::createBody();
    TextFormat format = mBodyLabel->format();
    format.size = BODY_SIZE;
    mBodyLabel->setFormat(format);
    mBodyLabel->setLimits({.maxWidth = contentWidth()});
    mBodyLabel->setWidth(contentWidth());
}

void FriendSelectScreenView::createSearchBar()
{
    mSearch = ControlTextInputFactory::createDefaultTextInput("", std::string(SEARCH_ID));
    mSearch->setWidth(SEARCH_BOX_W);
    mSearch->setHeight(SEARCH_BOX_H);
    // Typed text starts at 50, clear of the icon at 12 and just where the placeholder stands.
    mSearch->setPadding({.left = SEARCH_TEXT_X, .right = SEARCH_ICON_X});
    const Ref<Image> icon = mSearch->addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_SEARCH_ICON_ID));
    // Centres the icon in the field: one 20 high sits at (42 - 20) / 2 = 11.
    icon->setPosition(SEARCH_ICON_X, (SEARCH_BOX_H - icon->height()) / 2);
    mPlaceholder = mSearch->addChild(
        ControlLabelFactory::createPaperLabel(AssetManager::getTextFromId(TextIds::ALL_SEARCH), HAlign::Left,
                                              ControlLabelFactory::NO_WRAP, PLACEHOLDER_COLOR));
    // The next line centres the label by its height, which has to be known by then.
    mPlaceholder->validate();
    mPlaceholder->setPosition(SEARCH_TEXT_X, (SEARCH_BOX_H - mPlaceholder->height()) / 2);
    // Filters at every change of the text, so the list follows without waiting for the enter key.
    mSearch->addEventListener(TextInput::CHANGE, Listener(this, &FriendSelectScreenView::populateFriendsList));
    mSearch->addEventListener(TextInput::ENTER, Listener(this, &FriendSelectScreenView::endSearch));
    for (const auto* type : {TextInput::FOCUS_IN, TextInput::FOCUS_OUT})
        mSearch->addEventListener(type, Listener(this, &FriendSelectScreenView::showPlaceholder));
    place(mSearch, *mMainSpriteScrollContainer);
}

void FriendSelectScreenView::createFriendsList()
{
    const auto panel = mMainSpriteScrollContainer->addChild(
        create<LayoutGroup>(Layout{.kind = Layout::Column, .padding = Insets::even(EDGE)}));
    const Ref<NineSliceImage> background = AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_GENERIC_TAB_ID);
    background->color = COLOR_INSET;
    panel->setBackground(background);
    mList = panel->addChild(create<List>(Layout{.kind = Layout::Column,
                                                .gap = ROW_GAP,
                                                .padding = Insets::even(LIST_PAD - EDGE),
                                                .horizontal = HAlign::Center},
                                         [] { return create<FriendItemRenderer>(); }));
    mList->setScrolling(false, true);
    mList->setWidth(LIST_WIDTH - 2 * EDGE);
    // The list's own selection is not used, because ticks belong to the FriendItem and many can be
    // set at once.
    mList->setSelectable(false);
    mList->addEventListener(ItemRenderer::TRIGGERED, Listener(this, &FriendSelectScreenView::onFriendItemSelected));
    mLongPart = mList;
}

void FriendSelectScreenView::populateFriendsList()
{
    // updateToggleSelectAllView() can get here when there are no friends and so no list. Where
    // there is a list, there is a search field to read.
    if (mList)
        mList->setItems(mPicker.getFriendItemPairs(mSearch->text()));
}

void FriendSelectScreenView::checkToAddEmptyFriendsListText()
{
    mMainSpriteScrollContainer->addChild(makeBodyLabel(mPicker.getEmptyListText(), BODY_TEXT_WIDTH));
}

void FriendSelectScreenView::onFriendItemSelected(Event& event)
{
    const auto entry = event.data().object<FriendItem>();
    // The item tells its own cell, so the rows need no refilling, only the buttons a refresh.
    entry->setSelected(!entry->isSelected());
    refreshButtons();
}

void FriendSelectScreenView::updateToggleSelectAllView()
{
    populateFriendsList();
    refreshButtons();
}

// Buttons

Ref<DisplayObject> FriendSelectScreenView::makeButton(const std::string& buttonId, const std::string& text) const
{
    // The select-all button is drawn with its present state, which refreshButton() keeps up to
    // date later.
    if (buttonId == mPicker.getSelectAllId())
        return SelectAllRow::createSelectAll(buttonId, text, mPicker.haveSelectedAll());
    return SelectAllRow::createButton(buttonId, text);
}

void FriendSelectScreenView::refreshButton(const std::string& buttonId)
{
    MBScreenView::refreshButton(buttonId);
    // Both at() and the cast throw on a mismatch, so the button made for this id has to be a
    // PushButton and be listed in mButtons.
    if (buttonId == mPicker.getSelectAllId())
        dynamic_cast<PushButton&>(*mButtons.at(buttonId)).setSelected(mPicker.haveSelectedAll());
}
