// Runs one level: loads it behind the bar, places its objects, and does what its events say. Of its record it reads:
//
//     gameLevel.scene           id: its map; strong: what is laid over that map's data, with "master" for the hero
//     gameLevel.monster         entries {id, className: {mode: 0, idArr}, x, y, z, showType, dynamic, event, ...}
//     gameLevel.event           records {type, id, target, condition, action}, see GameCopyEvents.cpp
//     monsters                  the kinds that entries name, see GameCopyFighters.cpp
//     conditions                comparisons by name, see GameCopyConditions.cpp
//     sceneStop, sceneArea, staticTime      lines, zones and times of standing still, which actions switch on
//     masterPostion, masterAngle, userInput, xNoRetreat, zNoRetreat      of the hero and his team
//     methodArr, stage3DBackColor, specular, gloss, overLay, diffuseTexture      of the light and the air
//     perLoadParticleArr, returnData
//
// Of the caller's record: proPct, where the bar begins; postion, the hero's; jump, attackPeriod, gameCtl, masterChar
// and everIn, for his controls; arcadeskill and equipspeciality; monsterid and monsterclass, which are never shown.
//
// It sends "gameInitProcessbarHide", "gameComplete", "gameReady", then "gameWin" or "gameFailed", and "gameQuit"; or
// "loadError" when it cannot be played.
#pragma once

#include "runtime/display/Sprite.h"
#include "world/game/GameBase.h"
#include "world/game/MonsterData.h"

#include <set>

namespace game::world {

class GameCopyBase;
class HandleInputTouch;
class InputBase;
class LoadTextures;
class Master;
class SceneObject;

// One action of a level's data, and what it answers to.
struct LevelAction
{
    GameCopyBase& level;
    rt::Value record, env;

    rt::Value operator[](const char* key) const { return record[key]; }
    double number(const char* key, double usual = notGiven) const { return rt::finiteOr(record[key], usual); }
    std::string text(const char* key) const { return rt::toText(record[key].orElse("")); }
    bool flag(const char* key) const { return record[key].truthy(); }

    // Whom it names; none unless he is in the scene.
    std::string id(const char* key = "id") const;
    rt::Ref<DisplayObject> object(const char* key = "id") const;
    rt::Ref<SceneObject> fighter(const char* key = "id") const;
};

class GameCopyBase : public GameBase
{
public:
    using Vec3 = rt::scene::Vec3;
    using Action = const LevelAction&;

    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    static inline rt::Ref<rt::Sprite> bottomLayer; // at whose back each level has its bars and controls

    // === Its course (GameCopyBase.cpp)
    GameCopyBase(const rt::Ref<Config>& reader, const rt::Value& other);
    ~GameCopyBase() override;
    int Release() override;

    void ActionGameWin(const rt::Value& action = {});
    void ActionGameFailed(const rt::Value& action = {});
    virtual void ActionQuit(const std::string& type = "quit", const rt::Value& cach = nullptr);
    void ActionSetMap(Action action);

    void ShowUI() override;
    void HideUI() override;
    void HideGameObj() { setObjectsHidden(true); }
    void ShowGameObj() { setObjectsHidden(false); }
    void SetMasterInput(const std::string& inputName);
    void SetMasterForGame(bool listens) override;
    void ActivateHandle() override;

    int win = 0, score = 0, exp = 0, teamNum = 1;
    double startTime = 0, paramLife = 0;                                    // the second one: of the last "lifechange"
    double skillAckFactor = 1, yuanZhuAckFactor = 1, wuShuangAckFactor = 1; // the caller's, for scripts
    rt::Value maData;                                                       // see FightMasterData.h
    rt::Value returnAskData; // {start, end}: records {type, key, id} whose "value" is filled at these two moments

    // === Loading (GameCopyLoading.cpp)
    void AddResourceCache(const rt::Value& paths); // sends "resourceCache"
    void DelResourceCache(const rt::Value& paths);
    int GetMaxBloodBySce(const SceneObject& fighter) const; // what the strongest monster's blow takes of him

    int minMonsterLife = 0, maxMonsterLife = 0, maxMonsterAttack = 0;
    int minMonsterLifeUiNum = 3, maxMonsterLifeChaUiNum = 3;

    // === Making fighters (GameCopyFighters.cpp)
    void ActiveMaster();
    void ResetSkillBuff(const rt::Value& skills, SceneObject& fighter) const;

    // === Its objects (GameCopyObjects.cpp)
    rt::Ref<MonsterData> GetMonsterDataFromID(const std::string& id) const;
    void addToMontserData(const rt::Value& kind, const rt::Value& entry);
    // Gives the id, which is a new one for each copy of a dynamic entry; "" when nothing is shown.
    std::string ShowObject(const std::string& id, const rt::Value& position = {}, const std::string& idname = {},
                           int head = 0);
    void RemoveObject(std::string id, bool release = false, double keepTime = 300);
    void ReleaseMonster(bool reserveMaster = false);
    void ActionAddProp(Action action);
    void ActionAddSceneLine(Action action);
    void ActionDelSceneLine(Action action);

    std::vector<rt::Ref<MonsterData>> monster;

    // === Events (GameCopyEvents.cpp)
    void DoActionArr(const rt::Value& actions, const rt::Value& env = {});
    std::string GetRealID(const rt::Value& id, const rt::Value& env) const; // "uid", "target" and "self" are replaced
    void AddEvent(const rt::Value& records, const std::string& owner);
    void RemoveEvent(const rt::Value& ids);
    void AddTime(const rt::Value& ids, double ms); // to those timers
    void AddCensusIdBySCE(const DisplayObject& object);
    int UseGameGetProp(const std::string& id, int num, bool iskou); // 0 when it was there to be used

    rt::Value monsterCensusObj;
    bool isMasterDieFailed = false; // the level's data would have it end with him

    // === Conditions (GameCopyConditions.cpp)
    bool CheckCondition(const rt::Value& condition, const rt::Value& env) const;
    rt::Value GetValueByName(const rt::Value& what, const rt::Value& env) const;

    // === Actions (GameCopyActions.cpp)
    void ActionSetRoad(Action action);
    std::string ActionJumpTo(Action action);
    static rt::Ref<HandleInputTouch> controls(); // the hero's, if they are on the screen

protected:
    void SetActionFun(const std::string& type, std::function<void(Action)> fun) { actions_[type] = std::move(fun); }
    void RaiseEvent(const char* type, const rt::Value& env); // runs the records of that type
    void holdShownTimers(double ms);
    rt::Value envOf(const std::string& target) const;

    // --- Hooks
    virtual bool InitUI() { return true; } // false: it calls InitDiffuse when it is ready
    virtual void InitFinish();
    virtual void OnEnterFrame();
    virtual void OnGameOver(rt::Event& event);
    virtual void ActionSetMapOK(const rt::Value& action);
    virtual rt::Ref<InputBase> makeMasterInput(const std::string& inputName);
    virtual rt::Ref<DisplayObject> makeObject(const rt::Value& kind) const;
    virtual void OnCreate(const rt::Event& event); // its model has come
    virtual void OnSetDie(const rt::Event& event);
    virtual void OnDie(const rt::Event& event);
    virtual void OnHited(const rt::Event& event);
    void OnPropCatch(const rt::Event& event);

    // --- The bar
    void InitDiffuse();
    void InitHideProcessBar();
    int GetPercent(double progress) const;
    void ShowLoadPct(int frames, const std::string& text = {}, int percent = -1) const;
    void HideLoadPct();

    bool isGameHideProcess_ = false; // the bar has begun to go
    bool waitsForStory_ = false;     // with "gameReady"

private:
    using Step = void (GameCopyBase::*)();

    // --- Its course
    void joinReturnData();
    void GetDataByCfg(const rt::Value& entries) const;
    bool SetInitActiveBreakPoint(Step step);
    void setObjectsHidden(bool hidden);
    void failToLoad(const std::string& error);

    std::vector<Step> waitingSteps_;
    bool isHideGameObj_ = false;

    // --- Loading
    void next(Step step);
    void InitMap();
    static void setBackColor(const rt::Value& rgb);
    void setAir(const rt::Value& source) const;
    void OnEnterMapOk(const std::string& error);
    void OnLoadDiffuse(const rt::Event& event);
    rt::Ref<rt::scene::Method> CreateEnvMapMethod(const rt::Value& record) const;
    void InitMaster();
    void HideTextBeforeInitMonster();
    void InitResourceCache();
    rt::Ref<DisplayObject> loadCache(const rt::Ref<DisplayObject>& model, const rt::Value& url, bool onlyLoad = false);
    void OnResourceCacheOK();
    void ExposureAll() { next(&GameCopyBase::InitMonster); }
    void OnAddResourceCacheOK();
    void HideResourceCache();
    void InitMonster();
    void measureMonsters();
    void OnInitMonsterOk();
    void InitParticle();
    void PreLoadOneParticle();
    void InitParticleOK();
    void placeTeam();
    void ReleaseLoaded();
    void await(DisplayObject& model);
    void onAwaited(const rt::Event& event);
    void whenAllLoaded(Step step);
    Vec3 masterPlace() const; // without him: where the map has him begin
    rt::Value masterRecord() const { return config["gameLevel"]["scene"]["strong"]["master"]; }

    double initPercent_ = 0;
    rt::Ref<LoadTextures> textureLoad_;
    std::map<std::string, bool> isCube_;
    std::map<std::string, rt::Ref<rt::Texture>> envMapTexture_;
    rt::Ref<rt::scene::Method> globalEnvMapMethod_;
    std::vector<rt::Ref<DisplayObject>> monsterCache_;
    std::set<const DisplayObject*> awaited_;
    Step afterLoads_ = nullptr;
    std::vector<std::string> particle_;
    std::size_t singleIndex_ = 0;

    // --- Making fighters
    void setUpMaster(Master& hero) const;
    void SetMasterForMap(SceneObject& hero) const;
    void OnInitMasterOk(const rt::Event& event);
    void ActiveMonster(MonsterData& record, int head);
    void setUpFighter(SceneObject& fighter, const MonsterData& record);
    void giveInput(SceneObject& fighter, const rt::Value& kind);
    void ResetSpecialSkill(const rt::Value& speciality, SceneObject& fighter) const;
    void makeUnshakable(SceneObject& fighter) const;
    void load(DisplayObject& model, const std::string& url, const ModelLoad& how) const;
    bool IsShowMonsterClass(const rt::Value& url) const { return !isListed("monsterclass", url); }
    bool isListed(const char* list, const rt::Value& item) const;

    rt::Ref<MonsterData> masterData_;
    bool hasMadeMaster_ = false;

    // --- Its objects
    Vec3 placeIn(const rt::Value& record) const; // x, y and z, each of which may count from the hero
    static void put(DisplayObject& model, const Vec3& place);
    bool isAreaClosed(const MonsterData& record) const;
    void showName(SceneObject& fighter, const MonsterData& record) const;
    rt::Ref<DisplayObject> GetEdgeObject(const rt::Value& type) const;
    void findEdgeObject(const rt::Value& line) const;

    std::vector<std::string> sceneLines_;
    int dynamicIDIndex_ = 0;

    // --- Events
    void PutEventInType(const rt::Value& record, const std::string& owner);
    void InitEvent();
    void InitMonsterEvent(MonsterData& record);
    void listenForLists();
    void ReleaseSingleEvent(const rt::Value& records);
    void ProcessEvent(const rt::Value& list, const rt::Value& env);
    bool isTimerDue(const rt::Value& record, const rt::Value& env) const;
    void announce(const char* notice, const char* type, const rt::Value& env);
    void listenTo(DisplayObject& object, bool listens);
    void OnGameInitOk();
    void OnOutcome(const rt::Event& event);
    void OnScript(const rt::Event& event);
    void OnGuidePlaySkillOver(const rt::Event& event);
    void OnSetMap(const rt::Event& event);
    void OnHit(const rt::Event& event);
    void OnInput(const rt::Event& event);
    void OnSetReveal(const rt::Event& event);
    void OnMasterPlace(const rt::Event& event);
    void checkArea(const MonsterData& fallen);

    rt::Value event_ = rt::record(); // lists by type
    rt::Value monsterDie_ = rt::record(), monsterClassDie_ = rt::record();
    double hitedBlood_ = 0;

    // --- Actions
    struct Errand // what a fighter on a road or in a jump gets back at its end
    {
        int isBeAttacked;
        bool ignoreMapHeight;
        rt::Value action;
        double pace = 1; // the share of his top speed at which he goes
    };
    void registerActions();
    void OnActionMoveOver(const rt::Event& event);
    void endErrand(SceneObject& fighter);
    void goOnWithErrands();

    std::map<std::string, std::function<void(Action)>, std::less<>> actions_;
    std::map<std::string, Errand> errands_;
};

} // namespace game::world
