// Whatever fights in a level: heroes, monsters, horses, bullets. The scene updates it once in each step:
//
//     const auto guard = rt::make<Monster>();
//     guard->id = "guard1";
//     guard->setGroupID("monster");
//     guard->SetURL("fight/role/rebelSword");
//     SceneManager::instance().AddObject(guard);
//     guard->attributes.InitFightAttri(rt::record({{"maxLife", 60}, {"attack", 40}, {"defence", 30}, {"speed", 14}}));
//
// One that was released stays whole for those who still hold it, and is no longer valid(). Of its descriptor, which it
// shares with all of its role, it reads beyond what every model does:
//
//     an action     playerMove (the factor of its speed; without it nothing moves it), playerControlMove,
//                   breakoff_action_self, breakoff_action_self_skill, breakoff_action_enmy (0: neither its owner, nor
//                   his skills can break it off, nor does it break off others), horseAction, noSuoDiAngle
//     a frame       the same as playerFrameControlMove, breakoff_self, breakoff_self_skill and breakoff_enmy;
//                   distance, frameMove, frame_trigger (core/Trigger.h), the areas (core/Fight.h);
//                   frame_goto, input_goto, noinput_goto, hit_goto, miss_goto, wushuangGoto
//     a jump        action, frame, randMaxFrame, endFrame, rand, condition, angle1, angleOnce, times
//     fight         mapOffsetY, beCatchOffset, humanReadyAction
//     props         what it always wears
#pragma once

#include "world/object/DisplayObject.h"
#include "world/object/FighterFields.h"
#include "world/object/fighter/Attributes.h"
#include "world/object/fighter/Buffs.h"
#include "world/object/fighter/Grip.h"
#include "world/object/fighter/Journey.h"
#include "world/object/fighter/Mind.h"
#include "world/object/fighter/Outfit.h"
#include "world/object/fighter/Riding.h"
#include "world/object/fighter/Signs.h"
#include "world/object/fighter/Skills.h"
#include "world/object/fighter/Tally.h"

namespace game {
class General;
}

namespace game::world {

class HandleInputBase;
class InputBase;
class SceneObject;

struct Blow
{
    rt::Ref<SceneObject> attacker{};
    int blood = 0; // below 0 it heals
    std::optional<rt::scene::Vec3> pos{};
    int killScore = 0;
    bool isBuffer = false, isCrit = false;
    rt::Value hitParam{};
};

class SceneObject : public DisplayObject, public FighterFields
{
public:
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    static inline rt::Weak<SceneObject> master; // whom the player steers; nobody outside of levels
    static inline rt::Value monsterCharCfg;     // the characters of minds, by name

    static constexpr auto JUMPCONTIUEADD = "_1", ATTACKCONTIUEADD = "_2"; // endings of actions: landed, charged
    static constexpr auto SKILL0 = "K0", SKILL1 = "K_special", SKILL2 = "rush", SKILL21 = "rush1", SKILL3 = "danyao",
                          SKILL4 = "K_approach", SKILL41 = "large_attack3", attack0 = "attack0",
                          attack0run = "attack0run", ACTION_PICKUP = "pickUp";
    static constexpr std::string_view SKILLACTIONS[] = {SKILL0, SKILL1, SKILL4}, RUSHACTIONS[] = {SKILL2, SKILL21};
    static constexpr std::string_view ATTRI_FIGHT[] = {"life",
                                                       "maxLife",
                                                       "attack",
                                                       "defence",
                                                       "crit",
                                                       "critFactor",
                                                       "sDmgRdc",
                                                       "life_factor",
                                                       "maxLife_factor",
                                                       "attack_factor",
                                                       "defence_factor",
                                                       "crit_factor",
                                                       "critFactor_factor",
                                                       "sDmgRdc_factor"};
    static bool isIn(std::span<const std::string_view> actions, std::string_view action)
    {
        return std::ranges::find(actions, action) != actions.end();
    }

    // === His sides (fighter/). Each has a state of its own, and says what data may name of it.
    Motion motion{*this};         // steps, slides and jumps
    Journey journey{*this};       // moves that he makes by himself
    Attributes attributes{*this}; // what he is worth
    Buffs buffs{*this};
    Skills skills{*this}; // and the gauges for which they wait
    Outfit outfit{*this}; // what he wears and carries
    Tally tally{*this};   // what he has done
    Riding riding{*this};
    Grip grip{*this};   // whom he holds, or who holds him
    Signs signs{*this}; // what he shows over his head and on the ground
    Mind mind{*this};   // what his mind goes by

    // === His life in the scene (SceneObject.cpp)

    SceneObject();
    ~SceneObject() override;
    void SetURL(const std::string& url, const ModelLoad& how = {}) override; // with a general or a gid: his model
    void Release(double resourceKeepTime) override;
    bool isReleasing() const { return isReleasing_; }
    rt::Ref<General> general;

    const std::string& groupID() const { return groupID_; } // its side
    void setGroupID(const std::string& group);
    bool isOnMastersSide() const;
    rt::Ref<SceneObject> owner(); // the one named by masterID, else itself

    const rt::Ref<InputBase>& input() const { return input_; }
    rt::Ref<HandleInputBase> handleInput() const;   // if it is one with a stick
    void setInput(const rt::Ref<InputBase>& input); // releases the last one, unless that is to be kept

    // Why he does not act, whoever steers him. He does when no reason is left.
    enum Hold
    {
        BY_LEVEL = 1, // a script has said so
        AT_START = 2, // until the level begins
        IN_PAUSE = 4,
        ON_ROAD = 8,
        IN_JUMP = 16,
        FAR_AWAY = 32, // from the player
        ON_ERRAND = 64,
        CAUGHT = 128,
        DEAD = 256
    };
    void hold(Hold why, bool isHeld = true);
    bool isHeld(Hold why) const { return holds_ & why; }
    void setInputEnabled(bool enabled); // a script's word, which lifts all but an errand, a grip and death

    // Lines and stop flags may refuse these. A horse goes along.
    void setX(double x) override;
    void setY(double y) override;
    void setZ(double z) override;
    void SetPosition(const Vec3& place, bool force = false, bool backHeight = false, bool forceHei = false)
    {
        motion.SetPosition(place, force, backHeight, forceHei);
    }
    double GetHeight() const override;
    double GetMapOffsetY() const;
    bool InInvalidMap() const;
    int GetActionAngleFaceTo(const DisplayObject& target) const { return x() < target.x() ? 0 : 180; }

    const rt::Value& character() const { return character_; } // a name, or {charNum, ver, char0, char1, ...}
    virtual void setCharacter(const rt::Value& character);
    double GetExpressValue(std::string formula, const std::vector<std::string>& names) const; // longer names first
    void SetActionParam(const rt::Key& key, const rt::Value& value, int delay = 0); // at once: in place of all
    rt::Value GetActionParam(const rt::Key& key) const { return actionParam_[key]; }
    const rt::Value& notes() const { return notes_; } // of level data; SceneObjectNames.cpp lists them
    void note(const rt::Key& name, const rt::Value& value) { notes_.set(name, value); }

    // --- What is left of him
    double maxLife() const { return maxLife_; }
    void setMaxLife(double life);
    double life() const { return life_.value_or(0); }
    virtual void setLife(double life);
    void changeLife(double by); // of who was given any
    bool isAlive() const { return life_ && *life_ > 0; }
    bool isDead() const { return life_ && *life_ <= 0; } // who was never given life is neither
    int hitTimes() const { return hitTimes_; }           // the blows that he has landed
    virtual void setHitTimes(int times) { hitTimes_ = times; }

    // === Actions (SceneObjectActions.cpp)

    bool PlayAction(const std::string& action, const ActionPlay& how = {}) override; // the one that fits its state
    int angle() const override { return horse() ? horse()->angle() : angle_; }
    double actionAngle() const override { return horse() ? horse()->actionAngle() : actionAngle_; }
    void turnTo(double angle) { PlayAction(std::string(action_), {.angle = angle}); }

    rt::Value actionRecord() const { return totalData()["baseAct"][action_]; }
    bool isStanding() const { return isIn(READY_ACTIONS, action_); }
    bool isRunning() const { return isIn(RUN_ACTIONS, action_); }
    bool isRushing() const { return isIn(RUSHACTIONS, action_); }
    bool IsAttacking() const { return action_.find("attack") != action_.npos; }
    bool playerControlMove() const;
    bool isOwnBreakOff() const; // without asking its horse
    bool isBreakOff() const;
    bool isSkillBreakOff() const;
    bool isSuoDiAngle() const;
    bool suoDi() const { return remote < 1 && beAimed; } // it locks on to whom it strikes
    bool currentBreakOffEnemy() const;
    double actionDefense() const { return actionRecord()["actionDefense"].number(); }
    double brokenDefense() const { return actionRecord()["brokenDefense"].number(); }

    // For all of its role: the areas of one type count as those of another one too, until that is taken back.
    struct AreaChange
    {
        rt::Key srcType, destType, action;
        double angle = notGiven; // else all
        int frame = -1;
    };
    void ChangeAreaType(const AreaChange& change) const;
    void RestoreAreaType(const AreaChange& change) const;

    const rt::Ref<SceneObject>& horse() const { return riding.horse(); } // none on foot
    rt::Ref<SceneObject> human() const { return riding.human(); }        // his rider

    // === One step (SceneObjectStep.cpp)

    int Update() override;
    int FrameJump(const rt::Value& jumpInfo, const ActionPlay::Callback& callback = {}, double clickAngle = notGiven,
                  bool syn = false) override;
    double GetAngleOnce(std::string_view formula) const; // in "angle" and "distance" of the nearest enemy

    // === Blows and death (SceneObjectBlows.cpp)

    virtual bool CouldAttack(const SceneObject& enemy, bool igdefen = false) const; // igdefen: with no area to strike
    // The nearest one within so many degrees of a direction, and the one most nearly ahead. It turns to him.
    rt::Ref<SceneObject> AutoAim(double radius = 200, double angle = 90, double tAngle = notGiven, bool beAimed = false,
                                 double mix = 0);
    rt::Ref<SceneObject> AutoAim1(double radius = 200, double angle = 90, double mix = 0, bool inFrustum = false,
                                  bool changeAngle = true);
    bool CouldHitMove() { return bool(AutoAim(500, 30)); }
    int remoteEnemyY();
    virtual void AddAttackObj(const SceneObject& /*struck*/) {}

    void Hited(const Blow& blow); // sends "hited" {attacker, allBlood, life, buffer, attackPos, isCrit, hitParam}
    virtual bool CanReel() const { return isAlive() && hasHitAction && !fixedBody; } // whether a blow shakes it now
    virtual void OnReel() {}
    void setIsHited(bool flashes);
    virtual rt::Ref<Method> GetHitMethod() const;
    virtual void SetDie(const rt::Ref<SceneObject>& attacker = {}, int killScore = 0); // once for each life
    void Relife(double share = 1);
    void setPause(bool pause) override; // the dead go on
    rt::Ref<SceneObject> killer;

    virtual void AddPassiveSkill(const std::string& /*id*/, int /*level*/, const rt::Value& /*record*/) {}
    virtual void ProcessPassiveSkill(const rt::Ref<SceneObject>& /*target*/, const std::string& /*realAction*/ = {}) {}

    // === Looks (SceneObjectLooks.cpp)

    void SetFutureShowState(const rt::Value& state) override;
    void setVisible(bool visible) override;
    void setAlpha(double alpha) override;
    void setReveal(int state) override; // the player's side is never hidden
    void setUseShadow(int mode) override;
    void AddMethod(const rt::Ref<Method>& method) override; // his props look as he does
    void RemoveMethod(const rt::Ref<Method>& method) override;
    void SetMaterialAttri(const rt::Key& name, const rt::Value& value, const std::string& meshID = {},
                          int subMesh = -1) override;
    void SetLightShadows(bool on, const std::string& meshID = {}, bool yMeshOnly = false) override;
    void SetLightPicker(bool on, const std::string& meshID = {}, bool yMeshOnly = false) override;

protected:
    void RemoveBody(double resourceKeepTime) override;
    void DoRemoveBody(double resourceKeepTime, bool isReplaced = false) override;
    void ParseResourcePlayOK() override;
    int ProcessFrame(int frame) override;
    void DisplayFrame(int frame) override;
    virtual void Die(); // when it has fallen: sends "die", or gets up again
    bool hasDied() const { return hasDied_; }

private:
    std::string groupID_;
    rt::Ref<InputBase> input_;
    int holds_ = 0;
    void refreshInput();
    rt::Value character_, actionParam_ = rt::record(), notes_ = rt::record();
    bool isReleasing_ = false;

    // --- What is left of him
    std::optional<double> life_;
    double maxLife_ = 0;
    int hitTimes_ = 0;

    // --- Actions
    std::string inPose(const std::string& action) const;
    std::string inStance(const std::string& action) const;
    void forAreaFrames(const AreaChange& change, void (*visit)(const rt::Value& logic, const AreaChange&)) const;

    // --- One step
    void stepWhilePaused();
    int takeJumps(const rt::Value& logic);
    int jumpTo(const rt::Value& jumpInfo, const ActionPlay::Callback& callback, double clickAngle);
    double jumpAngle(const rt::Value& jumpInfo, double clickAngle) const;

    // --- Blows
    void tellHit(const Blow& blow, int taken, const rt::Value& hitParam);
    void endFlash() { setIsHited(false); }
    void fall();
    void endFall();
    int GetDieNum() const;
    void creditKill(const rt::Ref<SceneObject>& attacker, int killScore);

    int hitedDelayID_ = 0;
    bool hasDied_ = false, isFalling_ = false;
};

} // namespace game::world
