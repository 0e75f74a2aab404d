// How the hero and the monsters are made from the records of a level. A kind of monster says:
//
//     type              "DisplayObject": it does not fight. "Master": one of the hero's team. Else a monster
//     url, gid          its role, or the general whom it shows
//     id                under which its deaths are counted
//     life, attack (or atk), defence (or def), speed, ...      see SceneObject::InitFightAttri
//     isAttack, isBeAttacked       without these it neither strikes nor can be struck
//     input             "ArcadeInput", "GameUserAiInput", or none
//     skill, speciality, roleid, scale, colorMatrix, showName, heightArea, and what the tables here name
#include "basic/usrdtsystem/general/General.h"
#include "runtime/app/App.h"
#include "runtime/value/Random.h"
#include "world/camera/Camera.h"
#include "world/constant/DefResObj.h"
#include "world/core/Fight.h"
#include "world/game/GameCopyBase.h"
#include "world/input/ArcadeInput.h"
#include "world/input/GameUserAiInput.h"
#include "world/lib/Collision.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"
#include "world/object/Master.h"
#include "world/object/Monster.h"
#include "world/utils/Config.h"

namespace game::world {

namespace {

using Names = std::span<const char* const>;

// What is taken over under the same name, where a record has it.
// clang-format off
constexpr const char* ofHero[] = {
    "name", "headPic", "level", "groupID", "comboType", "frameRate", "skillBufferTime", "skillBufferSpeed",
    "yuanFenLevel", "deify", "grade", "wushuangTime", "wushuangFrameRateFactor", "wushuangGlobalFrameRateFactor",
    "wushuangValueAttackFactor", "wushuangValueDefenceFactor", "wushuangSpeedFactor", "yuanZhuFree"};
// These come from masterRecord(), the hero's entry in the level, while ofHero is read from maData
// and ofHeroOnMap from the map's own record. A name put in the wrong list would be looked up in a
// record that may not have it.
constexpr const char* ofHeroInLevel[] = {"noAttackGroupID", "stopAtForbidden"};
constexpr const char* ofHeroOnMap[] = {"angleMode", "useShadow", "propLightPicker"};
constexpr const char* ofAnyKind[] = {"billboard", "angleMode", "frameRate", "alphaRadius"};
constexpr const char* ofAnyEntry[] = {"rotationX", "rotationZ"};
constexpr const char* ofFighterKind[] = {
    "name", "headPic", "groupID", "noAttackGroupID", "propLightPicker", "breakOffEnemyWeight", "yuanFenLevel",
    "showLifeMode", "noHitedLife", "extensionSpY", "attackOutOther", "attackOutSelf", "hitPacent",
    "wushuangFrameRateFactor", "wushuangGlobalFrameRateFactor", "wushuangValueAttackFactor",
    "wushuangValueDefenceFactor", "wushuangTime", "yuanZhuFree", "isCanRun", "comboType", "uid", "warnAngle",
    "attackWalkShadow", "beAimed", "revealState", "stepState", "moveByOther", "bodyExtY", "isBeAttackFly", "element",
    "hasHitAction", "flySoulNum", "deify", "grade", "isHit", "canBeRide", "canRide", "stopAtForbidden",
    "isInFrustumActive"};
constexpr const char* ofFighterEntry[] = {"fly", "activeAreas", "markV3d", "guardDis", "character", "isRandom", "areaID"};
constexpr const char* ofMonsterKind[] = {"armorLife", "defendReduction", "defendReductionTime"};
constexpr const char* ofMonsterEntry[] = {"isBoss", "repeat"};
// clang-format on

constexpr std::pair<const char*, int DisplayObject::*> wholeNumbers[] = {
    {"aiValid", &DisplayObject::aiValid},
    {"smallMapShowType", &DisplayObject::smallMapShowType},
    {"xRayNoActive", &DisplayObject::xRayNoActive},
    {"isShowAll", &DisplayObject::isShowAll}};

// The records give plain distances and the fighter keeps their squares: a warnDis of 300 is stored
// as 90000. Code that reads these fields has to compare them with squared distances.
constexpr const char* squaredDistances[] = {"warnDis", "attackDis", "canAttackDis"};

struct Gift
{
    // The name serves twice, as the key in the valueCfg row and as the field of the fighter that
    // grows. The family firm has two entries, so one quality of it can raise both unDmgFactor and
    // unDmg.
    const char *family, *flag, *name; // a quality of the family has the flag, and its level so much more of that name
};
constexpr Gift gifts[] = {{"mercy", "valueCfg", "suckBlood"},
                          {"rage", "wushuangFactor", "wushuangFactor"},
                          {"firm", "unDmgFactor", "unDmgFactor"},
                          {"firm", "unDmg", "unDmg"},
                          {"brave", "doubleAttack", "doubleAttack"}};

// Each number is a single bit, and 127 below contains all of them. A role that is not listed keeps
// the immunity that the fighter already has.
constexpr std::pair<std::string_view, int> elementImmuneByRole[] = {
    {"0", 64}, {"1", 8}, {"2", 4}, {"3", 32}, {"4", 16}};
constexpr int immuneToAll = 127, teamMateOnSmallMap = 5, recordedLevel = 10, xRayDelay = 1000;

// What the record lacks stays as it is in the object, so defaults survive, and where two calls
// name the same field the later one wins.
void copy(Names names, const rt::Value& record, rt::Object& object)
{
    for (const auto* name : names)
        if (const auto value = record[name]; !value.isNothing()) object.set(name, value);
}

// The role itself goes to any model, the rest only to fighters. Role "5" draws no crits but has no
// row in the immunity table. For a monster, setUpFighter copies hasHitAction afterwards, so a kind
// that states it overrides the 0 set here for role "2".
void ResetRoleId(const std::string& role, DisplayObject& model)
{
    model.roleid = role;
    auto* fighter = dynamic_cast<SceneObject*>(&model);
    if (!fighter) return;
    for (const auto& [id, immune] : elementImmuneByRole)
        if (id == role) fighter->elementImmune = immune;
    if (role == "1" || role == "5") fighter->skills.drawNoCrits();
    if (role == "2") fighter->hasHitAction = 0, fighter->set("jumpByOther", false);
}

// Asks has() first, so that a record that says false turns the light off, while one that says
// nothing leaves the model alone. The hero is lit by the map's record, everyone else by the kind.
void light(DisplayObject& model, const rt::Value& record)
{
    if (record.has("lightShadows")) model.SetLightShadows(record["lightShadows"].truthy());
    if (record.has("lightPicker")) model.SetLightPicker(record["lightPicker"].truthy());
}

void dress(DisplayObject& model, const rt::Value& kind)
{
    if (!kind["roleid"].isNothing()) ResetRoleId(rt::toText(kind["roleid"]), model);
    // A scale of 0 would make the model vanish, so it counts as not given.
    if (const double scale = kind["scale"].number(); scale != 0) model.setScale(scale, scale, scale);
    copy(ofAnyKind, kind, model);
    // The model's present value is the fallback, so a kind without the name changes nothing. For
    // members of the hero's team setUpFighter later replaces smallMapShowType.
    for (const auto& [name, field] : wholeNumbers)
        model.*field = rt::toInt(kind[name].orElse(model.*field));
    model.setUseShadow(rt::toInt(kind["useShadow"].orElse(DisplayObject::SHADOW_PLANE)));
    light(model, kind);

    model.censusId = rt::toText(kind["censusId"].orElse(""));
    model.allowParticle = kind["allowParticle"].orElse(true).truthy();
    model.alphaRadiusNum = rt::finiteOr(kind["alphaRadiusNum"], model.alphaRadiusNum);
    if (kind.has("heightAreaWeight")) model.heightAreas.setHeightAreaWeight(kind["heightAreaWeight"].number());
    if (kind.has("shadowScale")) model.shadowScale = kind["shadowScale"].number();
    if (kind.has("shadowScaleFix")) model.shadowScaleFix = kind["shadowScaleFix"].number();

    std::vector<double> matrix;
    for (const auto& number : kind["colorMatrix"].items())
        matrix.push_back(number.number());
    // A colour matrix has four rows of five numbers. A list of another length, the empty one of a
    // kind without colorMatrix included, is ignored.
    if (matrix.size() == 20) model.selfColorMatrixMethod = rt::make<rt::scene::ColorMatrixMethod>(matrix);
}

// The area is chosen once for each entry.
rt::scene::Vec3 randomPlace(const rt::Value& entry, rt::scene::Vec3 place)
{
    const auto areas = entry["activeAreas"];
    if (rt::toInt(entry["isRandom"]) == 0 || areas.size() == 0) return place;
    // The index is written into the entry, so a later call for the same entry draws a new point
    // but stays within the same area.
    if (!entry.has("activeAreasIndex")) entry.set("activeAreasIndex", rt::randomIndex(areas.size()));
    const auto area = areas[rt::toInt(entry["activeAreasIndex"])];
    // The area's x is its lower edge: with x 100, width 50 and a draw of 0.5 the fighter stands at
    // 125. An area without y keeps the height of the place passed in.
    place.x = area["x"].number() + area["width"].number() * rt::random();
    if (area.has("y")) place.y = area["y"].number() + area["height"].number() * rt::random();
    place.z = area["z"].number() + area["depth"].number() * rt::random();
    return place;
}

} // namespace

// --- The hero

void GameCopyBase::ActiveMaster()
{
    // InitMaster creates masterData_, so a call before that step does nothing. Later calls come
    // through ActiveMonster, when the record it is given is this one.
    if (!masterData_) return;
    const auto hero = rt::make<Master>(other_["gameType"] == recordedLevel);
    // The exchange hands back the old flag and sets it in one go, so only the first hero is placed
    // on the map and listened to for COMPLETE. A later one does not run OnInitMasterOk, and so
    // does not restart the loading steps.
    const bool isFirst = !std::exchange(hasMadeMaster_, true);
    masterData_->displayObj = hero;
    hero->activeMaster = isFirst;
    setUpMaster(*hero);
    if (isFirst) {
        SetMasterForMap(*hero);
        // Both listeners are in place before load() is called, so a model that is ready or fails
        // at once is not missed.
        hero->addEventListener(WorldEvent::COMPLETE, rt::handler(this, &GameCopyBase::OnInitMasterOk));
        hero->addEventListener(WorldEvent::LOAD_ERROR, rt::handler(this, [this] { failToLoad("no hero"); }));
    }
    listenTo(*hero, true);
    try {
        load(*hero, maData["url"].text(), {.meshType = masterMeshType});
    } catch (const rt::Error& error) {
        // The return leaves the hero out of the scene and without fight attributes, since both
        // come only after a load that did not throw.
        return failToLoad(error.text());
    }
    SceneManager::instance().AddObject(hero);
    hero->attributes.InitFightAttri(maData);
}

// The order matters in two places. makeUnshakable follows ResetRoleId because both write
// elementImmune and the wider immunity has to win, and ResetSkillBuff follows the copying of
// ofHero because a learnt skill replaces skillBufferTime.
void GameCopyBase::setUpMaster(Master& hero) const
{
    hero.id = masterData_->id;
    hero.setMouseEnabled(true);
    copy(ofHero, maData, hero);
    copy(ofHeroInLevel, masterRecord(), hero);
    ResetRoleId(maData["roleid"].text(), hero);
    hero.signs.setShowLifeMode(SHOW_LIFE_MODE_NEVER);
    makeUnshakable(hero);
    ResetSkillBuff(maData["skill"], hero);
    ResetSpecialSkill(maData["speciality"], hero);
    hero.general = maData["gen"].as<General>();
    hero.loadParam = maData["loadParam"];
    // Each degree of difficulty takes a tenth off the factor: a difDegree of 2 gives 0.8.
    hero.attackAreaFactor = 1 - 0.1 * difDegree;
    hero.showMoveDir = other_["arrow"].orElse(1) == 1;
    if (other_["masterChar"].isText()) hero.tmpChar = other_["masterChar"].text();
}

void GameCopyBase::SetMasterForMap(SceneObject& hero) const
{
    const auto& map = Map::instance();
    const auto record = map.data()["master"];
    const auto asked = Collision::pointOf(other_["postion"]);
    // The asked place is used only if it is given, can be walked on and passes IsArrived for this
    // hero. Otherwise he starts where the map's record puts him.
    const bool takesAsked = other_["postion"].truthy() && map.IsCanMove(asked.x, asked.y, asked.z) &&
                            map.IsArrived(asked, asked, hero.id).can;
    hero.ActiveXrayMethod();
    hero.SetPosition(takesAsked ? asked : Collision::pointOf(record), true, true);
    copy(ofHeroOnMap, record, hero);
    light(hero, record);
}

// Runs when the first hero's model is complete. It makes him known as SceneObject::master, which
// masterPlace, placeTeam and giveInput read, then sets up his input and the camera.
void GameCopyBase::OnInitMasterOk(const rt::Event& event)
{
    const rt::Ref hero(dynamic_cast<Master*>(event.target));
    // Removed at once, so that a further COMPLETE of the same model does not set him up a second
    // time.
    hero->removeEventListener(WorldEvent::COMPLETE, rt::handler(this, &GameCopyBase::OnInitMasterOk));
    SceneObject::master = hero.get();
    hero->SetPosition(hero->position(), true, true);
    SetMasterInput(config["userInput"].text());
    if (const auto& camera = SceneManager::instance().camera) {
        camera->setTarget(hero);
        Master::xNoRetreat = camera->xNoRetreat;
        Master::zNoRetreat = camera->zNoRetreat;
    }
    // Later, when all that the hero carries is loaded.
    rt::App::instance().after(xRayDelay, rt::handler(hero.get(), [model = hero.get()] { model->ActiveXrayMethod(); }));

    // Fetched after SetMasterInput, so that the button settings below reach the input that was
    // chosen there.
    const auto input = hero->handleInput();
    // The level's attackPeriod is only a switch. The number itself comes from the fight settings,
    // with 6 where they have none.
    if (other_["attackPeriod"].truthy())
        input->ChangeButtonPeriod("attack", rt::toInt(Fight::instance().fightConfig["attackPeriod"].orElse(6)));
    other_["jump"].truthy() ? input->EnableButton("jump") : input->DisableButton("jump");
    if (masterRecord().has("slide")) input->setSlide(masterRecord()["slide"].truthy());
    // He is held for as long as the level is not ready; if initOK_ is already set, he is free at
    // once.
    hero->hold(SceneObject::AT_START, !initOK_);

    dispatchEvent(WorldEvent::MASTER_COMPLETE);
    // With "now" InitMaster left the loading to wait for this model, so the chain is taken up
    // again here. Otherwise it went on without him, and calling the step again would load
    // everything twice.
    if (masterRecord()["showType"] == "now") return HideTextBeforeInitMonster();
    SetMasterForGame(true); // he comes when the level has begun
}

// --- What heroes and monsters have alike

void GameCopyBase::makeUnshakable(SceneObject& fighter) const
{
    // Applies only to gameType 0 with masterBreakOffEnemy in the config. Both the current and the
    // original value are set, so that they agree from the start.
    if (other_["gameType"] != 0 || !config.has("masterBreakOffEnemy")) return;
    fighter.breakOffEnemy = fighter.breakOffEnemyOrg = rt::toInt(config["masterBreakOffEnemy"]);
    fighter.elementImmune = immuneToAll;
}

// Each gauge begins full.
void GameCopyBase::ResetSkillBuff(const rt::Value& skills, SceneObject& fighter) const
{
    if (!skills.truthy() || !other_["arcadeskill"].truthy()) return;
    fighter.set("skill", skills);
    for (const auto& skill : skills.items()) {
        // The skill's id finds its row in the level's table. Skills without a row, or whose state
        // is falsy, are not learnt.
        const auto row = other_["arcadeskill"][skill["id"]];
        if (!row.truthy() || !skill["state"].truthy()) continue;
        const int level = rt::toInt(skill["lv"]);
        // The cooldown for this level times the standard frame rate gives frames: a value of 4 at
        // 30 frames would be 120. The learnt skill carries this number times frameRateScale,
        // skillBufferTime the unscaled one.
        const double frames = row["effects"]["cd"]["effectValue"][level].number() * DefResObj::standFrameRate;
        const Skills::Learnt learnt{rt::toText(skill["id"]), level, frames * DefResObj::instance().frameRateScale};

        if (row["sType"] == 0) {
            fighter.skills.learnWushuang(learnt);
        } else if (row["sType"] == 1) {
            // There is one such field for each fighter, so with several skills of this type the
            // last one decides it.
            fighter.set("skillBufferTime", frames);
            fighter.skills.learnSkill(learnt);
        } else if (row["sType"] == 2) {
            fighter.skills.learnApproach(learnt);
        } else if (row["sType"] == 3) {
            fighter.AddPassiveSkill(learnt.id, level, row);
        }
    }
}

void GameCopyBase::ResetSpecialSkill(const rt::Value& speciality, SceneObject& fighter) const
{
    // Returns before any family is looked at, not only mercy.
    if (speciality["mercy"].isNumber()) return; // an older form of the record
    for (const auto& [family, flag, name] : gifts)
        for (int index = 0; index < speciality[family].size(); ++index) {
            // The place in the list is the quality and the number found there is the level. With
            // rage [0, 0, 3] only index 2 counts: row "qlt2" is read and its valueCfg[3] adds to
            // wushuangFactor.
            const auto level = speciality[family][index];
            const auto quality = other_["equipspeciality"][family][rt::textOf("qlt", index)];
            // Adds to what the fighter has, so several qualities of one family sum up, and a
            // second call on the same fighter would count them twice.
            if (level.truthy() && quality[flag].truthy())
                fighter.set(name, fighter.get(name).number() + quality["valueCfg"][level][name].number());
        }
}

void GameCopyBase::load(DisplayObject& model, const std::string& path, const ModelLoad& how) const
{
    // Has to precede SetURL, which starts the load. The hero's own loadParam is assigned earlier,
    // in setUpMaster; assigned after this, it would wipe out overLayState.
    if (config.has("overLayState")) {
        model.loadParam = model.loadParam.orElse(rt::record());
        model.loadParam.set("overLayState", config["overLayState"]);
    }
    model.SetURL(path, how);
}

// A list that the level does not have counts as one without the item.
bool GameCopyBase::isListed(const char* list, const rt::Value& item) const
{
    return other_[list].isArray() && other_[list].indexOf(item) >= 0;
}

// --- Everybody else

rt::Ref<DisplayObject> GameCopyBase::makeObject(const rt::Value& kind) const
{
    if (kind["type"] == "DisplayObject") return rt::make<DisplayObject>();
    // A kind without a type becomes a monster as well.
    if (kind["type"] != "Master") return rt::make<Monster>();
    const auto mate = rt::make<Master>();
    // A team mate has the same class as the hero, and this value tells him from the first hero,
    // who gets 1.
    mate->activeMaster = 0;
    return mate;
}

void GameCopyBase::ActiveMonster(MonsterData& record, int head)
{
    const auto &kind = record.attri, &entry = record.gameData;
    // Compares addresses, not contents: only the very record made by InitMaster leads to the hero.
    if (&record == masterData_.get()) return ActiveMaster();
    // Leaves before a model is made, so record.displayObj stays unset for a class that is not to
    // be shown.
    if (!IsShowMonsterClass(kind["url"])) return;

    const auto model = record.displayObj = makeObject(kind);
    const auto fighter = rt::refCast<SceneObject>(model);
    model->id = record.id;
    model->statistical = rt::toInt(entry["statistical"]);
    dress(*model, kind);
    copy(ofAnyEntry, entry, *model);
    if (kind["groupID"] != "master") model->selfMethodDataArr = config["methodArr"];
    // Must come before load(), because giveInput may replace the url in the kind that load() reads
    // below. It also follows dress(), whose role settings it may refine.
    if (fighter) setUpFighter(*fighter, record);
    put(*model, fighter ? randomPlace(entry, placeIn(entry)) : placeIn(entry));

    InitMonsterEvent(record);
    listenTo(*model, true);
    // Has to stand before load(), or a model that ends at once would be waited for without its
    // event.
    await(*model);
    const int syn = other_["first"].truthy() ? 1 : rt::toInt(kind["syn"].orElse(1));
    load(*model, reader_->GetResourceURL(kind["url"].text()),
         {.zipURL = url, .syn = syn, .head = head, .meshType = meshType});
    // A plain object has no fight attributes. A fighter is asked again whether he is valid, since
    // the load has been started in between.
    if (!fighter || !fighter->valid()) return;

    fighter->setBeAttacked(rt::toInt(kind["isBeAttacked"]));
    fighter->isAttack = rt::toInt(kind["isAttack"]);
    fighter->attributes.InitFightAttri(kind);
    fighter->signs.setShowLifeMode(fighter->signs.showLifeMode()); // he has a life to show only now
}

void GameCopyBase::setUpFighter(SceneObject& fighter, const MonsterData& record)
{
    const auto &kind = record.attri, &entry = record.gameData;
    // The newer name wins and the older one fills the gap: a kind with only atk 40 gets attack 40.
    // The result is written into the kind itself, which ActiveMonster later hands to
    // InitFightAttri.
    for (const auto& [name, older] : {std::pair{"maxLife", "life"}, {"attack", "atk"}, {"defence", "def"}})
        kind.set(name, kind[name].orElse(kind[older]));

    if (dynamic_cast<Monster*>(&fighter)) {
        copy(ofMonsterKind, kind, fighter);
        copy(ofMonsterEntry, entry, fighter);
    }
    fighter.classID = rt::toText(kind["id"].orElse(""));
    fighter.gid = kind["gid"].text();
    fighter.level = rt::toInt(kind["level"]);
    copy(ofFighterKind, kind, fighter);
    copy(ofFighterEntry, entry, fighter);
    for (const auto* name : squaredDistances)
        if (kind.has(name)) fighter.set(name, kind[name].number() * kind[name].number());
    ResetSkillBuff(kind["skill"], fighter);
    ResetSpecialSkill(kind["speciality"], fighter);
    giveInput(fighter, kind);

    if (!fighter.isOnMastersSide()) return;
    fighter.smallMapShowType = teamMateOnSmallMap;
    // Others on the hero's side end here with their mark on the small map; what follows is for the
    // Masters of the team.
    if (!dynamic_cast<Master*>(&fighter)) return;
    fighter.signs.setShowLifeMode(SHOW_LIFE_MODE_ALLWAYS);
    fighter.set("hitPickUp", 1);
    makeUnshakable(fighter);
}

void GameCopyBase::giveInput(SceneObject& fighter, const rt::Value& kind)
{
    if (kind["input"] == "GameUserAiInput") { // who fights as the hero does has one of the common roles
        // Writes into the kind, so the load in ActiveMonster fetches the common role instead of
        // the url first given.
        kind.set("url", Config::pathOf(kind["url"].text(), rt::textOf("fight/", SceneManager::OBJECTTYPE_ROLE)));
        fighter.setInput(rt::make<GameUserAiInput>());
    } else if (kind["input"] == "ArcadeInput") {
        fighter.setInput(rt::make<ArcadeInput>());
    } else {
        // Even a fighter without a named input gets the base class, so the lines below have one to
        // work on.
        fighter.setInput(rt::make<HandleInputBase>());
    }
    const auto input = fighter.handleInput();
    input->Stop();
    input->addEventListener(WorldEvent::COMBINE_KEY, rt::handler(this, &GameCopyBase::OnInput));
    // The hero is known only after OnInitMasterOk; before that lock() gives null here.
    if (kind["faceToMaster"].truthy()) input->setTargetEnemy(SceneObject::master.lock());
    if (kind["readyToMaster"].truthy()) input->targetReadyEnemy = SceneObject::master;
}

} // namespace game::world
