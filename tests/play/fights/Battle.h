// A new player in the running client, who can be sent into fights. Pictures go into build/pictures/fights/.
#pragma once

#include "basic/play/Pace.h"
#include "runtime/media/Picture.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/fightshowA/FightShowPlay.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/data/FightData.h"
#include "tests/play/LiveGame.h"

struct Battle : LiveGame
{
    using Data = game::FightData;
    static constexpr auto bandits =
        R"("turn": 0, "enemy": {"member": [{"id": "kou0_0"}, {"id": "kou1_0"}, {"id": "kou2_0"}]})";

    explicit Battle(int width = 1280, int height = 720)
    {
        begin(width, height);
        act("enter");
    }

    void open(std::string_view fields) { act(rt::textOf(R"(control {"fight": {"uid": "@", )", fields, "}}\njoin")); }
    void fight(std::string_view fields = bandits)
    {
        open(fields);
        ASSERT_TRUE(untilHisMove());
        driver.step(12); // until all have walked in
    }

    bool until(const std::function<bool()>& holds, int frames = 1500)
    {
        return game::play::waitFor(driver, holds, frames);
    }
    bool untilHisMove() // or the end
    {
        return until(
            [] { return (Data::state() == Data::WAITC && !replay().isPlay()) || Data::state() == Data::OVER; });
    }
    void leave()
    {
        act("until screen FightResult 9000\ntap FightResult_reward_get_SureBtn\nuntil screen worldMap\ncheck");
    }

    static game::FightShowUi& stage() { return game::FightShowUi::instance(); }
    static game::FightShowPlay& replay() { return game::FightShowPlay::instance(); }
    static rt::Ref<game::Fighter> at(int pos, int team = 0) { return stage().getObjectByInt(pos, team); }
    static void play(std::string_view commands) { game::FightShowA::instance().playData(rt::json::parse(commands)); }

    void save(const std::string& name) const
    {
        std::filesystem::create_directories("build/pictures/fights");
        driver.savePicture("build/pictures/fights/" + name + ".png");
    }
    // Moments some frames apart at a third of their size, row by row.
    void saveStrip(const std::string& name, int count, int framesApart, int columns)
    {
        const int width = rt::Stage::instance().width() / 3, height = rt::Stage::instance().height() / 3;
        rt::Bitmap sheet(columns * width, (count + columns - 1) / columns * height, 0xFF000000);
        for (int i = 0; i < count; ++i, driver.step(framesApart))
            sheet.draw(*driver.picture(), 1.0 / 3, 1.0 / 3, i % columns * width, i / columns * height);
        std::filesystem::create_directories("build/pictures/fights");
        const auto bytes = rt::encodePng(sheet, rt::Packing::quick);
        std::ofstream("build/pictures/fights/" + name + ".png", std::ios::binary) << rt::textIn(bytes);
    }
};
