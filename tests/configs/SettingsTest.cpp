/*
 * Checks how settings documents change the static fields of the config classes, what is refused
 * and logged, and which author wins when several set the same field. Settings::apply looks up each
 * top key in CONFIG_CLASSES and writes the members by name, so the fixture has to fill that table
 * first. The last test needs no table: it checks how the device's type and manufacturer are told
 * apart.
 */
#include "framework/settings/Settings.h"

#include "base/Json.h"
#include "base/Log.h"
#include "configs/BoardConstants.h"
#include "configs/Config.h"
#include "framework/settings/ConfigFramework.h"

#include <gtest/gtest.h>

namespace {

class SettingsTest : public testing::Test {
protected:
    void SetUp() override
    {
        // The names on the left are the top keys of a document. A key without an entry here
        // changes nothing and is logged.
        ConfigFramework::CONFIG_CLASSES = {{Config::CONFIG_CLASSNAME, &Config::info()},
                                           {Config::CONFIG_BOARD_CLASSNAME, &BoardConstants::info()},
                                           {Config::CONFIG_FRAMEWORK_CLASSNAME, &ConfigFramework::info()}};
    }
    void TearDown() override
    {
        // The settings are static and would carry over into the next test, so they are released
        // while the classes are still listed.
        Settings::release();
        ConfigFramework::CONFIG_CLASSES.clear();
    }
};

} // namespace

TEST_F(SettingsTest, ADocumentChangesWhatItMayAndNothingElse)
{
    const CaughtLog log;
    // Values are converted leniently: "80.7" becomes 80 and the "10" in the list becomes 10. A
    // score of -5 is raised to 0, though other fields refuse a value outside their range. The text
    // "false" is not read as a word and turns SWRVE_ENABLED on, whereas the bare false does turn
    // SHOW_ADS off.
    Settings::apply(Settings::Author::Document, {*readJson(R"({
        "BOARD_CONFIG": {
            "HEX_H": "80.7", "SCORE_PER_BLOCK": -5, "CONGRATS_FIREWORKS": [1, 2, 3, 4, 5, 6, 7, 8, 9, "10"],
            "COLOR_BLUE": 4, "NUM_ROWS_DEFAULT": 12, "POWER_OVERLAY_FPS": 1,
            "BLOCK_COLOR_VALS": [1], "TOUCH_LERP_DISTANCE": 0.9, "BLOCK_SCORE_SCALE_INC_PER_SCORE": 0,
            "HINT_COUNTDOWN_SECS": "soon", "SHAKE": 1, "SHAKE_TIME": 0.5
        },
        "CONFIG": {"SHOW_ADS": false, "DEFAULT_VOLUME": 0.25, "GAME_WIDTH": 720, "SWRVE_API_KEY": "k3y", "OBJECTIVES_URL": "file:///etc"},
        "CONFIG_FRAMEWORK": {"SWRVE_ENABLED": "false", "ACCESS_TOKEN_OVERRIDE": "t0ken", "CONFIG_CLASSES": {}},
        "CHEESE": {"AGE": 3}
    })")});

    // One line for each member, in the order of the document, and a refusal doesn't stop those
    // after it. For the API key and the access token the value is left out, so that it never
    // reaches the log.
    const std::vector<std::string> expected = {
        "changed BoardConstants.HEX_H from 78 to 80",
        "changed BoardConstants.SCORE_PER_BLOCK from 10 to 0",
        "changed BoardConstants.CONGRATS_FIREWORKS from [1,1,2,2,3,3,3,3,4,4] to [1,2,3,4,5,6,7,8,9,10]",
        "couldn't set BoardConstants.COLOR_BLUE to 4",
        "couldn't set BoardConstants.NUM_ROWS_DEFAULT to 12",
        "couldn't set BoardConstants.POWER_OVERLAY_FPS to 1",
        "couldn't set BoardConstants.BLOCK_COLOR_VALS to [1]",
        "couldn't set BoardConstants.TOUCH_LERP_DISTANCE to 0.9",
        "couldn't set BoardConstants.BLOCK_SCORE_SCALE_INC_PER_SCORE to 0",
        "couldn't set BoardConstants.HINT_COUNTDOWN_SECS to \"soon\"",
        "couldn't set BoardConstants.SHAKE to 1",
        "changed BoardConstants.SHAKE_TIME from 0.15 to 0.5",
        "changed Config.SHOW_ADS from true to false",
        "changed Config.DEFAULT_VOLUME from 0.5 to 0.25",
        "couldn't set Config.GAME_WIDTH to 720",
        "couldn't set Config.SWRVE_API_KEY",
        "couldn't set Config.OBJECTIVES_URL to \"file:///etc\"",
        "changed ConfigFramework.SWRVE_ENABLED from false to true",
        "couldn't set ConfigFramework.ACCESS_TOKEN_OVERRIDE",
        "couldn't set ConfigFramework.CONFIG_CLASSES to {}",
        "no key of 'CHEESE' found in CONFIG_CLASSES",
    };
    // Compares the whole log, so a line too many or out of order fails as well.
    EXPECT_EQ(log.lines, expected);
    EXPECT_EQ(BoardConstants::HEX_H, 80);
    // Still half of the first height, 78 / 2 = 39, although HEX_H is now 80.
    EXPECT_EQ(BoardConstants::BLOCK_ROW_OFFSET_Y, 39); // worked out once
    EXPECT_EQ(GameSettings::DEFAULT_VOLUME, 0.25);     // one setting under two names
    EXPECT_EQ(Config::CENTER_X, 320);
    EXPECT_EQ(Config::SWRVE_API_KEY, "offline");
}

// The game's own values, over them documents, over them tests, and over all what a maker holds.
TEST_F(SettingsTest, WhatIsNoLongerNamedGoesBack)
{
    const CaughtLog log;
    // Returns the three settings as one digit each, so "420" means start level 4, gap 2 and
    // version 0. Each call replaces all that the same author had set before.
    const auto apply = [](Settings::Author author, const char* settings) {
        Settings::apply(author, {Value::Record{{"CONFIG", *readJson(settings)}}});
        return std::to_string(Config::ADS_START_LEVEL) + std::to_string(Config::ADS_GAP_BETWEEN)
            + std::to_string(Config::EXTRA_LEVELS_VERSION);
    };
    constexpr auto DOCUMENT = Settings::Author::Document, TEST = Settings::Author::Test;
    EXPECT_EQ(apply(DOCUMENT, "{}"), "420");
    EXPECT_EQ(apply(DOCUMENT, R"({"ADS_START_LEVEL": 5, "ADS_GAP_BETWEEN": 6})"), "560");
    // The test's 7 covers the document's 5, but the gap of 6 still comes from the document.
    EXPECT_EQ(apply(TEST, R"({"ADS_START_LEVEL": 7})"), "760");
    // The new document doesn't name the gap, which falls back to 2. Its 8 stays hidden under the
    // test's 7 until the next step empties the test's settings.
    EXPECT_EQ(apply(DOCUMENT, R"({"ADS_START_LEVEL": 8})"), "720");
    EXPECT_EQ(apply(TEST, "{}"), "820");
    EXPECT_EQ(Settings::hold("CONFIG.EXTRA_LEVELS_VERSION", 9), Write::Done);
    // The held 9 wins over the test's 1.
    EXPECT_EQ(apply(TEST, R"({"EXTRA_LEVELS_VERSION": 1})"), "829");
    Settings::release();
    EXPECT_EQ(apply(DOCUMENT, "{}"), "420");
}

TEST(ConfigFramework, TellsDevicesApart)
{
    struct Case {
        const char* type;
        const char* manufacturer;
        bool android, ios, desktop, onDesktop, emulator;
    };
    // The type decides between Android, iOS and desktop, the manufacturer whether the game is
    // running on a desktop machine. Only the Android type on a desktop counts as an emulator; the
    // iOS type there does not.
    for (const Case& each : {Case{"AND 1", "Maker Inc", true, false, false, false, false},
                             Case{"IOS 1", "Maker Inc", false, true, false, false, false},
                             Case{"AND 1", "Desktop Linux", true, false, false, true, true},
                             Case{"IOS 1", "Desktop ios", false, true, false, true, false},
                             Case{"LNX 1", "Desktop Linux", false, false, true, true, false}}) {
        ConfigFramework::setDevice(each.type, each.manufacturer);
        EXPECT_EQ(ConfigFramework::isAndroid(), each.android) << each.type;
        EXPECT_EQ(ConfigFramework::isIos(), each.ios) << each.type;
        EXPECT_EQ(ConfigFramework::isDesktop(), each.desktop) << each.type;
        EXPECT_EQ(ConfigFramework::onDesktop(), each.onDesktop) << each.type;
        EXPECT_EQ(ConfigFramework::isEmulator(), each.emulator) << each.type << each.manufacturer;
    }
    // The device is static state, so the last case must not stay behind.
    ConfigFramework::setDevice("", "");
}
