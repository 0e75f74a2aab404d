// The game's side of fights on a grid: it starts and ends one, and hands the core its parts.
#pragma once

#include "slg/SLGFtObj.h"
#include "slg/extInterface/ISLGExtFtInterface.h"

namespace game {

struct QmSLGFtDt final : ISLGExtFtDt
{
    rt::Value getFightObj(const rt::Key& fightId) const override;
    void resetSituation(const rt::Value& fightObj) override;
    void dispose() override;
};
struct QmSLGReqSrv final : ISLGExtReqSrv
{
    void requestFights() const override;
};
struct QmSLGFtMap final : ISLGExtFtMap
{
    FtMapCfg getMapCfg() const override;
};
struct QmSLGFtStage final : ISLGExtFtStage
{
    void enterStage(const rt::Key& stageId) override;
};
struct QmSLGFtCtrl final : ISLGExtFtCtrl
{};
struct QmSLGViewPlayer final : ISLGExtViewPlayer
{};
struct QmSLGFtSkill final : ISLGExtFtSkill
{};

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
    ISLGExtViewPlayer& extFtViewPlayer() override { return viewPlayer_; }
    ISLGExtFtCtrl& extFtCtrl() override { return ctrl_; }
    ISLGExtReqSrv& extFtReqSrv() override { return reqSrv_; }
    ISLGExtFtSkill& extFtSkill() override { return skill_; }
    ISLGExtFtDt& extFtDt() override { return data_; }
    ISLGExtFtMap& extFtMap() override { return map_; }
    ISLGExtFtStage& extFtStage() override { return stage_; }
    ISLGExtFtMember& ftMember() override { return rt::singleton<QmSLGFtMember>(); }

    int WAIT_SRV_CMD_DELAY() const override { return 120; }
    rt::Value getTeamMemberMapStates(int, int) const override { return nullptr; }
    bool isTeamMemberWaitingCtrl(int, int) const override { return false; }

private:
    friend QmSLGExtFtItf& rt::singleton<QmSLGExtFtItf>();
    QmSLGExtFtItf() = default;

    // In the order in which they begin, and end.
    std::array<SLGExtPart*, 7> parts() { return {&stage_, &map_, &reqSrv_, &skill_, &viewPlayer_, &ctrl_, &data_}; }

    rt::Key ftArea_;
    ISLGCoreInterface* core_ = nullptr;
    QmSLGFtDt data_;
    QmSLGFtCtrl ctrl_;
    QmSLGViewPlayer viewPlayer_;
    QmSLGFtSkill skill_;
    QmSLGReqSrv reqSrv_;
    QmSLGFtMap map_;
    QmSLGFtStage stage_;
};

} // namespace game
