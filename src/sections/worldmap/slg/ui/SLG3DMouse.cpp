#include "sections/worldmap/slg/ui/SLG3DMouse.h"

#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "runtime/app/Input.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "utils/events/TouchObjects.h"
#include "utils/math/MathEx.h"
#include "utils/styles/UIStyle.h"
#include "world/World.h"
#include "world/object/DisplayObject.h"

namespace game {

const rt::Key SLG3DMouse::DOWN{"down"}, SLG3DMouse::MOVE{"move"}, SLG3DMouse::UP{"up"}, SLG3DMouse::CLICK{"click"},
    SLG3DMouse::WHEEL{"wheel"};

namespace {

constexpr double clickCm = 0.5, pinchCm = 3, wheelStep = 0.05, hitScale = 1.4;
constexpr std::string_view screensWithWheel[]{"worldMap", "ChoseCity", "SLGBattle", "SLGDemo"};

} // namespace

// --- Coming and going

void SLG3DMouse::init(const rt::Ref<rt::scene::View>& view, rt::Sprite& layer)
{
    view_ = view;
    if (!area_) area_ = rt::make<rt::Quad>(2, 2);
    area_->setAlpha(0);
    layer.insertChild(area_, 0);
}

void SLG3DMouse::start()
{
    if (!view_ || std::exchange(isActive_, true)) return;
    TouchObjects::add(area_.get(), KEY, KEY, {0, 0, UiBaseConfig::stageW(), UiBaseConfig::stageH()},
                      rt::handler(this, &SLG3DMouse::onTouch), {.multitouch = true});
    rt::Input::instance().addEventListener(rt::Input::wheel, rt::handler(this, &SLG3DMouse::onWheel));
}

void SLG3DMouse::stop()
{
    if (!std::exchange(isActive_, false)) return;
    TouchObjects::remove(area_.get());
    rt::Input::instance().removeEventListener(rt::Input::wheel, rt::handler(this, &SLG3DMouse::onWheel));
    touches_.clear();
}

void SLG3DMouse::dispose()
{
    stop();
    callBacks_.clear();
    view_ = nullptr;
    if (area_) area_->removeFromParent();
}

// --- Touches

void SLG3DMouse::onTouch(const rt::Key&, const rt::Key& phase, int x, int y, int touchId)
{
    if (!view_) return;
    if (phase == TouchType::DOWN) touches_[touchId] = {.downx = double(x), .downy = double(y), .touchid = touchId};
    OneTouch& touch = touches_[touchId];
    touch.lastx = std::exchange(touch.nowx, x);
    touch.lasty = std::exchange(touch.nowy, y);
    const auto ground = MathEx::GetMousePoint(x, y, 0, {touch.x, 0, touch.z}, 0, view_.get());
    touch.x = ground.x, touch.y = ground.y, touch.z = ground.z;

    if (phase == TouchType::DOWN) {
        if (touches_.size() == 2) wheelVal_ = pinchDistance();
        send(DOWN, touch);
    } else if (phase == TouchType::MOVED) {
        if (std::hypot(x - touch.downx, y - touch.downy) >= UIStyle::translateCmToPx(clickCm)) touch.click = false;
        checkWheelOrMove(OneTouch(touch));
    } else {
        const bool isClick = phase == TouchType::CLICK;
        const bool waitsForClick = phase == TouchType::UP && touch.click && !TouchObject::moved;
        send(isClick ? CLICK : UP, touch);
        if (!waitsForClick) touches_.erase(touchId);
    }
}

void SLG3DMouse::checkWheelOrMove(const OneTouch& touch)
{
    if (isWheel()) std::erase_if(touches_, [](const auto& one) { return !TouchPoints::isActiveDot(one.first); });
    if (!isWheel()) return send(MOVE, touch);

    const double distance = pinchDistance(), before = std::exchange(wheelVal_, distance);
    const OneTouch &one = touches_.begin()->second, &other = touches_.rbegin()->second;
    if (distance || before)
        send(WHEEL,
             {.nowx = (one.nowx + other.nowx) / 2, .nowy = (one.nowy + other.nowy) / 2, .wheel = before - distance});
}

double SLG3DMouse::pinchDistance() const
{
    const OneTouch &one = touches_.begin()->second, &other = touches_.rbegin()->second;
    return std::hypot(one.nowx - other.nowx, one.nowy - other.nowy) / UIStyle::translateCmToPx(pinchCm);
}

void SLG3DMouse::onWheel(rt::Event& event)
{
    const auto top = Sections::nearActSection();
    if (!top || !std::ranges::count(screensWithWheel, top->name().text())) return;
    const auto& turn = static_cast<const rt::PointerEvent&>(event);
    send(WHEEL, {.nowx = turn.x, .nowy = turn.y, .wheel = turn.delta > 0 ? -wheelStep : wheelStep});
}

void SLG3DMouse::send(const rt::Key& type, OneTouch touch) { callBacks_.call(type, touch); }

void SLG3DMouse::steer(SlgCamera& camera, const rt::Key& type, const OneTouch& touch)
{
    if (type == DOWN) camera.grab(touch.nowx, touch.nowy);
    if (type == MOVE) camera.drag(touch.nowx, touch.nowy);
    if (type == UP) camera.letGo();
    if (type == WHEEL) camera.zoomAbout(touch.nowx, touch.nowy, touch.wheel);
}

bool SLG3DMouse::ClickOneSce(const world::DisplayObject& model, double x, double y)
{
    return model.pointer() && MathEx::ClickOneSce(*model.pointer(), *SlgCamera::getInstance().camera3D(), x, y,
                                                  world::World::gameWid, world::World::gameHei, hitScale);
}

} // namespace game
