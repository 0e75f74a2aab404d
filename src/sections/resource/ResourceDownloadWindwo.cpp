#include "sections/resource/ResourceDownloadWindwo.h"

#include "basic/language/Say.h"
#include "runtime/value/Text.h"

namespace game {

namespace {
constexpr int climbFrames = 495;
constexpr double climbEachFrame = 0.002;
} // namespace

void ResourceDownloadWindwo::show(rt::Sprite& contain, const std::string& tip)
{
    const std::string told = tip.empty() ? say("updateModule_tip") : tip;
    if (frame_) return frame_->setTip(told); // it stays from one download to the next
    frame_ = rt::make<DownloadFrame>(contain, DownloadFrame::Texts{
                                                  .title = say("updateModule_title"),
                                                  .tip = told,
                                                  .text = say("updateModule_jindu"),
                                                  .note = say("updateModule_biaozhu"),
                                              });
    jinDuKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &ResourceDownloadWindwo::onFrame));
}

void ResourceDownloadWindwo::hide()
{
    if (isHeld_) return;
    DelayCall::dlt(std::exchange(jinDuKey_, 0));
    frame_ = nullptr;
    shown_ = {};
    climbed_ = 0;
}

void ResourceDownloadWindwo::setCurMax(int cur, int max)
{
    if (!frame_ || shown_ == std::pair(cur, max)) return;
    shown_ = {cur, max};
    frame_->setText(rt::textOf(say("updateModule_jindu"), cur, "/", max));
    climbed_ = climbFrames; // it is full for a frame, and begins anew
}

void ResourceDownloadWindwo::onFrame()
{
    climbed_ = climbed_ < climbFrames ? climbed_ + 1 : 0;
    frame_->setShare(climbed_ ? climbed_ * climbEachFrame : 1);
}

} // namespace game
