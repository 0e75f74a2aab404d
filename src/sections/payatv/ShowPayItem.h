// One place of a ranking of recharges: a player with his head, or a guild with its emblem, and the amount.
#pragma once

#include "basic/component/icon/GangIcon.h"
#include "basic/component/player/PlayerHead.h"

namespace game {

class ShowPayItem final : public PooledSprite<ShowPayItem>
{
public:
    static constexpr auto NAME = "ShowPayItem";

    void init(double width, double height) { size_ = {width, height}; }
    void resetData(const rt::Value& row, int index, int kind = 0); // {name, pay}, or nothing; a kind of PayAtvPage

    double width() const override { return size_.x; }
    double height() const override { return size_.y; }
    void sclear() override;

private:
    void setName(const std::string& name, int variant);
    void refreshPlayer();

    rt::Point size_;
    rt::Borrowed<PlayerHead> head_;
    rt::Borrowed<GangIcon> emblem_;
    const rt::Ref<rt::Sprite> name_ = rt::make<rt::Sprite>();
};

} // namespace game
