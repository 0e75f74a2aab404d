// The game's bitmap fonts: those that stand at the start, those that come on demand, and those that are broken.
#include "utils/font/Fonts.h"
#include "component/UiBaseConfig.h"
#include "runtime/display/GpuStage.h"
#include "runtime/display/Layer2D.h"
#include "runtime/display/TextField.h"
#include "tests/client/resource/Assets.h"
#include "tests/runtime/display/StoredPicture.h"

#include "runtime/app/Driver.h"

using namespace game;

namespace {

constexpr int side = 16;

// Ten blocks in a row stand for the digits 0 to 9, each lower than the one before.
std::string steps(std::uint32_t color)
{
    const auto picture = rt::make<rt::Bitmap>(10 * side, side);
    for (int x = 0; x < picture->width(); ++x)
        for (int y = x / side; y < side; ++y)
            if (x % side < side - 2) picture->setPixel(x, y, color);
    return std::string(rt::textIn(rt::encodePng(*picture)));
}

std::string description(const std::string& name)
{
    const rt::Value signs = rt::record();
    for (int digit = 0; digit < 10; ++digit)
        signs.set(rt::toText(digit), rt::array({digit * side, 0, side, side, 0, 0, side, 1}));
    const auto font =
        rt::record({{"name", name}, {"size", side}, {"lineHeight", side}, {"base", side}, {"chars", signs}});
    return std::string(rt::textIn(rt::amf3::encode(font)));
}

std::vector<Asset> allFonts()
{
    std::map<std::string_view, std::string> pictures;
    std::vector<Asset> assets;
    std::uint32_t shade = 0xFF2060A0;
    for (const FontRow& row : ApplicationConfigure::FONTS) {
        const std::string name = std::string(row.key) + "Name";
        assets.push_back({.path = std::string(row.description), .content = description(name), .flags = resourceSingle});
        if (pictures.try_emplace(row.picture, steps(shade += 0x080C04)).second)
            assets.push_back(
                {.path = std::string(row.picture), .content = pictures[row.picture], .flags = resourceSingle});
    }
    return assets;
}

void breakAsset(std::vector<Asset>& assets, std::string_view path)
{
    std::ranges::find(assets, path, &Asset::path)->content = "nonsense";
}

struct Shell : rt::Counted
{
    Shell() { rt::Stage::instance().open({.width = 200, .height = 80, .hidden = true}); }
    void start() { Fonts::prepareInitBitmapFonts(rt::handler(this, &Shell::onComplete)); }
    void prepare(const char* slot) { Fonts::prepareBitmapFont(slot, rt::handler(this, &Shell::onFont)); }
    void onComplete() { heard += "complete "; }
    void onFont(const rt::Key& slot) { heard += slot.text() + " "; }
    std::string take() { return std::exchange(heard, {}); }

    rt::Driver driver;
    std::string heard;
};

} // namespace

TEST(Fonts, StandAtTheStartOrWhenTheyAreWanted)
{
    const Assets assets(allFonts());
    Assets::start();
    const auto shell = rt::make<Shell>();
    shell->start();
    shell->prepare("bitmapFont");
    shell->prepare("bitmapFont");
    shell->prepare("nobody's");
    EXPECT_EQ(shell->take(), "");
    shell->driver.step(2);
    EXPECT_EQ(shell->take(), "bitmapFont complete ");
    for (const FontRow& row : ApplicationConfigure::FONTS)
        EXPECT_EQ(UiBaseConfig::font(row.key), row.isCustom ? "" : std::string(row.key) + "Name");
    const auto& book = rt::FontBook::instance();
    EXPECT_EQ(book.find("bitmaoFontNum0Name")->texture(), book.find("bitmaoFontNum1Name")->texture());

    shell->prepare("bitmapFontNum13");
    shell->driver.step(2);
    shell->prepare("bitmapFontNum13");
    EXPECT_EQ(shell->take(), "bitmapFontNum13 bitmapFontNum13 ");

    rt::FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
    auto& gpu = rt::GpuStage::instance();
    gpu.requestContext();
    const auto layer = rt::make<rt::Layer2D>(rt::make<rt::Sprite>(), gpu);
    layer->start();
    gpu.addEventListener(rt::GpuStage::frame, rt::handler(layer.get(), &rt::Layer2D::render));
    shell->driver.step();
    double y = 0;
    for (const std::string& font : {UiBaseConfig::bitmapFont(), UiBaseConfig::font("bitmapFontNum13")}) {
        const auto text = rt::make<rt::TextField>(200, 40, "0123456789", font, side, 0xFFFFFF);
        text->setY(std::exchange(y, 40));
        layer->root()->addChild(text);
    }
    gpu.lose();
    gpu.restore();
    rt::expectPicture(*gpu.capture(), "tests/client/ui/pictures/fonts.png");
}

TEST(Fonts, BrokenOnesHoldNobodyUp)
{
    auto all = allFonts();
    breakAsset(all, "fonts/X9.obj");
    breakAsset(all, "fonts/EXP.png");
    const Assets assets(all);
    Assets::start();
    const auto shell = rt::make<Shell>();
    std::string reports;
    rt::setReportSink([&](const rt::Report& line) { reports += line.text; });
    shell->prepare("bitmaoFontNum6"); // on that picture
    shell->start();
    shell->driver.step(2);
    EXPECT_EQ(shell->take(), "complete ");
    for (const char* broken : {"fonts/X9.obj", "fonts/EXP.obj"})
        EXPECT_NE(reports.find(broken), std::string::npos) << reports;
    EXPECT_EQ(UiBaseConfig::font("bitmaoFontNum0"), "");
    EXPECT_EQ(UiBaseConfig::font("bitmaoFontNum1"), "bitmaoFontNum1Name"); // on the same picture as the first
}

TEST(Fonts, APictureGoesWithItsLastFont)
{
    const Assets assets(allFonts());
    Assets::start();
    const auto shell = rt::make<Shell>();
    shell->start();
    shell->driver.step(2);
    const rt::Weak<rt::Texture> picture = rt::FontBook::instance().find("bitmaoFontNum0Name")->texture();
    Fonts::unregisterBitmapFont("bitmaoFontNum0Name");
    EXPECT_TRUE(picture.lock());
    Fonts::unregisterBitmapFont("bitmaoFontNum1Name");
    EXPECT_FALSE(picture.lock());
    shell->take();
    shell->prepare("bitmaoFontNum1");
    shell->driver.step(2);
    EXPECT_EQ(shell->take(), "bitmaoFontNum1 ");
}
