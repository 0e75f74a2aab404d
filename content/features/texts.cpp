// How every text looks: font, size and colour of the 151 text styles, and of their variants.
//
// What stands on lacquer is light, what is read on paper is dark; gold says worth, vermilion calls. A variant is
// another colour of the same ground, so any of them can be read wherever its style is used.
#include "content/make/Feature.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

// Colours by number of the variant, as names of the UI's colours.
using Colors = std::vector<const char*>;

const Colors onLacquer{"fontColor3", "fontColor1", "fontColor21", "fontColor19", "fontColor9"};   // cream, white, pale,
                                                                                                  // gold, faint
const Colors onPaper{"fontColor2", "fontColor4", "fontColor5", "fontColor10", "fontColor6"};      // black, two browns,
                                                                                                  // wine, grey
const Colors linksOnPaper{"fontColor10", "fontColor5", "fontColor2", "fontColor4", "fontColor6"}; // wine, brown
const Colors onGold{"fontColor18", "fontColor10", "fontColor5", "fontColor2", "fontColor6"};
const Colors onButtons{"fontColor21", "fontColor1", "fontColor18", "fontColor3", "fontColor9"}; // 2 on golden ones
const Colors onBars{"fontColor1", "fontColor1", "fontColor21", "fontColor19", "fontColor9"};
const Colors worth{"fontColor19", "fontColor13", "fontColor3", "fontColor1", "fontColor12"};  // 1: too little, too much
const Colors purse{"fontColor19", "fontColor12", "fontColor3", "fontColor1", "fontColor21"};  // 1: a full store
const Colors skills{"fontColor21", "fontColor1", "fontColor21", "fontColor19", "fontColor9"}; // 0: also half lit
const Colors wineAndPills{"fontColor22", "fontColor14", "fontColor3", "fontColor19", "fontColor1"};
const Colors titles{"fontColor3", "fontColor2", "fontColor3", "fontColor5", "fontColor19"}; // 1 and 3 on paper
const Colors sections{"fontColor3", "fontColor1", "fontColor21", "fontColor19", "fontColor21", "fontColor9"};
const Colors ranks{"fontColor3",  "fontColor1",  "fontColor21", "fontColor19", "fontColor9",
                   "fontColor14", "fontColor22", "fontColor12", "fontColor13", "fontColor2"}; // 9 on paper
const Colors falls{"fontColor22", "fontColor13", "fontColor1", "fontColor19", "fontColor9"};
const Colors rises{"fontColor14", "fontColor19", "fontColor1", "fontColor3", "fontColor9"};

// Texts on pictures and bars have an outline, and are read on any colour.
constexpr int none = -1, dark = 0x1F1A17, brown = 0x3A1F12;

struct Style
{
    std::string_view names;
    const char* size;
    const Colors& colors;
    int outline = none;
    const char* font = "bitmapFont"; // those with a number hold ornate figures
    bool isUnderlined = false;
};

const Style styles[]{
    // --- Windows
    {"Title_TF1 Title_TF5 Pay_titleTF Pay_Title_TF jiaochang_TF Rank_Title tab_new_TF", "fontSize2", onLacquer},
    {"Title_TF2", "fontSize2", titles},
    {"Title_TF3 battle_bigTitle_TF HaoLing_TF", "fontSize3", onLacquer, brown},
    {"Title_TF4 Intro_TF Intro_TF_1 Proper_TF1 Tip_TF Tip_TF1 Pay_desTF Pay_tipTF LevelUp_TF FinishTask_TF Push_TF "
     "Tequan_TF Zidingyi_TF CCWJ_TF PaiMai_TF ChouJiang_TF",
     "fontSize1", onLacquer},
    {"Intro_Big_TF Tip_TF2 Opt_TF textTabTF", "fontSize2", onLacquer},
    {"Task_Section_TF", "fontSize10", sections},
    {"Opt_TF1 ID_TF SysTime_TF ServerType_TF", "fontSize1", onLacquer},
    {"UnderLine_TF", "fontSize1", onLacquer, none, "bitmapFont", true},

    // --- Values: of generals, cities and goods
    {"Proper_TF2 Proper_TF3 Proper_TF4 Attribute_TF NewGenShiqi_TF NewGenshuxiang_TF", "fontSize1", onLacquer},
    {"NewGenJiuDan_TF wineDan_TF", "fontSize1", wineAndPills},
    {"Currency_TF", "fontSize1", purse},
    {"Cost_TF Price_TF MoneyBar_TF1 MoneyBar_TF2 renwu_jangli_TF Select_Qty MissListRwdJIND_TF", "fontSize1", worth},
    {"DetailProper_SpeTF TuiJianZhanLi_TF", "fontSize2", worth, brown},
    {"CD_TF0 CD_TF1 CD_TF3 Countdown_TF btl_day_TF", "fontSize1", onLacquer},
    {"Skill_TF", "fontSize1", skills},
    {"Skill_TF1 Skill_TF2 SKillName_TF SKillName_TF1 SkillNameCost_TF SkillNumQian_TF SkillNumHou_TF "
     "SkillPoint_TF",
     "fontSize1", onLacquer},
    {"Double_TF", "fontSize2", worth, brown},

    // --- Paper: what one reads and chooses from
    {"Atv_Intro Atv_Title Atv_ssxy_question LieZhuan_TF", "fontSize2", onPaper},
    {"Atv_Mainbody Atv_ListTime Atv_sgtx_TF Atv_RewardBox Story_TF LieZhuanWord_TF Mission_TF MissListRwdJD_TF",
     "fontSize1", onPaper},
    {"EmailContent_TF EmailList_TF Chatroom_TF Gang_ListTF Gang_LogTF Rank_Name Rank_Proper Rank_IndexNum NewRank_TF",
     "fontSize1", onPaper},
    {"CompPrc_TF", "fontSize1", onGold},

    // --- Names, guilds, login
    {"Name_TF", "fontSize3", onLacquer, none, "flashFont"},
    {"PropName_TF Gang_NameTF Gang_OptTF Gang_OptTF_Create EmailNum_TF ServerStatus_TF BoxName_TF", "fontSize10",
     onLacquer},
    {"Login_TfBtn_TF", "fontSize1", linksOnPaper},
    {"loadingTF Profight_TF", "fontSize1", onLacquer, dark},
    {"Landing_TF", "fontSize1", onPaper},

    // --- Buttons
    {"BtnA_TF VeryBigBtn_TF", "fontSize3", onButtons},
    {"BtnB_TF BtnB_TF1 BtnC_TF BtnC_TF1", "fontSize2", onButtons},
    {"BtnD_TF BtnD_TF1 BtnE_TF BtnE_TF1 BtnBot_TF CharMenu_TF", "fontSize1", onButtons},

    // --- On icons, pictures and bars
    {"iconLvTF iconRDNumTF iconNameTF iconRoleTypeTF cirIconDownTF cityMiniNameTF TagIcon_TF GenSlt_TF VIPDot_TF",
     "fontSize0", onLacquer, dark},
    {"ExpBar_TF", "fontSize0", onBars, dark},
    {"ScrollBar_TF GenFight_TipTF", "fontSize0", onLacquer, dark},
    {"GenName_TF Fight_genName_TF BlowOrder_TF JiangXing_TF CD_TF2", "fontSize1", onLacquer, dark},
    {"VipNum_TF VIP_TF", "fontSize2", onLacquer, none, "bitmaoFontNum3"},
    {"LC_title_TF", "fontSize3", onLacquer, none, "bitmapFontNum16"},
    {"LC_des_TF", "fontSize2", onLacquer, none, "bitmapFontNum15"},

    // --- Fights
    {"Fight_TF FightOrder_TF FightTop_TF Battle_TF", "fontSize2", onLacquer, dark},
    {"Fenghou_TF", "fontSize1", ranks},
    {"BloodBar_TF", "fontSize0", onLacquer, none, "bitmapFontNum10"},
    {"HuiHe_TF", "fontSize4", onLacquer, none, "bitmapFontNum9"},
    {"Fight_Hit_TF", "fontSize2", onLacquer, none, "bitmaoFontNum4"},
    {"battleData_TF0", "fontSize4", onLacquer, none, "bitmaoFontNum0"},  // another's wound
    {"battleData_TF7", "fontSize4", onLacquer, none, "bitmaoFontNum1"},  // one's own
    {"battleData_TF1", "fontSize4", onLacquer, none, "bitmapFontNum12"}, // healed
    {"battleData_TF6", "fontSize3", onLacquer, none, "bitmaoFontNum6"},  // experience
    {"battleData_TF4", "fontSize2", falls, dark},
    {"battleData_TF5", "fontSize2", rises, dark},
};

// Small figures, whose thin strokes an outline or a busy ground would eat, and titles. Small characters would clog.
constexpr std::string_view bold = "iconLvTF iconRDNumTF ExpBar_TF ScrollBar_TF GenFight_TipTF Currency_TF CD_TF2 "
                                  "Title_TF1 Title_TF3 battle_bigTitle_TF HaoLing_TF Opt_TF Skill_TF";

rt::Value textStyles()
{
    const auto all = rt::record();
    for (const auto& style : styles) {
        const auto base = rt::record({{"fontName", style.font}, {"fontSize", style.size}});
        if (style.isUnderlined) base.set("underline", true);
        if (style.outline != none) {
            base.set("isStroke", true);
            base.set("strokeColor", style.outline);
        }
        const auto looks = rt::array({base});
        for (const char* color : style.colors)
            looks.push(rt::record({{"color", color}}));
        for (const auto& name : rt::split(style.names, " "))
            all.set(name, looks);
    }
    for (const auto& name : rt::split(bold, " ")) {
        all.set(name, rt::deepCopy(all[name]));
        all[name][0].set("bold", true);
    }
    return all;
}

} // namespace

extern const Feature texts;
const Feature texts{.name = "texts", .tables = {{"qmTFStyleCfg", &textStyles}}};

} // namespace content
