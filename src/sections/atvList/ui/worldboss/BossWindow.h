// What the windows of all bosses show: the enemies with the troops that earlier attackers have left them, the time, the
// prize, the attempts and the player's place. A mission with "_rank" in its id offers only the ranking.
#pragma once

#include "sections/atvList/fight/EnemyTeamData.h"
#include "sections/atvList/fight/FightSheet.h"

namespace game {

class BossWindow : public FightWindow
{
public:
    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool dispose) override;
    void initComplete() override;
    bool tryDoEscapeEvtFun() override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

protected:
    BossWindow(const rt::Key& name, const rt::Key& notice) : FightWindow(name), notice_(notice) {}

    enum Ask
    {
        ASK_STATE,
        ASK_RANKING,
        ASK_CONFIG
    };
    virtual void doNetTo(int type) const = 0;

    // --- What tells one from the other. The mission is that of the fight, without "_rank".
    virtual rt::Key missId() const = 0;
    virtual rt::Value findFight() const = 0; // its entry; without one the window closes
    virtual std::string title() const { return mission->name(); }
    virtual EnemyTeamData makeEnemies() const { return EnemyTeamData::getFightTeam(curFight); }
    virtual rt::Key fightId() const = 0;
    virtual bool countsAttempts() const = 0;
    virtual void askAtFirst() const { doNetTo(ASK_STATE); }
    virtual void onReply(const rt::Key& notice, const rt::Value& reply);

    void refreshUi() override;

    rt::Borrowed<Mission> mission;
    rt::Value curFight;

private:
    void initEvtFun() override;
    void runCurModFun() override;
    void hideFun() override;
    void onCan() override;

    void addCountdown(FightSheet& sheet) const;
    void addAttemptsAndPlace(FightSheet& sheet);
    void showLife(const rt::Value& lifeObj);
    void openFor(bool isAlive);
    void showPlace(int index) const;

    const rt::Key notice_; // that brings the server's replies
    bool isDormant_ = false;
    EnemyTeamData enemies_;
    rt::Ref<GenTeam> team_;
    rt::Ref<QmTextfield> place_;
};

} // namespace game
