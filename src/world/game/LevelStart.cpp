#include "world/game/LevelStart.h"

#include "basic/usrdtsystem/general/General.h"
#include "world/utils/Config.h"

namespace game::world {

LevelStart LevelStart::of(const std::string& levelId, const rt::Ref<General>& hero)
{
    const auto reader = rt::make<Config>();
    reader->Init("fight/config/levelRules");
    const auto rules = reader->data();

    const auto other = rt::record({{"url", levelId},
                                   {"version", version},
                                   {"jump", true},
                                   {"attackPeriod", true},
                                   {"gameCtl", true},
                                   {"wushuangValueAttackFactor", 1.4},
                                   {"wushuangValueDefenceFactor", 1.4},
                                   {"wushuangFrameRateFactor", 1},
                                   {"wushuangGlobalFrameRateFactor", 1}});
    for (const auto* table : {"fightConfig", "bufferConfig", "skillConfig", "arcadeskill"})
        other.set(table, rules[table]);

    const auto skills = rt::array();
    for (const auto& [id, skill] : rules["arcadeskill"].entries())
        skills.push(rt::record({{"id", id}, {"lv", 0}, {"state", true}}));
    return {other, rt::record({{"id", "hero"},
                               {"roleid", "6"}, // which has no rules of its own
                               {"gen", hero},
                               {"name", hero->name()},
                               {"headPic", hero->iconUrl()},
                               {"level", hero->lv()},
                               {"speed_factor", 1.35},
                               {"crit", 0.08},
                               {"critFactor", 1.5},
                               {"wushuangTime", 6},
                               {"skill", skills}})};
}

} // namespace game::world
