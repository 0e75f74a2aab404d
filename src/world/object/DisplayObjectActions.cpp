// Which action a model plays, where it faces, and how its frames go on.
#include "world/object/DisplayObject.h"

#include "runtime/scene/Shapes.h"
#include "runtime/scene/SpriteSheetAnimator.h"
#include "runtime/value/Random.h"
#include "world/World.h"
#include "world/effect/ObjectAttri.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

// Seen from the side, a facing in one of these ranges is shown as the nearest one outside of them.
struct SideFacing
{
    // A range takes in its lower bound but not its upper one, so exactly 157.5 lies in none of
    // them and stays as it is.
    double from, before, shown;
};
// The rows meet at 90 and 270, where the picture changes sides: 60 is shown as 22.5 but 120 as
// 157.5, and 200 as 192.25 but 300 as 348.75.
constexpr SideFacing sideFacings[] = {
    {22.5, 90, 22.5}, {90, 157.5, 157.5}, {192.25, 270, 192.25}, {270, 348.75, 348.75}};

constexpr double nearMasterFadeStep = 0.1;

} // namespace

// --- Starting an action

bool DisplayObject::PlayAction(const std::string& action, const ActionPlay& how)
{
    if (release_) return false;
    // Without a descriptor the request goes into the fields of the current action, where
    // resumeAction finds it. While another body loads it waits in forNextBody_, so that the state
    // of the old body stays intact. A loaded body that lacks the action drops the request.
    if (!hasAnimation_ || !HasAction(action)) {
        if (totalData_.isNothing())
            remember(action, how);
        else if (loading_)
            forNextBody_ = {action, how};
        return false;
    }
    if (fixedBody) return false;
    forNextBody_.reset();

    // Equal begin and end frames, such as 5 and 5, freeze the model on that picture, and a begin
    // frame of -1 thaws it. Both count as forced, because stopPlay_ turns unforced requests away.
    const bool freezes = how.beginFrame >= 0 && how.beginFrame == how.endFrame, thaws = how.beginFrame == -1;
    if (freezes || thaws) stopPlay_ = freezes;
    const bool isForced = how.forcePlay || freezes || thaws;
    if (!isForced && stopPlay_) return false;

    // Listeners told of the change may drop the last other reference, and the object has to
    // outlive this call.
    const rt::Ref<DisplayObject> alive(this);
    const double angle = facingFor(how);
    // Asking again for what is already playing only turns the model: the frames run on, and the
    // new callback and play count are ignored. Listeners are still told, with the same name as old
    // and new action.
    if (!isForced && realActionName(action, angle) == realActionName(action_, angle_)) {
        face(angle, how.angleOnce);
        tellChange(action_);
        return false;
    }
    startAction(action, angle, how);
    return true;
}

void DisplayObject::remember(const std::string& action, const ActionPlay& how)
{
    action_ = action;
    angle_ = rt::toInt(how.angle);
    animationBeginFrame_ = how.beginFrame;
    animationCallback_ = how.callback;
    animationPlayTimesMax = how.times;
    animationPlayTimesNow_ = -1;
}

// A new body goes on with what the old one did, or with what was asked for meanwhile.
void DisplayObject::resumeAction()
{
    // The request is taken out before it is used, so that it cannot be played a second time for a
    // later body.
    if (auto wanted = std::exchange(forNextBody_, {})) {
        wanted->second.angle = rt::finiteOr(wanted->second.angle, angle_);
        remember(wanted->first, wanted->second);
    }
    if (!hasAnimation_) return;
    if (!HasAction(action_)) {
        action_ = ACTION_READY;
        animationBeginFrame_ = 0;
    }
    // It has to be forced, because action_ already holds this name and an unforced call would take
    // the action as running and never start it on the new body.
    PlayAction(std::string(action_), {.angle = double(angle_),
                                      .beginFrame = animationBeginFrame_,
                                      .forcePlay = true,
                                      .times = animationPlayTimesMax,
                                      .callback = animationCallback_});
}

// The facing in which the action starts. It also notes the one to which a skeleton then turns.
double DisplayObject::facingFor(const ActionPlay& how)
{
    // NaN means that no facing was asked for, so the current one stays and targetAngle_ is left
    // alone.
    if (std::isnan(how.angle)) return angle_;
    // actionAngle_ may already contain angleOnce_. A caller who passes that shown angle back would
    // have the offset counted twice, so it is taken off: with an offset of 30 and a shown angle of
    // 90, the facing is 60.
    const bool hasOffset = !how.turn && how.angle == actionAngle_ && !std::isnan(angleOnce_);
    targetAngle_ = hasOffset ? how.angle - angleOnce_ : how.angle;
    return how.turn ? angle_ : targetAngle_;
}

// A sprite sheet has other pictures for each facing.
std::string DisplayObject::realActionName(const std::string& action, double angle) const
{
    // The angle goes through GetActionAngle first, so facings that share a picture give the same
    // name. In 2D mode without an offset, 30 and 60 both become 22.5, and a turn between them
    // restarts nothing.
    return animatorType_ == ANIMATION_SPRITE_SHEET ? rt::textOf(action, GetActionAngle(angle)) : action;
}

void DisplayObject::face(double angle, double angleOnce)
{
    // The order matters, since GetActionAngle reads angleOnce_ and would otherwise add the offset
    // of the previous action.
    angle_ = rt::toInt(angle);
    angleOnce_ = angleOnce;
    actionAngle_ = GetActionAngle(angle);
}

void DisplayObject::startAction(const std::string& action, double angle, const ActionPlay& how)
{
    // A changed count tells advance and endPlays that frame logic or a callback has started an
    // action, even one of the same name.
    ++starts_;
    const auto oldAction = std::exchange(action_, std::string(action)); // which may be this very text
    const bool isAnother = oldAction != action_;
    // This comes before the frames are looked up, because GetActionDataArr picks the list of a
    // sprite sheet by actionAngle_.
    face(angle, how.angleOnce);

    const int length = GetActionDataArr(action_).size();
    // With 10 frames, a begin of 12 or -1 becomes 0 and an end of 20 becomes 9. animationEndFrame_
    // is exclusive and would then be 10.
    const int begin = how.beginFrame < 0 || how.beginFrame >= length ? 0 : how.beginFrame;
    const int last = how.endFrame < 0 ? length - 1 : std::min(how.endFrame, length - 1);
    animationBeginFrame_ = begin;
    animationEndFrame_ = std::max(last, begin) + 1; // an empty or reversed range holds one frame
    // A restart of the same action without a callback keeps the earlier one, while another action
    // without a callback clears it.
    if (isAnother || how.callback) animationCallback_ = how.callback;
    animationPlayTimesMax = how.times;
    // The first pass over the last frame raises this to 0, so a limit of 0 ends after one pass and
    // a limit of 2 after three.
    animationPlayTimesNow_ = -1;
    goOn_ = how.goOn;

    currentFrame_ = begin;
    isCurrentFrameProcessed_ = false;
    // The clip is chosen before DisplayFrame, which sets the position within it.
    playClip();
    DisplayFrame(begin);
    shadowDirty_ = true;
    // Only later rounds begin here. With a begin of 4 and a forceBeginFirst of 0, the first round
    // runs from 4 and the next ones from 0.
    if (how.forceBeginFirst >= 0) animationBeginFrame_ = std::min(how.forceBeginFirst, animationEndFrame_ - 1);
    UpdateFrameRate();
    if (!simple()) skin.changeWithAction(oldAction);

    // Joints hidden during the old action and a temporary invisibility end with it. A restart
    // under the same name leaves both alone.
    if (isAnother) {
        attacState = rt::toInt(GetFrameData(begin)["attacState"]);
        carried.ShowSkelenSpByName(carried.hideSkeletonArr());
        if (std::exchange(isTmpVisible_, false)) setVisible(true);
    }
    tellChange(oldAction);
}

// A skeleton finds its clip by the url of the record if the descriptor or the record sets
// extendAction, otherwise by the action name. A sprite sheet uses name and actionAngle_, so face
// must have run before.
void DisplayObject::playClip() const
{
    const auto record = totalData_["baseAct"][action_];
    if (auto* animator = skeleton()) {
        const bool isNamedByUrl = totalData_["extendAction"].truthy() || record["extendAction"].truthy();
        animator->play(isNamedByUrl ? rt::toText(record["url"]) : action_);
    } else if (animatorType_ == ANIMATION_SPRITE_SHEET) {
        rt::refCast<rt::scene::SpriteSheetAnimator>(body()->animator())->play(rt::textOf(action_, actionAngle_));
    }
}

void DisplayObject::tellChange(const std::string& oldAction)
{
    static const rt::Key changeAction(WorldEvent::CHANGE_ACTION);
    if (hasEventListener(changeAction))
        dispatchEvent(changeAction, rt::record({{"oldAction", oldAction}, {"newAction", action_}}));
}

int DisplayObject::FrameJump(const rt::Value& jumpInfo, const ActionPlay::Callback& callback, double, bool syn)
{
    // With a rand of 0.3, a draw of 0.5 calls the jump off. This is the one case that returns 0; a
    // jump without an action, or one that PlayAction refuses, still returns 1.
    if (!jumpInfo["rand"].isNothing() && rt::random() > rt::toNumber(jumpInfo["rand"])) return 0;
    if (!jumpInfo["action"].truthy()) return 1;
    PlayAction(rt::toText(jumpInfo["action"]),
               {.angle = double(jumpInfo["angle1"] == "oppo" ? (angle() + 180) % 360 : angle()),
                .beginFrame = rt::toInt(jumpInfo["frame"]),
                .forcePlay = true,
                .times = ActionPlay::ONCE,
                .callback = callback,
                .endFrame = rt::toInt(jumpInfo["endFrame"].orElse(-1)),
                .sync = syn});
    return 1;
}

// --- From frame to frame

int DisplayObject::Update()
{
    const rt::Ref<DisplayObject> alive(this);
    fadeNearMaster();
    // isUpdate keeps a second call from moving the frames again before the flag is cleared.
    const bool moves = hasAnimation_ && !isUpdate && !pause_;
    if (moves) {
        isUpdate = true;
        // A finished action rests on its last frame. Without this check the next pass would raise
        // the count beyond the limit, the two would not be equal again, and the action would loop
        // on.
        const bool isDone = animationPlayTimesMax != -1 && animationPlayTimesMax == animationPlayTimesNow_ &&
                            currentFrame_ == animationEndFrame_ - 1;
        if (!fixedBody && !isDone) advance();
    }
    refreshShadow();
    return moves;
}

void DisplayObject::fadeNearMaster()
{
    // A running fade is left to finish, so a master who crosses the radius meanwhile is noticed
    // only afterwards. A radius of 0 switches the fading off.
    if (alphaRadius_ == 0 || (fade_ && fade_->isRunning())) return;
    const auto master = SceneObject::master.lock();
    if (!master) return;
    // The distance is measured on the ground, without the height.
    const bool isNear = std::hypot(master->x() - x(), master->z() - z()) < alphaRadius_;
    const double wanted = isNear ? alphaRadiusNum : 1;
    if (alpha() == wanted) return;
    fade_ = rt::make<ObjectAttri>(rt::Ref(this), "alpha", AttriTween{.max = wanted, .speed = nearMasterFadeStep});
}

void DisplayObject::dropFade()
{
    // The member is emptied before Release, so that nothing set off by it finds the old fade here.
    if (fade_) std::exchange(fade_, nullptr)->Release();
}

// Every whole frame on the way goes through the logic once; only the last one is shown.
void DisplayObject::advance()
{
    // A negative rate counts as 0, so frames do not run backwards. From 3.6 with a step of 1.5 the
    // target is 5.1: if frame 3 is already processed, 4 and 5 go through the logic and 5.1 is
    // shown.
    const double target = currentFrame_ + std::max(realFrameRate_ * globalFrameRate, 0.0);
    if (!std::isfinite(target)) return; // it has no action yet
    const int first = rt::toInt(currentFrame_) + isCurrentFrameProcessed_, start = starts_;
    // A step that stays within a processed frame, such as 3.2 to 3.7, has a first of 4 beyond the
    // target. The flag then stays set and the logic does not run twice.
    if (first <= target) isCurrentFrameProcessed_ = false;

    for (int whole = first; whole <= target; ++whole) {
        const int frame = rt::toInt(wrapped(whole));
        // After a new action has started, showFrame would write the position of the old one over
        // it, so the step ends here.
        if (ProcessFrame(frame) || starts_ != start || !hasAnimation_) return;
        if (whole == rt::toInt(target)) isCurrentFrameProcessed_ = true;
        const bool isCounted = animationPlayTimesMax != -1 && frame == animationEndFrame_ - 1;
        if (isCounted && ++animationPlayTimesNow_ == animationPlayTimesMax) return endPlays(frame);
    }
    showFrame(wrapped(target));
}

void DisplayObject::endPlays(int frame)
{
    showFrame(frame);
    const int start = starts_;
    // The callback is copied because it may start an action, which replaces animationCallback_
    // while it is still running.
    const auto callback = animationCallback_;
    rt::guarded("DisplayObject", [&] { callback(*this, std::string(action_), angle_, frame); });
    // An action started by the callback takes precedence over going on with this one.
    if (goOn_ && starts_ == start)
        PlayAction(std::string(action_), {.angle = double(angle_), .beginFrame = frame, .forcePlay = true});
}

double DisplayObject::wrapped(double frame) const
{
    if (frame < animationEndFrame_) return frame;
    // With begin 2 and end 10, 11.5 becomes 2 + 1.5 = 3.5. startAction keeps the end above the
    // begin, so the divisor is not 0.
    return animationBeginFrame_ + std::fmod(frame - animationBeginFrame_, animationEndFrame_ - animationBeginFrame_);
}

void DisplayObject::showFrame(double frame)
{
    if (rt::toInt(frame) != rt::toInt(currentFrame_)) shadowDirty_ = true;
    // This has to be set before DisplayFrame, which gets only the whole frame and reads the
    // fraction from here through currentDisplayFrame.
    currentFrame_ = frame;
    DisplayFrame(rt::toInt(frame));
    refreshShadow();
    moveDebugShapes();
}

void DisplayObject::DisplayFrame(int frame)
{
    switch (animatorType_) {
    case ANIMATION_SPRITE_SHEET: return showSheet(frame);
    case ANIMATION_PARTICLE: return bodyContainer_->setRotationY(actionAngle_);
    case ANIMATION_SKELETON:
        // The facing is settled first, as the body is turned by actionAngle_ below. What is
        // carried follows last, once the animator has posed the joints.
        ProcessAngle();
        if (auto* animator = skeleton()) animator->update(currentDisplayFrame() * actionDataFrameScale_);
        body()->setRotationY(actionAngle_);
        carried.follow();
        return;
    default: throw rt::Error(rt::textOf("动画类型错误:", int(animatorType_)));
    }
}

void DisplayObject::showSheet(int frame)
{
    const auto picture = GetActionDataArr(action_)[frame]["body"];
    const auto layout = dataCopy_->textureInfo[picture["textureKey"]], base = picture["baseCoord"];
    // As long as the texture has no layout, the previous picture stays.
    if (layout.isNothing()) return;
    const double width = layout["width"].number(), height = layout["height"].number();
    const double scaleX = rt::finiteOr(picture["scaleX"], 1), scaleY = rt::finiteOr(picture["scaleY"], 1);

    const auto mesh = body();
    const auto plane = rt::refCast<rt::scene::PlaneGeometry>(mesh->geometry());
    if (plane->width() != width) plane->setWidth(width);
    if (plane->height() != height) plane->setHeight(height);
    // The animator counts pictures from 1, the records from 0.
    rt::refCast<rt::scene::SpriteSheetAnimator>(mesh->animator())->gotoAndStop(rt::toInt(currentDisplayFrame()) + 1);
    mesh->setScaleX(scaleX);
    mesh->setScaleY(scaleY);
    // The plane has its origin in its centre, so it is moved until the base point lies on the
    // origin of the container. With width 100, base x 40, no frameX and scale 1, it moves by 50 -
    // 40 = 10.
    bodyContainer_->setPosition({(width / 2 - base["x"].number() - layout["frameX"].number()) * scaleX,
                                 (base["y"].number() + layout["frameY"].number() - height / 2) * scaleY,
                                 -base["z"].number()});

    // Without a billboard or a view the zero vector gives an angle of 0. The absolute z keeps the
    // turn within 90 degrees, so a camera behind the model does not flip the picture: x 10 and z
    // -10 give -45.
    const auto eye = billboard && World::defaultView ? World::defaultView->camera()->position() - position() : Vec3();
    bodyContainer_->setRotationY(-glm::degrees(std::atan2(eye.x, std::abs(eye.z))));
}

double DisplayObject::currentDisplayFrame() const
{
    const auto shown = currentData()["displayFrame"];
    // A displayFrame replaces only the whole part: at 4.25 a displayFrame of 7 gives 7.25, which
    // keeps the motion smooth.
    return shown.isNothing() ? currentFrame_ : rt::toNumber(shown) + currentFrame_ - std::floor(currentFrame_);
}

// --- Facing

void DisplayObject::ProcessAngle()
{
    // The turn is made in one step. targetAngle_ stays as it is, so drawing further frames changes
    // nothing more.
    angle_ = rt::toInt(targetAngle_);
    actionAngle_ = GetActionAngle(angle_);
}

double DisplayObject::GetActionAngle(double angle) const
{
    if (angleMode == ANGLE_MODE_1D) return forceAngle;
    // Only one full turn is taken off, so 300 + 90 gives 30, while a negative sum stays negative.
    if (!std::isnan(angleOnce_) && (angle += angleOnce_) >= 360) angle -= 360;
    if (angleMode == ANGLE_MODE_2D)
        for (const auto& [from, before, shown] : sideFacings)
            if (angle >= from && angle < before) return shown;
    return angle;
}

int DisplayObject::moveAngleMax() const
{
    if (angleMode == ANGLE_MODE_1D) return 1;
    return angleMode == ANGLE_MODE_2D || animatorType_ == ANIMATION_SKELETON ? 0 : 8;
}

// --- Speed

void DisplayObject::setFrameRate(double rate)
{
    frameRate_ = rate;
    UpdateFrameRate();
}

void DisplayObject::SetActionFrameRate(const std::string& action, double rate)
{
    // A rate of 1 is the same as having no entry. realFrameRate_ is not touched here; the new rate
    // counts from the next UpdateFrameRate.
    if (rate == 1)
        actionFrameRate_.erase(action);
    else
        actionFrameRate_[action] = rate;
}

void DisplayObject::UpdateFrameRate()
{
    const auto own = actionFrameRate_.find(action_);
    realFrameRate_ = frameRate_ * (own == actionFrameRate_.end() ? 1 : own->second);
}

// --- The descriptor's records

rt::Value DisplayObject::GetActionDataArr(const std::string& action, double angle, bool checkAngle) const
{
    if (animatorType_ == ANIMATION_NONE && !canShowAction) return {};
    const auto record = totalData_["baseAct"][action];
    if (animatorType_ != ANIMATION_SPRITE_SHEET) return record["show"];
    // NaN stands for the facing now shown. checkAngle is for raw angles, which must first be
    // mapped to one that has pictures.
    if (std::isnan(angle)) angle = actionAngle_;
    return record[rt::textOf("show_", checkAngle ? GetActionAngle(angle) : angle)];
}

rt::Value DisplayObject::GetActionData(const std::string& action, double angle, bool checkAngle) const
{
    if (animatorType_ == ANIMATION_SPRITE_SHEET) return GetActionDataArr(action, angle, checkAngle);
    return animatorType_ == ANIMATION_NONE ? rt::Value() : totalData_["baseAct"][action];
}

int DisplayObject::GetActionFrameLength(const std::string& action) const
{
    const auto frames = GetActionDataArr(action);
    int length = frames.size();
    for (const auto& frame : frames.items()) {
        for (const auto& trigger : frame["fight"]["frame_trigger"].items()) {
            const double rate = rt::toNumber(trigger["frameRate"]);
            // A motion trigger stretches or shortens its own duration. At half the standard rate,
            // a duration of 10 adds (2 - 1) * 10 = 10 frames; at twice the rate it takes 5 away.
            // The check for a rate above 0 keeps the division valid.
            if (trigger["id"] == "motion" && rate > 0)
                length = rt::toInt(length + (DefResObj::standFrameRate / rate - 1) * rt::toNumber(trigger["duration"]));
        }
    }
    return length;
}

// --- Joints

int DisplayObject::GetSkeletonIndex(std::string_view joint) const
{
    return skeleton() ? skeleton()->indexOf(joint) : -1;
}

rt::scene::Vec3 DisplayObject::GetSkeletonPose(int index, const Vec3& position, bool set) const
{
    const auto* animator = skeleton();
    if (!animator || animator->poseJoints() == 0) return position;
    auto pose = animator->joint(index);
    // With set, the point is turned and scaled like the model. The position of the model is not
    // added in either case.
    if (set) {
        pose.appendRotation(angle(), {0, 1, 0});
        pose.appendScale(scaleX(), scaleY(), scaleZ());
    }
    return pose.transform(position);
}

rt::scene::Vec3 DisplayObject::GetSkeletonPoseByName(std::string_view joint, bool set) const
{
    const int index = GetSkeletonIndex(joint);
    return index < 0 ? Vec3() : GetSkeletonPose(index, {}, set);
}

void DisplayObject::setAnimatorSmooth(bool on)
{
    if (auto* animator = skeleton()) animator->smooth = on;
}

} // namespace game::world
