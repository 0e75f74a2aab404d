#include "sections/mainWindow/otherclass/LeftEvtMask.h"

#include "component/Taps.h"
#include "core/Sections.h"

namespace game {

const rt::Key LeftEvtMask::NAME{"LeftEvtMask"};

namespace {

constexpr double LEFT_EVT_QUAD_ALPHA = 0.5;

} // namespace

void LeftEvtMask::shadeAround(const rt::Ref<Section>& panel, const rt::Ref<Section>& window, bool hasTopBar)
{
    if (!running()) return;
    show();
    giveBackAll("def");
    shades_.clear();
    if (!panel || !panel->bottomSprite()->parent()) return;

    const double wide = UiBaseConfig::stageW(), high = UiBaseConfig::stageH();
    const double top = hasTopBar ? UiBaseConfig::topH1() : 0;
    const auto beside = addShade({0, 0, panel->modStageStartX(), high}, *panel->bottomSprite());
    onTap(*beside, NAME, "leftEsc", beside->contentBounds(), [] { Sections::tryDoBackSection(); });
    if (!window || !window->bottomSprite()->parent()) return;
    beside->setAlpha(0);
    const bool isAllOnTop = window->topSprite()->childCount() && !window->bottomSprite()->childCount();
    addShade({0, top, wide, high - top}, *(isAllOnTop ? window->topSprite() : window->bottomSprite()));
}

rt::Ref<rt::Quad> LeftEvtMask::addShade(const rt::Rect& box, rt::Sprite& below)
{
    const auto shade = keep(rt::make<rt::Quad>(box.width, box.height, 0));
    shade->moveTo(box.x, box.y);
    shade->setAlpha(LEFT_EVT_QUAD_ALPHA);
    below.parent()->insertBelow(shade, below);
    return shades_.emplace_back(shade);
}

} // namespace game
