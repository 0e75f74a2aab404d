#include "basic/fight/Squad.h"

#include "runtime/scene/Pools.h"
#include "utils/math/MathEx.h"

namespace game {

namespace {

using world::DisplayObject;

struct Post
{
    double behind, aside;
};
constexpr Post posts[] = {{50, 65}, {50, -65}, {130, 65}, {130, 0}, {130, -65}, {210, 65}, {210, 0}, {210, -65}};
constexpr double size = 0.45, shareOfEach = 0.125;

bool hasFallen(const DisplayObject& soldier) { return soldier.action() == "die" || soldier.action() == "lie"; }

void advance(DisplayObject& soldier)
{
    soldier.isUpdate = false;
    soldier.Update();
}

void layDown(DisplayObject& soldier)
{
    soldier.PlayAction("lie", {.forcePlay = true});
    advance(soldier);
    soldier.setVisible(false);
}

} // namespace

Squad::Squad(const DisplayObject& general, const rt::Ref<rt::scene::Container>& parent, double spread)
    : contain3d_(rt::scene::Pools::containers().take()),
      first_(general.position()),
      spread_(spread)
{
    if (parent) parent->addChild(contain3d_);
    for (std::size_t i = 0; i < soldiers_.size(); ++i) {
        const auto soldier = soldiers_[i] = rt::make<DisplayObject>();
        soldier->id = rt::textOf(general.id, "_bing", i);
        soldier->SetParentContain(contain3d_);
        soldier->shadowIgnoreSkeleton = true;
        soldier->setScale(size * spread, size * spread, size * spread);
        soldier->PlayAction("ready", {.angle = double(general.angle())});
        soldier->addEventListener(world::WorldEvent::COMPLETE, rt::handler(this, &Squad::dress));
        soldier->SetURL(MODEL);
    }
    lineUp(general.angle());
}

Squad::~Squad()
{
    for (const auto& soldier : soldiers_)
        soldier->Release(0);
    rt::scene::Pools::containers().giveBack(contain3d_);
}

void Squad::lineUp(double angle) const
{
    const double facing = angle * MathEx::ANGLE_TO_RADIAN;
    const Vec3 back(-std::cos(facing), 0, std::sin(facing)), across(-back.z, 0, back.x);
    for (std::size_t i = 0; i < soldiers_.size(); ++i)
        soldiers_[i]->moveTo(first_ + (back * posts[i].behind + across * posts[i].aside) * spread_);
}

void Squad::wear(const std::string& textureId)
{
    texture_ = textureId;
    dress();
}

void Squad::dress() const
{
    for (const auto& soldier : soldiers_) {
        if (!soldier || !soldier->body()) continue;
        soldier->setAnimatorSmooth(false);
        if (!texture_.empty()) soldier->skin.SetOneTextureByName(texture_, {}, -1);
        advance(*soldier);
    }
}

void Squad::playAction(const std::string& action, double angle)
{
    const bool loops = action == "run";
    for (const auto& soldier : soldiers_) {
        if (hasFallen(*soldier)) continue;
        if (soldier->HasAction(action) || soldier->loading())
            soldier->PlayAction(
                action, {.angle = angle, .times = loops ? -1 : 0, .callback = rt::handler(this, &Squad::onActed)});
        else
            soldier->PlayAction("ready", {.angle = angle});
        if (soldier->action() == "ready") advance(*soldier); // else he would stay as he was: update() passes him over
    }
}

void Squad::onActed(DisplayObject& soldier, const std::string& action) const
{
    if (action == "die")
        layDown(soldier);
    else if (action != "win")
        soldier.PlayAction("ready");
}

void Squad::setHpScale(double share, double angle, bool isActed)
{
    if (!(share <= share_)) return;
    for (std::size_t i = 0; i < soldiers_.size(); ++i) {
        const double limit = double(i) * shareOfEach;
        if (limit >= share_ || share > limit) continue;
        const world::ActionPlay once{
            .angle = angle, .forcePlay = true, .times = 0, .callback = rt::handler(this, &Squad::onActed)};
        if (!isActed || !soldiers_[i]->PlayAction("die", once)) layDown(*soldiers_[i]);
    }
    share_ = share;
}

void Squad::update(bool isActed) const
{
    for (const auto& soldier : soldiers_)
        if (soldier->visible() && (isActed ? soldier->action() != "ready" : soldier->action() == "run"))
            advance(*soldier);
}

} // namespace game
