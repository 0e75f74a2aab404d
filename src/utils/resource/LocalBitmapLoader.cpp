/*
 * Turns encoded picture bytes, read by path or given in a buffer, into a bitmap for a handler.
 * Each request makes a Decoding that holds a reference to itself from start to respond, so the
 * caller need not keep anything.
 */
#include "utils/resource/LocalBitmapLoader.h"

#include "runtime/media/Picture.h"
#include "utils/resource/Resources.h"

namespace game {

namespace {

class Decoding : public rt::Counted
{
public:
    Decoding(const std::string& path, const rt::Ref<rt::ByteBuffer>& bytes, const LocalBitmapLoader::Handler& handler,
             const rt::Arguments& args)
        : path_(path),
          bytes_(bytes),
          handler_(handler),
          args_(args)
    {}

    void start()
    {
        // A path that yielded no bytes is answered at once, without a bitmap.
        if (!bytes_) return respond({});
        self_ = rt::Ref(this);
        // The view points into the buffer, which bytes_ holds until the answer comes.
        rt::decode(bytes_->view(), rt::handler(this, &Decoding::respond));
    }

private:
    void respond(const rt::Ref<rt::Bitmap>& bitmap)
    {
        const auto self = std::move(self_); // the end of this object comes after the handler
        // Happens after a failed decode too.
        if (bytes_) bytes_->clear();
        handler_(path_, bitmap, args_);
    }

    std::string path_;
    rt::Ref<rt::ByteBuffer> bytes_;
    LocalBitmapLoader::Handler handler_;
    rt::Arguments args_;
    rt::Ref<Decoding> self_;
};

} // namespace

void LocalBitmapLoader::loadByPath(const std::string& path, const Handler& handler, const rt::Arguments& args)
{
    if (path.empty() || !handler) return;
    const auto bytes = Resources::readData("BitmapLoader", path, DataType::binary).as<rt::ByteBuffer>();
    rt::make<Decoding>(path, bytes, handler, args)->start();
}

void LocalBitmapLoader::loadByByteArray(const rt::Ref<rt::ByteBuffer>& byteArray, const Handler& handler,
                                        const rt::Arguments& args)
{
    // A null buffer is dropped without calling the handler, unlike a path without bytes.
    if (byteArray && handler) rt::make<Decoding>("", byteArray, handler, args)->start();
}

} // namespace game
