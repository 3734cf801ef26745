#include "platform/Picture.h"

#include <gtest/gtest.h>

TEST(Picture, ReadsWhatItWrites)
{
    // Bytes in the order red, green, blue, alpha: opaque, half red with its colour multiplied, nothing.
    const Pixels pixels{3, 1, {0xFF102030, 0x80000080, 0}};
    const std::string png = writePng(pixels);
    const auto read = readPicture(png);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->width, 3);
    EXPECT_EQ(read->colors, pixels.colors);

    const auto jpeg = readPicture(writeJpeg({8, 8, std::vector<std::uint32_t>(64, 0xFF4080C0)}));
    ASSERT_TRUE(jpeg);
    EXPECT_NEAR(jpeg->colors[0] & 0xFF, 0xC0, 4);

    std::string huge = writeJpeg({8, 8, std::vector<std::uint32_t>(64, 0xFF4080C0)});
    const std::size_t frame = huge.find("\xFF\xC0");
    ASSERT_NE(frame, huge.npos);
    huge.replace(frame + 5, 4, "\xFF\xDC\xFF\xDC"); // 65,500 pixels each way
    EXPECT_FALSE(readPicture(huge));

    const std::string cut = writeJpeg({8, 8, std::vector<std::uint32_t>(64, 0xFF4080C0)});
    EXPECT_FALSE(readPicture(std::string_view(cut).substr(0, cut.size() - 20)));
    EXPECT_FALSE(readPicture(""));
    EXPECT_FALSE(readPicture("P6 1 1 255 abc")); // a picture, but none of ours
    EXPECT_FALSE(readPicture(std::string_view(png).substr(0, 40)));
}
