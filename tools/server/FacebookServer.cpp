/*
 * Plays Facebook's part for the game: pages on which a person picks who to be and whom to ask,
 * their native counterparts, and the Graph interface in JSON. There are no sessions; a token
 * carries the user's id, and own reads it back before it lets a handler work. Requests from the
 * pages, the native route and ask all go through store, which puts one entry for each receiver
 * into mWaiting, where requests lists them and remove deletes them. mSeen remembers who has used a
 * token, so that nativeLogin can offer somebody else.
 */
#include "server/FacebookServer.h"

#include "base/Json.h"
#include "base/Text.h"

#include <algorithm>
#include <cmath>
#include <png.h>
#include <span>

namespace {

// The length matters beyond the names: the pages offer no more users than this, and the
// constructor only makes its first requests when there are exactly this many.
constexpr const char* NAMES[] = {"Ada Fern",   "Ben Alder",   "Cleo Moss", "Dan Hazel", "Eve Clover",
                                 "Finn Birch", "Gwen Heath",  "Hugo Reed", "Iris Vale", "Jon Thistle",
                                 "Kim Sorrel", "Leo Bracken", "Mia Willow"};
constexpr const char* NOT_PLAYING[] = {"Nora Sedge", "Otto Larch", "Pia Aspen"};
// Whoever else there is: from two letters to forty.
constexpr const char* CROWD[] = {"Li",
                                 "Анна Берёзкина",
                                 "Maximilian-Alexander von Hohenberg-Lindau",
                                 "山田 太郎",
                                 "Κωνσταντίνος Παπαδόπουλος",
                                 "محمد بن عبد الله",
                                 "Þórður Ægisson",
                                 "Jo Ø",
                                 "María de los Ángeles Fernández Núñez",
                                 "Wolfeschlegelsteinhausenbergerdorff",
                                 "김민준"};

// Numbers past the known names go round the crowd, with a count from the second round on. With 13
// known and 11 in the crowd, 13 is "Li" and 24 is "Li 2". The number must not be negative, as it
// is turned into an unsigned place.
std::string nameOf(std::span<const char* const> known, int number)
{
    const auto place = static_cast<std::size_t>(number);
    if (place < known.size())
        return known[place];
    const std::size_t round = (place - known.size()) / std::size(CROWD);
    return CROWD[(place - known.size()) % std::size(CROWD)] + (round ? " " + std::to_string(round + 1) : "");
}

// Errors take the shape of Graph's own, an object with message and code under "error". The code is
// 100 unless the caller has a closer one, such as 190 for a bad token.
StandInServer::Answer refusal(const char* message, int code = 100)
{
    return {400, writeJson(Value::Record{{"error", Value::Record{{"message", message}, {"code", code}}}})};
}

StandInServer::Answer html(const std::string& body)
{
    StandInServer::Answer answer(200,
                                 "<!doctype html><meta charset=\"utf-8\"><title>Facebook's stand-in</title>"
                                 "<body style=\"font: 1.3em sans-serif; margin: 2em\">"
                                     + body);
    answer.type = "text/html; charset=utf-8";
    return answer;
}

// Addresses are percent-encoded, so only these can end an attribute.
std::string link(std::string address, const std::string& text)
{
    // The search goes on from the place just replaced. It ends because neither code contains the
    // letter that it stands for.
    for (const auto& [letter, code] : {std::pair("\"", "%22"), std::pair("<", "%3C")})
        for (std::size_t at = 0; (at = address.find(letter, at)) != address.npos;)
            address.replace(at, 1, code);
    return "<p><a href=\"" + address + "\">" + text + "</a>";
}

// A face on a ground whose colour nobody else here has.
StandInServer::Answer portrait(const std::string& id)
{
    constexpr int SIZE = 50;
    constexpr unsigned char SKIN[] = {255, 226, 190}, INK[] = {70, 40, 40};
    // The product is taken modulo 140 before 90 is added, so for numbers from 0 up a tone lies
    // between 90 and 229 and fits into a byte. Number 3 gives 133, 201 and 101. The three
    // different steps keep the channels from moving together.
    const int number = static_cast<int>(textNumber(id)) % 1000;
    const auto tone = [number](int step) { return static_cast<unsigned char>(90 + number * step % 140); };
    const unsigned char ground[] = {tone(61), tone(37), tone(97)};
    std::string pixels;
    for (int y = 0; y < SIZE; ++y)
        for (int x = 0; x < SIZE; ++x) {
            const auto isNear = [x, y](double left, double top, double radius) {
                return std::hypot(x - left, y - top) < radius;
            };
            // A smile is what is left of one circle when an equal one two pixels higher is cut out
            // of it, and only below row 31. The point (25, 37) belongs to it: 8 from the lower
            // centre, 10 from the upper.
            const bool isMouth = y > 31 && isNear(25, 29, 9) && !isNear(25, 27, 9);
            // The order is that of layers: ink lies over skin, and skin over the ground.
            const unsigned char* color = isNear(18, 23, 2.5) || isNear(32, 23, 2.5) || isMouth ? INK
                : isNear(25, 27, 18)                                                           ? SKIN
                                                                                               : ground;
            pixels.append(color, color + 3);
        }
    // libpng's simplified interface wants the structure zeroed and its version set before the
    // call.
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = image.height = SIZE;
    image.format = PNG_FORMAT_RGB;
    // This is an upper bound, as the real size is known only after compression. The call writes it
    // back into size, and the body is then cut to it. The row stride of 0 tells libpng that the
    // rows follow each other without padding.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    StandInServer::Answer answer(200, std::string(size, '\0'));
    png_image_write_to_memory(&image, answer.body.data(), &size, 0, pixels.data(), 0, nullptr);
    answer.body.resize(size);
    answer.type = "image/png";
    return answer;
}

// Joins variables to an address that may have some already: "a" becomes "a?x=1", but "a?b=2"
// becomes "a?b=2&x=1".
std::string with(const std::string& address, const std::string& variables)
{
    return address + (address.find('?') == address.npos ? "?" : "&") + variables;
}

} // namespace

FacebookServer::FacebookServer(StandInServer& server, int users, int notPlaying)
    : mServer(server), mNotPlaying(notPlaying)
{
    for (int i = 0; i < users; ++i)
        mUsers.push_back({idOf(i), nameOf(NAMES, i)});
    // Handlers bound by open answer anybody, those wrapped by own only a request with a known
    // user's token.
    const auto open = [this](auto work) { return std::bind_front(work, this); };
    server.add({
        {"GET", "/facebook/dialog/oauth", open(&FacebookServer::loginPage)},
        {"GET", "/facebook/dialog/apprequests", open(&FacebookServer::requestPage)},
        {"GET", "/facebook/dialog/send", open(&FacebookServer::sendRequest)},
        {"GET", "/facebook/native/login", open(&FacebookServer::nativeLogin)},
        {"GET", "/facebook/native/request", open(&FacebookServer::nativeRequest)},

        {"GET", "/graph/me", own(&FacebookServer::me)},
        {"GET", "/graph/app",
         [](const Request&) {
             return Answer(Value::Record{{"id", "mossbud"}});
         }},
        {"GET", "/graph/me/apprequests", own(&FacebookServer::requests)},
        {"GET", "/graph/me/permissions", own(&FacebookServer::permissions)},
        {"GET", "/graph/me/likes/*",
         [](const Request&) {
             return Answer(Value::Record{{"data", Value::List()}});
         }},
        {"GET", "/graph/v2.0/me/friends/", own(&FacebookServer::friends)},
        {"GET", "/graph/v2.0/me/invitable_friends/", own(&FacebookServer::invitableFriends)},
        {"POST", "/graph/*/notifications",
         [](const Request&) {
             return Answer(Value::Record{{"success", true}});
         }},
        {"GET", "/graph/*/picture", [](const Request& request) { return portrait(request.gaps[0]); }},
        {"GET", "/graph/*", open(&FacebookServer::user)},
        {"DELETE", "/graph/*", own(&FacebookServer::remove)},
    });
    // With the 13 users of NAMES, the users 1, 2 and 3 each ask the 12 others, so 36 requests wait
    // from the start. With any other number of users there are none.
    for (const auto& [user, type] :
         {std::pair(1, "ASK_LIVES"), std::pair(2, "GIFT_LIVES"), std::pair(3, "ASK_GATE_UNLOCK")})
        if (users == static_cast<int>(std::size(NAMES))) // the company to play with
            for (const User& each : mUsers)
                if (each.id != idOf(user))
                    ask(idOf(user), each.id, type);
}

// Wraps a handler so that it runs only for a user who exists, and gets his id. Handlers may
// therefore rely on find(id), as me does without a check. Only known ids get into mSeen, because
// the refusal comes first.
std::function<StandInServer::Answer(const StandInServer::Request&)> FacebookServer::own(Work work)
{
    return [this, work](const Request& request) {
        const std::string id = idIn(request);
        if (!find(id))
            return refusal("Invalid OAuth access token.", 190);
        mSeen.insert(id);
        return (this->*work)(id, request);
    };
}

// The token of an empty id is the part that all tokens share, and what follows it is the id. Any
// other token gives an empty id, which own then looks up like the rest.
std::string FacebookServer::idIn(const Request& request)
{
    const std::string token = request.variable("access_token"), beginning = tokenOf("");
    return token.starts_with(beginning) ? token.substr(beginning.size()) : "";
}

// The pointer leads into mUsers and would dangle if the vector grew. Here only the constructor
// adds to it.
const FacebookServer::User* FacebookServer::find(const std::string& id) const
{
    const auto found = std::ranges::find(mUsers, id, &User::id);
    return found == mUsers.end() ? nullptr : &*found;
}

// Pages for people

FacebookServer::Answer FacebookServer::loginPage(const Request& request) const
{
    // The state goes back with either answer, encoded anew because reading the variable has
    // decoded it. A token is handed over behind the # of the address, as in OAuth's implicit flow,
    // while a refusal goes among the variables.
    const std::string state = "&state=" + percentEncoded(request.variable("state"));
    const std::string back = request.variable("redirect_uri");
    std::string body = "<h1>Who are you?</h1>";
    for (std::size_t i = 0; i < std::min(mUsers.size(), std::size(NAMES)); ++i)
        body += link(back + "#access_token=" + tokenOf(mUsers[i].id) + state, mUsers[i].name);
    return html(body + link(with(back, "error=access_denied" + state), "I'd rather not say."));
}

FacebookServer::Answer FacebookServer::requestPage(const Request& request) const
{
    const std::string back = request.variable("redirect_uri");
    const auto send = [&](const std::string& to, const std::string& text) {
        // The address is relative: seen from /facebook/dialog/apprequests it leads to
        // /facebook/dialog/send. Receivers, data and the way back are encoded, since an & or =
        // inside them would split the variables.
        return link("send?to=" + percentEncoded(to) + "&data=" + percentEncoded(request.variable("data"))
                        + "&back=" + percentEncoded(back),
                    text);
    };
    std::string body = "<h1>Whom do you want to ask?</h1>";
    // Receivers chosen in the game get a single link for all of them; otherwise one user can be
    // picked here.
    if (const std::string to = request.variable("to"); !to.empty())
        body += send(to, "Those whom you have chosen in the game");
    else
        for (std::size_t i = 0; i < std::min(mUsers.size(), std::size(NAMES)); ++i)
            body += send(mUsers[i].id, mUsers[i].name);
    return html(body + link(with(back, "error_code=4201"), "Nobody"));
}

FacebookServer::Answer FacebookServer::sendRequest(const Request& request)
{
    // The sender is left empty, so store takes him from the data. The redirect tells the game the
    // id that the receivers share, not those of the single entries.
    const std::string to = request.variable("to");
    const std::string id = store("", to, request.variable("data"));
    Answer answer(302, "");
    answer.headers = {{"Location", with(request.variable("back"), "request=" + id + "&to=" + percentEncoded(to))}};
    return answer;
}

// Gives out the first user who has not been seen, so a second device becomes somebody else. A user
// counts as seen once his token has come in through own, not when it is handed out here.
FacebookServer::Answer FacebookServer::nativeLogin(const Request&)
{
    const auto isFree = [this](const User& each) { return !mSeen.contains(each.id); };
    const auto free = std::ranges::find_if(mUsers, isFree);
    return free == mUsers.end() ? refusal("Everybody is logged in.")
                                : Answer(Value::Record{{"access_token", tokenOf(free->id)}});
}

FacebookServer::Answer FacebookServer::nativeRequest(const Request& request)
{
    const std::string sender = readJson(request.variable("data")).value_or(Value())["FBID"].text();
    std::string to = request.variable("to");
    // Without receivers it goes to everybody but the sender, as a list with commas that store can
    // split. The answer repeats the list, so the caller learns who was asked.
    if (to.empty())
        for (const User& each : mUsers)
            if (each.id != sender)
                to += (to.empty() ? "" : ",") + each.id;
    return Answer(Value::Record{{"request", store("", to, request.variable("data"))}, {"to", to}});
}

// Splits the receivers at the commas and makes an entry for each. For "7,9" as the first request
// that is request1_7 and request1_9, and "request1" is returned. After the last receiver begin is
// one past the length, which ends the loop. It takes no lock itself; ask does so before it calls.
std::string FacebookServer::store(const std::string& from, const std::string& to, const std::string& data)
{
    // The counter only goes up, so an id is not used again after its request has been removed.
    const std::string id = "request" + std::to_string(++mMade);
    const std::string sender = from.empty() ? readJson(data).value_or(Value())["FBID"].text() : from;
    for (std::size_t begin = 0; begin <= to.size();) {
        const std::size_t end = std::min(to.find(',', begin), to.size());
        const std::string receiver = to.substr(begin, end - begin);
        mWaiting.push_back({id + "_" + receiver, sender, receiver, data});
        begin = end + 1;
    }
    return id;
}

// Returns the id of the entry, receiver included, as waiting lists it and remove expects it. That
// fits only if to is a single id, not a list.
std::string FacebookServer::ask(const std::string& from, const std::string& to, const std::string& type)
{
    const auto locked = mServer.lock();
    return store(from, to, writeJson(Value::Record{{"UID", "uid-of-" + from}, {"FBID", from}, {"TYPE", type}})) + "_"
        + to;
}

std::vector<std::string> FacebookServer::waiting(const std::string& to) const
{
    const auto locked = mServer.lock();
    std::vector<std::string> ids;
    for (const Waiting& each : mWaiting)
        if (each.to == to)
            ids.push_back(each.id);
    return ids;
}

// The Graph interface

FacebookServer::Answer FacebookServer::page(const Request& request, const std::string& address,
                                            const Value::List& all) const
{
    const auto size = static_cast<std::size_t>(mPageSize);
    // "after" is the place of the first entry to send. With 60 entries and pages of 25, after=25
    // gives 25 to 49 and a next page, and after=50 the last ten without one. A place behind the
    // end gives an empty page: begin is held down to end, or the range would run backwards.
    const auto begin = static_cast<std::size_t>(textNumber(request.variable("after")));
    const std::size_t end = std::min(begin + size, all.size());
    Value reply = Value::Record{{"data",
                                 Value::List(all.begin() + static_cast<std::ptrdiff_t>(std::min(begin, end)),
                                             all.begin() + static_cast<std::ptrdiff_t>(end))}};
    // The next address is complete, token included, so a client only has to follow it. A reply
    // without "paging" is the last.
    if (end < all.size())
        reply.set("paging",
                  Value::Record{{"next",
                                 mServer.address(address) + "?access_token=" + request.variable("access_token")
                                     + "&after=" + std::to_string(end)}});
    return reply;
}

FacebookServer::Answer FacebookServer::me(const std::string& id, const Request&)
{
    return Answer(
        Value::Record{{"id", id}, {"name", find(id)->name}, {"email", id + "@example.com"}, {"gender", "female"}});
}

FacebookServer::Answer FacebookServer::friends(const std::string& id, const Request& request)
{
    Value::List all;
    for (const User& each : mUsers)
        if (each.id != id)
            all.push_back(Value::Record{{"id", each.id}, {"name", each.name}});
    return page(request, request.path, all);
}

FacebookServer::Answer FacebookServer::invitableFriends(const std::string&, const Request& request)
{
    Value::List all;
    // The first three come from NOT_PLAYING, the fourth is "Li" from the crowd. Their ids are made
    // up here and are not looked up in mUsers.
    for (int i = 0; i < mNotPlaying; ++i)
        all.push_back(Value::Record{{"id", "invite " + std::to_string(i)}, {"name", nameOf(NOT_PLAYING, i)}});
    return page(request, request.path, all);
}

FacebookServer::Answer FacebookServer::requests(const std::string& id, const Request& request)
{
    Value::List all;
    // The sender may come from a request's data and need not be a user here; his name is then
    // empty.
    for (const Waiting& each : mWaiting)
        if (each.to == id)
            all.push_back(Value::Record{
                {"id", each.id},
                {"data", each.data},
                {"from", Value::Record{{"id", each.from}, {"name", find(each.from) ? find(each.from)->name : ""}}}});
    return page(request, request.path, all);
}

FacebookServer::Answer FacebookServer::permissions(const std::string&, const Request&)
{
    return Answer(Value::Record{{"data", Value::List{Value::Record{{"email", 1}, {"user_friends", 1}}}}});
}

FacebookServer::Answer FacebookServer::remove(const std::string&, const Request& request)
{
    // The id ends in the receiver, so deleting one entry leaves the same request waiting for the
    // others.
    const auto isMeant = [&](const Waiting& each) { return each.id == request.gaps[0]; };
    return std::erase_if(mWaiting, isMeant) > 0 ? Answer(Value(true)) : refusal("There is no such request.");
}

FacebookServer::Answer FacebookServer::user(const Request& request) const
{
    const User* user = find(request.gaps[0]);
    return user ? Answer(Value::Record{{"id", user->id}, {"name", user->name}}) : refusal("There is no such user.");
}
