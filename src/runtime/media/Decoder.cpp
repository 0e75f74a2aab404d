// Decoding in the background: the part of Picture.h that needs the loop.
#include "runtime/app/App.h"
#include "runtime/app/Worker.h"
#include "runtime/media/Picture.h"

namespace rt {

namespace {

struct Decoder : Counted
{
    static Decoder& instance() { return singleton<Decoder>(); }

    void finished(std::uint32_t key, const Ref<Bitmap>& bitmap)
    {
        const auto entry = waiting.extract(key);
        if (entry) guarded("Picture", [&] { entry.mapped()(bitmap); });
    }

    Worker worker;
    std::unordered_map<std::uint32_t, Handler<void(const Ref<Bitmap>&)>> waiting;
    std::uint32_t lastKey = 0;
};

} // namespace

std::uint32_t decode(ByteView bytes, const Handler<void(const Ref<Bitmap>&)>& done, int maxSide)
{
    auto& decoder = Decoder::instance();
    const auto key = ++decoder.lastKey;
    decoder.waiting.emplace(key, done);
    decoder.worker.add([key, maxSide, copy = Bytes(bytes.begin(), bytes.end())] {
        // Nobody else knows the bitmap yet, so the worker may count it. Its one reference then changes hands.
        const auto bitmap = std::make_shared<Ref<Bitmap>>(decodeNow(copy, maxSide));
        App::instance().post([key, bitmap] { Decoder::instance().finished(key, *bitmap); });
    });
    return key;
}

void cancelDecode(std::uint32_t key) { Decoder::instance().waiting.erase(key); }

} // namespace rt
