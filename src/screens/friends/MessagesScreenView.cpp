/*
 * Shows the messages in a scrolling list, which is built only if there are some. A tap on a row
 * arrives as TRIGGERED with the message as its data; onMessageSelected() flips the tick on the
 * message, whose callback updates the row, and then refreshes the buttons, as accepting depends on
 * the ticks.
 */
#include "screens/friends/MessagesScreenView.h"

#include "framework/assets/Ids.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/friends/MessagesItemRenderer.h"
#include "screens/friends/MessagesScreen.h"
#include "screens/friends/SelectAllRow.h"

namespace {

constexpr double INBOX_WIDTH = 572, LARGEST_INBOX = 830, GAP = 8; // a sixth row looks out below

}

MessagesScreenView::MessagesScreenView(KSScreen& screen)
    : MBScreenView(screen), mInbox(dynamic_cast<MessagesScreen&>(screen))
{
    mBoxWidth = INBOX_WIDTH;
    mBoxMaxHeight = LARGEST_INBOX;
    mButtonsGroupHorzGap = 0;
    mResizeButtons = false;
}

void MessagesScreenView::initPreLoading(AssetLoaderBulk& loader)
{
    MBScreenView::initPreLoading(loader);
    loader.addAtlasToUrlLoader(Ids::ATLAS_SCREEN_MAP_ID); // the keys
}

void MessagesScreenView::createMainImg()
{
    // mList stays null then; populateMessagesList() uses it unchecked and may run only after it
    // has been created.
    if (!mInbox.haveMessages())
        return;
    mList = mMainSpriteScrollContainer->addChild(
        create<List>(Layout{.kind = Layout::Column, .gap = GAP, .horizontal = HAlign::Center},
                     [] { return create<MessagesItemRenderer>(); }));
    mList->setScrolling(false, true);
    mList->setWidth(MessageItemView::BG_WIDTH);
    // The list's own selection is off, because the ticks are kept in the messages and several can
    // be set at once.
    mList->setSelectable(false);
    mList->addEventListener(ItemRenderer::TRIGGERED, Listener(this, &MessagesScreenView::onMessageSelected));
    mLongPart = mList;
    populateMessagesList();
}

void MessagesScreenView::populateMessagesList()
{
    Value::List messages;
    for (const Ref<MessageItem>& each : mInbox.getMessageItems())
        messages.emplace_back(each);
    mList->setItems(messages);
}

void MessagesScreenView::onMessageSelected(Event& event)
{
    const auto message = event.data().object<MessageItem>();
    message->setSelected(!message->isSelected());
    refreshButtons();
}

Ref<DisplayObject> MessagesScreenView::makeButton(const std::string& buttonId, const std::string& text) const
{
    if (buttonId == MessagesScreen::BTN_ID_MESSAGES_LOGIN_TO_FACEBOOK)
        return ControlButtonFactory::createFacebookButton(buttonId, text);
    // Created with the present state; refreshButton() keeps it up to date from then on.
    if (buttonId == MessagesScreen::BTN_ID_MESSAGES_SELECT_ALL)
        return SelectAllRow::createSelectAll(buttonId, text, mInbox.haveSelectedAll());
    return SelectAllRow::createButton(buttonId, text);
}

void MessagesScreenView::refreshButton(const std::string& buttonId)
{
    // The base refreshes what the buttons share, and the tick is added here. at() throws if the
    // button hasn't been made, the cast if it is no PushButton.
    MBScreenView::refreshButton(buttonId);
    if (buttonId == MessagesScreen::BTN_ID_MESSAGES_SELECT_ALL)
        dynamic_cast<PushButton&>(*mButtons.at(buttonId)).setSelected(mInbox.haveSelectedAll());
}
