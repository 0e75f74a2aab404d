// What a fighter shows beside his body: bar and name, warnings, and props that look as he does.
#include "world/object/SceneObject.h"

#include "runtime/display/TextMarkup.h"
#include "world/debug/AreaDebug.h"
#include "world/effect/AttackRange.h"
#include "world/effect/MonsterWarn.h"
#include "world/game/GameBase.h"
#include "world/game/GameWorld.h"
#include "world/input/GameUserAiInput.h"
#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/HeadDisplay.h"
#include "world/object/PropData.h"

namespace game::world {

namespace {

constexpr int framesBetweenWarnings = 3, framesBetweenInputTests = 30;
constexpr double belowHeadPoint = 50, seatedShare = 0.7;

} // namespace

// --- The bar and the name

void SceneObject::setShowLifeMode(int mode)
{
    showLifeMode_ = mode;
    if (body() && (mode == SHOW_LIFE_MODE_NEVER || mode == SHOW_LIFE_MODE_ALLWAYS))
        SetShowLife(mode == SHOW_LIFE_MODE_ALLWAYS);
}

void SceneObject::SetShowLife(bool shown, const rt::Ref<rt::Texture>& other)
{
    DelayExec::DeleteDelayAction(std::exchange(hideLifeDelayID_, 0));
    showLife_ = shown && !release_ && !(life_ <= 0);
    if (!showLife_) return head_->hideBar();

    if (const auto& level = SceneManager::instance().currentGame; level && level->contain)
        head_->showBar(*level->contain, isOnMastersSide(), other);
    if (showLifeTime != 0 && showLifeMode_ != SHOW_LIFE_MODE_ALLWAYS && showLifeMode_ != SHOW_LIFE_MODE_CUSTOM)
        hideLifeDelayID_ = DelayExec::DelayCall(showLifeTime, rt::handler(this, [this] { SetShowLife(false); }));
    UpdateLife();
    DisplayFrameExtension();
}

void SceneObject::UpdateLife()
{
    if (!showLife_) return;
    if (life_ <= 0) return SetShowLife(false);
    head_->setLife(life_, maxLife_);
}

// Both words are found first, for a name may hold "level".
std::string SceneObject::TitleOf(std::string_view format) const
{
    std::map<std::size_t, std::pair<std::string_view, std::string>, std::greater<>> words;
    words[format.find("name")] = {"name", rt::escapeMarkup(name)};
    words[format.find("level")] = {"level", rt::toText(level)};
    std::string title(format);
    for (const auto& [place, word] : words)
        if (place != format.npos) title.replace(place, word.first.size(), word.second);
    return title;
}

void SceneObject::UpdateName(const std::string& title, const rt::Ref<rt::Sprite>& contain)
{
    if (totalData().isNothing()) return;
    head_->showName(title, *contain);
    DisplayFrameExtension();
}

HeadDisplay& SceneObject::head() const { return *head_; }

void SceneObject::ReleaseName() { head_->releaseName(); }

void SceneObject::ShowUI(const rt::Ref<rt::Sprite>& sprite) { head_->sprite = sprite; }

void SceneObject::HideUI()
{
    if (head_->sprite) std::exchange(head_->sprite, nullptr)->setVisible(false);
}

void SceneObject::DisplayFrameExtension() const
{
    if (head_->isEmpty()) return;
    if (!visible() || (isInFrustumActive && isInFrustumCash) || !isInFrustum()) return head_->setVisible(false);
    const auto seen = CameraProject({x(), headHeight() + extensionSpY - belowHeadPoint, z()});
    head_->place(seen.x, seen.y);
}

double SceneObject::headHeight() const
{
    const auto box = body() ? bound() : std::nullopt;
    const double tall = box ? (box->max.y - box->min.y) * scaleY() : 0;
    if (animatorType() == ANIMATION_NONE) return y() + tall;

    double seat = y() + GetSkeletonPose(1).y;
    if (const auto* saddle = horse() ? pointer()->parent() : nullptr)
        seat = saddle->sceneTransform().transform(Vec3()).y;
    const auto given = GetActionDataArr(action_)[rt::toInt(currentFrame())]["extras"]["headNameOffset"]["y"];
    return seat + (given.isNumber() ? given.number() * scaleY() : tall * (horse() ? seatedShare : 1));
}

// --- Warnings

void SceneObject::DisplayFrame(int frame)
{
    DisplayObject::DisplayFrame(frame);
    if (isInFrustumActive) isInFrustumCash = isInFrustum();
    if (frame % framesBetweenWarnings == 0) warn(frame);
}

void SceneObject::warn(int frame)
{
    if (journey.holdsInput() || isReleasing_ || !isAlive() || !body() || groupID_.empty()) return;
    if (!master.lock() || isOnMastersSide()) return;
    if (ignoMonsterWarn) {
        getDistance();
        getSuperEnemyDistance();
    } else if (showLifeMode_ == SHOW_LIFE_MODE_CUSTOM) {
        monsterWarn().ShowMonsterLife();
    } else if (frame % framesBetweenInputTests == 0 && input_ && !rt::refCast<GameUserAiInput>(input_)) {
        monsterWarn().ShowMonsterLife(true);
    }
}

MonsterWarn& SceneObject::monsterWarn()
{
    if (!monsterWarn_) monsterWarn_ = rt::make<MonsterWarn>(*this);
    return *monsterWarn_;
}

void SceneObject::calmDown()
{
    if (monsterWarn_) std::exchange(monsterWarn_, nullptr)->Release();
}

double SceneObject::getDistance()
{
    if (masterObjTmpArr_.empty())
        for (const auto& other : SceneManager::instance().fighters())
            if (other->isOnMastersSide() && other->isAlive()) masterObjTmpArr_.emplace_back(other);

    minMasterDis = noDistance;
    for (const auto& known : masterObjTmpArr_)
        if (const auto other = known.lock(); other && other->valid() && other->aiValid && other->isAlive())
            minMasterDis = std::min(minMasterDis, MathFun::groundDistance2(position(), other->position()));
    if (minMasterDis == noDistance) masterObjTmpArr_.clear();
    return minMasterDis;
}

double SceneObject::getSuperEnemyDistance() { return minSuperEnemyDis = GameWorld::getSuperEnemyDistance(id); }

void SceneObject::ShowAttackRange(int mode, const std::string& action, const std::string& type)
{
    if (release_) return;
    if (!attackRange_) attackRange_ = rt::make<AttackRange>(*this);
    attackRange_->show(mode, action.empty() ? action_ : action, type);
}

void SceneObject::HideAttackRange(const rt::Value& reason)
{
    if (attackRange_) attackRange_->hide();
    dispatchEvent(WorldEvent::HIDE_ATTACK_ARRANGE, reason);
}

void SceneObject::SetFutureShowState(const rt::Value& state)
{
    if (const auto kind = state["AIControlType"]; !kind.isNothing()) {
        if (kind != "warnMusic") return;
        state.set("monsterId", id);
        if (const auto player = master.lock()) player->dispatchEvent(WorldEvent::FUTURESHOWSTATE, state);
        return;
    }
    if (!state["type"].isNothing()) dispatchEvent(WorldEvent::FUTURESHOWSTATE, state);
    if (state["hide"].truthy())
        HideAttackRange(state);
    else if (!state["action"].isNothing() && !state["mode"].isNothing())
        ShowAttackRange(rt::toInt(state["mode"]), state["action"].text(), state["showAttackRangeType"].text());
}

void SceneObject::setDebug_showArea(bool show)
{
    if (debug_Area) std::exchange(debug_Area, nullptr)->ReleaseArea();
    if (show) debug_Area = rt::make<AreaDebug>();
}

void SceneObject::releaseShown()
{
    HideUI();
    setDebug_showArea(false);
    calmDown();
    if (attackRange_) std::exchange(attackRange_, nullptr)->hide();
    showLife_ = false;
    head_->Release();
}

// --- Looks

void SceneObject::setVisible(bool visible)
{
    DisplayObject::setVisible(visible);
    if (!outfit.isVisibilityKept()) outfit.SetPropVisible(visible);
    head_->setVisible(visible);
}

void SceneObject::setAlpha(double alpha)
{
    DisplayObject::setAlpha(alpha);
    outfit.forModels([&](DisplayObject& model) { model.setAlpha(alpha); });
    head_->setAlpha(alpha);
}

void SceneObject::setReveal(int state)
{
    reveal_ = state;
    SetRevealXrayMethod(state == REVEAL_HIDDEN && (isOnMastersSide() || !revealEnable) ? REVEAL_SILHOUETTE : state);
    dispatchEvent(WorldEvent::SETREVEAL);
}

void SceneObject::setUseShadow(int mode)
{
    DisplayObject::setUseShadow(mode);
    outfit.shareLights();
}

void SceneObject::SetLightShadows(bool on, const std::string& meshID, bool yMeshOnly)
{
    DisplayObject::SetLightShadows(on, meshID, yMeshOnly);
    outfit.shareLights();
}

void SceneObject::SetLightPicker(bool on, const std::string& meshID, bool yMeshOnly)
{
    DisplayObject::SetLightPicker(on, meshID, yMeshOnly);
    outfit.shareLights();
}

void SceneObject::AddMethod(const rt::Ref<Method>& method)
{
    outfit.forModels([&](DisplayObject& model) { model.AddMethod(method); });
    DisplayObject::AddMethod(method);
}

void SceneObject::RemoveMethod(const rt::Ref<Method>& method)
{
    outfit.forModels([&](DisplayObject& model) { model.RemoveMethod(method); });
    DisplayObject::RemoveMethod(method);
}

void SceneObject::SetMaterialAttri(const rt::Key& attribute, const rt::Value& value, const std::string& meshID,
                                   int subMesh)
{
    const bool fitsOnlyTheBody = attribute.text() == "specularMap" || attribute.text() == "normalMap";
    if (!fitsOnlyTheBody) outfit.forModels([&](DisplayObject& model) { model.SetMaterialAttri(attribute, value); });
    DisplayObject::SetMaterialAttri(attribute, value, meshID, subMesh);
}

} // namespace game::world
