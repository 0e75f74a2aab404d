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

Stop wizard(const char* picture, int steps, const char* then = "")
{
    return {.screen = "CreateCustGeneral",
            .picture = picture,
            .way = "open CreateCustGeneral {}\n" + wizardSteps(steps) + then + "frames 25",
            .out = wizardSteps(7 - steps) + "frames 60",
            .why = "he has his king"};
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
                    {.screen = "GeneralKMRwdListBox",
                     .way = R"(open GeneralKMRwdListBox {"kmType": 1, "genKey": "r4", "kmLevel": 2})"
                            "\nframes 30",
                     .out = "tap 确定",
                     .why = "the server's answer to a completion opens it"},
                    at("BiographyEntry", "", lives),
                    at("BioMainTypeList", "", strategists),
                    at("BiographyWindow", "", strategists + "tap KivMltUiItem::bio_g1080\n"),
                    at("ManualEntry", "", handbook),
                    at("ManualMainTypeList", "", famous),
                    wizard("looks", 0),
                    wizard("scholar", 0, "tap CreateCustGeneral_nv\ntap CreateCustGeneral_wen\n"),
                    wizard("points", 1, "tap CreateCustGeneral_frc_jia\n"),
                    wizard("story", 2),
                    wizard("weapons", 3),
                    wizard("piece", 4),
                    wizard("skills", 5),
                    wizard("farewell", 6),
                });

} // namespace
