/*
 * Exercises stores that keep named values in files within a folder. The tests put values through
 * one storage object, flush, and then mostly read through a new object on the same folder, so that
 * only what reached the disk counts. In between they cut files, put folders in their place, or
 * kill the writing process, and check that the file or its predecessor still gives whole contents.
 * A direct flush reports its success at once, while flushSoon only asks for one and needs later
 * updates, a flush of the storage or its destruction to carry it out.
 */
#include "platform/LocalStorage.h"
#include "platform/Date.h"
#include "platform/Digest.h"
#include "platform/Files.h"
#include "platform/Random.h"

#include <csignal>
#include <fstream>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// Gives each test an empty start: the folder is removed before as well as after, because a run
// that was killed leaves its files behind.
class LocalStorageTest : public testing::Test {
protected:
    void SetUp() override { fs::remove_all(folder); }
    void TearDown() override { fs::remove_all(folder); }

    // Keeps the first bytes of a file, at most as many as it has, and appends the tail. The text
    // is read completely before the file is opened for writing, since that opening empties it.
    static void spoil(const fs::path& file, std::size_t keep, const std::string& tail)
    {
        std::ifstream in(file, std::ios::binary);
        const std::string text{std::istreambuf_iterator<char>(in), {}};
        std::ofstream(file, std::ios::binary) << text.substr(0, std::min(keep, text.size())) + tail;
    }

    // The process number keeps test processes that run at the same time out of each other's
    // folder. A forked child inherits the finished path and so works in the folder of its parent.
    const fs::path folder = fs::path(testing::TempDir()) / ("stores" + std::to_string(getpid()));
};

// Writes one content after another until somebody ends the process; `written` tells how far it came.
[[noreturn]] void writeForEver(const fs::path& file, volatile int* written)
{
    // Each new process goes on from the number it finds on disk, so the count grows over all
    // rounds and stays comparable with `written`.
    LocalStore store(std::make_shared<StoreFile>(file));
    for (int number = store.get("number").integer() + 1;; ++number) {
        store.put("number", number);
        // Length and elements both follow from the number: 1234 gives 234 elements of 1234. A file
        // mixed from two contents therefore betrays itself, and the changing size moves the
        // moments at which a kill can strike.
        store.put("pages", Value::List(static_cast<std::size_t>(number % 500), Value(number)));
        // The number is noted only after a successful flush, so the file may be one ahead of
        // `written` but never behind it. _exit ends the child without running the exit handlers it
        // inherited from the test program.
        if (!store.flush())
            _exit(1);
        *written = number;
    }
}

} // namespace

TEST_F(LocalStorageTest, GivesBackWhatWasPut)
{
    // Covers what a text format loses easily: whole and broken numbers, null, a character beyond
    // ASCII, a line break, a number too large for 32 bits, an empty record, and keys that are not
    // in alphabetical order.
    const Value deep =
        Value::Record{{"list", Value::List{1, 2.5, true, nullptr, "\xc3\xa9\n"}}, {"z", 3e9}, {"a", Value::Record()}};
    {
        LocalStorage storage(folder);
        LocalStore& store = storage.open("com.example.profile");
        EXPECT_TRUE(store.isEmpty());
        store.put("deep", deep);
        store.put("gone", 1);
        // The number needs more than 32 bits, and its last three digits show whether it is rounded
        // on the way.
        store.put("until", Value::Record{{"at", create<Date>(1'700'000'000'123)}});
        store.remove("gone");
        // There is no second put after this, yet the comparison below uses the changed `deep`. The
        // flush must therefore write the list as it is now and not as it was when it was put.
        deep["list"].list()->push_back("late"); // the stored list itself
        EXPECT_TRUE(store.flush());
        store.put("lost", 1); // nobody asked for a flush
    }
    LocalStorage storage(folder);
    LocalStore& store = storage.open("com.example.profile");
    EXPECT_EQ(store.get("deep"), deep);
    EXPECT_FALSE(store.has("gone"));
    EXPECT_FALSE(store.has("lost"));
    const auto date = store.get("until")["at"].object<Date>();
    ASSERT_TRUE(date);
    EXPECT_EQ(date->time(), 1'700'000'000'123);
    store.clear();
    EXPECT_TRUE(store.flush());
    // The other storage is still open here, but the new one knows nothing of its memory and sees
    // the emptied store on disk.
    EXPECT_TRUE(LocalStorage(folder).open("com.example.profile").isEmpty());
}

TEST_F(LocalStorageTest, NoNameLeavesTheFolderOrMeetsAnother)
{
    // Besides ways out of the folder these are names that could share a file: "a/b" and "a%2fb" if
    // only the slash were escaped, "A" and "a" where case doesn't count, "a.json" and "a.json.old"
    // beside the files of "a", and two long names that differ only after 1000 characters. The zero
    // byte needs the explicit length 3, or the string would end after "a".
    const std::vector<std::string> names = {"../out",
                                            "/tmp/out",
                                            "..",
                                            ".",
                                            "",
                                            "a/b",
                                            "a%2fb",
                                            "A",
                                            "a",
                                            "a.json",
                                            "a.json.old",
                                            std::string("a\0b", 3),
                                            std::string(1000, 'x'),
                                            std::string(1001, 'x'),
                                            "\xff"};
    {
        LocalStorage storage(folder / "stores");
        for (const std::string& name : names) {
            // Base64 turns even the names with odd bytes into plain ASCII, so the content tells
            // which name wrote it, whatever the format does with such bytes.
            storage.open(name).put("name", toBase64(name));
            EXPECT_TRUE(storage.open(name).flush()) << name;
        }
    }
    LocalStorage storage(folder / "stores");
    for (const std::string& name : names)
        EXPECT_EQ(storage.open(name).get("name").text(), toBase64(name));
    // The stores lie one level deeper than the folder of the test, so that a file written to
    // "../out" would show up here as a second entry.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 1);
    // One file for each of the 15 names and the "stores" folder itself make 16. Each store was
    // flushed once, so no predecessors add to the count.
    EXPECT_EQ(std::distance(fs::recursive_directory_iterator(folder), {}), static_cast<long>(names.size()) + 1);
}

TEST_F(LocalStorageTest, ThePredecessorTakesOverFromADamagedFile)
{
    const fs::path file = folder / "a.json";
    // 9999 lies beyond the end of so small a file, so these cases keep everything and only append.
    // The case with 100 replaces the end by text that closes its brackets again, so looking for a
    // proper end is not enough to notice it.
    for (const auto& [keep, tail] : std::vector<std::pair<std::size_t, std::string>>{{0, ""},
                                                                                     {20, ""},
                                                                                     {109, ""},
                                                                                     {9999, " "},
                                                                                     {100, "9,\n \"more\": 1\n}\n}\n"},
                                                                                     {9999, std::string(50, '\0')}}) {
        fs::remove_all(folder);
        {
            LocalStorage storage(folder);
            // Two flushes are needed for a predecessor: the second leaves 2 in the file and 1 in
            // the one before it. Reading 1 later thus proves where the value came from.
            for (const int number : {1, 2}) {
                storage.open("a").put("number", number);
                ASSERT_TRUE(storage.open("a").flush());
            }
        }
        spoil(file, keep, tail);
        EXPECT_EQ(LocalStorage(folder).open("a").get("number").integer(), 1) << keep;
        // The damaged file must not become the predecessor of the next.
        LocalStorage storage(folder);
        // This save happens while the spoiled file is the current one. Emptying the new file
        // afterwards loses the 3, and 1 can only come back if the good predecessor was left in
        // place.
        storage.open("a").put("number", 3);
        EXPECT_TRUE(storage.open("a").flush());
        spoil(file, 0, "");
        EXPECT_EQ(LocalStorage(folder).open("a").get("number").integer(), 1) << keep;
    }
}

TEST_F(LocalStorageTest, WhatCannotBeReadIsNotDamagedAndNotOverwritten)
{
    const fs::path file = folder / "a.json", old = folder / "a.json.old";
    const auto makeUnreadable = [](const fs::path& path) { // a folder: nobody can read it, whoever he is
        // The file has to go first, because create_directory doesn't replace a file.
        fs::remove(path);
        fs::create_directory(path);
    };
    const auto save = [&](LocalStorage& storage, int number) {
        storage.open("a").put("number", number);
        return storage.open("a").flush();
    };
    {
        LocalStorage storage(folder);
        // Leaves 2 in the file and 1 in its predecessor.
        ASSERT_TRUE(save(storage, 1) && save(storage, 2));
    }
    makeUnreadable(file);
    fs::create_directory(folder / "a.json.damaged"); // that name is taken
    {
        LocalStorage storage(folder);
        EXPECT_EQ(storage.open("a").get("number").integer(), 1); // the predecessor
        // What could not be read was moved aside under the next free name instead of being
        // deleted, which leaves the place free for the saves that follow.
        EXPECT_TRUE(fs::is_directory(folder / "a.json.damaged2"));
        EXPECT_TRUE(save(storage, 3) && save(storage, 4));
    }
    EXPECT_EQ(LocalStorage(folder).open("a").get("number").integer(), 4);

    makeUnreadable(file);
    makeUnreadable(old);
    {
        LocalStorage storage(folder);
        // With neither file readable there is nothing to fall back on. The store then works in
        // memory alone and refuses to flush, since writing could replace contents that are merely
        // out of reach for now.
        EXPECT_FALSE(storage.open("a").isReadable());
        EXPECT_TRUE(storage.open("a").isEmpty());
        EXPECT_FALSE(save(storage, 5)); // in memory
        EXPECT_EQ(storage.open("a").get("number").integer(), 5);
    }
    // Unlike before, both stay where they are and nothing is moved aside.
    EXPECT_TRUE(fs::is_directory(file) && fs::is_directory(old));
}

TEST_F(LocalStorageTest, AFolderThatCannotBeWrittenIsStillRead)
{
    {
        LocalStorage storage(folder);
        storage.open("a").put("number", 1);
        ASSERT_TRUE(storage.open("a").flush());
    }
    // The second argument opens the folder for reading only: changes stay in memory and a direct
    // flush returns false.
    LocalStorage storage(folder, true);
    storage.open("a").put("number", storage.open("a").get("number").integer() + 1);
    EXPECT_FALSE(storage.open("a").flush());
    storage.open("a").flushSoon();
    EXPECT_TRUE(storage.flush()); // nobody expects it
    EXPECT_EQ(storage.open("a").get("number").integer(), 2);
    EXPECT_EQ(LocalStorage(folder).open("a").get("number").integer(), 1);
}

TEST_F(LocalStorageTest, TellsWhenItCannotWrite)
{
    fs::create_directories(folder);
    // A plain file stands where the folder should be, so no store can be written until it is
    // removed.
    std::ofstream(folder / "file") << "no folder";
    LocalStorage storage(folder / "file");
    std::string failed;
    // Appending instead of assigning makes a repeated report visible: two would give "aa".
    storage.onFailure = [&](const std::string& name) { failed += name; };
    bool isOver = false;
    storage.onRecovery = [&] { isOver = true; };
    storage.open("a").put("number", 1);
    EXPECT_FALSE(storage.open("a").flush());
    storage.open("a").flushSoon();
    // The outcome of flushSoon arrives while the frames go on, so the loop allows it up to 1000
    // updates, about a millisecond apart, and stops as soon as the failure is told.
    for (int frame = 0; failed.empty() && frame < 1000; ++frame) {
        storage.update();
        usleep(1000);
    }
    EXPECT_EQ(failed, "a");
    EXPECT_FALSE(storage.flush());
    // From here on the folder can be created. No further put or flushSoon follows, so the recovery
    // must come from the storage trying again with the content it still holds.
    fs::remove(folder / "file");
    for (int frame = 0; !isOver && frame < 1000; ++frame) { // what failed is tried again
        storage.update();
        usleep(1000);
    }
    EXPECT_TRUE(isOver);
    EXPECT_EQ(failed, "a"); // told once
    EXPECT_EQ(LocalStorage(folder / "file").open("a").get("number").integer(), 1);
}

TEST_F(LocalStorageTest, TheGameNeedNotWaitForTheDisk)
{
    {
        LocalStorage storage(folder);
        LocalStore& store = storage.open("a");
        for (int frame = 0; frame < 200; ++frame) {
            store.put("frame", frame);
            store.flushSoon();
            storage.update();
            // Frames 20, 70, 120 and 170 write at once while an earlier request may still be
            // waiting. That older content must not land on disk after the newer one.
            if (frame % 50 == 20) {
                store.put("now", frame);
                EXPECT_TRUE(store.flush()); // overtakes what still waits
            }
        }
        EXPECT_TRUE(storage.flush());
        EXPECT_EQ(LocalStorage(folder).open("a").get("frame").integer(), 199);
        store.put("frame", 200);
        // No update follows, so the storage has to finish the requested write while it is
        // destroyed.
        store.flushSoon();
    }
    EXPECT_EQ(LocalStorage(folder).open("a").get("frame").integer(), 200);
}

TEST_F(LocalStorageTest, HoldsTheOldOrTheNewWheneverTheProcessEnds)
{
    // Shared memory lets the parent see what the child writes; an ordinary variable would be
    // copied by the fork. It starts at zero and keeps its value from round to round.
    auto* written = static_cast<volatile int*>(
        mmap(nullptr, sizeof(int), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    const fs::path file = folder / "profile.json";
    Random random(1);
    int betweenTheSteps = 0;
    for (int round = 0; round < 250; ++round) {
        const int before = *written;
        const pid_t child = fork();
        if (child == 0)
            writeForEver(file, written);
        // Waits for at least one finished write, or until the child has ended by itself, which
        // waitpid reports with something other than 0.
        while (*written == before && waitpid(child, nullptr, WNOHANG) == 0)
            usleep(200);
        // Up to 3 milliseconds of chance spread the kill over all steps of a write. SIGKILL can't
        // be caught, so the child gets no opportunity to tidy up.
        usleep(static_cast<useconds_t>(random.below(3000)));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);

        // The file is missing only while the old one has been renamed away and the new one has not
        // yet taken its name. The count is just printed, as chance decides it.
        betweenTheSteps += !fs::exists(file);
        const LocalStore store(std::make_shared<StoreFile>(file));
        const int number = store.get("number").integer();
        // If the child dies after flushing 41 but before noting it, the file holds 41 and
        // `written` says 40.
        ASSERT_TRUE(number == *written || number == *written + 1) << number << " after " << *written;
        ASSERT_EQ(store.get("pages"), Value::List(static_cast<std::size_t>(number % 500), Value(number)));
    }
    // In no round may a half-written file have been found under the real name and set aside.
    EXPECT_FALSE(fs::exists(folder / "profile.json.damaged"));
    std::printf("%d contents written, ended %d times between the two renames\n", *written, betweenTheSteps);
    munmap(const_cast<int*>(written), sizeof(int));
}

TEST_F(LocalStorageTest, AFolderBelongsToOneCopyOfTheProgram)
{
    EXPECT_TRUE(lockFolder(folder)); // it isn't there
    fs::create_directories(folder);
    // The child tells by its exit code whether it got the lock: 1 for yes, 0 for no. It leaves
    // through _exit, so it doesn't run on into the rest of the test or remove the folder.
    const auto anotherCopyGetsIt = [&] {
        const pid_t copy = fork();
        if (copy == 0)
            _exit(lockFolder(folder) ? 1 : 0);
        int status = 0;
        waitpid(copy, &status, 0);
        return WEXITSTATUS(status) == 1;
    };
    EXPECT_TRUE(anotherCopyGetsIt());
    EXPECT_TRUE(lockFolder(folder)); // that one has ended
    // Now this process holds the lock, and even a copy forked from the holder must be refused.
    EXPECT_FALSE(anotherCopyGetsIt());
}

TEST(Digest, AgreesWithTheRestOfTheWorld)
{
    EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(sha256(""), "e3b0c44298fc1c149afbf4c8996fb92427ae41e4649b934ca495991b7852b855");
    // One, two and three bytes give two, one and no padding signs. The last case needs its length
    // of 4, as the literal begins with a zero byte.
    for (const auto& [bytes, text] : std::vector<std::pair<std::string, std::string>>{
             {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {std::string("\0\xff\0\0", 4), "AP8AAA=="}}) {
        EXPECT_EQ(toBase64(bytes), text);
        EXPECT_EQ(fromBase64(text), bytes);
    }
    // Strict reading is expected: missing or surplus padding, line breaks, spaces and foreign
    // characters are refused, not skipped.
    for (const char* wrong : {"Zg=", "Z===", "Zg==\n", "Zm 9", "Zm*v", "===="})
        EXPECT_FALSE(fromBase64(wrong)) << wrong;
}
