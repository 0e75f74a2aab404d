#include "basic/component/ShowMapLoad.h"

#include "ani2d/AniManager.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Sign
{
    rt::Ref<rt::Sprite> all;
    rt::Ref<Ani> spinner;
};
Sign& sign() { return rt::singleton<Sign>(); }

} // namespace

void ShowMapLoad::show(rt::Sprite& parent)
{
    hide();
    const auto all = sign().all = rt::make<rt::Sprite>();
    const auto spinner = sign().spinner = AniManager::playAni("jiazaizhong");
    const auto words = makeText(QmTFStyle::Title_TF1, say("map_loading"), 2);
    const double high = Ui::px(110), gap = Ui::px(16), wide = words->width() + Ui::px(360);

    setScale(*spinner, 0.6 * high / spinner->realHeight());
    spinner->moveTo((wide - spinner->realWidth() - gap - words->width()) / 2, 0.2 * high);
    words->moveTo(spinner->x() + spinner->realWidth() + gap, (high - words->height()) / 2);
    all->addChild(makeImage("back_wait", NAME, {0, 0, wide, high}));
    all->addChild(spinner);
    all->addChild(words);
    all->moveTo((Ui::stageW() - wide) / 2 - parent.x(), (Ui::stageH() - high) / 2); // its parent may be a side panel
    parent.addChild(all);
}

void ShowMapLoad::hide()
{
    AniManager::disposeAni(std::exchange(sign().spinner, nullptr));
    if (sign().all) std::exchange(sign().all, nullptr)->removeFromParent();
}

bool ShowMapLoad::isShown() { return bool(sign().all); }

} // namespace game
