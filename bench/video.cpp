// A loading film: how long its first picture takes, and what each further one costs the main thread.
#include "bench/Measure.h"

#include "runtime/display/Texture.h"
#include "runtime/media/FilmReader.h"

#include <filesystem>

using namespace rt;
using namespace std::chrono_literals;

namespace {

std::string film() { return std::filesystem::canonical("/proc/self/exe").parent_path() / "data/app/h_jiazai.mp4"; }

void firstFrame() { benchmark::DoNotOptimize(FilmReader(film()).frameAt(0).pixels.at(0)); }

// The worker has decoded it; what is left is to put it on the GPU.
void nextFrame()
{
    if (!Stage::instance().isOpen()) Stage::instance().open({.hidden = true});
    static const auto frame = FilmReader(film()).frameAt(0);
    static const auto& bitmap = *new Ref(make<Bitmap>(frame.width, frame.height));
    static const auto& texture = *new Ref(GpuTexture::fromBitmap(bitmap, "video"));
    std::ranges::copy(frame.pixels, bitmap->pixels().begin());
    texture->upload(*bitmap);
}

const Measure first("film: first frame", "100 ms", 1.0, &firstFrame, [] { spend(100ms); });
const Measure next("film: a frame on the main thread", "5 ms", 1.0, &nextFrame, [] { spend(5ms); });

} // namespace
