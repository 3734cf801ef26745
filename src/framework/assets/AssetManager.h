// Everything that is loaded, by the ids of Ids. AssetLoaderBulk puts it here and clears it again; all others only look
// it up. What is cleared stays alive for whoever still shows or plays it.
#pragma once

#include "framework/assets/AssetTable.h"
#include "platform/HttpClient.h"
#include "platform/Sound.h"
#include "platform/Worker.h"
#include "scene/BitmapFont.h"
#include "scene/NineSliceImage.h"
#include "scene/TextureAtlas.h"
#include "scene/controls/ImageLoader.h"
#include "scene/particles/ParticleDef.h"

#include <filesystem>
#include <set>

using AssetSet = std::set<std::pair<AssetKind, int>>;

// What loading needs. Without a renderer nothing is loaded, and every picture has a stand-in: so screens and boards run
// in tests that have no files.
struct AssetServices {
    std::filesystem::path root; // of the asset tree
    HttpClient* http = nullptr;
    Worker* worker = nullptr;
    Renderer* renderer = nullptr;
};

class AssetManager {
public:
    static void initme(AssetServices services = {}); // forgets all that is loaded
    static void deinit() { initme(); }
    static const AssetServices& services() { return sServices; }
    static bool standsInForAll() { return !sServices.renderer; }

    // Pictures. To ask for one whose atlas isn't loaded is a mistake and throws; when the atlas could not be loaded,
    // it has a stand-in.
    static Ref<Texture> getTextureByID(int imageId);
    // By the name of its id, as data files give it. None for any other name, and when its atlas isn't loaded.
    static Ref<Texture> getTextureByName(std::string_view constant);
    static Ref<Image> getImageByID(int imageId, double x = 0, double y = 0);
    static Ref<NineSliceImage> getScale9Images(int imageId); // stretches the middle third both ways
    static Ref<NineSliceImage> getScale3Image(int imageId);  // only in width

    static Ref<TextureAtlas> getAtlas(int atlasId); // none when it isn't loaded
    static bool isAtlasLoaded(int atlasId) { return isLoaded(AssetKind::ATLAS, atlasId); }
    static int getParentAtlasId(int imageId); // -1 for a picture of its own
    // The frames of an animation: all pictures whose names begin so, in the order of their names.
    static std::vector<Ref<Texture>> getTexturesFromAtlas(std::string_view prefix, int atlasId);
    // The same without a margin on every side.
    static std::vector<Ref<Texture>> extrudeTextures(std::string_view prefix, int atlasId, double margin = 1);

    // For ImageLoaders that show a picture from the web.
    static Ref<PictureSource> getPictureSource();

    // Fonts. Text fields find theirs by name, labels take the font itself.
    static std::string getFontName(int fontId) { return std::to_string(fontId); }
    static Ref<BitmapFont> getFont(int fontId);

    // The present text of an id of TextIds; empty when it has none.
    static std::string getTextFromId(int textId);

    // None of these when it isn't loaded.
    static Ref<const Sound> getSoundFromID(int soundId);
    static Ref<const ParticleDef> getParticleData(int particleId);
    // The document of a .json file, or the SkeletonData of a .dat file.
    static const Value& getDataFromID(int dataId);

    static bool isLoaded(AssetKind kind, int id) { return sLoaded.contains({kind, id}); } // itself, not a stand-in

    // For loaders. What is there already stays, and the second copy is dropped.
    static void addTexture(int imageId, Ref<Texture> texture);
    static void addAtlas(int atlasId, Ref<TextureAtlas> atlas);
    static void addFont(int fontId, Ref<BitmapFont> font);
    static void addSound(int soundId, Ref<const Sound> sound);
    static void addData(int dataId, Value data);
    static void addParticleData(int particleId, Ref<const ParticleDef> definition);
    // In place of a picture, an atlas or a font that can't be loaded. The next loader tries again.
    static void addStandIn(AssetKind kind, int id);

    // Lets go of everything but these. Particle definitions are small and stay.
    static void clearAssets(const AssetSet& keep = {});

    static double textureMemory(); // bytes on the graphics processor, of all that is loaded

private:
    template <class Asset>
    static void add(AssetKind kind, int id, std::map<int, Asset>& cache, Asset asset);

    static inline AssetServices sServices;
    static inline Ref<PictureSource> sPictureSource;
    static inline AssetSet sLoaded;
    static inline std::map<int, Ref<Texture>> sTextures;
    static inline std::map<int, Ref<TextureAtlas>> sTextureAtlasesNew;
    static inline std::map<int, Ref<BitmapFont>> sBitmapFonts;
    static inline std::map<int, Ref<const Sound>> sSounds;
    static inline std::map<int, Value> sData;
    static inline std::map<int, Ref<const ParticleDef>> sParticleData;
};
