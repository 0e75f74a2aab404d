#include "sections/taipingyaoshu/TaiPingYaoShu.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "sections/taipingyaoshu/TpysDetail.h"

namespace game {

using rules::DemonPower;

DemonPower TaiPingYaoShu::power() { return {MissCondition::standing()}; }

// --- Life

void TaiPingYaoShu::initEvtFun()
{
    QuestWin::initEvtFun();
    watchUserData(rt::handler(this, &TaiPingYaoShu::onData));
}

void TaiPingYaoShu::disposeUiFun()
{
    isResuming_ = false;
    QuestWin::disposeUiFun();
}

bool TaiPingYaoShu::dormant(const rt::Key& nextSecName)
{
    isResuming_ = true;
    return QuestWin::dormant(nextSecName);
}

void TaiPingYaoShu::runCurModFun()
{
    if (!std::exchange(isResuming_, false) && !power().hasSlotsOfToday()) send("doType", DemonPower::STATE);
    sectionSwitch()["nowShowType"] == SHOWTYPE1 ? showTpysDatail() : showTpysStart();
    QuestWin::runCurModFun();
}

void TaiPingYaoShu::onData(const DataChange& change)
{
    if (changesMainBlock(change)) refreshSoon(rt::handler(this, &TaiPingYaoShu::followRecord));
}

void TaiPingYaoShu::followRecord()
{
    if (sectionSwitch()["nowShowType"] == SHOWTYPE1) showTpysDatail();
}

// --- Pages

void TaiPingYaoShu::showTpysStart()
{
    note("nowShowType", SHOWTYPE0);
    showPage<AtvStart>(AtvStart::Words{.title = "tpys_start_title",
                                       .rules = "tpys_start_info",
                                       .button = "atv_pub_btn_start",
                                       .buttonKey = "TpysStart_start"},
                       rt::handler(this, &TaiPingYaoShu::showTpysDatail))
        .refresh();
}

void TaiPingYaoShu::showTpysDatail()
{
    note("nowShowType", SHOWTYPE1);
    if (!atvUserData()["showGenArr"].isArray()) return pages.close();
    pages.show<TpysDetail>(*bottomSprite(), {0, stY(), modStageW(), canvasHeight()}).refresh();
}

// --- Requests

void TaiPingYaoShu::refreshShowList(const rt::Key& genKey) const
{
    send("doType", DemonPower::REFRESH, rt::record({{"genKey", genKey}}));
}

void TaiPingYaoShu::duiHuan(int index, const rt::Key& genKey) const
{
    send("doType", DemonPower::EXCHANGE, rt::record({{"index", index}, {"genKey", genKey}}));
}

} // namespace game
