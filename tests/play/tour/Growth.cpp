// Where generals are won and grow beyond their training.
#include "tests/play/growth/Ways.h"
#include "tests/play/tour/Tour.h"

namespace {

using namespace ways;

Stop recruiting(const char* picture, int slot)
{
    return {.screen = "RecruitBox2",
            .picture = picture,
            .way = rt::textOf(hall, "tap RecruitEntry::animationKeyClick", slot)};
}

Stop at(const char* screen, const char* picture, const std::string& way, const char* out = "back")
{
    return {.screen = screen, .picture = picture, .way = way + "frames 25", .out = out};
}

// A tap on a folding screen as a whole falls on the panel in its middle.
const std::string strategists = lives + "tap BiographyEntry::touchQuad\n",
                  famous = handbook + "tap ManualEntry::touchQuad\n";

const Tour tour("Growth",
                wealthy + veteran("g1280") + veteran("g1115", R"({"grade": 4})") +
                    veteran("g1224", R"({"starSkill": {"lv": 9}})"),
                {
                    at("RecruitEntry", "", hall),
                    recruiting("vouchers", 0),
                    recruiting("gold", 1),
                    recruiting("copper", 2),
                    at("GenStarView", "", sky),
                    at("GenStarView", "star",
                       sky + "tap GenStarView::qixin_star4\nframes 15\ntap GenStarView::jiangxin_iconImage0\n"),
                    at("GenStarDianLiangBox", "empty", starBox("dianliangAni")),
                    at("GenStarDianLiangBox", "running",
                       starBox("dianliangAni", "g1280") + "tap PubWingetDianLiangGen\nuntil text 点化中\n"),
                    at("GenStarLevelUpBox", "", starBox("levelUpAni", "g1224")),
                    at("GenStarClearFMBox", "", starBox("clearFMAni", "g1224")),
                    at("nvguanxueyuan", "start", welfare("nvguanxueyuan")),
                    at("nvguanxueyuan", "slots", welfare("nvguanxueyuan") + studying("g1224")),
                    at("generalMoHuaKuangHua", "demons", welfare("mohuage")),
                    at("generalMoHuaKuangHua", "merge",
                       welfare("kuanghuage") + "tap generalMoHuaKuangHua_khInitAction\nframes 20\n"),
                    at("BiographyEntry", "", lives),
                    at("BioMainTypeList", "", strategists),
                    at("BiographyWindow", "", strategists + "tap KivMltUiItem::bio_g1080\n"),
                    at("ManualEntry", "", handbook),
                    at("ManualMainTypeList", "", famous),
                });

// On the first day of a month the first of the three transformations is offered, to whom is drawn by lot.
std::string transformed()
{
    std::string lines = welfare("kuanghuage") + "frames 10\ntap generalMoHuaKuangHua_khInitAction\n";
    for (const char* slot : {"gen_master", "gen_he", "item"})
        lines +=
            rt::textOf("tap generalMoHuaKuangHua::", slot, "\ntap 确定\ntap KivMltUiItem::icon_*\ntap 确定\nrest\n");
    return lines + "tap generalMoHuaKuangHua_khDoAction\nuntil text ???\n" + R"(control {"clock": "3h"})" +
           "\nuntil text 完成\ntap generalMoHuaKuangHua_khDoComplete\ntap 确定\nframes 30";
}

const Tour transformation("Transformation", toNextMonth(1) + wealthy + berserkers(),
                          {{.screen = "GeneralKMRwdListBox", .way = transformed(), .out = "tap 确定"}});

Stop wizard(const char* picture, const std::string& way)
{
    return {.screen = "CreateCustGeneral", .picture = picture, .way = way + "frames 25", .goesOn = true};
}

const std::string next = wizardSteps(1);

const Tour king("King", Tour::beforeTheMap,
                {
                    wizard("looks", "tap LoginMainUI_quick\nuntil screen CreateCustGeneral 900\n"),
                    wizard("scholar", "tap CreateCustGeneral_nv\ntap CreateCustGeneral_wen\n"),
                    wizard("points", next + "tap CreateCustGeneral_frc_jia\n"),
                    wizard("story", next),
                    wizard("weapons", next),
                    wizard("piece", next),
                    wizard("skills", next),
                    at("CreateCustGeneral", "farewell", next, "tap CreateCustGeneral_next\nframes 60"),
                });

} // namespace
