// The bench on which equipment is forged: first its kind and quality, then what its blueprint asks for.
#pragma once

#include "sections/hecheng/ForgeBench.h"

namespace game {

class EquipHechengMod final : public ForgeBench
{
public:
    static constexpr auto NAME = "EquipHechengMod";
    static EquipHechengMod& instance() { return rt::singleton<EquipHechengMod>(); }

private:
    friend EquipHechengMod& rt::singleton<EquipHechengMod>();
    EquipHechengMod() : ForgeBench(NAME) {}

    Look draw(Sheet& sheet) override { return tuzhiId_ ? drawWork(sheet) : drawChoice(sheet); }
    Look drawChoice(Sheet& sheet);
    Look drawWork(Sheet& sheet);

    rt::Value entry() const { return today_[entryIndex_]; }
    rt::Value plan() const;
    rt::Value needs() const;
    rt::Value firstLacking() const;
    rt::Value freeSlot() const { return plan()["extInPut"][int(catalysts_.size())]; } // none when all are filled

    void chooseCatalyst();
    void cancel() override;
    void confirm() override;
    bool isOutdated();
    void goOn();
    void forge();
    void initFun() override;
    void disposeFun() override;
    void forgetChoice();

    rt::Value today_; // the kinds on offer: {name, icon, mapIds}
    int entryIndex_ = -1, quality_ = -1, column_ = 0;
    rt::Key tuzhiId_; // only at the second step
    Props catalysts_;
};

} // namespace game
