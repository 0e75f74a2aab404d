#include "runtime/media/Picture.h"

#include "runtime/value/Error.h"

#include <png.h>
#include <turbojpeg.h>

namespace rt {

namespace {

constexpr std::array<std::uint8_t, 8> pngMark{0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n'};

bool isPng(ByteView bytes) { return bytes.size() > 33 && std::ranges::equal(bytes.first(8), pngMark); }
bool isJpeg(ByteView bytes) { return bytes.size() > 3 && bytes[0] == 0xFF && bytes[1] == 0xD8 && bytes[2] == 0xFF; }

// libpng's and TurboJPEG's handles, freed on every way out.
struct Png : png_image
{
    Png() : png_image{} { version = PNG_IMAGE_VERSION; }
    ~Png() { png_image_free(this); }
};
using Jpeg = std::unique_ptr<void, int (*)(void*)>;

} // namespace

PictureSize pictureSize(ByteView bytes)
{
    if (isPng(bytes)) {
        Png png;
        if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return {};
        return {int(png.width), int(png.height), (png.format & PNG_FORMAT_FLAG_ALPHA) != 0};
    }
    if (!isJpeg(bytes)) return {};
    const Jpeg jpeg(tjInitDecompress(), tjDestroy);
    int width = 0, height = 0, sampling = 0, colors = 0;
    if (tjDecompressHeader3(jpeg.get(), bytes.data(), bytes.size(), &width, &height, &sampling, &colors)) return {};
    return {width, height, false};
}

Ref<Bitmap> decodeNow(ByteView bytes, int maxSide)
{
    const auto size = pictureSize(bytes);
    if (size.width <= 0 || size.height <= 0 || size.width > maxSide || size.height > maxSide) return {};
    auto bitmap = make<Bitmap>(size.width, size.height, Bitmap::Unfilled{});
    if (isPng(bytes)) {
        Png png;
        if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return {};
        png.format = PNG_FORMAT_RGBA;
        if (!png_image_finish_read(&png, nullptr, bitmap->pixels().data(), 0, nullptr)) return {};
        return bitmap;
    }
    const Jpeg jpeg(tjInitDecompress(), tjDestroy);
    const auto fails = [&] {
        return tjDecompress2(jpeg.get(), bytes.data(), bytes.size(), bitmap->pixels().data(), size.width, 0,
                             size.height, TJPF_RGBA, 0) != 0;
    };
    if (!fails()) return bitmap;
    bitmap->clear(); // a damaged file may leave rows out
    return fails() && tjGetErrorCode(jpeg.get()) == TJERR_FATAL ? Ref<Bitmap>() : bitmap;
}

Bytes encodePng(const Bitmap& bitmap, Packing packing)
{
    Png png;
    png.width = png_uint_32(bitmap.width());
    png.height = png_uint_32(bitmap.height());
    png.format = PNG_FORMAT_RGBA;
    if (packing == Packing::quick) png.flags = PNG_IMAGE_FLAG_FAST;
    png_alloc_size_t length = PNG_IMAGE_PNG_SIZE_MAX(png);
    Bytes bytes(length);
    if (!png_image_write_to_memory(&png, bytes.data(), &length, 0, bitmap.pixels().data(), 0, nullptr))
        throw Error("a picture could not be written as PNG");
    bytes.resize(length);
    return bytes;
}

Bytes encodeJpeg(const Bitmap& bitmap, int quality)
{
    const Jpeg jpeg(tjInitCompress(), tjDestroy);
    unsigned char* data = nullptr;
    unsigned long length = 0;
    const int failed = tjCompress2(jpeg.get(), bitmap.pixels().data(), bitmap.width(), 0, bitmap.height(), TJPF_RGBA,
                                   &data, &length, TJSAMP_420, quality, 0);
    const std::unique_ptr<unsigned char, void (*)(unsigned char*)> owned(data, tjFree);
    if (failed) throw Error("a picture could not be written as JPEG");
    return Bytes(data, data + length);
}

} // namespace rt
