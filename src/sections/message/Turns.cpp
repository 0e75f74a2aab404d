#include "sections/message/Turns.h"

#include "basic/fight/Fight.h"
#include "sections/mainWindow/SmallRwdFly.h"
#include "sections/message/FlyBox.h"
#include "sections/worldmap/WorldMap.h"

namespace game {

bool isTurnOf(Turn who)
{
    const struct
    {
        Turn turn;
        bool isHeard;
    } speakers[]{
        {Turn::LINES, FlyBox::instance().isFlying()},
        {Turn::PRIZES, SmallRwdFly::instance().isFlying() || Fight::hasNews()},
        {Turn::BANNER, WorldMap::instance().hasBanner()},
    };
    return std::ranges::none_of(speakers, [who](const auto& one) { return one.turn < who && one.isHeard; });
}

} // namespace game
