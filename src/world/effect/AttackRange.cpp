/*
 * Lays a mark on the ground over the reach of an action. show measures that reach and hangs two
 * marks on the owner, one at full size and one that fills; update turns them with him and grows
 * the second up to the first striking frame. hide ends it, whether called from outside or by
 * update.
 */
#include "world/effect/AttackRange.h"

#include "world/lib/Collision.h"
#include "world/object/SceneObject.h"
#include "world/utils/GroundMarks.h"

namespace game::world {

namespace {

constexpr auto roundMark = "fight/atf/rangeRound.atf", longMark = "fight/atf/rangeLong.atf";
constexpr double markSide = 256, lift = 3;

// A round one grows from its middle, a strip from the fighter.
void cover(rt::scene::Mesh& mark, const rt::scene::Bounds& reach, double share, bool isRound)
{
    const auto size = reach.max - reach.min, middle = reach.center();
    // The scale is relative to a mark of 256 a side: a width of 128 needs 0.5.
    mark.setScale(size.x * share / markSide, 1, size.z * (isRound ? share : 1) / markSide);
    // Moving the middle by half the covered length holds the near edge still: from 0 with size
    // 200, a share of 0.5 centres the strip at 50.
    mark.setPosition({isRound ? middle.x : reach.min.x + size.x * share / 2, lift, middle.z});
}

} // namespace

void AttackRange::show(int mode, const std::string& action, const std::string& type)
{
    // Without this, a second show would leave the former marks on the owner.
    hide();
    mode_ = mode;
    action_ = action;
    isRound_ = type == "circle";
    const auto reach = measure();
    // An action that strikes nowhere shows no mark, and update then returns at once.
    if (!reach) return;

    reach_ = *reach;
    turned_ = rt::make<rt::scene::Container>();
    owner_.pointer()->addChild(turned_);
    // The full mark goes first and stays as it is; filling_ ends up on the second, which update
    // enlarges.
    for (const double share : {1.0, 0.01}) {
        turned_->addChild(filling_ = GroundMarks::make(isRound_ ? roundMark : longMark));
        filling_->setZOffset(2); // over shadows and rings
        cover(*filling_, reach_, share, isRound_);
    }
    // The mark may appear before its action starts; until then, playing another action must not
    // count as breaking off.
    hasBegun_ = false;
    update(0);
}

// Around all that the action strikes, as far as its frames carry the fighter.
std::optional<rt::scene::Bounds> AttackRange::measure()
{
    rt::scene::BoundsSum sum;
    rt::scene::Vec3 carried;
    for (int index = 0; const auto& frame : owner_.GetActionDataArr(action_).items()) {
        // The marks inherit the owner's scale, so world distance is divided by it. A frame's own
        // step is added before its areas are measured.
        carried.x += frame["fight"]["distance"].number() / owner_.scaleX();
        for (const auto& area : frame["fight"]["attack_area"].items()) {
            // While the sum is empty this is the first frame with an area, the one the filling
            // runs towards.
            if (sum.isEmpty()) strikeFrame_ = index;
            const auto box = Collision::BoundZoom3DNew(area, owner_.attackAreaFactor, carried);
            sum.add({box.center - box.size * 0.5, box.center + box.size * 0.5});
        }
        ++index;
    }
    return sum.isEmpty() ? std::nullopt : std::optional(sum.box());
}

void AttackRange::update(int frame)
{
    if (!turned_) return;
    const bool isUnderWay = owner_.action() == action_;
    if (mode_ == UNTIL_BLOW && (isUnderWay ? frame > strikeFrame_ : hasBegun_)) return hide();
    hasBegun_ |= isUnderWay;
    turned_->setRotationY(owner_.actionAngle());
    // Takes the owner's own y out again, so the marks stay at GetHeight() when he leaves it.
    turned_->setY((owner_.GetHeight() - owner_.y()) / owner_.scaleY());
    // With strikeFrame_ at 9, frame 4 fills 5/10 and frame 9 all of it; min stops it there.
    if (isUnderWay) cover(*filling_, reach_, std::min((frame + 1.0) / (strikeFrame_ + 1), 1.0), isRound_);
}

void AttackRange::hide()
{
    if (turned_) std::exchange(turned_, nullptr)->removeFromParent();
    filling_ = nullptr;
}

} // namespace game::world
