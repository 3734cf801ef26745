#include "OggFile.h"
#include "base/Log.h"
#include "framework/assets/AssetLoaderBulk.h"
#include "framework/assets/Ids.h"
#include "framework/assets/PathData.h"
#include "framework/assets/TextIds.h"
#include "framework/graphics/KSImageLoader.h"
#include "framework/settings/ConfigFramework.h"
#include "framework/settings/Settings.h"
#include "framework/shell/AppManager.h"
#include "platform/Files.h"
#include "platform/Picture.h"
#include "platform/SilentHttpClient.h"
#include "scene/skeleton/SkeletonData.h"

#include <algorithm>
#include <fstream>
#include <future>
#include <gtest/gtest.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr int ATLAS = Ids::ATLAS_SCREEN_SHOP_ID, OTHER_ATLAS = Ids::ATLAS_SCREEN_RATE_ID;
// The one region named in the atlas file of ATLAS, so looking it up tells whether that atlas is
// there.
constexpr int IMAGE = Ids::IMG_SCREEN_SHOP_GOLD1_ID;
constexpr int BACKGROUND = Ids::ATLAS_CORE_BG1_ID;

// A small tree of assets: one of each kind.
class Assets : public testing::Test {
protected:
    void SetUp() override
    {
        // The manager gets pointers to members of the fixture, so they have to outlive its use of
        // them; TearDown deinitialises it before they are destroyed.
        AssetManager::initme({.root = root, .http = &http, .worker = &worker, .renderer = &renderer});
        const std::string picture = writePng({8, 8, std::vector<std::uint32_t>(64, 0xFF4080C0)});
        // A scale of 2 means two pixels to a unit: the region 8 pixels wide below becomes a
        // texture of width 4.
        const auto atlas = [](const std::string& names) {
            return "<TextureAtlas scale=\"2\">" + names + "</TextureAtlas>";
        };
        // The name comes from the table that ids are looked up in, so file and lookup can't drift
        // apart. at() throws for an image that is not in the table.
        const auto region = [](int image, const std::string& area) {
            return "<SubTexture name=\"" + Ids::ATLAS_TEXTURE_DATA.at(image).mAtlasXmlId + "\" " + area + "/>";
        };
        const auto path = [](const AtlasData& files) { return std::pair(files.atlasID, files.xmlString); };
        const auto [shopPicture, shopNames] = path(PathData::ATLAS_PATH_DATA[ATLAS]);
        write(shopPicture, picture);
        write(shopNames, atlas(region(IMAGE, "x=\"0\" y=\"0\" width=\"8\" height=\"4\"")));
        const auto [ratePicture, rateNames] = path(PathData::ATLAS_PATH_DATA[OTHER_ATLAS]);
        write(ratePicture, picture);
        // No regions: this atlas only has to be loaded or not.
        write(rateNames, atlas(""));
        const auto [boardPicture, boardNames] = path(PathData::ATLAS_PATH_DATA[BACKGROUND]);
        // A JPEG, unlike the other pictures, so both decoders are used.
        write(boardPicture, writeJpeg({64, 64, std::vector<std::uint32_t>(64 * 64, 0xFF4080C0)}));
        write(boardNames, atlas(region(Ids::IMG_CORE_BG1_BOARD_BG_ID, "x=\"0\" y=\"0\" width=\"64\" height=\"64\"")));
        write(PathData::IMG_IDS_TO_PATH[0], picture);
        write(PathData::FONT_PATH_DATA[1].mImageName, picture);
        write(PathData::FONT_PATH_DATA[1].mDataName,
              "<font><info size=\"20\"/><common lineHeight=\"24\" base=\"18\"/><chars/></font>");
        write(PathData::DATA_IDS_TO_PATH[Ids::DATA_STORE_JSON_ID], R"({"gold1": {"amount": 10}})");
        // The least that makes a skeleton: one rig, one track and an animation that refers to both
        // by name.
        write(PathData::DATA_IDS_TO_PATH[Ids::DATA_ANIMS_FOOD_DAT_ID],
              R"({"name": "can", "rigs": {"can": [{"id": "can"}]}, "tracks": {"off": {"length": 1}},)"
              R"("animations": {"off": {"rig": "can", "track": "off"}}})");
        write(PathData::PARTICLE_IDS_TO_PATH[0], ParticleDef().write());
        // The table's extension is replaced, since the sound is stored as Ogg. The result is
        // already a path below root, which is why it is written without write().
        sound = fs::path(PathData::AUDIO_IDS_TO_PATH[Ids::AUDIO_CORE_POP_ID]).replace_extension("ogg");
        fs::create_directories((root / sound).parent_path());
        writeOgg(root / sound, Stereo(4410));
    }
    void TearDown() override
    {
        AssetManager::deinit();
        fs::remove_all(root);
    }

    // Takes a path as the tables list it and stores the file where packaged() says it belongs. One
    // test passes a path that has been through packaged() before, so a second pass must not change
    // it.
    void write(const fs::path& listed, const std::string& content) const
    {
        const fs::path path = PathData::packaged(listed.string());
        fs::create_directories((root / path).parent_path());
        // The stream is a temporary, so the file is flushed and closed when the statement ends and
        // a loader can read it at once.
        std::ofstream(root / path, std::ios::binary) << content;
    }

    static void queueAll(AssetLoaderBulk& loader)
    {
        loader.addAtlasToUrlLoader(ATLAS);
        // Names an image, not an atlas: the loader has to find the atlas it belongs to, here
        // BACKGROUND.
        loader.addAtlasToUrlLoaderFromChild(Ids::IMG_CORE_BG1_BOARD_BG_ID);
        loader.addTextureToUrlLoader(Ids::IMG_SCREEN_LOADING_BG_ID);
        loader.addFontToUrlLoader(1);
        loader.addAudioToUrlLoader(Ids::AUDIO_CORE_POP_ID);
        loader.addDataFileToUrlLoader(Ids::DATA_STORE_JSON_ID);
        loader.addDataFileToUrlLoader(Ids::DATA_ANIMS_FOOD_DAT_ID);
        loader.addParticleDataToUrlLoader(0);
    }
    // Frames until it is complete. None of them may wait for a file.
    static void run(AssetLoaderBulk& loader)
    {
        loader.doFirstStep();
        // The sleep leaves time for the worker, and the limit turns a loader that hangs into a
        // failure after some 5 seconds.
        for (int frame = 0; frame < 5000 && !loader.isComplete(); ++frame) {
            loader.update();
            usleep(1000);
        }
        // A fatal failure leaves this function but not the test that called it.
        ASSERT_TRUE(loader.isComplete());
    }
    static void load(int atlas, bool clears = false)
    {
        const auto loader = create<AssetLoaderBulk>();
        loader->mClearAllImagesExceptThoseInQueue = clears;
        loader->addAtlasToUrlLoader(atlas);
        run(*loader);
    }

    // The process id keeps test processes that run side by side out of each other's files.
    fs::path root = fs::path(testing::TempDir()) / ("assets" + std::to_string(getpid()));
    fs::path sound;
    SilentHttpClient http;
    SilentRenderer renderer;
    // Declared last and therefore destroyed first, while the client and the renderer above still
    // exist.
    Worker worker;
};

} // namespace

TEST_F(Assets, AreFoundByTheirIds)
{
    const auto loader = create<AssetLoaderBulk>();
    queueAll(*loader);
    std::string order;
    // A function that returns true is called again, and the one added last runs first. So "b" is
    // added with size 1 and wants another turn, is added again with size 2 and is done, and then
    // "a" follows: "bba".
    loader->addFunctionToLoader([&] { return order += "a", false; });
    loader->addFunctionToLoader([&] { return order += "b", order.size() < 2; });
    run(*loader);
    EXPECT_FALSE(loader->hasFailed());
    EXPECT_EQ(loader->mLoadRatio, 1);
    EXPECT_EQ(order, "bba");

    EXPECT_EQ(AssetManager::getTextureByID(IMAGE)->width(), 4); // of 8 pixels, two to a unit
    EXPECT_EQ(AssetManager::getTextureByName("IMG_SCREEN_SHOP_GOLD1_ID"), AssetManager::getTextureByID(IMAGE));
    // By name, something that is no picture or is not loaded gives null.
    for (const char* other : {"AUDIO_CORE_POP_ID", "IMG_SCREEN_CORE_MORE_TURNS_ID", "IMG_CORE_BASE_ID", ""})
        EXPECT_FALSE(AssetManager::getTextureByName(other)) << other;
    // By id, a picture that is not loaded throws instead of giving null.
    EXPECT_THROW(AssetManager::getTextureByID(Ids::IMG_CORE_BASE_ID), std::logic_error);
    // The file is 8 pixels wide, so this width does not come from its pixels.
    EXPECT_EQ(AssetManager::getTextureByID(0)->width(), 768);
    EXPECT_EQ(BitmapFont::named("1"), AssetManager::getFont(1));
    EXPECT_EQ(AssetManager::getDataFromID(Ids::DATA_STORE_JSON_ID)["gold1"]["amount"], Value(10));
    EXPECT_TRUE(AssetManager::getDataFromID(Ids::DATA_ANIMS_FOOD_DAT_ID).object<SkeletonData>());
    EXPECT_EQ(AssetManager::getSoundFromID(Ids::AUDIO_CORE_POP_ID)->frames(), 4410);
    EXPECT_TRUE(AssetManager::getParticleData(0));
}

TEST_F(Assets, EndLoadingWhateverIsWrongWithAFile)
{
    struct Case {
        std::string path;
        // Whether damage to this file makes the whole load count as failed. Without the others the
        // load still ends well.
        bool isEssential;
    };
    const Case cases[] = {
        {PathData::ATLAS_PATH_DATA[ATLAS].atlasID, true},
        {PathData::ATLAS_PATH_DATA[ATLAS].xmlString, true},
        {PathData::ATLAS_PATH_DATA[BACKGROUND].atlasID, false},
        {PathData::ATLAS_PATH_DATA[BACKGROUND].xmlString, false},
        {PathData::IMG_IDS_TO_PATH[0], false},
        {PathData::FONT_PATH_DATA[1].mImageName, true},
        {PathData::FONT_PATH_DATA[1].mDataName, true},
        {PathData::DATA_IDS_TO_PATH[Ids::DATA_STORE_JSON_ID], true},
        {PathData::DATA_IDS_TO_PATH[Ids::DATA_ANIMS_FOOD_DAT_ID], true},
        {PathData::PARTICLE_IDS_TO_PATH[0], false},
        {sound, false},
    };
    for (const auto& [listed, isEssential] : cases) {
        const std::string path = PathData::packaged(listed);
        // Kept to put the file back after each damage; value() throws if SetUp did not write it.
        const std::string content = readFile(root / path).value();
        for (const char* damage : {"missing", "cut", "wrong"}) {
            SCOPED_TRACE(path + " " + damage);
            // Cut keeps the first 60 percent. Wrong is valid JSON of a shape that none of these
            // files has, so it gets past a parser and has to be caught later.
            if (damage == std::string("missing"))
                fs::remove(root / path);
            else
                write(path, damage == std::string("cut") ? content.substr(0, 60 * content.size() / 100) : "[1, 2]");
            // Starts the manager over with the services it has; otherwise assets from the round
            // before would hide the damage.
            AssetManager::initme(AssetManager::services());
            CaughtLog log;
            const auto loader = create<AssetLoaderBulk>();
            queueAll(*loader);
            run(*loader);
            const bool wasRead = path == sound && damage == std::string("cut"); // a sound may end early
            EXPECT_EQ(loader->hasFailed(), isEssential);
            // Whoever looks for the cause needs the path, so some line of the log has to name the
            // file.
            EXPECT_TRUE(wasRead || std::ranges::any_of(log.lines, [&](const std::string& line) {
                            return line.find(path) != line.npos;
                        }));
            for (const int image : {IMAGE, Ids::IMG_CORE_BG1_BOARD_BG_ID, Ids::IMG_SCREEN_LOADING_BG_ID})
                EXPECT_TRUE(AssetManager::getTextureByID(image)) << image;

            write(path, content); // the next screen gets the real one
            const auto next = create<AssetLoaderBulk>();
            queueAll(*next);
            run(*next);
            EXPECT_FALSE(next->hasFailed());
            EXPECT_TRUE(AssetManager::isAtlasLoaded(ATLAS) && AssetManager::isAtlasLoaded(BACKGROUND));
        }
    }
}

TEST_F(Assets, StayAsLongAsAScreenNeedsThem)
{
    load(ATLAS);
    const Ref<Texture> shown = AssetManager::getTextureByID(IMAGE);
    load(OTHER_ATLAS);
    EXPECT_TRUE(AssetManager::isAtlasLoaded(ATLAS));

    load(ATLAS, true);
    // The same texture, not an equal one: what is both loaded and queued is kept and not fetched
    // again.
    EXPECT_EQ(AssetManager::getTextureByID(IMAGE), shown);
    EXPECT_FALSE(AssetManager::isAtlasLoaded(OTHER_ATLAS));

    // One that still loads finds what it was promised, though another clears meanwhile.
    const auto busy = create<AssetLoaderBulk>();
    // Queued but not yet run. The queue alone has to protect the atlas from the clearing below.
    busy->addAtlasToUrlLoader(ATLAS);
    busy->addFontToUrlLoader(1);
    load(OTHER_ATLAS, true);
    EXPECT_TRUE(AssetManager::isAtlasLoaded(ATLAS));
    run(*busy);
    // The loader is complete now and its claim has ended, so the same clearing takes the atlas and
    // the font.
    load(OTHER_ATLAS, true);
    EXPECT_FALSE(AssetManager::isAtlasLoaded(ATLAS));
    EXPECT_FALSE(BitmapFont::named("1"));

    const auto anew = create<AssetLoaderBulk>();
    // Holding the old atlas keeps its address in use, so the comparison at the end can't be fooled
    // by a new one in the same place.
    const auto old = AssetManager::getAtlas(OTHER_ATLAS);
    // This clears even what is queued, so the atlas has to be built afresh.
    anew->mClearAllImages = true;
    anew->addAtlasToUrlLoader(OTHER_ATLAS);
    run(*anew);
    EXPECT_TRUE(AssetManager::getAtlas(OTHER_ATLAS));
    EXPECT_NE(AssetManager::getAtlas(OTHER_ATLAS), old);
}

TEST_F(Assets, LoadersShareWhatTheyFetchAndWaitInTheBackground)
{
    const auto first = create<AssetLoaderBulk>();
    const auto second = create<AssetLoaderBulk>();
    auto gone = create<AssetLoaderBulk>();
    for (const auto& each : {first, second, gone})
        queueAll(*each);
    std::promise<void> background;
    // Occupies the worker until the promise is set, so the fetches started next can't finish
    // before loading is sent to the background. share() makes the captured future copyable.
    worker.run([until = background.get_future().share()] { until.wait(); }); // or a busy machine is done before that
    gone->update();
    AssetLoaderBulk::setInForeground(false);
    background.set_value();
    // Frames pass and the files may well be read, yet no atlas may appear while in the background.
    for (int frame = 0; frame < 50; ++frame) {
        first->update();
        usleep(1000);
    }
    EXPECT_FALSE(AssetManager::isAtlasLoaded(ATLAS));
    // Goes away with its fetches under way. The other two loaders wait for the same files and must
    // still get them.
    gone->dispose();
    gone = nullptr;
    AssetLoaderBulk::setInForeground(true);
    CaughtLog log; // of what came twice
    run(*first);
    const auto atlas = AssetManager::getAtlas(ATLAS);
    run(*second);
    EXPECT_FALSE(second->hasFailed());
    // The second loader takes over the atlas of the first instead of replacing it.
    EXPECT_EQ(AssetManager::getAtlas(ATLAS), atlas);
}

TEST_F(Assets, PicturesComeFromTheWeb)
{
    struct : SilentHttpClient {
        Call send(HttpRequest request, Answered answered) override
        {
            // Gives no answer and uses up none of the prepared ones, so those go to the next two
            // requests in the order they are sent.
            return request.address.ends_with("silence.png") ? 0 : SilentHttpClient::send(request, std::move(answered));
        }
    } http;
    AssetManager::initme({.root = root, .http = &http, .worker = &worker, .renderer = &renderer});
    ManualClock clock;
    const auto window = Window::open({.kind = Window::Options::Kind::Silent, .clock = &clock});
    AppManager::getInstance().init(window);
    http.answerNext(
        {.result = HttpResult::Complete, .status = 200, .body = writePng({3, 2, std::vector<std::uint32_t>(6)})});
    http.answerNext({.result = HttpResult::Complete, .status = 200, .body = "no picture"});
    const auto late = create<KSImageLoader>("https://shop.example/silence.png"); // holds up no other
    const auto good = create<KSImageLoader>("https://shop.example/gold.png");
    const auto bad = create<KSImageLoader>("https://shop.example/food.png");
    int failures = 0;
    bad->addEventListener(ImageLoader::FAILED, Listener([&](Event&) { ++failures; }));
    for (const auto& each : {late, good, bad})
        each->load();
    // Ends with the failure, which belongs to the last request. The clock moves 20 milliseconds a
    // frame, while the real sleep leaves time for the worker.
    for (int frame = 0; frame < 2000 && !failures; ++frame) {
        http.update();
        clock.advance(20);
        window->step();
        usleep(1000);
    }
    ASSERT_TRUE(good->isLoaded());
    EXPECT_EQ(good->texture()->width(), 3);
    EXPECT_EQ(failures, 1);
    EXPECT_FALSE(bad->isLoaded());
    // The client and the clock are locals, so their users have to let go before this function
    // returns. TearDown then deinitialises a second time, which has to be harmless.
    Singletons::clear();
    AssetManager::deinit();
}

TEST(AssetManager, StandsInForPicturesWhereThereAreNoFiles)
{
    AssetManager::deinit();
    const auto loader = create<AssetLoaderBulk>();
    loader->addAtlasToUrlLoader(Ids::ATLAS_CORE_ID);
    // Nothing was stepped: without services there is nothing to wait for.
    EXPECT_TRUE(loader->isComplete());
    EXPECT_GT(AssetManager::getTextureByID(Ids::IMG_CORE_BASE_ID)->width(), 0);
    EXPECT_EQ(AssetManager::getTexturesFromAtlas("connect_stream", Ids::ATLAS_CORE_ID).size(), 10u);
    // The same width as the lookup with files gives for the loading picture, so a layout can be
    // measured without them.
    EXPECT_EQ(AssetManager::getImageByID(Ids::IMG_CORE_BG1_BOARD_BG_ID)->width(), 768);
    AssetManager::deinit();
}

TEST(Texts, AreReplacedByTheirNames)
{
    // A copy, to prove at the end that releasing the settings brings back each text.
    const auto built = TextIds::TEXT_IDS_TO_STRINGS;
    EXPECT_EQ(AssetManager::getTextFromId(0), "Update");
    EXPECT_EQ(AssetManager::getTextFromId(387), "Level %d Complete");
    // Ids past either end of the table give an empty text.
    EXPECT_EQ(AssetManager::getTextFromId(9999) + AssetManager::getTextFromId(-1), "");

    CaughtLog log;
    // Settings find a class by its registered name, so this has to come before apply().
    ConfigFramework::CONFIG_CLASSES["TEXT_IDS"] = &TextIds::info();
    Settings::apply(
        Settings::Author::Document,
        {Value::Record{
            {"TEXT_IDS",
             Value::Record{{"MB_LIVES_FULL", "ALL THERE"}, {"ALL_OK", nullptr}, {"MB_MAP", 12}, {"all_no", "x"}}}}});
    EXPECT_EQ(AssetManager::getTextFromId(TextIds::MB_LIVES_FULL), "ALL THERE");
    EXPECT_EQ(AssetManager::getTextFromId(TextIds::ALL_OK), "");
    EXPECT_EQ(AssetManager::getTextFromId(TextIds::MB_MAP), "12");
    EXPECT_EQ(AssetManager::getTextFromId(TextIds::ALL_NO), "No");
    Settings::release();
    EXPECT_EQ(TextIds::TEXT_IDS_TO_STRINGS, built);
    // The map is static and would keep the entry for later tests.
    ConfigFramework::CONFIG_CLASSES.clear();
}
