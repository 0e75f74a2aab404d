/*
 * Keeps one stack of switched-on cameras for each view and, after a change, gives the view the top
 * one or its usual camera. init() has to come first, as camera_ is null until then and
 * setPosition() and setLookAt() use it at once. dispose() leaves the stack again.
 */
#include "basic/fight/CameraBase.h"

namespace game {

namespace {

struct CameraStack
{
    rt::Ref<rt::scene::View> view;
    rt::Ref<rt::scene::Camera> usual;
    std::vector<const CameraBase*> active{}; // the newest last
};

CameraStack& stackOf(const rt::Ref<rt::scene::View>& view)
{
    // The usual camera is noted at the first call for a view, so init() makes that call before its
    // own camera can be shown.
    auto& stacks = rt::singleton<std::map<const rt::scene::View*, CameraStack>>();
    return stacks.try_emplace(view.get(), CameraStack{view, view->camera()}).first->second;
}

} // namespace

void CameraBase::init(const rt::Ref<rt::scene::View>& view)
{
    if (view != view_) setActive(0);
    view_ = view;
    stackOf(view);
    if (camera_) return;
    camera_ = rt::make<rt::scene::Camera>();
    camera_->lens()->setFar(40000);
    camera_->lens()->setFieldOfView(35);
}

void CameraBase::dispose()
{
    setActive(0);
    if (camera_) std::exchange(camera_, nullptr)->dispose();
    view_ = nullptr;
}

void CameraBase::setActive(int active)
{
    // A camera that is on already does not rise to the top by being switched on again.
    if (!view_ || std::exchange(active_, active) == active) return;
    auto& stack = stackOf(view_).active;
    std::erase(stack, this);
    if (active == 1) stack.push_back(this);
    showTopmost();
}

void CameraBase::setCamera3D(const rt::Ref<rt::scene::Camera>& camera)
{
    camera_ = camera;
    if (active_ == 1) showTopmost();
}

void CameraBase::showTopmost() const
{
    const auto& stack = stackOf(view_);
    view_->setCamera(stack.active.empty() ? stack.usual : stack.active.back()->camera_);
}

void CameraBase::setPosition(const Vec3& position)
{
    nowPos_ = position;
    camera_->setPosition(position);
}

void CameraBase::setLookAt(const Vec3& point, const Vec3& up)
{
    nowLook_ = point;
    camera_->lookAt(point, up);
}

} // namespace game
