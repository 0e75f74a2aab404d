#include "utils/FrameRate.h"

#include "runtime/app/App.h"

namespace game {

void FrameRate::setFrameRate(const rt::Key& name, bool isOn, double frameRate)
{
    if (frameRate == 0) return;
    if (isOn)
        requests_[name] = frameRate;
    else
        requests_.erase(name);

    double highest = 0;
    for (const auto& [requester, rate] : requests_)
        highest = std::max(highest, rate);
    rt::App::instance().setFrameRate(highest > 0 ? highest : DEFAULT_FRAME_RATE);
}

bool FrameRate::isStepDue(double& elapsed)
{
    const double rate = rt::App::instance().frameRate();
    elapsed += DEFAULT_FRAME_RATE;
    if (elapsed < rate) return false;
    elapsed = std::fmod(elapsed, rate);
    return true;
}

} // namespace game
