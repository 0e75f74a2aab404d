#include "world/object/fighter/Signs.h"

#include "runtime/display/TextMarkup.h"
#include "world/debug/AreaDebug.h"
#include "world/effect/AttackRange.h"
#include "world/effect/MonsterWarn.h"
#include "world/game/GameBase.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/object/HeadDisplay.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr double belowHeadPoint = 50, seatedShare = 0.7;

} // namespace

Signs::Signs(SceneObject& fighter) : fighter_(fighter), head_(rt::make<HeadDisplay>()) {}

Signs::~Signs() = default;

NamedFields<Signs> Signs::named()
{
    static constexpr NamedField<Signs> fields[] = {{"showLifeTime", &Signs::showLifeTime_},
                                                   {"extensionSpY", &Signs::extensionSpY_}};
    return fields;
}

void Signs::Release()
{
    DelayExec::DeleteDelayAction(std::exchange(hideLifeDelayID_, 0));
    HideUI();
    setDebug_showArea(false);
    calmDown();
    if (attackRange_) std::exchange(attackRange_, nullptr)->hide();
    showLife_ = false;
    head_->Release();
}

// --- Over his head

void Signs::setShowLifeMode(int mode)
{
    showLifeMode_ = mode;
    if (fighter_.body() && (mode == SHOW_LIFE_MODE_NEVER || mode == SHOW_LIFE_MODE_ALLWAYS))
        SetShowLife(mode == SHOW_LIFE_MODE_ALLWAYS);
}

void Signs::SetShowLife(bool shown, const rt::Ref<rt::Texture>& other)
{
    DelayExec::DeleteDelayAction(std::exchange(hideLifeDelayID_, 0));
    showLife_ = shown && !fighter_.isReleased() && !fighter_.isDead();
    if (!showLife_) return head_->hideBar();

    if (const auto& level = SceneManager::instance().currentGame; level && level->contain)
        head_->showBar(*level->contain, fighter_.isOnMastersSide(), other);
    if (showLifeTime_ != 0 && showLifeMode_ != SHOW_LIFE_MODE_ALLWAYS && showLifeMode_ != SHOW_LIFE_MODE_CUSTOM)
        hideLifeDelayID_ = DelayExec::DelayCall(showLifeTime_, rt::handler(&fighter_, [this] { SetShowLife(false); }));
    UpdateLife();
    follow();
}

void Signs::UpdateLife()
{
    if (!showLife_) return;
    if (fighter_.isDead()) return SetShowLife(false);
    head_->setLife(fighter_.life(), fighter_.maxLife());
}

// Both words are found first, for a name may hold "level".
std::string Signs::TitleOf(std::string_view format) const
{
    std::map<std::size_t, std::pair<std::string_view, std::string>, std::greater<>> words;
    words[format.find("name")] = {"name", rt::escapeMarkup(fighter_.name)};
    words[format.find("level")] = {"level", rt::toText(fighter_.level)};
    std::string title(format);
    for (const auto& [place, word] : words)
        if (place != format.npos) title.replace(place, word.first.size(), word.second);
    return title;
}

void Signs::UpdateName(const std::string& title, const rt::Ref<rt::Sprite>& contain)
{
    if (fighter_.totalData().isNothing()) return;
    head_->showName(title, *contain);
    follow();
}

void Signs::ReleaseName() { head_->releaseName(); }

void Signs::ShowUI(const rt::Ref<rt::Sprite>& sprite) { head_->sprite = sprite; }

void Signs::HideUI()
{
    if (head_->sprite) std::exchange(head_->sprite, nullptr)->setVisible(false);
}

HeadDisplay& Signs::head() const { return *head_; }

void Signs::follow() const
{
    if (head_->isEmpty()) return;
    if (!fighter_.visible() || (fighter_.isInFrustumActive && fighter_.isInFrustumCash) || !fighter_.isInFrustum())
        return head_->setVisible(false);
    const auto seen =
        fighter_.CameraProject({fighter_.x(), headHeight() + extensionSpY_ - belowHeadPoint, fighter_.z()});
    head_->place(seen.x, seen.y);
}

double Signs::headHeight() const
{
    const auto box = fighter_.body() ? fighter_.bound() : std::nullopt;
    const double tall = box ? (box->max.y - box->min.y) * fighter_.scaleY() : 0;
    if (fighter_.animatorType() == ANIMATION_NONE) return fighter_.y() + tall;

    double seat = fighter_.y() + fighter_.GetSkeletonPose(1).y;
    if (const auto* saddle = fighter_.horse() ? fighter_.pointer()->parent() : nullptr)
        seat = saddle->sceneTransform().transform({}).y;
    const auto given = fighter_.GetActionDataArr(
        fighter_.action())[rt::toInt(fighter_.currentFrame())]["extras"]["headNameOffset"]["y"];
    return seat + (given.isNumber() ? given.number() * fighter_.scaleY() : tall * (fighter_.horse() ? seatedShare : 1));
}

// --- Warnings

void Signs::warn(double distance)
{
    if (showLifeMode_ == SHOW_LIFE_MODE_CUSTOM) monsterWarn().ShowMonsterLife(distance);
}

MonsterWarn& Signs::monsterWarn()
{
    if (!monsterWarn_) monsterWarn_ = rt::make<MonsterWarn>(fighter_);
    return *monsterWarn_;
}

void Signs::calmDown()
{
    if (monsterWarn_) std::exchange(monsterWarn_, nullptr)->Release();
}

// --- On the ground

void Signs::ShowAttackRange(int mode, const std::string& action, const std::string& type)
{
    if (fighter_.isReleased()) return;
    if (!attackRange_) attackRange_ = rt::make<AttackRange>(fighter_);
    attackRange_->show(mode, action.empty() ? fighter_.action() : action, type);
}

void Signs::HideAttackRange(const rt::Value& reason)
{
    if (attackRange_) attackRange_->hide();
    fighter_.dispatchEvent(WorldEvent::HIDE_ATTACK_ARRANGE, reason);
}

void Signs::showBlow(int frame) const
{
    if (attackRange_) attackRange_->update(frame);
}

void Signs::endBlow() const
{
    if (attackRange_) attackRange_->hide();
}

void Signs::setDebug_showArea(bool show)
{
    if (debug_Area_) std::exchange(debug_Area_, nullptr)->ReleaseArea();
    if (show) debug_Area_ = rt::make<AreaDebug>();
}

void Signs::showAreas() const
{
    if (debug_Area_) debug_Area_->UpdateArea(fighter_);
}

} // namespace game::world
