// The events of a level. A record says: when something of this "type" happens, and its "condition" holds, run this
// "action" list. Each action has a "type" too, and may have a "delay" in steps.
//
//     gameInit, gameInitProcessbarHide, win, failed
//     init, die, hit, hited, catch, input     of its "target", which is its owner unless it names one
//     timer                                   every "interval" steps since it was added, "repeat" times
//     the types of the table below            when those keys agree
//
// All but timers stay until an action removes them by their "id".
#include "world/camera/Camera.h"
#include "world/constant/DefResObj.h"
#include "world/game/GameCopyBase.h"
#include "world/input/InputBase.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/object/Master.h"
#include "world/object/Monster.h"

namespace game::world {

namespace {

constexpr std::string_view EVENT_CHECK_ID[] = {"init", "die", "hit", "hited", "input", "catch"};

constexpr std::pair<std::string_view, const char*> matchKeys[] = {{"sceneStop", "sceneStopID"},
                                                                  {"sceneArea", "sceneAreaID"},
                                                                  {"sceneArea", "in"},
                                                                  {"staticTime", "staticTimeID"},
                                                                  {"staticTime", "static"},
                                                                  {"playScript", "scriptID"},
                                                                  {"playScriptOver", "scriptID"},
                                                                  {"setMap", "className"},
                                                                  {"areaClear", "areaID"},
                                                                  {"input", "key"},
                                                                  {"changeObjectAttriOver", "eventID"}};

constexpr int beforeOthers = 1, levelWithDoubleSouls = 13, levelWithoutSouls = 18;
constexpr auto soulProp = "prop600";

bool isOfObject(const rt::Value& record) { return SceneObject::isIn(EVENT_CHECK_ID, record["type"].text()); }

bool keysAgree(const rt::Value& record, const rt::Value& env)
{
    return std::ranges::all_of(matchKeys, [&, type = record["type"]](const auto& row) {
        return type != row.first || rt::looseEquals(record[row.second], env[row.second]);
    });
}

void countUp(const rt::Value& counts, const std::string& id, double by = 1)
{
    counts.set(id, counts[id].number() + by);
}

DisplayObject& senderOf(const rt::Event& event) { return dynamic_cast<DisplayObject&>(*event.target); }

rt::Value removalAtDeath()
{
    return rt::record(
        {{"type", "die"}, {"action", rt::array({rt::record({{"type", "removeObject"}, {"id", "self"}})})}});
}

} // namespace

// --- Adding and removing records

void GameCopyBase::PutEventInType(const rt::Value& record, const std::string& owner)
{
    const auto type = rt::toText(record["type"]);
    if (!event_.has(type)) event_.set(type, rt::array());
    if (isOfObject(record) && record["target"].isNothing()) record.set("target", owner);
    event_[type].push(record);
    if (type != "timer") return;

    const double interval = std::max(record["interval"].number(), 1.0);
    record.set("period",
               interval * (record["timeType"] == 1 ? DefResObj::standPeriod : DefResObj::instance().framePeriod));
    record.set("startTime", SceneManager::instance().playedTime());
    record.set("count", 0);
    record.set("add", 0);
    if (record["showTimer"].truthy())
        DoActionArr(rt::array({rt::record({{"type", "showTimer"}, {"time", interval}})}), rt::record());
}

void GameCopyBase::InitEvent()
{
    for (const auto& record : config["gameLevel"]["event"].items()) {
        const bool failsAtDeath = record["type"] == "die" && record["action"][0]["type"] == "failed";
        isMasterDieFailed |= failsAtDeath;
        PutEventInType(failsAtDeath ? removalAtDeath() : record, masterData_->id);
    }
    listenForLists();
}

void GameCopyBase::InitMonsterEvent(MonsterData& record)
{
    record.event = rt::deepCopy(record.gameData["event"].orElse(rt::array()));
    bool staysWhenDead = record.gameData["isBoss"].truthy();
    for (const auto& own : record.event.items())
        staysWhenDead |= own["type"] == "die";
    if (!staysWhenDead) record.event.push(removalAtDeath());
    AddEvent(record.event, record.id);
    listenForLists(); // again: the hero may have another input by now, and its listener leaves with the first notice
}

void GameCopyBase::AddEvent(const rt::Value& records, const std::string& owner)
{
    for (const auto& record : records.items())
        PutEventInType(record, owner);
}

void GameCopyBase::RemoveEvent(const rt::Value& ids)
{
    const auto removeFirst = [&](const rt::Value& id) {
        for (const auto& list : event_.items())
            for (int place = 0; place < list.size(); ++place)
                if (rt::looseEquals(list[place]["id"], id)) return void(list.removeAt(place));
    };
    for (const auto& id : ids.items())
        removeFirst(id);
}

void GameCopyBase::ReleaseSingleEvent(const rt::Value& records)
{
    for (const auto& record : records.items())
        if (const auto list = event_[record["type"]]; list.isArray() && list.indexOf(record) >= 0)
            list.removeAt(list.indexOf(record));
}

void GameCopyBase::AddTime(const rt::Value& ids, double ms)
{
    for (const auto& timer : event_["timer"].items())
        if (ids.isArray() && ids.indexOf(timer["id"]) >= 0) countUp(timer, "add", ms);
}

void GameCopyBase::holdShownTimers(double ms)
{
    for (const auto& timer : event_["timer"].items())
        if (timer["showTimer"].truthy()) countUp(timer, "add", ms);
}

// --- Running them

void GameCopyBase::RaiseEvent(const char* type, const rt::Value& env)
{
    if (const auto list = event_[type]; list.size() > 0) ProcessEvent(list, env);
}

void GameCopyBase::announce(const char* notice, const char* type, const rt::Value& env)
{
    dispatchEvent(notice, env);
    RaiseEvent(type, env);
}

rt::Value GameCopyBase::envOf(const std::string& target) const
{
    return rt::record({{"uid", maData["id"]}, {"target", target.empty() ? rt::Value() : target}});
}

// Actions may add and remove records, so the list is walked again until nothing has acted.
void GameCopyBase::ProcessEvent(const rt::Value& list, const rt::Value& env)
{
    static const rt::Key processed("processed");
    for (const auto& record : list.items())
        record.set(processed, false);
    const auto raiser = env["target"];

    for (bool hasActed = true; std::exchange(hasActed, false);)
        for (int place = 0; place < list.size(); ++place) {
            const auto record = list[place];
            if (record[processed].truthy()) continue;
            record.set(processed, true);
            if ((isOfObject(record) && !rt::looseEquals(record["target"], raiser)) || !keysAgree(record, env)) continue;
            if (record["type"] == "timer") {
                if (!isTimerDue(record, env)) continue;
                if (!(record["count"].number() < record["repeat"].number())) list.removeAt(place--);
            }

            env.set("self", record["target"]);
            if (!isOfObject(record)) env.set("target", record["target"]);
            if (record["condition"].truthy() && !CheckCondition(record["condition"], env)) continue;
            DoActionArr(record["action"], env);
            hasActed = true;
        }
}

bool GameCopyBase::isTimerDue(const rt::Value& record, const rt::Value& env) const
{
    const double elapsed =
        SceneManager::instance().playedTime() - record["add"].number() - record["startTime"].number();
    const int periods = rt::toInt(elapsed / record["period"].number());
    if (periods <= record["count"].number()) return false;
    record.set("count", periods);
    env.set("timerCount", periods);
    return true;
}

void GameCopyBase::DoActionArr(const rt::Value& list, const rt::Value& env)
{
    for (const auto& record : list.items()) {
        const auto known = actions_.find(record["type"].text());
        if (known == actions_.end()) continue;
        const auto run = [this, fun = known->second, record, env] {
            rt::guarded("GameCopyBase", [&] { fun({*this, record, env}); });
        };
        const double delay = record["delay"].number() * DefResObj::instance().frameRateScale;
        delay == 0 ? run() : void(DelayExec::DelayCall(delay, rt::handler(this, run)));
    }
}

std::string GameCopyBase::GetRealID(const rt::Value& id, const rt::Value& env) const
{
    if (const auto hero = SceneObject::master.lock(); hero && hero->valid() && id == "uid") return hero->id;
    return rt::toText((id == "uid" || id == "target" || id == "self" ? env[id] : id).orElse(""));
}

// --- What raises them: the level and the scene

void GameCopyBase::listenForLists()
{
    for (const auto* outcome : {WorldEvent::GAME_WIN, WorldEvent::GAME_FAILED})
        addEventListener(outcome, rt::handler(this, &GameCopyBase::OnOutcome));
    for (const auto* talk : {WorldEvent::SCRIPT_START, WorldEvent::SCRIPT_OVER})
        SceneManager::instance().addEventListener(talk, rt::handler(this, &GameCopyBase::OnScript));
    addEventListener(WorldEvent::SET_MAP, rt::handler(this, &GameCopyBase::OnSetMap));
    if (const auto hero = SceneObject::master.lock(); hero && hero->input())
        hero->input()->addEventListener(WorldEvent::GUIDE_PLAY_SKILL_OVER,
                                        rt::handler(this, &GameCopyBase::OnGuidePlaySkillOver));
}

void GameCopyBase::OnGameInitOk() { RaiseEvent("gameInit", envOf({})); }

void GameCopyBase::OnEnterFrame()
{
    goOnWithErrands();
    RaiseEvent("timer", envOf({}));
}

void GameCopyBase::OnOutcome(const rt::Event& event)
{
    removeEventListener(WorldEvent::GAME_COMPLETE, rt::handler(this, &GameCopyBase::OnGameInitOk));
    RaiseEvent(event.type == rt::Key(WorldEvent::GAME_WIN) ? "win" : "failed", envOf({}));
}

void GameCopyBase::OnScript(const rt::Event& event)
{
    const auto env = envOf({});
    env.set("scriptID", event.data["id"]);
    event.type == rt::Key(WorldEvent::SCRIPT_START) ? announce(WorldEvent::SCRIPT_START, "playScript", env)
                                                    : announce(WorldEvent::SCRIPT_OVER, "playScriptOver", env);
}

void GameCopyBase::OnSetMap(const rt::Event& event) { RaiseEvent("setMap", rt::record({{"className", event.data}})); }

void GameCopyBase::OnGuidePlaySkillOver(const rt::Event& event)
{
    event.target->removeEventListener(event.type, rt::handler(this, &GameCopyBase::OnGuidePlaySkillOver));
    announce(WorldEvent::GUIDE_PLAY_SKILL_OVER, "guidePlaySkillOver", rt::record());
}

// --- The hero's place

void GameCopyBase::SetMasterForGame(bool listens)
{
    const auto hero = SceneObject::master.lock();
    const rt::EventHandler listener = rt::handler(this, &GameCopyBase::OnMasterPlace);
    for (const auto* notice : {WorldEvent::SCENE_LINE, WorldEvent::SCENE_AREA, WorldEvent::STATIC})
        if (hero) listens ? hero->addEventListener(notice, listener) : hero->removeEventListener(notice, listener);
}

void GameCopyBase::OnMasterPlace(const rt::Event& event)
{
    const auto env = envOf(senderOf(event).id);
    if (event.type == rt::Key(WorldEvent::SCENE_LINE)) {
        env.set("sceneStopID", event.data);
        return announce(WorldEvent::SCENE_LINE, "sceneStop", env);
    }
    for (const auto* key : {"sid", "in", "static"})
        env.set(key, event.data[key]);
    const bool isZone = event.type == rt::Key(WorldEvent::SCENE_AREA);
    env.set(isZone ? "sceneAreaID" : "staticTimeID", event.data["id"]);
    isZone ? announce(WorldEvent::SCENE_AREA, "sceneArea", env) : announce(WorldEvent::STATIC, "staticTime", env);
}

// --- Its objects

void GameCopyBase::listenTo(DisplayObject& object, bool listens)
{
    using Self = GameCopyBase;
    static constexpr std::pair<const char*, void (Self::*)(const rt::Event&)> ofFighters[] = {
        {WorldEvent::SETDIE, &Self::OnSetDie},
        {WorldEvent::DIE, &Self::OnDie},
        {WorldEvent::HIT, &Self::OnHit},
        {WorldEvent::HITED, &Self::OnHited},
        {WorldEvent::SETREVEAL, &Self::OnSetReveal}};

    const auto listen = [&](const char* notice, const rt::EventHandler& listener, int priority) {
        listens ? object.addEventListener(notice, listener, priority) : object.removeEventListener(notice, listener);
    };
    listen(WorldEvent::COMPLETE, rt::handler(this, &Self::OnCreate), 0);
    if (dynamic_cast<SceneObject*>(&object))
        for (const auto& [notice, listener] : ofFighters)
            listen(notice, rt::handler(this, listener), beforeOthers);
}

void GameCopyBase::OnHit(const rt::Event& event) { announce(WorldEvent::HIT, "hit", envOf(senderOf(event).id)); }

void GameCopyBase::OnSetReveal(const rt::Event& event) { dispatchEvent(WorldEvent::SETREVEAL, senderOf(event).id); }

void GameCopyBase::OnInput(const rt::Event& event)
{
    const auto fighter = dynamic_cast<InputBase&>(*event.target).target();
    if (!fighter) return;
    const auto env = envOf(fighter->id);
    env.set("key", event.data);
    announce(WorldEvent::COMBINE_KEY, "input", env);
}

// The boss of an area takes all of it with him.
void GameCopyBase::OnHited(const rt::Event& event)
{
    const rt::Ref struck(dynamic_cast<SceneObject*>(event.target));
    if (struck == SceneObject::master.lock()) hitedBlood_ += event.data["life"].number();
    announce(WorldEvent::HITED, "hited", envOf(struck->id));

    const auto boss = struck->isAlive() ? nullptr : GetMonsterDataFromID(struck->id);
    if (!boss || !boss->gameData["clearArea"].truthy()) return;
    for (const auto& record : std::vector(monster))
        if (const auto other = rt::refCast<Monster>(record->displayObj);
            other && other->isAlive() && record->gameData["areaID"] == boss->gameData["areaID"])
            other->Hited({.attacker = event.data["attacker"].as<SceneObject>(),
                          .blood = rt::toInt(std::ceil(other->life())),
                          .pos = other->position()});
}

void GameCopyBase::OnSetDie(const rt::Event& event)
{
    const rt::Ref falling(dynamic_cast<SceneObject*>(event.target));
    if (const auto& camera = SceneManager::instance().camera;
        camera && rt::refCast<Master>(falling) && falling->isOnMastersSide())
        camera->setTarget(falling);
    if (const auto type = other_["gameType"]; falling->flySoulNum != 0 && type != levelWithoutSouls)
        countUp(monsterCensusObj["prop"], soulProp, falling->flySoulNum * (type == levelWithDoubleSouls ? 2 : 1));
}

void GameCopyBase::OnDie(const rt::Event& event)
{
    const rt::Ref fallen(dynamic_cast<SceneObject*>(event.target));
    if (const auto& camera = SceneManager::instance().camera; camera && camera->target() == fallen)
        camera->setTarget(SceneObject::master.lock());
    countUp(monsterDie_, fallen->id);
    countUp(monsterClassDie_, fallen->classID);

    const auto record = GetMonsterDataFromID(fallen->id); // his events may remove it
    announce(WorldEvent::DIE, "die", envOf(fallen->id));
    if (record && rt::refCast<Monster>(fallen)) checkArea(*record);
}

void GameCopyBase::checkArea(const MonsterData& fallen)
{
    const auto area = fallen.gameData["areaID"];
    bool isClear = true;
    for (const auto& record : monster) {
        if (record->gameData["areaID"] != area || monsterDie_[record->id].truthy()) continue;
        const bool neverComes = fallen.gameData["clearArea"].truthy() && !record->displayObj;
        neverComes ? monsterDie_.set(record->id, 1) : void(isClear = false);
    }
    if (!isClear) return;
    const auto env = envOf({});
    env.set("areaID", area);
    announce(WorldEvent::AREA_CLEAR, "areaClear", env);
}

void GameCopyBase::OnPropCatch(const rt::Event& event)
{
    countUp(monsterDie_, senderOf(event).id);
    announce(WorldEvent::CATCH, "catch", envOf(senderOf(event).id));
}

// --- The census

void GameCopyBase::AddCensusIdBySCE(const DisplayObject& object)
{
    if (dynamic_cast<const Monster*>(&object) && !object.censusId.empty())
        countUp(monsterCensusObj["monster"], object.censusId);
}

int GameCopyBase::UseGameGetProp(const std::string& id, int num, bool iskou)
{
    const double held = monsterCensusObj["prop"][id].number();
    if (!iskou && (held == 0 || held < num)) return 1;
    countUp(monsterCensusObj[iskou ? "lostprop" : "prop"], id, iskou ? num : -num);
    return 0;
}

} // namespace game::world
