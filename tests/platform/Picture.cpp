/*
 * Checks that Picture comes through PNG unchanged, refuses damaged files with a reason, and crops
 * and resizes as expected. Pattern makes sample pixels whose encoded bytes are read back whole in
 * one test, and cut short or altered in another. Each test builds its own pictures, so their order
 * doesn't matter.
 */
#include "platform/Picture.h"
#include <gtest/gtest.h>

// Colours change with x and y, so swapped axes or channels show. Without isOpaque the alpha runs
// 0, .5, 1 from column to column.
static Picture Pattern(int width, int height, bool isOpaque) {
    Picture p(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) p.Set(x, y, {float(x) / float(width), float(y) / float(height), .5f, isOpaque ? 1 : float(x % 3) / 2});
    return p;
}

TEST(Picture, ComesBackFromPngAsItWas) {
    for (const Picture& p : {Pattern(37, 21, true), Pattern(37, 21, false), Pattern(1, 1, true)}) {
        const std::optional<Picture> back = Picture::FromPng(p.ToPng());
        ASSERT_TRUE(back);
        EXPECT_EQ(back->width, p.width);
        EXPECT_EQ(back->height, p.height);
        EXPECT_EQ(back->bytes, p.bytes);
    }
}

TEST(Picture, ReadsOtherKindsOfPng) {
    // Four pixels from a palette: red, green, blue, transparent.
    const std::uint8_t file[] = {
        0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a, 0x00, 0x00, 0x00, 0x0d, 0x49, 0x48, 0x44, 0x52, 0x00, 0x00, 0x00, 0x04, 0x00, 0x00,
        0x00, 0x01, 0x02, 0x03, 0x00, 0x00, 0x00, 0x84, 0x52, 0xe7, 0x5e, 0x00, 0x00, 0x00, 0x0c, 0x50, 0x4c, 0x54, 0x45, 0xff, 0x00, 0x00,
        0x00, 0xff, 0x00, 0x00, 0x00, 0xff, 0x09, 0x09, 0x09, 0x5c, 0x71, 0x7e, 0x86, 0x00, 0x00, 0x00, 0x04, 0x74, 0x52, 0x4e, 0x53, 0xff,
        0xff, 0xff, 0x00, 0x40, 0x2a, 0xa9, 0xf4, 0x00, 0x00, 0x00, 0x0a, 0x49, 0x44, 0x41, 0x54, 0x78, 0xda, 0x63, 0x90, 0x06, 0x00, 0x00,
        0x1d, 0x00, 0x1c, 0x23, 0x7c, 0x8f, 0xac, 0x00, 0x00, 0x00, 0x00, 0x49, 0x45, 0x4e, 0x44, 0xae, 0x42, 0x60, 0x82};
    const std::optional<Picture> p = Picture::FromPng(file);
    ASSERT_TRUE(p);
    EXPECT_EQ(p->At(0, 0), (Color{1, 0, 0}));
    EXPECT_EQ(p->At(1, 0), (Color{0, 1, 0}));
    EXPECT_EQ(p->At(2, 0), (Color{0, 0, 1}));
    EXPECT_EQ(p->At(3, 0).a, 0);
}

TEST(Picture, RefusesBrokenFilesWithAReason) {
    const std::vector<std::uint8_t> whole = Pattern(20, 20, false).ToPng();
    const auto refuses = [](std::span<const std::uint8_t> file) {
        std::string problem;
        return !Picture::FromPng(file, &problem) && !problem.empty();
    };
    // Without its last chunk, which holds nothing, the picture is still whole.
    for (std::size_t size = 0; size < whole.size() - 12; ++size) EXPECT_TRUE(refuses(std::span(whole).first(size))) << size << " bytes";

    std::vector<std::uint8_t> huge = whole;
    // The width fills bytes 16 to 19, highest first, and the height the next four. Setting byte 17
    // turns 20 into 0x0f0014, or 983060.
    for (std::size_t i : {17, 21}) huge[i] = 0x0f;              // almost a million pixels both ways
    EXPECT_TRUE(refuses(huge));

    for (std::size_t i = 0; i < whole.size(); ++i) {            // refused or read, but never a crash
        std::vector<std::uint8_t> changed = whole;
        // One bit is flipped in each byte, chosen by position: in byte 10 it is bit 2.
        changed[i] ^= std::uint8_t(1 << i % 8);
        const std::optional<Picture> p = Picture::FromPng(changed);
        if (p) EXPECT_EQ(p->bytes.size(), std::size_t(p->width) * std::size_t(p->height) * 4);
    }

    std::string problem;
    EXPECT_FALSE(Picture::Read("no/such/file.png", &problem));
    EXPECT_EQ(problem, "the file cannot be opened");
    EXPECT_FALSE(Picture::Read("/", &problem));
}

TEST(Picture, PartsAndSizes) {
    Picture p(4, 2, {1, 0, 0});
    p.Set(3, 1, {0, 0, 1});
    p.Set(9, 9, {0, 0, 1});
    const Picture part = p.Part(2, 1, 3, 2);                    // reaches over the edge
    // The part starts at (2, 1), so its column 2 is x = 4 and its row 1 is y = 2. Both lie outside
    // and must be transparent.
    EXPECT_EQ(part.At(0, 0), (Color{1, 0, 0}));
    EXPECT_EQ(part.At(1, 0), (Color{0, 0, 1}));
    EXPECT_EQ(part.At(2, 0).a, 0);
    EXPECT_EQ(part.At(0, 1).a, 0);

    const Picture half = p.Resized(2, 1);
    EXPECT_EQ(half.At(0, 0), (Color{1, 0, 0}));
    // One of the four pixels merged here is blue, hence a quarter. The tolerance leaves room for
    // rounding to bytes.
    EXPECT_NEAR(half.At(1, 0).b, .25f, .01f);
    EXPECT_EQ(p.Resized(8, 4).At(7, 3), (Color{0, 0, 1}));
    EXPECT_EQ(Picture(4, 4).Resized(2, 2).At(0, 0).a, 0);
}
