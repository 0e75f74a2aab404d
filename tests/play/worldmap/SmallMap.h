// A player in a battle on a small map, with a plan that wins an even one.
#pragma once

#include "basic/net/command/GeneralCommands.h"
#include "basic/usrdtsystem/UBattle.h"
#include "basic/usrdtsystem/UBiography.h"
#include "basic/usrdtsystem/UGenList.h"
#include "particle/Particle.h"
#include "sections/battle/SLGBatFinalWindow.h"
#include "sections/battle/SLGBattle.h"
#include "sections/battle/state/SLGMainMap.h"
#include "sections/battle/state/SLGMainMapPlayer.h"
#include "sections/fightshowA/ui/FightUI.h"
#include "tests/play/worldmap/OnTheMap.h"
#include "utils/view/View.h"

namespace smallMap {

using namespace game;
using rt::Key;
using rules::Board;

struct SmallMap : OnTheMap
{
    Key id;

    void beginBattle(const Key& batId, int round = 0)
    {
        id = batId;
        act(rt::textOf(R"(control {"battle": {"uid": "@", "batId": ")", id, R"(", "round": )", round, "}}"));
        ASSERT_TRUE(until([&] { return record()["state"] == 1; }));
        open();
    }
    void open() { act(rt::textOf(R"(open SLGBattle {"battleId": ")", id, "\"}\nuntil text 原地待命")); }

    rt::Value record() const { return UBattle::instance().getBattleObj(id); }
    Board board() const { return {clientTables(), record()}; }
    static const Key& acting() { return SLGMainMap::instance().sltCity(); }
    Key placeOf(const Key& genKey) const { return rules::keyOf(record()["gens"][genKey]["cityId"]); }

    void tapPlace(const Key& place)
    {
        SLGMainMapPlayer::instance().lookAt(place);
        ASSERT_TRUE(until([] { return !camera().isMoving(); }));
        const rt::Point seen = SLGMainMapPlayer::instance().getCityXY(place);
        act(rt::textOf("tap ", int(seen.x), " ", int(seen.y)));
    }

    // A rider's dust has its own place in the scene.
    static bool isDusty()
    {
        const auto isDust = [](const auto& one) {
            const auto* place = dynamic_cast<const rt::scene::Container*>(one.get());
            if (!place || place->children().empty()) return false;
            const auto* effect = dynamic_cast<const particle::Particle*>(place->children()[0].get());
            return effect && effect->className() == "qmlz15";
        };
        return std::ranges::any_of(View::getRenderByKey("bottom3D")->scene()->children(), isDust);
    }

    // Fights are left to the computer. False when the battle is over.
    bool awaitTurn()
    {
        for (;;) {
            if (!until([] { return screen() != SLGBattle::NAME || acting(); }, 3000)) throw rt::Error("it hangs");
            if (screen() == SLGBattle::NAME || screen() == "SLGBatResult") return screen() == SLGBattle::NAME;
            act("until screen FightShowA 3000");
            EXPECT_FALSE(isDusty()) << "of the charge that led into the fight";
            if (!FightUI::isAutoChosen()) act("tap FightUI_auto");
            act("until screen FightResult 20000\ntap FightResult_reward_get_SureBtn\nuntil screen SLGBattle 900");
        }
    }

    // All ride to the main general; together they take a marked place, and then go for whoever bars the way to the
    // chief.
    Key plan(const Key& main = "r1") const
    {
        const Board now = board();
        const bool isGathered = now.placesOf(UserData::uid()).size() == 1;
        const Key goal = !isGathered ? placeOf(main) : now.bonusAt("p3") ? Key("p3") : placeOf("e0");
        auto way = now.roadsFor("").journey(acting(), goal);
        while (now.move(acting(), way.back(), 3).kind == Board::Move::NONE)
            way.pop_back();
        return way.back();
    }
};

} // namespace smallMap
