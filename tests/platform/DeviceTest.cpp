/*
 * Checks which addresses a device agrees to open, where it keeps its data, and how native
 * extensions answer calls and pass on reports. Calls return at once, while reports wait in a queue
 * until update() hands them to onStatus, whichever thread they came from.
 */
#include "base/UncaughtErrors.h"
#include "platform/NativeExtensions.h"
#include "platform/RecordingExtension.h"
#include "platform/SilentDevice.h"
#include "platform/SystemDevice.h"

#include <gtest/gtest.h>
#include <thread>

TEST(Device, OpensNothingButPagesAndLetters)
{
    SilentDevice device;
    for (const char* address : {"https://example.com/a?b=c&d=$(x)", "HTTP://example.com", "mailto:a@example.com"})
        EXPECT_TRUE(device.openAddress(address)) << address;
    // A scheme alone isn't enough, and a space in front or a line break inside is refused as well.
    for (const char* address :
         {"", "https", "file:///etc/passwd", "javascript:alert(1)", "--help", " https://a", "https://a\n-b"})
        EXPECT_FALSE(device.openAddress(address)) << address;
    EXPECT_EQ(device.opened.size(), 3U);
}

TEST(Device, KnowsWhereItIs)
{
    const std::string home = testing::TempDir() + "device";
    // The variable must be set before the device is made, and is removed again so that later tests
    // see the usual folder.
    setenv("XDG_DATA_HOME", home.c_str(), 1);
    SystemDevice device("berries");
    // Appending "" leaves a separator at the end, which is part of the expected path.
    EXPECT_EQ(device.dataFolder(), std::filesystem::path(home) / "berries" / "");
    EXPECT_TRUE(std::filesystem::is_directory(device.dataFolder()));
    std::filesystem::remove_all(home);
    unsetenv("XDG_DATA_HOME");

    const DeviceInfo info = device.info();
    EXPECT_TRUE(info.manufacturer.starts_with("Desktop")) << info.manufacturer;
    EXPECT_GT(info.version.size(), 3U);
}

TEST(NativeExtensions, AnswerAndReportOnTheFrame)
{
    NativeExtensions extensions;
    const auto shop = create<RecordingExtension>();
    shop->answers["price"] = 3;
    extensions.add("shop", shop);

    EXPECT_FALSE(extensions.open("unknown"));
    const auto opened = extensions.open("shop");
    EXPECT_EQ(opened->call("price", {"gold"}), Value(3));
    // A call without a prepared answer gives null and is recorded all the same.
    EXPECT_TRUE(opened->call("buy").isNull());
    EXPECT_EQ(shop->calls, (std::vector<RecordingExtension::Call>{{"price", {"gold"}}, {"buy", {}}}));

    std::string heard;
    opened->onStatus = [&](const std::string& code, const std::string& level) {
        heard += code + ":" + level + " ";
        if (code == "BOUGHT")
            shop->report("MORE"); // waits for the next frame
    };
    // After the join the report has certainly arrived, so the empty text shows that it is waiting
    // for update().
    std::thread([&] { shop->report("BOUGHT", "gold"); }).join();
    EXPECT_EQ(heard, "");
    extensions.update();
    EXPECT_EQ(heard, "BOUGHT:gold ");
    extensions.update();
    EXPECT_EQ(heard, "BOUGHT:gold MORE: ");

    int errors = 0;
    // A handler that throws is reported here, and the reports behind it must still be delivered in
    // the same update.
    UncaughtErrors::handler = [&](const std::exception&) { ++errors; };
    opened->onStatus = [&](const std::string& code, const std::string&) {
        if (code == "BAD")
            throw std::runtime_error(code);
        heard = code;
    };
    shop->report("BAD");
    shop->report("GOOD");
    extensions.update();
    // The handler refers to a local counter and must be gone before the test returns.
    UncaughtErrors::handler = nullptr;
    EXPECT_EQ(errors, 1);
    EXPECT_EQ(heard, "GOOD");
}
