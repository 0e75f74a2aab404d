#include "sections/general/GenRiseWindows.h"

#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UManual.h"
#include "basic/usrdtsystem/gcondt/ConGenGovPstBase.h"
#include "basic/usrdtsystem/gcondt/ConGenGradeBase.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "sections/general/GenWords.h"
#include "sections/message/FlyBox.h"

namespace game {

using rt::Key;
using rt::Value;
using Ui = UiBaseConfig;

namespace {

constexpr int gold = 3; // the variant of what will be

// A dark band from there to the sheet's end.
void addStripe(Sheet& sheet, double top)
{
    sheet.end += Ui::standardGap1();
    sheet.back("@color@0x44000000", {sheet.left(), top, sheet.right() - sheet.left(), sheet.end - top});
}

} // namespace

SheetBox::Look GenRiseWindow::lookFor(const Key& buttonText, const Key& helpId) const
{
    const auto general = generalAt("general");
    return {.title = general->name(),
            .buttons = QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_GREEN, say("btn_cancel"), "cancel"),
                                           button(QmBtnPm::COLOR_RED, say(buttonText), "confirm")),
            .general = hasFigure(*general) ? nullptr : general,
            .helpId = helpId};
}

void GenRiseWindow::send(int command)
{
    if (!price().isNothing() && !GRwdCost::isUsrWealthEnough(price(), true)) return;
    const auto general = generalAt("general");
    NetworkBasic::putCommand(general->area(), command, rt::record({{"genKey", general->genKey()}, {"price", price()}}));
    close();
}

// --- The post

// The highest that his service reaches, or else the next.
int GenUpPvtWindow::targetLv() const
{
    const GenGovPst& post = generalAt("general")->govPst();
    const int reached = ConGenGovPstBase::instance().getGovPstLvFromSrvPt(post.srvPt());
    return reached == post.govPstLv() ? reached + 1 : reached;
}

int GenUpPvtWindow::lackingService() const
{
    return ConGenGovPstBase::instance().getGovLvTotalSrvPt(targetLv()) - generalAt("general")->srvPt();
}

SheetBox::Look GenUpPvtWindow::draw(Sheet& sheet)
{
    const auto& posts = ConGenGovPstBase::instance();
    const int held = generalAt("general")->govPst().govPstLv(), target = targetLv();
    sheet.text(say("GenUpPvt_Tip"));
    sheet.title(say("GenUpPvt_Title"));
    const double top = sheet.end += Ui::verSpace1();
    const auto addRow = [&](const std::string& name, int now, int then) {
        const auto first = sheet.label(name, 0, 0);
        sheet.put(*first, sheet.left() + Ui::leftGap2(), Ui::standardGap1());
        const double arrowX = sheet.middle() + Ui::px(70);
        const auto present = sheet.label(rt::textOf(now), 0, first->y(), 1);
        present->setX(arrowX - Ui::leftGap3() - present->width());
        putRightOf(*sheet.label(rt::textOf(then), 0, 0, gold), *sheet.label("≯", arrowX, first->y()), Ui::leftGap3());
    };
    addRow(say("GenUpPvt_CurLv"), held + 1, target + 1);
    addRow(say("GenUpPvt_CurBloodLmt"), posts.getHpLmtFromGovLv(held), posts.getHpLmtFromGovLv(target));
    addStripe(sheet, top);
    sheet.line();
    const auto cost = sheet.cost(posts.getSetGovPstLvCost(target), true);
    if (const int lacking = lackingService(); lacking > 0)
        cost->setTagType(1, rt::record({{"countTxt", "<#FF9A7A>" + sayNum("UpPvt_SrvPtNotEnough", lacking) + "</#>"}}));
    return lookFor("btn_UpPvt", "wujiangcaozuo_shengguan");
}

void GenUpPvtWindow::confirm()
{
    if (const int lacking = lackingService(); lacking > 0)
        return FlyBox::addFlyMsg(sayNum("UpPvt_SrvPtNotEnough", lacking), NAME);
    send(NetCCmdType::GEN_SET_GOV_PST);
}

// --- The grade

SheetBox::Look GenUpGradeWindow::draw(Sheet& sheet)
{
    const auto general = generalAt("general");
    const bool isLit = UManual::instance().isGenActiveById(general->id());
    if (!BanHaoVerifying::isBanHaoClient())
        sheet.text(say(isLit ? "GenUpGrade_Tip_yidianliang" : "GenUpGrade_Tip_weidianliang"));
    sheet.title(say("GenUpGrade_Title"));

    const double top = sheet.end += Ui::verSpace1(), half = sheet.middle() - sheet.left(), row = Ui::px(44);
    const int stars = general->grade() + 1, places = std::max(6, stars);
    const auto addHalf = [&](double x, const std::string& name, int more) {
        const auto signs = sheet.label(starsOf(stars + more, places + more), 0, 0, gold);
        shrinkTo(*signs, half - Ui::leftGap1());
        centreIn(*sheet.label(name, 0, 0), {x, top + Ui::verSpace1(), half, row});
        centreIn(*signs, {x, top + Ui::verSpace1() + row, half, row});
    };
    addHalf(sheet.left(), say("GenUpGrade_CurGrade"), 0);
    addHalf(sheet.middle(), say("GenUpGrade_NextGrade"), 1);
    sheet.end = top + 2 * row + Ui::verSpace0();
    addStripe(sheet, top);
    centreIn(*sheet.label("≯", 0, 0), {sheet.left(), top, 2 * half, sheet.end - top});
    sheet.line();
    sheet.cost(ConGenGradeBase::instance().getGenToNextGradeCost(general->id(), general->grade(), general->genCfg()),
               true, say("GenUpGrade_CostTitle"));
    return lookFor("btn_UpGrade", "wujiangxiaoxiangqiang_tupo");
}

void GenUpGradeWindow::confirm() { send(NetCCmdType::GEN_GRADE_UP); }

} // namespace game
