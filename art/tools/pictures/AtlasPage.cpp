/*
 * Packs pictures onto one page and writes the page together with an XML description of where each
 * lies. Regions are trimmed beforehand by the caller; writeAtlas then has layOut place them and
 * puts the places beside the regions' frames. Pictures that are equal pixel by pixel are stored
 * once and share a place. The places have the same order as the regions, and this index is the
 * only link between the two.
 */
#include "AtlasPage.h"

#include "Packer.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>
#include <unordered_map>

namespace {

constexpr int LARGEST_PAGE = 4096;
constexpr int SEAM = 1; // pixels of its own colour around each region ...
constexpr int GAP = 2;  // ... and the room for them between neighbours
constexpr int JPEG_QUALITY = 90;

// For each region the first one with the same picture. They share one place.
std::vector<size_t> findTwins(const std::vector<Region>& regions)
{
    // A multimap, since different pictures can have the same hash. The hash only narrows the
    // search; the comparison of the pixels decides.
    std::unordered_multimap<size_t, size_t> known;
    std::vector<size_t> twins;
    for (size_t i = 0; i < regions.size(); ++i) {
        const auto& pixels = regions[i].picture.pixels;
        const size_t hash =
            std::hash<std::string_view>()({reinterpret_cast<const char*>(pixels.data()), pixels.size() * 4});
        const auto [from, to] = known.equal_range(hash);
        const auto twin = std::find_if(from, to, [&](const auto& entry) {
            // The width has to be compared too: 2 by 8 and 4 by 4 pixels can hold the same
            // sequence. The height follows from the number of pixels.
            const auto& other = regions[entry.second].picture;
            return other.width == regions[i].picture.width && other.pixels == pixels;
        });
        // Only first ones enter `known`, so a twin never points to another twin: for the pictures
        // A, B, A the result is 0, 1, 0.
        twins.push_back(twin == to ? i : twin->second);
        if (twin == to)
            known.emplace(hash, i);
    }
    return twins;
}

} // namespace

void setNumbers(pugi::xml_node node, std::initializer_list<std::pair<const char*, double>> numbers)
{
    for (const auto& [name, number] : numbers) {
        // A stream writes up to six significant digits and no trailing zeros: 66.0 becomes "66"
        // and 381.66667 becomes "381.667".
        std::ostringstream text;
        text << number;
        node.append_attribute(name) = text.str().c_str();
    }
}

void trim(Region& region)
{
    const PixelBox inked = region.picture.inked();
    // Ink from 10 on and 20 wide gives left 9 and right 31, so 22 pixels stay. The limits keep the
    // box inside the picture when the ink touches its edge.
    const int left = std::max(0, inked.x - 1), top = std::max(0, inked.y - 1);
    const int right = std::min(region.picture.width, inked.x + inked.width + 1);
    const int bottom = std::min(region.picture.height, inked.y + inked.height + 1);
    region.picture = region.picture.cut({left, top, right - left, bottom - top});
    // What is cut off at the left and top moves the corner by as much, so the picture keeps its
    // place in the frame.
    region.left += left;
    region.top += top;
}

Page layOut(const std::vector<Region>& regions)
{
    // A region that has the page to itself needs neither gap nor seam, and the page gets exactly
    // its size.
    const bool alone = regions.size() == 1;
    const int gap = alone ? 0 : GAP;
    const auto twins = findTwins(regions);
    std::vector<PixelBox> boxes;
    for (size_t i = 0; i < regions.size(); ++i)
        if (twins[i] == i)
            boxes.push_back({0, 0, regions[i].picture.width + gap, regions[i].picture.height + gap});
    // pack() gives the boxes their x and y. The loop below walks through them in step with the
    // regions, so they must still be in the order in which they were added.
    const PixelBox size = pack(boxes, LARGEST_PAGE);

    Page page{Picture(size.width, size.height), std::vector<PixelBox>(regions.size())};
    auto box = boxes.begin();
    for (size_t i = 0; i < regions.size(); ++i) {
        const auto& picture = regions[i].picture;
        if (twins[i] != i) {
            // The first of the twins has the smaller index, so its place is already known.
            page.places[i] = page.places[twins[i]];
            continue;
        }
        // Half the gap lies on each side: a box at 0 puts its picture at 1. Neighbours are thus
        // two pixels apart, one for the seam of each.
        page.places[i] = {box->x + gap / 2, box->y + gap / 2, picture.width, picture.height};
        page.picture.lay(picture, page.places[i].x, page.places[i].y, alone ? 0 : SEAM);
        ++box;
    }
    return page;
}

void writeAtlas(const std::vector<Region>& regions, const std::filesystem::path& path, bool asJpeg,
                const std::string& stamp)
{
    const Page page = layOut(regions);
    const std::string extension = asJpeg ? ".jpg" : ".pix";
    asJpeg ? page.picture.writeJpeg(path.string() + extension, JPEG_QUALITY)
           : page.picture.writePacked(path.string() + extension);

    pugi::xml_document description;
    auto atlas = description.append_child("TextureAtlas");
    atlas.append_attribute("imagePath") = (path.filename().string() + extension).c_str();
    // The first region's scale is written for the whole page, so there must be at least one
    // region, and all need the same scale.
    setNumbers(atlas, {{"scale", regions.front().scale}});
    atlas.append_attribute("made") = stamp.c_str();
    for (size_t i = 0; i < regions.size(); ++i) {
        const auto& region = regions[i];
        const auto& place = page.places[i];
        auto entry = atlas.append_child("SubTexture");
        entry.append_attribute("name") = region.name.c_str();
        setNumbers(entry, {{"x", place.x}, {"y", place.y}, {"width", place.width}, {"height", place.height}});
        // The sign turns, because the frame's corner is told from the region's. Subtracting from 0
        // instead of negating avoids a negative zero, which would be written as "-0".
        setNumbers(entry, {{"frameX", 0 - region.left}, {"frameY", 0 - region.top}});
        setNumbers(entry, {{"frameWidth", region.frameWidth}, {"frameHeight", region.frameHeight}});
    }
    if (!description.save_file((path.string() + ".xml").c_str(), "    "))
        throw std::runtime_error("cannot write " + path.string() + ".xml");
}
