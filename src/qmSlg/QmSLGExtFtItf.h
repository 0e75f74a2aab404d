// The game's side of fights on a grid: it starts and ends one, and hands the core its parts. Each part is one object:
//
//     QmSLGFtDt         the situation that the player sees
//     QmSLGFtCtrl       how he gives orders
//     QmSLGViewPlayer   what is drawn and played
//     QmSLGFtStage      the field, the camera and the finger
//     QmSLGFtSkill, QmSLGReqSrv, QmSLGFtMap   skills, requests and cells: below
//
// The rules are those of rules/GridFight.h. Another kind of fight on a grid brings an extension of its own.
#pragma once

#include "basic/usrdtsystem/rules/GridFight.h"
#include "slg/extInterface/ISLGExtFtInterface.h"

namespace game {

struct QmSLGReqSrv final : ISLGExtReqSrv
{
    static QmSLGReqSrv& instance() { return rt::singleton<QmSLGReqSrv>(); }
    void requestFights() const override;
    void giveOrder(const rules::GridFight::Order& order) const;
};
struct QmSLGFtMap final : ISLGExtFtMap
{
    static QmSLGFtMap& instance() { return rt::singleton<QmSLGFtMap>(); }
    FtMapCfg getMapCfg() const override;
};
struct QmSLGFtSkill final : ISLGExtFtSkill
{
    static QmSLGFtSkill& instance() { return rt::singleton<QmSLGFtSkill>(); }
    using Deed = rules::GridFight::Deed;
    std::vector<Deed> skillsOf(rules::GridFight::Who who) const; // that he can still use
    static std::string keyOf(Deed deed);                         // of its text, behind "grid_"
};

// These two belong to no fight.
struct QmSLGFtMember final : ISLGExtFtMember
{
    rt::Ref<BINMember> getMember(int teamIndex, int memberIndex) const override;
};
struct SLGCommon final : ISLGCommon
{
    int addFrameFun(const rt::Function& work) override;
    void dltFrameFun(int key) override;
    void log(const std::string& text) override;
};

class QmSLGExtFtItf final : public rt::Counted, public ISLGExtFtInterface
{
public:
    static constexpr auto NAME = "QmSLGFtExtItf";
    static constexpr int maxCol = SLGFtObj::maxCol, maxRow = SLGFtObj::maxRow;
    static QmSLGExtFtItf& instance() { return rt::singleton<QmSLGExtFtItf>(); }

    void initSLGFight(const rt::Key& area, const rt::Key& fightId); // in the place of one that runs
    void dispose() override;                                        // harmless without a fight
    const rt::Key& ftArea() const { return ftArea_; }               // none without one

    ISLGCoreInterface* slgMain() override { return core_; }
    ISLGCommon& slgCommon() override { return rt::singleton<SLGCommon>(); }
    ISLGExtViewPlayer& extFtViewPlayer() override;
    ISLGExtFtCtrl& extFtCtrl() override;
    ISLGExtReqSrv& extFtReqSrv() override { return QmSLGReqSrv::instance(); }
    ISLGExtFtSkill& extFtSkill() override { return QmSLGFtSkill::instance(); }
    ISLGExtFtDt& extFtDt() override;
    ISLGExtFtMap& extFtMap() override { return QmSLGFtMap::instance(); }
    ISLGExtFtStage& extFtStage() override;
    ISLGExtFtMember& ftMember() override { return rt::singleton<QmSLGFtMember>(); }

    int WAIT_SRV_CMD_DELAY() const override { return 120; }
    rt::Value getTeamMemberMapStates(int, int) const override { return nullptr; }
    bool isTeamMemberWaitingCtrl(int, int) const override { return false; }

private:
    friend QmSLGExtFtItf& rt::singleton<QmSLGExtFtItf>();
    QmSLGExtFtItf() = default;

    std::array<SLGExtPart*, 7> parts(); // in the order in which they begin, and end

    rt::Key ftArea_;
    ISLGCoreInterface* core_ = nullptr;
};

} // namespace game
