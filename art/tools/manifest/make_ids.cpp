// make_ids MANIFEST TABLE: writes the numbered table of all assets that src/framework/assets/AssetTable.h reads.

#include "Manifest.h"

#include <algorithm>
#include <fstream>
#include <iostream>

namespace {

// "screen/loading/bg" becomes "SCREEN_LOADING_BG".
std::string constant(std::string name)
{
    // The parameter is an unsigned char because std::toupper is undefined for negative values,
    // which a plain char can have.
    std::ranges::transform(name, name.begin(), [](unsigned char c) {
        return c == '-' || c == ' ' || c == '/' || c == '.' ? '_' : static_cast<char>(std::toupper(c));
    });
    return name;
}

// Without a dot rfind() gives npos, and substr() returns the whole name.
std::string withoutExtension(const std::string& file) { return file.substr(0, file.rfind('.')); }

class TableWriter {
public:
    explicit TableWriter(std::ostream& out) : mOut(out) {}

    // row("IMG", 12, "core/leaf", "leaf", 0) writes ASSET(IMG, 12, IMG_CORE_LEAF_ID, "leaf", 0).
    // An atlas of -1 marks an asset that lies on no page.
    void row(const char* kind, int id, const std::string& body, const std::string& path, int atlas = -1)
    {
        mOut << "ASSET(" << kind << ", " << id << ", " << kind << '_' << constant(body) << "_ID, \"" << path << "\", "
             << atlas << ")\n";
    }

private:
    std::ostream& mOut;
};

void writeImages(const Manifest& manifest, TableWriter& table)
{
    // One counter runs through both lists: with 10 images the first region gets 10, the start that
    // Manifest::read has checked the blocks against.
    int id = 0;
    for (const auto& image : manifest.images)
        table.row("IMG", id++, image.name, "640x960/images/640x960/" + image.name + ".png");
    // The constant has the atlas's name in front, since two atlases may have a region of the same
    // name. The path is the bare name; the last column tells the atlas.
    for (const auto& region : manifest.regions)
        table.row("IMG", id++, manifest.atlases[region.atlas].name + "/" + region.name, region.name,
                  static_cast<int>(region.atlas));
}

void writeTable(const Manifest& manifest, std::ostream& out)
{
    TableWriter table(out);
    writeImages(manifest, table);
    // The other kinds count from 0, each for itself.
    int id = 0;
    for (const auto& atlas : manifest.atlases)
        table.row("ATLAS", id++, atlas.name, atlas.path());
    id = 0;
    for (const auto& font : manifest.fonts)
        table.row("FONT", id++, font.name, "640x960/fonts/640x960/" + font.name);
    id = 0;
    for (const auto& sound : manifest.sounds)
        table.row("AUDIO", id++, withoutExtension(sound), "audio/" + sound);
    id = 0;
    for (const auto& emitter : manifest.particles)
        table.row("PARTICLE", id++, withoutExtension(emitter), "particles/" + emitter);
    // Data files keep their extension in the constant: "map.json" becomes DATA_MAP_JSON_ID.
    id = 0;
    for (const auto& file : manifest.data)
        table.row("DATA", id++, file, "data/" + file);
}

} // namespace

int main(int count, char** arguments)
try {
    if (count != 3)
        throw std::runtime_error("usage: make_ids MANIFEST TABLE");
    std::ofstream out(arguments[2]);
    writeTable(Manifest::read(arguments[1]), out);
    // Flushing here brings out a write error while it can still be reported. A file that could not
    // be opened fails here too.
    if (!out.flush())
        throw std::runtime_error(std::string("cannot write ") + arguments[2]);
    return 0;
} catch (const std::exception& fault) {
    std::cerr << "make_ids: " << fault.what() << '\n';
    return 1;
}
