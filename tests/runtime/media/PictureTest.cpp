// Pictures by their first bytes, and headers that lie.
#include "runtime/media/Picture.h"

using namespace rt;

TEST(Picture, KindsByContentAndRefusals)
{
    const auto bitmap = make<Bitmap>(24, 16, 0xFF336699);
    for (int x = 0; x < 8; ++x)
        bitmap->setPixel(x, 0, 0x80FF0000);

    const auto png = encodePng(*bitmap), jpeg = encodeJpeg(*bitmap);
    const auto fromPng = decodeNow(png), fromJpeg = decodeNow(jpeg);
    EXPECT_TRUE(std::ranges::equal(fromPng->pixels(), bitmap->pixels()));
    const auto middle = fromJpeg->pixel(20, 12);
    EXPECT_NEAR(int(middle >> 16 & 0xFF), 0x33, 4);
    EXPECT_NEAR(int(middle & 0xFF), 0x99, 4);
    EXPECT_EQ(pictureSize(png).width, 24);
    EXPECT_TRUE(pictureSize(png).hasAlpha);
    EXPECT_EQ(pictureSize(jpeg).height, 16);

    EXPECT_FALSE(decodeNow(png, 20));
    EXPECT_FALSE(decodeNow(bytesOf("no picture at all")));
    for (std::size_t length = 0; length < png.size() / 2; length += 7)
        EXPECT_FALSE(decodeNow(ByteView(png).first(length)));

    auto huge = png; // 100,000 x 100,000, with a checksum that fits
    const Bytes header{0, 1, 0x86, 0xA0, 0, 1, 0x86, 0xA0};
    std::ranges::copy(header, huge.begin() + 16);
    EXPECT_FALSE(decodeNow(huge));
}

TEST(Bitmap, DrawsScaledAndClipped)
{
    const auto target = make<Bitmap>(6, 6, 0xFFFFFFFF), dot = make<Bitmap>(1, 1, 0x80000000);
    target->draw(*dot, 4, 4, 1, 1, false, Rect{0, 0, 3, 6});
    EXPECT_EQ(target->pixel(1, 1), 0xFF7F7F7Fu);
    EXPECT_EQ(target->pixel(2, 4), 0xFF7F7F7Fu);
    EXPECT_EQ(target->pixel(3, 2), 0xFFFFFFFFu);
    EXPECT_EQ(target->pixel(0, 1), 0xFFFFFFFFu);
    const auto empty = make<Bitmap>(2, 2);
    empty->draw(*dot, 2, 2, 0, 0);
    EXPECT_EQ(empty->pixel(1, 1), 0x80000000u);
}
