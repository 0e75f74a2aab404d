// The bench on which plain materials are refined into better ones.
#pragma once

#include "sections/hecheng/ForgeBench.h"

namespace game {

class MaterialUpMod final : public ForgeBench
{
public:
    static constexpr auto NAME = "MaterialUpMod";
    static MaterialUpMod& instance() { return rt::singleton<MaterialUpMod>(); }

private:
    friend MaterialUpMod& rt::singleton<MaterialUpMod>();
    MaterialUpMod() : ForgeBench(NAME) {}

    Look draw(Sheet& sheet) override;
    void chooseMaterial();
    void confirm() override;
    void disposeFun() override;

    rt::Ref<Prop> material_;
    int count_ = 1;
};

} // namespace game
