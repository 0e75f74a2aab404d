/*
 * Holds the fight as the player sees it, on a copy of its own, and brings it up to the server's
 * record. resetSituation() takes a record over whole; follow() then plays at most one order per
 * call, so that the view can show each in turn. Both pass through showToAll(), which drops the
 * player's plan and refreshes the teams.
 */
#include "qmSlg/QmSLGFtDt.h"

#include "basic/usrdtsystem/AreaQmSLGFts.h"
#include "qmSlg/QmSLGExtFtItf.h"
#include "qmSlg/QmSLGFtCtrl.h"
#include "qmSlg/QmSLGSitClass.h"
#include "qmSlg/QmSLGViewPlayer.h"

namespace game {

using rt::Value;
using rules::GridFight;

namespace {

const rt::Key stamp{"timeStamp"};

} // namespace

Value QmSLGFtDt::getFightObj(const rt::Key& fightId) const
{
    return AreaQmSLGFts::instance().getFightObj(QmSLGExtFtItf::instance().ftArea(), fightId);
}

void QmSLGFtDt::resetSituation(const Value& fightObj)
{
    // Playing orders changes the fight's record, so it must not share one with the server's.
    fight_.emplace(rt::deepCopy(fightObj));
    stamp_ = fightObj[stamp];
    showToAll();
}

bool QmSLGFtDt::follow(const Value& fightObj)
{
    if (stamp_ == fightObj[stamp]) return false;
    const int seen = fight_->orders();
    // With 3 orders shown and 5 in the record, two calls play numbers 3 and 4. The stamp is left
    // alone meanwhile, or the second call would stop at the first test; the third call finds no
    // next order and goes on to compare the teams.
    if (const Value next = fightObj["orders"][rt::textOf(seen)]; next.isRecord()) {
        const auto events = fight_->play(GridFight::orderOf(next));
        if (fight_->orders() > seen) {
            showToAll();
            QmSLGViewPlayer::instance().play(events);
            return true;
        }
    }
    const bool isReached = fight_->orders() == fightObj["orders"].size() &&
                           rt::deepEquals(fight_->record()["nowTeams"], fightObj["nowTeams"]);
    stamp_ = fightObj[stamp];
    if (isReached) return false;
    resetSituation(fightObj); // it is another fight
    QmSLGViewPlayer::instance().showSituation();
    return true;
}

void QmSLGFtDt::dispose()
{
    fight_.reset();
    stamp_ = {};
    QmSLGSitClass::instance().dispose();
    ISLGExtFtDt::dispose();
}

bool QmSLGFtDt::isOwn(int team) const
{
    return fight_->record()["startTeams"][SLGFtObj::getTKey(team)]["masterId"] == UserData::uid();
}

Value QmSLGFtDt::beginningOf(GridFight::Who who) const
{
    return fight_->record()["startTeams"][SLGFtObj::getTKey(who.team)][SLGFtObj::getMKey(who.member)];
}

void QmSLGFtDt::showToAll() const
{
    QmSLGFtCtrl::instance().dropPlan(); // an answer that comes late finds him considering the next order already
    QmSLGSitClass::instance().resetSitClass(fight_->record());
    QmSLGSitClass::instance().refreshMemberCells();
}

} // namespace game
