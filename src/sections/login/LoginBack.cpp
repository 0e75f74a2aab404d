#include "sections/login/LoginBack.h"

#include "ani2d/AniManager.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {
constexpr double logoFollows = 0.7; // of what the stage cuts off above the painting
}

void LoginBack::init(rt::Sprite& container)
{
    if (!ani_) {
        const rt::Key painting = UiBaseConfig::isHorVersionClient() ? "pc_login_back0" : "login_back0";
        if (!AniResource::hasAniKey(painting)) return; // one can log in without it
        ani_ = AniManager::playAni(painting);
        const double width = UiBaseConfig::stageW(), height = UiBaseConfig::stageH();
        const double scale = std::max(width / ani_->realWidth(), height / ani_->realHeight());
        ani_->setScaleX(scale);
        ani_->setScaleY(scale);
        ani_->moveTo(std::floor((width - ani_->realWidth()) / 2), std::floor((height - ani_->realHeight()) / 2));
        ani_->setDisplayObjectExt("logo", {.y = -ani_->y() / scale * logoFollows});
    }
    container.insertChild(ani_, 0);
}

void LoginBack::remove()
{
    if (ani_) ani_->removeFromParent();
}

void LoginBack::dispose() { AniManager::disposeAni(std::exchange(ani_, nullptr)); }

} // namespace game
