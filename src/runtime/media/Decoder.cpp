// Decoding in the background: the part of Picture.h that needs the loop.
#include "runtime/app/App.h"
#include "runtime/app/Worker.h"
#include "runtime/media/Picture.h"

namespace rt {

namespace {

struct Decoder : Counted
{
    static Decoder& instance() { return singleton<Decoder>(); }

    void handOver()
    {
        std::deque<std::pair<std::uint32_t, Ref<Bitmap>>> decoded;
        {
            const std::lock_guard held(lock);
            decoded.swap(done);
        }
        for (const auto& [key, bitmap] : decoded)
            if (const auto entry = waiting.extract(key)) guarded("Picture", [&] { entry.mapped()(bitmap); });
    }

    std::unordered_map<std::uint32_t, Handler<void(const Ref<Bitmap>&)>> waiting;
    std::uint32_t lastKey = 0;
    std::chrono::steady_clock::time_point lastWait;

    std::mutex lock; // guards what follows
    std::condition_variable arrived;
    std::deque<std::pair<std::uint32_t, Ref<Bitmap>>> done;

    Worker worker; // ends first
};

} // namespace

std::uint32_t decode(ByteView bytes, const Handler<void(const Ref<Bitmap>&)>& done, int maxSide)
{
    auto& decoder = Decoder::instance();
    const auto key = ++decoder.lastKey;
    decoder.waiting.emplace(key, done);
    decoder.worker.add([&decoder, key, maxSide, copy = Bytes(bytes.begin(), bytes.end())] {
        // Nobody else knows the bitmap yet, so the worker may count it. Its one reference then changes hands.
        Ref<Bitmap> bitmap;
        guarded("Picture", [&] { bitmap = decodeNow(copy, maxSide); }); // out of memory it is missing, but not awaited
        {
            const std::lock_guard held(decoder.lock);
            decoder.done.emplace_back(key, std::move(bitmap));
        }
        decoder.arrived.notify_one();
        App::instance().post([] { Decoder::instance().handOver(); });
    });
    return key;
}

void awaitDecodes(double ms)
{
    auto& decoder = Decoder::instance();
    const auto now = std::chrono::steady_clock::now();
    const bool waits = now - decoder.lastWait > std::chrono::milliseconds(500); // a list brings new ones in each frame
    if (waits && !decoder.waiting.empty()) decoder.lastWait = now;
    const auto end = now + std::chrono::duration<double, std::milli>(waits ? ms : 0);
    while (!decoder.waiting.empty()) {
        {
            std::unique_lock held(decoder.lock);
            if (!decoder.arrived.wait_until(held, end, [&] { return !decoder.done.empty(); })) return;
        }
        decoder.handOver();
    }
}

void cancelDecode(std::uint32_t key) { Decoder::instance().waiting.erase(key); }

} // namespace rt
