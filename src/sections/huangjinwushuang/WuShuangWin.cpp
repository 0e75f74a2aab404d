#include "sections/huangjinwushuang/WuShuangWin.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "sections/huangjinwushuang/HjwsDetail.h"
#include "stream/StreamManager.h"
#include "stream/message/SessionMessages.h"
#include "utils/Session.h"
#include "utils/user/UserData.h"

namespace game {

rules::Horde WuShuangWin::horde() const { return {MissCondition::standing(), name(), missId()}; }

// --- The result of a level. A connection may be lost long before anybody knows it, so after each new login it is told
// again until it has counted.

void WuShuangWin::overFight(const rt::Value& result)
{
    if (!result.isRecord()) return;
    result_ = rt::record({{"killNum", result["killNum"]}, {"fightNum", horde().fightNum()}});
    StreamManager::instance().addEventListener(GCLoginPlayer.event, rt::handler(this, &WuShuangWin::onPlayer));
    tellResult();
}

void WuShuangWin::onPlayer()
{
    const bool isBack = Session::uid == UserData::uid(); // else somebody else has come
    if (isBack && horde().fightNum() == result_["fightNum"]) return tellResult();
    StreamManager::instance().removeEventListener(GCLoginPlayer.event, rt::handler(this, &WuShuangWin::onPlayer));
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
