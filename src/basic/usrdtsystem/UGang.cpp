#include "basic/usrdtsystem/UGang.h"

#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;

namespace {
Value membership() { return mainBlock()["gang"]; }
} // namespace

void UGang::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

std::string UGang::gangId() const { return rt::toText(membership()["id"].orFalsy("")); }
std::uint32_t UGang::expeledLastTime() const { return rt::toUint(membership()["expeledLastTime"]); }
std::string UGang::scoreTimes() const { return rt::toText(membership()["scoreTimes"].orElse("")); }

rt::Ref<Gang> UGang::gang() const { return GGangList::instance().getGangDt(gangId()); }

int UGang::mine(const rt::Key& key) const
{
    const auto own = gang();
    const Value member = own ? own->memList()[UserData::uid()] : Value();
    return member.isNothing() ? -1 : rt::toInt(member[key]);
}

int UGang::gangLv() const { return gang() ? gang()->level() : -1; }
int UGang::myScore() const { return mine("score"); }
int UGang::myType() const { return mine("type"); }
int UGang::gangMemNum() const { return gang() ? gang()->curNum() : 0; }
bool UGang::isGangMaster() const { return gang() && gang()->masterID() == UserData::uid(); }

Value UGang::bossOpen() const { return gang() ? gang()->bossOpen() : nullptr; }
bool UGang::hasGangBoss() const { return now() < rt::toInt64(bossOpen()["endTime"]); }

std::string UGang::getGangBossHard() const
{
    if (!hasGangBoss()) return {};
    return ConPart{"basicPub", "fight"}.text("chooseDetail", "num5", rt::toInt(bossOpen()["hardLevel"]));
}

bool UGang::isCanGangJoin() const { return gang() && !gang()->isHasJoinGangToday(); }

bool UGang::isCanCancleGangJoin() const
{
    return gang() && gang()->isHasJoinGangToday() && !gang()->isCancleJoinGangToday();
}

} // namespace game
