/*
 * Keeps the player's accounts apart from the save and compares the two. What is certain is booked
 * at once through add(), while what may come later waits in mAwaited until compare() needs it to
 * explain the save. Lives also grow with time, so each method that depends on them first brings
 * them up to the given moment.
 */
#include "Books.h"

#include "configs/Config.h"
#include "metagame/catalogue/ObjectivesConfig.h"
#include "metagame/catalogue/ObjectivesDef.h"
#include "metagame/currencies/LivesController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/LevelController.h"

#include <algorithm>

namespace {

std::string describe(int gold, int food, int lives, int slots, int stars)
{
    const auto text = [](int number) { return std::to_string(number); };
    return text(gold) + " gold, " + text(food) + " food, " + text(lives) + "/" + text(slots) + " lives, " + text(stars)
        + " stars";
}

} // namespace

Books::Books()
    : mOwned{Config::GOLD_PLAYER_START_AMOUNT, Config::FOOD_PLAYER_START_AMOUNT, GameSave::STARTING_LIVES,
             GameSave::STARTING_LIVES}
{
}

int Books::stars() const
{
    int all = 0;
    for (const auto& [level, stars] : mStars)
        all += stars;
    return all;
}

std::string Books::text() const { return describe(mOwned.gold, mOwned.food, mOwned.lives, mOwned.slots, stars()); }

void Books::give(Owned& owned, const Good& good, Use use)
{
    constexpr int REFILL_PRICE = 5, SLOT_PRICE = 25; // what the shop wants for them
    // Never below none or above the slots: 3 of 5 lives and a refill of 5 make 5.
    const auto fill = [&](int lives) { owned.lives = std::clamp(owned.lives + lives, 0, owned.slots); };
    if (good.type == "gold")
        owned.gold += good.amount;
    else if (good.type == "food")
        owned.food += good.amount;
    else if (good.type != "lives" && good.type != "life" && good.type != "lives_slot")
        return; // pets and turns aren't counted
    else if (use == Use::None)
        owned.gold += good.type == "lives" ? REFILL_PRICE : SLOT_PRICE;
    else if (good.type == "lives")
        fill(good.amount);
    else if (good.type == "life") // after which the wait for the next begins anew
        fill(1);
    else if (good.type == "lives_slot") {
        // A new slot also fills up all lives, even when the number of slots is already at its
        // limit.
        owned.slots = std::min(owned.slots + 1, LivesController::MAX_LIFE_SLOTS);
        fill(owned.slots);
    }
}

void Books::add(const std::string& reason, const std::string& type, int amount)
{
    // write() only keeps the record, here and for awaited goods; the amounts change in give().
    write(reason, type, amount);
    give(mOwned, {type, amount}, Use::Full);
}

void Books::write(const std::string& reason, const std::string& type, int amount)
{
    constexpr std::size_t LONGEST = 30;
    mEntries.push_back(std::to_string(amount) + " " + type + ": " + reason);
    if (mEntries.size() > LONGEST)
        mEntries.pop_front();
}

// Levels

void Books::matchFirst(std::int64_t now)
{
    if (!areLivesActive())
        return;
    letLivesGrow(now);
    // With all lives there, no period is running. The first life taken starts one, or the time
    // spent with full lives would count.
    if (mOwned.lives == mOwned.slots)
        mLifeTime = now;
    add("first match", "lives", -1);
}

void Books::win(const std::string& level, int score, std::int64_t now)
{
    letLivesGrow(now);
    ObjectivesDef& def = *ObjectivesConfig::getInstance().getObjectives(level);
    const std::vector<double>& tiers = def.getScoreTiers();
    // This makes an entry even for a win without stars. For ID_LEVEL_3 it is what turns lives on,
    // so that very win already pays its life below.
    int& stars = mStars[level];
    // Only new stars pay. With one star so far, tiers of 100, 200 and 300 and a score of 250, the
    // second star is paid and the third isn't.
    for (; static_cast<std::size_t>(stars) < tiers.size() && score >= tiers[static_cast<std::size_t>(stars)]; ++stars) {
        const auto star = static_cast<std::size_t>(stars);
        if (def.mStarRewardTypes[star] != ObjectivesConfig::REWARD_TYPE_NONE)
            add("a star in " + level,
                def.mStarRewardTypes[star] == ObjectivesConfig::REWARD_TYPE_GOLD ? "gold" : "food",
                def.mStarRewardAmounts[star]);
    }
    if (areLivesActive())
        add("won " + level, "lives", 1);
}

// A life comes with each half hour.
void Books::letLivesGrow(std::int64_t now)
{
    const auto period = static_cast<std::int64_t>(LivesController::TIME_PER_LIFE);
    // Moves on by whole periods and keeps the rest: after two and a half periods there are two
    // lives more, and the next is half due.
    for (; mOwned.lives < mOwned.slots && now - mLifeTime >= period; mLifeTime += period)
        ++mOwned.lives;
}

// What comes later

void Books::await(const std::string& reason, const Goods& goods, bool isPaid)
{
    mAwaited.push_back({reason, goods, isPaid});
}

void Books::forget(const std::string& reason)
{
    std::erase_if(mAwaited, [&](const Awaited& each) { return each.reason == reason; });
}

std::string Books::findOverdue()
{
    constexpr int PATIENCE = 4;
    // Each call counts as one chance, and the fifth one reports. A report ends the count for those
    // behind it.
    for (Awaited& each : mAwaited)
        if (each.isPaid && ++each.chances > PATIENCE)
            return each.reason;
    return "";
}

// Some of it may have come: then all together must be what is there. Of what is paid for, the player gets the price in
// gold where he has no use for it.
bool Books::explain(const Owned& owned, const Owned& saved, std::int64_t now, std::size_t first)
{
    if (owned == saved) {
        mOwned = owned;
        return true;
    }
    // Tries the awaited goods in their order, with or without each. From 10 gold to 35, with 5, 20
    // and 25 awaited, it takes 5 and then 20. Nothing is used up unless the whole sum fits.
    for (std::size_t i = first; i < mAwaited.size(); ++i)
        for (const Use use : {Use::Full, Use::None}) {
            const Awaited each = mAwaited[i];
            Owned next = owned;
            for (const Good& good : each.goods)
                give(next, good, each.isPaid ? use : Use::Full);
            if (!explain(next, saved, now, i + 1))
                continue;
            // Deeper calls have erased only entries behind this one, so the index still holds. The
            // copy made above is needed from here on.
            mAwaited.erase(mAwaited.begin() + static_cast<std::ptrdiff_t>(i));
            // Relies on awaited goods never being an empty list.
            if (each.goods.front().type == "life")
                mLifeTime = now;
            for (const Good& good : each.goods)
                write(each.reason + ", awaited", good.type, good.amount);
            return true;
        }
    return false;
}

std::string Books::compare(std::int64_t now)
{
    constexpr std::int64_t A_MOMENT = 3000; // the game may have seen the half hour pass some frames earlier or later
    const ProfileMossbud& save = ProfileMossbud::getInstance();
    const Owned saved = {save.getGold(), save.getFoodUnits(), save.getLivesRemaining(), save.getMaxLives()};
    const int savedStars = LevelController::getInstance().getTotalStars();
    const Owned before = mOwned;
    const std::int64_t timeBefore = mLifeTime;
    // Each attempt starts from the same books, so a failed one leaves nothing behind for the next.
    for (const std::int64_t shift : {std::int64_t{0}, -A_MOMENT, A_MOMENT}) {
        mOwned = before;
        mLifeTime = timeBefore;
        letLivesGrow(now + shift);
        // Stars can't be awaited, so they have to agree exactly.
        if (savedStars == stars() && explain(mOwned, saved, now))
            return "";
    }
    return "the save has " + describe(saved.gold, saved.food, saved.lives, saved.slots, savedStars)
        + ", and he should own " + text();
}
