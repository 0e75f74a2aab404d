#include "sections/fenghou/FengHouSectionView.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "sections/fenghou/FengHouMain2View.h"
#include "sections/fenghou/FengHouMainView.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/progressBar/ProgressBar.h"

namespace game {

using War = FengHouDataMananger;

namespace {

constexpr auto NAME = FengHouSectionView::NAME;

void showRounds() { Sections::show(FengHouMain2View::NAME, NAME, rt::record()); }
bool resumeFight() { return War::showFight(ProgressBar::PROCESSBAR_IMG1); }

} // namespace

void FengHouSectionView::initUiFun() { addGround(WAR_GROUND); }

void FengHouSectionView::initEvtFun()
{
    SidePanel::initEvtFun();
    follow(War::instance(), rt::handler(this, &FengHouSectionView::route));
}

void FengHouSectionView::runCurModFun() { War::setupFengHouShiQi(); }

// While a box covers it, it cannot close; it asks again when it is uncovered.
void FengHouSectionView::route(const std::string& notice)
{
    if (notice != War::FENGHOU_SHIQI || !Sections::clearSection(NAME)) return;
    const War& war = War::instance();
    if (war.isFengHouInBaoMingQi()) return void(Sections::show(FengHouMainView::NAME, NAME, rt::record()));
    if (!rules::hasSignedUp(War::record(), war.version)) return MsgBoxV1::showMsg(NAME, say("fenghou_c_noBMNoIn"));
    if (const int least = rules::leastEntrants(clientTables()); war.maxListNum < least)
        return MsgBoxV1::showMsg(NAME,
                                 say("fenghou_NoRoleLen", rt::record({{"num", war.maxListNum}, {"maxLen", least}})));

    if (war.state != War::FENGHOU_STATE_BATTLE || War::getFHFightId().empty()) return showRounds();
    if (resumeFight()) return;
    const auto tryAgain = [] {
        if (!resumeFight()) showRounds();
    };
    DelayCall::addTimeEvtFun(NAME, rt::handler(this, tryAgain), 1, War::RECORD_WAIT);
}

} // namespace game
