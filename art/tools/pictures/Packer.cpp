/*
 * Packs boxes on one page by trying a series of page widths and keeping the layout with the
 * smallest area. For each width a fresh page takes the boxes from tall to low, and a width on
 * which one of them finds no place is dropped. The page tracks its free space as overlapping
 * boxes, which it splits whenever something is placed.
 */
#include "Packer.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>
#include <vector>

namespace {

constexpr int WIDTH_STEP = 64;

bool contains(const PixelBox& outer, const PixelBox& inner)
{
    return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.width <= outer.x + outer.width
        && inner.y + inner.height <= outer.y + outer.height;
}

// Boxes that merely share an edge do not overlap.
bool overlap(const PixelBox& a, const PixelBox& b)
{
    return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;
}

// A page of fixed width that fills from the top. It keeps all largest free boxes, which may overlap one another.
class Page {
public:
    Page(int width, int height) : mFree{{0, 0, width, height}} {}

    bool place(PixelBox& box)
    {
        const auto fits = [&](const PixelBox& free) { return box.width <= free.width && box.height <= free.height; };
        const PixelBox* best = nullptr;
        // Prefers the place where the box would end highest on the page, then the one furthest
        // left.
        for (const auto& free : mFree)
            if (fits(free)
                && (!best || std::pair(free.y + box.height, free.x) < std::pair(best->y + box.height, best->x)))
                best = &free;
        if (!best)
            return false;
        box.x = best->x;
        box.y = best->y;
        // `best` points into mFree, which take() changes, so it must not be used after this call.
        take(box);
        return true;
    }

private:
    void take(const PixelBox& box)
    {
        std::vector<PixelBox> rests;
        std::erase_if(mFree, [&](const PixelBox& free) {
            if (!overlap(free, box))
                return false;
            const int right = free.x + free.width, bottom = free.y + free.height;
            // What is left on the left, right, top and bottom, each at full length. A box of 30 by
            // 20 in the corner of a free 100 by 100 leaves 70 by 100 beside it and 100 by 80
            // below, which share a corner.
            const PixelBox around[] = {{free.x, free.y, box.x - free.x, free.height},
                                       {box.x + box.width, free.y, right - box.x - box.width, free.height},
                                       {free.x, free.y, free.width, box.y - free.y},
                                       {free.x, box.y + box.height, free.width, bottom - box.y - box.height}};
            std::ranges::copy_if(around, std::back_inserter(rests),
                                 [](const PixelBox& b) { return b.width > 0 && b.height > 0; });
            return true;
        });
        for (size_t i = 0; i < rests.size(); ++i) {
            const auto covers = [&](const PixelBox& other) { return contains(other, rests[i]); };
            const auto later = rests.begin() + static_cast<std::ptrdiff_t>(i) + 1;
            // Only the rests still to come are compared, as earlier ones that were kept are in
            // mFree by now. Of two equal rests, one therefore survives.
            if (std::ranges::none_of(mFree, covers) && std::none_of(later, rests.end(), covers))
                mFree.push_back(rests[i]);
        }
    }

    std::vector<PixelBox> mFree;
};

} // namespace

PixelBox pack(std::span<PixelBox> boxes, int limit)
{
    std::vector<size_t> order(boxes.size());
    std::iota(order.begin(), order.end(), 0U);
    // Sorts indices rather than boxes, so that the results stay in the caller's order.
    std::ranges::stable_sort(order, std::greater(),
                             [&](size_t i) { return std::pair(boxes[i].height, boxes[i].width); });
    std::vector<PixelBox> best;
    PixelBox size;
    // Needs at least one box.
    const int widest = std::ranges::max(boxes, {}, &PixelBox::width).width;
    // With a widest box of 100 and a limit of 256 this tries 100, 128, 192 and 256.
    for (int width = std::min(widest, limit); width <= limit; width = (width / WIDTH_STEP + 1) * WIDTH_STEP) {
        std::vector<PixelBox> placed(boxes.begin(), boxes.end());
        Page page(width, limit);
        if (!std::ranges::all_of(order, [&](size_t i) { return page.place(placed[i]); }))
            continue;
        int height = 0;
        for (const auto& box : placed)
            height = std::max(height, box.y + box.height);
        // Of equal areas the narrower page stays, as it was tried first.
        if (best.empty() || int64_t(width) * height < int64_t(size.width) * size.height) {
            size = {0, 0, width, height};
            best = std::move(placed);
        }
    }
    if (best.empty())
        throw std::runtime_error("the pictures do not fit on a page of " + std::to_string(limit) + " pixels");
    std::ranges::copy(best, boxes.begin());
    return size;
}
