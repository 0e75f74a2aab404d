/*
 * Shows a portrait from one of two sources, an animation or a still picture, so at most one of
 * ani_ and still_ is set. resetAnimId drops the old one, loads the new one and notes its natural
 * size in own_; resetWH then fits it to the wanted size_.
 */
#include "basic/component/sani/AnimHalfIcon.h"

#include "ani2d/AniManager.h"
#include "basic/LocalResPath.h"
#include "component/UiBaseConfig.h"
#include "utils/resource/Resources.h"

namespace game {

void AnimHalfIcon::resetAnimId(const rt::Key& given, int type, const rt::Value& genCfg)
{
    // A row of the table wins over the id given.
    const rt::Key id = genCfg.isRecord() ? rt::Key(genCfg["iconId"].text()) : given;
    show();
    drop();
    const std::string path = LocalResPath::getGenHalfBodyPath(id.text());
    if (AniResource::hasAniKey(id)) {
        ani_ = AniManager::playAni(id, {}, false);
        own_ = {ani_->realWidth(), ani_->realHeight()};
        addChild(ani_);
    } else if (id && Resources::hasData(path)) {
        still_ = QmImage::borrow(path, NAME);
        own_ = {still_->width(), still_->height()};
        addChild(still_.ref());
    } else {
        // Both sizes stay zero after drop, so width() and height() report 0.
        return;
    }
    double room = UiBaseConfig::stageH() - UiBaseConfig::bottomBarWid() - UiBaseConfig::topH1();
    if (type == 1) room = std::min(room, TYPE1SCALE * UiBaseConfig::stageW());
    // A picture of 300 by 400 in a room of 800 becomes 600 by 800.
    resetWH(room * ratio(), room);
}

void AnimHalfIcon::resetWH(double width, double height)
{
    if (!ani_ && !still_) return;
    size_ = {width, height};
    if (still_) {
        still_->setWidth(width);
        still_->setHeight(height);
    }
    // An animation is sized by its scale, so a natural size of zero must not divide.
    if (ani_ && own_.x > 0 && own_.y > 0) {
        ani_->setScaleX(width / own_.x);
        ani_->setScaleY(height / own_.y);
    }
}

void AnimHalfIcon::start()
{
    if (ani_) ani_->start();
}

void AnimHalfIcon::stop()
{
    if (ani_) ani_->stop();
}

void AnimHalfIcon::drop()
{
    AniManager::disposeAni(std::exchange(ani_, nullptr));
    still_.reset();
    own_ = size_ = {};
}

void AnimHalfIcon::disposeUiFun() { drop(); }

} // namespace game
