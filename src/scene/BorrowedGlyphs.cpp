/*
 * Draws letters on a worker thread and hands them out from a map. find() answers at once and
 * queues a letter it has no entry for; the worker draws without the lock and takes it only to
 * leave the result. collect() then puts the results on one texture and marks their entries as
 * drawn. The maps and the pixel count have no lock, so find() and collect() must be called from
 * the same thread.
 */
#include "scene/BorrowedGlyphs.h"

#include "base/Text.h"
#include "scene/Scripts.h"

#include <algorithm>

namespace {

constexpr std::size_t MOST_PIXELS = 2 * 1024 * 1024; // of a generation
constexpr int PAGE_WIDTH = 512;

void paste(const Pixels& part, Pixels& page, int left, int top)
{
    for (int y = 0; y < part.height; ++y)
        std::copy_n(part.colors.begin() + std::ptrdiff_t{y} * part.width, part.width,
                    page.colors.begin() + std::ptrdiff_t{top + y} * page.width + left);
}

} // namespace

BorrowedGlyphs::Answer BorrowedGlyphs::find(const Look& look, std::u32string_view letters)
{
    const Key key{look, std::u32string(letters)};
    // Being asked for lifts an entry into the younger generation, so it outlives the next change.
    // Moving the node leaves the glyph at its address.
    if (auto older = mOlder.extract(key))
        mEntries.insert(std::move(older));
    const auto [found, isNew] = mEntries.try_emplace(key);
    const Entry& entry = found->second;
    if (isNew)
        mWorker.run([this, key] {
            Result result{key, DeviceFont::draw(utf8(key.second), key.first.style)};
            const std::lock_guard lock(mMutex);
            mResults.push_back(std::move(result));
            mHasResults = true;
        });
    return {entry.isDrawn, entry.glyph ? &*entry.glyph : nullptr};
}

bool BorrowedGlyphs::collect()
{
    if (!mHasResults)
        return false;
    std::vector<Result> results;
    {
        // The flag falls under the same lock as the swap, so a result that arrives just after
        // raises it again.
        const std::lock_guard lock(mMutex);
        results.swap(mResults);
        mHasResults = false;
    }
    if (mPixels > MOST_PIXELS) { // what nobody has asked for since the last time goes
        mOlder = std::exchange(mEntries, {});
        mPixels = 0;
    }
    putOnPage(results);
    return true;
}

// What has come together shares a page, in rows from the top.
void BorrowedGlyphs::putOnPage(std::vector<Result>& results)
{
    Pixels page{PAGE_WIDTH, 0, {}};
    for (const Result& each : results)
        if (each.drawn)
            page.width = std::max(page.width, each.drawn->pixels.width);

    std::vector<std::pair<int, int>> places;
    int x = 0, y = 0;
    for (const Result& each : results) {
        const Pixels pixels = each.drawn ? each.drawn->pixels : Pixels();
        // In a page of 512, a letter 20 wide at x 500 would reach 520, so it opens a row below all
        // so far. A result without a picture has width 0 and only keeps places in step with
        // results.
        if (x + pixels.width > page.width)
            x = 0, y = page.height;
        page.height = std::max(page.height, y + pixels.height);
        page.colors.resize(static_cast<std::size_t>(page.width) * static_cast<std::size_t>(page.height));
        paste(pixels, page, x, y);
        places.emplace_back(x, y);
        x += pixels.width;
    }
    const double width = page.width, height = page.height;
    mPixels += page.colors.size();
    const Ref<GpuTexture> picture = page.height > 0 ? mRenderer.createTexture(std::move(page)) : nullptr;
    for (std::size_t i = 0; i < results.size(); ++i) {
        const auto& [key, drawn] = results[i];
        // Makes the entry anew if the generations changed while it was being drawn. One that gets
        // no glyph still counts as drawn, so find() doesn't queue it again while it is kept.
        Entry& entry = mEntries[key];
        entry.isDrawn = true;
        if (!drawn || !picture)
            continue;
        const Look& look = key.first;
        const double wide = drawn->pixels.width, tall = drawn->pixels.height;
        entry.glyph = {.area = {drawn->left / look.scale, (look.baseline + drawn->top) / look.scale, wide / look.scale,
                                tall / look.scale},
                       .uv = {places[i].first / width, places[i].second / height, wide / width, tall / height},
                       .advance = drawn->advance / look.scale,
                       .borrowed = picture,
                       .hasColors = drawn->hasColors,
                       .toTheLeft = Scripts::runsToTheLeft(key.second.front())};
    }
}
