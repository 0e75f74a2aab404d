// Every button style in a wide window, the common ones in a tall one, the colours and states of one, and the small
// widgets around them.
#include "basic/component/back/BackGround.h"
#include "basic/component/button/QmBoxButton.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/button/SvrCardButton.h"
#include "basic/component/otherclass/KingSign.h"
#include "basic/component/otherclass/NullSign.h"
#include "component/UiBaseConfig.h"
#include "tests/play/gallery/Gallery.h"

using namespace game;

namespace {

constexpr const char* styles[]{
#define STYLE(name) #name,
#include "basic/component/button/QmButtonStyle.inc"
#undef STYLE
};
static_assert(std::size(styles) == 126);

std::vector<rt::Ref<rt::Node2D>> stylesWith(std::string_view part)
{
    std::vector<rt::Ref<rt::Node2D>> all;
    for (const std::string_view style : styles) {
        if (style.find(part) == std::string_view::npos) continue;
        const auto button = QmButton::getQmButton(style);
        EXPECT_TRUE(button->tStyleStr() || button->width() > 20) << style << " shows nothing";
        if (button->tStyleStr() && button->text().empty()) button->setText("出征");
        all.push_back(button);
    }
    std::ranges::stable_sort(all, std::greater{}, [](const auto& button) { return button->height(); });
    return all;
}

std::vector<rt::Ref<rt::Node2D>> looks()
{
    std::vector<rt::Ref<rt::Node2D>> all;
    for (const auto* text : {"确定", "取消", "整军", "查看", "不可用"}) {
        const auto button = QmButton::getQmButton(QmButtonStyle::BtnE_V2);
        button->setType(int(all.size()) % 4);
        button->setText(text);
        button->setClickEnabled(all.size() < 4);
        all.push_back(button);
    }
    for (const bool isEnabled : {true, false}) {
        const auto button = QmButton::getQmButton(QmButtonStyle::iconBtnSet);
        button->setClickEnabled(isEnabled);
        all.push_back(button);
    }
    for (const int state : {0, 1, 2}) {
        const auto box = QmBoxButton::getQmBoxButton();
        box->resetBtn(state, state == 0);
        all.push_back(box);
    }
    for (const int level : {0, 3, 7}) {
        const auto sign = KingSign::getObject();
        sign->resetKingSign(level, level == 7);
        all.push_back(sign);
    }
    for (const bool isCurrent : {false, true}) {
        const auto card = SvrCardButton::getObject();
        card->resetSvrCardBtn("朱印山河");
        card->setAlign(isCurrent ? "" : "center");
        card->setCheck(!isCurrent);
        card->setIsHuanQu(isCurrent);
        all.push_back(card);
    }
    return all;
}

// In rows from left to right. Gives where the next row would begin.
double lay(const std::vector<rt::Ref<rt::Node2D>>& widgets, double y)
{
    constexpr double gap = 14;
    double x = gap, row = 0;
    for (const auto& widget : widgets) {
        if (x + widget->width() > UiBaseConfig::stageW()) {
            y += std::exchange(row, 0) + gap;
            x = gap;
        }
        widget->moveTo(x, y);
        Gallery::stage()->addChild(widget);
        x += widget->width() + gap;
        row = std::max(row, widget->height());
    }
    return y + row + gap;
}

void show(int width, int height, std::string_view part, const char* name)
{
    const auto gallery = rt::make<Gallery>(width, height, 0.8);
    const auto ground = BackGround::getObject();
    ground->resetBackGround(1);
    gallery->stage()->addChild(ground);
    const double y = lay(looks(), lay(stylesWith(part), 14));
    const auto sign = NullSign::getObject();
    sign->resetNullSign(0, width, height - y);
    sign->moveTo(width / 2.0, (height + y) / 2);
    gallery->stage()->addChild(sign);
    gallery->save(name);
}

} // namespace

TEST(Gallery, ButtonsChangeColourAfterATap)
{
    const auto gallery = rt::make<Gallery>(600, 400);
    const auto button = QmButton::getQmButton(QmButtonStyle::BtnC_V2);
    gallery->stage()->addChild(button);
    gallery->driver.step();
    gallery->driver.tap(60, 30);
    gallery->driver.step();
    EXPECT_EQ(button->state(), "click");
    button->setType(1);
    EXPECT_EQ(button->clsName(), "btn_green");
    EXPECT_EQ(button->tfType(), 1);
}

TEST(Gallery, ButtonsWide) { show(1900, 1300, "", "buttons-wide"); }

TEST(Gallery, ButtonsTall) { show(900, 1600, "_V2", "buttons-tall"); }
