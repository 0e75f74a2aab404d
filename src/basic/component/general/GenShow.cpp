/*
 * Puts a general's figure into a 3D scene and lets touches turn it or make it strike. show()
 * builds a container, the model in it, a frame callback and, where wanted, an unseen touch quad;
 * hide() takes them down. Turning moves only the container, while the model plays its actions at a
 * fixed angle. The general, place and scale must be set before show(), which reads them once.
 */
#include "basic/component/general/GenShow.h"

#include "basic/fight/GenBase.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr double degreesPerPixel = 0.6; // of the design
constexpr double threeQuarters = 24;    // he looks past the camera, so that no weapon covers his face

} // namespace

GenShow::GenShow() = default;

GenShow::~GenShow() { hide(); }

void GenShow::init(const rt::Ref<rt::scene::View>& view, const rt::Ref<rt::Sprite>& layer)
{
    view_ = view;
    layer_ = layer;
}

// --- Showing

void GenShow::show(double angle, bool salutes)
{
    hide();
    if (!general_ || !view_) return;
    stand_ = rt::make<rt::scene::Container>();
    stand_->setPosition(place_);
    // The default angle of 90 gives 90 - 90 + 24, so the container is turned by 24 degrees.
    stand_->setRotationY(angle - FACING + threeQuarters);
    view_->scene()->addChild(stand_);
    loadModel();
    salutes ? strike() : stand();
    frameKey_ = DelayCall::addFrameEvtFun(NAME, rt::handler(this, &GenShow::onFrame));

    // With both flags off no quad is made, and switching one on later has no effect until the next
    // show().
    if (!layer_ || !(canMoveAngle || canClick)) return;
    touchQuad_ = rt::make<rt::Quad>(2, 2);
    touchQuad_->setAlpha(0);
    layer_->insertChild(touchQuad_, 0);
    TouchObjects::add(touchQuad_.get(), NAME, "general", area_, rt::handler(this, &GenShow::onTouch));
}

void GenShow::loadModel()
{
    const auto figure = rt::make<GenBase>();
    figure->SetParentContain(stand_);
    figure->setGeneral(general_);
    figure->setExtScale(scale_);
    model_ = figure;
}

void GenShow::hide()
{
    // The frame callback goes first, since onFrame() needs model_. Each member is emptied as it is
    // freed, so hide() may be called again.
    DelayCall::dlt(std::exchange(frameKey_, 0));
    if (model_) std::exchange(model_, nullptr)->Release(0);
    if (stand_) std::exchange(stand_, nullptr)->removeFromParent();
    if (touchQuad_) std::exchange(touchQuad_, nullptr)->removeFromParent();
}

void GenShow::showBody()
{
    if (stand_) stand_->setVisible(true);
}

void GenShow::hideBody()
{
    if (stand_) stand_->setVisible(false);
}

// --- What he does

void GenShow::stand() { model_->PlayAction(world::Actions::ACTION_READY, {.angle = FACING}); }

void GenShow::strike()
{
    model_->PlayAction("atk", {.angle = FACING, .times = 0, .callback = rt::handler(this, &GenShow::stand)});
}

void GenShow::onFrame()
{
    model_->isUpdate = false;
    model_->Update();
}

void GenShow::onTouch(const rt::Key&, const rt::Key& type, int x)
{
    // Taken on each touch event, not only on drags, so that a move is measured from the event
    // before it.
    const int moved = x - std::exchange(lastX_, x);
    // Dividing by the screen's scale gives pixels of the design: a drag of 100 of them turns him
    // by 60 degrees.
    if (type == TouchType::MOVED && canMoveAngle)
        stand_->setRotationY(stand_->rotationY() - degreesPerPixel * moved / UiBaseConfig::standardScale());
    if (type == TouchType::CLICK && canClick) strike();
}

} // namespace game
