// Fetches many files and web pictures in the background and hands them over one by one, in the order in which they
// were asked for. Several loaders can be at work at once.
#pragma once

#include "platform/HttpClient.h"
#include "platform/Renderer.h"
#include "platform/Worker.h"

#include <deque>
#include <filesystem>
#include <map>

class BulkLoader : public Object {
public:
    enum class Kind { Bytes, Picture };

    struct Item {
        std::string name;
        std::string address;
        Kind kind;
        std::string bytes; // as they came
        Pixels pixels;     // of a picture, which keeps no bytes
    };

    // Files lie below the root and can't be asked for from anywhere else.
    BulkLoader(std::filesystem::path root, HttpClient& http, Worker& worker);

    // The address is a path below the root, or begins with "https:". A name that is already there adds nothing.
    void add(std::string_view name, std::string_view address, Kind kind = Kind::Bytes);
    bool has(std::string_view name) const { return mLoads.contains(name); }
    // Fetches what comes next and hands over what has arrived, as far as a frame has time for it; once a frame.
    void update();

    double progress() const;           // from 0 to 1, by size, of what was asked for since it had nothing to do
    Item* find(std::string_view name); // none until it has arrived; whoever needs its content alone may move it out
    void cancel();                     // what has not arrived never will, and nothing is told any more
    void clear();                      // forgets what has arrived too

    Callback<Item&> onItem;
    Callback<const Item&, const std::string&> onError; // what could not be fetched, and why; the rest still comes
    Callback<> onComplete;                             // everything has arrived or failed

private:
    struct Load;

    void start(const Ref<Load>& load);
    void takeAnswer(const HttpAnswer& answer, const Ref<Load>& load);
    void hand(Load& load);
    void onDispose() override { clear(); }

    std::filesystem::path mRoot;
    HttpClient& mHttp;
    Worker& mWorker;
    std::deque<Ref<Load>> mComing;
    std::map<std::string, Ref<Load>, std::less<>> mLoads; // those that came and those to come
    double mSize = 0, mArrivedSize = 0;                   // bytes, see progress()
    bool mIsLoading = false;
};
