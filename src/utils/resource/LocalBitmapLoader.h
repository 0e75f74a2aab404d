// Pictures from encoded bytes, decoded while the game goes on.
#pragma once

#include "runtime/media/Bitmap.h"
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/ClassInfo.h"

namespace game {

class LocalBitmapLoader
{
public:
    // Called once; without a bitmap when there is none. The path is "" for bytes; the arguments are those given.
    using Handler =
        rt::Handler<void(const std::string& path, const rt::Ref<rt::Bitmap>& bitmap, const rt::Arguments& args)>;

    static void loadByPath(const std::string& path, const Handler& handler, const rt::Arguments& args = {});
    // Empties the buffer before the handler is called.
    static void loadByByteArray(const rt::Ref<rt::ByteBuffer>& byteArray, const Handler& handler,
                                const rt::Arguments& args = {});
};

} // namespace game
