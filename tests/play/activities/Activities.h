// A player among stories, trials and bosses.
#pragma once

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UMission.h"
#include "sections/fightshowA/ui/FightUI.h"
#include "tests/play/worldmap/OnTheMap.h"

struct AmongActivities : OnTheMap
{
    // From the open picker to the end of the fight.
    void sendAll() { act("until screen GenReadyFightWindow\nrest\ntap 一键出战\nuntil text 员武将出征\ntap 确定"); }
    void fightOut()
    {
        act("until screen FightShowA\nuntil text 回合");
        if (!game::FightUI::isAutoChosen()) act("tap FightUI_auto"); // it is remembered
        act("until screen FightResult 6000");
        act("tap FightResult_reward_get_SureBtn\nuntil closed FightShowA\nframes 10");
    }

    static rt::Value block9() { return game::mainBlock(); }
    static int held(const char* wealth) { return rt::toInt(block9()[wealth]); }

    std::vector<rt::Value> journal(std::string_view what) // "command" or "refusal", once all has been answered
    {
        act("frames 2");
        std::vector<rt::Value> found;
        for (const rt::Value entry : log().items())
            if (entry["what"] == what) found.push_back(entry);
        return found;
    }
    void saveHere(const std::string& name) const
    {
        std::filesystem::create_directories("build/pictures/activities");
        driver.savePicture("build/pictures/activities/" + name + ".png");
    }
};
