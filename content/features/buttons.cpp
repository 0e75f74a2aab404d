// The buttons of all screens: their pictures, and the styles by which screens ask for them. In a style the picture and
// the size stand before the words, which would otherwise set the size.
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Plates.h"
#include "content/make/Feature.h"
#include "runtime/value/Convert.h"

namespace content {

namespace {

using namespace art;

// --- Plates for words. They stretch between their corners; a button's variants are its four colours.

struct PlateRow
{
    // The same name serves as the picture's name in pictures(), as clsName in a style and as the
    // key of the plate's looks in states(), so a style finds its looks only while the three agree.
    const char* name;
    int letters; // the variant of the text style that is read on it
    Plate look;
};
// The order of the rows carries meaning. The first four are the variants through which styles()
// goes in a circle, and the constants below point into the table by position, so a new plate
// belongs at the end. A row put before btn_dark would make dark and gray point at the wrong
// plates.
constexpr PlateRow plates[]{
    {"btn_red", 0, {palette::vermilion}}, // what the screen is about
    {"btn_green", 1, {rgb(0x2F5B4A)}},    // the way back, and whatever else there is to do
    {"btn_yellow", 2, {palette::gold}},        {"btn_blue", 3, {rgb(0x2C4C6B)}}, {"btn_dark", 3, {palette::lacquer}},
    {"btn_gray", 4, {rgb(0x55493F), 8, true}}, // for all that cannot be pressed now
};
constexpr std::size_t colors = 4;
// Green has no constant, since no style starts from it; it is reached only as a variant.
constexpr int red = 0, yellow = 2, blue = 3, dark = 4, gray = 5;

// --- Signs: strokes of the brush, or characters

struct SignRow
{
    std::string_view name, sign;
};
// A sign is either strokes, written as x,y points with semicolons between the strokes, or one or
// two characters. draw() tells them apart by the first byte, so strokes must begin in ASCII, here
// with a digit, =, @ or o. The sign's name also goes into the picture's name: an icon sign called
// red would give btn_red and take the place of the red plate in pictures().
constexpr SignRow signRows[]{
    {"add", "12,4 12,20; 4,12 20,12"},
    {"subtract", "4,12 20,12"},
    {"close", "5,5 19,19; 19,5 5,19"},
    {"left", "=15,4 7,12 15,20"},
    {"right", "=9,4 17,12 9,20"},
    {"back", "=9,4 4,9 9,14; 5,9 15,9 20,13 18,19 11,20"},
    {"levelUp", "=5,12 12,5 19,12; =5,19 12,12 19,19"},
    {"speed", "=4,5 11,12 4,19; =12,5 19,12 12,19"},
    {"search", "o 10,10 6; 15,15 21,21"},
    {"help", "7,8 9,4 14,4 17,8 14,12 12,15; @11.5,19 12.5,19 12.5,20 11.5,20"},
    {"refresh", "19,9 16,5 10,4 5,8 4,13; =19,4 19,9 14,9; 5,15 8,19 14,20 19,16 20,11; =5,20 5,15 10,15"},
    {"swap", "4,8 19,8; =15,4 19,8 15,12; 20,16 5,16; =9,12 5,16 9,20"},
    {"upDown", "8,20 8,5; =4,9 8,5 12,9; 16,4 16,19; =12,15 16,19 20,15"},
    {"settings",
     "o 12,12 5; 12,2 12,5; 12,19 12,22; 2,12 5,12; 19,12 22,12; 5,5 7,7; 17,17 19,19; 19,5 17,7; 7,17 5,19"},
    {"shield", "=12,3 20,6 19,13 12,21 5,13 4,6 12,3; 12,8 12,16"},
    {"star", "@12,3 14.6,9 21,9.6 16.2,13.8 17.8,20.4 12,17 6.2,20.4 7.8,13.8 3,9.6 9.4,9"},
    {"eye", "2,12 7,7 12,5.5 17,7 22,12; 2,12 7,17 12,18.5 17,17 22,12; o 12,12 2.2"},
    {"list", "4,6 5,6; 9,6 20,6; 4,12 5,12; 9,12 20,12; 4,18 5,18; 9,18 20,18"},
    {"copy", "=9,4 20,4 20,15 9,15 9,4; =5,9 5,20 15,20"},
    {"link", "o 8.5,15.5 5; o 15.5,8.5 5"},
    {"broom", "19,3 12,11; =7,10 14,16; 8,11 4,15 3,20; 10,13 8,17 8,21; 13,15 13,18 13,21"},
    {"flag", "6,3 6,21; =7,4 19,5 15,9 19,13 7,13"},
    {"lamp", "12,3 9,8 12,11 15,8 12,3; 5,13 8,18 16,18 19,13 5,13; 9,21 15,21"},
    {"dice", "=12,3 20,7 20,16 12,21 4,16 4,7 12,3; =4,7 12,11 20,7; 12,11 12,21"},
    {"steps", "@3,19 5,17.5 7,19 5,20.5; @8,16 10,14.5 12,16 10,17.5; @10,11 12,9.5 14,11 12,12.5;"
              "17,3 17,14; =17,4 22,6 17,9"},
    {"swords", "4,4 18,18; 20,4 6,18; =13,19 19,13; =11,19 5,13"},
    {"hammer", "=5,9 9,4 16,9 12,13 5,9; 12,10 20,20"},
    {"brush", "20,3 11,13; @11,12 13,14 9,19 4,21 6,16"},
    {"page", "=5,3 19,3 19,14 13,21 5,21 5,3; =19,14 13,14 13,21; 8,8 15,8"},
    {"gift", "=4,10 20,10 20,20 4,20 4,10; 12,10 12,20; 12,9 7,7 8,4 12,9; 12,9 17,7 16,4 12,9"},
    {"civil", "文"},
    {"martial", "武"},
    {"heroine", "巾帼"},
    {"hero", "须眉"},
    {"skill", "技"},
    {"enfeoff", "封"},
    {"traits", "属"},
    {"jadeCharm", "翠符"},
    {"fineLeather", "精革"},
    {"blueSteel", "青钢"},
    {"thickArmour", "厚甲"},
    {"takeApart", "分解"},
    {"join", "合成"},
    {"obtain", "获取"},
    {"refine", "升品"},
};

// --- Styles. Sizes are names of the client's metrics.

struct Size
{
    const char *width, *height;
};
constexpr Size sizeA{"ButtonA_W", "ButtonA_H"}, sizeB{"ButtonB_W", "ButtonB_H"}, sizeC{"ButtonC_W", "ButtonC_H"},
    sizeD{"ButtonD_W", "ButtonD_H"}, sizeE{"ButtonE_W", "ButtonE_H"}, sizeG{"ButtonG_W", "ButtonD_H"},
    lowA{"ButtonA_W_V1", "ButtonA_H_V1"}, lowB{"ButtonB_W_V1", "ButtonB_H_V1"}, lowC{"ButtonC_W_V1", "ButtonC_H_V1"},
    lowD{"ButtonD_W_V1", "ButtonD_H_V1"}, buy{"BuyButton_W", "BuyButton_H"}, skill{"skillButton_W", "skillButton_H"},
    wide{"EspBigButton_W", "EspBigButton_H"}, bright{"Liangse_button_W", "Liangse_button_H"},
    dim{"Anse_button_W", "Anse_button_H"};

struct Words // on a plate
{
    const char* style;
    Size size;
    const char *letters, *text = nullptr;
    int color = red; // the others follow as variants, unless it is a dark one
};
// To name a colour, a row must also fill the text that stands before it, hence the nullptr written
// out in Btn_Jz_huang_s and Btn_Jz_lan. A null text leaves the key out of the style altogether.
constexpr Words wordButtons[]{
    {"BtnA", sizeA, "BtnA_TF"},
    {"BtnA_V1", lowA, "BtnA_TF"},
    {"BtnA_V2", sizeA, "BtnA_TF"},
    {"BtnB", sizeB, "BtnB_TF"},
    {"BtnB_V1", lowB, "BtnB_TF"},
    {"BtnB_V2", sizeB, "BtnB_TF"},
    {"BtnC", sizeC, "BtnC_TF"},
    {"BtnC_V1", lowC, "BtnC_TF"},
    {"BtnC_V2", sizeC, "BtnC_TF"},
    {"BtnD", sizeD, "BtnD_TF"},
    {"BtnD_V1", lowD, "BtnD_TF"},
    {"BtnD_V2", sizeD, "BtnD_TF"},
    {"BtnE", sizeE, "BtnE_TF"},
    {"BtnE_V2", sizeE, "BtnE_TF"},
    {"BtnF", sizeE, "BtnE_TF"},
    {"BtnF_V2", sizeE, "BtnE_TF"},
    {"BtnG", sizeG, "BtnD_TF"},
    {"BtnG_V2", sizeG, "BtnD_TF"},
    {"BtnS", sizeE, "BtnE_TF"},
    {"BtnS_V2", sizeE, "BtnE_TF"},
    {"BtnTgzgBuy", buy, "BtnE_TF"},
    {"BtnTgzgBuy_V2", buy, "BtnE_TF"},
    {"VeryBigBtn", wide, "VeryBigBtn_TF"},
    {"VeryBigBtn_V2", wide, "VeryBigBtn_TF"},
    {"TpysWeiKai_Btn", sizeB, "BtnB_TF"},
    {"TpysWeiKai_Btn_V2", sizeB, "BtnB_TF"},
    {"normalBtnSkill", skill, "BtnE_TF"},
    {"Btn_A_kuaisu", sizeA, "BtnA_TF", "快速进入"},
    {"Btn_QieHuan", buy, "BtnE_TF", "切换账号", dark},
    {"Btn_Jz_hong", buy, "BtnE_TF"},
    {"Btn_Jz_hong_s", bright, "BtnE_TF"},
    {"Btn_Jz_huang_s", bright, "BtnE_TF", nullptr, yellow},
    {"Btn_City_LvUp", bright, "BtnE_TF"},
    {"Btn_Jz_lan", buy, "BtnE_TF", nullptr, blue},
    {"Btn_nan", bright, "BtnE_TF", "男"},
    {"Btn_nan_s", dim, "BtnE_TF", "男", dark},
    {"Btn_nv", bright, "BtnE_TF", "女"},
    {"Btn_nv_s", dim, "BtnE_TF", "女", dark},
};

struct Plain // words without a ground
{
    const char *style, *letters, *text = nullptr;
};
constexpr Plain plainButtons[]{
    {"GotoTF_Btn", "UnderLine_TF", "前往"}, {"Hjws_Jieshi_TF", "UnderLine_TF"}, {"LoginTF_Btn", "Login_TfBtn_TF"},
    {"RegTF_Btn", "Login_TfBtn_TF"},        {"RepairTF_Btn", "Landing_TF"},     {"TagTF_Btn", "TagIcon_TF"},
    {"ValidationTF_Btn", "Login_TfBtn_TF"}, {"mainMsg_TF", "TagIcon_TF"},
};

struct Token // a sign on a square
{
    const char *style, *sign;
    // The values are positions in tokenKinds, so both lists must keep the same order. A kind added
    // here without a row there would read past the end of that table.
    enum Kind
    {
        icon,
        small,
        tiny,
        big,
        post,    // a calling, chosen
        restPost // and one of the others
    } kind = icon;
};
// Several styles may ask for one sign: iconBtnSwap, iconBtn_Switch, Btn_Order_Switch and
// Btn_Switch share the picture btn_swap. The sign must be spelt as in signRows; a wrong name
// passes styles() unnoticed and throws only when the picture is drawn.
constexpr Token tokens[]{
    {"iconBtnAdd", "add"},
    {"iconBtnArrowLeft", "left"},
    {"iconBtnArrowRight", "right"},
    {"iconBtnAtv", "flag"},
    {"iconBtnAuto", "refresh"},
    {"iconBtnBack", "back"},
    {"iconBtnBuild", "hammer"},
    {"iconBtnDetail", "list"},
    {"iconBtnDragAdd", "add"},
    {"iconBtnDragSub", "subtract"},
    {"iconBtnFangYu", "shield"},
    {"iconBtnFengguan", "enfeoff"},
    {"iconBtnHelp", "help"},
    {"iconBtnLvUp", "levelUp"},
    {"iconBtnMissListPrize", "gift"},
    {"iconBtnModify", "brush"},
    {"iconBtnRefreshgang", "refresh"},
    {"iconBtnRefreshgang_S", "refresh", Token::small},
    {"iconBtnSearch", "search"},
    {"iconBtnSet", "settings"},
    {"iconBtnShuXing", "traits"},
    {"iconBtnSkill", "skill"},
    {"iconBtnSmallHelp", "help", Token::tiny},
    {"iconBtnSpeed", "speed"},
    {"iconBtnSpy", "eye"},
    {"iconBtnStar", "star"},
    {"iconBtnSwap", "swap"},
    {"iconBtnUpDown", "upDown"},
    {"iconBtn_Bind", "link"},
    {"iconBtn_Copy", "copy"},
    {"iconBtn_Sweep", "broom"},
    {"iconBtn_Switch", "swap"},
    {"Btn_Atv_Close", "close"},
    {"Btn_tck_close", "close"},
    {"Btn_cz_close", "close"},
    {"Btn_LvUp", "levelUp"},
    {"Btn_Fight_Chetui", "back"},
    {"Btn_F_Set", "settings"},
    {"Btn_Order_Switch", "swap"},
    {"Btn_recommended", "star"},
    {"Btn_RecommendSkill", "star"},
    {"Btn_Switch", "swap"},
    {"Btn_Switch_gai", "brush"},
    {"Btn_rw_fanye", "page"},
    {"Btn_start_state", "lamp"},
    {"Btn_suiji", "dice"},
    {"Btn_Jz_jia", "add"},
    {"Btn_Jz_jian", "subtract"},
    {"Btn_Jz_refresh", "refresh"},
    {"SYLS_Btn", "list"},
    {"bigBtnActivity", "flag", Token::big},
    {"bigBtnClose", "close", Token::big},
    {"bigBtnFight", "swords", Token::big},
    {"bigBtnGoBack", "back", Token::big},
    {"bigBtnLighten", "lamp", Token::big},
    {"bigBtnRandomStep", "dice", Token::big},
    {"bigBtnRefresh", "refresh", Token::big},
    {"bigBtnSetStep", "steps", Token::big},
    {"Btn_GoFighting", "swords", Token::big},
    {"atvIconBtn_cuifu", "jadeCharm", Token::big},
    {"atvIconBtn_fenjie", "takeApart", Token::big},
    {"atvIconBtn_hecheng", "join", Token::big},
    {"atvIconBtn_houjia", "thickArmour", Token::big},
    {"atvIconBtn_huoqu", "obtain", Token::big},
    {"atvIconBtn_jingge", "fineLeather", Token::big},
    {"atvIconBtn_qinggang", "blueSteel", Token::big},
    {"atvIconBtn_shengpin", "refine", Token::big},
    {"Btn_wenguan", "civil", Token::post},
    {"Btn_wenguan_s", "civil", Token::restPost},
    {"Btn_wuguan", "martial", Token::post},
    {"Btn_wuguan_s", "martial", Token::restPost},
    {"Btn_Jz_weguan", "civil", Token::post},
    {"Btn_Jz_wenguan_x", "civil", Token::restPost},
    {"Btn_Jz_wuguan", "martial", Token::post},
    {"Btn_Jz_wunguan_x", "martial", Token::restPost},
    {"Btn_Jz_jinguo", "heroine", Token::post},
    {"Btn_Jz_jinguo_x", "heroine", Token::restPost},
    {"Btn_Jz_xumei", "hero", Token::post},
    {"Btn_Jz_xumei_x", "hero", Token::restPost},
};
struct TokenKind
{
    Size size;
    const char* prefix; // of the picture
    int side;
    Color lacquer = palette::lacquer;
};
// Kinds with the same prefix share their pictures, so they must agree in side and lacquer, as the
// first three do at 52. The sign help is used by an icon and by a tiny token, yet exists once, as
// btn_help; if the sides differed, the later token would decide for both.
constexpr TokenKind tokenKinds[]{
    {{"IconButton_W", "IconButton_H"}, "btn_", 52},
    {{"IconButton_W_s", "IconButton_H_s"}, "btn_", 52},
    {{"IconButton1_W", "IconButton1_H"}, "btn_", 52},
    {{"BigButton_W", "BigButton_H"}, "btn_big_", 110},
    {{"liangse_guanzhi_btn", "liangse_guanzhi_btn"}, "btn_post_", 138, palette::vermilion},
    {{"Anse_guanzhi_btn", "Anse_guanzhi_btn"}, "btn_rest_", 83},
};

// iconBtnSpy gives btn_eye, bigBtnFight gives btn_big_swords. pictures() and styles() both come
// through here, so the name that is drawn and the name that is asked for stay the same.
std::string pictureOf(const Token& token) { return rt::textOf(tokenKinds[token.kind].prefix, token.sign); }

// --- Pictures

void draw(Canvas& canvas, std::string_view name, const Color& lacquer)
{
    // The pictures of tokens are square, so the width alone is the measure for all that follows,
    // and the proportions are the same at 52 as at 138. The plate goes first because the sign lies
    // on it.
    const auto box = canvas.box();
    const double side = box.width;
    plate(canvas, box, {lacquer, side * 0.11});
    const auto row = std::ranges::find(signRows, name, &SignRow::name);
    if (row == std::end(signRows)) throw rt::Error("no sign is called " + std::string(name));
    // The cast matters where char is signed: the first byte of 文 is 0xE6, which would then be
    // negative, pass as less than 0x80 and send the character off to be read as strokes. The inset
    // keeps a fifth of the side free all round, 10.4 of 52.
    if (std::uint8_t(row->sign[0]) < 0x80) return sign(canvas, box.inset(side * 0.2), row->sign);
    const bool isOne = row->sign.size() <= 3; // a character has three bytes
    const auto middle = box.middle();
    // On a side of 138 a single character gets the size 85.56, and each of two gets 49.68;
    // together the two take 0.72 of the side, so both find room.
    Letters letters{.size = side * (isOne ? 0.62 : 0.36), .color = palette::ink, .bold = true, .upright = true};
    // The words are written twice, first in ink and slightly displaced, then in gold on top. In
    // the other order the ink would cover the gold.
    write(canvas, row->sign, {middle.x + side * 0.012, middle.y + side * 0.02}, letters);
    letters.color = palette::lightGold;
    write(canvas, row->sign, {middle.x, middle.y - side * 0.01}, letters);
}

std::vector<Picture> pictures()
{
    std::map<std::string, Picture> all; // several styles share one
    for (const auto& [name, letters, look] : plates) {
        // Only a reference is caught, though the drawing may run after this function has returned.
        // That works because look is part of a row in the constexpr table, which lives as long as
        // the program; a local copy would be gone. The lambda for tokens relies on the same.
        const auto drawPlate = [&look](Canvas& canvas) { plate(canvas, canvas.box(), look); };
        // The grid leaves borders for the corners: 24 + 72 = 96 of 120 leaves 24 on the right as
        // on the left, and 15 + 41 = 56 of 72 leaves 16 below.
        all[name] = {name, 120, 72, drawPlate, {.grid = {24, 15, 72, 41}}};
    }
    for (const auto& token : tokens) {
        const auto& kind = tokenKinds[token.kind];
        const auto drawToken = [&token, &kind](Canvas& canvas) { draw(canvas, token.sign, kind.lacquer); };
        all[pictureOf(token)] = {pictureOf(token), kind.side, kind.side, drawToken};
    }
    std::vector<Picture> list;
    for (auto& [name, row] : all)
        list.push_back(std::move(row));
    return list;
}

// --- Looks by state: a plate turns gray, a token dull

rt::Value changes(const std::vector<std::pair<const char*, rt::Value>>& properties)
{
    const auto targets = rt::array();
    for (const auto& [property, value] : properties)
        targets.push(rt::record({{"properName", property}, {"motionArr", rt::array({value})}, {"frameInterval", 1}}));
    return rt::record({{"targetArr", targets}});
}

rt::Value states()
{
    // Both states of a token set the same property. Without the white in the normal one, nothing
    // here would take the gray away again when the button is enabled.
    const auto all = rt::record({{"token", rt::record({{"normal", changes({{"color", 0xFFFFFF}})},
                                                       {"disabled", changes({{"color", "buttonGrayColor"}})}})}});
    const auto look = [](const PlateRow& plate) {
        return changes({{"clsName", plate.name}, {"tfType", plate.letters}});
    };
    // The key is the plate's name because styles() writes that name into stateObj. When disabled,
    // each plate takes the picture and the letters of the gray one; for btn_gray itself the two
    // looks are equal.
    for (const auto& plate : plates)
        all.set(plate.name, rt::record({{"normal", look(plate)}, {"disabled", look(plates[gray])}}));
    return all;
}

// --- Styles

rt::Value sized(const rt::Value& picture, const Size& size)
{
    return rt::record({{"clsName", picture}, {"bkWidth", size.width}, {"bkHeight", size.height}});
}

rt::Value styles()
{
    const auto all = rt::record();
    const auto add = [&](const char* style, const std::vector<rt::Value>& elements) {
        all.set(style, rt::record({{"styleArr", rt::array(elements)}}));
    };
    // Inside styles() this hides art's write(). It adds its keys behind the picture and size that
    // sized() has already set, and hands the element back. The const covers only the handle: set()
    // still changes the content.
    const auto write = [](const rt::Value& element, const char* letters, const char* text) {
        element.set("tStyleStr", letters);
        if (text) element.set("text", text);
        return element;
    };
    for (const auto& [style, size, letters, text, color] : wordButtons) {
        std::vector elements{write(sized(plates[color].name, size), letters, text)};
        // The colour is also set by itself, for a button that was tapped: then its looks by state are at rest.
        for (std::size_t i = 0; i < (color == dark ? 1 : colors); ++i) {
            const PlateRow& plate = plates[color == dark ? dark : (std::size_t(color) + i) % colors];
            // Letters and looks by state change along with the picture. If stateObj stayed behind,
            // the normal state would put the plate of another variant back.
            elements.push_back(
                rt::record({{"clsName", plate.name}, {"tfType", plate.letters}, {"stateObj", plate.name}}));
        }
        add(style, elements);
    }
    // Neither picture nor size is set here; the two variants differ only in the letters.
    for (const auto& [style, letters, text] : plainButtons)
        add(style, {write(rt::record(), letters, text), rt::record({{"tfType", 0}}), rt::record({{"tfType", 1}})});
    for (const auto& token : tokens) {
        const auto element = sized(pictureOf(token), tokenKinds[token.kind].size);
        // One entry serves all tokens, since it changes the colour and names no picture.
        element.set("stateObj", "token");
        add(token.style, {element});
    }
    add("normalBtnServer",
        {write(sized("fk_card0", {"ServerButton_W", "ServerButton_H"}), "ServerStatus_TF", nullptr)});
    return all;
}

} // namespace

// A const at namespace scope has internal linkage by default; this declaration ahead of the
// definition makes the object visible to other sources.
extern const Feature buttons;
const Feature buttons{
    .name = "buttons", .tables = {{"qmBtnStyleCfg", &styles}, {"qmBtnState", &states}}, .pictures = &pictures};

} // namespace content
