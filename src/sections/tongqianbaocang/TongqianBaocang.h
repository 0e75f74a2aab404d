// The copper that comes with each of a day's first recharges: the longer one has played, the larger the treasure.
#pragma once

#include "basic/component/text/QmTextfield.h"
#include "core/CoverableWin.h"

namespace game {

class TongqianBaocang final : public CoverablePopWin
{
public:
    static constexpr auto NAME = "TongqianBaocang";
    static TongqianBaocang& instance() { return rt::singleton<TongqianBaocang>(); }
    static rt::Value createParam() { return rt::record(); }
    static int getShowState(); // his stage

private:
    friend TongqianBaocang& rt::singleton<TongqianBaocang>();
    TongqianBaocang() : CoverablePopWin(NAME, "dormantLastTime") {}

    void initUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void onData(const DataChange& change);
    void refreshCount() const;

    rt::Weak<QmTextfield> count_;
};

} // namespace game
