#include "sections/battle/SLGBatResult.h"

#include "ani2d/AniManager.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "core/Sections.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Look
{
    const char *clip, *sound;
    std::uint32_t tint;
};
constexpr Look looks[]{
    {"fight_fail", "fail", 0xFFFFFF}, {"fight_win", "win1", 0x555555}, {"fight_fail", "fail", 0xFFFFFF}}; // by type
constexpr auto shown = "shown";
constexpr double bandHeight = 150;

// As wide as what is told, in the middle of the stage.
rt::Rect stripe(double shareAbove, double height)
{
    const double width = Ui::isHorVersionClient() ? Ui::bottomBarWid() : Ui::stageW();
    return {(Ui::stageW() - width) / 2, shareAbove * (Ui::stageH() - height), width, height};
}

} // namespace

rt::Value SLGBatResult::createParam(int type, const rt::Handler<void()>& touchEvtCallBack, const std::string& extMsg)
{
    const auto call = [touchEvtCallBack] { touchEvtCallBack(); };
    return rt::record(
        {{"type", type}, {"extMsg", extMsg}, {"touchEvtCallBack", rt::Function(rt::handler(&instance(), call))}});
}

void SLGBatResult::initUiFun()
{
    const auto backdrop = keep(makeImage("@color@0x55000000", NAME, {0, 0, Ui::stageW(), Ui::stageH()}));
    topSprite()->addChild(backdrop);
    onTap(*backdrop, NAME, NAME, [this] { closeSLGFightResult(); });
}

void SLGBatResult::runCurModFun()
{
    const auto type = std::size_t(rt::toInt(sectionSwitch()["type"]));
    const Look& look = looks[type < std::size(looks) ? type : 0];
    const rt::Rect box = stripe(0.28, Ui::px(bandHeight));
    const auto band = keep(makeImage("back_wait", NAME, box), shown);
    band->setColor(look.tint);
    banner_ = AniManager::playAni(look.clip, {}, false);
    setScale(*banner_, 0.6 * box.width / banner_->realWidth());
    banner_->moveTo(box.x + (box.width - banner_->realWidth()) / 2, box.y + (box.height - banner_->realHeight()) / 2);
    topSprite()->addChild(band);
    topSprite()->addChild(banner_);
    SoundManager::instance().PlaySound(look.sound);
    if (sectionSwitch()["extMsg"].truthy()) showExtMsg(sectionSwitch()["extMsg"].text());
}

void SLGBatResult::showExtMsg(const std::string& text)
{
    const rt::Rect box = stripe(0.5, 0.2 * Ui::stageH());
    const auto block = keep(rt::make<rt::Sprite>(), shown);
    block->addChild(makeImage("fightResultBack0", NAME, box));
    for (const bool isAbove : {true, false}) {
        const auto line = keep(SplitComponent::borrow(SplitStyle::LINE_H1), shown);
        line->setScaleX(box.width / line->width());
        line->moveTo(box.x, isAbove ? box.y - line->height() : box.bottom());
        block->addChild(line);
    }
    const auto words = makeText(QmTFStyle::Intro_TF, text);
    words->setColor(Ui::WHITE());
    words->setFontSize(Ui::fontSize3());
    shrinkTo(*words, box.width - 2 * Ui::leftGap1());
    centreIn(*words, box);
    block->addChild(words);
    topSprite()->insertChild(block, 1); // over the backdrop, which would dull it
}

void SLGBatResult::stopCurModFun()
{
    AniManager::disposeAni(std::exchange(banner_, nullptr));
    giveBackAll(shown);
}

void SLGBatResult::closeSLGFightResult()
{
    const auto callBack = sectionSwitch()["touchEvtCallBack"].function();
    Sections::clearSection(NAME, true);
    callBack({});
}

} // namespace game
