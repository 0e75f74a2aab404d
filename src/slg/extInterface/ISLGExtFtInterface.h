// All that the core of fights on a grid knows of the game: the parts that the game hands to it.
#pragma once

#include "slg/SLGFtMap.h"
#include "slg/sit/BINMember.h"

namespace game {

class ISLGExtFtInterface;

struct ISLGCoreInterface
{
    virtual ~ISLGCoreInterface() = default;
    virtual void initSLGFight(const rt::Key& fightId, ISLGExtFtInterface& extension) = 0;
    virtual void dispose() = 0;
};

// The game's clock and log.
struct ISLGCommon
{
    virtual ~ISLGCommon() = default;
    virtual int addFrameFun(const rt::Function& work) = 0; // each frame, until its key is given back
    virtual void dltFrameFun(int key) = 0;
    virtual void log(const std::string& text) = 0;
};

struct ISLGExtFtMember
{
    virtual ~ISLGExtFtMember() = default;
    virtual rt::Ref<BINMember> getMember(int teamIndex, int memberIndex) const = 0; // as he stands now; or none
};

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
    // Moves the situation one order nearer to the record, and has it shown. False: they are the same.
    virtual bool follow(const rt::Value& fightObj) = 0;
};
struct ISLGExtReqSrv : SLGExtPart
{
    virtual void requestFights() const = 0;
};
struct ISLGExtFtMap : SLGExtPart
{
    virtual FtMapCfg getMapCfg() const = 0;
};
struct ISLGExtFtStage : SLGExtPart
{
    virtual void enterStage(const rt::Key& stageId) = 0;
};
struct ISLGExtViewPlayer : SLGExtPart
{
    virtual void showSituation() = 0; // at once, without what led to it
    virtual bool isPlaying() const = 0;
};
struct ISLGExtFtCtrl : SLGExtPart
{
    virtual void letAct() = 0; // in each frame in which nothing is left to show
};
struct ISLGExtFtSkill : SLGExtPart // the core leaves skills to the game
{};

class ISLGExtFtInterface
{
public:
    virtual ~ISLGExtFtInterface() = default;
    virtual void dispose() = 0; // ends the fight

    virtual ISLGCoreInterface* slgMain() = 0; // none without a fight
    virtual ISLGCommon& slgCommon() = 0;
    virtual ISLGExtViewPlayer& extFtViewPlayer() = 0;
    virtual ISLGExtFtCtrl& extFtCtrl() = 0;
    virtual ISLGExtReqSrv& extFtReqSrv() = 0;
    virtual ISLGExtFtSkill& extFtSkill() = 0;
    virtual ISLGExtFtDt& extFtDt() = 0;
    virtual ISLGExtFtMap& extFtMap() = 0;
    virtual ISLGExtFtStage& extFtStage() = 0;
    virtual ISLGExtFtMember& ftMember() = 0;

    virtual int WAIT_SRV_CMD_DELAY() const = 0; // frames
    virtual rt::Value getTeamMemberMapStates(int teamIndex, int memberIndex) const = 0;
    virtual bool isTeamMemberWaitingCtrl(int teamIndex, int memberIndex) const = 0;
};

} // namespace game
