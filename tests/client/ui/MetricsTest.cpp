// The sizes of the UI on a few devices, and the values that tables of data name.
#include "component/UiBaseConfig.h"
#include "runtime/value/Json.h"
#include "tests/client/ui/SettledStage.h"
#include "utils/Cookie.h"
#include "utils/configure/Configures.h"

using namespace game;
using Ui = UiBaseConfig;

namespace {

const DeviceRow phone{750, 1334, 326, true};

struct Expected
{
    const char* name;
    double value;
};

void expectValues(std::initializer_list<Expected> rows)
{
    for (const auto& [name, value] : rows)
        EXPECT_NEAR(Ui::getProper(name).number(), value, 0.0006) << name;
}

} // namespace

TEST(UiBaseConfig, SizesOfAPhone)
{
    const SettledStage stage(phone);
    Ui::init();
    expectValues({{"standardPx", 160},
                  {"standardScale", 1.045752},
                  {"bottomWH", 125},
                  {"bottomBarWid", 750},
                  {"rightSideModStageW", 750},
                  {"topH1", 62.745},
                  {"bottomWH_WithoutShade", 111.864},
                  {"bottomY1", 1222.136},
                  {"mapH1", 1159.391},
                  {"itemWH", 143.236},
                  {"eachLineItemNum", 4},
                  {"ButtonC_W", 299.085},
                  {"ButtonC_SideGap", 51.677},
                  {"ButtonC_VerGap", 27.561},
                  {"ButtonD_W", 140.131},
                  {"ButtonD_VerGap", 24.972},
                  {"downPubWin_Width", 729},
                  {"tCard_LineNum", 2},
                  {"tCard_cardWidth", 321.814},
                  {"tCard_cardHeight", 128.725},
                  {"smallIconWH", 44.967}});

    struct Card
    {
        int col;
        double width, height, dis, scale;
    };
    const Card cards[] = {
        {4, 164.168, 215.242, 8.208, 1}, {4, 164.168, 215.242, 8.208, 1}, {4, 146.943, 192.659, 7.347, 0.895}};
    for (int type = 0; type < 3; ++type) {
        const auto& [col, width, height, dis, scale] = cards[type];
        EXPECT_EQ(Ui::getCardCol(type), col);
        EXPECT_NEAR(Ui::getCardWidth(type), width, 0.001);
        EXPECT_NEAR(Ui::getCardHeight(type), height, 0.001);
        EXPECT_NEAR(Ui::getCardDis(type), dis, 0.001);
        EXPECT_NEAR(Ui::getCardScale(type), scale, 0.001);
    }
    EXPECT_DOUBLE_EQ(Ui::getCardIconW(2), 0.8 * Ui::getCardWidth(0));

    EXPECT_NEAR(Ui::getTabIconWidth(), 138.780, 0.001);
    EXPECT_NEAR(Ui::getTabHeight(), 159.597, 0.001);
    EXPECT_NEAR(Ui::getTabDis(), 6.939, 0.001);
    EXPECT_DOUBLE_EQ(Ui::getTabListGapX(6), Ui::getTabListGapX(4));
    EXPECT_GT(Ui::getTabListGapX(3), Ui::getTabListGapX(4));

    const std::array iconCols{0, 0, 0, 0, 5, 0, 0, 0, 0, 0, 0, 0, 0, 7};
    for (int type = 0; type < Ui::iconSizeNum(); ++type)
        EXPECT_EQ(Ui::getIconCol(type), iconCols[std::size_t(type)]) << type;
    EXPECT_NEAR(Ui::getIconWidth(4), 109.180, 0.001);
    EXPECT_NEAR(Ui::getIconWidth(13), 78.456, 0.001);
    EXPECT_DOUBLE_EQ(Ui::getIconScale(1), 162.0 / 153);
}

TEST(UiBaseConfig, RowsAreFittedByTheseRules)
{
    const SettledStage stage(phone);
    EXPECT_EQ(Ui::getFitSize(350, 100, 0).num, 3); // a half does not count up
    EXPECT_EQ(Ui::getFitSize(351, 100, 0).num, 4);
    EXPECT_EQ(Ui::getFitSize(100, 100, 0, 3).num, 3);
    // The list rather has four items than three, and never one more than fit.
    const auto itemsIn = [](double fitting) {
        const double width = fitting * 1.12 * 160 - 0.12 * 160;
        return std::lround((width / Ui::getItemWH(width, 0) + 0.12) / 1.12);
    };
    for (const auto& [fitting, items] : {std::pair{3.01, 4}, {4.01, 4}, {4.9, 4}, {5.5, 5}})
        EXPECT_EQ(itemsIn(fitting), items) << fitting;
}

TEST(UiBaseConfig, OnAHighDeskTextsStayLargeEnough)
{
    const SettledStage stage({.width = 720, .height = 1280});
    expectValues({{"standardPx", 133.527}, {"standardScale", 0.872727}, {"rightSideModStageW", 720}});
}

TEST(UiBaseConfig, AWideDeskHasItsScreensOnTheRight)
{
    const SettledStage stage({.width = 1280, .height = 720});
    expectValues({{"standardPx", 94}, {"bottomWH", 80}, {"bottomBarWid", 480}, {"rightSideModStageW", 480}});
    EXPECT_TRUE(Ui::isHorVersionClient());
}

TEST(UiBaseConfig, TheTextSizeOfTheSettingsCountsFromTheNextStart)
{
    const SettledStage stage(phone);
    Cookie::basic().set("standardPxScaleIndex", 0);
    EXPECT_DOUBLE_EQ(Ui::standardPx(), 128);
    Cookie::basic().set("standardPxScaleIndex", 2);
    EXPECT_DOUBLE_EQ(Ui::standardPx(), 128);
}

TEST(UiBaseConfig, AnUnknownTextSizeIsTheMiddleOne)
{
    const SettledStage stage(phone);
    Cookie::basic().set("standardPxScaleIndex", 7);
    EXPECT_DOUBLE_EQ(Ui::standardPx(), 160);
}

TEST(UiBaseConfig, ScreensWithACameraLoseTheirEdge)
{
    const SettledStage stage(phone);
    Configures::forceWriteConfig("basicPub", rt::json::parse(R"({"sysFringeArr": [{"sysStr": "Windows", "distance": 9},
        {"sysStr": "iPhone", "distance": 0.5}, {"sysStr": "", "distance": 7, "botDistance": 1}]})"));
    expectValues({{"extH", 64}, {"extBotH", 128}, {"topY1", 64 + 62.745}});
}

TEST(UiBaseConfig, NothingIsReadTooEarly)
{
    EXPECT_THROW(Ui::leftGap1(), rt::Error);
    const SettledStage stage(phone);
    EXPECT_NEAR(Ui::leftGap1(), 62.745, 0.001);
}

TEST(UiBaseConfig, DataNameValues)
{
    const SettledStage stage(phone);
    const auto proper = [](const rt::Value& key) { return rt::json::write(Ui::getProper(key)); };
    Ui::setFont("bitmapFontNum13", "lz");
    const std::pair<rt::Value, const char*> rows[] = {
        {"fontColor3", "16765594"},
        {"fontSize2", "39.73856209150327"},
        {"FALSE", "false"},
        {"TRUE", "true"},
        {"barbk_grid", "\"barbk_grid\""},
        {"OptionButtonClsB0", "\"icon_gou\""},
        {"buttonColorArr", "[16777215,30048,16551954]"},
        {"iconTxXY", R"({"x":0.15,"y":0.8})"},
        {"BLACK", "\"BLACK\""}, // what is 0 gives its name
        {"bitmapFont", "\"bitmapFont\""},
        {"bitmapFontNum13", "\"lz\""},
        {7, "7"},
    };
    for (const auto& [key, value] : rows)
        EXPECT_EQ(proper(key), value);
    Ui::setFont("bitmapFont", "pingfang");
    EXPECT_EQ(proper("costList_TF_FontName"), "\"pingfang\"");
}

TEST(UiBaseConfig, ADragGoesWhereItGoesFarthest)
{
    struct Drag
    {
        double dx, dy;
        int direction;
    };
    for (const auto& [dx, dy, direction] : {Drag{-5, 4, 0}, {4, -5, 1}, {5, 4, 2}, {-4, 5, 3}, {5, 5, 0}, {0, 0, 0}})
        EXPECT_EQ(Ui::getTouchDir(10, 10, 10 + dx, 10 + dy), direction) << dx << " " << dy;
}
