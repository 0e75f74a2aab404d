#include "qmSlg/QmSLGExtFtItf.h"

#include "basic/usrdtsystem/AreaQmSLGFts.h"
#include "qmSlg/QmSLGSitClass.h"
#include "slg/SLGMainCore.h"
#include "utils/DelayCall.h"
#include "utils/Log.h"

namespace game {

void QmSLGExtFtItf::initSLGFight(const rt::Key& area, const rt::Key& fightId)
{
    dispose();
    core_ = &SLGMainCore::instance();
    for (SLGExtPart* part : parts())
        part->initFtCls(*this);
    ftArea_ = area;
    core_->initSLGFight(fightId, *this);
}

void QmSLGExtFtItf::dispose()
{
    ftArea_ = {};
    if (core_) std::exchange(core_, nullptr)->dispose();
    for (SLGExtPart* part : parts())
        if (part->isInFight()) part->dispose();
}

// --- The parts

rt::Value QmSLGFtDt::getFightObj(const rt::Key& fightId) const
{
    return AreaQmSLGFts::instance().getFightObj(QmSLGExtFtItf::instance().ftArea(), fightId);
}

void QmSLGFtDt::resetSituation(const rt::Value& fightObj)
{
    QmSLGSitClass::instance().resetSitClass(fightObj);
    QmSLGSitClass::instance().refreshMemberCells();
}

void QmSLGFtDt::dispose()
{
    QmSLGSitClass::instance().dispose();
    ISLGExtFtDt::dispose();
}

void QmSLGReqSrv::requestFights() const
{
    AreaQmSLGFts::instance().requestUnlessOpen(QmSLGExtFtItf::instance().ftArea());
}

void QmSLGFtStage::enterStage(const rt::Key& stageId) { QmSLGSitClass::instance().ftStageId = stageId; }

FtMapCfg QmSLGFtMap::getMapCfg() const
{
    FtMapCfg map;
    for (int row = 0; row < QmSLGExtFtItf::maxRow; ++row)
        for (int col = 0; col < QmSLGExtFtItf::maxCol; ++col)
            map.cellVec.push_back({col, row});
    return map;
}

rt::Ref<BINMember> QmSLGFtMember::getMember(int teamIndex, int memberIndex) const
{
    const auto& teams = QmSLGSitClass::instance().nowTeams;
    if (std::size_t(teamIndex) >= teams.size()) return {};
    const auto& members = teams[std::size_t(teamIndex)].members;
    return std::size_t(memberIndex) < members.size() ? members[std::size_t(memberIndex)] : nullptr;
}

int SLGCommon::addFrameFun(const rt::Function& work)
{
    return int(DelayCall::addFrameEvtFun(QmSLGExtFtItf::NAME, work, 0));
}
void SLGCommon::dltFrameFun(int key) { DelayCall::dlt(DelayCall::Key(key)); }
void SLGCommon::log(const std::string& text) { Log::print(QmSLGExtFtItf::NAME, text); }

} // namespace game
