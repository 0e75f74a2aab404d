/*
 * Shows the portrait of a general by his id and places it according to its kind. It borrows one
 * AnimHalfIcon on first use and keeps it for later generals; start, stop and resetWH pass on to it
 * and do nothing before that.
 */
#include "basic/component/sani/HalfBody.h"

#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

double stillHeight(int type)
{
    double room = UiBaseConfig::stageH() - UiBaseConfig::bottomBarWid();
    if (type == HalfBody::TYPE1) room = std::min(room, AnimHalfIcon::TYPE1SCALE * UiBaseConfig::stageW());
    // The gap is added after the cap of type 1, so the result may exceed that cap.
    return room + UiBaseConfig::kivBoxBotGap();
}

} // namespace

void HalfBody::resetHalfBody(const rt::Key& genId, int type, const rt::Ref<General>& general)
{
    const auto& generals = ConGenBase::instance();
    // The same id is not loaded again while shown, even with another type; custom generals are the
    // exception.
    if (showing() && genId == genId_ && !ConGenBase::isCustGenId(genId.text())) return;
    // An unknown id leaves the former portrait as it is.
    if (!genId || !generals.isGenLegal(genId)) return;
    genId_ = genId;
    show();
    if (!portrait_) {
        portrait_ = AnimHalfIcon::borrow();
        addChild(portrait_.ref());
    }
    portrait_->resetAnimId(genId, type, general ? general->genCfg() : generals.getGenCfg(genId));
    const bool isStill = !portrait_->isAnimated();
    portrait_->setY(isStill ? UiBaseConfig::px(30) : 0);
    // Replaces the height chosen by resetAnimId, which also leaves out the top bar; animations
    // keep theirs.
    if (isStill) resetWH(stillHeight(type) * portrait_->ratio(), stillHeight(type));
}

void HalfBody::start()
{
    if (portrait_) portrait_->start();
}

void HalfBody::stop()
{
    if (portrait_) portrait_->stop();
}

void HalfBody::resetWH(double width, double height)
{
    if (portrait_) portrait_->resetWH(width, height);
}

void HalfBody::disposeUiFun()
{
    portrait_.reset();
    // Otherwise the same id could be taken for one already shown, though its portrait is gone.
    genId_ = {};
}

} // namespace game
