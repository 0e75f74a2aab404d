// A fight with every seat taken, which is given up again.
#pragma once

#include "basic/net/command/FightCmd.h"
#include "tests/play/fights/Battle.h"

struct FullBattle : Battle
{
    using Battle::Battle;

    // The record may be changed before it is shown.
    void meet(std::string_view scene, const std::function<void(const rt::Value&)>& change = {})
    {
        if (!std::exchange(isMustered_, true)) act(R"(control {"muster": {"uid": "@", "num": 1}})");
        act(rt::textOf(
            R"(control {"fight": {"uid": "@", "turn": 0, "city": "cC4_7", "scene": ")", scene,
            R"(", "enemy": {"member": [{"id": "jiang0_1"}, {"id": "jiang1_1"}, {"id": "jiang2_1"}, {"id": "jiang4_1"}]}}})"));
        for (const rt::Value fight : game::UserData::getAreaData(game::UserData::pveKey(), "fightDataAll").items())
            if (change && !(fight["status"] == "over")) change(fight);
        act("join");
        if (!untilHisMove()) throw rt::Error("the fight has not begun");
    }
    void giveUp()
    {
        game::FightCmd::giveUpFight(Data::nowArea(), rt::record({{"id", Data::id()}}));
        leave();
    }

private:
    bool isMustered_ = false;
};
