// Announces a round: a band as wide as the stage unrolls, and its number sweeps in. Its owner takes it away.
//
//     movie_ = RndAniMovie::borrow(rndIndex + 1);
//     movie_->moveTo(0, UiBaseConfig::roundNumY());
#pragma once

#include "component/base/PooledDisplay.h"

namespace game {

class RndAniMovie final : public PooledDisplay<RndAniMovie>
{
public:
    static constexpr auto NAME = "RndAniMovie";

    static rt::Ref<RndAniMovie> getRndAniMovie(int number);
    static void disRndAniMovie(const rt::Ref<RndAniMovie>& movie) { disObject(movie); }
    static rt::Borrowed<RndAniMovie> borrow(int number);

    void resetRndAniMovie(int number); // begins anew

private:
    void initEvtFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;
    void onFrame();

    rt::Ref<rt::Node2D> band_, words_;
    std::int64_t begunMs_ = 0;
};

} // namespace game
