/*
 * Shows a list of ids as rows and turns a pressed row into an action. The view asks its screen for
 * the entries and makes one row for each, with the entry's text as both label and id. When input
 * comes back, handleViewInput looks the id up in the same entries and hands it to the screen's
 * choose; other ids go on to the dialog. The two screens differ in where their entries come from
 * and in what choosing one sends.
 */
#include "screens/makers/MakersLists.h"

#include "framework/shell/Actions.h"
#include "game/autotest/AutoTestConfig.h"
#include "metagame/catalogue/ObjectivesConfigManager.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/components/ControlButtonFactory.h"

#include <algorithm>

namespace {

constexpr std::string_view LIST = "BTN_ID_MAKERS_LIST";

class EntryRow : public KSItemRenderer {
public:
    explicit EntryRow(double width) : mRowWidth(width) {}

protected:
    Ref<DisplayObject> createView(const Value& entry) override
    {
        mId = entry.text();
        const auto button = ControlButtonFactory::createDefaultButton("", mId);
        button->setWidth(mRowWidth);
        button->touchable = false; // the row answers
        return button;
    }

private:
    const double mRowWidth;
};

} // namespace

void MakersList::handleViewInput(const std::string& id)
{
    const std::vector<std::string> entries = getEntries();
    // Entries are tried before the dialog's own buttons, so an entry with the same text as a
    // button id would win.
    if (std::ranges::find(entries, id) != entries.end())
        choose(id);
    else
        MBScreen::handleViewInput(id);
}

std::vector<MenuButton> AutoTestScreen::getButtons() const
{
    return {{BTN_ID_AUTO_TEST_CLOSE, -1, Actions::GOTO_PREVIOUS_POP_CURRENT}};
}

std::vector<std::string> AutoTestScreen::getEntries() const { return AutoTestConfig::getInstance().getIds(); }

void AutoTestScreen::choose(const std::string& entry) { send(Actions::START_AUTO_TEST, entry); }

std::vector<MenuButton> LevelSelectScreen::getButtons() const
{
    return {{BTN_ID_LEVEL_SELECT_CLOSE, -1, Actions::GOTO_PREVIOUS_POP_CURRENT}};
}

std::vector<std::string> LevelSelectScreen::getEntries() const
{
    std::vector<std::string> ids;
    for (const auto& [id, level] : ObjectivesConfigManager::getInstance().getObjectiveDefs())
        ids.push_back(id);
    // Sorted as text, whatever order the definitions come in: "10" stands before "2".
    std::ranges::sort(ids);
    return ids;
}

void LevelSelectScreen::choose(const std::string& entry)
{
    // The level is unlocked in the profile before the action that leads to it is sent.
    profile().unlockLevel(entry, false);
    send(Actions::GOTO_LEVEL, entry);
}

void MakersListView::createMainImg()
{
    const double width = contentWidth();
    // The width is captured by value, because the list may call this after the function has
    // returned.
    const auto list = create<KSList>(std::string(LIST), Layout{.kind = Layout::Column, .gap = 4},
                                     [width] { return create<EntryRow>(width); });
    Value::List entries;
    // The cast throws std::bad_cast if this view is put on a screen that is not a MakersList.
    for (const std::string& entry : dynamic_cast<MakersList&>(mSceneScreen).getEntries())
        entries.emplace_back(entry);
    list->setWidth(width);
    list->setItems(entries);
    place(list, *mMainSpriteScrollContainer);
    mLongPart = list;
}
