/*
 * Works out which day's reward is on offer, lists a row for each day and books the reward. Opening
 * the screen takes a snapshot of two day counts, the server's and the one the profile holds for
 * its last reward, and isDue compares the profile with it from then on. A press only starts the
 * view's animation. The view calls updateTopBarValues when the first piece lands, and only there
 * are the currency and the day count written.
 */
#include "screens/rewards/DailyRewardScreen.h"

#include "configs/Config.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/TextIds.h"
#include "framework/shell/Actions.h"
#include "framework/stack/AppStateManager.h"
#include "framework/stack/ScreenData.h"
#include "metagame/currencies/CurrencyController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/rewards/DailyRewardsConfigManager.h"
#include "screens/rewards/DailyRewardButton.h"
#include "screens/rewards/DailyRewardScreenView.h"

using Days = DailyRewardsConfigManager;

DailyRewardScreenView& DailyRewardScreen::view() const { return static_cast<DailyRewardScreenView&>(*mView); }

void DailyRewardScreen::setDefinition(const Ref<KSScreenDef>& definition)
{
    MBScreen::setDefinition(definition);
    updateActiveDayIndex();
}

void DailyRewardScreen::updateActiveDayIndex()
{
    mServerDayCount = profile().getServerDayCount();
    mLastDayCount = profile().getDailyRewardDayCount();
    setActiveDayIndex(Days::getInstance().getActiveDayIndex());
    if (mServerDayCount < 0) // the connection has gone since the map saw that one is due
        mHasNews = true;
}

void DailyRewardScreen::setActiveDayIndex(int index)
{
    // A reward whose type is no currency is treated like a missing one. The flight and the payment
    // both need a currency, so mDailyRewardData is either null or payable.
    const Ref<RewardItemData> item = Days::getInstance().getItemById(Days::getDayId(index));
    mActiveDayIndex = index;
    mDailyRewardData = item && Currency::find(item->mType) ? item : nullptr;
}

bool DailyRewardScreen::isDue() const
{
    // Paying writes mServerDayCount into the profile. If the snapshot was 11 and the server says
    // 12, the profile then holds 12, which no longer equals 11, and nothing more is due.
    return mServerDayCount >= 0 && profile().getDailyRewardDayCount() == mLastDayCount;
}

void DailyRewardScreen::onNews()
{
    // News must not rebuild or close the screen under a running animation, nor while the reward
    // shown can still be had.
    if (mIsCollecting || isDue())
        return;
    if (Days::getInstance().checkShowDailyRewardScreen()) // on another day than this shows
        refreshScreen();
    else
        AppStateManager::getInstance().popScreen(ScreenData::ID_DAILY_REWARD);
}

// Texts and rows.

std::string DailyRewardScreen::getTitleText() const
{
    return AssetManager::getTextFromId(TextIds::MB_DAILY_REWARD_TITLE);
}

std::string DailyRewardScreen::getBodyText() const
{
    return AssetManager::getTextFromId(TextIds::MB_DAILY_REWARD_BODY);
}

std::string DailyRewardScreen::getFooterText() const
{
    return AssetManager::getTextFromId(TextIds::MB_DAILY_REWARD_FOOTER);
}

std::vector<MenuButton> DailyRewardScreen::getButtons() const
{
    std::vector<MenuButton> rows;
    for (int i = 0; i < Days::MAX_DAYS; ++i) {
        const std::string& id = Days::getDayId(i);
        rows.push_back({id, -1, &DailyRewardScreen::collect, Days::getInstance().getItemById(id) != nullptr,
                        getButtonState(id) == DailyRewardButton::STATE_ACTIVE});
    }
    rows.push_back(
        {BTN_ID_DAILY_REWARD_CONTINUE, TextIds::ALL_CONTINUE, Actions::GOTO_PREVIOUS_POP_CURRENT, !mDailyRewardData});
    return rows;
}

int DailyRewardScreen::getButtonState(std::string_view dayId) const
{
    // An id that is not among the days ends at MAX_DAYS and so counts as upcoming. With day 2
    // active, rows 0 and 1 are collected and row 3 is upcoming.
    int index = 0;
    while (index < Days::MAX_DAYS && Days::getDayId(index) != dayId)
        ++index;
    return index < mActiveDayIndex ? DailyRewardButton::STATE_COLLECTED
        : index > mActiveDayIndex  ? DailyRewardButton::STATE_UPCOMING
                                   : DailyRewardButton::STATE_ACTIVE;
}

// Collecting.

void DailyRewardScreen::collect()
{
    // The exchange stands last, so the flag is raised only when the animation really starts; a
    // second press finds it raised and does nothing.
    if (isDue() && mDailyRewardData && !std::exchange(mIsCollecting, true))
        view().doRewardAnimTransition();
}

void DailyRewardScreen::updateTopBarValues()
{
    // Asked again because time has passed since the press, and the profile may have received this
    // reward from elsewhere meanwhile.
    if (!isDue())
        return;
    profile().setDailyRewardDayIndex(mActiveDayIndex);
    profile().setDailyRewardDayCount(mServerDayCount);
    profile().countReward("days", 1);
    CurrencyController::payReward(mDailyRewardData->mType, mDailyRewardData->mAmount);
}

void DailyRewardScreen::handleKeyUp(const KeyboardEvent& event)
{
    MBScreen::handleKeyUp(event);
    // While collecting, the day must stay: the animation and the payment still read
    // mDailyRewardData.
    if (!Config::CHEAT || event.keyCode != 'C' || mIsCollecting)
        return;
    // The clamp keeps the divisor at 1 or more and the index within the days. With 5 rewards,
    // index 4 goes on to 0.
    setActiveDayIndex((mActiveDayIndex + 1) % std::clamp(Config::NUM_DAILY_REWARDS, 1, Days::MAX_DAYS));
    profile().setDailyRewardDayIndex(mActiveDayIndex);
    view().removeAllButtons();
    view().refreshButtons();
}
