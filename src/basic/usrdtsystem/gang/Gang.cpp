#include "basic/usrdtsystem/gang/Gang.h"

#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/rules/Guilds.h"

namespace game {

using rt::Value;

namespace {
bool isToday(const Value& stamp) { return stamp.truthy() && GTimer::instance().isTimeStampToday(rt::toInt64(stamp)); }
} // namespace

std::vector<rt::Ref<Gang>> Gang::refGangDataVec()
{
    auto& list = GGangList::instance();
    std::vector<rt::Ref<Gang>> all;
    for (const auto& [id, record] : list.gangListObj().entries())
        if (auto gang = list.getGangDt(id)) all.push_back(std::move(gang));
    return all;
}

void Gang::resetGang(const rt::Key& gangId)
{
    gangId_ = gangId;
    init();
}

Value Gang::field(const rt::Key& key) const
{
    return running() ? GGangList::instance().gangListObj()[gangId_][key].orElse(nullptr) : nullptr;
}

std::string Gang::icon() const
{
    const std::string stored = text("icon");
    return stored.empty() || stored == "0" ? "2_2" : stored;
}

int Gang::level() const
{
    const Value stored = field("level");
    return stored.isInt() ? rt::toInt(stored) : -1;
}

std::uint32_t Gang::nextLvScore() const
{
    return std::uint32_t(rules::guilds::scoreToRise(GGangList::gangCfg(), level()));
}

bool Gang::isReadyToRise() const { return rules::guilds::isReadyToRise(GGangList::gangCfg(), level(), score()); }

std::string Gang::masterID() const
{
    for (const auto& [uid, member] : memList().entries())
        if (rt::looseEquals(member["type"], int(MASTER))) return uid.text();
    return {};
}

int Gang::maxNum() const { return rules::guilds::memberLimit(GGangList::gangCfg(), level()); }
int Gang::kickMemLmt() const { return rules::guilds::expelLimit(GGangList::gangCfg(), level()); }

bool Gang::isHasJoinGangToday() const { return isToday(joinGang()["sendTime"]); }
bool Gang::isCancleJoinGangToday() const { return isToday(joinGang()["cancleTime"]); }

} // namespace game
