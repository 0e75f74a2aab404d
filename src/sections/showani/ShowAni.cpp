#include "sections/showani/ShowAni.h"

#include "ani2d/AniManager.h"
#include "ani2d/AniResource.h"
#include "component/Placing.h"
#include "core/Sections.h"

namespace game {

namespace {

constexpr int longestMs = 10'000; // for an animation without an end

} // namespace

void ShowAni::initEvtFun()
{
    ModWinBase::initEvtFun();
    const rt::Key aniKey = rt::toText(sectionSwitch()["aniKey"]);
    if (!AniResource::hasAniKey(aniKey)) return refreshSoon(rt::handler(this, &ShowAni::close));

    const auto ani = AniManager::playAni(aniKey);
    setScale(*ani, UiBaseConfig::stageH() / ani->realHeight());
    ani->moveTo(UiBaseConfig::stageW() - ani->realWidth(), 0);
    ani->addEventListener(Ani::COMPLETE, rt::handler(this, &ShowAni::close));
    topSprite()->addChild(ani);

    const auto timeOut = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &ShowAni::close), 1, longestMs);
    atEnd([ani, timeOut] {
        DelayCall::dlt(timeOut);
        AniManager::disposeAni(ani);
    });
}

void ShowAni::close() { Sections::clearSection(NAME, true); }

} // namespace game
