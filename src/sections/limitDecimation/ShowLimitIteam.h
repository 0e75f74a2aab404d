// One prize of the lucky draw: what it is, how it is won, and how many are left.
#pragma once

#include "basic/component/icon/ObjIcon.h"
#include "component/base/PooledSprite.h"

namespace game {

class ShowLimitIteam final : public PooledSprite<ShowLimitIteam>
{
public:
    static constexpr auto NAME = "ShowLimitIteam";

    void resetData(int remaining, const rt::Value& prize, double width); // {name, rwdId, total, chance}
    double height() const override;
    void sclear() override;

private:
    rt::Borrowed<ObjIcon> icon_;
};

} // namespace game
