#include "framework/assets/AssetManager.h"

#include "base/Log.h"
#include "framework/assets/Ids.h"
#include "framework/assets/RemotePictures.h"
#include "framework/assets/TextIds.h"

#include <stdexcept>

namespace {

template <class Asset>
Asset find(const std::map<int, Asset>& cache, int id)
{
    const auto found = cache.find(id);
    return found == cache.end() ? Asset() : found->second;
}

std::string assetName(AssetKind kind, int id)
{
    for (const AssetRow& row : assetTable())
        if (row.kind == kind && row.id == id)
            return row.constant;
    return "asset " + std::to_string(id);
}

// A soft shade of green: behind a board it passes for a background, anywhere else it says that something is missing.
Ref<GpuTexture> standInPicture(Renderer* renderer)
{
    Pixels pixels{12, 18, {}};
    // Each row is a little darker than the one above. The last, y = 17, takes off 0x334411 and
    // gives 0xFF59845B, so no channel borrows from its neighbour and the top byte stays 0xFF.
    for (std::uint32_t y = 0; y < 18; ++y)
        pixels.colors.insert(pixels.colors.end(), 12, 0xFF'8C'C8'6C - y * 0x03'04'01);
    return renderer ? renderer->createTexture(std::move(pixels)) : SilentRenderer().createTexture(std::move(pixels));
}
constexpr double BACKGROUND_SCALE = 1.0 / 64, OTHER_SCALE = 1.0 / 4; // of this picture

// With all the names of the atlas. A picture that is alone in its atlas is a background.
Ref<TextureAtlas> standInAtlas(int atlasId, Renderer* renderer)
{
    std::vector<std::string> names;
    for (const auto& [image, place] : Ids::ATLAS_TEXTURE_DATA)
        if (place.mAtlasId == atlasId)
            names.push_back(place.mAtlasXmlId);
    const auto texture = create<Texture>(standInPicture(renderer), names.size() == 1 ? BACKGROUND_SCALE : OTHER_SCALE);
    std::map<std::string, Ref<Texture>, std::less<>> textures;
    for (const std::string& name : names)
        textures[name] = texture;
    return create<TextureAtlas>(std::move(textures));
}

} // namespace

void AssetManager::initme(AssetServices services)
{
    // clearAssets() spares particle definitions and their entries in sLoaded, so the next two
    // lines empty both.
    clearAssets();
    sParticleData.clear();
    sLoaded.clear();
    sPictureSource = nullptr;
    sServices = std::move(services);
    BitmapFont::borrowFromDevice(sServices.renderer);
}

Ref<Texture> AssetManager::getTextureByID(int imageId)
{
    const auto place = Ids::ATLAS_TEXTURE_DATA.find(imageId);
    if (place == Ids::ATLAS_TEXTURE_DATA.end())
        return find(sTextures, imageId);
    const Ref<TextureAtlas> atlas = getAtlas(place->second.mAtlasId);
    if (!atlas)
        throw std::logic_error(assetName(AssetKind::IMG, imageId) + " is wanted, but its atlas isn't loaded");
    return atlas->texture(place->second.mAtlasXmlId);
}

Ref<Texture> AssetManager::getTextureByName(std::string_view constant)
{
    // Ids::find() knows the constants of all kinds, and each kind has its own numbering. Without
    // the check of the prefix, the name of a sound could give the picture that happens to have the
    // same number.
    const std::optional<int> id = constant.starts_with("IMG_") ? Ids::find(constant) : std::nullopt;
    const int atlas = id ? getParentAtlasId(*id) : -1;
    // The atlas is checked first because getTextureByID() throws when it is missing, while a name
    // from a data file should just give null.
    return id && (atlas < 0 || getAtlas(atlas)) ? getTextureByID(*id) : nullptr;
}

Ref<Image> AssetManager::getImageByID(int imageId, double x, double y)
{
    const auto image = create<Image>(getTextureByID(imageId));
    image->setPosition(x, y);
    return image;
}

Ref<NineSliceImage> AssetManager::getScale9Images(int imageId)
{
    return create<NineSliceImage>(getTextureByID(imageId));
}

Ref<NineSliceImage> AssetManager::getScale3Image(int imageId)
{
    const Ref<Texture> texture = getTextureByID(imageId);
    // For a texture 90 wide the middle is {30, 0, 30, height}. It covers the full height, so no
    // strip above or below is left to stay fixed and only the width is divided.
    const double third = texture ? texture->width() / 3 : 0;
    return create<NineSliceImage>(texture, Rectangle{third, 0, third, texture ? texture->height() : 0});
}

Ref<TextureAtlas> AssetManager::getAtlas(int atlasId)
{
    // Without a renderer no loader fills the cache, so the atlas is made when first asked for;
    // later calls find it there and addStandIn() leaves it alone.
    if (standsInForAll())
        addStandIn(AssetKind::ATLAS, atlasId);
    return find(sTextureAtlasesNew, atlasId);
}

int AssetManager::getParentAtlasId(int imageId)
{
    const auto place = Ids::ATLAS_TEXTURE_DATA.find(imageId);
    return place == Ids::ATLAS_TEXTURE_DATA.end() ? -1 : place->second.mAtlasId;
}

std::vector<Ref<Texture>> AssetManager::getTexturesFromAtlas(std::string_view prefix, int atlasId)
{
    const Ref<TextureAtlas> atlas = getAtlas(atlasId);
    // An empty prefix gives no frames here, rather than every picture of the atlas.
    return atlas && !prefix.empty() ? atlas->textures(prefix) : std::vector<Ref<Texture>>();
}

std::vector<Ref<Texture>> AssetManager::extrudeTextures(std::string_view prefix, int atlasId, double margin)
{
    std::vector<Ref<Texture>> frames;
    if (const Ref<TextureAtlas> atlas = getAtlas(atlasId))
        for (const Ref<Texture>& frame : atlas->textures(prefix))
            frames.push_back(frame->cutIn(margin));
    return frames;
}

Ref<PictureSource> AssetManager::getPictureSource()
{
    if (!sPictureSource)
        sPictureSource = create<RemotePictures>();
    return sPictureSource;
}

Ref<BitmapFont> AssetManager::getFont(int fontId) { return find(sBitmapFonts, fontId); }

std::string AssetManager::getTextFromId(int textId)
{
    const auto& texts = TextIds::TEXT_IDS_TO_STRINGS;
    // The range is checked before the cast, so -1, which ScreenText uses for no text, gives an
    // empty string instead of a huge index.
    return textId >= 0 && textId < TextIds::COUNT ? texts[static_cast<std::size_t>(textId)].text() : std::string();
}

Ref<const Sound> AssetManager::getSoundFromID(int soundId)
{
    Ref<const Sound> sound = find(sSounds, soundId);
    // Where everything is stood in for, a missing sound is expected and not worth a line in the
    // log.
    if (!sound && !standsInForAll())
        trace("[AssetManager] nothing has loaded", assetName(AssetKind::AUDIO, soundId));
    return sound;
}

Ref<const ParticleDef> AssetManager::getParticleData(int particleId) { return find(sParticleData, particleId); }

const Value& AssetManager::getDataFromID(int dataId)
{
    // Static, because a reference to it is returned. A reference to a found document holds until
    // clearAssets() or initme() erases that entry; adding others doesn't move it, as the cache is
    // a std::map.
    static const Value NONE;
    const auto found = sData.find(dataId);
    return found == sData.end() ? NONE : found->second;
}

template <class Asset>
void AssetManager::add(AssetKind kind, int id, std::map<int, Asset>& cache, Asset asset)
{
    if (sLoaded.insert({kind, id}).second)
        cache[id] = std::move(asset);
    else
        trace("[AssetManager] loaded twice:", assetName(kind, id));
}

void AssetManager::addTexture(int id, Ref<Texture> texture) { add(AssetKind::IMG, id, sTextures, std::move(texture)); }

void AssetManager::addAtlas(int id, Ref<TextureAtlas> atlas)
{
    add(AssetKind::ATLAS, id, sTextureAtlasesNew, std::move(atlas));
}

void AssetManager::addFont(int id, Ref<BitmapFont> font)
{
    add(AssetKind::FONT, id, sBitmapFonts, std::move(font));
    // Registers what the cache holds, not the argument: that has been moved from, and after a
    // second load the first font is the one that counts.
    BitmapFont::registerFont(getFontName(id), getFont(id));
}

void AssetManager::addSound(int id, Ref<const Sound> sound) { add(AssetKind::AUDIO, id, sSounds, std::move(sound)); }

void AssetManager::addData(int id, Value data) { add(AssetKind::DATA, id, sData, std::move(data)); }

void AssetManager::addParticleData(int id, Ref<const ParticleDef> definition)
{
    add(AssetKind::PARTICLE, id, sParticleData, std::move(definition));
}

void AssetManager::addStandIn(AssetKind kind, int id)
{
    if (kind == AssetKind::ATLAS && !sTextureAtlasesNew.contains(id))
        sTextureAtlasesNew[id] = standInAtlas(id, sServices.renderer);
    if (kind == AssetKind::IMG && !sTextures.contains(id))
        sTextures[id] = create<Texture>(standInPicture(sServices.renderer), BACKGROUND_SCALE);
    // A font is replaced by the one with the lowest id in the cache, shared under both names. With
    // no font there at all, nothing is added.
    if (kind == AssetKind::FONT && !sBitmapFonts.contains(id) && !sBitmapFonts.empty()) {
        const Ref<BitmapFont> other = sBitmapFonts.begin()->second;
        sBitmapFonts[id] = other;
        BitmapFont::registerFont(getFontName(id), other);
    }
}

void AssetManager::clearAssets(const AssetSet& keep)
{
    const auto clear = [&](AssetKind kind, auto& cache) {
        std::erase_if(cache, [&](const auto& entry) {
            const int id = entry.first;
            if (keep.contains({kind, id}))
                return false;
            sLoaded.erase({kind, id});
            // addFont() and addStandIn() have also registered the font by name, outside this
            // cache, so that entry is reset as well.
            if (kind == AssetKind::FONT)
                BitmapFont::registerFont(getFontName(id), nullptr);
            return true;
        });
    };
    clear(AssetKind::FONT, sBitmapFonts);
    clear(AssetKind::IMG, sTextures);
    clear(AssetKind::ATLAS, sTextureAtlasesNew);
    clear(AssetKind::AUDIO, sSounds);
    clear(AssetKind::DATA, sData);
}

double AssetManager::textureMemory()
{
    // A set, because all regions of an atlas may share one picture, which must count once. A page
    // of 1024 by 1024 adds 4 * 1024 * 1024 = 4194304 bytes, whether it holds one region or a
    // hundred.
    std::set<const GpuTexture*> pictures;
    for (const auto& entry : sTextures)
        pictures.insert(entry.second->picture());
    for (const auto& entry : sTextureAtlasesNew)
        for (const Ref<Texture>& texture : entry.second->textures({}))
            pictures.insert(texture->picture());
    for (const auto& entry : sBitmapFonts)
        pictures.insert(entry.second->picture());
    double bytes = 0;
    for (const GpuTexture* each : pictures)
        if (each)
            bytes += 4.0 * each->width * each->height;
    return bytes;
}
