// A level as a player sees it: with his controls, what he reads while he fights, talk, a pause and a result. It fails
// with the hero's death. What the end of a shown time means is for the level's own timer to say. Beyond what the runner
// reads, its record may have:
//
//     gameLevel.section     lists of actions, one for each new stretch of a map that repeats; the last one goes on for
//                           ever. Their x counts from the stretch's middle
//     targetPointArr        where the arrow leads him while no enemy is left
//     conditions            of the type "score" read how many enemies the player's side has felled
//     measure               {attack, defence, life} of the general for whom it is made: rules/LevelFoes.h
//
// A kind of the type "Prop" is picked up. Its further actions stand in the table of GameCopyFightUI.cpp.
#pragma once

#include "world/game/GameCopyBase.h"

namespace game::world {
class Camera;
class IEffect;
class Monster;
} // namespace game::world

namespace game {

class LevelHud;
class LevelOverlay;

class GameCopyFightUI final : public world::GameCopyBase
{
public:
    static constexpr auto NAME = "GameCopyFightUI";

    GameCopyFightUI(const rt::Ref<world::Config>& reader, const rt::Value& other);
    ~GameCopyFightUI() override;
    int Release() override;

    rt::Value GetFightResult() override; // {win, killNum, maxCombo, time in seconds}
    void ActionQuit(const std::string& type = "quit", const rt::Value& cach = nullptr) override;
    void AddOneScene(int section) override;
    void DeActivateHandle() override;

    void onSectionsChanged();
    void pause();
    void goOn();

private:
    // --- The runner's hooks
    bool InitUI() override;
    void InitFinish() override;
    void OnEnterFrame() override;
    void OnGameOver(rt::Event& event) override;
    void ActionSetMapOK(const rt::Value& action) override;
    rt::Ref<world::InputBase> makeMasterInput(const std::string& inputName) override;
    rt::Ref<world::DisplayObject> makeObject(const rt::Value& kind) const override;
    void OnCreate(const rt::Event& event) override;
    void OnSetDie(const rt::Event& event) override;
    void OnDie(const rt::Event& event) override;
    void OnHited(const rt::Event& event) override;

    // --- Its actions
    void ActionScript(Action action);
    void onLine(const rt::Value& line);
    void ActionChangeObjectAttri(Action action);
    void ActionAddTitles(Action action);
    void ActionShowTimer(Action action);
    void ActionHideTimer(Action) { deadlines_.clear(); }
    void ActionAddTime(Action action);
    void ActionShowMapEffect(Action action);
    void ActionHideMapEffect(Action action);

    void growFighters();
    static void keepAlliesOff();
    void fitCamera();
    void frameBoss() const;
    void showState();
    std::optional<Vec3> nextGoal(const world::SceneObject& hero) const;
    void onEscape();
    void giveUp();
    void setPanel(const rt::Ref<LevelOverlay>& panel);
    void stillMinds() const;
    void putOff(double ms);
    double playedTime() const;

    rt::Ref<LevelHud> hud_;
    rt::Ref<LevelOverlay> panel_, talk_;
    rt::Value script_;
    rt::Weak<world::Monster> boss_;
    rt::Weak<world::Camera> fitted_;
    std::map<std::string, std::vector<rt::Ref<world::IEffect>>> mapEffects_;
    std::vector<double> deadlines_; // on the scene's clock; the nearest one is shown
    std::optional<double> endTime_;
    double lastStep_ = 0;
    int killNum_ = 0, maxCombo_ = 0, lastSection_ = 0, sectionsFilled_ = 0;
    bool isPaused_ = false;
};

} // namespace game
