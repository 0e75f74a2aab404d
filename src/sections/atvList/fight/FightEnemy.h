// A look at the enemies of a fight, over the window that tells of it.
#pragma once

#include "sections/atvList/fight/EnemyTeamData.h"
#include "sections/atvList/fight/FightSheet.h"

namespace game {

class FightEnemy final : public FightWindow
{
public:
    static constexpr auto NAME = "FightEnemy";
    static FightEnemy& instance() { return rt::singleton<FightEnemy>(); }

    static rt::Value createParam(const Mission& mission, const rt::Value& fightData)
    {
        return rt::record({{"title", mission.name()}, {"fightData", fightData}});
    }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend FightEnemy& rt::singleton<FightEnemy>();
    FightEnemy() : FightWindow(NAME) {}

    void refreshUi() override
    {
        const std::string title = textOrEmpty(sectionSwitch()["title"]);
        newSheet()->enemies(title, EnemyTeamData::getFightTeam(sectionSwitch()["fightData"]).list);
        open(title, {"btn_sure"});
    }
    void onCan() override { onClose(); }
};

} // namespace game
