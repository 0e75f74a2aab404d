#include "sections/message/Turns.h"

#include "core/Sections.h"
#include "sections/mainWindow/SmallRwdFly.h"
#include "sections/message/FlyBox.h"
#include "sections/message/Gains.h"
#include "sections/message/MsgParam.h"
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
        {Turn::PRIZES, SmallRwdFly::instance().isFlying() || Gains::areDue()},
        {Turn::BANNER, WorldMap::instance().hasBanner()},
    };
    return std::ranges::none_of(speakers, [who](const auto& one) { return one.turn < who && one.isHeard; });
}

bool isFilmOpen()
{
    return std::ranges::any_of(Sections::curSecVec(), [](const auto& screen) { return screen->isFilm(); });
}

bool isTalkOpen()
{
    const auto stack = Sections::curSecVec();
    return isFilmOpen() || (!stack.empty() && stack.back()->sectionSwitch().as<MsgParam>());
}

} // namespace game
