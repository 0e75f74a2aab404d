#include "basic/net/command/DoQmSLGFight.h"

#include "basic/net/NetworkBasic.h"

namespace game {

void DoQmSLGFight::getSLGFights(const rt::Key& area)
{
    NetworkBasic::putCommand(area, 214, rt::record({{"type", 0}, {"area", area}}));
}

} // namespace game
