/*
 * Runs a fight from a frame handler. Until readFight finds the record, each frame counts down the
 * wait; afterwards a frame does at most one thing: end the fight, show the next order or let the
 * player act. Giving up and ending both go through the extension's dispose.
 */
#include "slg/SLGMainCore.h"

namespace game {

void SLGMainCore::initSLGFight(const rt::Key& fightId, ISLGExtFtInterface& extension)
{
    extension_ = &extension;
    fightId_ = fightId;
    readFight();
    if (!isRead_) extension.extFtReqSrv().requestFights();
    framesLeft_ = extension.WAIT_SRV_CMD_DELAY();
    frameKey_ = extension.slgCommon().addFrameFun(rt::handler(this, &SLGMainCore::onFrame));
}

void SLGMainCore::dispose()
{
    // The exchange zeroes the key, so a second call does not reach for extension_, which is null
    // by then.
    if (frameKey_) extension_->slgCommon().dltFrameFun(std::exchange(frameKey_, 0));
    SLGFtMap::ftMapCfg = {};
    extension_ = nullptr;
    fightId_ = {};
    isRead_ = false;
}

void SLGMainCore::readFight()
{
    const rt::Value fight = extension_->extFtDt().getFightObj(fightId_);
    if (!fight.isRecord()) return;
    isRead_ = true;
    SLGFtMap::ftMapCfg = extension_->extFtMap().getMapCfg();
    extension_->extFtDt().resetSituation(fight);
    extension_->extFtStage().enterStage(rt::toText(fight["ftStageId"].orElse("")));
    extension_->extFtViewPlayer().showSituation();
}

void SLGMainCore::onFrame()
{
    if (!isRead_) return await();
    const rt::Value fight = extension_->extFtDt().getFightObj(fightId_);
    if (!fight.isRecord()) return extension_->dispose(); // the server has ended it
    if (extension_->extFtViewPlayer().isPlaying() || extension_->extFtDt().follow(fight)) return;
    extension_->extFtCtrl().letAct();
}

void SLGMainCore::await()
{
    readFight();
    // The count falls only on frames that still find no record: starting from 3, the third such
    // frame gives up.
    if (isRead_ || --framesLeft_ > 0) return;
    extension_->slgCommon().log("the server has not brought the fight " + fightId_.text());
    extension_->dispose();
}

} // namespace game
