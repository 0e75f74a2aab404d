#include "basic/usrdtsystem/general/GenDuties.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConGenAsstBase.h"
#include "basic/usrdtsystem/gcondt/ConGenGovPstBase.h"

namespace game {

using Asst = ConGenAsstBase;

int GenTask::totalTime() const
{
    const int start = field("taskStartTime"), end = field("taskEndTime");
    return start && end ? end - start : 0;
}

int GenTask::remainTime() const
{
    const int end = field("taskEndTime");
    return end ? int(end - now()) : 0;
}

int GenAct::xiuzhengTimes() const
{
    const rt::Value refills = genObj()["xiuzhengObj"];
    const bool isToday = GTimer::instance().isTimeStampToday(rt::toInt64(refills["xiuzhengTimeTs"]));
    return isToday ? rt::toInt(refills["xiuzhengTimes"]) : 0;
}

// --- His post

std::string GenGovPst::name() const
{
    return ConGenGovPstBase::instance().getGovPstName(curGen().roleType(), govPstLv(), govPstExtIndex());
}

bool GenGovPst::canGovPstLvUp(bool checkCost) const
{
    const int next = govPstLv() + 1;
    if (getCanGenObjGovPstLvUp(next) != SET_GOV_LEGAL) return false;
    return !checkCost || GRwdCost::isUsrWealthEnough(ConGenGovPstBase::instance().getSetGovPstLvCost(next));
}

// --- His assistants

rt::Ref<General> GenAsstList::getAsstGeneral(int type) const
{
    const rt::Key key = rules::assistantKeyOf(genObj(), type);
    return key ? UGenList::instance().getGeneral(General::NAME, curGen().area(), curGen().masterId(), key) : nullptr;
}

bool GenAsstList::isAsstExist(int type) const
{
    if (type != Asst::ASST_TYPE_ANY_TYPE) return bool(getAsstGeneral(type));
    return std::ranges::any_of(Asst::ASST_TYPE_LIST, [&](int one) { return isAsstExist(one); });
}

// Whoever would come, the rules may refuse the chief himself.
bool GenAsstList::isAsstTypeOpened(int type) const
{
    const auto answer = Asst::instance().canInstallGenAsst(curGen().id(), {}, type, genCfg());
    return Asst::isAsstTypeLegal(type) && answer != Asst::INSTALL_RST_MAIN_QUALITY_LOW &&
           answer != Asst::INSTALL_RST_MAIN_SEX_ERR;
}

rt::Ref<General> GenAsstList::fuJiang() const { return getAsstGeneral(Asst::ASST_TYPE_FUJIANG); }
rt::Ref<General> GenAsstList::pianJiang() const { return getAsstGeneral(Asst::ASST_TYPE_PIANJIANG); }
rt::Ref<General> GenAsstList::piJiang() const { return getAsstGeneral(Asst::ASST_TYPE_PIJIANG); }
rt::Ref<General> GenAsstList::yaJiang() const { return getAsstGeneral(Asst::ASST_TYPE_YAJIANG); }
rt::Ref<General> GenAsstList::wife() const { return getAsstGeneral(Asst::ASST_TYPE_WIFE); }
rt::Ref<General> GenAsstList::concubine() const { return getAsstGeneral(Asst::ASST_TYPE_CONCUBINE); }

} // namespace game
