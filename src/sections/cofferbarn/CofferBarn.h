// The pop-up about the coffer or the barn: how much it holds, now and at its next level, and what that level costs.
//
//     Sections::show(CofferBarn::NAME, NAME, CofferBarn::createParam(CofferBarn::BARN));
#pragma once

#include "basic/component/window/DownPubWin.h"
#include "core/DownPopWinMod.h"
#include "core/RunningWin.h"

namespace game {

class CofferBarn final : public Running<DownPopWinMod>
{
public:
    static constexpr auto NAME = "CofferBarn";
    static CofferBarn& instance() { return rt::singleton<CofferBarn>(); }

    static constexpr int COFFER = 0, BARN = 1;
    static rt::Value createParam(int type) { return rt::record({{"type", type}}); }

    bool reset(const rt::Value& actPar) override;

private:
    friend CofferBarn& rt::singleton<CofferBarn>();
    CofferBarn() : Running(NAME) {}

    void initUiFun() override { frame_ = keep(DownPubWin::borrow()); }
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override { giveBackAll("page"); }

    rt::Ref<rt::Sprite> makeContent(bool isTop);
    rt::Value buttons(bool isTop) const;
    void onButton(ButtonBase& button);
    void raise() const;
    void onData(const DataChange& change);

    int type_ = COFFER;
    int level_ = 0; // that is shown: another one is news
    rt::Ref<DownPubWin> frame_;
};

} // namespace game
