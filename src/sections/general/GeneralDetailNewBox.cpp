#include "sections/general/GeneralDetailNewBox.h"

#include "basic/component/button/TipHelpBtn.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConGenGovPstBase.h"
#include "core/Sections.h"
#include "sections/general/GenResetBoxes.h"
#include "sections/general/GenWords.h"

namespace game {

using Ui = UiBaseConfig;

namespace {

struct Row
{
    const char *key, *name;
};
constexpr Row trained[] = {
    {"cmd", "genDetain_tongshuai"}, {"agi", "genDetain_mingjie"}, {"iq", "genDetain_zhili"}, {"frc", "genDetain_wuli"}};
constexpr Row ofFights[] = {{"str", "genDetain_wuligongji"},
                            {"dfs", "genDetain_wulifangyu"},
                            {"ats", "genDetain_fashugongji"},
                            {"adf", "genDetain_fashufangyu"}};
constexpr int periods = 4;

// On paper, where the green of a bonus can be read.
void addRow(Sheet& sheet, const std::string& left, const std::string& right = "")
{
    const double room = sheet.right() - sheet.middle();
    const auto write = [&](const std::string& words, double x, double y, double width) {
        const auto field = sheet.label(words, x, y, 2, QmTFStyle::Proper_TF4);
        field->setColor(Ui::fontColor5());
        shrinkTo(*field, width - Ui::verSpace1());
        return field;
    };
    const auto first = write(left, 0, 0, right.empty() ? 2 * room : room);
    sheet.put(*first, sheet.left());
    if (!right.empty()) write(right, sheet.middle() + Ui::verSpace1(), first->y(), room);
}

// "统率:130(120+10)"
std::string withBonus(const Row& row, int value, int base)
{
    return rt::textOf(say(row.name), ":", value, "(", base,
                      value > base ? rt::textOf("<#0f7d01>+", value - base, "</#>") : "", ")");
}

void addStanding(Sheet& sheet, const General& general)
{
    const auto& posts = ConGenGovPstBase::instance();
    addRow(sheet, rt::textOf(say("genDetain_zhanliTitle"), ":", general.getFightPower()));
    addRow(sheet, say("genDetain_wenwuTitle") + say(general.isGeneral() ? "genDetain_wuguan" : "genDetain_wenguan"),
           general.isGenPvpTongXing() ? "域外通行" : "");
    addRow(sheet, rt::textOf(say("genDetain_xueliang"), "◤:", general.hp(), "/", general.hpTopLmt()),
           rt::textOf(say("genDetain_gongxun"), ":", general.srvPt(), "/",
                      posts.getGovLvTotalSrvPt(general.govPst().govPstLv() + 1), "（", general.govPst().name(), "）"));
}

void addAttributes(Sheet& sheet, const GenStatus& status)
{
    const auto ofTraining = [&](const Row& row) {
        return rt::textOf(withBonus(row, int(status.getSt(row.key)), status.getStBase(row.key)), "/",
                          status.getStRealLmt(row.key));
    };
    const auto ofFight = [&](const Row& row) {
        return withBonus(row, int(status.getSt(row.key)), status.getBaseFtStatus(row.key, true));
    };
    const bool areLong = std::ranges::any_of(trained, [&](const Row& row) { return status.getSt(row.key) >= 1000; });
    sheet.line();
    for (std::size_t i = 0; i < std::size(trained); i += areLong ? 1 : 2)
        addRow(sheet, ofTraining(trained[i]), areLong ? "" : ofTraining(trained[i + 1]));
    sheet.line();
    for (std::size_t i = 0; i < std::size(ofFights); i += 2)
        addRow(sheet, ofFight(ofFights[i]), ofFight(ofFights[i + 1]));
}

// The present period stands on a band with its name; those to come are dimmed.
void addPeriods(Sheet& sheet, const GenPeriod& period)
{
    const auto chain = sheet.add(rt::make<Sheet>());
    const int present = std::clamp(period.periodIndex(), 0, periods - 1);
    const double height = Ui::px(56), gap = Ui::verSpace1();
    double x = 0;
    const auto append = [&](rt::Node2D& part) {
        part.moveTo(x, (height - part.height()) / 2);
        x += part.width() + gap;
    };
    for (int i = 0; i < periods; ++i) {
        if (i > 0) append(*chain->image("gen_arrow"));
        const double from = std::exchange(x, x + (i == present ? gap : 0));
        const auto sign = chain->image(periodPicture(i));
        if (i > present) sign->setColor(Sheet::DIMMED);
        append(*sign);
        if (i != present) continue;
        append(*chain->label(period.name(), 0, 0, 0, QmTFStyle::NewGenShiqi_TF));
        chain->back("wake_back", {from, 0, x - from + gap, height});
        x += 2 * gap;
    }
    chain->end = height;
    sheet.put(*chain, sheet.middle() - (x - gap) / 2, Ui::verSpace2());
}

} // namespace

SheetBox::Look GeneralDetailNewBox::draw(Sheet& sheet)
{
    const auto general = generalAt("general");
    const auto bar = sheet.add(QmExpBar::borrow());
    bar->setMax(general->genLv().curLvMaxExp());
    bar->setCur(general->genLv().curLvExp());
    sheet.put(*bar, sheet.left());
    const auto help = sheet.add(TipHelpBtn::borrow());
    help->resetHelpTipBtn("exp_rwd_info");
    putRightOf(*help, *bar, Ui::verSpace1());

    const double top = sheet.end += Ui::verSpace2(), rim = Ui::standardGap2();
    addStanding(sheet, *general);
    addAttributes(sheet, general->genStatus());
    sheet.end += Ui::standardGap1();
    sheet.back("skill_unselected", {sheet.left() - rim, top, sheet.right() - sheet.left() + 2 * rim, sheet.end - top});
    addPeriods(sheet, general->genPeriod());
    return {.title = general->name(),
            .buttons = general->isUsrMaster()
                           ? QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_RED, "归元", "guiyuan"), QmBtnPm::BTN_CONFIRM())
                           : QmBtnPm::getDefConfirmBtns(),
            .general = general,
            .showLine = false};
}

void GeneralDetailNewBox::onButton(const std::string& tag)
{
    const auto general = generalAt("general");
    close();
    if (tag == "guiyuan")
        Sections::actSection(GeneralGuiYuanBox::NAME,
                             GeneralGuiYuanBox::createParam(general->area(), general->genKey(), 0), NAME);
}

} // namespace game
