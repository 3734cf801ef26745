/*
 * Loads files, pictures and web addresses through BulkLoader and compares the log of what its
 * handlers were told. SetUp writes a small folder tree under a name containing the process id,
 * with one file outside the assets root. The loaders share one HTTP client and one worker, and a
 * test drives them frame by frame: the client is updated first, then the loaders, which call
 * onItem, onError and onComplete from update().
 */
#include "platform/BulkLoader.h"
#include "platform/Picture.h"
#include "platform/SilentHttpClient.h"

#include <algorithm>
#include <chrono>
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

class BulkLoaderTest : public testing::Test {
protected:
    using Kind = BulkLoader::Kind;

    void SetUp() override
    {
        // The folders must exist first, since an ofstream doesn't create them and write() would
        // fail silently.
        fs::create_directories(root / "data");
        write("data/a.txt", "one");
        write("data/b.png", writePng({2, 1, {0xFF0000FF, 0x80008000}}));
        // Four million pixels make decoding long enough to show up in a frame if it were done
        // there.
        write("data/large.png", writePng({2000, 2000, std::vector<std::uint32_t>(4'000'000, 0x80402010)}));
        // This lands beside the assets folder, where no address may lead, yet still inside the
        // folder that TearDown removes.
        write("../secret.txt", "secret");
        loader = makeLoader(told);
    }
    void TearDown() override { fs::remove_all(root.parent_path()); }

    void write(const std::string& path, const std::string& content) const
    {
        std::ofstream(root / path, std::ios::binary) << content;
    }

    Ref<BulkLoader> makeLoader(std::string& to)
    {
        auto made = create<BulkLoader>(root, http, worker);
        // The handlers keep a reference to the string, so it must outlive the loader.
        made->onItem = [&to](BulkLoader::Item& item) { to += item.name + " "; };
        made->onError = [&to](const BulkLoader::Item& item, const std::string&) { to += "!" + item.address + " "; };
        made->onComplete = [&to] { to += "done "; };
        return made;
    }

    // Runs frames until everything is there and gives the longest of them, in milliseconds.
    double run(const std::vector<Ref<BulkLoader>>& loaders)
    {
        double longest = 0;
        const auto isBusy = [](const auto& each) { return each->progress() < 1; };
        // The frame limit ends a load that hangs; the checks afterwards then fail.
        for (int frame = 0; frame < 10'000 && std::ranges::any_of(loaders, isBusy); ++frame) {
            const auto begun = std::chrono::steady_clock::now();
            http.update();
            for (const auto& each : loaders)
                each->update();
            longest = std::max(
                longest, std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begun).count());
            usleep(2000);
        }
        // One more round lets a loader that had already reached 1 report its completion, and would
        // also show a second "done".
        for (const auto& each : loaders)
            each->update();
        return longest;
    }

    const fs::path root = fs::path(testing::TempDir()) / ("loader" + std::to_string(getpid())) / "assets";
    SilentHttpClient http;
    // Members are destroyed in reverse order, so the loader goes before the worker and the client
    // it was built with.
    Worker worker{2};
    std::string told;
    Ref<BulkLoader> loader;
};

} // namespace

TEST_F(BulkLoaderTest, HandsOverEverythingInOrder)
{
    std::string toldOther;
    const auto other = makeLoader(toldOther);
    // Only one answer is laid ready. The first web request takes it, and "lost" is left without a
    // network.
    http.answerNext({.result = HttpResult::Complete, .status = 200, .body = writePng({1, 1, {0xFFFFFFFF}})});
    loader->add("large", "data/large.png", Kind::Picture);
    loader->add("a", "/data/a.txt");
    // The name is taken already, so this is dropped: "a" is reported once and keeps the text of
    // the first file.
    loader->add("a", "data/b.png");
    // The folder x doesn't exist; the path is shortened as text before anything is opened.
    loader->add("b", "data/x/../b.png", Kind::Picture);
    loader->add("web", "https://example.com/c.png", Kind::Picture);
    loader->add("lost", "https://example.com/d.png", Kind::Picture);
    loader->add("none", "data/none.txt");
    loader->add("out", "data/../../secret.txt");
    loader->add("folder", "data");
    loader->add("wrong", "data/a.txt", Kind::Picture);
    other->add("a", "data/a.txt");
    EXPECT_EQ(loader->progress(), 0);
    EXPECT_EQ(loader->find("a"), nullptr);

    const double longest = run({loader, other});
    // Reports follow the order of adding, so the slow large picture still comes first. Errors keep
    // their place too and show the address as it was given, not the shortened one.
    EXPECT_EQ(told,
              "large a b web !https://example.com/d.png !data/none.txt !data/../../secret.txt !data !data/a.txt done ");
    EXPECT_EQ(toldOther, "a done ");
    EXPECT_EQ(loader->progress(), 1);
    ASSERT_TRUE(loader->has("a") && loader->has("b") && loader->has("web"));
    EXPECT_EQ(loader->find("a")->bytes, "one");
    EXPECT_EQ(loader->find("b")->pixels.colors, (std::vector<std::uint32_t>{0xFF0000FF, 0x80008000}));
    EXPECT_EQ(loader->find("web")->pixels.width, 1);
    EXPECT_FALSE(loader->has("lost"));
    // The time is printed and not checked, since it depends on the machine.
    std::printf("longest frame while a picture of 2000 x 2000 is decoded: %.3f ms\n", longest);
}

TEST_F(BulkLoaderTest, HandlersMayClearRefillAndLetGo)
{
    loader->onItem = [&](BulkLoader::Item& item) {
        told += item.name + " ";
        if (item.name == "first") {
            // Clearing from within the handler drops the large picture that is still waiting, and
            // the loader must go on with what is added next.
            loader->clear();
            loader->add("second", "data/a.txt");
        } else if (item.name == "third") {
            loader->dispose();
            // This gives up the fixture's reference while update() is still running, so the loader
            // must survive until its handler returns. It also ends the loop below.
            loader = nullptr;
        }
    };
    loader->onComplete = [&] {
        told += "done ";
        loader->clear();
        loader->add("third", "data/a.txt");
        loader->add("never", "https://example.com/");
    };
    loader->add("first", "data/a.txt");
    loader->add("dropped", "data/large.png", Kind::Picture);
    for (int frame = 0; loader && frame < 20'000; ++frame) {
        http.update();
        loader->update();
        usleep(1000);
    }
    // The request for "never" may still be open. Its answer must not reach the disposed loader, or
    // an error would be added to the log.
    http.update();
    EXPECT_EQ(told, "first second done third ");
}

TEST_F(BulkLoaderTest, AHandlerThatThrowsDoesNotEndTheLoading)
{
    loader->onItem = [](BulkLoader::Item& item) { throw std::runtime_error(item.name); };
    loader->add("a", "data/a.txt");
    int thrown = 0;
    // onComplete still writes to told, so the loop ends with "done".
    for (int frame = 0; told.empty() && frame < 20'000; ++frame) {
        try {
            loader->update();
        } catch (const std::runtime_error&) {
            ++thrown;
        }
        usleep(1000);
    }
    // The exception leaves update(), but the item counts as reported and isn't handed over again.
    EXPECT_EQ(thrown, 1);
    EXPECT_EQ(told, "done ");
}

TEST_F(BulkLoaderTest, ProgressCountsWhatIsStillWanted)
{
    write("data/empty.txt", "");
    loader->add("empty", "data/empty.txt");
    // A waiting file without any bytes must still hold the progress at 0.
    EXPECT_EQ(loader->progress(), 0);
    loader->add("large", "data/large.png");
    loader->cancel();
    // After cancelling nothing is wanted any more, and that counts as complete.
    EXPECT_EQ(loader->progress(), 1);

    loader->add("a", "data/a.txt");
    loader->add("none", "data/none.txt");
    while (told.empty()) {
        loader->update();
        usleep(1000);
    }
    EXPECT_GT(loader->progress(), 0);
    loader->cancel();
    loader->add("none", "data/none.txt");
    // What was finished before the cancel no longer counts, otherwise a new batch would start
    // above 0.
    EXPECT_EQ(loader->progress(), 0);
}
