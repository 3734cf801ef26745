/*
 * Builds an atlas from XML and finds its textures by name. read() makes textures that share one
 * page, with parts left in pixels and frames divided into design units, as Texture's constructor
 * takes them. The lookups use the sorted map, whose std::less<> lets them search by string_view
 * without building a string.
 */
#include "scene/TextureAtlas.h"

#include <pugixml.hpp>

Ref<TextureAtlas> TextureAtlas::read(const Ref<GpuTexture>& page, std::string_view description, std::string* error)
{
    pugi::xml_document document;
    const pugi::xml_parse_result parsed = document.load_buffer(description.data(), description.size());
    const pugi::xml_node root = document.child("TextureAtlas");
    const double scale = root.attribute("scale").as_double(1);
    // pugixml keeps what it read before an error, so finding the root doesn't prove that the parse
    // succeeded. Written as !(scale > 0), the test also refuses not-a-number.
    if (!parsed || !root || !(scale > 0)) {
        if (error)
            *error = parsed ? "no atlas description" : parsed.description();
        return nullptr;
    }
    const Rectangle whole{0, 0, page ? page->width : 0.0, page ? page->height : 0.0};
    std::map<std::string, Ref<Texture>, std::less<>> textures;
    for (const pugi::xml_node each : root.children("SubTexture")) {
        const auto area = [&](const char* x, const char* y, const char* width, const char* height) {
            return Rectangle{each.attribute(x).as_double(), each.attribute(y).as_double(),
                             each.attribute(width).as_double(), each.attribute(height).as_double()};
        };
        // On a page 256 wide, a part at x 250 with width 10 keeps 6 pixels. Without a page nothing
        // is left of it, and the atlas ends up empty.
        const Rectangle part = area("x", "y", "width", "height").intersection(whole);
        // Missing frame attributes read as 0, which Texture takes as no frame.
        const Rectangle frame = area("frameX", "frameY", "frameWidth", "frameHeight");
        if (!part.isEmpty())
            textures[each.attribute("name").as_string()] =
                create<Texture>(page, scale, part,
                                Rectangle{frame.x / scale, frame.y / scale, frame.width / scale, frame.height / scale});
    }
    return create<TextureAtlas>(std::move(textures));
}

Ref<Texture> TextureAtlas::texture(std::string_view name) const
{
    const auto found = mTextures.find(name);
    return found == mTextures.end() ? nullptr : found->second;
}

std::vector<Ref<Texture>> TextureAtlas::textures(std::string_view prefix) const
{
    std::vector<Ref<Texture>> found;
    // Names with the same prefix lie side by side, starting at lower_bound, so the first mismatch
    // ends the search. The order is by character: "run10" comes before "run2".
    for (auto each = mTextures.lower_bound(prefix); each != mTextures.end() && each->first.starts_with(prefix); ++each)
        found.push_back(each->second);
    return found;
}

std::vector<std::string> TextureAtlas::names(std::string_view prefix) const
{
    std::vector<std::string> found;
    for (auto each = mTextures.lower_bound(prefix); each != mTextures.end() && each->first.starts_with(prefix); ++each)
        found.push_back(each->first);
    return found;
}
