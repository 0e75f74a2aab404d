#include "slg/SLGMainCore.h"

namespace game {

void SLGMainCore::initSLGFight(const rt::Key& fightId, ISLGExtFtInterface& extension)
{
    extension_ = &extension;
    fightId_ = fightId;
    if (readFight()) return;
    extension.extFtReqSrv().requestFights();
    framesLeft_ = extension.WAIT_SRV_CMD_DELAY();
    eachFrame(rt::handler(this, &SLGMainCore::await));
}

void SLGMainCore::dispose()
{
    endSubscriptions();
    extension_ = nullptr;
    fightId_ = {};
}

bool SLGMainCore::readFight()
{
    const rt::Value fight = extension_->extFtDt().getFightObj(fightId_);
    if (!fight.isRecord()) return false;
    extension_->extFtStage().enterStage(rt::toText(fight["ftStageId"].orElse("")));
    extension_->extFtDt().resetSituation(fight);
    return true;
}

void SLGMainCore::await()
{
    if (readFight()) return endSubscriptions();
    if (--framesLeft_ <= 0) extension_->dispose();
}

} // namespace game
