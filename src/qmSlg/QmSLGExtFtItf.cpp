#include "qmSlg/QmSLGExtFtItf.h"

#include "basic/usrdtsystem/AreaQmSLGFts.h"
#include "qmSlg/QmSLGSitClass.h"
#include "slg/SLGMainCore.h"

namespace game {

void QmSLGExtFtItf::initSLGFight(const rt::Key& area, const rt::Key& fightId)
{
    dispose();
    for (SLGExtPart* part : parts())
        part->initFtCls(*this);
    ftArea_ = area;
    SLGMainCore::instance().initSLGFight(fightId, *this);
}

void QmSLGExtFtItf::dispose()
{
    ftArea_ = {};
    SLGMainCore::instance().dispose();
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
    QmSLGSitClass::instance().refreshMemberCells(QmSLGExtFtItf::instance().extFtMap().cellNum());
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

} // namespace game
