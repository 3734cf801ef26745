/*
 * Checks how remote configuration documents are fetched, chosen and kept, with a server that holds
 * each request until the test answers it. A test calls getConfig, then calls the Answer that
 * LaterServer stored, so the moment and the order of answers are in the test's hands. The fixture
 * installs its own storage and server globally before a test and removes the storage, the managers
 * and the singletons afterwards. The last test needs none of this: it only checks how addresses
 * get their scheme.
 */
#include "base/Json.h"
#include "framework/services/GameServer.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/ConfigIndexManager.h"
#include "framework/settings/GameConfigManager.h"

#include <gtest/gtest.h>

namespace {

// Text that readJson rejects becomes a default Value, so a slip in a test's JSON shows up only as
// a wrong result further on.
Value json(std::string_view text) { return readJson(text).value_or(Value()); }

// Answers later, as servers do.
class LaterServer : public GameServer {
public:
    // Only the latest Answer is held. A second request overwrites the first, so a test that wants
    // to answer both must copy waiting in between.
    void getConfigType(Answer answer, const std::string& address, const std::string&) override
    {
        asked.push_back(address);
        waiting = std::move(answer);
    }
    std::vector<std::string> asked;
    Answer waiting;
};

class Document : public KSConfigManager {
public:
    explicit Document(std::string url = "https://example.com/doc") : KSConfigManager("doc", "doc", std::move(url)) {}
    // The dash differs from the empty text that data without "text" gives, so a hook that was
    // never called can be told from one called with nothing.
    std::string applied = "-"; // its text
    bool isCurrent = false;

private:
    void onGetConfigComplete(const Value& data, bool fromServer) override
    {
        applied = data["text"].text();
        isCurrent = fromServer;
    }
};

class RemoteConfig : public testing::Test {
protected:
    RemoteConfig()
    {
        // The cases compare with this version: data kept by "1.2" is dropped, and an answer
        // allowed only for "1.4,1.5" isn't taken.
        ConfigFramework::APP_VERSION = "1.3";
        KSConfigManager::sStorage = &storage;
        GameServer::use(server);
    }
    ~RemoteConfig() override
    {
        // The singletons go while the storage pointer is still valid. The pointer aims at a member
        // of this fixture, so it is reset before that member is destroyed.
        Singletons::clear();
        KSConfigManager::sStorage = nullptr;
        // An entry may hold a lambda that refers to a local variable of a test's body, so none may
        // survive into the next test.
        KSConfigManager::CONFIG_MGRS.clear();
    }

    LocalStorage storage;
    Ref<LaterServer> server = create<LaterServer>();
};

} // namespace

// Screens that hear of news may ask for the document again.
TEST_F(RemoteConfig, OnlyAnotherDocumentIsNews)
{
    int news = 0;
    KSConfigManager::sOnNews = [&] { ++news; };
    const auto document = create<Document>(); // the index tells no version, so the server is asked each time
    for (const char* answer : {R"({"text": "a"})", R"({"text": "a"})", R"({"text": "b"})", R"({"text": "b"})"}) {
        document->getConfig({}, true);
        server->waiting(json(answer));
    }
    // The first "a" and the first "b" count; each repetition equals the document that is already
    // there.
    EXPECT_EQ(news, 2);
    // The callback is static but refers to the local counter, so it is emptied before the counter
    // goes out of scope.
    KSConfigManager::sOnNews = {};
}

TEST_F(RemoteConfig, TheBestDocumentIsAppliedAndKept)
{
    struct {
        const char* name;
        std::string kept, keptBy;
        // 0 stands for no version: the case that has it asks the server although version 4 is
        // kept.
        double indexVersion;
        std::string allowed;
        // The text "null" is different from none: the server is asked and answers without a
        // document.
        std::optional<std::string> answer; // none: nobody is asked
        std::string applied, keptAfterwards;
    } const CASES[] = {
        {"nothing kept", "", "", 1, "", R"({"text": "new"})", "new", "new"},
        {"newer", R"({"text": "old", "CONFIG_VERSION": 3})", "1.3", 4, "", R"({"text": "new", "CONFIG_VERSION": 4})",
         "new", "new"},
        {"no answer", R"({"text": "old"})", "1.3", 4, "", "null", "old", "old"},
        {"wrong in kind", R"({"text": "old"})", "1.3", 4, "", "true", "old", "old"},
        {"a list", R"({"text": "old"})", "1.3", 4, "", "[1, 2]", "old", "old"},
        {"older than what is kept", R"({"text": "old", "CONFIG_VERSION": 3})", "1.3", 4, "",
         R"({"text": "stale", "CONFIG_VERSION": 2})", "old", "old"},
        {"numbered for itself, not as the index", R"({"text": "old"})", "1.3", 4, "",
         R"({"text": "new", "CONFIG_VERSION": 2})", "new", "new"},
        {"for another version of the game", R"({"text": "old"})", "1.3", 4, "1.4,1.5", R"({"text": "new"})", "old",
         "old"},
        {"kept by another version of the game", R"({"text": "old"})", "1.2", 4, "", "null", "", ""},
        {"current", R"({"text": "old", "CONFIG_VERSION": 4})", "1.3", 4, "", std::nullopt, "old", "old"},
        {"without a version in the index", R"({"text": "old", "CONFIG_VERSION": 4})", "1.3", 0, "",
         R"({"text": "new", "CONFIG_VERSION": 4})", "new", "new"},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.name);
        LocalStore& store = storage.open("doc");
        store.clear();
        // The cases share one server. An Answer left by the case before would make it look as if
        // this one had asked.
        server->waiting = nullptr;
        if (!each.kept.empty()) {
            const Value kept = json(each.kept);
            store.put("APP_VERSION", each.keptBy);
            // Data without a number of its own is stored as version 3, behind the index's 4, so
            // the server is asked. In the case "current" the stored 4 equals the index's 4 and
            // nobody is.
            store.put("CONFIG_VERSION", kept["CONFIG_VERSION"].number(3));
            store.put("DATA", kept);
        }
        const auto document = create<Document>();
        document->setConfigVersion(each.indexVersion);
        document->setConfigAppVersion(each.allowed);
        int calls = 0;
        document->getConfig([&](const Value&) { ++calls; });
        EXPECT_EQ(static_cast<bool>(server->waiting), each.answer.has_value());
        if (each.answer)
            server->waiting(json(*each.answer));
        // The caller hears exactly once, be it from the store, from the server or after a useless
        // answer.
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(document->applied, each.applied);
        EXPECT_EQ(document->getConfigData()["text"].text(), each.keptAfterwards);
        EXPECT_TRUE(document->isLoaded());
    }
}

TEST_F(RemoteConfig, WhoeverAsksHearsTheAnswer)
{
    const auto document = create<Document>();
    std::string heard;
    document->getConfig([&](const Value& data) { heard += "first " + data["text"].text() + " "; });
    // Copied because the next request overwrites waiting. The answers then come in reverse order,
    // and each caller must hear the one to its own request.
    const auto slow = server->waiting;
    document->getConfig([&](const Value& data) { heard += "second " + data["text"].text() + " "; });
    server->waiting(json(R"({"text": "b"})"));
    slow(json(R"({"text": "a"})"));
    EXPECT_EQ(heard, "second b first a ");
}

TEST_F(RemoteConfig, TheIndexTellsManagersWhatToFetch)
{
    const auto document = create<Document>("");
    KSConfigManager::CONFIG_MGRS = {{"Doc", [&]() -> KSConfigManager& { return *document; }}};
    document->getConfig();
    EXPECT_TRUE(server->asked.empty()); // nobody has told where it lies

    ConfigIndexManager& index = ConfigIndexManager::getInstance();
    index.setConfigUrl("https://example.com/index");
    index.getConfig();
    // A version that isn't a number and an entry that is a plain 3 must not keep the address of
    // "doc" from arriving.
    server->waiting(json(R"({"doc": {"DATA": "https://example.com/d", "CONFIG_VERSION": "x"}, "other": 3,
                             "_debug_info": {"DATA": "https://example.com/i"}})"));
    EXPECT_EQ(index.getCustomUrl(ConfigIndexManager::DEBUG_INFO_KEY), "https://example.com/i");
    document->getConfig();
    EXPECT_EQ(server->asked.back(), "https://example.com/d");
}

TEST_F(RemoteConfig, ServersKeepTheirProtection)
{
    // Plain http becomes https, but stays as it is in the cases with port 8080 and the local host.
    // A leading // gets https, and an address without it or a scheme is returned unchanged.
    const std::pair<std::string, std::string> CASES[] = {
        {"http://games.example.com/v1", "https://games.example.com/v1"},
        {"//games.example.com/v1", "https://games.example.com/v1"},
        {"http://games.example.com:8080/v1", "http://games.example.com:8080/v1"},
        {"https://games.example.com:8443/v1", "https://games.example.com:8443/v1"},
        {"https://127.0.0.1/v1", "https://127.0.0.1/v1"},
        {"http://127.0.0.1/v1", "http://127.0.0.1/v1"},
        {"games.example.com/v1", "games.example.com/v1"},
        {"", ""},
    };
    for (const auto& [address, expected] : CASES)
        EXPECT_EQ(GameConfigManager::withScheme(address), expected) << address;
}
