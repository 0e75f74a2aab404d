/*
 * Builds the page that shows one quiz result: a dark back, a glow, a title film, and beneath them
 * either the picture of a privilege or a box with two buttons. What is shown comes from the
 * window's parameter, read anew in runCurModFun. The widgets go through add, which keeps them
 * under "page", so stopCurModFun can give them back in one call. addFilm returns a lower edge,
 * from which addBox and addButtons place the rest downwards.
 */
#include "sections/drugwine/DrugWineReward.h"

#include "ani2d/AniManager.h"
#include "basic/component/cost/CostCmpt.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "sections/drugwine/DrugWineUtils.h"
#include "sections/message/WorldNotice.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Grade
{
    const char *sound, *title, *box = nullptr, *boxTitle = nullptr;
};
// Indexed by grade. The last entry leaves box and boxTitle null, so addBox may be called for
// grades 0 to 3 only.
constexpr Grade grades[]{{"sou_caizi_4", "ririkao_4", "baoxiang_chaoji", "atv_qa_w_superbox"},
                         {"sou_caizi_3", "ririkao_3", "baoxiang_da", "atv_qa_w_bigbox"},
                         {"sou_caizi_2", "ririkao_2", "baoxiang_putong", "atv_qa_w_normalbox"},
                         {"sou_caizi_1", "ririkao_1", "baoxiang_xiao", "atv_qa_w_smbox"},
                         {"sou_caizi_0", "ririkao_5"}};

// A row is found by grade and kind together, and kind counts from 0 again within a grade. Grade 3
// has no row, so without a box it shows nothing below the title. The row of grade 4 has null
// notices, which means that nothing is announced.
struct Privilege
{
    int grade, kind;
    std::array<const char*, 2> pictures, notices = {}; // of the furnace and of the brewery
};
// clang-format off
constexpr Privilege privileges[]{
    {0, 0, {"ld_01", "nj_01"}, {"winedan_dan_jianglitequan_numclear",        "winedan_wine_jianglitequan_numclear"}},
    {0, 1, {"ld_02", "nj_02"}, {"winedan_dan_jianglitequan_cdclear_numplus", "winedan_wine_jianglitequan_cdclear_numplus"}},
    {0, 2, {"ld_03", "nj_03"}, {"winedan_dan_jianglitequan_danplusfree",     "winedan_wine_jianglitequan_wineplusfree"}},
    {0, 3, {"ld_04", "nj_04"}, {"winedan_dan_jianglitequan_cdhalf_numplus",  "winedan_wine_jianglitequan_cdhalf_numplus"}},
    {1, 0, {"ld_05", "nj_05"}, {"winedan_dan_jianglitequan_numplus",         "winedan_wine_jianglitequan_numplus"}},
    {1, 1, {"ld_06", "nj_06"}, {"winedan_dan_jianglitequan_danplushalf",     "winedan_wine_jianglitequan_wineplushalf"}},
    {1, 2, {"ld_07", "nj_07"}, {"winedan_dan_jianglitequan_cdclear",         "winedan_wine_jianglitequan_cdclear"}},
    {2, 0, {"nj_08", "nj_08"}, {"winedan_dan_jianglitequan_cdhalf",          "winedan_wine_jianglitequan_cdhalf"}},
    {4, 0, {"nj_09", "nj_09"}},
};
// clang-format on

int gradeOf(const rt::Value& param) { return std::clamp(rt::toInt(param["rightType"]), 0, int(std::size(grades)) - 1); }

} // namespace

void DrugWineReward::showFun()
{
    ModWinBase::showFun();
    // gradeOf clamps rightType to the table, so -1 counts as grade 0 and 7 as grade 4, and the
    // index stays in range.
    SoundManager::instance().PlaySound(grades[gradeOf(sectionSwitch())].sound);
    runCurModule();
}

void DrugWineReward::hideFun()
{
    // The page is taken down before the base class hides the window, the reverse of the order in
    // showFun.
    stopCurModule();
    ModWinBase::hideFun();
}

void DrugWineReward::runCurModFun()
{
    const int grade = gradeOf(sectionSwitch()), kind = rt::toInt(sectionSwitch()["rewardType"]);
    // 1 for "wine" and 0 for anything else. It picks the entry in the pairs of pictures and
    // notices.
    const auto house = std::size_t(DrugWineUtils::typeOf(sectionSwitch()["wineDrugType"]));
    // The title film ends on this line, at 30% of the stage height, and the reward starts a small
    // gap below it.
    const double line = 0.3 * Ui::stageH(), below = line + Ui::verSpace4();
    addBack(!rules::isQuizBox(grade, kind));

    const auto glow = add(QmImage::borrow("atv_qa_guang", NAME), line);
    // A negative scale mirrors the picture about its origin, so its corner has to be placed again
    // after the flip.
    glow->setScaleY(-1);
    glow->moveCornerTo(glow->x(), line);
    addFilm(grades[grade].title, line, 1);
    if (rules::isQuizBox(grade, kind)) return addBox(grade, below);

    // The pairs of grade and kind are unique, so at most one row passes. Grade 1 with kind 2, won
    // in the brewery, shows nj_07 and announces the text that ends in cdclear.
    for (const Privilege& won : privileges) {
        if (won.grade != grade || won.kind != kind) continue;
        add(QmImage::borrow(won.pictures[house], NAME), below);
        if (won.notices[house]) WorldNotice::instance().addNotice(say(won.notices[house]), NAME);
    }
}

void DrugWineReward::addBack(bool closes)
{
    const rt::Rect stage{0, 0, Ui::stageW(), Ui::stageH()};
    const auto back = add(makeImage("@color@0xff000000", NAME, stage), 0);
    back->setAlpha(0.75);
    // The tap is handled in both cases. With a box it does nothing, so the player has to answer
    // with one of the two buttons.
    onTap(*back, NAME, "backImage", [closes] {
        if (closes) Sections::backSection();
    });
}

double DrugWineReward::addFilm(const char* clip, double y, double share)
{
    const auto film = add(AniManager::playAni(clip), y);
    setScale(*film, Ui::standardScale());
    // add centred the film by its unscaled width, so it is placed again once the scale is set. For
    // a film 200 high and y = 300, a share of 1 puts its top at 100 and returns 300; a share of 0
    // puts its top at 300 and returns 500.
    film->moveTo((Ui::stageW() - film->realWidth()) / 2, y - share * film->realHeight());
    return film->y() + film->realHeight();
}

void DrugWineReward::addBox(int grade, double y)
{
    // The film is added while the arguments are worked out, so it comes before the bar, which
    // starts at the film's lower edge.
    const auto bar = add(QmImage::borrow("shuxing_backbar", NAME), addFilm(grades[grade].box, y, 0));
    centreIn(*add(QmImage::borrow(grades[grade].boxTitle, NAME), 0), boxOf(*bar));
    // The height follows the layout below: the gap above the line, 96 pixels from the line to the
    // buttons, the button itself, and the remaining 50 of the 146 as a border.
    const rt::Rect ground{0, 0, Ui::bottomBarWid() + Ui::px(240), Ui::verSpace2() + Ui::px(146) + Ui::ButtonB_H()};
    add(makeImage("back_wait", NAME, ground), boxOf(*bar).bottom()); // or the page could be read between the buttons
    const auto line = add(SplitComponent::borrow(SplitStyle::LINE_H1), boxOf(*bar).bottom() + Ui::verSpace2());
    addButtons(grade, line->y() + Ui::px(96));
}

void DrugWineReward::addButtons(int grade, double y)
{
    const auto giveUp = add(QmButton::borrow(QmButtonStyle::BtnC_V2, rt::textOf(NAME, "_giveUp")), y);
    const auto open = add(QmButton::borrow(QmButtonStyle::BtnC_V2, rt::textOf(NAME, "_open")), y);
    // Three equal gaps: before, between and after the buttons, which share a style and so a width.
    // With a bar of 620 and buttons of 190 the gap is 80, and the buttons start 80 and 350 from
    // the bar's left.
    const double gap = (Ui::bottomBarWid() - 2 * open->width()) / 3;
    giveUp->setType(1);
    giveUp->setText("放弃");
    giveUp->setX(Ui::bottomGap() + gap);
    giveUp->setMouseEvtFun(rt::handler(this, [] { Sections::backSection(); }));
    open->setText("开启");
    open->setX(giveUp->x() + giveUp->width() + gap);
    open->setMouseEvtFun(rt::handler(this, &DrugWineReward::openBox));

    const auto cost = add(CostCmpt::borrow(), y);
    // The items are set before the cost is placed, because its position above the open button
    // depends on its final width and height.
    cost->resetItemsById(rules::boxCosts[grade]);
    cost->moveTo(open->x() + (open->width() - cost->width()) / 2, y - Ui::verSpace1() - cost->height());
}

void DrugWineReward::openBox()
{
    const rt::Value won = sectionSwitch();
    // The command carries rightType as the parameter holds it, not the clamped grade.
    DrugWineUtils::send(
        DrugWineUtils::typeOf(won["wineDrugType"]),
        {{"act", rules::ACT_OPEN_BOX}, {"rightType", won["rightType"]}, {"rewardType", won["rewardType"]}});
    Sections::backSection();
}

} // namespace game
