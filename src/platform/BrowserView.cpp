#include "platform/BrowserView.h"

#include <httplib.h>

#include <cstdlib>
#include <mutex>
#include <random>
#include <thread>

namespace {

// What stands behind the "#" never leaves the browser by itself, so the page posts it. Then it is gone from the address
// bar, and from the browser's memory.
constexpr const char* PAGE = R"(<!doctype html>
<html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Mossbud</title>
<style>
body { font: 1.4em sans-serif; text-align: center; margin: 20vh 1em; color: #3b5a2a; background: #f4f8e8 }
</style>
<p id="text">One moment ...</p>
<script>
const given = location.search.slice(1) + "&" + location.hash.slice(1);
history.replaceState(null, "", "/");
const say = text => document.getElementById("text").textContent = text;
fetch("/", { method: "POST", body: new URLSearchParams(given) })
    .then(answer => say(answer.ok ? "Done! You can go back to the game." : "The game waits for another page."))
    .catch(() => say("The game isn't waiting any more. Please start again there."));
</script></html>
)";

std::string randomText()
{
    std::random_device chance;
    std::string text;
    for (int i = 0; i < 32; ++i)
        text += "0123456789abcdef"[chance() % 16];
    return text;
}

// Whoever else finds the port may send what he likes. Nothing is read whose size isn't told, and small.
bool isSmall(const httplib::Request& request)
{
    constexpr std::uint64_t MOST = 64 << 10;
    return request.method == "GET"
        || (request.has_header("Content-Length") && !request.has_header("Transfer-Encoding")
            && std::strtoull(request.get_header_value("Content-Length").c_str(), nullptr, 10) <= MOST);
}

} // namespace

// Lives on until its thread has ended, which may be a moment after the view.
struct BrowserView::Listener {
    httplib::Server server;
    int port = -1;
    std::string state;
    std::mutex mutex;
    std::optional<Value::Record> returned;
    bool isOver = false;

    bool take(const httplib::Request& request)
    {
        const std::lock_guard lock(mutex);
        if (isOver || request.get_param_value("state") != state)
            return false;
        returned.emplace();
        for (const auto& [name, value] : request.params)
            returned->emplace_back(name, value);
        return isOver = true;
    }
};

BrowserView::BrowserView(HostDevice& device, PlatformTimer& timer, std::string redirectAddress)
    : mDevice(device), mTimer(timer), mRedirectAddress(std::move(redirectAddress))
{
}

void BrowserView::init()
{
    const auto listener = std::make_shared<Listener>();
    listener->server.set_keep_alive_max_count(
        1); // browsers keep connections for later, and its end would wait for them
    listener->server.set_keep_alive_timeout(1);
    listener->server.set_default_headers({{"Cache-Control", "no-store"}, {"Referrer-Policy", "no-referrer"}});
    listener->server.set_pre_routing_handler([](const httplib::Request& request, httplib::Response& answer) {
        if (isSmall(request))
            return httplib::Server::HandlerResponse::Unhandled;
        answer.status = 413;
        return httplib::Server::HandlerResponse::Handled;
    });
    listener->server.Get("/", [](const httplib::Request&, httplib::Response& answer) {
        answer.set_content(PAGE, "text/html; charset=utf-8");
    });
    listener->server.Post("/", [held = listener.get()](const httplib::Request& request, httplib::Response& answer) {
        answer.status = held->take(request) ? 200 : 403;
    });
    listener->port = listener->server.bind_to_any_port("127.0.0.1");
    if (listener->port <= 0)
        return;
    listener->state = std::to_string(listener->port) + "." + randomText();
    mListener = listener;
    std::thread([listener] { listener->server.listen_after_bind(); }).detach();
}

std::string BrowserView::redirectAddress() const
{
    if (!mRedirectAddress.empty())
        return mRedirectAddress;
    return mListener ? "http://127.0.0.1:" + std::to_string(mListener->port) + "/" : "";
}

std::string BrowserView::state() const { return mListener ? mListener->state : ""; }

bool BrowserView::load(const std::string& address)
{
    if (!mListener || !mDevice.openAddress(address))
        return false;
    lookSoon();
    return true;
}

void BrowserView::lookSoon()
{
    constexpr int A_MOMENT = 100; // milliseconds
    mTimer.after(A_MOMENT, Callback<>(this, &BrowserView::look));
}

void BrowserView::look()
{
    std::optional<Value::Record> returned;
    {
        const std::lock_guard lock(mListener->mutex);
        returned.swap(mListener->returned);
    }
    if (!returned)
        return lookSoon();
    onReturn(Value(std::move(*returned)));
}

void BrowserView::onDispose()
{
    if (!mListener)
        return;
    {
        const std::lock_guard lock(mListener->mutex);
        mListener->isOver = true;
    }
    // The page must still hear that all is well, and a server that hasn't begun can't be stopped.
    std::thread([listener = mListener] {
        using namespace std::chrono_literals;
        std::this_thread::sleep_for(500ms);
        for (int i = 0; i < 100 && !listener->server.is_running(); ++i)
            std::this_thread::sleep_for(10ms);
        listener->server.stop();
    }).detach();
}
