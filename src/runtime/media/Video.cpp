#include "runtime/media/Video.h"

#include "runtime/app/App.h"
#include "runtime/app/Worker.h"
#include "runtime/display/GpuStage.h"

namespace rt {

const Key Video::ended{"ended"};

namespace {

constexpr int longestStart = 1000; // ms, to the first picture

Worker& decoder()
{
    static auto& one = *new Worker;
    return one;
}

// The worker knows a video only by the number of its question.
std::map<std::uint32_t, Video*>& asking()
{
    static auto& all = *new std::map<std::uint32_t, Video*>;
    return all;
}

} // namespace

void Video::play(const File& file, const Rect& where)
{
    stop();
    where_ = where;
    reader_ = std::make_shared<FilmReader>(file.exists() ? file.path() : "");
    App::instance().addEventListener(App::frame, handler(this, &Video::ask));
    if (image_) return; // with the next frame: whoever repeats a broken film would keep the loop from resting
    auto& stage = GpuStage::instance();
    image_ = make<Image>(stage.freeze(1, "video")); // until the first picture comes, which would else follow on black
    image_->setWidth(stage.width());
    image_->setHeight(stage.height());
    stage.underlayRoot().addChild(image_);
    stage.keepFrame(longestStart); // what is to stand on the film comes with it
    ask();
}

void Video::close()
{
    stop();
    if (image_ && !bitmap_) GpuStage::instance().keepFrame(0);
    if (image_) std::exchange(image_, nullptr)->removeFromParent();
    bitmap_ = nullptr;
}

void Video::stop()
{
    if (!std::exchange(reader_, nullptr)) return;
    App::instance().removeEventListener(App::frame, handler(this, &Video::ask));
    asking().erase(std::exchange(question_, 0));
    begin_.reset();
    if (sound_) std::exchange(sound_, nullptr)->stop();
}

// For the picture of the next frame, which is decoded while this one is drawn.
void Video::ask()
{
    if (question_) return;
    static std::uint32_t questions = 0;
    question_ = ++questions;
    asking()[question_] = this;
    const App& app = App::instance();
    constexpr double rounding = 2; // of two readings of a clock that tells whole milliseconds
    const double ms = begin_ ? double(app.now() - *begin_) + 1000 / app.frameRate() + rounding : 0;
    decoder().add([reader = reader_, question = question_, ms, isFirst = !begin_] {
        auto frame = reader->frameAt(ms);
        auto soundTrack = isFirst && frame.end.empty() ? reader->soundTrack() : Bytes();
        App::instance().post([question, frame = std::move(frame), soundTrack = std::move(soundTrack)] {
            if (const auto asker = asking().extract(question)) Ref<Video>(asker.mapped())->take(frame, soundTrack);
        });
    });
}

void Video::take(const FilmReader::Frame& frame, const Bytes& soundTrack)
{
    question_ = 0;
    if (!bitmap_) GpuStage::instance().keepFrame(0);
    if (!frame.end.empty()) {
        stop();
        return dispatchEvent(ended, frame.end);
    }
    if (!begin_) begin_ = App::instance().now();
    if (!soundTrack.empty()) sound_ = Sound::fromBytes(soundTrack)->play();
    if (!frame.pixels.empty()) show(frame);
}

void Video::show(const FilmReader::Frame& frame)
{
    const bool isFit = bitmap_ && bitmap_->width() == frame.width && bitmap_->height() == frame.height;
    if (!isFit) bitmap_ = make<Bitmap>(frame.width, frame.height, Bitmap::Unfilled{});
    std::ranges::copy(frame.pixels, bitmap_->pixels().begin());
    if (isFit)
        image_->texture()->root()->upload(*bitmap_);
    else
        image_->reImage(GpuTexture::fromBitmap(bitmap_, "video", "bgra", true));
    image_->moveTo(where_.x, where_.y);
    image_->setWidth(where_.width);
    image_->setHeight(where_.height);
}

} // namespace rt
