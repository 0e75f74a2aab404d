/*
 * Ties the shared PeiUI to the life of this window: running the section shows it, going dormant
 * stops its touches, starting again allows them, and disposing of the events takes it down.
 */
#include "sections/pei/PeiList.h"

#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "basic/usrdtsystem/rules/Recharge.h"
#include "sections/pei/PeiUI.h"

namespace game {

// Goes up from level 1, so the lowest gift not yet taken wins. With level 4 reached and gifts 1
// and 2 taken, it gives 3.
int PeiList::firstWaitingGift()
{
    const int reached = std::min(UVip::instance().getUsrVipLv(), ConVipBase::instance().getVipTopLv());
    for (int level = 1; level <= reached; ++level)
        if (UAny::instance().getNormalAny(rules::recharge::giftOf(level)) <= 0) return level;
    return 0;
}

void PeiList::initUiFun()
{
    CoverableWin::initUiFun();
    setBottom();
}

void PeiList::runCurModFun()
{
    PeiUI::instance().show(bottomSprite(), topSprite(), rt::toInt(sectionSwitch()["showType"]));
}

bool PeiList::dormant(const rt::Key& nextSecName)
{
    PeiUI::instance().hideClick();
    return CoverableWin::dormant(nextSecName);
}

void PeiList::doSecAutoStart()
{
    CoverableWin::doSecAutoStart();
    PeiUI::instance().resumeClick();
}

void PeiList::disposeEvtFun()
{
    PeiUI::instance().dispose();
    CoverableWin::disposeEvtFun();
}

} // namespace game
