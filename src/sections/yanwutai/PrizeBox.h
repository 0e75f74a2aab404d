// The base of the boxes that show what a rank earns. Prizes grow with the age of the server.
#pragma once

#include "basic/component/rwd/RwdCmpt.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "sections/message/SheetBox.h"

namespace game {

class PrizeBox : public SheetBox
{
public:
    rt::Key getSecHelpId() const override { return helpId_; }

protected:
    PrizeBox(const rt::Key& name, const rt::Key& helpId)
        : SheetBox(name, {TopBarType::GAME_MONEY | TopBarType::USER_MONEY, BotBarType::HAS_NO_EFFECT}),
          helpId_(helpId)
    {}

    static rt::Value prizeAt(const rt::Key& rwdKey, int position)
    {
        const int day = GTimer::instance().getGameRealRunDayIndex();
        return ConRwdListBase::instance().getPreViewRwdList(
            ConAtvPubBase::instance().getAtvRwdId(rwdKey, day, position));
    }

    static void addPrize(Sheet& sheet, const rt::Value& rewards)
    {
        const auto row = sheet.add(RwdCmpt::borrow());
        row->resetItems(rewards);
        sheet.centre(*row);
        sheet.end += UiBaseConfig::standardGap1();
    }

private:
    const rt::Key helpId_;
};

} // namespace game
