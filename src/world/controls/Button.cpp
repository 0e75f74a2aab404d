#include "world/controls/Button.h"

#include "utils/events/TouchObjects.h"
#include "utils/textures/Textures.h"

namespace game::world {

namespace {

rt::Ref<rt::Image> imageOf(const std::string& name)
{
    return name.empty() ? rt::make<rt::Image>() : rt::make<rt::Image>(Textures::getTexture(Button::NAME, name));
}

} // namespace

Button::Button(std::string id, const Look& look)
    : normal_(imageOf(look.normal)),
      down_(imageOf(look.down)),
      charging_(imageOf(look.charging)),
      light_(imageOf(look.light)),
      buffType_(look.buffType)
{
    name = std::move(id);
    filled_->addChild(normal_);
    for (const rt::Ref<rt::Node2D>& part :
         std::initializer_list<rt::Ref<rt::Node2D>>{charging_, filled_, down_, light_})
        body_->addChild(part);
    addChild(body_);
    redraw();
}

void Button::Release()
{
    TouchObjects::remove(this);
    ButtonBase::Release();
}

void Button::placeAt(double x, double y, double scale)
{
    moveTo(x, y);
    setScaleX(scale);
    setScaleY(scale);
    TouchObjects::add(this, NAME, name, area(), rt::handler(this, &Button::onTouch), {.multitouch = true});
}

rt::Rect Button::area() const { return {x(), y(), normal_->width() * scaleX(), normal_->height() * scaleY()}; }

void Button::SetLight(double x, double y, double width) const
{
    light_->moveTo(x, y);
    light_->setWidth(width);
    light_->setScaleY(light_->scaleX());
}

void Button::onTouch(const rt::Key&, const rt::Key& type)
{
    if (!enable()) return;
    if (type == TouchType::DOWN) Down();
    if (type == TouchType::MOVED) Move();
    if (type == TouchType::UP || type == TouchType::UP_OUT) Stop();
}

void Button::redraw()
{
    const double width = normal_->width(), height = normal_->height();
    const double share = IsReady() ? 1 : double(bufferNow()) / bufferMax();
    filled_->setClipRect(buffType_ == 0 ? rt::Rect{0, height * (1 - share), width, height * share}
                                        : rt::Rect{0, 0, width * share, height});
    filled_->setAlpha(IsReady() ? 1 : 0.55);
    filled_->setVisible(status() != STATUS_DOWN);
    down_->setVisible(status() == STATUS_DOWN);
    charging_->setVisible(!IsReady());
    light_->setVisible(mouseDown() && IsReady());
}

void Button::drawSwollen(double factor)
{
    body_->setScaleX(factor);
    body_->setScaleY(factor);
    body_->moveTo(normal_->width() * (1 - factor) / 2, normal_->height() * (1 - factor) / 2);
}

} // namespace game::world
