// The panel of welfare or of special offers, which opens beside its main button. A tap on one of its buttons closes it
// and does what that button does; a tap beside it closes it.
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "core/DownPopWinMod.h"
#include "core/RunningWin.h"

namespace game {

class TipMainBtns final : public Running<DownPopWinMod>
{
public:
    static const rt::Key NAME;
    static TipMainBtns& instance() { return rt::singleton<TipMainBtns>(); }

    static constexpr int TYPE_FULI = 0, TYPE_TEHUI = 1;
    static rt::Value createParmm(int type = TYPE_FULI, double gx = 0, double gy = 0) // it points at that place
    {
        return rt::record({{"type", type}, {"gx", gx}, {"gy", gy}});
    }
    static void addMainBtns(); // the two that open it

    bool screenMaskEnable() const override { return false; }
    bool dormant(const rt::Key&) override { return false; }

protected:
    void runCurModFun() override;
    void stopCurModFun() override { giveBackAll("def"); }
    void disposeUiFun() override;

private:
    friend TipMainBtns& rt::singleton<TipMainBtns>();
    TipMainBtns() : Running(NAME) {}

    void onButton(ButtonBase& button);
    void onOutside(const rt::Key& key, const rt::Key& type);
};

} // namespace game
