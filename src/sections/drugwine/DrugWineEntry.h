// The courtyard behind the bottom bar's fourth button. Its three doors lead to the furnace, the brewery and the
// banquet.
#pragma once

#include "ani2d/Ani.h"
#include "core/ModWinBase.h"

namespace game {

class DrugWineEntry final : public ModWinBase
{
public:
    static constexpr auto NAME = "DrugWineEntry";
    static DrugWineEntry& instance() { return rt::singleton<DrugWineEntry>(); }
    static rt::Value createParam(int type = 0) { return rt::record({{"type", type}}); }

    // --- Whether something could be made now
    static bool cfAniShowRedFun();  // in the furnace
    static bool hjAniShowRedFun();  // in the brewery
    static bool cfAniShowRed2Fun(); // the same two, for the daily tips of a young realm
    static bool cfAniShowRed3Fun();

    BotBarType::Word getBottomBarValue() const override { return BotBarType::JIUDAN; }

protected:
    void showFun() override;
    void hideFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void runCurModFun() override;

private:
    friend DrugWineEntry& rt::singleton<DrugWineEntry>();
    DrugWineEntry() : ModWinBase(NAME) {}

    void addCourtyard();
    void addDoors();

    rt::Ref<Ani> courtyard_;
    std::vector<rt::Ref<Ani>> doors_;
};

} // namespace game
