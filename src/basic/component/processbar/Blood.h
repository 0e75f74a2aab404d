// The small bar of life over a fighter: a picture, and a second one of which only the share that is left shows.
//
//     bar_ = rt::make<Blood>(Blood::BACK, isFriend ? Blood::FRIEND : Blood::FOE);
//     bar_->setPercent(hp, maxHp);
#pragma once

#include "basic/component/img/QmImage.h"

namespace game {

class Blood final : public rt::Sprite
{
public:
    static constexpr auto NAME = "Blood";
    static constexpr auto BACK = "iconbk_battle_hpBar", FRIEND = "icon_battle_hpBar2", FOE = "icon_battle_hpBar";

    Blood(const rt::Key& back, const rt::Key& front);
    void dispose() override;

    void setPercent(double hp, double maxHp); // without a maximum nothing is left

private:
    rt::Borrowed<QmImage> back_, front_;
    double percent_ = -1;
};

} // namespace game
