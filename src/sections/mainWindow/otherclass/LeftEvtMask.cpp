#include "sections/mainWindow/otherclass/LeftEvtMask.h"

#include "component/Taps.h"
#include "core/Sections.h"

namespace game {

const rt::Key LeftEvtMask::NAME{"LeftEvtMask"};

namespace {

constexpr double LEFT_EVT_QUAD_ALPHA = 0.5;

} // namespace

void LeftEvtMask::initFun()
{
    ModWinBase::initFun();
    if (UiBaseConfig::isHorVersionClient())
        Notice::addEventListener(NAME, Sections::SECTIONS_CHANGED, rt::handler(this, &LeftEvtMask::refresh));
}

void LeftEvtMask::disposeFun()
{
    Notice::removeEventListener(NAME, Sections::SECTIONS_CHANGED, rt::handler(this, &LeftEvtMask::refresh));
    ModWinBase::disposeFun();
}

void LeftEvtMask::refresh()
{
    show();
    giveBackAll("def");
    const auto stack = Sections::curSecVec();
    const auto isFull = [](const rt::Ref<Section>& section) { return section->screenType() == ScreenType::FULL; };
    const auto target = std::find_if(stack.rbegin(), stack.rend(), isFull);
    if (target == stack.rend() || !(*target)->modRightSide()) return;
    const auto& root = (*target)->bottomSprite();
    if (!root->parent()) return;

    const auto leftEvtQuad = keep(rt::make<rt::Quad>((*target)->modStageStartX(), UiBaseConfig::stageH(), 0));
    shade_ = leftEvtQuad;
    leftEvtQuad->setAlpha(LEFT_EVT_QUAD_ALPHA);
    root->parent()->insertBelow(leftEvtQuad, *root);
    onTap(*leftEvtQuad, NAME, "leftEsc", leftEvtQuad->contentBounds(), [] { Sections::tryDoBackSection(); });
}

} // namespace game
