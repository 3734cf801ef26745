// The glyphs that the game's fonts borrow from the device's: drawn on a thread of their own, and kept.
#pragma once

#include "platform/Worker.h"
#include "scene/BitmapFont.h"
#include "scene/DeviceFont.h"

#include <atomic>
#include <map>

class BorrowedGlyphs {
public:
    explicit BorrowedGlyphs(Renderer& renderer) : mRenderer(renderer) {}

    // The font that borrows.
    struct Look {
        DeviceFont::Style style;
        double baseline = 0; // from the line's top, in pixels
        double scale = 1;    // pixels of a design unit
        auto operator<=>(const Look&) const = default;
    };
    struct Answer {
        bool isDrawn = false;                     // else it comes with a later collect()
        const BitmapFont::Glyph* glyph = nullptr; // none: the device doesn't know it either
    };
    // A letter, or as many as must be drawn together. The glyph is there until collect() brings others.
    Answer find(const Look& look, std::u32string_view letters);

    // Takes over what has been drawn; false when there is nothing new.
    bool collect();

private:
    using Key = std::pair<Look, std::u32string>;
    struct Entry {
        bool isDrawn = false;
        std::optional<BitmapFont::Glyph> glyph;
    };
    struct Result {
        Key key;
        std::optional<DeviceFont::Drawn> drawn;
    };
    void putOnPage(std::vector<Result>& results);

    Renderer& mRenderer;
    std::map<Key, Entry> mEntries, mOlder; // two generations
    std::size_t mPixels = 0;               // of the younger

    std::mutex mMutex;
    std::vector<Result> mResults;
    std::atomic<bool> mHasResults = false;
    Worker mWorker; // ends before the results do
};
