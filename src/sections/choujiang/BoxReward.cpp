/*
 * Shows what one box holds as a row of icons on a card. init() puts an empty card on the parent
 * and reset() fills it, so init() has to come first. A tap runs the caller's handler after the
 * card has gone, while dispose() from outside removes the card without that call.
 */
#include "sections/choujiang/BoxReward.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/Placing.h"
#include "component/Taps.h"

namespace game {

using Ui = UiBaseConfig;

void BoxReward::init(rt::Sprite& parent, const rt::Key& module, const rt::Handler<void()>& onClose)
{
    dispose();
    module_ = module;
    onClose_ = onClose;
    card_ = rt::make<rt::Sprite>();
    parent.addChild(card_);
}

void BoxReward::reset(const rt::Key& displayId)
{
    icons_.clear();
    card_->removeAll();
    const rt::Value rewards = ConRwdListBase::instance().getPreViewRwdList(displayId);
    // At least two cells wide, so one reward still gets 80 + 2 * 150 = 380 before scaling.
    const double cell = Ui::px(150), width = Ui::px(80) + cell * std::max(rewards.size(), 2);
    const rt::Rect box{(Ui::stageW() - width) / 2, Ui::topH1() + Ui::px(110), width, Ui::px(250)};
    card_->addChild(makeImage("choujiang_card", module_, box));

    const auto title = makeText(QmTFStyle::Atv_Title, say("choujiang_boxHolds"), 3);
    centreIn(*title, {box.x, box.y + Ui::px(24), width, Ui::px(56)});
    card_->addChild(title);
    for (double x = box.x + (width - cell * rewards.size()) / 2; const rt::Value reward : rewards.items()) {
        const auto& icon = icons_.emplace_back(ObjIcon::borrow());
        icon->resetObjIcon(reward, IconBase::SIZE_TYPE2);
        centreIn(*icon, {std::exchange(x, x + cell), box.y + Ui::px(84), cell, Ui::px(136)});
        card_->addChild(icon.ref());
    }
    onTap(*card_, module_, "boxReward", box, [this] { close(); });
}

void BoxReward::dispose()
{
    icons_.clear();
    if (card_) std::exchange(card_, nullptr)->removeFromParent();
}

void BoxReward::close()
{
    // The card goes first, so isShow() is already false when the handler runs.
    dispose();
    onClose_();
}

} // namespace game
