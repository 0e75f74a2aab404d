// A part of a 3D animation, or something that is given to one. It lies flat: x and z are the x and y of the 2D layout.
#pragma once

#include "ani2d/AniLayer.h"
#include "runtime/scene/Container.h"
#include "runtime/scene/Material.h"

namespace game {

// Its children stand in an inner container, which the pivot moves.
class AniTeam : public rt::scene::Container
{
public:
    AniTeam() { Container::addChild(inner_); }

    void addChild(const rt::Ref<Node>& child) override { inner_->addChild(child); }
    void removeChild(const rt::Ref<Node>& child) override { inner_->removeChild(child); }
    void setShowObj(const rt::Ref<Node>& shown) // in place of the last one
    {
        removeChild(std::exchange(showObj_, shown));
        addChild(shown);
    }
    double pivotX() const { return -inner_->x(); }
    double pivotY() const { return -inner_->z(); }
    void setPivotX(double x) { inner_->setX(-x); }
    void setPivotY(double y) { inner_->setZ(-y); }

    virtual void update(double /*frame*/) {}
    virtual rt::Ref<AniTeam> getDisplayObject(const rt::Key& /*name*/) { return {}; }
    virtual void resetTexture(const rt::Key& /*pic*/, const rt::Ref<rt::scene::Material>&) {}
    void setDisplayObjectExt(const AniLayerExt& ext) { extObj = ext; }

    void dispose() override
    {
        showObj_ = nullptr;
        inner_->dispose();
        Container::dispose();
    }

    double alpha = 1;
    double extY = 0; // the height that it may fill with the layers inside it
    AniLayerExt extObj;

private:
    rt::Ref<Container> inner_ = rt::make<Container>();
    rt::Ref<Node> showObj_;
};

} // namespace game
