#include "sections/mainWindow/otherclass/LeftEvtMask.h"

#include "component/Taps.h"
#include "core/Sections.h"

namespace game {

const rt::Key LeftEvtMask::NAME{"LeftEvtMask"};

namespace {

constexpr double LEFT_EVT_QUAD_ALPHA = 0.5;

} // namespace

void LeftEvtMask::shadeBeside(const rt::Ref<Section>& panel)
{
    if (!running()) return;
    show();
    giveBackAll("def");
    const auto layer = panel ? panel->bottomSprite()->parent() : nullptr;
    if (!layer) return;

    const auto leftEvtQuad = keep(rt::make<rt::Quad>(panel->modStageStartX(), UiBaseConfig::stageH(), 0));
    shade_ = leftEvtQuad;
    leftEvtQuad->setAlpha(LEFT_EVT_QUAD_ALPHA);
    layer->insertBelow(leftEvtQuad, *panel->bottomSprite());
    onTap(*leftEvtQuad, NAME, "leftEsc", leftEvtQuad->contentBounds(), [] { Sections::tryDoBackSection(); });
}

} // namespace game
