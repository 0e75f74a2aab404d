// The banner at the end of a fight or a level, and the adviser's word on why it ended so.
#pragma once

#include "ani2d/Ani.h"
#include "core/RunningWin.h"
#include "sections/fightResult/FightVerdict.h"

namespace game {

class FightResult final : public RunningWin
{
public:
    static constexpr auto NAME = "FightResult";
    static FightResult& instance() { return rt::singleton<FightResult>(); }

    // The type is one of FightVerdict. The call comes when the window has closed.
    static rt::Value createParam(const rt::Value& fight, const rt::Value& result, const rt::Function& callBack,
                                 std::string_view type)
    {
        return rt::record({{"type", type}, {"fight", fight}, {"result", result}, {"callBack", callBack}});
    }

    bool dormant(const rt::Key&) override { return false; }
    bool tryDoEscapeEvtFun() override;
    TopBarType::Word getTopBarValue() const override { return 0; }
    bool screenMaskEnable() const override { return false; } // it lies over the fight, not over the map

protected:
    void initUiFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

private:
    friend FightResult& rt::singleton<FightResult>();
    FightResult() : RunningWin(NAME) {}

    double showBanner(int grade); // gives its lower edge
    void showTips(const FightVerdict::Tips& tips, double top);

    rt::Ref<Ani> banner_;
};

} // namespace game
