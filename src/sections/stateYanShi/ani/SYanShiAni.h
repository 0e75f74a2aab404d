// The movies that StateYanShi plays on its panel: a new turn, and whose move it is. Each list lasts half a second.
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/RndAniMovie.h"
#include "component/battlePlayer/StepList.h"
#include "utils/DelayCall.h"

namespace game {

class SYanShiAni final : public rt::Counted
{
public:
    static constexpr auto NAME = "SYanShiAni";
    static SYanShiAni& instance() { return rt::singleton<SYanShiAni>(); }

    Timeline getStartNewRndAniPms(int rndIndex, const StepList::Done& done);
    Timeline getCompleteAniPms(const StepList::Done& done);
    Timeline getTeamCtrlCompletePms(int rndIndex, const std::string& teamId);
    void dispose();

private:
    friend SYanShiAni& rt::singleton<SYanShiAni>();
    SYanShiAni() = default;

    Timeline showing(std::function<void()> show, const StepList::Done& done);
    void showRoundMovie(int rndIndex);
    void showTeamCtrlMovie(const std::string& teamId, bool isComplete);

    rt::Borrowed<RndAniMovie> round_;
    DelayCall::Key roundKey_ = 0;
    std::vector<rt::Ref<Ani>> teamMovies_; // each goes by itself at its end
};

} // namespace game
