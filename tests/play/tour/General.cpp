// One general on the whole screen, and all the boxes about him.
#include "tests/play/tour/Tour.h"

namespace {

constexpr auto large = "GenMainDetailWindow2";
const std::string banquet = "tap KivBottomBar::back3\ntap DrugWineEntry::dyqcAniClick";

// From the roster to his screen, on that tab.
Stop at(const char* screen, const char* picture, int tab, const char* way = "frames 1", const char* genId = "g1115")
{
    return {.screen = screen,
            .picture = picture,
            .way = rt::textOf("tap KivBottomBar::back1\ntap KivMltUiItem::icon_", genId,
                              "\ntap 培养\ntap TFTab::GenMainDetailWindow2_tab", tab, "\n", way)};
}

const Tour tour(
    "General",
    R"(control {"give": {"uid": "@", "rewards": [{"type": 301, "id": "g1115", "num": 1}, {"type": 301, "id": "g1014", "num": 1}]}}
expect qmPve@.roles.uR@.r5.grade 0
tap KivBottomBar::back1
tap KivMltUiItem::icon_g1115
tap 培养
tap TFTab::GenMainDetailWindow2_tab1
tap GenViceListView::asst10
tap KivMltUiItem::icon_g1014
tap 确定
expect qmPve@.roles.uR@.r5.chiefKey r4
home)",
    {
        at(large, "equipment", 0),
        at(large, "wine", 2, "tap 喝酒\nframes 40", "g1001"),
        at(large, "assistants", 1),
        at(large, "skills", 3),
        at("PropSltWindow", "pieces", 0, "tap GenEquipListView::cloth\ntap KivMltUiItem::icon_prop22011"),
        at("PropDetail", "worn", 0, "tap GenEquipListView::mainWpn", "g1001"),
        at("GeneralFuMoBox", "enchant", 0, "tap GenEquipListView::mainWpn\ntap PropDetail_fm", "g1001"),
        at("GenDetail", "wife", 1, "tap GenViceListView::asst10"),
        at("GeneralJiaChengPXBox", "bias", 1, "tap GenViceListView::asst10\ntap 加成偏向"),
        at("GenUpPvtWindow", "post", 0, "tap GenMainDetailWindow2::shengguanBtn\nuntil text 功勋还差100点"),
        at("GenUpGradeWindow", "grade", 0, "tap GenMainDetailWindow2::tupoBtn"),
        at("GeneralXiuZhengBox", "rest", 2, "tap 喝酒\ntap GenMainDetailWindow2::xiuzhengImage", "g1001"),
        at("ModifyGenNameWin", "name", 0, "tap GenMainDetailWindow2::genName"),
        at("GeneralDetailNewBox", "sheet", 0, "tap GenMainDetailWindow2::statusView"),
        at("GeneralGuiYuanBox", "reset", 0, "tap GenMainDetailWindow2::statusView\ntap 归元"),
        at("GenSkillDetail", "skill", 3, "tap SkillCardList::skill0"),
        at("GeneralQiQieSkillBox", "recommended", 3, "tap 推荐"),
        at("GeneralSkillGuiYuanBox", "skill-reset", 3,
           "tap GenMainDetailWindow2::GenMainDetailWindow2_genDetain_arrowSkillAnim\ntap 技能归元"),
        {.screen = "GeneralDaYaQunChenBox", .way = banquet},
        {.screen = "GenMsgListMod",
         .way = banquet + "\ntap 确定\ntap KivMltUiItem::icon_g1001\ntap KivMltUiItem::icon_g1002\n"
                          "tap KivMltUiItem::icon_g1115\ntap 确定",
         .out = "tap 确定"},
    });

} // namespace
