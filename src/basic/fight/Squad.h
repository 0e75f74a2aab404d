// The eight soldiers who stand behind a general, and fall as he loses his strength.
#pragma once

#include "world/object/DisplayObject.h"

namespace game {

class Squad final : public rt::Counted
{
public:
    using Vec3 = rt::scene::Vec3;
    using Soldiers = std::array<rt::Ref<world::DisplayObject>, 8>;
    static constexpr auto MODEL = "fight/role/fight_bing_gao";

    Squad(const world::DisplayObject& general, const rt::Ref<rt::scene::Container>& parent, double spread);
    ~Squad() override;

    const Soldiers& soldiers() const { return soldiers_; }
    void setVisible(bool visible) const { contain3d_->setVisible(visible); }
    void wear(const std::string& textureId);
    void follow(const Vec3& general) const { contain3d_->setPosition(general - first_); }
    void lineUp(double angle) const; // behind the general, who faces that way

    void playAction(const std::string& action, double angle);
    void setHpScale(double share, double angle, bool isActed); // who has fallen never returns
    void update(bool isActed) const;                           // else only those who run move, lest they slide

private:
    void dress() const;
    void onActed(world::DisplayObject& soldier, const std::string& action) const;

    const rt::Ref<rt::scene::Container> contain3d_;
    const Vec3 first_; // where the general stood
    const double spread_;
    Soldiers soldiers_;
    std::string texture_;
    double share_ = 1;
};

} // namespace game
