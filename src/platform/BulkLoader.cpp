#include "platform/BulkLoader.h"

#include "platform/Files.h"
#include "platform/Picture.h"

#include <algorithm>
#include <atomic>
#include <chrono>

namespace {

constexpr std::size_t AT_ONCE = 16; // decoded pictures are large: no more than these wait for a slower one
constexpr auto FRAME_SHARE = std::chrono::milliseconds(4);
constexpr std::size_t LARGEST_PICTURE = 8 << 20; // bytes
constexpr double UNKNOWN_SIZE = 50'000;          // bytes, of what the web or a package holds

bool isRemote(std::string_view address) { return address.find("://") != address.npos; }

// Empty when the path is no file's or leads out of the root.
std::filesystem::path fileBelow(const std::filesystem::path& root, std::string_view path)
{
    const auto below = std::filesystem::path(path).relative_path().lexically_normal();
    std::error_code unknown;
    if (below.empty() || *below.begin() == ".." || std::filesystem::is_directory(root / below, unknown))
        return {};
    return root / below;
}

} // namespace

struct BulkLoader::Load {
    Item item; // belongs to the thread that fetches it until it is ready
    std::string error;
    std::atomic<bool> isReady = false;
    std::atomic<bool> isUnwanted = false;

    std::filesystem::path file;
    double size = UNKNOWN_SIZE;
    bool isStarted = false;
    bool hasArrived = false;
    HttpClient::Call call = 0;

    void readFile();
    void decode();
};

void BulkLoader::Load::readFile()
{
    if (isUnwanted)
        return;
    if (auto bytes = ::readFile(file))
        item.bytes = std::move(*bytes);
    else
        error = "The file can't be read";
    decode();
}

void BulkLoader::Load::decode()
{
    if (item.kind == Kind::Picture && error.empty() && !isUnwanted) {
        if (auto pixels = readPicture(item.bytes))
            item.pixels = std::move(*pixels);
        else
            error = "This is no picture";
        item.bytes = {};
    }
    isReady = true;
}

BulkLoader::BulkLoader(std::filesystem::path root, HttpClient& http, Worker& worker)
    : mRoot(std::move(root)), mHttp(http), mWorker(worker)
{
}

void BulkLoader::add(std::string_view name, std::string_view address, Kind kind)
{
    if (has(name))
        return;
    auto load = std::make_shared<Load>();
    load->item = {.name = std::string(name), .address = std::string(address), .kind = kind};
    if (!isRemote(address)) {
        load->file = fileBelow(mRoot, address);
        std::error_code unknown;
        if (const auto size = std::filesystem::file_size(load->file, unknown); !unknown)
            load->size = std::max(1.0, static_cast<double>(size));
    }
    mSize += load->size;
    mLoads.emplace(name, load);
    mComing.push_back(std::move(load));
    mIsLoading = true;
}

void BulkLoader::update()
{
    const Ref<Object> self = shared_from_this(); // a handler may let go of this loader
    const auto begun = std::chrono::steady_clock::now();
    while (!mComing.empty() && std::chrono::steady_clock::now() - begun < FRAME_SHARE) {
        for (std::size_t i = 0; i < std::min(AT_ONCE, mComing.size()); ++i)
            start(mComing[i]);
        if (!mComing.front()->isReady)
            return;
        const Ref<Load> load = std::move(mComing.front());
        mComing.pop_front();
        hand(*load);
    }
    if (mComing.empty() && std::exchange(mIsLoading, false)) {
        mSize = mArrivedSize = 0;
        onComplete();
    }
}

void BulkLoader::start(const Ref<Load>& load)
{
    if (std::exchange(load->isStarted, true))
        return;
    if (isRemote(load->item.address))
        load->call = mHttp.send({.address = load->item.address, .largestBody = LARGEST_PICTURE},
                                {this, &BulkLoader::takeAnswer, load});
    else
        mWorker.run([load] { load->readFile(); });
}

void BulkLoader::takeAnswer(const HttpAnswer& answer, const Ref<Load>& load)
{
    load->item.bytes = answer.body;
    if (answer.result != HttpResult::Complete)
        load->error = answer.error;
    mWorker.run([load] { load->decode(); });
}

void BulkLoader::hand(Load& load)
{
    mArrivedSize += load.size;
    if (load.error.empty()) {
        load.hasArrived = true;
        onItem(load.item);
    } else {
        mLoads.erase(load.item.name); // it may be asked for again
        onError(load.item, load.error);
    }
}

double BulkLoader::progress() const { return mComing.empty() ? 1 : mArrivedSize / mSize; }

BulkLoader::Item* BulkLoader::find(std::string_view name)
{
    const auto found = mLoads.find(name);
    return found != mLoads.end() && found->second->hasArrived ? &found->second->item : nullptr;
}

void BulkLoader::cancel()
{
    for (const Ref<Load>& load : std::exchange(mComing, {})) {
        load->isUnwanted = true;
        mHttp.cancel(load->call);
        mLoads.erase(load->item.name);
    }
    mIsLoading = false;
    mSize = mArrivedSize = 0;
}

void BulkLoader::clear()
{
    cancel();
    mLoads.clear();
}
