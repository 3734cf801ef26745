/*
 * Reads four tables of the game and checks that the fallback pictures they name are known to Ids.
 */
#include "base/Json.h"
#include "framework/assets/Ids.h"
#include "platform/Files.h"

#include <gtest/gtest.h>

namespace {

// Every picture that an entry or one of its items names.
void checkPictures(const Value& value)
{
    // Goes down through records and lists to any depth; other values end the descent.
    if (const Value::Record* record = value.record())
        for (const auto& [key, member] : *record) {
            // Keys other than fallbackImgKey pass without a lookup.
            EXPECT_TRUE(key != "fallbackImgKey" || Ids::find(member.text())) << member.text();
            checkPictures(member);
        }
    if (const Value::List* list = value.list())
        for (const Value& each : *list)
            checkPictures(each);
}

} // namespace

TEST(Tables, NamePicturesThatExist)
{
    for (const char* name : {"store", "daily_rewards", "invite_rewards", "fb_like_items"}) {
        std::string error;
        // A missing file is read as empty text, which is not valid JSON, so it fails at the
        // assertion before the table is used.
        const auto table = readJson(readFile(TABLES + std::string(name) + ".json").value_or(""), &error);
        ASSERT_TRUE(table) << name << ": " << error;
        checkPictures(*table);
    }
}
