// Every size, gap, place, colour and font that screens share, in pixels of the stage. The values stand in
// UiBaseConfig.inc, one row each, and are read as functions; tables of the game's data name them:
//
//     title->setX(UiBaseConfig::leftGap1());
//     field->setFontSize(UiBaseConfig::getProper(style["fontSize"]));      {"fontSize": "fontSize2"}
//
// They follow from the stage, the screen's density and the player's choice of text size, and stay for the whole run. So
// nothing may read them before UIStyle has settled the stage: that throws.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/value/Value.h"

namespace game {

class UiBaseConfig
{
public:
#define VALUE(Type, name, ...) static Type name();
#include "component/UiBaseConfig.inc"

    static void init(); // works out the sizes by type now, not in the middle of the first screen

    // --- What data name
    // The value of that name; what names none, and a value of 0, gives the name itself.
    static rt::Value getProper(const rt::Value& key);
    static rt::Value getFilters(int style);  // of drawn texts: 0 none, 1 a glow, 2 a shadow, 3 both
    static std::string getBtnName(int type); // what the standard buttons say: 0 sure, 1 cancel, 2 yes, 3 no

    // --- Fonts. Each of the game's bitmap fonts has a slot, which holds the name it was registered with.
    static std::string font(const rt::Key& slot); // "" until then
    static void setFont(const rt::Key& slot, std::string_view name);
    static std::string bitmapFont() { return font("bitmapFont"); } // of nearly all texts
    static std::string flashFont() { return font("flashFont"); }   // of texts drawn into bitmaps and of typed ones
    static rt::Value getGenNameTextFieldArgus(std::string_view font, double size); // a general's name, for CanvasText

    // --- The stage
    static bool isHorVersionClient(); // wider than high
    static double px(double designPixels) { return designPixels * standardScale(); }
    static double translateCmToStandardPx(double cm);

    // --- Cells of equal size that fill a row, with a share of their size as gap before, between and behind them. As
    // many as fit at about the wanted size; the least number is -1 when any will do.
    struct FitSize
    {
        double size;
        int num;
    };
    static FitSize getFitSize(double conW, double exGridW, double spaceScale, int minNumLmt = -1);
    // Items of about the normal icon's size, without gaps at the ends; rather four than another number.
    static double getItemWH(double listWid, double lfGap, int minNum = -1);

    // --- Sizes by type. A type that there is not counts as 0.
    struct CardSize // types 0 to 2
    {
        double leftGap, width, height, dis, scale;
        int col, iconSizeType, iconPosType;
    };
    static const CardSize& cardSize(int sizeType);
    static double getCardWidth(int sizeType = 0) { return cardSize(sizeType).width; }
    static double getCardHeight(int sizeType = 0) { return cardSize(sizeType).height; }
    static double getCardScale(int sizeType = 0) { return cardSize(sizeType).scale; }
    static double getCardDis(int sizeType = 0) { return cardSize(sizeType).dis; }
    static double getCardLeftGape(int sizeType = 0) { return cardSize(sizeType).leftGap; }
    static int getCardCol(int sizeType = 0) { return cardSize(sizeType).col; }
    static int getCardIconSizeType(int sizeType = 0) { return cardSize(sizeType).iconSizeType; }
    static int getCardIconPosType(int sizeType = 0) { return cardSize(sizeType).iconPosType; }
    static double getCardIconW(int sizeType); // always a share of the card of type 0

    struct IconSize // types 0 to 13
    {
        double width, dis, scale;
        int col = 0; // of the types that are fitted into a row
    };
    static const IconSize& iconSize(int sizeType);
    static double getIconWidth(int sizeType = 0) { return iconSize(sizeType).width; }
    static double getIconHeight(int sizeType = 0) { return iconSize(sizeType).width; }
    static double getIconDis(int sizeType = 0) { return iconSize(sizeType).dis; }
    static double getIconScale(int sizeType = 0) { return iconSize(sizeType).scale; }
    static int getIconCol(int sizeType = 0) { return iconSize(sizeType).col; }

    // --- Tabs with a picture
    static double getTabIconWidth();
    static double getTabIconHeight() { return getTabIconWidth(); }
    static double getTabLeftGap() { return leftGap1(); }
    static double getTabDis() { return 0.05 * getTabIconWidth(); }
    static double getTabIconUpDis() { return 0; }
    static double getTabIconDownDis() { return 0.15 * getTabIconHeight(); }
    static double getTabIconLeftDis() { return 0; }
    static double getTabWidth() { return getTabIconWidth(); }
    static double getTabHeight() { return getTabIconHeight() + getTabIconDownDis(); }
    static double getTabUnSltedScale() { return 1; }

    // --- Rows of option buttons, at most four in each
    static double getTabDisX() { return ButtonD_VerGap(); }
    static double getTabListGapX(int num); // the margin that puts so many in the middle

    // --- Small rules
    static double getSpecialFontSize(double canvasWid, double maxCm,
                                     int maxChars);                         // so that the characters fill a line
    static double getSplitLightH(double width) { return width * 49 / 554; } // of the stripe on a split line
    static int getTouchDir(double x0, double y0, double x1, double y1);     // 0 left or none, 1 up, 2 right, 3 down
    static rt::Point getSkillButtonPositon(rt::Point place, int pos = 0);
};

} // namespace game
