// The bench on which things are made of things, as many at once as the player sets.
#pragma once

#include "sections/hecheng/ForgeBench.h"

namespace game {

class WupinHechengMod final : public ForgeBench
{
public:
    static constexpr auto NAME = "WupinHechengMod";
    static WupinHechengMod& instance() { return rt::singleton<WupinHechengMod>(); }

    bool dormant(const rt::Key&) override { return true; }

private:
    friend WupinHechengMod& rt::singleton<WupinHechengMod>();
    WupinHechengMod() : ForgeBench(NAME) {}

    Look draw(Sheet& sheet) override;
    void confirm() override;
    void disposeFun() override;

    int count_ = 1;
};

} // namespace game
