#include "sections/atvList/StoryWords.h"

#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "sections/message/MsgBox.h"

namespace game {

using rt::Key;

namespace {

constexpr std::pair<std::string_view, int (MissConditionFun::*)(int) const> generalCounts[]{
    {"custHpGNum,", &MissConditionFun::getPveCustHpGenNum}, {"minPowGNum,", &MissConditionFun::getPveMinPowGenNum}};

// What stands between the beginning and the closing bracket, for each placeholder that begins so.
std::vector<std::string> argumentsOf(std::string_view text, std::string_view begin)
{
    const std::string opening = rt::textOf("[", begin);
    std::vector<std::string> found;
    for (auto at = text.find(opening); at != text.npos; at = text.find(opening, at)) {
        at += opening.size();
        if (const auto end = text.find(']', at); end != text.npos) found.emplace_back(text.substr(at, end - at));
    }
    return found;
}

std::int64_t counterOf(const Key& missId)
{
    if (!MissCondition::standing().deeds().hasRule(missId))
        MsgBox::addMsg("特殊统计节点缺失    " + missId.text(), UAny::NAME);
    return UAny::instance().getMissAny(missId);
}

std::string timeLeftFor(const Key& missId)
{
    const auto now = game::now();
    const bool isDaily = ConMissionBase::instance().isMissFinishOnceEveryDay(missId);
    const auto end = UMission::instance().getTaskStOrEdTime(missId, UMission::END, now, isDaily);
    return GDate::getDurName(std::max<std::int64_t>(end - now, 0));
}

std::string kingsName()
{
    const auto king = UIdentity::instance().kingMasterGen();
    return king ? king->name() : UIdentity::instance().getUsrNickName();
}

} // namespace

std::string fillStoryWords(const std::string& text, const Key& missId)
{
    const auto asks = [&](std::string_view word) { return text.find(word) != text.npos; };
    const rt::Value words = rt::record({{"missImsVal", 0}, {"endDurName", ""}});
    if (const auto others = argumentsOf(text, "otherImsVal,"); !others.empty())
        words.set("otherImsVal," + others.front(), counterOf(others.front()));
    for (const auto& [begin, count] : generalCounts)
        for (const std::string& least : argumentsOf(text, begin))
            words.set(rt::textOf(begin, least), (MissConditionFun::instance().*count)(rt::toInt(rt::Value(least))));
    if (missId && asks("missImsVal")) words.set("missImsVal", counterOf(missId));
    if (missId && asks("endDurName")) words.set("endDurName", timeLeftFor(missId));
    if (asks("usrName")) words.set("usrName", UIdentity::instance().getUsrNickName());
    if (asks("kingName")) words.set("kingName", kingsName());
    return Languages::getReplaceStr(text, words);
}

} // namespace game
