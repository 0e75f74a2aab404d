// The game's own fighters on a small map with a wall and a ramp, for tests and measures.
#pragma once

#include "content/make/Terrain.h"
#include "runtime/value/Json.h"
#include "world/core/Fight.h"
#include "world/effect/HitTxtChangeManager.h"
#include "world/game/GameBase.h"
#include "world/game/GameWorld.h"
#include "world/input/GameUserAiInput.h"
#include "world/map/Map.h"
#include "world/object/Master.h"
#include "world/object/Monster.h"

namespace game::world {

struct Skirmish
{
    // The wall stands from x 500 to 600, up to z 400. Beyond x -800 a terrace is 120 high; its ramp rises at z above
    // 500.
    static bool isWall(double x, double z) { return x > 500 && x < 600 && z < 400; }
    static double heightAt(double x, double z) { return x < -800 ? 120 : z > 500 && x < -400 ? (-400 - x) * 0.3 : 0; }
    static content::Ground ground()
    {
        return {.range = {-1500, -900, 3000, 1800},
                .floors = {{[](double x, double z) { return !isWall(x, z); }, &heightAt}}};
    }

    static rt::Value table(const std::string& name)
    {
        const auto reader = rt::make<Config>();
        reader->Init("fight/config/" + name);
        return reader->data();
    }

    // The folder is that of the game's resources.
    template <class Put>
    explicit Skirmish(Put put)
    {
        for (const auto& [name, bytes] : content::terrainFiles(ground()))
            put("skirmish/" + name, rt::textIn(bytes));
        put("skirmish/data", rt::json::write(rt::record({{"terrian", content::terrianRecord(ground())},
                                                         {"camera", rt::record({{"class", "none"}})}})));
        const auto rules = table("levelRules");
        auto& fight = Fight::instance();
        fight.fightConfig = rules["fightConfig"];
        fight.skillConfig = rules["skillConfig"];
        fight.bufferConfig = rules["bufferConfig"];
        fight.arcadeskill = rules["arcadeskill"];
        SceneObject::monsterCharCfg = table("monsterChar");
        Tally::clearComboHitTime = 30;

        const auto level = rt::make<Config>();
        level->Init("level", {.data = rt::record({{"targetPointArr", rt::array()}})});
        scene.currentGame = rt::make<GameBase>(level, rt::Value());
        HitTxtChangeManager::instance().Init();
        Map::instance().Init("skirmish");
    }

    ~Skirmish()
    {
        GameWorld::instance().End();
        scene.Clear();
        Map::instance().Release();
        HitTxtChangeManager::instance().Release();
        scene.currentGame = nullptr;
    }

    template <class Kind>
    rt::Ref<Kind> put(const std::string& side, const rt::Value& record, double x, double z)
    {
        const auto fighter = rt::make<Kind>();
        fighter->id = rt::textOf(side, count++);
        fighter->setGroupID(side);
        for (const auto* name : {"isBoss", "isBeAttackFly", "character"})
            if (record.has(name)) fighter->set(name, record[name]);
        if (std::same_as<Kind, Master>) SceneObject::master = fighter.get();
        fighter->SetURL(record["url"].text());
        scene.AddObject(fighter);
        fighter->attributes.InitFightAttri(rt::deepCopy(record));
        fighter->SetPosition({x, heightAt(x, z), z}, true);
        fighter->heightAreas.AddHeightAreaCircle({}, 30);
        return fighter;
    }

    void putHero(double life)
    {
        hero = put<Master>("master",
                           rt::record({{"url", "fight/role/gm1000_level"},
                                       {"maxLife", life},
                                       {"attack", 130},
                                       {"defence", 100},
                                       {"speed", 22}}),
                           0, 0);
        hero->setInput(rt::make<GameUserAiInput>());
        hero->set("wushuangTime", 90);
    }

    // Half of them on the terrace and half behind the wall, with the boss.
    void putCrowd(int size, const char* boss)
    {
        constexpr const char* mix[] = {"rebelSword", "rebelSpear", "rebelSword", "rebelBow", "rebelShield"};
        for (int i = 0; i <= size; ++i) {
            const double away = 900 + i / 2 % 5 * 120, z = -750 + i / 10 * 140;
            const auto monster = put<Monster>("monster", kinds[i < size ? mix[i % 5] : boss], i % 2 ? -away : away, z);
            monster->mind.guardDis = 4000;
            monster->set("showLifeTime", 45);
            monster->setInput(rt::make<ArcadeInput>());
            crowd.push_back(monster);
        }
        GameWorld::instance().Start();
    }

    int living() const
    {
        return int(std::ranges::count_if(crowd, [](const auto& one) { return one->isAlive(); }));
    }

    SceneManager& scene = SceneManager::instance();
    const rt::Value kinds = table("rebels");
    rt::Ref<Master> hero;
    std::vector<rt::Ref<Monster>> crowd;
    int count = 0;
};

} // namespace game::world
