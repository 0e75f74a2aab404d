#include "basic/usrdtsystem/UIdentity.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/otherclass/UsrInfo.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/data/Base64.h"

namespace game {

namespace {
rt::Value field(const rt::Key& key) { return mainBlock()[key]; }
std::string textOr(const rt::Value& value, std::string_view otherwise) { return rt::toText(value.orFalsy(otherwise)); }
} // namespace

bool UIdentity::isUsrUidLegal(std::string_view uid)
{
    return rt::unitCount(uid) > 2 && uid != UsrInfo::SYS_ID && uid != UsrInfo::ANO_ID && uid != "srv" &&
           !isLordUid(uid);
}

std::string UIdentity::getUsrNickName() const
{
    const std::string stored = textOr(field("nickName"), "");
    return stored.empty() ? "无" : Base64::decodeString(stored);
}

std::string UIdentity::getUsrIconId() const { return textOr(field("iconId"), "1000"); }
std::string UIdentity::getUsrIconData() const { return textOr(field("iconData"), ""); }

int UIdentity::getSendMsgOpt() const { return rt::toInt(field("sendMsgTipOpt")); }
std::string UIdentity::getSendMsgPhone() const { return textOr(field("msgPhone"), ""); }

rt::Key UIdentity::getCustMasterGenKey() const
{
    const std::string key = textOr(field("masterGen")["genKey"], "");
    return key.empty() ? rt::Key() : rt::Key(key);
}
int UIdentity::getCustMasterDestoryTime() const { return rt::toInt(field("masterGen")["destoryTime"]); }

// The store of generals keeps the view, so none is held here that could outlive a change of king.
rt::Ref<General> UIdentity::kingMasterGen() const
{
    const rt::Key key = getCustMasterGenKey();
    return key ? UGenList::instance().getMyGeneral(NAME, key) : nullptr;
}

} // namespace game
