#include "sections/fenghou/FengHouBoxes.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "sections/fenghou/FengHouMain2View.h"
#include "sections/message/FlyBox.h"

namespace game {

using Ui = UiBaseConfig;
using War = FengHouDataMananger;

// --- A team

std::string FengHouTeamBox::getRoundIdexStr(int round)
{
    constexpr const char* digits[]{"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    if (round < 1 || round > 20) return "";
    return rt::textOf(round == 20 ? "二" : "", round >= 10 ? "十" : "", digits[round % 10]);
}

rt::Value FengHouTeamBox::nextRound(int roundsWon)
{
    return rt::record({{"roundNum", getRoundIdexStr(roundsWon + 1)},
                       {"percent", rt::toInt(rules::warPowerScale(clientTables(), roundsWon) * 100)}});
}

SheetBox::Look FengHouTeamBox::draw(Sheet& sheet)
{
    addTeam(sheet);
    if (!isOwn() && War::instance().state == War::FENGHOU_STATE_BATTLE)
        sheet.text(say("fenghoukouhao_fightPower", nextRound(FengHouMain2View::getRounds())));
    return {.title = nickName(), .buttons = QmBtnPm::getAtsBtns(closeButton())};
}

// --- A prize

rt::Value FengHouRewardShowView::getRewardIndex(int rank)
{
    const auto [key, position] = rules::warPrizeOf(rank);
    return GRwdCost::getPmVecClone(prizeAt(key, position));
}

SheetBox::Look FengHouRewardShowView::draw(Sheet& sheet)
{
    const int rank = rt::toInt(sectionSwitch()["index"]);
    addPrize(sheet, getRewardIndex(rank));
    sheet.text(say("fenghou_prize_get_detail"));
    const bool canClaim = sectionSwitch()["isLingJiang"].truthy();
    const char* label = !canClaim                           ? "fenghou_c_sureBtn"
                        : FengHouMain2View::isRewardedFun() ? "fenghou_c_yljBtn"
                                                            : "fenghou_c_ljBtn";
    return {.title = sayNum("fenghou_prize_num", rank + 1),
            .buttons = QmBtnPm::getAtsBtns(
                button(QmBtnPm::COLOR_RED, say(label), canClaim ? "lingJiangFun" : "sureCloseFun"))};
}

void FengHouRewardShowView::onButton(const std::string& tag)
{
    close();
    if (tag == "lingJiangFun" && !FengHouMain2View::isRewardedFun()) War::rewardFun();
}

// --- The slogan

SheetBox::Look ModifyGFengHouKouHaoWin::draw(Sheet& sheet)
{
    sheet.text(say("fenghoukouhao_des"));
    input_ = sheet.field(NAME, {.maxChars = rules::longestSlogan(clientTables())});
    sheet.line();
    sheet.cost(rules::goldCost(rt::toInt(clientTables().settings("fenghou")["modifyKouHaoCost"])));
    return {.title = say("fenghoukouhao_set")};
}

void ModifyGFengHouKouHaoWin::confirm()
{
    const auto input = input_.lock();
    if (!input->text().empty() && !rules::isPlainName(input->text())) return refuse("user_invalidchar");

    const auto slogan = decentWords(*input, rt::trim(input->text()), "fenghou_invalidName_gen");
    if (!slogan) return;
    if (slogan->empty()) return refuse("fenghou_invalid1_gen");
    War::setupKouHao(*slogan, UserData::uid());
    close();
}

} // namespace game
