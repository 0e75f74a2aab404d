// The whole game, with its player in a level. Pictures go into build/pictures/levels/.
#pragma once

#include "basic/fight/Fight.h"
#include "basic/usrdtsystem/UGenList.h"
#include "runtime/app/Facts.h"
#include "runtime/value/Random.h"
#include "sections/arpgFight/ARPGFight.h"
#include "tests/play/LiveGame.h"
#include "utils/DelayCall.h"
#include "world/game/GameCopyBase.h"
#include "world/game/LevelStart.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/Master.h"
#include "world/object/Monster.h"

namespace game::world {

struct InLevel : LiveGame
{
    explicit InLevel(bool isWide = true) : shape(isWide ? "wide" : "tall")
    {
        if (!isWide) rt::Facts::instance().becomeLike("android");
        isWide ? start(1280, 720) : start(720, 1280);
        act("enter");
        driver.setDrawEvery(0);
        DelayCall::addFrameEvtFun("InLevel", rt::handler(this, &InLevel::noteResult));
    }

    // More: JSON that is laid over what its caller gives it.
    void send(const std::string& levelId, const std::string& more = "{}") const
    {
        const auto [other, master] = LevelStart::of(levelId, UGenList::instance().getMyGeneral("InLevel", "r1"));
        if (isTrained)
            for (const auto& [field, factor] : {std::pair{"def_factor", 1.4}, {"life_factor", 1.6}})
                master.set(field, factor);
        if (strength != 1) {
            master.erase("gen"); // else he brings what he has
            for (const auto& [field, newcomer] : {std::pair{"atk", 375}, {"def", 251}, {"life", 1000}})
                master.set(field, newcomer * strength);
            master.set("speed", speed);
            master.set("url", "fight/role/gm1000_level");
        }
        for (const auto& [key, value] : rt::json::parse(more).entries())
            other.set(key, value);
        game::Fight::startArpg(other, master, "huangjinwushuang");
    }

    void open(const std::string& levelId, int seed = 1, const std::string& more = "{}")
    {
        send(levelId, more);
        ASSERT_TRUE(driver.stepUntil([&] { return level() && level()->initOk(); }, 300));
        rt::seedRandom(std::uint64_t(seed));
    }

    void leave()
    {
        act("until text 收兵回营\nframes 14\ntap 收兵回营\nuntil screen worldMap\nframes 30");
        EXPECT_FALSE(level());
    }

    static rt::Ref<GameCopyBase> level() { return rt::refCast<GameCopyBase>(SceneManager::instance().currentGame); }
    static rt::Ref<Master> hero() { return rt::refCast<Master>(SceneObject::master.lock()); }

    static std::vector<rt::Ref<SceneObject>> foes(double within = 1e9)
    {
        std::vector<rt::Ref<SceneObject>> all;
        for (const auto& fighter : SceneManager::instance().fighters())
            if (fighter->groupID() == "monster" && fighter->isAlive() && rt::refCast<Monster>(fighter) && hero() &&
                MathFun::groundDistance(fighter->position(), hero()->position()) < within)
                all.push_back(fighter);
        return all;
    }

    void save(const std::string& name) const
    {
        std::filesystem::create_directories("build/pictures/levels");
        driver.savePicture(rt::textOf("build/pictures/levels/", shape, "-", name, ".png"));
    }

    // The numbers of kills that the event has reported to the server.
    std::vector<rt::Value> reportedKills()
    {
        act("rest");
        std::vector<rt::Value> kills;
        for (const rt::Value entry : log().items())
            if (entry["what"] == "command" && entry["ask"]["data"].has("killNum"))
                kills.push_back(entry["ask"]["data"]["killNum"]);
        return kills;
    }

    const std::string shape;
    bool isTrained = false;         // the hero, as by a feast or two
    double strength = 1;            // of the hero, beside a new player's general
    double speed = 20;              // of one whose strength is given
    std::vector<rt::Value> results; // of the levels that are over

private:
    void noteResult()
    {
        const bool isOver = level() && level()->gameOver;
        if (isOver && !wasOver_) results.push_back(level()->GetFightResult());
        wasOver_ = isOver;
    }
    bool wasOver_ = false;
};

} // namespace game::world
