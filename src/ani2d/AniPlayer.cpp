/*
 * Puts one-shot animations into the "topSprite" container and hands out a number for each. The
 * number leads back to the animation while it is held, so a caller can stop it without owning it.
 */
#include "ani2d/AniPlayer.h"

#include "ani2d/AniManager.h"
#include "utils/view/View.h"

namespace game {

namespace {

struct Playing
{
    std::map<AniPlayer::Handle, rt::Ref<Ani>> all;
    AniPlayer::Handle last = 0;
};

} // namespace

AniPlayer::Handle AniPlayer::playGlobe(const rt::Key& kind, double x, double y, double scaleX, double scaleY)
{
    auto& playing = rt::singleton<Playing>();
    // An animation without a key is over. Those that ended without stop leave the map here, at the
    // next play.
    std::erase_if(playing.all, [](const auto& each) { return !each.second->aniKey(); });
    const auto ani = AniManager::playAni(kind);
    ani->setScaleX(scaleX);
    ani->setScaleY(scaleY);
    ani->moveTo(x - ani->realWidth() / 2, y - ani->realHeight() / 2);
    View::getContainByKey("topSprite")->addChild(ani);
    playing.all[++playing.last] = ani;
    return playing.last;
}

void AniPlayer::stop(Handle handle)
{
    // An unknown handle extracts an empty node, so a second stop does nothing.
    if (const auto taken = rt::singleton<Playing>().all.extract(handle)) AniManager::disposeAni(taken.mapped());
}

} // namespace game
