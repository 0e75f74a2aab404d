#include "sections/huangjinwushuang/WuShuangWin.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "sections/huangjinwushuang/HjwsDetail.h"

namespace game {

rules::Horde WuShuangWin::horde() const { return {MissCondition::standing(), name(), missId()}; }

void WuShuangWin::overFight(const rt::Value& result) const
{
    if (result.isRecord()) send("doType", rules::Horde::OVER, rt::record({{"killNum", result["killNum"]}}));
}

// --- Life

void WuShuangWin::initEvtFun()
{
    QuestWin::initEvtFun();
    watchUserData(rt::handler(this, &WuShuangWin::onData));
}

void WuShuangWin::runCurModFun()
{
    if (auto* detail = pages.get<HjwsDetail>()) detail->setCanRank();
    sectionSwitch()["nowShowType"] == SHOWTYPE1 ? showHjwsDatail() : showHjwsStart();
    QuestWin::runCurModFun();
}

void WuShuangWin::onAnswer(const rt::Value& data)
{
    if (auto* detail = pages.get<HjwsDetail>()) detail->onAnswer(data);
}

void WuShuangWin::onData(const DataChange& change)
{
    if (changesMainBlock(change)) refreshSoon(rt::handler(this, &WuShuangWin::refreshDetail));
}

// --- Pages

void WuShuangWin::showHjwsStart()
{
    unSetNull();
    showPage<AtvStart>(start_, rt::handler(this, &WuShuangWin::showHjwsDatail)).refresh();
    note("nowShowType", SHOWTYPE0);
}

void WuShuangWin::showHjwsDatail()
{
    auto& detail = showPage<HjwsDetail>(*this);
    detail.sltIndex = rt::toInt(sectionSwitch()["sltIndex"].orElse(detail.sltIndex));
    detail.refresh();
    note("nowShowType", SHOWTYPE1);
}

void WuShuangWin::refreshDetail()
{
    if (auto* detail = pages.get<HjwsDetail>()) detail->refreshPage();
}

} // namespace game
