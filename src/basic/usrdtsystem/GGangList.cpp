#include "basic/usrdtsystem/GGangList.h"

#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "basic/usrdtsystem/rules/Guilds.h"
#include "basic/usrdtsystem/rules/records/GuildRecord.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {
const Key timeStamp{"timeStamp"};
}

void GGangList::initFun()
{
    UDtBase::initFun();
    checkList();
}

void GGangList::disposeFun()
{
    DoGangAction::dltGangDataChangeHandler(NAME);
    whenChecked_ = {};
    while (!views_.empty())
        dropView(Key(views_.begin()->first));
    UDtBase::disposeFun();
}

// --- Settings

Value GGangList::gangCfg() { return ConPart{"basicPub", "gang"}(); }

int GGangList::creatVipLimit()
{
    return rules::guilds::foundingVipLevel(gangCfg(), conVipBase->getVipInfoCfgKeyValDt("creatGangLim"));
}

// --- Reading

Value GGangList::gangListObj() const { return UserData::getAreaData(UserData::serverKey(), "gang"); }

rt::Ref<Gang> GGangList::getGangDt(const Key& gangId)
{
    if (!gangListObj()[gangId].isRecord()) return nullptr;
    auto& view = views_[gangId];
    if (!view) {
        view = Gang::getObject(NAME);
        view->resetGang(gangId);
    }
    return view;
}

bool GGangList::judgePow(const Key& right, const Key& targetGangId)
{
    const Key own = UGang::instance().gangId();
    int position = own.text().empty() ? Gang::NO_GANG : Gang::OTHER_GANG;
    if (position != Gang::NO_GANG && own == targetGangId) {
        const Value member = rules::GuildRecord(gangListObj()[own]).member(UserData::uid());
        if (member.isNothing()) return false;
        position = rt::toInt(member["type"]);
    }
    return rules::guilds::allows(gangCfg(), right, position);
}

bool GGangList::hasNewApply()
{
    const Key own = UGang::instance().gangId();
    const auto gang = getGangDt(own);
    return gang && judgePow(DEALAPPLYPOW, own) && gang->pendingList().size() > 0;
}

// --- Bringing it up to date

void GGangList::checkList(const rt::Handler<void()>& callback)
{
    whenChecked_ = callback;
    DoGangAction::addGangDataChangeHandler(rt::handler(this, &GGangList::onChecked), NAME);
    DoGangAction::getGangList();
}

// The handler goes first, so that the callback may check again.
void GGangList::onChecked()
{
    DoGangAction::dltGangDataChangeHandler(NAME);
    std::exchange(whenChecked_, {})();
}

Value GGangList::gangStamps() const
{
    const Value stamps = rt::record();
    for (const auto& [id, record] : gangListObj().entries())
        stamps.set(id, record[timeStamp].orElse(0));
    return stamps;
}

// An entry with the stamp that is held ends that record: a bare number for good, a record by taking its place. A record
// with another stamp is merged into it.
void GGangList::refreshList(const Value& reply)
{
    const Value list = gangListObj();
    if (!list.isRecord()) return;
    for (const auto& [id, entry] : reply["data"].entries()) {
        const Value stamp = entry.isNumber() ? entry : entry[timeStamp];
        if (entry.truthy() && list.has(id) && rt::looseEquals(stamp, list[id][timeStamp])) {
            dropView(id);
            list.erase(id);
        }
        if (!entry.isRecord()) continue;
        const Value held = list.ensure(id);
        for (const auto& [key, value] : entry.entries())
            held.set(key, value);
    }
}

void GGangList::refreshLog(const Value& reply)
{
    for (const auto& [id, log] : reply["data"].entries()) {
        const Value held = gangListObj()[id];
        if (!held.isRecord()) continue;
        held.set("log", log);
        held.set("logTimeStamp", held[timeStamp]);
    }
}

void GGangList::dropView(const Key& gangId)
{
    if (const auto view = views_.extract(gangId)) Gang::disObject(NAME, view.mapped());
}

} // namespace game
