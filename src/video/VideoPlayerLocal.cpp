#include "video/VideoPlayerLocal.h"

#include "basic/language/Languages.h"
#include "component/UiBaseConfig.h"
#include "runtime/display/Box.h"
#include "runtime/display/Overlay.h"
#include "runtime/display/TextField.h"
#include "utils/FrameRate.h"
#include "utils/Missing.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr rt::Rect wideHint{0.8, 0.08, 0.22, 0.08}, tallHint{0.7, 0.03, 0.22, 0.08}; // shares of the stage

rt::Ref<VideoPlayerLocal>& current()
{
    static auto& one = *new rt::Ref<VideoPlayerLocal>;
    return one;
}

void askForFrames(bool isOn)
{
    FrameRate::instance().setFrameRate(VideoPlayerLocal::NAME, isOn, FrameRate::PLAY_FADE_MOVIE_FRAME_RATE);
}

} // namespace

rt::Ref<VideoPlayerLocal> VideoPlayerLocal::getInstance()
{
    if (!current()) current() = rt::make<VideoPlayerLocal>();
    return current();
}

void VideoPlayerLocal::playVideo(const std::string& videoURL, const Callback& callback, const VideoOptions& options)
{
    const rt::Rect rect = options.videoRect.value_or(rt::Rect{0, 0, double(Ui::stageW()), double(Ui::stageH())});
    videoRect_ = {std::trunc(rect.x), std::trunc(rect.y), std::trunc(rect.width), std::trunc(rect.height)};
    callback_ = callback;
    file_ = getUrlNativePath(videoURL);
    if (!file_) Missing::note("film", videoURL);
    if (callback && !hintBox_ && (options.allowSkip == 1 || options.allowSkip == 2)) addHintBox();

    video_ = rt::make<rt::Video>();
    video_->addEventListener(rt::Video::ended, rt::handler(this, &VideoPlayerLocal::onEnded));
    askForFrames(true);
    video_->play(file_, videoRect_); // first, since it begins with what is seen now
    setRenderShow(false);
}

void VideoPlayerLocal::setRenderShow(bool show) const
{
    if (video_) rt::GpuStage::instance().visible = show;
}

void VideoPlayerLocal::release()
{
    setRenderShow(true); // nobody could do it afterwards
    callback_ = {};
    if (hintBox_) std::exchange(hintBox_, nullptr)->removeFromParent();
    if (video_) std::exchange(video_, nullptr)->close();
    askForFrames(false);
    if (current().get() == this) current() = nullptr;
}

rt::File VideoPlayerLocal::getUrlNativePath(std::string_view videoURL)
{
    for (const auto& root : {rt::File::storage(), rt::File::application()})
        if (const auto file = root.inside(videoURL); file.exists()) return file;
    return {};
}

// It is not seen, but takes taps.
void VideoPlayerLocal::addHintBox()
{
    const rt::Rect share = Ui::isHorVersionClient() ? wideHint : tallHint;
    const auto text = rt::make<rt::TextField>(1, 1, Languages::getLanguage("video_skip"), "", Ui::px(25), 0xFFFFFF);
    text->setAutoSize(true);
    text->moveTo(15, 10);
    hintBox_ = rt::make<rt::Sprite>();
    hintBox_->addChild(rt::make<rt::Box>(share.width * Ui::stageW(), share.height * Ui::stageH(), 0, 15));
    hintBox_->addChild(text);
    hintBox_->moveTo(share.x * Ui::stageW(), share.y * Ui::stageH());
    hintBox_->setAlpha(0);
    hintBox_->addEventListener(rt::Input::click, rt::handler(this, &VideoPlayerLocal::report));
    rt::Overlay::instance().root().addChild(hintBox_);
}

void VideoPlayerLocal::onEnded(rt::Event& event)
{
    if (!callback_ && event.data == "complete") return video_->play(file_, videoRect_);
    report();
}

void VideoPlayerLocal::report()
{
    setRenderShow(true);
    video_->close();
    askForFrames(false);
    std::exchange(callback_, {})(PLAY_SKIP);
}

} // namespace game
