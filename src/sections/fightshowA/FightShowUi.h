// The stage of a fight: the battlefield, both teams on it, and what the player does to them with his finger. Teams are
// named by their index in the fight's record. The battlefield's file may say:
//
//     selfPos, otherPos          the four places of a side {x, y, z}, in the order of its line
//     selfAngle, otherAngle      their facing
//     postion, look, fieldOfView, overLookZ, canMoveCamera, postionArr       the camera at rest
//     atkSelfN, atkOtherN        [place, look] of the camera while the one on position N attacks
//     attackMoveCamera           {pos, look} by "posA_B" and "moveA_B" for one's own attacks, "posB" for the enemy's
//     talkSelfN, talkOtherN      [place, look] while he speaks; talkBackSelfN, talkBackOtherN: a picture behind him
//     video, winvideo, moveToObj, light, and the settings below
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/msg/WordBubble.h"
#include "sections/fightshowA/Appointment.h"
#include "sections/fightshowA/Places.h"
#include "sections/fightshowA/role/FighterTeam.h"
#include "sections/fightshowA/scene/FightScene.h"

namespace game {

class FightShowUi final : public rt::Counted
{
public:
    using Vec3 = rt::scene::Vec3;
    using Shot = std::optional<field::Shot>;
    static constexpr auto NAME = "FightShowUi";
    static FightShowUi& instance() { return rt::singleton<FightShowUi>(); }

    // === The stage (FightShowUi.cpp)

    // The teams stand a frame later; then it calls.
    void init(const rt::Value& fight, const rt::Handler<void()>& ready, const rt::Ref<rt::Sprite>& roleLayer,
              const rt::Ref<rt::scene::View>& view);
    void dispose();

    rt::Sprite& roleLayer() const { return *roleLayer_; }
    Vec3 project(const Vec3& point) const; // on the screen; z is negative behind the camera

    // --- What the battlefield says
    bool showBing = false, noEnterMove = false, showSkillAni = true, moveShowRun = false;
    double extendBingSc = 1;
    rt::Value soundVolChange;
    bool walksIn() const { return !showBing && !noEnterMove; }

    rt::Value sceneData() const { return scene_ ? scene_->totalData() : rt::Value(); }
    std::string videoUrl() const { return sceneData()["video"].text(); }
    std::string winVideoUrl() const { return sceneData()["winvideo"].text(); }
    rt::Value moveToObj() const { return sceneData()["moveToObj"]; }
    Shot getAttackCameraArr(const Fighter& role) const;
    Shot getAttackCameraByPos(const Fighter& attacker, const rt::Ref<Fighter>& target) const;
    Shot getMoveCameraByPos(const Fighter& attacker, const rt::Ref<Fighter>& target) const;
    Shot getTalkCameraPos(const Fighter& role) const;
    std::string getTalkBackAtfUrl(const Fighter& role) const { return entryOf("talkBack", role).text(); }

    // --- Finding
    const std::vector<rt::Ref<FighterTeam>>& allTeamObj() const { return teams_; }
    rt::Ref<FighterTeam> teamAt(int team) const;
    rt::Ref<Fighter> getObjectByInt(int pos, int team) const;
    Vec3 middleOf(const Fighter& role) const; // on the screen; a rider's is higher
    rt::Ref<Fighter> getObjectByFlag(int pos, const std::string& teamId) const;
    rt::Ref<Fighter> getObjectByGid(const rt::Key& genId, int team = -1) const; // -1: in either
    Fighters getExistFigherByTeam(int team, bool withDead = false) const;
    rt::Ref<Fighter> getExistZhanLiByTeam(int team) const; // the strongest of the living
    std::optional<Vec3> getTeamCenPos(int team) const;

    enum Nearby
    {
        IN_FRONT,
        TO_ONE_SIDE,
        TO_THE_OTHER,
        FAR_IN_FRONT
    };
    static Vec3 getObjectPos(const Fighter& role, bool reset, Nearby where = IN_FRONT); // reset: from his place itself
    static Vec3 getObjectMissPos(const Fighter& role);                                  // behind him
    std::optional<rt::Point> getRolePoint(int pos, int team) const;
    std::optional<rt::Point> getRoleGuidClickVec(bool self, const rt::Key& genId) const;

    // --- Whole teams
    void refreshTeam(int team, bool force = false);
    void refreshTeamData(int team) const;
    void swapPos(int team, int pos, int other, bool reset = false) const;
    void playActionByTeam(int team, const std::string& action) const;
    void setRolePosByTeam(int team, int offset) const;
    void hideTeamChance(int team) const;
    void setBarState(int state);
    int barStateOfNewcomers() const { return barState_; }
    void setDownState(int state) const;
    void resetAllPos() const;
    void setTeamWin(int team) const;
    void setSceneWin(bool win) const;

    // --- A few words over a fighter
    void showRoleTip(const rt::Ref<Fighter>& role, const std::string& text);
    void hideRoleTip();

    // === The player's finger (FightShowUiTouches.cpp)

    void touchButFun(const rt::Key& key, const rt::Key& phase, int x, int y);
    rt::Ref<Fighter> getMouseRole(double x, double y, bool move = false, bool force = false) const;
    void changePos(int from, int to); // asks the server
    void clearSwitch();
    static constexpr auto changePosStep = "jiaohuan";
    // {type: changePosStep, pos0, pos1, text}: no other change is allowed until this one is made.
    void addChangePosGuide(const rt::Value& step);

private:
    friend FightShowUi& rt::singleton<FightShowUi>();
    FightShowUi() = default;

    rt::Value entryOf(std::string_view kind, const Fighter& role) const;
    void refreshTeamPos();
    void initTeam();
    void onFrame();
    void placeRoleTip() const;
    template <class Work>
    void eachOf(int team, const Work& work) const
    {
        if (const auto found = teamAt(team)) found->each(work);
    }

    rt::Ref<rt::scene::View> view_; // while it stands
    rt::Ref<rt::scene::Container> scParCtn_;
    rt::Ref<rt::Sprite> roleLayer_;
    rt::Ref<FightScene> scene_;
    std::vector<rt::Ref<FighterTeam>> teams_;
    rt::Handler<void()> initCallBack_;
    Appointment building_{NAME};
    int barState_ = FighterBar::PLAIN;

    rt::Borrowed<WordBubble> wordBubble_;
    rt::Ref<Fighter> wordRole_;
    std::string wordTip_;
    int wordFrame_ = 0;

    // --- The finger
    void initTouches();
    void disposeTouches();
    bool guideCanContinue(const rt::Key& phase) const;
    bool takeRole(int x, int y);
    bool dragRole(int x, int y);
    void dropRole(int x, int y);
    void showDetail(int x, int y) const;
    int getTmpRolePos() const;
    void refreshCanMove();
    void refuseChange(const char* why);
    void changePosOk(const rt::Key& notice, const rt::Value& answer) const;
    void clearChangePosGuide();

    rt::Ref<rt::Quad> touchImg_;
    rt::Ref<Fighter> tmpRole_; // who is held
    int lastPos_ = -1;         // from where, once he is dragged
    rt::Point down_;
    bool moved_ = false;
    Vec3 chaVec_; // from his feet to where he is held
    std::vector<rt::Ref<rt::scene::Mesh>> downMeshVec_;
    std::optional<std::array<int, 2>> posGuideParam_;
    rt::Ref<Ani> posGuideAni_;
    rt::Ref<rt::Sprite> posGuideWords_;
};

} // namespace game
