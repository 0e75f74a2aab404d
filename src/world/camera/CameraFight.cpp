#include "world/camera/CameraFight.h"

#include "runtime/scene/Fields.h"
#include "world/object/DisplayObject.h"

namespace game::world {

namespace {

constexpr double offsetspeedtm = 4; // by which a lagging offset catches up in each step

} // namespace

const rt::ClassInfo& CameraFight::classInfo()
{
    using Self = CameraFight;
    using rt::scene::write;
    static const auto info =
        rt::describe<Self>("CameraFight", Camera::classInfo())
            .property("LookAtOffset", &Self::LookAtOffset, write<&Self::LookAtOffset>)
            .property("LookAtOffsetXXX", &Self::LookAtOffsetXXX, write<&Self::LookAtOffsetXXX>)
            .property("LookAtOffsetZZZ", &Self::LookAtOffsetZZZ, write<&Self::LookAtOffsetZZZ>)
            .method("SetBossMode", [](Self& self, const rt::Ref<DisplayObject>& boss) { self.SetBossMode(boss, {}); })
            .method("SetPvpCameraMode",
                    [](Self& self, double length, const rt::Ref<DisplayObject>& rival) {
                        self.SetPvpCameraMode(length, rival);
                    })
            .forScripts();
    return info;
}

void CameraFight::Init(const rt::Value& record)
{
    Camera::Init(record);
    offset.init(record);
    isTweenPoint = record["isTweenPoint"].orElse(true).truthy();
}

void CameraFight::SetOffset(const OffsetChange& change)
{
    offset.change(change);
    dispatchEvent(WorldEvent::CAMERACHANGE, change.record());
}

void CameraFight::Update(const Vec3& point, bool, bool init)
{
    using Self = CameraFight;
    static constexpr void (Self::* UpdatePos[])(const Vec3&) = {&Self::UpdatePosNormal,   &Self::UpdatePosOnline,
                                                                &Self::UpdatePosVertical, &Self::UpdateFirstPerson,
                                                                &Self::UpDateBossVer,     &Self::UpdatePvpCamera};
    if (!target()) return;
    if (offset.isSettled() && offset.chaUpdate.y != 0) refreshnear();
    offset.step();
    // At its first position the camera may move back too: it has had nobody to follow until now.
    const bool isFirst = init && !posTmp_;
    const bool keepsX = std::exchange(xNoRetreat, xNoRetreat && !isFirst);
    const bool keepsZ = std::exchange(zNoRetreat, zNoRetreat && !isFirst);
    std::invoke(UpdatePos[mode_], this, point); // with sanitizers, g++ 12 gets ->* wrong before an index
    xNoRetreat = keepsX;
    zNoRetreat = keepsZ;
}

void CameraFight::UpdatePosNormal(const Vec3& point)
{
    const auto at = isTweenPoint ? tweenPos_.addXYZ(point) : point;
    auto applied = offset.now;
    if (posTmp_) {
        const auto wanted = offset.effective(), now = at - *posTmp_;
        applied = {lagging(wanted.x, now.x, minOffsetXZ, maxOffsetXZ), lagging(wanted.y, now.y, minOffsetY, maxOffsetY),
                   lagging(wanted.z, now.z, minOffsetXZ, maxOffsetXZ)};
    }
    const double height = isTweenPoint ? tweenPos_.xyzReturnY2() : at.y;
    send(Vec3(at.x, height + moveY_, at.z) - applied, at + Vec3(LookAtOffsetXXX, LookAtOffset, LookAtOffsetZZZ));
}

// The offset of one axis comes nearer to the wanted one, and never lies outside of the band around that.
double CameraFight::lagging(double wanted, double now, double least, double most) const
{
    constexpr double tolerance = 0.6 * offsetspeedtm;
    const double next = now > wanted ? now - offsetspeedtm : now + offsetspeedtm;
    if (wanted == 0 || std::abs(next - wanted) < 3 * offsetspeedtm) return wanted;

    const double low = least * wanted, high = most * wanted;
    if (wanted < 0 ? next - low > tolerance : next - low < tolerance) return low;
    if (wanted < 0 ? next - high < -tolerance : next - high > -tolerance) return high;
    return next;
}

void CameraFight::send(const Vec3& place, const Vec3& look, bool ignoreLines)
{
    SetDestPosition(place, false, ignoreLines);
    SetDestLookAt(look, false, ignoreLines);
    posTmp_ = position();
}

} // namespace game::world
