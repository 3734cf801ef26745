// make_pictures ART ASSETS SCALE: draws all pictures of the manifest into the asset tree, SCALE pixels for a design
// unit. It makes only those pages anew whose sources have changed.

#include "AtlasPage.h"
#include "BitmapFont.h"
#include "Manifest.h"
#include "Stamp.h"
#include "Workers.h"

#include <algorithm>
#include <atomic>
#include <iostream>
#include <regex>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

// Pictures in folders of these names are stretched or clipped by the game, so they keep their empty border.
constexpr const char* UNTRIMMED[] = {"panels", "buttons"};

// Workers sorts fonts and drawings in one list, so this stands on the same scale as the file sizes
// that addDrawings gives as cost.
constexpr uintmax_t FONT_COST = 500'000; // as much work as a drawing of so many bytes

struct Source {
    fs::path file;
    std::string region; // empty for a skeleton: each of its parts becomes a region
};

// One page to make, and what it is made of.
struct Order {
    fs::path path; // without extension
    bool asJpeg = false;
    std::vector<Source> sources;
    // Starts as the program's stamp and takes in each source. finish writes it into the
    // description, where isFinished looks for it on the next run.
    Stamp stamp;
    // Sized before the jobs run. Each job fills only the slot of its own source, so no lock is
    // needed.
    std::vector<std::vector<Region>> regions; // of each source
    std::atomic<size_t> open = 0;             // sources not yet drawn
};

// Maps each drawing's bare name to its file, through all subfolders. Two files of one name stop
// the run even if no atlas asks for them, since a region could not tell which is meant.
std::map<std::string, fs::path> drawingsBelow(const fs::path& folder)
{
    std::map<std::string, fs::path> found;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".svg" && !found.emplace(entry.path().stem(), entry.path()).second)
            throw std::runtime_error(entry.path().string() + ": another drawing has this name too");
    return found;
}

std::vector<Source> findSources(const Manifest::Atlas& atlas, const fs::path& art)
{
    std::vector<Source> sources;
    for (const auto& skeleton : atlas.skeletons)
        sources.push_back({art / "skeletons" / (skeleton + ".svg"), ""});
    // An atlas with skeletons takes its single pictures from another list than one without.
    const auto& regions = atlas.skeletons.empty() ? atlas.regions : atlas.drawn;
    // Must come before the search: the directory iterator throws if the folder doesn't exist, and
    // an atlas of skeletons alone may have none.
    if (regions.empty())
        return sources;
    const auto drawings = drawingsBelow(art / "pictures" / atlas.folder);
    for (const auto& region : regions) {
        const auto drawing = drawings.find(region);
        if (drawing == drawings.end())
            throw std::runtime_error(atlas.name + "/" + region + ": no drawing below pictures/" + atlas.folder);
        sources.push_back({drawing->second, region});
    }
    return sources;
}

// A description that is missing, can't be parsed or has no such attribute never matches, since a
// stamp's text is a number and not empty. The page is then made.
bool isFinished(const fs::path& description, const Stamp& stamp)
{
    pugi::xml_document document;
    return document.load_file(description.c_str())
        && document.document_element().attribute("made").value() == stamp.text();
}

// Gives one region for a plain picture and one for each part of a skeleton. It touches nothing but
// its arguments and its own result, so several workers can draw at once.
std::vector<Region> draw(const Source& source, double scale)
{
    const Drawing drawing(source.file);
    std::vector<Region> regions;
    if (!source.region.empty()) {
        // The frame is the whole drawing in pixels: 50 units at scale 2 give a frameWidth of 100.
        regions.push_back({source.region, drawing.render(scale), scale, 0, 0, drawing.frame().width * scale,
                           drawing.frame().height * scale});
        // Only the folder right above the file counts: panels/a.svg stays untrimmed,
        // panels/small/a.svg is trimmed.
        if (std::ranges::find(UNTRIMMED, source.file.parent_path().filename()) == std::end(UNTRIMMED))
            trim(regions.back());
        return regions;
    }
    for (const auto& part : drawing.parts()) {
        Box box;
        Picture picture = drawing.renderPart(part, scale, box);
        if (picture.pixels.empty())
            throw std::runtime_error(source.file.string() + ": " + part + " shows nothing");
        // The box comes in design units, so its corner is scaled to pixels like the picture. The
        // two zeros are the frame, filled in below.
        regions.push_back(
            {source.file.stem().string() + "/" + part, std::move(picture), scale, box.x * scale, box.y * scale, 0, 0});
        trim(regions.back());
        // Read after the trimming, so that the frame of a part fits what is left of its picture
        // and not the size first rendered.
        regions.back().frameWidth = regions.back().picture.width;
        regions.back().frameHeight = regions.back().picture.height;
    }
    return regions;
}

// The frames of a strip, "pop_001" to "pop_006", take each other's place on the screen, so they have one size.
// Number 0 is the picture at rest.
void checkStrips(const std::vector<Region>& regions)
{
    // The whole name must match: "pop_001" and "pop12" both belong to strip "pop", while "pop_1"
    // has too few digits and is no frame. A name with a slash never matches.
    static const std::regex FRAME("([^/]+?)_?[0-9]{2,3}"); // a slash stands in the name of a skeleton's part
    std::map<std::string, const Region*> strips;
    std::smatch match;
    for (const auto& region : regions)
        if (!region.name.ends_with("_00") && std::regex_match(region.name, match, FRAME)) {
            // emplace keeps the first region of a strip, so all later frames are compared with
            // that one.
            const auto* first = strips.emplace(match[1], &region).first->second;
            if (first->frameWidth != region.frameWidth || first->frameHeight != region.frameHeight)
                throw std::runtime_error(region.name + " differs in size from " + first->name);
        }
}

// Runs once for a page, on the worker that drew its last source. The regions are joined in the
// order of the sources, whichever was drawn first.
void finish(Order& order)
{
    std::vector<Region> regions;
    for (auto& drawn : order.regions)
        std::ranges::move(drawn, std::back_inserter(regions));
    order.regions.clear();
    checkStrips(regions);
    writeAtlas(regions, order.path, order.asJpeg, order.stamp.text());
}

// The orders are held by pointer because an atomic can't be moved, and because the jobs keep
// references to them while the vector grows.
std::vector<std::unique_ptr<Order>> collectOrders(const Manifest& manifest, const fs::path& art, const fs::path& assets,
                                                  const Stamp& program)
{
    std::vector<std::unique_ptr<Order>> orders;
    const auto add = [&](const fs::path& path, bool asJpeg, std::vector<Source> sources) {
        auto order = std::make_unique<Order>();
        order->path = path;
        order->asJpeg = asJpeg;
        order->sources = std::move(sources);
        order->stamp = program;
        for (const auto& source : order->sources) {
            // The folder's name counts as well as the content, since draw decides by it whether to
            // trim. Moving a drawing into "panels" makes its page anew.
            order->stamp.add(source.region, source.file.parent_path().filename());
            order->stamp.addFile(source.file);
        }
        orders.push_back(std::move(order));
    };
    const auto drawing = [&](const auto& image) { return art / "pictures" / (image.drawing + ".svg"); };
    for (const auto& image : manifest.images)
        add(assets / "640x960/images/640x960" / image.name, false, {{drawing(image), image.name}});
    for (const auto& image : manifest.unnumbered)
        add(assets / image.name, false, {{drawing(image), image.name}});
    for (const auto& atlas : manifest.atlases)
        add(assets / atlas.path(), atlas.compressed, findSources(atlas, art));
    return orders;
}

// Queues one job for each source; nothing is drawn before Workers::run. The jobs refer to the
// order, so it must live until run returns.
void addDrawings(Order& order, double scale, Workers& workers)
{
    order.regions.resize(order.sources.size());
    // Set in full before any job can run. If it grew with the loop, a page could be finished while
    // sources are still to come.
    order.open = order.sources.size();
    for (size_t i = 0; i < order.sources.size(); ++i)
        workers.add(fs::file_size(order.sources[i].file), [i, scale, &order] {
            order.regions[i] = draw(order.sources[i], scale);
            // The atomic countdown gives 0 to just one job, which then sees all regions in place.
            // A job whose drawing throws never counts down, so its page isn't written.
            if (--order.open == 0)
                finish(order);
        });
}

void makePictures(const fs::path& art, const fs::path& assets, double scale, Stamp program)
{
    // Must come before the orders and fonts copy the stamp: this is how another SCALE makes all
    // pages anew.
    program.add(scale);
    const auto manifest = Manifest::read(art / "manifest.json");
    int made = 0;
    Workers workers;
    const auto orders = collectOrders(manifest, art, assets, program);
    for (const auto& order : orders)
        if (!isFinished(order->path.string() + ".xml", order->stamp)) {
            addDrawings(*order, scale, workers);
            ++made;
        }
    for (const auto& font : manifest.fonts) {
        const BitmapFont maker(font, art / "fonts", scale, program);
        const fs::path path = assets / "640x960/fonts/640x960" / font.name;
        if (!isFinished(path.string() + ".fnt", maker.stamp())) {
            // The maker is copied into the job, because the loop's own is gone by the time the job
            // runs.
            workers.add(FONT_COST, [maker, path] { maker.write(path); });
            ++made;
        }
    }
    workers.run();
    std::cout << made << " pages of pictures made\n";
}

} // namespace

int main(int count, char** arguments)
try {
    if (count != 4)
        throw std::runtime_error("usage: make_pictures ART ASSETS SCALE");
    Stamp program;
    // The program's own file is part of every stamp, so a changed tool makes all pages anew even
    // if no drawing has changed.
    program.addFile(arguments[0]);
    makePictures(arguments[1], arguments[2], std::stod(arguments[3]), program);
    return 0;
} catch (const std::exception& fault) {
    std::cerr << "make_pictures: " << fault.what() << '\n';
    return 1;
}
