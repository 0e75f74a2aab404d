// The generals of one place of a battle: a rider on the land, and under him their heads and their health.
#pragma once

#include "basic/component/cirIcon/GenCIconBtn.h"
#include "component/base/BorrowedGroups.h"
#include "sections/worldmap/slg/effect/Runs.h"

namespace game {

class SLGRider final : public rt::Counted
{
public:
    static constexpr auto NAME = "SLGRider";

    SLGRider(const rt::Ref<rt::scene::Container>& land, rt::Sprite& layer, const std::string& side);
    ~SLGRider() override;

    // The leader first. One who has acted is dimmed.
    void show(const std::vector<rt::Ref<General>>& generals, double health, bool hasActed,
              const CirIconBase::Handler& tap);
    const rt::Ref<General>& general() const { return general_; }

    void standAt(const rt::scene::Vec3& place) { figure_->standAt(place, isEnemy_ ? -1 : 1); }
    void setOff(std::vector<rt::scene::Vec3> way) { figure_->setOff(std::move(way)); }
    bool update(double ms); // whether he is under way

private:
    const bool isEnemy_;
    const rt::Ref<Rider> figure_;
    const rt::Ref<rt::Sprite> badge_ = rt::make<rt::Sprite>();
    BorrowedGroups parts_;
    rt::Ref<General> general_;
};

} // namespace game
