/*
 * Chooses the source for each question about a player: live stores for the own player, the fetched
 * record for others. resetUsrInfo() binds a view to a uid and, for the own player, listens for
 * data changes that make UsrInfoList queue a new fetch. genNum(), gangName() and gangLv() read the
 * record in either case, so the own view depends on it too.
 */
#include "basic/usrdtsystem/otherclass/UsrInfo.h"

#include "basic/LocalResPath.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/ULogin.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "runtime/value/Text.h"
#include "utils/user/UserData.h"

namespace game {

namespace {
constexpr int staleAfter = 1800; // seconds
} // namespace

std::string UsrInfo::getAnonymousUid(std::string_view uid)
{
    constexpr std::size_t shown = 4;
    std::u16string units = rt::toUnits(uid);
    // With 10 units, ABCDEFGHIJ becomes ABCD**GHIJ; up to 8 there is no middle to cover and the id
    // stays whole.
    if (units.size() > 2 * shown) std::fill(units.begin() + shown, units.end() - shown, u'*');
    return rt::fromUnits(units);
}

std::string UsrInfo::getIconImgPath(std::string_view iconId)
{
    return LocalResPath::getUserHeadIconPath(rt::textOf("u", iconId));
}

void UsrInfo::resetUsrInfo(const std::string& uid, const rt::Value& record)
{
    uid_ = uid;
    record_ = record;
    const auto watcher = rt::handler(this, &UsrInfo::onOwnChange);
    // Dropped first, so that a view reset again neither stacks its handler nor keeps it for
    // another player.
    UserData::dltDataChangeHandler(watcher);
    if (isOwn()) UserData::addDataChangeHandler(watcher);
    init();
    // nickName() reads a lord's name from the record, so his general's name is written there.
    if (const auto lord = pveMasterGen()) record_.set("nickName", lord->name());
    // Only a record that brings a name counts as fresh. Without one refreshedAt_ keeps its value,
    // 0 in an unused view, and isUpdateNeeded() goes on asking.
    if (!UIdentity::isLordUid(uid) && !record_["nickName"].isNothing()) refreshedAt_ = gTimerBase->getTimeStamp();
}

void UsrInfo::disposeFun()
{
    // Without this a view back in the pool would still react to the own player's changes.
    UserData::dltDataChangeHandler(rt::handler(this, &UsrInfo::onOwnChange));
    record_ = {};
    refreshedAt_ = 0;
    PooledView::disposeFun();
}

bool UsrInfo::isUpdateNeeded() const
{
    // The own gang id comes live from UGang but the name only from the record, so after joining a
    // gang the record is needed before its age says so.
    if (isOwn() && !gangId().empty() && gangName().empty()) return true;
    return gTimerBase->getTimeStamp() - refreshedAt_ > staleAfter;
}

bool UsrInfo::isOwn() const { return uid_ == UserData::uid(); }

// What others see of him has changed, so his own public record is fetched again.
void UsrInfo::onOwnChange(const DataChange& change)
{
    if (!changesMainBlock(change)) return;
    const auto isChanged = [&](const char* key) { return change.value.has(key); };
    // The presence of a key is what counts, not whether its value differs.
    if (std::ranges::any_of(std::array{"vipIntegral", "nickName", "iconId", "iconData"}, isChanged) ||
        change.value["gang"].has("id"))
        UsrInfoList::instance().pushNewUidToWaitingVec(uid_);
}

// --- Who he is, and what he has

std::string UsrInfo::nickName() const { return isOwn() ? uIdentityBase->getUsrNickName() : text("nickName"); }

std::string UsrInfo::iconId() const
{
    if (const auto lord = pveMasterGen()) return rt::textOf(lord->iconId());
    return isOwn() ? uIdentityBase->getUsrIconId() : text("iconId");
}

std::string UsrInfo::iconUrl() const
{
    if (const auto lord = pveMasterGen()) return lord->iconUrl();
    const std::string id = iconId();
    // An empty id is returned as it is, since a path built from it would hide that the icon is
    // unknown.
    return id.empty() ? id : getIconImgPath(id);
}

std::string UsrInfo::iconData() const { return isOwn() ? uIdentityBase->getUsrIconData() : text("iconData"); }
int UsrInfo::vipLv() const { return isOwn() ? uVipBase->getUsrVipLv() : number("vipLv"); }
bool UsrInfo::showVip() const { return (isOwn() ? mainBlock() : record_)["showVip"].truthy(); }

rt::Ref<General> UsrInfo::pveMasterGen() const
{
    // Null for a uid that is no lord's, which the callers here use as their test for a lord.
    return UIdentity::isLordUid(uid_) ? uGenBase->getGeneral(NAME, UserData::pveKey(), uid_, uid_) : nullptr;
}

int UsrInfo::cityNum() const
{
    return isOwn() ? uCityBase->getCityNum(UserData::pveKey(), uid_) : number("ownCityNum");
}
int UsrInfo::pvpCityNum() const { return isOwn() ? UPvpArea::instance().cityNum() : number("ownPvpCityNum"); }
int UsrInfo::pvpGenNum() const { return isOwn() ? UPvpArea::instance().genNum() : number("ownPvpGenNum"); }
std::string UsrInfo::gangId() const { return isOwn() ? UGang::instance().gangId() : text("gangId"); }

std::int64_t UsrInfo::loginTs() const
{
    return isOwn() ? ULogin::instance().getUsrLastLoginTimeStamp() : rt::toInt64(record_["loginTs"]);
}
std::int64_t UsrInfo::logoutTs() const
{
    return isOwn() ? ULogin::instance().getUsrLastLogoutTimeStamp() : rt::toInt64(record_["logoutTs"]);
}

int UsrInfo::getOnLineState() const
{
    if (isOwn()) return 1;
    if (loginTs() == 0) return 0;
    // Equal times count as online: login 500 with logout 500 gives 1, with logout 600 it gives -1.
    return loginTs() >= logoutTs() ? 1 : -1;
}

} // namespace game
