#include "sections/fightshowA/effects/EBullet.h"

#include "sections/fightshowA/Places.h"
#include "sections/fightshowA/SinglePlay.h"
#include "world/utils/GroundMarks.h"

namespace game {

namespace {

using field::Vec3;

// Pictures that point to the right, with their trails. Signs are by element.
constexpr const char* arrow = "fight/texture/missileArrow.atf";
constexpr const char* signs[] = {"fight/texture/missileSign0.atf", "fight/texture/missileSign1.atf",
                                 "fight/texture/missileSign2.atf", "fight/texture/missileSign3.atf",
                                 "fight/texture/missileSign4.atf"};
constexpr double chestHeight = 0.6, bowSkill = 1, usualFrames = 8;

Vec3 chestOf(const Fighter& role)
{
    return role.position() + Vec3(0, chestHeight * role.extScale() * role.lifeBarExtY(), 0);
}

} // namespace

void EBullet::initJian()
{
    world::GroundMarks::make(arrow);
    for (const char* sign : signs)
        world::GroundMarks::make(sign);
}

BaseEffect::Outcome EBullet::begin()
{
    const auto foe = target();
    if (!disObj || !foe || foe == disObj) return ENDED;
    const auto skill = SinglePlay::instance().skillCfg[skillId()];
    const bool isArrow = number("style") == 0 || skill["weaponType"] == bowSkill;
    from_ = chestOf(*disObj);
    to_ = chestOf(*foe);
    arc_ = (to_ - from_).length() * (isArrow ? 0.1 : 0.06);
    frames_ = rt::toInt(parram["frames"].orFalsy(usualFrames));

    heading_ = rt::make<rt::scene::Container>();
    pitch_ = rt::make<rt::scene::Container>();
    heading_->addChild(pitch_);
    heading_->setRotationY(field::angleTo(from_, to_));
    for (const double roll : {0, -90}) { // two pictures crosswise show from every side
        const auto blade = world::GroundMarks::make(
            isArrow ? arrow : signs[std::size_t(rt::toInt(skill["element"])) % std::size(signs)]);
        blade->material()->bothSides = true;
        blade->setScale(1.3, 1, 0.33);
        blade->setX(-110);
        blade->setRotationX(roll);
        pitch_->addChild(blade);
    }
    SinglePlay::instance().contain3D()->addChild(heading_);
    fly();
    return GOES_ON;
}

BaseEffect::Outcome EBullet::step()
{
    if (++frame_ >= frames_) return ENDED;
    fly();
    return GOES_ON;
}

Vec3 EBullet::placeAt(double share) const
{
    return field::between(from_, to_, share) + Vec3(0, 4 * arc_ * share * (1 - share), 0);
}

void EBullet::fly()
{
    const double share = (frame_ + 1.0) / (frames_ + 0.5);
    const auto way = placeAt(share + 0.01) - placeAt(share);
    heading_->setPosition(placeAt(share));
    pitch_->setRotationZ(std::atan2(way.y, std::hypot(way.x, way.z)) * MathEx::RADIAN_TO_ANGLE);
}

void EBullet::dispose()
{
    if (heading_) std::exchange(heading_, nullptr)->removeFromParent();
    BaseEffect::dispose();
}

} // namespace game
