#include "server/StandInServer.h"

#include "base/Json.h"
#include "base/Text.h"

#include <httplib.h>

using namespace std::chrono_literals;

namespace {

std::vector<std::string> parts(std::string_view path)
{
    // /a/b gives an empty part, a and b; a slash at the end adds another empty part, so /a/
    // doesn't match /a.
    std::vector<std::string> all(1);
    for (const char letter : path)
        if (letter == '/')
            all.emplace_back();
        else
            all.back() += letter;
    return all;
}

// What stands at the stars, or none when the path is another one.
std::optional<std::vector<std::string>> match(std::string_view pattern, std::string_view path)
{
    const std::vector<std::string> wanted = parts(pattern), given = parts(path);
    if (wanted.size() != given.size())
        return std::nullopt;
    std::vector<std::string> gaps;
    for (std::size_t i = 0; i < wanted.size(); ++i)
        if (wanted[i] == "*")
            gaps.push_back(httplib::detail::decode_url(given[i], false));
        else if (wanted[i] != given[i])
            return std::nullopt;
    return gaps;
}

std::string find(const auto& lines, std::string_view name)
{
    for (const auto& [key, value] : lines)
        if (lowerCase(key) == lowerCase(name))
            return value;
    return {};
}

std::string hugeDocument()
{
    // 30 << 20 is 31457280 bytes, or 30 MiB. The list grows by two bytes a turn to just that size
    // and stays valid JSON.
    constexpr std::size_t SIZE = 30 << 20;
    std::string list = "[0";
    while (list.size() < SIZE)
        list += ",0";
    return list + "]";
}

} // namespace

std::string StandInServer::Request::header(std::string_view name) const { return find(headers, name); }
std::string StandInServer::Request::variable(std::string_view name) const { return find(variables, name); }
Value StandInServer::Request::data() const { return readJson(body).value_or(Value()); }

std::string StandInServer::Request::text() const
{
    std::string all = method + " " + path + "\n";
    for (const auto* lines : {&variables, &headers})
        for (const auto& [name, value] : *lines)
            all.append(name).append(": ").append(value).append("\n");
    return all + body;
}

StandInServer::Answer::Answer(const Value& document) : body(writeJson(document)) {}

// Faults

struct StandInServer::Fault {
    std::string name;
    std::function<void(StandInServer&, Answer&)> spoil;
};

const std::vector<StandInServer::Fault>& StandInServer::knownFaults()
{
    constexpr int CUT = -1; // the connection breaks in the middle of the body
    const auto error = [](const char* message) {
        return [message](StandInServer&, Answer& answer) {
            answer = Answer(Value::Record{{"error_message", message}});
        };
    };
    // Static, because mSpoilt keeps pointers to these entries.
    static const std::vector<Fault> FAULTS = {
        {"late", [](StandInServer& server, Answer&) { server.wait(2s); }},
        {"silent", [](StandInServer& server, Answer&) { server.wait(24h); }},
        {"cut", [](StandInServer&, Answer& answer) { answer.status = CUT; }},
        {"status 500", [](StandInServer&, Answer& answer) { answer = Answer(500, R"({"error": "broken"})"); }},
        {"no document", [](StandInServer&, Answer& answer) { answer = Answer(200, "<html>Please log in</html>"); }},
        {"huge", [](StandInServer&, Answer& answer) { answer = Answer(200, hugeDocument()); }},
        {"UNAUTHORISED", error("UNAUTHORISED")},
        {"ACCESS_TOKEN_INVALID", error("ACCESS_TOKEN_INVALID")},
        {"OUTOFDATE_CLIENT", error("OUTOFDATE_CLIENT")},
    };
    return FAULTS;
}

std::vector<std::string> StandInServer::faults()
{
    std::vector<std::string> names;
    for (const Fault& fault : knownFaults())
        names.push_back(fault.name);
    return names;
}

bool StandInServer::spoil(std::string_view fault, std::string inPath)
{
    const auto found = std::ranges::find(knownFaults(), fault, &Fault::name);
    if (found == knownFaults().end())
        return false;
    const auto locked = lock();
    // Spoils one answer, the next whose path contains inPath; adding the same fault twice spoils
    // two.
    mSpoilt.emplace_back(&*found, std::move(inPath));
    return true;
}

void StandInServer::mend()
{
    const auto locked = lock();
    mSpoilt.clear();
}

// Serving

StandInServer::StandInServer(int port) : mServer(std::make_unique<httplib::Server>())
{
    const auto serve = [this](const httplib::Request& got, httplib::Response& given) {
        // Only GET, POST and DELETE are registered below, so a PUT comes as a POST with this
        // header.
        const std::string meant = got.get_header_value("X-HTTP-Method-Override");
        // The path is cut from target, which is still encoded, so that match() can split it before
        // decoding.
        Request request{.method = meant.empty() ? got.method : meant,
                        .sentAs = got.method,
                        .path = got.target.substr(0, got.target.find('?')),
                        .headers = {got.headers.begin(), got.headers.end()},
                        .variables = {got.params.begin(), got.params.end()},
                        .body = got.body};
        const Answer answer = this->answer(std::move(request));
        for (const auto& [name, value] : answer.headers)
            given.set_header(name, value);
        // CUT isn't above 0: the header then promises one byte more than the body has, and the
        // provider gives up at once, so the connection ends too early. The extra byte keeps the
        // length above 0 even for an empty body.
        if (answer.status > 0) {
            given.status = answer.status;
            given.set_content(answer.body, answer.type);
        } else
            given.set_content_provider(answer.body.size() + 1, "application/json",
                                       [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
    };
    mServer->Get(".*", serve).Post(".*", serve).Delete(".*", serve);
    mServer->set_tcp_nodelay(true);
    mServer->set_socket_options([](socket_t socket) { // a second server must not share the port
        constexpr int YES = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &YES, sizeof YES);
    });
    mServer->set_keep_alive_max_count(1); // else its end waits for whoever is still connected
    mPort = port > 0 && mServer->bind_to_port("127.0.0.1", port) ? port : mServer->bind_to_any_port("127.0.0.1");
    if (mPort <= 0)
        throw std::runtime_error("the stand-in server finds no port");
    mThread = std::thread([this] { mServer->listen_after_bind(); });
    while (!mServer->is_running()) // one that hasn't begun can't be stopped
        std::this_thread::sleep_for(1ms);
}

StandInServer::~StandInServer()
{
    {
        // Under the lock, so that wait() can't miss the change between its check and its sleep.
        const auto locked = lock();
        mEnding = true;
    }
    mEnd.notify_all();
    mServer->stop();
    // The listening thread ends only after the running handlers, so without the wake-up above a
    // silent answer would hold this up for 24 hours.
    mThread.join();
}

std::string StandInServer::address(std::string_view path) const
{
    return "http://127.0.0.1:" + std::to_string(mPort) + std::string(path);
}

void StandInServer::add(std::vector<Route> routes)
{
    const auto locked = lock();
    std::ranges::move(routes, std::back_inserter(mRoutes));
}

void StandInServer::forgetRoutes()
{
    // Drops all routes, whoever added them. The lock makes this wait for a handler at work, so no
    // route calls into a service that is gone.
    const auto locked = lock();
    mRoutes.clear();
}

std::vector<StandInServer::Request> StandInServer::requests() const
{
    const auto locked = lock();
    return mRequests;
}

void StandInServer::forget()
{
    const auto locked = lock();
    mRequests.clear();
}

StandInServer::Answer StandInServer::answer(Request request)
{
    Answer answer(404, R"({"error": "no such place"})");
    const Fault* fault = nullptr;
    {
        const auto locked = lock();
        // The first route that fits in path and method answers, still under the lock, so handlers
        // run one at a time.
        for (const Route& route : mRoutes)
            if (auto gaps = match(route.path, request.path); gaps && route.method == request.method) {
                request.gaps = std::move(*gaps);
                answer = route.answer(request);
                break;
            }
        const auto spoilt = std::ranges::find_if(
            mSpoilt, [&](const auto& each) { return request.path.find(each.second) != std::string::npos; });
        if (spoilt != mSpoilt.end()) {
            // Used up even if no route was found. The pointer outlasts the erase, as the fault
            // lives in knownFaults().
            fault = spoilt->first;
            mSpoilt.erase(spoilt);
        }
        // Recorded before the answer goes out, so a client that has its answer finds its request
        // in requests().
        mRequests.push_back(request);
    }
    // Without the lock, as wait() takes it itself and a held-back answer mustn't stop the others.
    if (fault)
        fault->spoil(*this, answer);
    if (onAnswer)
        onAnswer(request, answer);
    return answer;
}

void StandInServer::wait(std::chrono::milliseconds time)
{
    auto locked = lock();
    // The lock is let go during the sleep, so other requests go on; mEnding ends the sleep early.
    mEnd.wait_for(locked, time, [this] { return mEnding; });
}
