// Windows under an animated scene: the hall in which pills are made, its texts that pass by, and who stands in it.
#include "basic/component/msg/SmallHelp.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Languages.h"
#include "core/TopAniModWinBase.h"
#include "tests/play/windows/Hall.h"

using namespace game;
using rt::record;

namespace {

class Furnace final : public TopAniModWinBase
{
public:
    Furnace() : TopAniModWinBase("DrugWineBox2") { Sections::regist(*this); }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

protected:
    void showFun() override
    {
        TopAniModWinBase::showFun();
        runCurModule();
    }
    void hideFun() override
    {
        stopCurModule();
        TopAniModWinBase::hideFun();
    }
    void initUiFun() override
    {
        TopAniModWinBase::initUiFun();
        initAniUi();
    }
    void runCurModFun() override
    {
        TopAniModWinBase::runCurModFun();
        giveBack<SplitComponent>();
        giveBack<QmButton>();
        setTopAniDownBtnList(
            rt::array({record({{"bType", 4}, {"type", 2}, {"name", text("drugWine_qianghuadanlu")}}),
                       record({{"bType", 4}, {"name", text("drugWine_liandan")}, {"nameKey", "_create"}})}));
        double y = useDownY;
        for (const auto& [title, words] : {std::pair{"drugWine_liandanshuliang", std::array{"1", "5", "10", "50"}},
                                           {"drugWine_liandanpinzhi", std::array{"下品", "中品", "上品", "极品"}}})
            y = addChoice(y, text(title), words);
        canvasHeight = y - UiBaseConfig::verSpace2();
        refreshTopAni();
        refreshGenAni("g1263");
        refreshZi("liandan_zi", false);
        setTipHelpBtn("jiudan_dan");
        setDownTxt(text("durg_of_role"));
    }

private:
    double addChoice(double bottom, const std::string& title, const std::array<const char*, 4>& words) // upwards
    {
        const double gap = UiBaseConfig::verSpace2(), margin = UiBaseConfig::leftGap2();
        const double room = (modStageW() - 2 * margin) / 4;
        const auto divider = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
        divider->setText(title);
        double top = bottom;
        for (std::size_t i = 0; i < words.size(); ++i) {
            const auto button = keep(QmButton::borrow(QmButtonStyle::BtnE_V2, words[i]));
            button->setType(i == 1 ? 0 : 3);
            button->setText(words[i]);
            top = bottom - gap - button->height();
            button->moveTo(margin + room * (double(i) + 0.5) - button->width() / 2, top);
            bottomSprite()->addChild(button);
        }
        divider->moveTo((modStageW() - divider->width()) / 2, top - gap - divider->height());
        bottomSprite()->addChild(divider);
        return divider->y() - gap / 2;
    }
    static std::string text(const char* key) { return Languages::getLanguage(key); }
};

void show(int width, int height, const char* picture)
{
    const auto hall = rt::make<Hall>(width, height);
    const auto window = rt::make<Furnace>();
    hall->shadeBars(*window);
    EXPECT_TRUE(hall->open(*window));
    hall->driver.step(90);
    hall->save(picture);
    const auto& scene = *window->topAni(); // covers all above the panel
    EXPECT_LE(scene.x(), 0);
    EXPECT_LE(scene.y(), 0);
    EXPECT_GE(scene.x() + scene.realWidth(), window->modStageW() - 1e-9);
    EXPECT_NEAR(scene.y() + scene.realHeight(), window->canvasHeight, 1e-9);
}

} // namespace

TEST(TopAniModWinBase, Wide) { show(1920, 1080, "hall-wide"); }
TEST(TopAniModWinBase, Tall) { show(1080, 1920, "hall-tall"); }

TEST(TopAniModWinBase, LetsTextsPassInTheirOrder)
{
    struct Text
    {
        const char* text;
        int time;
        bool isForce = false;
    };
    struct Row
    {
        std::vector<Text> texts;
        std::string_view passes;
    };
    const Row rows[]{
        {{{"A", 1}}, "AAAA"},
        {{{"A", 3}, {"B", 1}}, "AABABABA"},
        {{{"A", -1}, {"B", 1}, {"C", -1}}, "ABBCBBBA"},
        {{{"A", -2}, {"", 5}, {"B", -2}}, "AB-"},       // one pass each; what is empty never comes
        {{{"A", -1}, {"B", -1, true}}, "BBB"},          // in the place of A
        {{{"A", 2}, {"B", -1}, {"B", 9, true}}, "BBB"}, // it was waiting, and comes at once
    };
    const auto hall = rt::make<Hall>(1280, 720);
    const auto window = rt::make<Furnace>();
    hall->open(*window);
    View::hideUI(); // thousands of frames
    rt::Ref<QmTextfield> band;
    for (const auto& part : window->bottomSprite()->children())
        if (const auto text = Hall::find<QmTextfield>(*part); text && text->styleStr() == QmTFStyle::Intro_TF_1)
            band = text;
    for (const auto& [texts, passes] : rows) {
        window->clearDownTxt();
        for (const auto& [text, time, isForce] : texts)
            window->setDownTxt(text, time, isForce);
        std::string seen;
        for (double last = -1e9; seen.size() < passes.size() && !seen.ends_with('-'); hall->driver.step()) {
            if (band->text().empty())
                seen += '-';
            else if (band->x() > last)
                seen += band->text();
            last = band->x();
        }
        EXPECT_EQ(seen, passes);
    }

    std::string makes, left;
    window->clearDownTxt();
    for (const auto& [now, other, shown] : {std::tuple{"1/5", "", "1/5"},
                                            {"2/5", "", "2/5"}, // while it passes
                                            {"2/5", "9s", "2/5"},
                                            {"3/5", "8s", "3/5"}, // also what waits
                                            {"", "8s", "8s"},
                                            {"", "", ""}})
    {
        window->renewDownTxt(makes, now, 1);
        window->renewDownTxt(left, other, 1);
        EXPECT_EQ(band->text(), shown);
    }
}

TEST(TopAniModWinBase, PlacesItsGeneralAndButtons)
{
    const auto hall = rt::make<Hall>(1280, 720);
    const auto window = rt::make<Furnace>();
    hall->open(*window);
    const double margin = UiBaseConfig::leftGap1(), right = window->modStageW() - margin;
    const auto general = [&] { return Hall::find<HalfBody>(*window->bottomSprite()); };
    const double width = general()->width();
    for (const auto& [isLeft, isMirrored, x] : {std::tuple{true, false, margin},
                                                {true, true, margin + width},
                                                {false, false, right - width},
                                                {false, true, right}})
    {
        window->refreshGenAni("g1263", isLeft, isMirrored);
        EXPECT_DOUBLE_EQ(general()->x(), x);
        EXPECT_EQ(general()->scaleX() < 0, isMirrored);
        EXPECT_NEAR(general()->y() + general()->height() * general()->scaleY(), window->canvasHeight, 1e-9);
    }

    const rt::Value list = rt::array();
    for (const double x : {(window->modStageW() - UiBaseConfig::ButtonB_W()) / 2, UiBaseConfig::ButtonC_SideGap(),
                           UiBaseConfig::ButtonD_SideGap(), UiBaseConfig::ButtonD_SideGap()})
    {
        list.push(record({{"bType", list.size()}, {"frequency", true}}));
        window->extKey = "pills";
        window->setTopAniDownBtnList(list);
        const auto row = Hall::find<QmBtnList>(*window->bottomSprite());
        EXPECT_DOUBLE_EQ(row->x(), x);
        EXPECT_NEAR(window->useDownY, row->y() - UiBaseConfig::verSpace2(), 1e-9);
        EXPECT_EQ(row->getIndexBtn(0)->extKey(), "pills_DrugWineBox2确定");
        EXPECT_TRUE(row->getIndexBtn(0)->mouseDownAutoRunning());
    }
    window->setTopAniDownBtnList({});
    EXPECT_FALSE(Hall::find<QmBtnList>(*window->bottomSprite()));
}

TEST(TopAniModWinBase, GoesBackAndShowsHelp)
{
    const auto hall = rt::make<Hall>(1280, 720);
    const auto window = rt::make<Furnace>();
    hall->open(*window);
    EXPECT_TRUE(hall->tap("jiudan_dan"));
    EXPECT_TRUE(SmallHelp::instance().showing());
    EXPECT_TRUE(hall->tap("DrugWineBox2"));
    EXPECT_FALSE(SmallHelp::instance().showing());
    EXPECT_FALSE(window->showing());
    EXPECT_TRUE(window->uiExist()); // for the next time

    SmallHelp::showCustSmallTipHelp("unasked", 300, 300);
    hall->driver.step(150);
    EXPECT_FALSE(SmallHelp::instance().showing());
    window->release();
    EXPECT_EQ(window->bottomSprite()->childCount(), 0);
    EXPECT_EQ(hall->reports, "");

    // A window whose scene is missing can still be used.
    window->aniName = "none";
    EXPECT_TRUE(hall->open(*window));
    EXPECT_NE(hall->reports, "");
    EXPECT_TRUE(hall->tap("DrugWineBox2"));
}
