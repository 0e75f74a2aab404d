#include "sections/yanwutai/YanWuTaiRankIndexRewardShow.h"

#include "basic/language/Say.h"
#include "sections/message/MsgBox.h"
#include "sections/yanwutai/SidePanel.h"
#include "sections/yanwutai/model/YwtModelListManager.h"

namespace game {

YanWuTaiRankIndexRewardShow::YanWuTaiRankIndexRewardShow() : PrizeBox(NAME, SidePanel::LADDERS_HELP) {}

SheetBox::Look YanWuTaiRankIndexRewardShow::draw(Sheet& sheet)
{
    const int place = rt::toInt(sectionSwitch()["index"]);
    addPrize(sheet, prizeAt("New_YwtRankRwd", rules::rewardTierOf(place)));
    sheet.text(say("ywt_rewardBox_Des"));
    sheet.text(say("ywt_rewardBox_Time_Des"));
    return {.title = say("ywt_rewardBox_RankIndex", rt::record({{"index", place + 1}})),
            .buttons = QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_GREEN, say("ywt_rewardBox_sureBtn"), "sureCloseFun"),
                                           button(QmBtnPm::COLOR_RED, "积分组成", "jifengshouFun")),
            .helpId = "yanwutai_jifenjieshi"};
}

void YanWuTaiRankIndexRewardShow::onButton(const std::string& tag)
{
    tag == "jifengshouFun" ? MsgBox::showMsg(NAME, compositionOf(sectionSwitch()["rankObj"])) : close();
}

std::string YanWuTaiRankIndexRewardShow::compositionOf(const rt::Value& rankObj)
{
    std::string text = "当前积分组成:\n";
    for (const auto& [key, entry] : rankObj.entries()) {
        const auto ladder = rules::Ladder::ofKey(key.text());
        const int place = rt::toInt(entry["rankPMJF"]), fixed = rt::toInt(entry["rankConstJF"]),
                  fights = rt::toInt(entry["rankFightJF"]);
        if (!ladder || std::max({place, fixed, fights}) <= 0) continue;
        const std::string name = YwtModelListManager::instance().nameOf(*ladder);
        text += rt::textOf(name, name.ends_with("榜") ? "" : "榜", ": 排名:", place,
                           fixed == rules::scoreForFounding ? " 激活:" : " 进入:", fixed, " 战斗:", fights, "\n");
    }
    return text;
}

} // namespace game
