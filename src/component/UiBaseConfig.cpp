/*
 * Works out the measures that screens share and finds them by name for tables of data. The rows of
 * UiBaseConfig.inc are expanded twice here: into functions that keep their first result, and into
 * the table that getProper searches. Sizes by type are built on those functions and kept in the
 * same way, so the stage, the density and the stored choice of text size must be settled before
 * the first read. Fonts are the exception: their slots can be filled at any time, and getProper
 * asks them when no row has the name.
 */
#include "component/UiBaseConfig.h"

#include "basic/ApplicationConfigure.h"
#include "basic/language/Say.h"
#include "runtime/app/Facts.h"
#include "runtime/display/TextFilter.h"
#include "runtime/value/Convert.h"
#include "utils/Cookie.h"
#include "utils/configure/Configures.h"
#include "utils/styles/UIStyle.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr auto NAME = "UiBaseConfig";

// The normal icon is the measure of everything: so wide on the screen, and so many pixels in the design.
constexpr double standardCm = 1.25, standardDesignPx = 153;
constexpr double DEF_PC_SCALE = 2; // a desk is farther from the eye than a hand
constexpr std::array standardPxScaleArr{0.8, 1.0, 1.1};

// Refuses a side of 0. When this throws within the initialiser of a static, that static stays
// unset, and a later read tries again instead of keeping a useless size.
double settled(int side)
{
    if (!side) throw rt::Error("the UI's sizes are read before the stage has settled");
    return side;
}

double findStandardPx()
{
    const rt::Value chosen = Cookie::basic()["standardPxScaleIndex"];
    if (!chosen.isInt()) {
        Cookie::basic().set("standardPxScaleIndex", 1);
        Cookie::flush();
    }
    // A stored choice that is no integer counts as 1 and is written back above. A negative one
    // turns into a huge index here, so it fails the range check and gets the factor 1.
    const auto index = std::size_t(chosen.isInt() ? rt::toInt(chosen) : 1);
    const double factor = index < standardPxScaleArr.size() ? standardPxScaleArr[index] : 1;

    const bool isPhone = ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::MOBILE;
    const double wanted = UIStyle::translateCmToPx(isPhone ? standardCm : standardCm * DEF_PC_SCALE);
    // 66 pixels of the design are at least 4.5 % of the stage's height.
    return std::max(wanted, Ui::stageH() * 0.045 / 66 * standardDesignPx) * factor;
}

// What a device's screen loses to its camera or round corners. The first row of the table that names it decides.
double findInset(const char* field)
{
    const std::string device = ApplicationConfigure::PLANT_FORM == "android" ? ApplicationConfigure::getAndroidType()
                                                                             : rt::Facts::instance().system;
    for (const rt::Value& row : Configures::getConfigure("basicPub", NAME)["sysFringeArr"].items()) {
        const bool isMeant = device.find(rt::toText(row["sysStr"])) != std::string::npos;
        // A row that names the device but lacks this field does not end the search; a later row
        // may still supply it.
        if (isMeant && !row[field].isNothing()) return UIStyle::translateCmToPx(rt::toNumber(row[field]));
    }
    return 0;
}

// A row of n items has n - 1 gaps, hence the extra gap in the sum. Below four one more is squeezed
// in: 3.2 gives 4, but 4.9 stays 4. The size then fills the row exactly: a width of 415 with 4
// items and a share of 0.05 gives 100, as 4 * 100 + 3 * 5 = 415.
Ui::FitSize fitItems(double listWid, double lfGap, int minNum = -1)
{
    const double width = listWid - 2 * lfGap, gap = Ui::icon_StandardGapX();
    const double fitting = (width + gap) / (Ui::standardPx() + gap);
    const int num = std::max(int(fitting) + (fitting < 4), minNum);
    const double share = Ui::icon_StandardGapScale();
    return {width / ((1 + share) * num - share), num};
}

// As wide as two of them in the pop-up window; on the right side of a wide stage that may be more in a line.
Ui::FitSize fitPopUpCards()
{
    const double gap = Ui::tCard_cardDisX(), margins = 2 * Ui::tCard_cardStX();
    const double wanted = (Ui::downPubWin_Width() - margins - gap) / 2;
    const double width = 0.9 * Ui::rightSideModStageW() - margins;
    // With a width of 1000, a gap of 20 and 300 wanted, 1020 / 320 gives 3 cards, which then grow
    // to 320 each.
    const int num = std::max(int((width + gap) / (wanted + gap)), 2);
    return {(width - (num - 1) * gap) / num, num};
}

double buttonRowWidth() { return Ui::bottomBarWid() - 2 * Ui::leftGap4(); }

} // namespace

// Each value is worked out at its first read, so rows may use one another in any order, but never
// in a ring, which would enter a static that is still being initialised. The .inc file has to
// undefine VALUE at its end, because it is defined differently again below.
#define VALUE(Type, name, ...)                                                                                         \
    Type UiBaseConfig::name()                                                                                          \
    {                                                                                                                  \
        static const Type value = __VA_ARGS__;                                                                         \
        return value;                                                                                                  \
    }
#include "component/UiBaseConfig.inc"

void UiBaseConfig::init()
{
    // Asking for one type fills the whole table of icons, and through its types 11 and 12 the
    // table of cards as well.
    iconSize(0);
    getTabIconWidth();
}

// --- Names in data

namespace {

template <class T>
rt::Value toValue(const T& value)
{
    if constexpr (std::same_as<T, rt::Point>)
        return rt::record({{"x", value.x}, {"y", value.y}});
    else if constexpr (std::same_as<T, rt::Rect>)
        return rt::record({{"x", value.x}, {"y", value.y}, {"width", value.width}, {"height", value.height}});
    else
        return value;
}

using Read = rt::Value (*)();

// Holds functions, not results, so building the table reads no size yet. It is never destroyed and
// thus stays usable while the program ends.
const std::unordered_map<rt::Key, Read>& namedValues()
{
    static const auto& all = *new std::unordered_map<rt::Key, Read>{
#define VALUE(Type, name, ...) {#name, [] { return toValue(Ui::name()); }},
#include "component/UiBaseConfig.inc"
        {"TRUE", [] { return rt::Value(true); }},
        {"FALSE", [] { return rt::Value(false); }},
    };
    return all;
}

std::unordered_map<rt::Key, std::string>& fonts()
{
    static auto& all = *new std::unordered_map<rt::Key, std::string>;
    return all;
}

} // namespace

rt::Value UiBaseConfig::getProper(const rt::Value& key)
{
    if (!key.isText()) return key;
    const auto& named = namedValues();
    const rt::Key name = rt::Key::find(key.text());
    const auto row = named.find(name);
    const rt::Value value = row == named.end() ? rt::Value(font(name)) : row->second();
    // The test for booleans lets FALSE through, which would otherwise be replaced by its own name.
    return value.truthy() || value.isBoolean() ? value : key;
}

rt::Value UiBaseConfig::getFilters(int style)
{
    // Both filters are made once and reused; each call puts them into a new array. A style other
    // than 1 to 3 gives null.
    static const auto& glow = *new rt::Value(rt::glow(0xFFFFFF, 1, 2, 2, 2));
    static const auto& shadow = *new rt::Value(rt::dropShadow(2, 90, 0x000000, 0.71, 2, 2));
    switch (style) {
    case 1: return rt::array({glow});
    case 2: return rt::array({shadow});
    case 3: return rt::array({glow, shadow});
    default: return nullptr;
    }
}

std::string UiBaseConfig::getBtnName(int type) { return say(rt::toText(btnNameArr()[type].orElse(""))); }

// --- Fonts

std::string UiBaseConfig::font(const rt::Key& slot)
{
    const auto found = fonts().find(slot);
    return found == fonts().end() ? "" : found->second;
}

void UiBaseConfig::setFont(const rt::Key& slot, std::string_view name)
{
    fonts()[slot] = name;
    // The bitmap font also overwrites these three slots, so a font of their own must be set after
    // it.
    if (slot.text() != "bitmapFont") return;
    for (const char* other : {"genRType0_FontName", "costList_TF_FontName", "ulTextBtn_TF_FontName"})
        fonts()[other] = name;
}

rt::Value UiBaseConfig::getGenNameTextFieldArgus(std::string_view font, double size)
{
    return rt::record({{"font", font},
                       {"size", size},
                       {"color", 0xFFFFFF},
                       {"multiLine", false},
                       {"filters", rt::array({rt::glow(0x000000, 1, 4, 4, 30)})}});
}

// --- Fitted sizes

bool UiBaseConfig::isHorVersionClient() { return stageW() > stageH(); }

// Measures by the normal icon, which counts as 1.25 cm: if that is 100 pixels, 0.5 cm gives 40.
double UiBaseConfig::translateCmToStandardPx(double cm) { return standardPx() * cm / standardCm; }

// A row of n cells has n + 1 gaps here, one at either end too. A fraction above one half adds a
// cell: for 500 pixels, cells of 100 and a share of 0.1, 490 / 110 = 4.45 gives 4 cells of about
// 111; for 540 pixels, 4.82 gives 5 of about 96.
UiBaseConfig::FitSize UiBaseConfig::getFitSize(double conW, double exGridW, double spaceScale, int minNumLmt)
{
    const double fitting = (conW - exGridW * spaceScale) / (exGridW + exGridW * spaceScale);
    const int num = std::max(int(fitting) + (fitting - std::trunc(fitting) > 0.5), minNumLmt);
    return {conW / (num + (num + 1) * spaceScale), num};
}

double UiBaseConfig::getItemWH(double listWid, double lfGap, int minNum)
{
    return fitItems(listWid, lfGap, minNum).size;
}

namespace {

constexpr std::array cardIconScales{0.65, 0.8, 0.8};

template <class Size, std::size_t count>
const Size& sizeIn(const std::array<Size, count>& sizes, int sizeType)
{
    // The sign is tested before the cast, so a negative type also ends at entry 0.
    return sizes[sizeType >= 0 && std::size_t(sizeType) < count ? std::size_t(sizeType) : 0];
}

Ui::CardSize fitCards(double leftGap, double cm, int iconSizeType, int iconPosType)
{
    constexpr double space = 0.05, widthToHeight = 0.7627118644067796;
    const auto fit = Ui::getFitSize(Ui::bottomBarWid() - 2 * leftGap, Ui::translateCmToStandardPx(cm), space, 3);
    // The scale of 1 is provisional: cardSize replaces it once the width of type 0 is known. The
    // gap follows the fitted width, not the wanted one.
    return {leftGap, fit.size, fit.size / widthToHeight, space * fit.size, 1, fit.num, iconSizeType, iconPosType};
}

Ui::IconSize fitIcons(double cm, int minNum)
{
    const double space = Ui::icon_StandardGapScale();
    const auto fit = Ui::getFitSize(Ui::standardWidth1(), Ui::translateCmToStandardPx(cm), space, minNum);
    return {fit.size, space * fit.size, fit.size / Ui::standardPx(), fit.num};
}

Ui::IconSize icon(double side) { return {side, Ui::icon_StandardGapScale() * side, side / Ui::standardPx()}; }

} // namespace

const UiBaseConfig::CardSize& UiBaseConfig::cardSize(int sizeType)
{
    static const auto sizes = [] {
        std::array all{fitCards(verSpace2(), 1.4, 11, 0), fitCards(verSpace2(), 1.2, 12, 1),
                       fitCards(leftGap1(), 1.15, 12, 1)};
        // Type 0 is the measure and keeps a scale of 1; the others get their width as a share of
        // its width.
        for (CardSize& size : all)
            size.scale = size.width / all[0].width;
        return all;
    }();
    return sizeIn(sizes, sizeType);
}

double UiBaseConfig::getCardIconW(int sizeType) { return sizeIn(cardIconScales, sizeType) * getCardWidth(0); }

const UiBaseConfig::IconSize& UiBaseConfig::iconSize(int sizeType)
{
    const auto scaled = [](double pixels) { return icon(px(pixels)); };
    // The place in the array is the type, so new sizes belong at the end. No entry may call
    // iconSize, which would enter this static again while it is being filled; getCardIconW is
    // fine, as it reads only the cards.
    static const std::array sizes{
        icon(itemWH()),                                 // 0
        scaled(162),                                    // 1
        scaled(102),                                    // 2
        scaled(52),                                     // 3
        fitIcons(0.8, 3),                               // 4
        icon(GenFightIconWH()),                         // 5
        icon(tCard_cardHeight() - 2 * tCard_iconStY()), // 6
        icon(EquipIconWH()),                            // 7
        icon(GenFightAIconWH()),                        // 8
        scaled(256),                                    // 9
        scaled(200),                                    // 10
        icon(getCardIconW(0)),                          // 11
        icon(getCardIconW(1)),                          // 12
        fitIcons(0.6, 7),                               // 13
    };
    return sizeIn(sizes, sizeType);
}

double UiBaseConfig::getTabIconWidth()
{
    static const double width = getFitSize(standardWidth1(), translateCmToStandardPx(1.65), 0.1, 4).size;
    return width;
}

double UiBaseConfig::getTabListGapX(int num)
{
    // More than four tabs wrap, so the margin is that of a full row. For a bar of 640, buttons of
    // 140 and gaps of 20, three tabs leave 90 on each side, and six leave 10, as four do.
    const int inRow = std::min(num, 4);
    return (bottomBarWid() - inRow * OptionButtonDefWid() - (inRow - 1) * getTabDisX()) / 2;
}

// --- Small rules

double UiBaseConfig::getSpecialFontSize(double canvasWid, double maxCm, int maxChars)
{
    // A character gets an even part of the line, but no more than maxCm, so a short text on a wide
    // canvas does not become huge.
    const double perCharacter = std::min(canvasWid / maxChars, translateCmToStandardPx(maxCm));
    return perCharacter * fontSize1() * maxChars / (20 * standardScale() * maxChars + maxChars - 1);
}

// The longer way decides, and y grows downwards: from (0, 0) to (30, -40) is 1, up. An exact
// diagonal gives 0, just as no movement does.
int UiBaseConfig::getTouchDir(double x0, double y0, double x1, double y1)
{
    const double dx = x1 - x0, dy = y1 - y0;
    if (std::abs(dx) > std::abs(dy)) return dx > 0 ? 2 : 0;
    if (std::abs(dy) > std::abs(dx)) return dy > 0 ? 3 : 1;
    return 0;
}

rt::Point UiBaseConfig::getSkillButtonPositon(rt::Point place, int pos)
{
    // Places 0 and 5 move to the right, 3 and 6 to the left, the rest only down: (100, 200) at
    // place 3 becomes (85, 260).
    const double aside = pos == 0 || pos == 5 ? 15 : pos == 3 || pos == 6 ? -15 : 0;
    return {place.x + aside, place.y + 60};
}

} // namespace game
