#include "slg/SLGMainCore.h"

namespace game {

void SLGMainCore::initSLGFight(const rt::Key& fightId, ISLGExtFtInterface& extension)
{
    extension_ = &extension;
    fightId_ = fightId;
    if (readFight()) return;
    extension.extFtReqSrv().requestFights();
    framesLeft_ = extension.WAIT_SRV_CMD_DELAY();
    waitKey_ = extension.slgCommon().addFrameFun(rt::handler(this, &SLGMainCore::await));
}

void SLGMainCore::dispose()
{
    stopWaiting();
    SLGFtMap::ftMapCfg = {};
    extension_ = nullptr;
    fightId_ = {};
}

bool SLGMainCore::readFight()
{
    const rt::Value fight = extension_->extFtDt().getFightObj(fightId_);
    if (!fight.isRecord()) return false;
    extension_->extFtStage().enterStage(rt::toText(fight["ftStageId"].orElse("")));
    SLGFtMap::ftMapCfg = extension_->extFtMap().getMapCfg();
    extension_->extFtDt().resetSituation(fight);
    return true;
}

void SLGMainCore::await()
{
    if (readFight()) return stopWaiting();
    if (--framesLeft_ > 0) return;
    extension_->slgCommon().log("the server has not brought the fight " + fightId_.text());
    extension_->dispose();
}

void SLGMainCore::stopWaiting()
{
    if (waitKey_) extension_->slgCommon().dltFrameFun(std::exchange(waitKey_, 0));
}

} // namespace game
