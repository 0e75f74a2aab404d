#include "world/camera/CameraFollow.h"

#include "world/camera/TimeZhou.h"
#include "world/lib/Collision.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

// Level data give a point as three numbers, and an object as "id" and its id.
std::optional<rt::scene::Vec3> pointIn(const rt::Value& list)
{
    if (!list[0].isNumber()) return {};
    return rt::scene::Vec3(list[0].number(), list[1].number(), list[2].number());
}

void setEyeByData(CameraFollow& camera, const rt::Value& seat, const rt::Value& see, const rt::Value& fromseat,
                  const rt::Value& fromsee, const rt::Value& timeseat, const rt::Value& timesee,
                  const rt::Value& offseta)
{
    camera.setEye({pointIn(seat), pointIn(see), pointIn(fromseat), pointIn(fromsee), timeseat.number(),
                   timesee.number(), see[0] == "id" ? see[1].text() : "", pointIn(offseta)});
}

} // namespace

// --- The fixed one

void CameraFix::Init(const rt::Value& record)
{
    Camera::Init(record);
    fixdest = Collision::pointOf(record["fixDest"]);
    fixlook = Collision::pointOf(record["fixLook"]);
}

void CameraFix::follow(const DisplayObject& followed) { Update({followed.x(), followed.y2(), followed.z()}); }

void CameraFix::Update(const Vec3&, bool, bool)
{
    if (!target()) return;
    SetPosition(fixdest, true);
    SetLookAt(fixlook, true);
    UpdateCameraMoveY();
    UpdateAxisRotation();
    dispatchEvent(WorldEvent::CAMERACHANGE, Collision::recordOf(fixlook - fixdest));
}

// --- The one that follows

const rt::ClassInfo& CameraFollow::classInfo()
{
    static const auto info =
        rt::describe<CameraFollow>("CameraFollow", Camera::classInfo()).method("setEye", &setEyeByData).forScripts();
    return info;
}

void CameraFollow::Init(const rt::Value& record)
{
    noff = record["noff"].truthy();
    CameraFix::Init(record);
    offset.init(record);
    offx = rt::toInt(record["offx"].orElse(offx));
    offy = rt::toInt(record["offy"].orElse(offy));
}

void CameraFollow::SetOffset(const OffsetChange& change)
{
    offset.change(change);
    dispatchEvent(WorldEvent::CAMERACHANGE, change.record());
}

void CameraFollow::setEye(EyeMove move)
{
    setTarget(SceneObject::master.lock());
    const auto begin = [](std::optional<TimedMove>& timed, Vec3& point, const auto& from, const auto& to, double time) {
        if (!to) return;
        timed.reset();
        time != 0 ? void(timed = TimedMove{from.value_or(point), *to, time}) : void(point = *to);
    };
    begin(moveseat_, fixdest, move.fromseat, move.seat, move.timeseat);
    if (const auto seen = TimeZhou::getobj(move.seeObject)) {
        move.see = framed(seen->position());
        if (move.offseta && moveseat_) moveseat_->to = *move.see - *move.offseta;
    }
    begin(movesee_, fixlook, move.fromsee, move.see, move.timesee);
    ismoving = true;
}

bool CameraFollow::advance(std::optional<TimedMove>& move, Vec3& point)
{
    if (!move || move->step > move->frames) return false;
    point = move->from + (move->to - move->from) * (move->step++ / move->frames);
    return true;
}

void CameraFollow::Update(const Vec3& point, bool, bool)
{
    ismoving = advance(moveseat_, fixdest);
    ismoving |= advance(movesee_, fixlook);
    if (!ismoving && (!target() || noff)) return;
    if (!ismoving) place(point);
    SetPosition(fixdest);
    SetLookAt(fixlook);
}

void CameraFollow::place(const Vec3& point)
{
    offset.step();
    fixlook = framed(tweenPos_.addXYZ(point));
    fixdest = fixlook - offset.effective();
}

} // namespace game::world
