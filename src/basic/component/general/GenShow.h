// A general as the figure that fights for him, in a 3D view whose camera is the screen's.
//
//     show_ = rt::make<GenShow>();
//     show_->init(topView3D(), topSprite());
//     show_->setGen(general);
//     show_->setGenVec(0, -50, 0);                    where his feet are; he is about 200 high
//     show_->setRect({0, 0, width, height});          in which a drag turns him and a tap makes him strike
//     show_->show();
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "runtime/display/Quad.h"
#include "runtime/display/Sprite.h"
#include "runtime/scene/View.h"
#include "utils/DelayCall.h"

namespace game {

namespace world {
class DisplayObject;
}

class GenShow final : public rt::Counted
{
public:
    static constexpr auto NAME = "GenShow";
    static constexpr double FACING = 90; // the angle at which he looks into the camera

    GenShow();
    ~GenShow() override;
    void init(const rt::Ref<rt::scene::View>& view, const rt::Ref<rt::Sprite>& layer);

    // --- Before it is shown
    void setGen(const rt::Ref<General>& general) { general_ = general; }
    void setGenVec(double x, double y, double z) { place_ = {x, y, z}; }
    void setGenScale(double scale) { scale_ = scale; }
    void setRect(const rt::Rect& area) { area_ = area; } // in the layer
    bool canMoveAngle = true, canClick = true;

    void show(double angle = FACING, bool salutes = false); // he strikes once as he comes
    void hide();
    void showBody(); // for a screen that is covered and uncovered
    void hideBody();
    void dispose() { hide(); }

    const rt::Ref<world::DisplayObject>& model() const { return model_; } // while it is shown

private:
    void loadModel();
    void stand();
    void strike();
    void onFrame();
    void onTouch(const rt::Key& key, const rt::Key& type, int x);

    rt::Ref<rt::scene::View> view_;
    rt::Ref<rt::Sprite> layer_;
    rt::Ref<General> general_;
    rt::scene::Vec3 place_;
    double scale_ = 1;
    rt::Rect area_;

    rt::Ref<rt::scene::Container> stand_; // turns him
    rt::Ref<world::DisplayObject> model_;
    rt::Ref<rt::Quad> touchQuad_;
    int lastX_ = 0;
    DelayCall::Key frameKey_ = 0;
};

} // namespace game
