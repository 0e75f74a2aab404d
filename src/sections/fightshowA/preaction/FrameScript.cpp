#include "sections/fightshowA/preaction/FrameScript.h"

#include "sections/fightshowA/camera/FightCamera.h"
#include "world/lib/FightShowFrame.h"

namespace game {

using rt::Value;

void FrameScript::start(const Value& script, const rt::Handler<void()>& ended)
{
    if (isRun() || !script.truthy()) return;
    script_ = script;
    ended_ = ended;
    frame_ = totleFrame_ = 0;
    for (const auto& track : script.items())
        totleFrame_ = std::max(totleFrame_, rt::toInt(track[track.size() - 1]["frame"]) + 1);
    totleFrame_ = rt::toInt(script["totleFrame"].orElse(totleFrame_));
    atStart_ = FightCamera::instance().now();
    frameScale_ = begin();
    world::FightShowFrame::instance().addFrameFun(rt::handler(this, &FrameScript::onFrame));
    onFrame();
}

void FrameScript::stop()
{
    if (!isRun()) return;
    script_ = {};
    ended_ = {};
    world::FightShowFrame::instance().remFrameFun(rt::handler(this, &FrameScript::onFrame));
    end();
}

void FrameScript::onFrame()
{
    for (const int until = frame_ + frameScale_; frame_ < until; ++frame_)
        for (const auto& track : script_.items())
            if (track.isArray()) playTrack(track);
    if (frame_ >= totleFrame_) finish(rt::Handler<void()>(ended_));
}

void FrameScript::playTrack(const Value& keys)
{
    int next = 0;
    while (next < keys.size() && rt::toInt(keys[next]["frame"]) < frame_)
        ++next;
    if (next == keys.size()) return;

    const auto to = keys[next], from = keys[std::max(next - 1, 0)];
    const int first = rt::toInt(from["frame"]), last = rt::toInt(to["frame"]);
    const double share = next == 0 ? 1 : double(frame_ - first) / (last - first);
    if (rt::toInt(to["type"]) == TYPE_CAMERA)
        FightCamera::instance().outSetCameraPos(shotOf(from).towards(shotOf(to), share));
    if (rt::toInt(to["type"]) == TYPE_ROLE)
        moveTeam(to, std::lerp(from["pos"].number(), to["pos"].number(), share), frame_ == last);
}

field::Shot FrameScript::shotOf(const Value& key) const
{
    return {field::pointOr(key["pos"], atStart_.position), field::pointOr(key["look"], atStart_.lookAt)};
}

} // namespace game
