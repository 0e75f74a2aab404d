#include "sections/show3d/OneGenShow.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "runtime/scene/Camera.h"
#include "runtime/scene/View.h"
#include "sections/show3d/FigureCamera.h"
#include "utils/events/TouchObjects.h"

namespace game {

using Ui = UiBaseConfig;

bool OneGenShow::reset(const rt::Value& actPar)
{
    stop(false);
    const rt::Rect stage{0, 0, Ui::stageW(), Ui::stageH()};
    aimCamera();
    shade_ = makeImage("@color@0x55000000", NAME, stage);
    bottomSprite()->addChild(shade_);
    const double side = 1.1 * std::max(Ui::stageW(), Ui::stageH());
    light_ = makeImage("gen_limelight", NAME, {Ui::centerX() - side / 2, 0.46 * Ui::stageH() - side / 2, side, side});
    bottomSprite()->addChild(light_);
    TouchObjects::add(shade_.get(), NAME, "shade", stage);

    if (const auto general = UGenList::instance().getGeneral(
            NAME, UserData::getCurAreaKey(), rules::textOrEmpty(actPar["masterId"]), rules::keyOf(actPar["genKey"])))
    {
        show_->init(topView3D(), topSprite());
        show_->setGen(general);
        show_->setGenVec(0, -50, 0);
        show_->setRect(stage);
        show_->show();
    }
    addCloseButton();
    return true;
}

void OneGenShow::stop(bool)
{
    if (!shade_) return;
    std::exchange(shade_, nullptr)->removeFromParent();
    std::exchange(light_, nullptr)->removeFromParent();
    close_.reset();
    show_->hide();
    show_->setGen({});
}

void OneGenShow::aimCamera() const
{
    const auto& view = topView3D();
    view->x = view->y = 0;
    view->setWidth(Ui::stageW());
    view->setHeight(Ui::stageH());
    view->setCamera(makeFigureCamera({0, 0, -1200}, {0, 50, 0}));
}

void OneGenShow::addCloseButton()
{
    close_ = QmButton::borrow(QmButtonStyle::BtnA_V2, rt::textOf(NAME, "_reward_get_guanbi"));
    close_->setType(1);
    close_->setText(say("reward_get_guanbi"));
    close_->setMouseEvtFun(rt::handler(this, [] { Sections::clearSection(NAME); }));
    close_->moveTo((Ui::stageW() - close_->width()) / 2, Ui::stageH() - Ui::verSpace2() - close_->height());
    topSprite()->addChild(close_.ref());
}

} // namespace game
