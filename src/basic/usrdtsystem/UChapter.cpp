/*
 * Finds the player's present chapter from the claims in his record and judges by the missions
 * whether its prize is due. The chapter table is copied and numbered at the first use and kept
 * until disposeFun; the numbers link a chapter to its claim.
 */
#include "basic/usrdtsystem/UChapter.h"

#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;

namespace {

Value progress() { return mainBlock()["chapter"]; }

bool isClaimed(int index) { return progress()["list"][index]["getRwdTime"].truthy(); }

} // namespace

bool UChapter::isList() const { return AreaMission::Present(UserData::pveKey())->isOnMainList(); }

bool UChapter::isListOk() const { return progress()["listOkTime"].truthy(); }

bool UChapter::isChapterCom() const
{
    // Without a list in the record nothing is known of his progress, so he does not count as
    // through.
    if (!progress()["list"].isArray()) return false;
    if (isListOk()) return true;
    for (const Value chapter : chapters().items()) {
        // Tested before the claim: a chapter beyond this client's version cannot be played here,
        // so it must not count as unfinished.
        if (chapter["ver"].text() > ApplicationConfigure::CLIENT_VER) return true;
        if (!isGotPrite(chapter)) return false;
    }
    return true;
}

Value UChapter::getNowChapter() const
{
    // While the list is not finished, this is the first index without a claim: with 0 and 1
    // claimed it becomes 2.
    int index = 0;
    if (isListOk())
        index = progress()["list"].size() - 1;
    else
        while (isClaimed(index))
            ++index;
    return rules::atLevel(chapters(), index);
}

bool UChapter::isCanGetPrize(const Value& chapter) const
{
    const Value asked = chapter.orElse(getNowChapter());
    return asked.isRecord() && AreaMission::Present(UserData::pveKey())->isChapterDone(asked);
}

bool UChapter::isGotPrite(const Value& chapter) const
{
    // Relies on the "index" that chapters() writes, so a chapter passed in must come from that
    // copy.
    return isClaimed(rt::toInt(chapter.orElse(getNowChapter())["index"]));
}

const Value& UChapter::getChapterAllMissObj() const
{
    if (allMissions_.isRecord()) return allMissions_;
    allMissions_ = rt::record();
    for (const Value chapter : chapters().items())
        for (const Value row : chapter["missList"].items())
            for (const Value id : row["missKeys"].items())
                allMissions_.set(rt::toText(id), 1);
    return allMissions_;
}

// A copy of the table, since each chapter gets its index.
Value UChapter::chapters() const
{
    if (!config_.isRecord()) {
        config_ = rt::deepCopy(ConPart{"chapterMiss"}());
        // Both lists are numbered from 0, since either may be in use.
        for (const Value& list : {config_["list"], config_["list1"]})
            for (int i = 0; i < list.size(); ++i)
                list[i].set("index", i);
    }
    // Chosen anew at each call, so the step from one list to the other needs no new copy.
    return config_[AreaMission::Present(UserData::pveKey())->chapterList()];
}

void UChapter::disposeFun()
{
    config_ = allMissions_ = {};
    UDtBase::disposeFun();
}

} // namespace game
