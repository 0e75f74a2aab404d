// The pop-up in which a workshop is strengthened. Its parameter is that of the workshop's window.
#pragma once

#include "basic/component/window/DownPubWin.h"
#include "core/ModWinBase.h"
#include "core/TopBars.h"

namespace game {

class DrugWineLevelUp final : public ModWinBase
{
public:
    static constexpr auto NAME = "DrugWineLevelUp";
    static DrugWineLevelUp& instance() { return rt::singleton<DrugWineLevelUp>(); }

    void stop(bool) override { release(); }
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }

protected:
    void showFun() override;
    void doSecAutoStart() override { refreshUi(); }
    void disposeUiFun() override;

private:
    friend DrugWineLevelUp& rt::singleton<DrugWineLevelUp>();
    DrugWineLevelUp() : ModWinBase(NAME) {}

    int workshopType() const { return sectionSwitch()["type"] == 1; }
    void refreshUi();
    rt::Ref<rt::Sprite> makeContent();
    void onButton(ButtonBase& button);

    rt::Ref<DownPubWin> frame_;
    rt::Value price_; // that it shows
};

} // namespace game
