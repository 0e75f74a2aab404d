#include "sections/user/mod/HeadPanel.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/Tables.h"
#include "component/CoverStage.h"
#include "utils/events/TouchObjects.h"

namespace game {

std::string headPriceText()
{
    const rt::Key cost = rules::keyOf(ConBasicPubBase::instance().getBasicPubKeyVal("user")["changeHeadCost"]);
    return say("head_costT") + ConRwdListBase::instance().getStrById(cost);
}

void HeadPanel::open(rt::Sprite& container, const rt::Key& module, int backGroundType)
{
    takeDown();
    root_ = rt::make<rt::Sprite>();
    container.addChild(root_);
    const auto ground = add(BackGround::borrow());
    ground->resetBackGround(backGroundType);
    TouchObjects::add(ground.get(), module, "back", stageRect());
}

double HeadPanel::addConfirmBox(const rt::Handler<void()>& cancel, const rt::Handler<void()>& confirm)
{
    const auto box = add(DownConfirmBox::borrow());
    box->extKey = "HeadPanel";
    box->resetBtnListBox(headPriceText(), {}, rt::handler(this, [cancel, confirm](const std::string& tag) {
                             rt::Handler<void()>{tag == DownConfirmBox::BTN_KEY_CANCEL ? cancel : confirm}();
                         }));
    box->setY(UiBaseConfig::stageH() - box->height());
    box->forcePlayAni();
    return box->height();
}

void HeadPanel::takeDown()
{
    widgets_.giveBackAll();
    if (root_) std::exchange(root_, nullptr)->removeFromParent();
}

} // namespace game
