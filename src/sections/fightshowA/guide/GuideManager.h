// A flight of the camera alone, for a guide. Its script counts 30 frames a second, whatever the stage's rate.
#pragma once

#include "runtime/app/App.h"
#include "sections/fightshowA/preaction/FrameScript.h"

namespace game {

class GuideManager final : public FrameScript
{
public:
    static GuideManager& instance() { return rt::singleton<GuideManager>(); }

private:
    int begin() override { return std::max(rt::toInt(std::ceil(30 / rt::App::instance().frameRate())), 1); }
    void finish(const rt::Handler<void()>& ended) override
    {
        ended();
        stop();
    }
};

} // namespace game
