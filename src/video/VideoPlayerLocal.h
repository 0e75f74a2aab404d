// Shows a film of the game in place of everything else:
//
//     VideoPlayerLocal::getInstance()->playVideo("h_jiazai.mp4", rt::handler(this, &Intro::onFilmOver));
//     View::hideUI();
//     ...
//     VideoPlayerLocal::getInstance()->release();         in the callback
//     View::showUI();
//
// The callback comes once, also for a file that is missing or broken. Without one the film repeats until its release.
#pragma once

#include "runtime/display/Sprite.h"
#include "runtime/media/Video.h"

namespace game {

struct VideoOptions
{
    std::optional<rt::Rect> videoRect = {}; // none: the whole stage. The film is stretched to it.
    int allowSkip = 0;                      // 1 or 2: a tap into the upper right corner ends it
};

class VideoPlayerLocal final : public rt::Counted
{
public:
    static constexpr auto NAME = "VideoPlayerLocal", PLAY_SKIP = "play_skip";
    static rt::Ref<VideoPlayerLocal> getInstance(); // a new one after each release

    using Callback = rt::Handler<void(const std::string& state)>;
    void playVideo(const std::string& videoURL, const Callback& callback = {}, const VideoOptions& options = {});
    void setRenderShow(bool show = false) const; // of all layers; only between playVideo and release
    void release();

    static rt::File getUrlNativePath(std::string_view videoURL); // a downloaded copy before the shipped one, or none

private:
    void addHintBox();
    void onEnded(rt::Event& event);
    void report();

    rt::Ref<rt::Video> video_;
    rt::File file_;
    rt::Rect videoRect_;
    Callback callback_;
    rt::Ref<rt::Sprite> hintBox_;
};

} // namespace game
