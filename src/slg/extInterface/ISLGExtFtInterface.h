// All that the core of fights on a grid knows of the game: the parts that the game hands to it.
#pragma once

#include "slg/sit/BINMember.h"

namespace game {

class ISLGExtFtInterface;

// A part belongs to a fight from initFtCls until dispose.
class SLGExtPart
{
public:
    virtual ~SLGExtPart() = default;
    void initFtCls(ISLGExtFtInterface& extension) { extension_ = &extension; }
    virtual void dispose() { extension_ = nullptr; }
    bool isInFight() const { return extension_; }

private:
    ISLGExtFtInterface* extension_ = nullptr;
};

struct ISLGExtFtDt : SLGExtPart
{
    virtual rt::Value getFightObj(const rt::Key& fightId) const = 0; // null while it has not come
    virtual void resetSituation(const rt::Value& fightObj) = 0;
};
struct ISLGExtReqSrv : SLGExtPart
{
    virtual void requestFights() const = 0;
};
struct ISLGExtFtMap : SLGExtPart
{
    virtual int cellNum() const = 0;
};
struct ISLGExtFtStage : SLGExtPart
{
    virtual void enterStage(const rt::Key& stageId) = 0;
};

// The core only reads a fight. Nobody moves in it and nothing is drawn, so it asks nothing of these.
using ISLGExtFtCtrl = SLGExtPart;
using ISLGExtViewPlayer = SLGExtPart;
using ISLGExtFtSkill = SLGExtPart;

class ISLGExtFtInterface
{
public:
    virtual ~ISLGExtFtInterface() = default;
    virtual void dispose() = 0; // ends the fight

    virtual ISLGExtViewPlayer& extFtViewPlayer() = 0;
    virtual ISLGExtFtCtrl& extFtCtrl() = 0;
    virtual ISLGExtReqSrv& extFtReqSrv() = 0;
    virtual ISLGExtFtSkill& extFtSkill() = 0;
    virtual ISLGExtFtDt& extFtDt() = 0;
    virtual ISLGExtFtMap& extFtMap() = 0;
    virtual ISLGExtFtStage& extFtStage() = 0;

    virtual int WAIT_SRV_CMD_DELAY() const = 0; // frames
    virtual rt::Value getTeamMemberMapStates(int teamIndex, int memberIndex) const = 0;
    virtual bool isTeamMemberWaitingCtrl(int teamIndex, int memberIndex) const = 0;
};

} // namespace game
