// One general on the battlefield: his figure with a place in his team, a bar, the skills that he may choose, and the
// states that he is in. His records run ahead of the replay; what he shows follows its commands.
#pragma once

#include "basic/fight/GenBase.h"
#include "sections/fightshowA/ui/item/FighterBar.h"

namespace game {

class Fighter : public GenBase
{
public:
    static const rt::Key FIGHTERSTATECHANGE; // notice, with the fighter
    static constexpr std::array teamPosArr{0, 3, 5, 6};

    void setData(const rt::Value& genData, const rt::Value& startData) override;
    virtual void updateData(const rt::Value& genData, const rt::Value& startData);
    int Update() override;
    void Release(double resourceKeepTime) override;

    // --- In his team
    int pos = 0, index = 0, atkIndex = 0; // on the field, among the members, in the order of attack
    rt::Key wuId;
    double startAngle = 0;
    Vec3 startVec, standVec; // his place, and where he has gone to strike
    int life = 1;
    bool isCity = false;

    int posIndex() const;
    bool isMyFighter() const;
    std::string genName() const;
    int getZhanli() const { return startData_.power(); }
    bool isHasGongNu() const { return genData_.hasBow(); }
    virtual void setTurn(int /*turn*/, bool /*show*/) {} // the order of attack shows on the heads only

    // --- Moving
    void standAt(const Vec3& place); // with his soldiers
    void setRolePos(int offset) { standAt(startVec + Vec3(0, 0, offset)); }
    void goHome() { standAt(startVec); }
    void restoreReady();
    bool isReady() const { return bool(bar_); } // he has come, and walked in

    // --- Skills
    struct Jineng
    {
        int index; // in his record's list, by which the server knows it
        rt::Key id;
        int costDot;
        std::string name;
        int shuxing; // its element
        std::string lv;
    };
    std::vector<Jineng> jinengArr; // those that he can use now

    int jiId() const { return jiId_; }
    void setJiId(int chosen);
    int getJiIdBySkillId(const rt::Key& skillId) const;
    void setSkillId(const rt::Key& skillId) { setJiId(std::max(getJiIdBySkillId(skillId), 0)); }
    void setLastSkillId(); // or, if that is used up, his plain attack rather than waiting
    void choosePlainAttack();
    const Jineng* nowJinengObj() const;
    rt::Key selectedSkillId();
    int getJiCostDot();
    bool isJinengFull() const { return jinengArr.size() >= 3; }

    // --- Strength
    double hp() const { return genData_.troops(); }
    double maxHp() const { return genData_.mostTroops(); }
    double shownHp() const { return bar_ ? bar_->hp() : hp(); }
    void refreshNowBlood();
    void setReBlood(double lost);
    void setLieState();
    void setOver();
    void showBing() override;

    // --- States and buffers
    enum State
    {
        VERTIGO,
        SILENCE,
        BURNING,
        CONFUSION,
        STATES
    };
    bool isIn(State state) const { return bool(states_[state]); }
    void setState(State state, bool isOn);
    bool vertigo() const { return isIn(VERTIGO); }
    bool silence() const { return isIn(SILENCE); }
    bool burning() const { return isIn(BURNING); }
    bool confusion() const { return isIn(CONFUSION); }
    bool isCanAttack() const { return !vertigo() && !confusion(); }
    bool isCanSkill() const { return !silence(); }
    int getBufferState() const { return vertigo() ? 0 : confusion() ? 1 : -1; }
    void hideAllState();

    void addBuffer(const rt::Key& bufferId, const rt::Value& actions); // its particle, and the states that it brings
    void dltBuffer(const rt::Key& bufferId);
    void addBufferParticle(const rt::Key& bufferId, const rt::Value& particle);
    void dltBufferParticle(const rt::Key& bufferId);
    void dltAllBufferParticles() { bufferParticles_.clear(); }

    // --- Marks
    int getBarState() const { return bar_ ? bar_->barState() : FighterBar::PLAIN; }
    void setBarState(int state);
    void showSelected();
    void hideSelected() const { selected_.setVisible(false); }
    void setChance(double chance);
    void hideChance();
    void setDownState(int state); // 0: none; else a kind of TurnManager plus 1
    void playChangeActionEffect();
    Vec3 getCameraV3d() const; // on the screen, above his head

    // --- What is shown at the end of his turn
    struct UpAction
    {
        int value;
        std::string type;
    };
    std::vector<UpAction> upAction;
    void addExp(int value) { upAction.push_back({value, "exp"}); }
    void noLevelUp(int value) { upAction.push_back({value, "noLvUp"}); }
    void lvUp(int value) { upAction.push_back({value, "lvUp"}); }

protected:
    void ParseResourcePlayOK() override;
    void listSkills(const rt::Value& archer);
    void makeBar();
    void placeChance() const;

    rt::Ref<FighterBar> bar_;

private:
    const Jineng* chosenSkill(std::string_view asker);
    void walkIn();
    void becomeReady();
    void checkState();
    void checkBuffers();
    void testBaseParticles();
    void fade();
    void placeBar() const;

    int jiId_ = 0;
    rt::Key lastSkillId_;
    bool hasSkillList_ = false, isOver_ = false;
    int walked_ = 0, downState_ = 0;
    double opacity_ = 1;
    std::string setAside_; // the action that he had before he walked in

    std::array<OwnParticle, STATES> states_;
    std::unordered_map<rt::Key, std::vector<State>> buffers_;
    std::unordered_map<rt::Key, OwnParticle> bufferParticles_;
    OwnParticle selected_;
    rt::Ref<rt::scene::Mesh> downMark_;
    rt::Borrowed<QmTextfield> chanceLabel_, chance_;
};

// One who fights in the saddle. The horse is his figure's.
class Horseman final : public Fighter
{};

} // namespace game
