// A screen's own camera on a view that screens share. The one that was switched on last sees; when all are off, the
// view has its own camera back.
#pragma once

#include "runtime/scene/View.h"

namespace game {

class CameraBase : public rt::Counted
{
public:
    using Vec3 = rt::scene::Vec3;
    ~CameraBase() override { CameraBase::dispose(); }

    void init(const rt::Ref<rt::scene::View>& view);
    virtual void dispose();

    int active() const { return active_; }
    void setActive(int active); // 1: on; all else: off

    void setPosition(const Vec3& position);
    void setLookAt(const Vec3& point, const Vec3& up = upAxis);
    const Vec3& nowPos() const { return nowPos_; }
    const Vec3& nowLook() const { return nowLook_; }
    static inline const Vec3 upAxis{0, 1, 0};

    const rt::Ref<rt::scene::View>& view3D() const { return view_; }
    const rt::Ref<rt::scene::Camera>& camera3D() const { return camera_; }
    void setCamera3D(const rt::Ref<rt::scene::Camera>& camera);

private:
    void showTopmost() const;

    rt::Ref<rt::scene::View> view_;
    rt::Ref<rt::scene::Camera> camera_;
    int active_ = 0;
    Vec3 nowPos_, nowLook_;
};

} // namespace game
