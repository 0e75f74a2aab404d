#include "basic/usrdtsystem/AreaMission.h"

#include "basic/net/command/DataRequests.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;
using rules::MissionChecks;

namespace {

const Key mission{"mission"};

// Asking UserData for an area could open it in place of another, so these look only at what is there.
Value treeOf(const Key& area)
{
    return UserData::allData()[area == UserData::pveKey() ? UserData::personalKey() : area];
}

const Key& rootOf(const Key& area)
{
    return area == UserData::pveKey() ? RootKey::DATA_INDEX9 : RootKey::MISSIONS_INDEX_DT_KEY;
}

} // namespace

int AreaMission::getAreaType(const Key& area) const
{
    if (area == UserData::pveKey()) return MissionChecks::PVE;
    return area == UserData::pvpKey() ? MissionChecks::PVP : -1;
}

Key AreaMission::getAreaKey(const Key& missId) const
{
    return MissionChecks::areaTypeOf(getMissCfg(missId)) == MissionChecks::PVP ? UserData::pvpKey()
                                                                               : UserData::pveKey();
}

void AreaMission::requireAreaMissions(const Key& area) const
{
    if (getAreaType(area) == MissionChecks::PVP) DoGetAreaIDDts::getAreaPubDts(area, RootKey::MISSIONS_INDEX_DT_KEY);
}

Value AreaMission::getMissIndexDt(const Key& area) const
{
    const Value tree = treeOf(area);
    return tree.isRecord() ? tree.ensure(rootOf(area)) : rt::record();
}

Value AreaMission::getMissions(const Key& area) const { return getMissIndexDt(area).ensure(mission); }

Value AreaMission::getMissCfg(const Key& missId) const { return conMissionBase->getMissCfg(missId); }

Value AreaMission::records(const Key& area) { return treeOf(area)[rootOf(area)][mission]; }

AreaMission::Present::Present(const Key& area) : player_(MissCondition::standing()), missions_(player_, records(area))
{}

// --- Start and stop

void AreaMission::initFun()
{
    UDtBase::initFun();
    lastCityKeyObj = rt::record();
    for (const Key& area : {UserData::pveKey(), UserData::pvpKey()}) {
        const Present missions(area);
        for (const auto& [id, record] : records(area).entries())
            if (rules::MissionRecord(record).isRunning()) lastCityKeyObj.set(id, missions->cityKey(id));
    }
}

void AreaMission::disposeFun()
{
    lastCityKeyObj = nullptr;
    UDtBase::disposeFun();
}

void AreaMission::initEvtFun()
{
    UDtBase::initEvtFun();
    for (const Key& notice : {UserData::USER_DATA_EVT_AREA_CHANGED, UserData::USER_DATA_PVP_AREA_NAME})
        listen(notice, rt::handler(this, &AreaMission::onAreaChanged));
}

void AreaMission::onAreaChanged() { requireAreaMissions(UserData::getCurAreaKey()); }

// --- The report

std::string AreaMissU::getMissTermsResult(Area area, Id id, std::int64_t ts) const
{
    const In missions(area);
    if (!missions->rule(id).truthy()) return "ruleObj null";
    std::string report =
        rt::textOf(" missId = ", id, " 传入时间 = ", ts, " missObj = ", UsrDtSystem::getDtEncode(missions->record(id)));
    for (const auto& [key, term] : missions->rule(id).entries()) {
        const rules::Verdict verdict = missions->judgeTerm(id, key, ts);
        const std::string result =
            verdict == rules::FAILED ? "服务器判定出错了" : rt::textOf("= ", verdict == rules::YES);
        report += rt::textOf(" ", key, "(传入时间) ", result, " | ");
    }
    const std::pair<const char*, bool> sums[] = {{"canStart(传入时间)", missions->can(Kind::START, id, ts)},
                                                 {"canClose(传入时间)", missions->can(Kind::CLOSE, id, ts)},
                                                 {"canComplete(传入时间)", missions->can(Kind::FINISH, id, ts)},
                                                 {"isComplete(当前)", missions->isComplete(id)},
                                                 {"isStart(当前)", missions->isStarted(id)}};
    for (const auto& [name, isSo] : sums)
        report += rt::textOf(" ", name, " = ", isSo, "|");
    return report;
}

} // namespace game
