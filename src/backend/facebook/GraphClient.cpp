/*
 * Turns Graph calls into HTTP requests, and what comes back into a result or a failure. api builds
 * the address or the form's body, batchRequest packs several calls into one api call, and open
 * asks for the player's record with a new token. These and the paging calls end in send, which
 * sorts out the failures. open fills mSession, and later api calls take their token from it.
 */
#include "backend/facebook/GraphClient.h"

#include "backend/facebook/FacebookInteraction.h"
#include "base/Json.h"
#include "base/Text.h"

namespace {

std::string addressOf(std::string_view path)
{
    return FacebookInteraction::GRAPH_URL + (path.starts_with('/') ? "" : "/") + std::string(path);
}

// Used both for an address's query and for a form's body. Lists and records become JSON first,
// since a pair holds only text; a batch's list travels that way. Without a record the text is
// empty.
std::string fields(const Value& params)
{
    std::string text;
    if (const Value::Record* record = params.record())
        for (const auto& [name, value] : *record)
            text += (text.empty() ? "" : "&") + percentEncoded(name) + "="
                + percentEncoded(value.list() || value.record() ? writeJson(value) : value.text());
    return text;
}

// Scheme, host and port.
std::string_view hostOf(std::string_view address)
{
    // The search for the end begins 3 characters on, behind "://", whose own slashes would
    // otherwise end the host at once.
    const std::size_t begin = address.find("://");
    return begin == address.npos ? "" : address.substr(0, address.find_first_of("/?#", begin + 3));
}

bool refusesToken(const HttpAnswer& answer, const Value& error)
{
    constexpr int INVALID_TOKEN = 190;
    const std::string* challenge = answer.headers.find("WWW-Authenticate");
    return error["code"].integer() == INVALID_TOKEN
        || (challenge && lowerCase(*challenge).find("invalid_token") != std::string::npos);
}

} // namespace

void GraphClient::api(const Call& call, Answer answer)
{
    // The token is set on a copy, so that the caller's own parameters stay without it.
    Value params = call.params.isNull() ? Value::Record() : call.params.copy();
    if (call.withAccessToken && mSession)
        params.set("access_token", mSession->token);
    HttpRequest request{.address = addressOf(call.path), .method = call.method};
    if (call.method == "POST") {
        request.headers.add("Content-Type", "application/x-www-form-urlencoded");
        request.body = fields(params);
    } else if (const std::string query = fields(params); !query.empty())
        request.address += (request.address.find('?') == std::string::npos ? "?" : "&") + query;
    send(std::move(request), answer);
}

void GraphClient::batchRequest(const std::vector<Call>& calls, Answer answer)
{
    Value::List batch;
    for (const Call& call : calls) {
        const std::string query = fields(call.params);
        const bool isPost = call.method == "POST";
        Value item = Value::Record{{"method", call.method},
                                   {"relative_url", call.path + (isPost || query.empty() ? "" : "?" + query)}};
        if (isPost)
            item.set("body", query);
        batch.push_back(item);
    }
    const auto unpack = [answer](const Value& result, const Value& failure) {
        if (!result.list())
            return answer({}, failure.isNull() ? Value("No list") : failure);
        Value::List bodies;
        // Items keep the order of the calls. One with a code of 400 or more, or whose body can't
        // be read, leaves an empty value in its place, so that callers can match by position.
        for (const Value& item : *result.list())
            bodies.push_back(item["code"].integer(200) < 400 ? readJson(item["body"].text()).value_or(Value())
                                                             : Value());
        answer(Value(bodies), {});
    };
    api({.path = "", .params = Value::Record{{"batch", batch}}, .method = "POST"}, unpack);
}

void GraphClient::deleteObject(const std::string& id, Answer answer)
{
    api({.path = percentEncoded(id), .method = "DELETE"}, answer);
}

std::string GraphClient::getImageUrl(const std::string& id, std::string_view type) const
{
    return id.empty() ? "" : addressOf(percentEncoded(id)) + "/picture?type=" + std::string(type);
}

void GraphClient::open(const std::string& token, Answer answer)
{
    const auto onUser = [this, token, answer](const Value& user, const Value& failure) {
        if (!user["id"].text().empty())
            mSession = Session{token, user};
        answer(mSession ? user : Value(), mSession ? Value() : failure.isNull() ? Value("No user") : failure);
    };
    // The old session has to go before the request, or api could put its token over the new one in
    // the parameters. It also means that nobody is logged in while the answer is awaited.
    mSession.reset();
    api({.path = "me", .params = Value::Record{{"access_token", token}}}, Answer(this, onUser));
}

// The address comes from outside, and the token goes with it.
void GraphClient::follow(const std::string& address, const Answer& answer)
{
    // Scheme and port count as well, so the same host under another scheme is refused. The test
    // for empty is needed because two addresses without a host would compare as equal.
    if (hostOf(address).empty() || hostOf(address) != hostOf(FacebookInteraction::GRAPH_URL))
        return answer({}, "A page at another host");
    send({.address = address}, answer);
}

void GraphClient::send(HttpRequest request, const Answer& answer)
{
    const auto read = [answer](const HttpAnswer& given) {
        const Value document = given.document.value_or(Value());
        // The order matters: a refused token is told by TOKEN_REFUSED and not by its error record,
        // and an error that Facebook explains goes before the bare result of the transfer.
        if (refusesToken(given, document["error"]))
            answer({}, TOKEN_REFUSED);
        else if (document["error"].record())
            answer({}, document["error"]);
        else if (given.result != HttpResult::Complete)
            answer({}, given.error.empty() ? "No answer" : given.error);
        else if (document.isNull())
            answer({}, "No document");
        else
            answer(document, {});
    };
    request.timeout = 10'000; // milliseconds: the player may be waiting for it
    mHttp.send(std::move(request), HttpClient::Answered(this, read));
}
