#include "basic/usrdtsystem/gcondt/ConServerBase.h"

#include "BaseFun.h"
#include "utils/server/Servers.h"

namespace game {

using rt::Value;

namespace {

const ServerItem& server()
{
    static const auto none = rt::make<ServerItem>();
    const auto& chosen = Servers::curServer();
    return chosen ? *chosen : *none;
}

// "AA11f10000001" was made on server 11.
std::string_view serverIn(std::string_view uid)
{
    constexpr std::size_t letters = 2;
    const auto end = uid.find('f');
    return end == uid.npos || end < letters ? std::string_view() : uid.substr(letters, end - letters);
}

} // namespace

int ConServerBase::getSrvCreateTime() const { return int(server().createTime); }

int ConServerBase::getSrvRealCreateTime() const
{
    constexpr int day = 86400;
    return getSrvCreateTime() - server().createTimeOffset * day;
}

int ConServerBase::getSrvCloseTime() const { return int(server().closeTime); }

int ConServerBase::getSrvTimeZone() const { return server().timeZone; }

bool ConServerBase::isUidFromServer(std::string_view uid, std::string_view srvId) const
{
    return isUidFromServer(ConPart{"allServer", "servers"}(), uid, srvId);
}

bool ConServerBase::isUidFromServer(const Value& groups, std::string_view uid, std::string_view srvId)
{
    const auto own = serverIn(uid);
    if (own == srvId) return true;
    for (const Value group : groups.items())
        if (rt::toInt(group["id"][0]) == rt::toInt(Value(srvId))) return BaseFun::indexOf(group["id"], own) >= 0;
    return false;
}

} // namespace game
