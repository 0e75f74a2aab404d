// The base of pop-up windows. Both bars stay as the screen beneath has set them.
#pragma once

#include "core/ModWinBase.h"

namespace game {

class DownPopWinMod : public ModWinBase
{
public:
    TopBarType::Word getTopBarValue() const override { return TopBarType::HAS_NO_EFFECT; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::HAS_NO_EFFECT; }

protected:
    using ModWinBase::ModWinBase;
};

} // namespace game
