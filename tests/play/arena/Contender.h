// A player in the running game to whom the arena is open.
#pragma once

#include "basic/fight/Fight.h"
#include "sections/fightshowA/data/FightData.h"
#include "tests/play/production/Producer.h"

struct Contender : Producer
{
    void arriveAtArena(int width = 720, int height = 1280)
    {
        arrive(width, height);
        act(R"(control {"finish": {"uid": "@", "missIds": ["m1005"]}})");
        give("userMoney", 500);
        give("gameMoney", 20000);
    }

    void openArena() { act("city cC6_6\ntap 演武\nuntil screen YanWuTaiRankFirstList"); }
    void openWar(std::string_view screen) { act(rt::textOf("city cC6_6\ntap 封侯\nuntil screen ", screen)); }
    void pickAll() { act("until screen GenReadyFightWindow\nrest\ntap 一键出战\nframes 3\ntap 确定"); }

    void leaveFight() { act("until screen FightResult 6000\ntap FightResult_reward_get_SureBtn"); }
    void fightOut()
    {
        act("until screen FightShowA 3000");
        if (!std::exchange(isAutomatic, true)) act("tap FightUI_auto");
        leaveFight();
    }
    bool isAutomatic = false; // the game remembers it from fight to fight
    void retreat()
    {
        act("until screen FightShowA 3000\nuntil text 技能点");
        game::Fight::giveUpFight(game::UserData::pveKey(), "cC6_6", game::FightData::fightData()["id"].text());
        leaveFight();
    }
    void waitFor(std::string_view screen) { act(rt::textOf("until screen ", screen, " 900\nframes 20")); }

    void save(const std::string& name) const
    {
        std::filesystem::create_directories("build/pictures/arena");
        driver.savePicture("build/pictures/arena/" + name + ".png");
    }
};
