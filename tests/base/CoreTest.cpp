/*
 * Checks the base layer: JSON and number text, fields set by name, copying, event dispatch,
 * singletons and text search. The field tests write through set(), which finds a Field in the list
 * declared for Settings and returns a Write result saying what happened. Three of those fields are
 * static, so what one test writes stays for the tests after it. The event tests use Player, whose
 * listeners change the dispatcher while it is still telling them.
 */
#include "base/EventDispatcher.h"
#include "base/Field.h"
#include "base/Json.h"
#include "base/Singleton.h"
#include "base/Text.h"

#include <cmath>
#include <gtest/gtest.h>

namespace {

class Settings : public Object {
public:
    static inline int sRows = 9;
    static inline double sSpeed = 1.5;
    static inline std::vector<std::int32_t> sRates = {1, 2};
    static constexpr int CODE = 3;
    std::string mName = "none";
    Value mList = Value::List{1, 2};
    Value mData;
    HAS_FIELDS(Settings)
};
// Within bounds what sRows accepts, and Shared makes a copy keep the same record in mData, where
// mList gets a list of its own. CODE is listed too, so that writing to a constant is answered with
// Fixed instead of NoSuchField.
FIELDS(Settings, Object, FIELD(sRows, Within{1, 20}), FIELD(sSpeed), FIELD(sRates), FIELD(CODE), FIELD(mName),
       FIELD(mList), FIELD(mData, Shared{}))

Write set(std::string_view name, const Value& value, Convert convert = Convert::Lenient, Object* object = nullptr)
{
    // The object may stay null because the fields set this way in the tests are static or constant
    // and need no instance. A name that isn't listed gives a null Field, which must be caught
    // before the call.
    const Field* field = Settings::info().find(name);
    return field ? field->set(object, value, convert) : Write::NoSuchField;
}

class Player : public EventDispatcher {
public:
    int heard = 0;
    void hear() { ++heard; }
    // Removal builds a new Listener from the same object and method, so it works only if two such
    // Listeners compare equal.
    void hearOnce(Event& event)
    {
        ++heard;
        event.target(); // still there although nobody else holds it
        removeEventListener("hit", Listener(this, &Player::hearOnce));
    }
    void end() { dispose(); }
};

} // namespace

TEST(Json, KeepsOrderAndTellsThePlaceOfAnError)
{
    // The keys are out of alphabetical order to show that insertion order is kept, and -3000000000
    // doesn't fit 32 bits.
    const std::string text = R"({"b":1,"a":[1.5,true,null,"\u00e9\n"],"c":{"z":-3000000000,"y":0.1}})";
    const auto value = readJson(text);
    ASSERT_TRUE(value);
    // The escaped letter comes back as its two UTF-8 bytes, while the line break is escaped again.
    EXPECT_EQ(writeJson(*value), "{\"b\":1,\"a\":[1.5,true,null,\"\xc3\xa9\\n\"],\"c\":{\"z\":-3000000000,\"y\":0.1}}");
    EXPECT_EQ(readJson(writeJson(*value, 2)), value);
    // NaN, infinity and functions have no form in JSON, so null stands in for them.
    EXPECT_EQ(writeJson(Value::List{std::nan(""), 1 / 0.0, Value::Function([](const Value&) {})}), "[null,null,null]");

    std::string error;
    // Lines and columns count from 1: two spaces precede the stray word on the third line, hence
    // column 3.
    EXPECT_FALSE(readJson("{\n  \"a\": 1,\n  oops\n}", &error));
    EXPECT_TRUE(error.starts_with("line 3, column 3")) << error;
    EXPECT_FALSE(readJson("", &error));
    // The reader has to stop at a depth limit, as nesting this deep could otherwise use up the
    // stack.
    EXPECT_FALSE(readJson(std::string(100000, '['), &error));
    EXPECT_EQ(error, "too deeply nested");
}

TEST(Text, NumbersReadAndWrite)
{
    EXPECT_EQ(numberText(100000), "100000");
    EXPECT_EQ(numberText(0.1), "0.1");
    EXPECT_EQ(numberText(-2), "-2");
    EXPECT_EQ(textNumber(" 12.5 "), 12.5);
    EXPECT_EQ(textNumber("0x10"), 16);
    EXPECT_EQ(textNumber(""), 0);
    EXPECT_TRUE(std::isnan(textNumber("12 apples")));
}

TEST(Fields, TakeWhatTheyCanAndRefuseTheRest)
{
    // Lenient conversion reads the text and cuts the fraction off, so "7.9" gives 7, not 8.
    EXPECT_EQ(set("sRows", "7.9"), Write::Done);
    EXPECT_EQ(Settings::sRows, 7);
    EXPECT_EQ(set("sRows", 0), Write::OutOfRange);
    // Strict refuses a double for an int field even when it is whole, yet lets an int into a
    // double field.
    EXPECT_EQ(set("sRows", 8.0, Convert::Strict), Write::WrongKind);
    EXPECT_EQ(set("sSpeed", 2, Convert::Strict), Write::Done);
    EXPECT_EQ(set("sRates", Value::List{3, "4"}), Write::Done);
    EXPECT_EQ(Settings::sRates, (std::vector<std::int32_t>{3, 4}));
    EXPECT_EQ(set("sRates", 3), Write::WrongKind);
    EXPECT_EQ(set("CODE", 4), Write::Fixed);
    EXPECT_EQ(set("missing", 4), Write::NoSuchField);
}

TEST(Fields, CopiesPartListsAndShareData)
{
    const auto from = create<Settings>();
    from->mData = Value::Record{{"a", 1}};
    const auto copy = copyOf(*from);
    // The list grows in the copy alone, while the change to the record shows through the original
    // as well.
    copy->mList.list()->push_back(3);
    copy->mData.set("a", 2);
    EXPECT_EQ(from->mList.list()->size(), 2u);
    EXPECT_EQ(from->mData["a"], Value(2));
}

TEST(Fields, AnObjectIsCopiedAsWhatItIs)
{
    struct Larger : Settings { // without a list of its own the copy would be a plain Settings
        int more = 1;
    };
    EXPECT_THROW(copyOf(*create<Larger>()), std::logic_error);
    EXPECT_THROW(copyOf(*create<Player>()), std::logic_error);
}

TEST(Events, ListenersRemoveAndEndOneAnotherWhileTold)
{
    auto player = create<Player>();
    auto other = create<Player>();
    // hearOnce is added twice but counts once: the first dispatch adds one from hearOnce and one
    // from hear, making 2. The second finds only hear left and makes 3. The other player is ended
    // before its own hear comes up, so that one is skipped within the same dispatch.
    player->addEventListener("hit", Listener(player.get(), &Player::hearOnce));
    player->addEventListener("hit", Listener(player.get(), &Player::hearOnce));
    player->addEventListener("hit", Listener(other.get(), &Player::end));
    player->addEventListener("hit", Listener(other.get(), &Player::hear));
    player->addEventListener("hit", Listener(player.get(), &Player::hear));
    player->dispatchEventWith("hit");
    EXPECT_EQ(player->heard, 2);
    EXPECT_EQ(other->heard, 0);
    player->dispatchEventWith("hit");
    EXPECT_EQ(player->heard, 3);

    // The listener drops the test's pointer to the player in the middle of the player's own
    // dispatch, which must still finish properly.
    player->addEventListener("gone", Listener([&](Event&) { player.reset(); }));
    player->dispatchEventWith("gone");
    EXPECT_FALSE(player);
}

TEST(Singletons, EndYoungestFirstAndBeginAfresh)
{
    // Static because the member functions of a local class can't reach the automatic variables of
    // the function around it.
    static std::vector<int> ended;
    struct Old : Object, Singleton<Old> {
        int value = 0;
        void onDispose() override { ended.push_back(1); }
    };
    struct Young : Object, Singleton<Young> {
        explicit Young(int) {}
        // This would throw if use() called init() before registering the instance, since Young
        // can't be made without its argument.
        void init() override { getInstance(); }
        void onDispose() override { ended.push_back(Old::getInstance().value); }
    };
    Old::getInstance().value = 2;
    EXPECT_THROW(Young::getInstance(), std::logic_error);
    Young::use(std::make_shared<Young>(3));
    EXPECT_THROW(Young::use(std::make_shared<Young>(3)), std::logic_error);
    Singletons::clear();
    // Young ends first and still reads 2 from the living Old, then Old adds its 1.
    EXPECT_EQ(ended, (std::vector{2, 1}));
    EXPECT_EQ(Old::getInstance().value, 0);
    // Ends the Old that the line above has just made afresh.
    Singletons::clear();
}

TEST(Events, WhatAnEndedListenerHeldIsLetGo)
{
    const auto lasting = create<Player>();
    auto passing = create<Player>();
    auto held = std::make_shared<int>();
    const std::weak_ptr<int> watch = held;
    // The pointer is moved into the listener, so the test keeps no count of its own and watch
    // expires as soon as the listener is destroyed.
    lasting->addEventListener("hit", Listener(passing.get(), [held = std::move(held)](Event&) {}));
    passing->dispose();
    lasting->addEventListener("hit", Listener(lasting.get(), &Player::hear));
    EXPECT_TRUE(watch.expired());
}

TEST(Text, SearchesFindNamesHoweverTheyAreWritten)
{
    // The pairs cover case, accents, a final sigma, ß against SS, a combining accent against a
    // composed letter, and a byte that is not valid UTF-8. That last literal is split because A is
    // a hex digit and would otherwise be read as part of the escape.
    const char* const CASES[][2] = {{"ŁUKASZ", "lukasz"},
                                    {"José", "JOSE"},
                                    {"ОЛЬГА", "ольга"},
                                    {"ΝΊΚΟΣ", "νικοσ"},
                                    {"Weiß", "WEISS"},
                                    {"Jose\xCC\x81", "jos\xC3\xA9"},
                                    {"محمد", "محمد"},
                                    {"\xFF"
                                     "A",
                                     "\xFF"
                                     "a"}};
    for (const auto& [one, other] : CASES)
        EXPECT_EQ(searchForm(one), searchForm(other)) << one;
    // Folding must not go so far that different names fall together.
    EXPECT_NE(searchForm("Ольга"), searchForm("Олеся"));
}
