// The frame that the windows of events share, around one as players will meet it.
#include "basic/language/Languages.h"
#include "core/AtvModWinBase.h"
#include "tests/play/windows/Hall.h"

using namespace game;
using rt::record;

namespace {

// A general of the player's is to carry the emperor's edict out of the palace.
class Edict final : public AtvModWinBase
{
public:
    Edict() : AtvModWinBase("yidaizhao") { Sections::regist(*this); }

    using AtvModWinBase::btnTopY, AtvModWinBase::canvasHeight, AtvModWinBase::downBtnList, AtvModWinBase::stY;
    const QmImage& topBack() const { return dynamic_cast<QmImage&>(*bottomSprite()->childAt(0)); }

protected:
    void runCurModFun() override
    {
        AtvModWinBase::runCurModFun();
        giveBack<QmTextfield>();
        giveBack<SplitComponent>();
        giveBack<QmImage>();
        giveBack<QmButton>();
        const double gap = UiBaseConfig::verSpace2(), margin = UiBaseConfig::leftGap2();
        const auto title = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
        title->setText(text("yidaizhao_startTitle"));
        title->moveTo((modStageW() - title->width()) / 2, stY() + gap);
        const auto card = keep(QmImage::borrow("fk_card4_grid_touying", name()));
        const auto intro = keep(QmTextfield::borrow(QmTFStyle::Atv_Intro));
        intro->setMultiLine(true);
        intro->setWidth(canvasWidth() - 2 * margin);
        intro->setText(text("yidaizhao_startIntro"));
        card->moveTo(stX(), title->y() + title->height() + gap);
        card->setWidth(canvasWidth());
        card->setHeight(intro->height() + 2.4 * gap);
        intro->moveTo(stX() + margin, card->y() + 1.2 * gap);
        for (const rt::Ref<rt::Node2D>& part : std::initializer_list<rt::Ref<rt::Node2D>>{title, card, intro})
            bottomSprite()->addChild(part);

        double y = card->y() + card->height() + gap;
        for (const auto* mission : {"【易】宫门换防", "【中】城南传檄", "【难】夜渡黄河"}) {
            const auto button = keep(QmButton::borrow(QmButtonStyle::VeryBigBtn_V2, mission));
            button->setType(3);
            button->setText(mission);
            if (y + button->height() > btnTopY() - gap) break;
            button->moveTo((modStageW() - button->width()) / 2, y);
            bottomSprite()->addChild(button);
            y += button->height() + gap;
        }
        setDownBtnList(rt::array({record({{"bType", 4}, {"type", 1}, {"name", text("yidaizhao_btn_refresh")}}),
                                  record({{"bType", 4}, {"name", text("atv_pub_btn_start")}, {"tag", "start"}})}));
    }

private:
    static std::string text(const char* key) { return Languages::getLanguage(key); }
};

struct Cover final : Section
{
    Cover() : Section("Shop") { Sections::regist(*this); }
};

void show(int width, int height, const char* picture)
{
    const auto hall = rt::make<Hall>(width, height);
    const auto window = rt::make<Edict>();
    hall->shadeBars(*window);
    EXPECT_TRUE(hall->open(*window, record({{"genId", "g1000"}})));
    hall->save(picture);

    // The canvas is a square under the bar, unless too little is left above it. The picture covers all that is left.
    const double top = UiBaseConfig::topH1(), square = UiBaseConfig::bottomBarWid();
    const auto& back = window->topBack();
    if (width > height) {
        EXPECT_DOUBLE_EQ(window->canvasHeight(), 0.7 * height - top);
        EXPECT_DOUBLE_EQ(back.width(), window->modStageW());
        EXPECT_DOUBLE_EQ(back.y() + back.height(), window->stY());
    } else {
        EXPECT_DOUBLE_EQ(window->canvasHeight(), square);
        EXPECT_DOUBLE_EQ(back.height(), window->stY());
        EXPECT_DOUBLE_EQ(back.x() + back.width() / 2, width / 2.0);
        EXPECT_GT(back.width(), width);
    }
    const auto general = Hall::find<AnimHalfIcon>(*window->bottomSprite());
    EXPECT_DOUBLE_EQ(general->y() + general->height(), window->stY());
    EXPECT_TRUE(general->isAnimated());
}

} // namespace

TEST(AtvModWinBase, Wide) { show(1920, 1080, "event-wide"); }
TEST(AtvModWinBase, Tall) { show(1080, 1920, "event-tall"); }

TEST(AtvModWinBase, KeepsItsChoicesUntilItIsClosed)
{
    const auto hall = rt::make<Hall>(1280, 720);
    const auto window = rt::make<Edict>();
    const auto cover = rt::make<Cover>();
    const auto general = [&] { return Hall::find<AnimHalfIcon>(*window->bottomSprite()); };

    window->setTopBkTexture("res/textures/patterns/patterns1.atf"); // before it is shown
    hall->open(*window, record({{"genId", "g1000"}}));
    EXPECT_EQ(window->topBack().textureName(), "res/textures/patterns/patterns1.atf");
    EXPECT_LT(general()->x(), window->modStageW() / 2);
    Sections::actSection(window->name(), record({{"genId", "g1013"}}), "Test",
                         {.repeatRun = false}); // the general stays
    EXPECT_TRUE(general()->isAnimated());

    hall->open(*cover);
    EXPECT_FALSE(hall->tap("yidaizhao_close"));
    Sections::backSection();
    EXPECT_TRUE(hall->tap("yidaizhao_close"));
    EXPECT_FALSE(window->running());
    EXPECT_EQ(window->bottomSprite()->childCount(), 0);

    hall->open(*window, record({{"genId", "g1013"}}));
    EXPECT_EQ(window->topBack().textureName(), "res/textures/atvBack/yidaizhao.atf"); // as its settings say
    EXPECT_FALSE(general()->isAnimated());
    EXPECT_GT(general()->width(), 0);
    EXPECT_EQ(hall->reports, "");
}

TEST(AtvModWinBase, HasUpToFourButtons)
{
    const auto hall = rt::make<Hall>(1280, 720);
    const auto window = rt::make<Edict>();
    hall->open(*window);
    std::string clicked;
    const auto click = rt::handler(window.get(), [&](ButtonBase& button) { clicked += rt::toText(button.label()); });
    const auto own = [](const char* name, int type) { return record({{"bType", 4}, {"type", type}, {"name", name}}); };
    const rt::Value entries[]{record({{"bType", 3}}), own("A", 2), own("B", 9), record({{"bType", 0}, {"tag", "ok"}}),
                              own("C", 1)};
    const double heights[]{UiBaseConfig::ButtonB_H(), UiBaseConfig::ButtonC_H(), UiBaseConfig::ButtonD_H(),
                           UiBaseConfig::ButtonD_H(), UiBaseConfig::ButtonD_H()};
    const rt::Value list = rt::array();
    for (std::size_t i = 0; i < std::size(entries); ++i) {
        list.push(entries[i]);
        window->setDownBtnList(list, click);
        const auto& row = *window->downBtnList;
        EXPECT_EQ(row.buttonNum(), std::min<int>(int(i) + 1, 4));
        EXPECT_NEAR(window->btnTopY(), UiBaseConfig::stageH() - UiBaseConfig::verSpace2() - heights[i], 1e-9);
        EXPECT_NEAR(row.x() + row.width() / 2, window->modStageW() / 2, 1e-9);
    }
    std::string looks;
    for (int i = 0; i < 4; ++i) {
        const auto button = window->downBtnList->getIndexBtn(i);
        looks += button->text() + std::to_string(button->curType()) + rt::toText(button->label()) + " ";
        const auto place = button->localToStage(button->width() / 2, button->height() / 2);
        hall->driver.tap(place.x, place.y);
        hall->driver.step(8);
    }
    EXPECT_EQ(looks, "否1btn0 A2btn1 B0btn2 确 定0ok ");
    EXPECT_EQ(clicked, "btn0btn1btn2ok");

    window->setDownBtnList({});
    EXPECT_FALSE(window->downBtnList->onStage());
    EXPECT_EQ(window->downBtnList->buttonNum(), 4);
}
