/*
 * Starts and ends a fight on a grid and joins the core to the parts of this kind of fight.
 * initSLGFight() clears away any earlier fight, gives each part this interface and only then lets
 * the core begin; dispose() ends the core first and the parts after it. The small parts below turn
 * the core's questions about cells, skills and members into lookups in the rules and the
 * situation, and send requests under the area kept here.
 */
#include "qmSlg/QmSLGExtFtItf.h"

#include "basic/usrdtsystem/AreaQmSLGFts.h"
#include "qmSlg/QmSLGFtCtrl.h"
#include "qmSlg/QmSLGFtDt.h"
#include "qmSlg/QmSLGFtStage.h"
#include "qmSlg/QmSLGSitClass.h"
#include "qmSlg/QmSLGViewPlayer.h"
#include "slg/SLGMainCore.h"
#include "utils/DelayCall.h"
#include "utils/Log.h"

namespace game {

using rules::GridFight;

// QmSLGFtDt stands last, so the loop in dispose() takes the others down before the situation they
// read. The 7 must match the list: with fewer entries the rest would be null, and both loops
// follow each pointer.
std::array<SLGExtPart*, 7> QmSLGExtFtItf::parts()
{
    return {&QmSLGFtStage::instance(),    &QmSLGFtMap::instance(),  &QmSLGReqSrv::instance(), &QmSLGFtSkill::instance(),
            &QmSLGViewPlayer::instance(), &QmSLGFtCtrl::instance(), &QmSLGFtDt::instance()};
}

void QmSLGExtFtItf::initSLGFight(const rt::Key& area, const rt::Key& fightId)
{
    dispose();
    core_ = &SLGMainCore::instance();
    for (SLGExtPart* part : parts())
        part->initFtCls(*this);
    // QmSLGFtDt::getFightObj() looks fights up under this area, so it is set before the core
    // starts, and after dispose(), which empties it.
    ftArea_ = area;
    core_->initSLGFight(fightId, *this);
}

void QmSLGExtFtItf::dispose()
{
    ftArea_ = {};
    // core_ is emptied before the call, so a dispose() that came back here from the core would not
    // end it twice.
    if (core_) std::exchange(core_, nullptr)->dispose();
    for (SLGExtPart* part : parts())
        if (part->isInFight()) part->dispose();
}

ISLGExtViewPlayer& QmSLGExtFtItf::extFtViewPlayer() { return QmSLGViewPlayer::instance(); }
ISLGExtFtCtrl& QmSLGExtFtItf::extFtCtrl() { return QmSLGFtCtrl::instance(); }
ISLGExtFtDt& QmSLGExtFtItf::extFtDt() { return QmSLGFtDt::instance(); }
ISLGExtFtStage& QmSLGExtFtItf::extFtStage() { return QmSLGFtStage::instance(); }

// --- The small parts

void QmSLGReqSrv::requestFights() const
{
    AreaQmSLGFts::instance().requestUnlessOpen(QmSLGExtFtItf::instance().ftArea());
}

void QmSLGReqSrv::giveOrder(const GridFight::Order& order) const
{
    // The count of orders already played is also the number of the new one: after orders 0 to 4
    // this sends 5.
    DoQmSLGFight::giveOrder(QmSLGExtFtItf::instance().ftArea(), SLGMainCore::instance().fightId(),
                            QmSLGFtDt::instance().fight().orders(), GridFight::recordOf(order));
}

FtMapCfg QmSLGFtMap::getMapCfg() const
{
    FtMapCfg map;
    for (int cell = 0; cell < GridFight::cells; ++cell)
        map.cellVec.push_back({GridFight::columnOf(cell), GridFight::rowOf(cell)});
    return map;
}

std::vector<GridFight::Deed> QmSLGFtSkill::skillsOf(GridFight::Who who) const
{
    std::vector<Deed> skills;
    // This list sets the order of the buttons as well. A further skill has to be added here to be
    // offered.
    for (const Deed skill : {GridFight::FIRE, GridFight::GUARD})
        if (QmSLGFtDt::instance().fight().hasSkill(who, skill)) skills.push_back(skill);
    return skills;
}

std::string QmSLGFtSkill::keyOf(Deed deed)
{
    return deed == GridFight::REST ? "rest" : deed == GridFight::STRIKE ? "strike" : GridFight::nameOf(deed);
}

rt::Ref<BINMember> QmSLGFtMember::getMember(int teamIndex, int memberIndex) const
{
    const auto& teams = QmSLGSitClass::instance().nowTeams;
    // The cast turns a negative index into a huge one, so a single comparison catches both ends.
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
