#include "core/Section.h"

#include "basic/ApplicationConfigure.h"
#include "basic/component/img/QmImage.h"
#include "basic/usrdtsystem/UMission.h"
#include "component/sections/SecMainSprite.h"
#include "core/Sections.h"
#include "core/TopBars.h"

namespace game {

namespace {

const SectionRow& need(const rt::Key& name)
{
    const auto* row = SectionRow::find(name.text());
    if (!row) throw rt::Error("SectionRow.cpp has no screen " + name.text());
    return *row;
}

} // namespace

Section::Section(const rt::Key& name) : Section(need(name)) {}

// --- Place

bool Section::isOnRightSide() const { return modRightSide() && UiBaseConfig::isHorVersionClient(); }

double Section::modStageW() const
{
    return isOnRightSide() ? UiBaseConfig::rightSideModStageW() : UiBaseConfig::stageW();
}

double Section::modStageStartX() const { return UiBaseConfig::stageW() - modStageW(); }

double Section::botBtnStartX() const
{
    const bool isDesktop = ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::DESKTOP;
    return isDesktop && modRightSide() ? 0 : UiBaseConfig::bottomGap();
}

int Section::bottomGap() const { return rt::toInt(modStageW() - UiBaseConfig::bottomBarWid()) >> 1; }

bool Section::screenMaskEnable() const
{
    return screenType() == ScreenType::HALF || (screenType() == ScreenType::FULL && isOnRightSide());
}

// Whoever moves a root for an effect finds it in its place again the next time he asks for it.
const rt::Ref<rt::Sprite>& Section::placed(const rt::Ref<rt::Sprite>& sprite) const
{
    if (sprite) sprite->setX(modStageStartX());
    return sprite;
}

void Section::enterLayer(const SecContain& layer)
{
    layer_ = {layer.bottomView3D, rt::make<SecMainSprite>(name_), layer.topView3D, rt::make<SecMainSprite>(name_)};
    for (const auto& sprite : {bottomSprite(), topSprite()})
        if (modRightSide() && clipRectRightSide())
            sprite->setClipRect(rt::Rect{0, 0, modStageW(), UiBaseConfig::stageH()});
}

// --- Starting and stopping

bool Section::startSection(const rt::Value& actPar, const rt::Key& actParentName, const rt::Key& addParentName,
                           bool addToScreen)
{
    if (actParentName != Sections::NAME) {
        actParentName_ = actParentName;
        addParentName_ = addParentName;
    }
    sectionSwitch_ = actPar;
    if (!rt::guarded(name_.text(), [&] { return reset(actPar); })) return false;
    if (!addToScreen) return true;
    const SecContain& layer = Sections::getSecContian(type());
    layer.bottomSprite->addChild(bottomSprite());
    layer.topSprite->addChild(topSprite());
    rt::guarded(name_.text(), [&] { showBorder(); });
    return true;
}

void Section::stopSection(bool dispose)
{
    rt::guarded(name_.text(), [&] { stop(dispose); });
    for (const auto& sprite : {border_, layer_.bottomSprite, layer_.topSprite})
        if (sprite) sprite->removeFromParent();
    border_ = nullptr;
}

// A line at the left edge between the two bars, whose ends are one picture and its mirror image.
void Section::showBorder()
{
    if (border_) border_->removeFromParent();
    border_ = nullptr;
    if (!isOnRightSide()) return;

    const double top = TopBarType::getTopY(getTopBarValue()), bottom = BotBarType::getBottomY(getBottomBarValue());
    const auto image = [](const char* plan) { return QmImage::getQmImage(plan, "Section"); };
    const auto line = image("pc_tiao"), upper = image("pc_tu"), lower = image("pc_tu");
    const double end = upper->height();
    line->setY(top + end);
    line->setHeight(bottom - top - 2 * end);
    upper->setY(top);
    lower->setScaleY(-lower->scaleY());
    lower->setY(bottom);

    border_ = rt::make<rt::Sprite>();
    for (const auto& part : {line, upper, lower})
        border_->addChild(part);
    bottomSprite()->addChild(border_);
}

// --- Answers

TopBarType::Word Section::getTopBarValue() const { return TopBars::WEALTH; }

rt::Key Section::getCustCityKey() const { return UMission::instance().getCustCityKey(name_); }

} // namespace game
