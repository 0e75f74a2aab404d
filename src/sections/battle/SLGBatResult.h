// The banner that tells how a battle has ended. It goes at the first touch, and no other screen opens before.
#pragma once

#include "ani2d/Ani.h"
#include "core/CoverableWin.h"

namespace game {

class SLGBatResult final : public CoverablePopWin
{
public:
    static constexpr auto NAME = "SLGBatResult";
    static SLGBatResult& instance() { return rt::singleton<SLGBatResult>(); }

    enum Type
    {
        TYPE_FAIL,
        TYPE_WIN,
        TYPE_RND_OUT
    };
    // The call comes when it has closed.
    static rt::Value createParam(int type, const rt::Handler<void()>& touchEvtCallBack, const std::string& extMsg = "");

    bool dormant(const rt::Key&) override { return false; }
    bool tryDoEscapeEvtFun() override { return closeSLGFightResult(), true; }

private:
    friend SLGBatResult& rt::singleton<SLGBatResult>();
    SLGBatResult() : CoverablePopWin(NAME) {}

    void initUiFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;
    void showExtMsg(const std::string& text);
    void closeSLGFightResult();

    rt::Ref<Ani> banner_;
};

} // namespace game
