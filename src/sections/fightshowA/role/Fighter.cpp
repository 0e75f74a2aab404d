#include "sections/fightshowA/role/Fighter.h"

#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConGenSkillBase.h"
#include "runtime/value/Json.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/effects/manager/TurnManager.h"
#include "sections/fightshowA/light/FightLight.h"
#include "sections/fightshowA/server/ServerFight.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/configure/Configures.h"
#include "world/lib/FightShowFrame.h"

namespace game {

namespace {

using rt::Value;
using world::FightShowFrame;

struct StateLook
{
    const char *attribute, *particle;
    double scale, offsetY;
    bool staggers;
};
constexpr StateLook stateLooks[Fighter::STATES] = {{"stateVertigo", "qmlz135", 4, 210, true},
                                                   {"stateSilence", "qmlz191", 0.6, 40, false},
                                                   {"stateBurning", "qmlz156", 0.75, 0, false},
                                                   {"stateConfusion", "qmlz160", 0.7, 165, true}};

constexpr int walkStep = 15, walkFrames = 20, usualGrade = 4, bowSkill = 1;
constexpr double fadeStep = 0.1, chanceUnderstated = 0.05;

Value particleOf(const char* name, double scale, double offsetY, int time = OwnParticle::forEver)
{
    return rt::record({{"name", name}, {"scale", scale}, {"offsetY", offsetY}, {"time", time}});
}

bool isUsedUp(const Value& skill, const Value& row)
{
    const int allowed = rt::toInt(row["useTimes"]);
    return allowed > 0 && rt::toInt(skill["useTimes"]) >= allowed + rt::toInt(skill["useTimesAdd"]);
}

} // namespace

const rt::Key Fighter::FIGHTERSTATECHANGE{"FIGHTERSTATECHANGE"};

// --- Coming and going

void Fighter::setData(const Value& genData, const Value& startData)
{
    if (startData.isRecord() && startData["grade"].isNothing()) startData.set("grade", usualGrade);
    standVec = startVec;
    GenBase::setData(genData, startData);
    listSkills(startData_);
    choosePlainAttack();
}

void Fighter::ParseResourcePlayOK()
{
    GenBase::ParseResourcePlayOK();
    if (!curGeneral()) return;
    FightLight::instance().setLight(*this);
    if (!FightShowUi::instance().walksIn()) return becomeReady();
    setAside_ = realAction();
    PlayAction(ACTION_RUN);
    setRolePos((isMyFighter() ? -walkStep : walkStep) * walkFrames);
    FightShowFrame::instance().addFrameFun(rt::handler(this, &Fighter::walkIn));
}

void Fighter::walkIn()
{
    setRolePos((isMyFighter() ? -walkStep : walkStep) * (walkFrames - walked_));
    if (walked_++ < walkFrames) return;
    FightShowFrame::instance().remFrameFun(rt::handler(this, &Fighter::walkIn));
    PlayAction(setAside_);
    becomeReady();
}

void Fighter::becomeReady()
{
    makeBar();
    placeBar();
    setReBlood(0);
    checkState();
}

void Fighter::makeBar()
{
    if (bar_) return;
    bar_ = rt::make<FighterBar>();
    bar_->init(FightShowUi::instance().roleLayer(), maxHp(), hp(), genName(), isMyFighter() ? 0 : 1);
    bar_->setShowState(FightShowUi::instance().barStateOfNewcomers());
}

void Fighter::updateData(const Value& genData, const Value& startData)
{
    if (!hasSkillList_ || startData_.isNothing()) return;
    genData_ = genData;
    startData_ = startData;
    if (curGeneral() && genData_["expAdd"].truthy()) {
        genData_.set("exp", startData_["exp"].number() + genData_["expAdd"].number());
        showRecord(genData_);
    }
    listSkills(genData_);
    refreshNowBlood();
    checkState();
}

int Fighter::Update()
{
    placeBar();
    placeChance();
    return GenBase::Update();
}

void Fighter::Release(double resourceKeepTime)
{
    if (release_) return;
    setState(VERTIGO, false);
    for (const auto step : {&Fighter::walkIn, &Fighter::fade})
        FightShowFrame::instance().remFrameFun(rt::handler(this, step));
    if (downMark_) TurnManager::returnOneTurnMesh(std::exchange(downMark_, nullptr));
    if (bar_) std::exchange(bar_, nullptr)->dispose();
    chanceLabel_.reset();
    chance_.reset();
    upAction.clear();
    states_ = {};
    selected_ = {};
    dltAllBufferParticles();
    GenBase::Release(resourceKeepTime);
}

// --- In his team

int Fighter::posIndex() const
{
    const auto found = std::ranges::find(teamPosArr, pos);
    return found == teamPosArr.end() ? 0 : int(found - teamPosArr.begin());
}

bool Fighter::isMyFighter() const { return genData_.owner() == FightData::myTeamObj().uid(); }

std::string Fighter::genName() const
{
    if (startData_["name"].truthy()) return rt::toText(startData_["name"]);
    return curGeneral() ? curGeneral()->name() : "";
}

// --- Moving

void Fighter::standAt(const Vec3& place)
{
    standVec = place;
    moveTo(place);
    if (squad()) squad()->follow(place);
}

void Fighter::restoreReady()
{
    if (life) PlayAction(isCanAttack() ? ACTION_READY : "vertigo", {.forcePlay = true});
}

// --- Skills

void Fighter::listSkills(const Value& archer)
{
    hasSkillList_ = true;
    jinengArr.clear();
    const auto skills = genData_["skillList"].orElse(startData_["skillList"]);
    for (int i = 0; i < skills.size(); ++i) {
        const auto skill = skills[i], row = ConGenSkillBase::instance().getSkillConfig(keyOf(skill["id"]));
        if (!row.isRecord() || (row["weaponType"] == bowSkill && archer["arrow"] != 1) || isUsedUp(skill, row))
            continue;
        const int dot = rt::toInt(row["dot"]);
        jinengArr.push_back({.index = i,
                             .id = keyOf(skill["id"]),
                             .costDot = dot > 0 ? std::max(dot - rt::toInt(genData_["bnsSkillDot"]), 0) : 0,
                             .name = textOrEmpty(row["name"]),
                             .shuxing = rt::toInt(row["element"]),
                             .lv = rt::toText(skill["level"].orFalsy(""))});
    }
}

void Fighter::setJiId(int chosen)
{
    jiId_ = chosen;
    if (std::size_t(chosen) < jinengArr.size()) lastSkillId_ = jinengArr[std::size_t(chosen)].id;
}

int Fighter::getJiIdBySkillId(const rt::Key& skillId) const
{
    const auto found = std::ranges::find(jinengArr, skillId, &Jineng::id);
    return found == jinengArr.end() ? -1 : int(found - jinengArr.begin());
}

void Fighter::setLastSkillId() { getJiIdBySkillId(lastSkillId_) < 0 ? choosePlainAttack() : setSkillId(lastSkillId_); }

void Fighter::choosePlainAttack() { setSkillId(startData_.hasWit() ? "sk10002" : "sk10001"); }

const Fighter::Jineng* Fighter::nowJinengObj() const
{
    return jinengArr.empty() ? nullptr : &jinengArr[std::size_t(std::max(getJiIdBySkillId(lastSkillId_), 0))];
}

const Fighter::Jineng* Fighter::chosenSkill(std::string_view asker)
{
    if (!hasSkillList_)
        Log::pushLogToNet(rt::textOf(asker, ":this gen has not jinengArr:", rt::json::write(startData_)));
    if (std::size_t(jiId_) >= jinengArr.size()) setJiId(0);
    return jinengArr.empty() ? nullptr : &jinengArr[std::size_t(jiId_)];
}

rt::Key Fighter::selectedSkillId()
{
    const auto* skill = chosenSkill("selectedSkillId");
    return skill ? skill->id : rt::Key();
}

int Fighter::getJiCostDot()
{
    const auto* skill = chosenSkill("getJiCostDot");
    return skill ? skill->costDot : 0;
}

// --- Strength

void Fighter::refreshNowBlood()
{
    if (!bar_) return;
    bar_->setMaxHp(maxHp());
    bar_->setHp(hp());
}

void Fighter::setReBlood(double lost)
{
    if (isOver_ || !bar_) return;
    bar_->setHp(bar_->hp() - lost);
    setBingHpScale(bar_->maxHp() > 0 ? bar_->hp() / bar_->maxHp() : 0);
}

void Fighter::setLieState()
{
    PlayAction(ACTION_LIE, {.angle = double(angle()), .forcePlay = true});
    testBaseParticles();
    hideAllState();
    hideSelected();
    hideBing();
    FightShowFrame::instance().addFrameFun(rt::handler(this, &Fighter::fade));
}

void Fighter::fade()
{
    opacity_ -= fadeStep;
    setAlpha(std::max(opacity_, 0.0));
    if (bar_) bar_->setAlpha(opacity_);
    if (opacity_ > fadeStep / 2) return;
    setVisible(false);
    FightShowFrame::instance().remFrameFun(rt::handler(this, &Fighter::fade));
}

void Fighter::setOver()
{
    FightShowFrame::instance().remFrameFun(rt::handler(this, &Fighter::walkIn)); // it has ended before he came
    if (bar_) bar_->remFrameFun();
    takeBow(false);
    isOver_ = true;
}

void Fighter::showBing()
{
    GenBase::showBing();
    if (squad() && !isMyFighter()) squad()->wear("PIC1.PNG");
    life ? setReBlood(0) : hideBing();
}

// --- States and buffers

void Fighter::checkState()
{
    if (life) checkBuffers();
    for (int state = 0; life && state < STATES; ++state)
        setState(State(state), ServerFight::hasState(genData_, stateLooks[state].attribute) != 0);
    if (!genData_.hasFallen() || !life) return;
    setBarState(FighterBar::PLAIN);
    life = 0;
    setLieState();
}

// For one who enters in the middle of a fight, and after a list of commands that was passed over.
void Fighter::checkBuffers()
{
    auto gone = buffers_;
    for (const auto& buffer : genData_["buffer"].items()) {
        if (buffer["time"] == 0 && !buffers_.contains(keyOf(buffer["id"]))) continue;
        if (!gone.erase(keyOf(buffer["id"]))) addBuffer(keyOf(buffer["id"]), buffer["action"]);
    }
    for (const auto& [bufferId, states] : gone)
        dltBuffer(bufferId);
}

void Fighter::setState(State state, bool isOn)
{
    if (isIn(state) == isOn || release_) return;
    const auto& look = stateLooks[state];
    states_[state] =
        isOn ? OwnParticle(particleOf(look.particle, look.scale, look.offsetY), pointer(), this) : OwnParticle();
    testBaseParticles();
    if (look.staggers) restoreReady();
    Notice::dispatchEvent(FIGHTERSTATECHANGE, rt::Ref(this));
}

void Fighter::hideAllState()
{
    for (int state = 0; state < STATES; ++state)
        setState(State(state), false);
    buffers_.clear();
    dltAllBufferParticles();
}

void Fighter::addBuffer(const rt::Key& bufferId, const Value& actions)
{
    auto particle = Configures::getConfigure("buffer", NAME)[bufferId]["particle"];
    if (particle.truthy()) {
        particle = particle.isText() ? rt::record({{"name", particle}}) : rt::deepCopy(particle);
        particle.set("time", particle["time"].orFalsy(OwnParticle::forEver));
        addBufferParticle(bufferId, particle);
    }
    std::vector<State> brought;
    for (const auto& action : actions.items())
        for (int state = 0; state < STATES; ++state)
            if (action["name"] == stateLooks[state].attribute) brought.push_back(State(state));
    buffers_[bufferId] = brought;
    for (const auto state : brought)
        setState(state, true);
}

void Fighter::dltBuffer(const rt::Key& bufferId)
{
    dltBufferParticle(bufferId);
    const auto buffer = buffers_.extract(bufferId);
    if (!buffer) return;
    for (const auto state : buffer.mapped())
        setState(state, std::ranges::any_of(
                            buffers_, [&](const auto& other) { return std::ranges::count(other.second, state); }));
}

void Fighter::addBufferParticle(const rt::Key& bufferId, const Value& particle)
{
    if (release_ || !bufferParticles_.try_emplace(bufferId, particle, pointer(), this).second) return;
    testBaseParticles();
}

void Fighter::dltBufferParticle(const rt::Key& bufferId)
{
    if (bufferParticles_.erase(bufferId)) testBaseParticles();
}

void Fighter::testBaseParticles()
{
    const bool isMarked = std::ranges::any_of(states_, [](const auto& particle) { return bool(particle); });
    life && !isMarked && bufferParticles_.empty() ? showBaseParticles() : hideBaseParticles();
}

// --- Marks

void Fighter::setBarState(int state)
{
    if (bar_) bar_->setShowState(state);
}

void Fighter::placeBar() const
{
    if (!bar_) return;
    const double height = extScale() * (extScale() < 1 ? 1.15 : 1) * lifeBarExtY();
    const auto seen = FightShowUi::instance().project(position() + Vec3(0, height, 0));
    bar_->setXY(seen.x, seen.y);
    bar_->setVisible(visible() && seen.z > 0);
}

Fighter::Vec3 Fighter::getCameraV3d() const
{
    return FightShowUi::instance().project(position() + Vec3(0, (squad() ? extScale() * 0.9 : 1) * lifeBarExtY(), 0));
}

void Fighter::showSelected()
{
    if (!selected_ && !release_) selected_ = {particleOf("qmlz238", 1.6, 3), downContain(), this};
    selected_.setVisible(true);
}

void Fighter::setChance(double chance)
{
    if (!bar_) return;
    if (!chance_) {
        for (auto* text : {&chanceLabel_, &chance_}) {
            *text = QmTextfield::borrow(isMyFighter() ? QmTFStyle::battleData_TF5 : QmTFStyle::battleData_TF4);
            (*text)->setHAlign("center");
            FightShowUi::instance().roleLayer().addChild(text->ref());
        }
        chance_->setType(1);
    }
    if (chance > 0.25 && chance != 1) chance -= chanceUnderstated;
    chanceLabel_->setText(say(isMyFighter() ? "fightShowA_chenggong1" : "fightShowA_mingzhong1"));
    chance_->setText(rt::textOf(rt::toInt(chance * 100 + 1e-6), "%"));
    chanceLabel_->setVisible(true);
    chance_->setVisible(true);
    setBarState(FighterBar::NAMED);
    placeChance();
}

void Fighter::placeChance() const
{
    if (!chance_ || !chance_->visible()) return;
    chance_->moveTo(bar_->x() - chance_->width() / 2, bar_->upY() - chanceLabel_->height());
    chanceLabel_->moveTo(bar_->x() - chanceLabel_->width() / 2, chance_->y() - chance_->height());
}

void Fighter::hideChance()
{
    setBarState(FighterBar::PLAIN);
    if (!chance_) return;
    chanceLabel_->setVisible(false);
    chance_->setVisible(false);
}

void Fighter::setDownState(int state)
{
    if (release_ || std::exchange(downState_, state) == state) return;
    if (state > 0 && !downMark_) {
        downMark_ = TurnManager::getOneTurnMesh(state - 1);
        downMark_->setY(4);
        downContain()->addChild(downMark_);
    }
    if (state > 0) TurnManager::setKind(*downMark_, state - 1);
    downMark_->setVisible(state > 0);
}

void Fighter::playChangeActionEffect()
{
    if (!release_)
        world::BaseParticle::createParticle(particleOf("qmlz133", 1.3, horse() ? -50 : 0, 5), pointer(), this);
}

} // namespace game
