// The bench of the two marks: one for a piece of equipment, one for a general.
#pragma once

#include "sections/hecheng/ForgeBench.h"

namespace game {

class EquipAndPropHechengMod final : public ForgeBench
{
public:
    static constexpr auto NAME = "EquipAndHechengPropMod";
    static EquipAndPropHechengMod& instance() { return rt::singleton<EquipAndPropHechengMod>(); }

    bool dormant(const rt::Key& nextSecName) override { return ItemBox::dormant(nextSecName); }

private:
    friend EquipAndPropHechengMod& rt::singleton<EquipAndPropHechengMod>();
    EquipAndPropHechengMod() : ForgeBench(NAME) {}

    bool marksPiece() const { return recipe()["inFun"] == rules::forge::GUYUANFUN; }

    Look draw(Sheet& sheet) override;
    rt::Value choice() const;
    void addResult(Sheet& sheet) const;
    void choosePiece();
    void chooseGeneral();
    void takeGeneral();
    void confirm() override;
    void disposeFun() override;

    rt::Ref<Prop> piece_;
    rt::Ref<General> general_;
};

} // namespace game
