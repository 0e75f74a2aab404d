/*
 * Shows one general over a backdrop chosen by his quality and makes his picture answer a tap.
 * refresh is the entry: it rebuilds when it is given another general and lays everything out anew
 * on each call. build sets either a borrowed half body or a 3D model, and refresh picks the
 * matching layout, whose rectangle becomes the tap area. The model stands in the screen's own 3D
 * view, not among this sprite's children, so clear has to dispose of it.
 */
#include "sections/general/detail/GenTopView.h"

#include "ani2d/AniManager.h"
#include "sections/general/GenWords.h"
#include "sections/message/Sheet.h"
#include "sections/show3d/FigureCamera.h"

namespace game {

using Ui = UiBaseConfig;

GenTopView::GenTopView(const Section& screen) : screen_(screen) { clickArea_->setAlpha(0); }

void GenTopView::refresh(const rt::Ref<General>& general, double baseline, double height)
{
    if (general != general_) {
        clear();
        general_ = general;
        build();
    }
    // Measured at scale 1, so that the factor does not build on that of the last call. The larger
    // ratio covers both directions: ratios of 2.5 in height and 2 in width give 2.5, and the
    // surplus width hangs over equally on both sides.
    setScale(*wash_, 1);
    setScale(*wash_,
             std::max((height + Ui::verSpace2()) / wash_->realHeight(), screen_.modStageW() / wash_->realWidth()));
    wash_->moveTo((screen_.modStageW() - wash_->realWidth()) / 2, baseline + 2 - wash_->realHeight());

    const rt::Rect area = halfBody_ ? placeHalfBody(baseline, height) : placeModel(baseline, height);
    clickArea_->moveTo(area.x, area.y);
    clickArea_->setWidth(area.width);
    clickArea_->setHeight(area.height);
    onTap(*clickArea_, screen_.name(), "clickImage", [this] { showIntroOf(general_, screen_.name()); });
}

// Also runs before the first build and from the destructor, so it must cope with nothing built.
void GenTopView::clear()
{
    AniManager::disposeAni(std::exchange(wash_, nullptr));
    halfBody_.reset();
    if (model_) std::exchange(model_, nullptr)->dispose();
    clickArea_->removeFromParent();
    general_ = nullptr;
}

void GenTopView::setBodyVisible(bool isVisible) const
{
    if (model_) isVisible ? model_->showBody() : model_->hideBody();
}

void GenTopView::build()
{
    const int quality = general_->quality();
    // A quality outside the range takes picture 1: -1 gives "wjbj_01".
    wash_ =
        AniManager::playAni(rt::textOf("wjbj_0", quality >= 0 && quality <= ConGenBase::QUALITY_ORANGE ? quality : 1));
    addChild(wash_);
    addChild(clickArea_);
    if (hasFigure(*general_)) {
        halfBody_ = HalfBody::borrow();
        halfBody_->resetHalfBody(general_->id(), HalfBody::TYPE1, general_);
        halfBody_->start();
        addChild(halfBody_.ref());
        return;
    }
    screen_.topView3D()->setCamera(makeFigureCamera({0, 0, -650}, {0, 0, 0}));
    model_ = rt::make<GenShow>();
    model_->init(screen_.topView3D(), screen_.topSprite());
    model_->setGen(general_);
    model_->canMoveAngle = model_->canClick = false;
}

// As large as the room allows, in the half that his plates leave free.
rt::Rect GenTopView::placeHalfBody(double baseline, double height) const
{
    const double half = 0.52 * Ui::bottomBarWid();
    // With a height of 500, a half of 520 and a body of 400 by 600, the ratios are 0.78 and 1.76,
    // so the height decides.
    const double scale = std::min(0.94 * height / halfBody_->height(), 1.35 * half / halfBody_->width());
    const double width = scale * halfBody_->width(), tall = scale * halfBody_->height();
    setScale(*halfBody_, scale);
    halfBody_->moveTo(Ui::modBottomGap() + (half - width) / 2, baseline - tall);
    return {halfBody_->x(), halfBody_->y(), 0.8 * width, 0.8 * tall};
}

rt::Rect GenTopView::placeModel(double baseline, double height) const
{
    const auto& view = screen_.topView3D();
    const double width = screen_.modStageW(), shift = 0.24 * Ui::bottomBarWid();
    view->x = screen_.modStageStartX() - shift;
    view->y = baseline - height;
    view->setWidth(width);
    view->setHeight(height);
    // Once the model exists, a refresh moves the view alone.
    if (!model_->model()) {
        const double scale = std::min(std::min(Ui::stageH() - Ui::bottomBarWid(), 0.9 * Ui::stageW()) / height, 1.0);
        model_->setGenScale(scale);
        model_->setGenVec(0, (general_->ageType() <= 0 ? -85 : -100) * scale, 0);
        model_->show();
    }
    return {0.3 * width - shift, baseline - 0.8 * height, 0.4 * width, 0.6 * height};
}

} // namespace game
