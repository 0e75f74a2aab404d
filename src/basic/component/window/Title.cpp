#include "basic/component/window/Title.h"

#include "basic/component/splitComponent/SplitComponent.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

using Ui = UiBaseConfig;

rt::Ref<Title> Title::getTitle(int type)
{
    const auto title = getObject();
    title->resetTitle(type, "");
    return title;
}

void Title::resetTitle(int type, std::string_view text)
{
    show();
    removeAll();
    if (type == RIBBON) return addRibbon(makeText(QmTFStyle::Title_TF1, text, 2));
    const auto winged = SplitComponent::getSplitComponent(SplitStyle::TITLE1_STYLE);
    winged->setText(text);
    addChild(winged);
}

void Title::addRibbon(const rt::Ref<rt::Node2D>& words)
{
    const double wing = Ui::title1_WingWidth(), height = Ui::title1_WingHeight();
    const rt::Rect middle{wing, 0, std::max(Ui::title1_MidMinWidth(), words->width() + 2 * Ui::title1_TFDis()), height};
    const auto right = makeImage("Login_LR_title", NAME, {middle.right() + wing, 0, wing, height});
    right->setScaleX(-1);
    centreIn(*words, middle);
    addChild(makeImage("Login_LR_title", NAME, {0, 0, wing, height}));
    addChild(right);
    addChild(makeImage("Login_titleM", NAME, middle));
    addChild(words);
}

} // namespace game
