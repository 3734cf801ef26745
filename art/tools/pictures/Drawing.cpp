/*
 * Turns an SVG document into pictures at any scale. The constructor parses it once and indexes its
 * nodes by id; rendering then only reads that state. Each rendering gathers elements and the
 * definitions they use into a string of SVG, which is wrapped in a root of its own and handed to
 * librsvg. A document with little to filter is drawn in one go. Otherwise it is split into pieces
 * that keep the drawing order, and each piece with effects is measured roughly, drawn on a canvas
 * of that size and laid on the picture.
 */
#include "Drawing.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <sstream>
#include <stdexcept>
#include <string_view>

namespace {

constexpr double MUCH_TO_BLUR = 1e6; // square units, each counted once for every filter: from here on pieces are faster
constexpr double ROUGH = 160;        // pixels of the rough picture that a piece is measured on

std::string_view name(pugi::xml_node node) { return node.name(); }

// Comments, text and other nodes that are no elements count as well, so that callers can skip
// whatever draws nothing where it stands.
bool isDefinition(pugi::xml_node node)
{
    return name(node) == "defs" || name(node) == "title" || name(node) == "desc" || node.type() != pugi::node_element;
}

bool hasAny(pugi::xml_node node, std::initializer_list<const char*> attributes)
{
    return std::ranges::any_of(attributes, [&](const char* attribute) { return node.attribute(attribute); });
}

std::string escaped(std::string_view value)
{
    std::string text;
    for (char c : value)
        c == '"' ? text += "&quot;" : c == '&' ? text += "&amp;" : c == '<' ? text += "&lt;" : text += c;
    return text;
}

std::string attributes(pugi::xml_node node, std::initializer_list<std::string_view> without)
{
    std::string text;
    for (const auto& attribute : node.attributes())
        if (std::ranges::find(without, attribute.name()) == without.end())
            text += ' ' + std::string(attribute.name()) + "=\"" + escaped(attribute.value()) + '"';
    return text;
}

// The id that an attribute's value points at: "url(#id)", or "#id" in a link.
std::string reference(const pugi::xml_attribute& attribute)
{
    const std::string_view value = attribute.value();
    if (std::string_view(attribute.name()).ends_with("href") && value.starts_with('#'))
        return std::string(value.substr(1));
    // For "url(#ab)" start is 0 and the bracket is found at 7, so 7 - 0 - 5 = 2 characters are
    // taken from position 5: "ab". An empty result means that the attribute refers to nothing.
    const auto start = value.find("url(#");
    return start == value.npos ? "" : std::string(value.substr(start + 5, value.find(')', start) - start - 5));
}

struct Release {
    void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
    void operator()(GInputStream* stream) const { g_object_unref(stream); }
    void operator()(GError* error) const { g_error_free(error); }
};

Box inflated(const Box& box, double by) { return {box.x - by, box.y - by, box.width + 2 * by, box.height + 2 * by}; }

// Boxes that do not meet give a width or height of 0, never a negative one.
Box common(const Box& a, const Box& b)
{
    const double x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0, std::min(a.x + a.width, b.x + b.width) - x),
            std::max(0.0, std::min(a.y + a.height, b.y + b.height) - y)};
}

Picture canvasFor(const Box& box, double scale)
{
    return Picture(static_cast<int>(std::lround(box.width * scale)), static_cast<int>(std::lround(box.height * scale)));
}

// The box widened to whole units, so that pieces meet on whole pixels.
Box whole(const Box& box)
{
    // The far edge is rounded, not the width: x = 1.3 with width 2.4 ends at 3.7, which gives x =
    // 1 and width 3.
    const double x = std::floor(box.x), y = std::floor(box.y);
    return {x, y, std::ceil(box.x + box.width) - x, std::ceil(box.y + box.height) - y};
}

} // namespace

Drawing::Drawing(const std::filesystem::path& file) : mName(file.string())
{
    const auto result = mDocument.load_file(file.c_str());
    mRoot = mDocument.child("svg");
    std::istringstream numbers(mRoot.attribute("viewBox").value());
    if (!result || !(numbers >> mFrame.x >> mFrame.y >> mFrame.width >> mFrame.height))
        throw std::runtime_error(mName + ": no SVG with a viewBox");
    // paint() writes these three itself for each box; an attribute given twice would make the XML
    // invalid.
    mRootAttributes = attributes(mRoot, {"viewBox", "width", "height"});
    struct Walker : pugi::xml_tree_walker {
        explicit Walker(decltype(mIds)& found) : ids(found) {}
        bool for_each(pugi::xml_node& node) override
        {
            // The first of several nodes with the same id wins, since emplace() keeps an existing
            // entry. The nodes are handles into mDocument and live as long as it does.
            if (const auto id = node.attribute("id"))
                ids.emplace(id.value(), node);
            filters += node.attribute("filter") ? 1 : 0;
            return true;
        }
        decltype(mIds)& ids;
        int filters = 0;
    } walker(mIds);
    mRoot.traverse(walker);
    // Four filters on a frame of 500 by 500 units make exactly 1,000,000, which is no longer below
    // the limit, so such a drawing is cut.
    mIsDrawnWhole = walker.filters * mFrame.width * mFrame.height < MUCH_TO_BLUR;
}

Picture Drawing::render(double scale) const
{
    if (mIsDrawnWhole) {
        std::vector<pugi::xml_node> elements;
        for (auto child : mRoot.children())
            if (!isDefinition(child))
                elements.push_back(child);
        return draw(content(elements, {}), mFrame, scale);
    }
    std::vector<Piece> pieces;
    std::vector<pugi::xml_node> ancestors;
    // The list of ancestors starts empty because the root's own attributes reach every piece
    // through mRootAttributes.
    cut(mRoot, ancestors, pieces);
    Picture picture = canvasFor(mFrame, scale);
    for (const auto& piece : pieces) {
        if (!piece.hasEffects) {
            // Plain pieces go straight onto the full picture, over the pieces before them, so the
            // loop must keep the order of the list.
            paint(piece.content, mFrame, scale, picture);
            continue;
        }
        const Box box = measure(piece.content, mFrame);
        // Nothing of the piece shows within the frame, so there is no canvas to make.
        if (box.width <= 0 || box.height <= 0)
            continue;
        Picture part = draw(piece.content, box, scale);
        // The box is in design units, so its distance from the frame's corner is scaled to pixels.
        Canvas(picture).lay(part, (box.x - mFrame.x) * scale, (box.y - mFrame.y) * scale);
    }
    return picture;
}

std::vector<std::string> Drawing::parts() const
{
    std::vector<std::string> ids;
    for (auto group : mRoot.children("g"))
        ids.emplace_back(group.attribute("id").value());
    return ids;
}

Picture Drawing::renderPart(const std::string& id, double scale, Box& box) const
{
    pugi::xml_document copy; // a part that rests hidden has its picture all the same
    // The copy leaves mDocument untouched when "display" is removed, and must outlive `group`,
    // which points into it. An unknown id makes at() throw.
    auto group = copy.append_copy(mIds.at(id));
    group.remove_attribute("display");
    const auto text = content({group}, {});
    // The search reaches beyond the frame by half its longer side: a frame of 400 by 300 at the
    // origin is searched from -200, -200 over 800 by 700.
    box = measure(text, inflated(mFrame, std::max(mFrame.width, mFrame.height) / 2));
    return draw(text, box, scale);
}

// The elements inside the shells of their ancestors, with all definitions that they use.
std::string Drawing::content(const std::vector<pugi::xml_node>& elements,
                             const std::vector<pugi::xml_node>& ancestors) const
{
    std::vector<pugi::xml_node> used;
    for (auto element : elements)
        collectReferences(element, used);
    std::ostringstream out;
    out << "<defs>";
    for (auto definition : used)
        definition.print(out, "", pugi::format_raw);
    out << "</defs>";
    // The shells pass on what the elements inherit, such as a transform, though each piece is a
    // document of its own.
    for (auto ancestor : ancestors)
        out << "<g" << attributes(ancestor, {"id"}) << '>';
    for (auto element : elements)
        element.print(out, "", pugi::format_raw);
    for (size_t i = 0; i < ancestors.size(); ++i)
        out << "</g>";
    return out.str();
}

void Drawing::collectReferences(pugi::xml_node element, std::vector<pugi::xml_node>& found) const
{
    for (const auto& attribute : element.attributes()) {
        const auto id = reference(attribute);
        if (id.empty())
            continue;
        const auto target = mIds.find(id);
        if (target == mIds.end())
            throw std::runtime_error(mName + ": nothing has the id " + id);
        // A target is listed before its own references are followed, so definitions that refer to
        // each other end the recursion, and one used twice is listed once.
        if (std::ranges::find(found, target->second) == found.end()) {
            found.push_back(target->second);
            collectReferences(target->second, found);
        }
    }
    for (auto child : element.children())
        collectReferences(child, found);
}

// Whether an element, or anything in it or used by it, is drawn on a canvas of its own before it is laid on the
// picture.
bool Drawing::needsCanvas(pugi::xml_node element) const
{
    // The attribute's presence is enough, whatever its value: opacity="1" counts too.
    if (hasAny(element, {"filter", "mask", "opacity"}))
        return true;
    // Other references, such as a gradient used as a fill, do not make an element need a canvas.
    if (name(element) == "use")
        for (const auto& attribute : element.attributes())
            if (const auto used = mIds.find(reference(attribute)); used != mIds.end() && needsCanvas(used->second))
                return true;
    return std::ranges::any_of(element.children(), [&](auto child) { return needsCanvas(child); });
}

void Drawing::cut(pugi::xml_node parent, std::vector<pugi::xml_node>& ancestors, std::vector<Piece>& pieces) const
{
    std::vector<pugi::xml_node> plain; // neighbours without effects are drawn in one go
    // Must run before each element with effects and once at the end; otherwise plain neighbours
    // would be drawn after something that belongs on top of them.
    const auto finishPlain = [&] {
        if (!plain.empty())
            pieces.push_back({content(plain, ancestors), false});
        plain.clear();
    };
    for (auto child : parent.children()) {
        if (isDefinition(child))
            continue;
        if (!needsCanvas(child)) {
            plain.push_back(child);
            continue;
        }
        finishPlain();
        // Only a group without such attributes can be opened. A filter or opacity applies to the
        // group's children taken together, and content() collects definitions for the elements,
        // not for the shells around them.
        if (name(child) == "g" && !hasAny(child, {"filter", "mask", "opacity", "clip-path", "style"})) {
            ancestors.push_back(child);
            cut(child, ancestors, pieces);
            ancestors.pop_back();
        } else
            pieces.push_back({content({child}, ancestors), true});
    }
    finishPlain();
}

void Drawing::paint(const std::string& content, const Box& box, double scale, Picture& picture) const
{
    std::ostringstream svg;
    svg << "<svg" << mRootAttributes << " viewBox=\"" << box.x << ' ' << box.y << ' ' << box.width << ' ' << box.height
        << "\" width=\"" << box.width << "\" height=\"" << box.height << "\">" << content << "</svg>";
    // The stream reads this string without copying it, so it has to stay alive until the handle
    // has been loaded.
    const std::string text = svg.str();
    GError* fault = nullptr;
    const std::unique_ptr<GInputStream, Release> stream(
        g_memory_input_stream_new_from_data(text.data(), static_cast<gssize>(text.size()), nullptr));
    const std::unique_ptr<RsvgHandle, Release> handle(
        rsvg_handle_new_from_stream_sync(stream.get(), nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &fault));
    if (handle) {
        Canvas canvas(picture);
        // The viewport has the proportions of the viewBox written above, so the box fills it
        // without margins.
        const RsvgRectangle viewport{0, 0, box.width * scale, box.height * scale};
        rsvg_handle_render_document(handle.get(), canvas, &viewport, &fault);
    }
    // Reports failures of both loading and rendering. The temporary owner frees the error only
    // after its message has been copied into the exception.
    if (fault)
        throw std::runtime_error(mName + ": " + std::unique_ptr<GError, Release>(fault)->message);
}

Picture Drawing::draw(const std::string& content, const Box& box, double scale) const
{
    Picture picture = canvasFor(box, scale);
    paint(content, box, scale, picture);
    picture.limitColourToAlpha();
    return picture;
}

// Where the content shows, found on a rough picture and widened by two of its pixels.
Box Drawing::measure(const std::string& content, const Box& within) const
{
    // Never enlarges. For 800 by 600 units the scale is 0.2, so a rough pixel covers 5 units: ink
    // from pixel 10, 20 wide, becomes 50 to 150 from the left edge, and 40 to 160 with the margin.
    const double scale = std::min(1.0, ROUGH / std::max(within.width, within.height));
    const PixelBox inked = draw(content, within, scale).inked();
    if (inked.width == 0)
        return {};
    const Box box{within.x + inked.x / scale, within.y + inked.y / scale, inked.width / scale, inked.height / scale};
    // Widening may step over the edge of the searched area, so the result is clipped to it.
    return common(whole(inflated(box, 2 / scale)), whole(within));
}
