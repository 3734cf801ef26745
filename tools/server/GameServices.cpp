/*
 * Answers the game's requests from maps in memory, through routes that the constructor adds to a
 * StandInServer. A log-in finds or makes a player and hands out a cookie; routes wrapped in own()
 * look that cookie up and pass the player to their handler, whose result goes back in an envelope.
 * Handlers run while StandInServer::answer holds the server's lock. The methods at the end are for
 * callers outside a request and take that lock themselves.
 */
#include "server/GameServices.h"

#include "base/Json.h"

#include <algorithm>
#include <chrono>
#include <cmath>

namespace {

Value error(const char* message) { return Value::Record{{"error_message", message}}; }
Value enveloped(Value data) { return Value::Record{{"version", 1}, {"data", std::move(data)}}; }
Value parsed(const std::string& text) { return readJson(text).value_or(Value()); }

// Members of records are merged one by one; this text in the place of one deletes it.
void merge(Value& into, const Value& from)
{
    // Two records are merged; whatever else meets is replaced as a whole, lists too. So {a: 1, b:
    // {c: 2, d: 3}} merged with {b: {c: "**DELETE**", e: 4}} becomes {a: 1, b: {d: 3, e: 4}}.
    if (!into.record() || !from.record()) {
        into = from.copy();
        return;
    }
    for (const auto& [key, value] : *from.record())
        if (value.text() == "**DELETE**")
            std::erase_if(*into.record(), [&](const auto& member) { return member.first == key; });
        else {
            Value merged = into[key];
            merge(merged, value);
            into.set(key, merged);
        }
}

} // namespace

GameServices::GameServices(StandInServer& server, bool isOnePlayer) : mServer(server), mIsOnePlayer(isOnePlayer)
{
    const auto open = [this](auto work) { return std::bind_front(work, this); };
    // The server takes the first route that fits, so batch must stand before the pattern with a
    // star in its place. own() compares the second star with the player's uid, so every pattern
    // given to it needs the uid there.
    server.add({
        {"POST", "/v1/user/user", open(&GameServices::logIn)},
        {"POST", "/v1/user/facebook", open(&GameServices::logIn)},
        {"PUT", "/v1/user/facebook/friends", open(&GameServices::friendsUids)},
        {"GET", "/v1/game/*/user/*", own(&GameServices::readRecord)},
        {"POST", "/v1/game/*/user/*", own(&GameServices::replaceRecord)},
        {"PUT", "/v1/game/*/user/*", own(&GameServices::mergeRecord)},
        {"GET", "/v1/game/*/user/*/key/sd", own(&GameServices::readSlot)},
        {"POST", "/v1/game/*/user/*/key/sd", own(&GameServices::replaceSlot)},
        {"PUT", "/v1/game/*/user/*/key/sd", own(&GameServices::mergeSlot)},
        {"GET", "/v1/game/*/user/*/key/sd/friends", own(&GameServices::friendsSlots)},
        {"GET", "/v1/game/*/status/*", own(&GameServices::status)},
        {"POST", "/v1/leaderboard/*/user/*/batch", own(&GameServices::postAll)},
        {"GET", "/v1/leaderboard/*/user/*/*", own(&GameServices::board)},
        {"POST", "/v1/leaderboard/*/user/*/*", own(&GameServices::post)},
        {"POST", "/v1/social/error_feedback", [](const Request&) { return Answer(Value::Record()); }},
        {"POST", "/v1/ecommerce/validate_transaction/*", open(&GameServices::validatePurchase)},
        {"GET", "/config/*", open(&GameServices::document)},
    });
}

std::function<StandInServer::Answer(const StandInServer::Request&)> GameServices::own(Work work)
{
    return [this, work](const Request& request) -> Answer {
        const Player* player = session(request);
        if (!player || player->uid != request.gaps[1])
            return error("UNAUTHORISED");
        // session() gives a const player; at() fetches the same one for changing and can't fail,
        // as it has just been found.
        return enveloped((this->*work)(mPlayers.at(player->uid), request));
    };
}

const GameServices::Player* GameServices::session(const Request& request) const
{
    // The whole header must equal a key such as sid=session1.
    const auto found = mSessions.find(request.header("Cookie"));
    return found == mSessions.end() ? nullptr : find(found->second);
}

GameServices::Player& GameServices::player(const std::string& uid)
{
    Player& player = mPlayers[uid];
    player.uid = uid;
    return player;
}

const GameServices::Player* GameServices::find(const std::string& uid) const
{
    const auto found = mPlayers.find(uid);
    return found == mPlayers.end() ? nullptr : &found->second;
}

// Accounts

GameServices::Answer GameServices::logIn(const Request& request)
{
    const Value asked = request.data();
    const std::string fbid = asked["fbid"].text();
    if (!fbid.empty() && asked["access_token"].text().empty())
        return error("ACCESS_TOKEN_INVALID");
    std::string uid = asked["uid"].text();
    if (mIsOnePlayer)
        uid = "player";
    // Guests have no fbid, so an empty one would find the first guest; the next condition rules
    // that out.
    const auto known = std::ranges::find_if(mPlayers, [&](const auto& each) { return each.second.fbid == fbid; });
    // A known Facebook account decides over the uid that was sent, and over the single player.
    if (!fbid.empty() && known != mPlayers.end())
        uid = known->first;
    if (uid.empty())
        uid = "player" + std::to_string(mPlayers.size() + 1);
    // Must be asked before player(), which makes the missing one.
    const bool isNew = !find(uid);
    Player& player = this->player(uid);
    if (!fbid.empty())
        player.fbid = fbid;

    Value reply = Value::Record{
        {"uid", uid}, {"username", asked["username"]}, {"new_user", isNew}, {"paid", asked["paid"].truth()}};
    if (!player.fbid.empty())
        reply.set("fbid", player.fbid);
    if (!fbid.empty())
        reply.set("fbaccess_token", asked["access_token"]);
    // Merged last, so that facts from setAccount replace what stands in the reply.
    merge(reply, player.account);
    Answer answer(enveloped(reply));
    // Each log-in gets a new number and leaves earlier cookies valid. The key lacks Path and
    // HttpOnly, because a client sends back only name and value.
    const std::string cookie = "sid=session" + std::to_string(++mMade);
    mSessions[cookie] = uid;
    answer.headers = {{"Set-Cookie", cookie + "; Path=/; HttpOnly"}};
    return answer;
}

GameServices::Answer GameServices::friendsUids(const Request& request)
{
    // This path has no star and so no uid to compare, which is why own() can't guard it.
    if (!session(request))
        return error("UNAUTHORISED");
    Value found = Value::Record();
    const Value asked = request.data();
    if (const Value::List* ids = asked["ids"].list())
        for (const Value& id : *ids)
            for (const auto& [uid, player] : mPlayers)
                if (player.fbid == id.text())
                    found.set(id.text(), uid);
    return enveloped(found);
}

// Records, and what friends may see

Value GameServices::replaceRecord(Player& player, const Request& request)
{
    player.record = request.data();
    return Value::Record();
}

Value GameServices::mergeRecord(Player& player, const Request& request)
{
    merge(player.record, request.data());
    return Value::Record();
}

// The slot is kept as text, since setSlot may put broken JSON there; that reads as an empty value.
Value GameServices::readSlot(Player& player, const Request&) { return parsed(player.slot); }

Value GameServices::replaceSlot(Player& player, const Request& request)
{
    player.slot = request.body;
    return Value::Record();
}

Value GameServices::mergeSlot(Player& player, const Request& request)
{
    Value slot = parsed(player.slot);
    merge(slot, request.data());
    player.slot = writeJson(slot);
    return Value::Record();
}

Value GameServices::friendsSlots(Player&, const Request& request)
{
    Value slots = Value::Record();
    const Value asked = parsed(request.variable("uids"));
    if (const Value::List* uids = asked.list())
        for (const Value& uid : *uids) {
            const Player* player = find(uid.text());
            // Goes out as text inside the JSON, just as it was stored. A uid whose player is
            // unknown or has no slot gets an empty value.
            slots.set(uid.text(), player && !player->slot.empty() ? Value(player->slot) : Value());
        }
    return slots;
}

Value GameServices::status(Player&, const Request&)
{
    const std::chrono::duration<double> now = std::chrono::system_clock::now().time_since_epoch();
    return Value::Record{{"ts", mTime.value_or(std::floor(now.count()))}};
}

GameServices::Answer GameServices::document(const Request& request) const
{
    // A star stands for one part of the path but is decoded after the split, so the document a/b
    // is reached as /config/a%2Fb.
    const auto found = mDocuments.find(request.gaps[0]);
    return found == mDocuments.end() ? Answer(Value::Record()) : Answer(found->second);
}

// Purchases

GameServices::Answer GameServices::validatePurchase(const Request& request) const
{
    return enveloped(Value::Record{{"valid", !request.data()["receipt"].text().empty()}});
}

// Leaderboards

void GameServices::keepBest(Player& player, const Value& row, const std::string& level)
{
    // A first score is measured against 0, so 0 or less leaves an entry of 0 without user data.
    // After 500, another 500 keeps the old user data, and 501 replaces both.
    Score& best = player.scores[level];
    if (row["score"].integer() > best.score)
        best = {row["score"].integer(), row["userData"].copy()};
}

Value GameServices::scores(const std::string& level, const Value& uids) const
{
    std::vector<std::pair<int, Value>> rows;
    if (uids.list())
        for (const Value& uid : *uids.list())
            if (const Player* player = find(uid.text()); player && player->scores.contains(level)) {
                const auto& [score, userData] = player->scores.at(level);
                rows.emplace_back(
                    score, Value::Record{{"uid", player->uid}, {"score", score}, {"userData", writeJson(userData)}});
            }
    // Stable, so that equal scores stay in the order of the ids asked for: a, b, c with 10, 30, 10
    // come out as b, a, c.
    std::ranges::stable_sort(rows, std::greater(), &std::pair<int, Value>::first);
    Value::List sorted;
    for (const auto& [score, row] : rows)
        sorted.push_back(row);
    return sorted;
}

Value GameServices::board(Player&, const Request& request)
{
    return scores(request.gaps[2], parsed(request.variable("ids")));
}

Value GameServices::post(Player& player, const Request& request)
{
    const Value row = request.data();
    // Kept first, so that the answer already counts this score if the player's own uid is among
    // the ids.
    keepBest(player, row, request.gaps[2]);
    return scores(request.gaps[2], row["ids"]);
}

Value GameServices::postAll(Player& player, const Request& request)
{
    const Value data = request.data();
    // Each row names its board itself, since batch stands where post() finds it in the path.
    if (const Value::List* rows = data["batch"].list())
        for (const Value& row : *rows)
            keepBest(player, row, row["leaderboard"].text());
    return Value::Record();
}

// For whoever looks on

Value GameServices::record(const std::string& uid) const
{
    const auto locked = mServer.lock();
    const Player* player = find(uid);
    return player ? player->record.copy() : Value();
}

Value GameServices::slot(const std::string& uid) const
{
    const auto locked = mServer.lock();
    const Player* player = find(uid);
    return player ? parsed(player->slot) : Value();
}

void GameServices::setRecord(const std::string& uid, const Value& record)
{
    const auto locked = mServer.lock();
    // Makes the player if need be; a later log-in with that uid then says new_user false.
    player(uid).record = record.copy();
}

void GameServices::setSlot(const std::string& uid, const std::string& text)
{
    const auto locked = mServer.lock();
    player(uid).slot = text;
}

void GameServices::setAccount(const std::string& uid, const Value& facts)
{
    const auto locked = mServer.lock();
    player(uid).account = facts.copy();
}

void GameServices::setScore(const std::string& fbid, const std::string& level, int score, const std::string& petId)
{
    const auto locked = mServer.lock();
    // The fbid 7 gives the uid uid-of-7. With the fbid set, logIn and friendsUids find this player
    // too. Unlike keepBest, this replaces a score even with a lower one.
    Player& each = player("uid-of-" + fbid);
    each.fbid = fbid;
    each.scores[level] = {score, Value::Record{{"petId", petId}, {"version", 4}}};
}

void GameServices::setDocument(const std::string& path, const Value& document)
{
    const auto locked = mServer.lock();
    mDocuments[path] = document.copy();
}

void GameServices::setTime(double seconds)
{
    const auto locked = mServer.lock();
    mTime = seconds;
}

void GameServices::forgetSessions()
{
    const auto locked = mServer.lock();
    // The players stay. mMade goes on counting, so no later cookie equals a forgotten one.
    mSessions.clear();
}
