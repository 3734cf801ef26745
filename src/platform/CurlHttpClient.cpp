/*
 * Takes requests on the caller's thread and carries them out with curl on a second one. The
 * handler stays behind in mWaiting under the call's number while the request crosses over in mNew;
 * the thread makes a curl handle of it, drives it and puts the answer into mAnswers. Handlers run
 * only inside update(), on the thread that calls it. The two sides share the lists under mMutex,
 * the ending flag and the wakeup of the multi handle; mTransfers belongs to the talking thread
 * until that has been joined.
 */
#include "platform/CurlHttpClient.h"

#include "base/UncaughtErrors.h"

#include <atomic>
#include <ctime>
#include <curl/curl.h>
#include <mutex>
#include <thread>

namespace {

template <auto Free>
struct Freed {
    void operator()(auto* held) const { Free(held); }
};
using Easy = std::unique_ptr<CURL, Freed<curl_easy_cleanup>>;
using Multi = std::unique_ptr<CURLM, Freed<curl_multi_cleanup>>;
using Lines = std::unique_ptr<curl_slist, Freed<curl_slist_free_all>>;
using Url = std::unique_ptr<CURLU, Freed<curl_url_cleanup>>;

std::string part(const Url& url, CURLUPart which)
{
    char* text = nullptr;
    curl_url_get(url.get(), which, &text, 0);
    const std::string copy = text ? text : "";
    curl_free(text);
    return copy;
}

// Plain http passes for this machine's own names and for no other host. An address that can't be
// parsed has empty parts and fails.
bool isProtected(const char* address)
{
    const Url url(curl_url());
    curl_url_set(url.get(), CURLUPART_URL, address, 0);
    const std::string host = part(url, CURLUPART_HOST);
    return part(url, CURLUPART_SCHEME) == "https" || host == "localhost" || host == "127.0.0.1" || host == "[::1]";
}

bool isAboutTrust(CURLcode code)
{
    switch (code) {
    case CURLE_PEER_FAILED_VERIFICATION:
    case CURLE_SSL_CACERT_BADFILE:
    case CURLE_SSL_CRL_BADFILE:
    case CURLE_SSL_ISSUER_ERROR:
    case CURLE_SSL_INVALIDCERTSTATUS:
    case CURLE_SSL_PINNEDPUBKEYNOTMATCH:
        return true;
    default:
        return false;
    }
}

// Milliseconds, those of the device's sleep among them: curl's own clock stands still meanwhile.
std::int64_t sinceBoot()
{
#ifdef CLOCK_BOOTTIME
    constexpr clockid_t CLOCK = CLOCK_BOOTTIME;
#else
    constexpr clockid_t CLOCK = CLOCK_MONOTONIC; // it counts them there
#endif
    timespec time{};
    clock_gettime(CLOCK, &time);
    return std::int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1'000'000;
}

std::string_view trimmed(std::string_view text)
{
    const auto first = text.find_first_not_of(" \t\r\n");
    // Text of blanks alone has to leave here, as substr() throws at npos.
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(" \t\r\n") + 1 - first);
}

// One request on its way.
class Transfer {
public:
    Transfer(HttpClient::Call number, HttpRequest request) : mCall(number), mRequest(std::move(request)) {}

    HttpClient::Call call() const { return mCall; }
    CURL* handle() const { return mEasy.get(); }
    bool isOverdue() const { return sinceBoot() > mDeadline; }

    // False when the request can't go out; the answer then says why.
    bool prepare()
    {
        mEasy.reset(curl_easy_init());
        set(CURLOPT_PRIVATE, this);
        set(CURLOPT_ERRORBUFFER, mProblem);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L); // a name server that is silent must not hold up the other requests
        setAddress();
        setMethod();
        setTimes();
        setReceivers();
        return setHeaders() && isProtectedNow();
    }

    // An error noted on the way, such as an answer that is too large, wins over curl's text, which
    // would only say that a callback stopped it. A status of 400 or more isn't Complete although
    // curl succeeded. The answer is moved out, so this works once.
    HttpAnswer finish(CURLcode code)
    {
        if (code == CURLE_OK && mAnswer.status < 400)
            mAnswer.result = HttpResult::Complete;
        else if (isAboutTrust(code))
            mAnswer.result = HttpResult::SecurityError;
        if (mAnswer.error.empty() && code != CURLE_OK)
            mAnswer.error = *mProblem ? mProblem : curl_easy_strerror(code);
        else if (mAnswer.error.empty() && mAnswer.status >= 400)
            mAnswer.error = "The server answered with status " + std::to_string(mAnswer.status);
        // Also for a status of 400 or more, whose body arrived whole too.
        if (code == CURLE_OK)
            mAnswer.readDocument();
        return std::move(mAnswer);
    }

private:
    template <class T>
    void set(CURLoption option, T value)
    {
        curl_easy_setopt(mEasy.get(), option, value);
    }

    void setAddress()
    {
        set(CURLOPT_URL, mRequest.address.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_ACCEPT_ENCODING, "");
        // Any other method, HEAD among them, gets the redirect itself as its answer: a 302 ends as
        // Complete, being below 400. What began with https can't be led to http.
        if (mRequest.method == "GET") {
            set(CURLOPT_FOLLOWLOCATION, 1L); // curl keeps "Cookie" and "Authorization" from other hosts
            set(CURLOPT_MAXREDIRS, 5L);
            set(CURLOPT_REDIR_PROTOCOLS_STR, mRequest.address.starts_with("http:") ? "http,https" : "https");
        }
        set(CURLOPT_PREREQDATA, this);
        set(
            CURLOPT_PREREQFUNCTION, +[](void* self, char*, char*, int, int) {
                // curl calls this once it is connected but before it sends the request, for
                // redirects too, so nothing goes out to an unprotected address.
                return static_cast<Transfer*>(self)->isProtectedNow() ? CURL_PREREQFUNC_OK : CURL_PREREQFUNC_ABORT;
            });
    }

    // curl keeps only a pointer to the body, so mRequest must stay where it is until the handle is
    // gone. The size is given because a body may hold zeros. POSTFIELDS makes the request a POST,
    // and CUSTOMREQUEST then replaces that word.
    void setMethod()
    {
        if (mRequest.method == "HEAD")
            set(CURLOPT_NOBODY, 1L);
        else if (mRequest.method != "GET") {
            set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(mRequest.body.size()));
            set(CURLOPT_POSTFIELDS, mRequest.body.data());
            set(CURLOPT_CUSTOMREQUEST, mRequest.method.c_str());
        }
    }

    bool setHeaders()
    {
        const auto add = [this](const std::string& line) {
            mLines.reset(curl_slist_append(mLines.release(), line.c_str()));
        };
        add("Expect:"); // servers that don't know it would let a longer body wait
        for (const auto& [name, value] : mRequest.headers) {
            // curl would drop a header written as "Name:" with nothing after it; "Name;" sends it
            // empty.
            const std::string line = value.empty() ? name + ";" : name + ": " + value;
            // A line break would begin another header, and a zero would cut the line short. The
            // length 3 is needed for that zero to be searched for at all.
            if (line.find_first_of(std::string_view("\r\n\0", 3)) != line.npos) {
                mAnswer.error = "A header has more than one line";
                return false;
            }
            add(line);
        }
        set(CURLOPT_HTTPHEADER, mLines.get());
        return true;
    }

    void setTimes()
    {
        set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(mRequest.connectTimeout));
        set(CURLOPT_TIMEOUT_MS, static_cast<long>(mRequest.timeout));
    }

    void setReceivers()
    {
        set(CURLOPT_HEADERDATA, this);
        set(
            CURLOPT_HEADERFUNCTION, +[](char* data, std::size_t, std::size_t size, void* self) {
                // Any number but the size makes curl give up the transfer. The number left unnamed
                // is always 1, so the next one is the length.
                return static_cast<Transfer*>(self)->takeHeader({data, size}) ? size : 0;
            });
        set(CURLOPT_WRITEDATA, this);
        set(
            CURLOPT_WRITEFUNCTION, +[](char* data, std::size_t, std::size_t size, void* self) {
                return static_cast<Transfer*>(self)->takeBody({data, size}) ? size : 0;
            });
    }

    // Asked for the first address and again for each that a redirect leads to.
    bool isProtectedNow()
    {
        const char* address = nullptr;
        curl_easy_getinfo(mEasy.get(), CURLINFO_EFFECTIVE_URL, &address);
        // Before the transfer begins curl may not know an effective address; then the requested
        // one is judged.
        if (isProtected(address && *address ? address : mRequest.address.c_str()))
            return true;
        mAnswer.result = HttpResult::SecurityError;
        mAnswer.error = "The address isn't protected";
        return false;
    }

    bool takeHeader(std::string_view line)
    {
        if (!fits(line))
            return false;
        if (line.starts_with("HTTP/")) { // a redirect's answer comes before the real one
            mAnswer.headers = {};
            long status = 0;
            curl_easy_getinfo(mEasy.get(), CURLINFO_RESPONSE_CODE, &status);
            mAnswer.status = static_cast<int>(status);
        } else if (const auto colon = line.find(':'); colon != line.npos)
            mAnswer.headers.add(line.substr(0, colon), trimmed(line.substr(colon + 1)));
        return true;
    }

    bool takeBody(std::string_view data)
    {
        if (!fits(data))
            return false;
        mAnswer.body += data;
        return true;
    }

    // Counts header lines and the unpacked body together, over all redirects: with a limit of 1000
    // and 300 bytes of headers, a body of 700 still fits and one of 701 doesn't.
    bool fits(std::string_view data)
    {
        mReceived += data.size();
        if (mReceived <= mRequest.largestBody)
            return true;
        mAnswer.error = "The answer is larger than " + std::to_string(mRequest.largestBody) + " bytes";
        return false;
    }

    HttpClient::Call mCall;
    HttpRequest mRequest;
    HttpAnswer mAnswer;
    // Runs from the moment of sending, so time spent in mNew counts. It reads mRequest, which must
    // be declared before it.
    std::int64_t mDeadline = sinceBoot() + mRequest.timeout;
    std::size_t mReceived = 0;
    char mProblem[CURL_ERROR_SIZE] = "";
    Lines mLines;
    // Last, so that it is destroyed first: the handle points into the lines, the request and the
    // error buffer above.
    Easy mEasy;
};

} // namespace

// The thread, and what goes to and fro between it and the frame.
class CurlHttpClient::Talker {
public:
    using Answers = std::vector<std::pair<Call, HttpAnswer>>;

    ~Talker()
    {
        // The flag comes before the wakeup, or the thread could wake, miss it and sleep again.
        // Only after the join may mTransfers be touched here.
        mEnding = true;
        curl_multi_wakeup(mMulti.get());
        mThread.join();
        for (const auto& [call, transfer] : mTransfers)
            curl_multi_remove_handle(mMulti.get(), transfer->handle());
    }

    void send(Call call, HttpRequest request)
    {
        {
            const std::lock_guard lock(mMutex);
            mNew.push_back(std::make_unique<Transfer>(call, std::move(request)));
        }
        curl_multi_wakeup(mMulti.get());
    }

    void cancel(Call call)
    {
        {
            const std::lock_guard lock(mMutex);
            mCancelled.push_back(call);
        }
        curl_multi_wakeup(mMulti.get());
    }

    Answers takeAnswers()
    {
        const std::lock_guard lock(mMutex);
        return std::exchange(mAnswers, {});
    }

private:
    void run()
    {
        while (!mEnding) {
            takeOrders();
            endOverdue();
            int running = 0;
            curl_multi_perform(mMulti.get(), &running);
            int left = 0;
            // Removing a handle makes its message invalid, so finish() gets copies of both values
            // and the message isn't used afterwards.
            while (const CURLMsg* message = curl_multi_info_read(mMulti.get(), &left))
                if (message->msg == CURLMSG_DONE)
                    finish(message->easy_handle, message->data.result);
            // Sleeps until a connection stirs, one of curl's own timers is due or another thread
            // calls for a wakeup, a minute at the longest.
            curl_multi_poll(mMulti.get(), nullptr, 0, 60'000, nullptr);
        }
    }

    void takeOrders()
    {
        std::vector<std::unique_ptr<Transfer>> fresh;
        std::vector<Call> cancelled;
        {
            const std::lock_guard lock(mMutex);
            fresh.swap(mNew);
            cancelled.swap(mCancelled);
        }
        // New ones before cancelled ones: a request that was sent and cancelled in the same round
        // must be in mTransfers to be found, or it would go out.
        for (auto& transfer : fresh)
            start(std::move(transfer));
        for (const Call call : cancelled)
            if (const auto found = mTransfers.find(call); found != mTransfers.end()) {
                curl_multi_remove_handle(mMulti.get(), found->second->handle());
                mTransfers.erase(found);
            }
    }

    void start(std::unique_ptr<Transfer> transfer)
    {
        // The reason is already in the answer and finish() keeps it; the code only stops the
        // answer from counting as Complete. The transfer never joins the others and ends with this
        // call.
        if (!transfer->prepare())
            return answer(transfer->call(), transfer->finish(CURLE_ABORTED_BY_CALLBACK));
        curl_multi_add_handle(mMulti.get(), transfer->handle());
        mTransfers.emplace(transfer->call(), std::move(transfer));
    }

    // What the device has slept on must not leave after all: whoever sent it may know better by now.
    void endOverdue()
    {
        // Gathered first, as finish() erases from the map that is being walked.
        std::vector<CURL*> overdue;
        for (const auto& [call, transfer] : mTransfers)
            if (transfer->isOverdue())
                overdue.push_back(transfer->handle());
        for (CURL* handle : overdue)
            finish(handle, CURLE_OPERATION_TIMEDOUT);
    }

    void finish(CURL* handle, CURLcode code)
    {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
        // Must come before the erasing below, which frees the handle.
        curl_multi_remove_handle(mMulti.get(), handle);
        answer(transfer->call(), transfer->finish(code));
        mTransfers.erase(transfer->call());
    }

    void answer(Call call, HttpAnswer answer)
    {
        const std::lock_guard lock(mMutex);
        mAnswers.emplace_back(call, std::move(answer));
    }

    Multi mMulti{curl_multi_init()};
    std::map<Call, std::unique_ptr<Transfer>> mTransfers; // the thread's own

    std::mutex mMutex;
    std::vector<std::unique_ptr<Transfer>> mNew;
    std::vector<Call> mCancelled;
    Answers mAnswers;
    std::atomic<bool> mEnding = false;
    // Last, so that all it uses exists when run() begins.
    std::thread mThread{[this] { run(); }};
};

CurlHttpClient::CurlHttpClient()
{
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_ALL);
    if (ready != CURLE_OK)
        throw std::runtime_error(curl_easy_strerror(ready));
    mTalker = std::make_unique<Talker>();
}

CurlHttpClient::~CurlHttpClient() = default;

HttpClient::Call CurlHttpClient::send(HttpRequest request, Answered answered)
{
    mWaiting.emplace(++mLast, std::move(answered));
    mTalker->send(mLast, std::move(request));
    return mLast;
}

void CurlHttpClient::cancel(Call call)
{
    // A call that was answered or cancelled before is no longer waiting, and nothing happens. If
    // its answer is already on the way, update() finds no handler and drops it.
    if (mWaiting.erase(call))
        mTalker->cancel(call);
}

void CurlHttpClient::update()
{
    // The handler is taken out of the map before it runs, so it may send or cancel, even its own
    // call, without being destroyed under its feet.
    for (const auto& answer : mTalker->takeAnswers())
        if (const auto waiting = mWaiting.extract(answer.first)) // an earlier answer's handler may have cancelled it
            UncaughtErrors::guard([&] { waiting.mapped()(answer.second); });
}
