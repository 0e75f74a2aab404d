// Picture files: PNG and JPEG, told apart by their first bytes, never by a name.
#pragma once

#include "runtime/media/Bitmap.h"
#include "runtime/value/Bytes.h"
#include "runtime/value/Handler.h"

namespace rt {

struct PictureSize
{
    int width = 0, height = 0; // 0 x 0: unreadable
    bool hasAlpha = false;
};
PictureSize pictureSize(ByteView bytes); // from the header, without decoding

constexpr int largestPicture = 8192;
Ref<Bitmap> decodeNow(ByteView bytes, int maxSide = largestPicture); // none for what is unreadable or larger

// Decodes in a worker, from a copy of the bytes; results arrive in the order of the calls. The key cancels one.
std::uint32_t decode(ByteView bytes, const Handler<void(const Ref<Bitmap>&)>& done, int maxSide = largestPicture);
void cancelDecode(std::uint32_t key);
void awaitDecodes(double ms); // hands over what is ready within that time; waits twice a second at most

enum class Packing
{
    tight,
    quick // for pictures that are looked at once
};
Bytes encodePng(const Bitmap& bitmap, Packing packing = Packing::tight);
Bytes encodeJpeg(const Bitmap& bitmap, int quality = 80);

} // namespace rt
