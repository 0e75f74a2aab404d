#include "sections/rwdBox/RwdWindow.h"

#include "ani2d/AniManager.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "runtime/display/Quad.h"
#include "utils/Log.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

using Ui = UiBaseConfig;

RwdWindow::RwdWindow(const rt::Key& module) : module_(module)
{
    const auto back = add(*this, rt::make<rt::Quad>(2, 2));
    back->setAlpha(0);
    TouchObjects::add(back.get(), module, "back", {0, 0, Ui::stageW(), Ui::stageH()});
}

void RwdWindow::dispose()
{
    for (const auto& ani : std::exchange(anis_, {}))
        AniManager::disposeAni(ani);
    parts_.giveBackAll();
    removeFromParent();
}

rt::Ref<Ani> RwdWindow::play(rt::Sprite& parent, const rt::Key& aniKey, const AniParam& param)
{
    if (!AniResource::hasAniKey(aniKey)) {
        Log::save(module_.text(), "there is no animation " + aniKey.text());
        return {};
    }
    return add(parent, anis_.emplace_back(AniManager::playAni(aniKey, param)));
}

rt::Ref<Ani> RwdWindow::playOverStage(rt::Sprite& parent, const rt::Key& aniKey, const AniParam& param)
{
    const auto film = play(parent, aniKey, param);
    if (!film) return {};
    setScale(*film, Ui::stageH() / film->realHeight());
    film->setX((Ui::stageW() - film->realWidth()) / 2);
    return film;
}

void RwdWindow::playSound(std::string_view name) { SoundManager::instance().PlaySound(name); }

} // namespace game
