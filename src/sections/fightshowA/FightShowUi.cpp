#include "sections/fightshowA/FightShowUi.h"

#include "basic/usrdtsystem/UCityList.h"
#include "runtime/scene/Pools.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/camera/FightCamera.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/light/FightLight.h"
#include "world/lib/FightShowFrame.h"

namespace game {

namespace {

using rt::Value;
using Vec3 = FightShowUi::Vec3;

constexpr int tipFrames = 100;
constexpr int citiesOfBeginner = 5, beginnersKeepTime = 3000; // of models: he soon fights with the same generals

FightShowUi::Shot shotOf(const Value& entry)
{
    if (!entry.truthy()) return {};
    if (entry.isArray()) return {{field::pointOf(entry[0]), field::pointOf(entry[1])}};
    return {{field::pointOf(entry["pos"]), field::pointOf(entry["look"])}};
}

double facingOf(const Fighter& role) { return role.startAngle; }

} // namespace

void FightShowUi::init(const Value& fight, const rt::Handler<void()>& ready, const rt::Ref<rt::Sprite>& roleLayer,
                       const rt::Ref<rt::scene::View>& view)
{
    if (fight.isNothing() || !roleLayer || !view || view_) return;
    view_ = view;
    roleLayer_ = roleLayer;
    initCallBack_ = ready;
    barState_ = FighterBar::PLAIN;
    scene_ = rt::make<FightScene>();
    scene_->init(FightData::fightSceneUrl(), view);
    refreshTeamPos();

    view->backgroundAlpha = 0;
    view->mouseEnabled = view->mouseChildren = false;
    view->x = view->y = 0;
    view->setWidth(UiBaseConfig::stageW());
    view->setHeight(UiBaseConfig::stageH());
    scParCtn_ = rt::scene::Pools::containers().take();
    view->scene()->addChild(scParCtn_);

    auto& camera = FightCamera::instance();
    camera.start(view);
    camera.canMoveCamera = sceneData()["canMoveCamera"].truthy();
    if (sceneData()["canMoveCamera"].isNothing()) camera.setPostionArr(sceneData()["postionArr"]);
    initTouches();
    building_.afterFrames(1, rt::handler(this, &FightShowUi::initTeam));
}

void FightShowUi::refreshTeamPos()
{
    const auto scene = sceneData();
    FighterTeam::layOut(scene);
    FightLight::instance().follow(scene["light"]);

    auto& camera = FightCamera::instance();
    camera.lookAt = field::pointOr(scene["look"], FightCamera::lookAtAll);
    camera.postion = field::pointOr(scene["postion"], FightCamera::postionAll);
    camera.cfgOverLookZ = scene["overLookZ"].number();
    camera.fieldOfView = rt::toNumber(scene["fieldOfView"].orElse(FightCamera::DEFAULTFOV));

    showBing = scene["showBing"].truthy();
    if (!scene["showBing"].isNothing()) extendBingSc = rt::toNumber(scene["extendBingSc"].orElse(1));
    noEnterMove = scene["noEnterMove"].truthy();
    showSkillAni = scene["showSkillAni"].orElse(true).truthy();
    moveShowRun = scene["moveShowRun"].truthy();
    soundVolChange = scene["soundVolChange"];
}

void FightShowUi::initTeam()
{
    teams_.resize(std::size_t(FightData::nowTeamArr().size()));
    for (int team = 0; team < int(teams_.size()); ++team)
        refreshTeam(team, true);
    world::FightShowFrame::instance().addLastFun(rt::handler(this, &FightShowUi::onFrame));
    initCallBack_();
    Notice::addEventListener(NAME, "fightChangePos", rt::handler(this, &FightShowUi::changePosOk));
}

void FightShowUi::onFrame()
{
    scene_->update();
    for (std::size_t team = 0; team < teams_.size(); ++team)
        rt::Ref(teams_[team])->update();
    if (wordRole_) --wordFrame_ < 0 ? hideRoleTip() : placeRoleTip();
}

void FightShowUi::dispose()
{
    if (!view_) return;
    building_.cancel();
    hideRoleTip();
    disposeTouches();
    std::exchange(scene_, nullptr)->dispose();
    const bool isBeginner = UCityList::instance().getCityNum(UserData::pveKey(), UserData::uid()) <= citiesOfBeginner;
    for (const auto& team : std::exchange(teams_, {})) {
        if (!team) continue;
        if (team->teamFlag() == FighterTeam::SELF && isBeginner) team->releaseTime = beginnersKeepTime;
        team->dispose();
    }
    rt::scene::Pools::containers().giveBack(std::exchange(scParCtn_, nullptr));
    FightCamera::instance().stop();
    view_ = nullptr;
    roleLayer_ = nullptr;
    world::FightShowFrame::instance().remFrameFun(rt::handler(this, &FightShowUi::onFrame));
}

Vec3 FightShowUi::project(const Vec3& point) const { return view_ ? view_->project(point) : Vec3(); }

// --- What the battlefield says

Value FightShowUi::entryOf(std::string_view kind, const Fighter& role) const
{
    return sceneData()[rt::textOf(kind, role.isMyFighter() ? "Self" : "Other", role.pos)];
}

FightShowUi::Shot FightShowUi::getAttackCameraArr(const Fighter& role) const { return shotOf(entryOf("atk", role)); }

FightShowUi::Shot FightShowUi::getTalkCameraPos(const Fighter& role) const { return shotOf(entryOf("talk", role)); }

FightShowUi::Shot FightShowUi::getAttackCameraByPos(const Fighter& attacker, const rt::Ref<Fighter>& target) const
{
    if (!target) return {};
    const auto own = attacker.isMyFighter() ? rt::textOf(attacker.pos, "_") : "";
    return shotOf(sceneData()["attackMoveCamera"][rt::textOf("pos", own, target->pos)]);
}

FightShowUi::Shot FightShowUi::getMoveCameraByPos(const Fighter& attacker, const rt::Ref<Fighter>& target) const
{
    if (!target || !attacker.isMyFighter()) return {};
    return shotOf(sceneData()["attackMoveCamera"][rt::textOf("move", attacker.pos, "_", target->pos)]);
}

// --- Finding

rt::Ref<FighterTeam> FightShowUi::teamAt(int team) const
{
    return std::size_t(team) < teams_.size() ? teams_[std::size_t(team)] : nullptr;
}

rt::Ref<Fighter> FightShowUi::getObjectByInt(int pos, int team) const
{
    const auto found = teamAt(team);
    return found ? found->getObjectByFlag(pos) : nullptr;
}

rt::Ref<Fighter> FightShowUi::getObjectByFlag(int pos, const std::string& teamId) const
{
    for (const auto& team : teams_)
        if (team && team->teamId() == teamId) return team->getObjectByFlag(pos);
    return {};
}

rt::Ref<Fighter> FightShowUi::getObjectByGid(const rt::Key& genId, int team) const
{
    for (const auto& one : teams_)
        if (const auto role = one && (team == -1 || one == teamAt(team)) ? one->getObjectByGid(genId) : nullptr)
            return role;
    return {};
}

Fighters FightShowUi::getExistFigherByTeam(int team, bool withDead) const
{
    const auto found = teamAt(team);
    return found ? found->getExistFigher(withDead) : Fighters();
}

rt::Ref<Fighter> FightShowUi::getExistZhanLiByTeam(int team) const
{
    const auto living = getExistFigherByTeam(team);
    return living.empty() ? nullptr
                          : *std::ranges::max_element(living, {}, [](const auto& role) { return role->getZhanli(); });
}

std::optional<Vec3> FightShowUi::getTeamCenPos(int team) const
{
    const auto found = teamAt(team);
    return found ? std::optional(found->getCenPos()) : std::nullopt;
}

Vec3 FightShowUi::getObjectPos(const Fighter& role, bool reset, Nearby where)
{
    const auto step = field::ahead(facingOf(role)) * 200;
    if (where == TO_ONE_SIDE || where == TO_THE_OTHER)
        return role.startVec +
               field::ahead(facingOf(role) + ((where == TO_ONE_SIDE) == role.isMyFighter() ? -13 : 13)) * 250;
    const auto base = reset ? role.startVec : role.position() + step;
    return where == FAR_IN_FRONT ? base + step : base;
}

Vec3 FightShowUi::getObjectMissPos(const Fighter& role) { return role.position() - field::ahead(facingOf(role)) * 150; }

std::optional<rt::Point> FightShowUi::getRolePoint(int pos, int team) const
{
    const auto role = getObjectByInt(pos, team);
    if (!role) return {};
    const auto seen = project(role->position());
    return {{seen.x, seen.y}};
}

std::optional<rt::Point> FightShowUi::getRoleGuidClickVec(bool self, const rt::Key& genId) const
{
    for (const auto& role : getExistFigherByTeam(self ? FightData::myTeamIndex() : FightData::enemyTeamIndex())) {
        if (!role->curGeneral() || role->curGeneral()->id() != genId) continue;
        const auto seen = project(role->position() + Vec3(0, 105, 0));
        return {{seen.x, seen.y}};
    }
    return {};
}

// --- Whole teams

void FightShowUi::refreshTeam(int team, bool force)
{
    const auto now = FightData::fightData()["nowTeam"][team], start = FightData::fightData()["startTeam"][team];
    if (now.isNothing() || std::size_t(team) >= teams_.size()) return;
    auto& filed = teams_[std::size_t(team)];
    if (filed && !force) return filed->refreshData(now, start);
    if (filed) filed->dispose();
    filed = rt::make<FighterTeam>();
    filed->setData(now, start, scParCtn_, FightData::isMyTeam(team) ? FighterTeam::SELF : FighterTeam::OTHER);
}

void FightShowUi::refreshTeamData(int team) const
{
    const auto now = FightData::fightData()["nowTeam"][team];
    if (const auto found = teamAt(team); found && now.truthy())
        found->updateData(now, FightData::fightData()["startTeam"][team]);
}

void FightShowUi::swapPos(int team, int pos, int other, bool reset) const
{
    if (const auto found = teamAt(team)) found->swapPos(pos, other, reset);
}

void FightShowUi::playActionByTeam(int team, const std::string& action) const
{
    eachOf(team, [&](Fighter& role) { role.PlayAction(action); });
}

void FightShowUi::setRolePosByTeam(int team, int offset) const
{
    eachOf(team, [&](Fighter& role) { role.setRolePos(offset); });
}

void FightShowUi::hideTeamChance(int team) const
{
    eachOf(team, [](Fighter& role) { role.hideChance(); });
}

void FightShowUi::setBarState(int state)
{
    barState_ = state;
    for (const int team : {0, 1})
        eachOf(team, [&](Fighter& role) { role.setBarState(state); });
}

void FightShowUi::setDownState(int state) const
{
    for (const int team : {0, 1})
        eachOf(team, [&](Fighter& role) { role.setDownState(state); });
}

void FightShowUi::resetAllPos() const
{
    for (const auto& team : teams_)
        if (team) team->resetAllPos();
}

void FightShowUi::setTeamWin(int team) const
{
    refreshTeamData(FightData::myTeamIndex());
    refreshTeamData(FightData::enemyTeamIndex());
    const auto winners = teamAt(team);
    if (!winners) return;
    for (const auto& one : FightData::isMyTeam(team) ? teams_ : decltype(teams_)()) {
        one->each([](Fighter& role) {
            role.setOver();
            role.setBarState(FighterBar::HIDDEN);
        });
        one == winners ? one->hideDie() : one->hideAll();
    }
    winners->setWin();
}

void FightShowUi::setSceneWin(bool win) const
{
    if (scene_) scene_->showOver(win);
}

// --- A few words over a fighter

void FightShowUi::showRoleTip(const rt::Ref<Fighter>& role, const std::string& text)
{
    if (!role || text.empty()) return;
    wordBubble_ = WordBubble::borrow();
    FightShowA::instance().topSprite()->addChild(wordBubble_.ref());
    wordRole_ = role;
    wordTip_ = text;
    wordFrame_ = tipFrames;
    placeRoleTip();
}

void FightShowUi::placeRoleTip() const
{
    const auto head = wordRole_->getCameraV3d();
    wordBubble_->showAutoSetWordBubble(wordTip_, head.x, head.y, UiBaseConfig::verSpace1());
}

void FightShowUi::hideRoleTip()
{
    wordBubble_.reset();
    wordRole_ = nullptr;
}

} // namespace game
