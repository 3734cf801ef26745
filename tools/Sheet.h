// Frames of something that moves, saved as pictures to be looked at.
#pragma once

#include "platform/Picture.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <span>

// Frames side by side, at half their size.
class Sheet {
public:
    // So many to a file that each can still be seen.
    explicit Sheet(int columns = 6, std::size_t most = 12) : mColumns(columns), mMost(most) {}

    // Halved at once, so the full frames needn't be kept.
    void add(const Pixels& frame) { mFrames.push_back(half(frame)); }

    // "all.png" becomes "all_1.png" and so on.
    void save(const std::string& path) const
    {
        const std::string name = path.ends_with(".png") ? path.substr(0, path.size() - 4) : path;
        // With 12 to a page, 13 frames give _1 with twelve and _2 with one. Without frames no
        // picture is written.
        for (std::size_t first = 0; first < mFrames.size(); first += mMost)
            savePage(name + "_" + std::to_string(first / mMost + 1) + ".png",
                     std::span(mFrames).subspan(first, std::min(mMost, mFrames.size() - first)));
        std::printf("%s: %zu frames\n", path.c_str(), mFrames.size());
    }

private:
    // Needs at least one frame, and all of them as large as the first, whose size sets the grid.
    void savePage(const std::string& path, std::span<const Pixels> frames) const
    {
        const int width = frames[0].width, height = frames[0].height;
        // Rounds up: 7 frames in 6 columns give (7 + 5) / 6 = 2 rows.
        const int rows = (static_cast<int>(frames.size()) + mColumns - 1) / mColumns;
        Pixels all{width * mColumns, height * rows, {}};
        all.colors.resize(static_cast<std::size_t>(all.width * all.height), 0xFF000000);
        // Frame 7 of 6 columns goes to row 1, column 1. Two pixels less than the width are copied,
        // so the fill shows as a gap between frames.
        for (int i = 0; i < static_cast<int>(frames.size()); ++i)
            for (int y = 0; y < height; ++y)
                std::copy_n(frames[static_cast<std::size_t>(i)].colors.begin() + y * width, width - 2,
                            all.colors.begin() + (i / mColumns * height + y) * all.width + i % mColumns * width);
        std::ofstream(path, std::ios::binary) << writePng(all);
    }

    // Each pixel is the mean of a square of two by two; an odd last row or column is dropped.
    static Pixels half(const Pixels& frame)
    {
        Pixels small{frame.width / 2, frame.height / 2, {}};
        for (int y = 0; y < small.height; ++y)
            for (int x = 0; x < small.width; ++x) {
                std::uint32_t mean = 0;
                // The four bytes are averaged apart, or a sum would carry into its neighbour. Four
                // times 255 is 1020, and a quarter of it fits a byte again.
                for (int shift = 0; shift < 32; shift += 8) {
                    std::uint32_t sum = 0;
                    for (int i = 0; i < 4; ++i)
                        sum += frame.colors[static_cast<std::size_t>((2 * y + i / 2) * frame.width + 2 * x + i % 2)]
                                >> shift
                            & 0xFF;
                    mean |= sum / 4 << shift;
                }
                small.colors.push_back(mean);
            }
        return small;
    }

    const int mColumns;
    // Must be above zero, since save divides by it and steps by it.
    const std::size_t mMost;
    std::vector<Pixels> mFrames;
};
