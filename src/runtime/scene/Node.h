// Anything that has a place in a 3D scene.
#pragma once

#include "runtime/scene/Bounds.h"
#include "runtime/value/ClassInfo.h"
#include "runtime/value/Event.h"

namespace rt::scene {

class Container;
class DrawList;
class Scene;

// The engine itself reads the plain fields and calls no virtual setter; it places children by the parent's
// sceneTransform(), which classes may override.
class Node : public Object, public EventDispatcher
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    ~Node() override;

    // --- Place in the parent. What is not finite is ignored.
    virtual double x() const { return parts_.position.x; }
    virtual double y() const { return parts_.position.y; }
    virtual double z() const { return parts_.position.z; }
    void setX(double x) { setPart(parts_.position.x, x); }
    void setY(double y) { setPart(parts_.position.y, y); }
    void setZ(double z) { setPart(parts_.position.z, z); }
    virtual const Vec3& position() const { return parts_.position; }
    virtual void setPosition(const Vec3& position);

    virtual double rotationX() const { return parts().rotation.x; } // degrees
    virtual double rotationY() const { return parts().rotation.y; }
    virtual double rotationZ() const { return parts().rotation.z; }
    void setRotationX(double degrees) { setPart(parts().rotation.x, degrees); }
    void setRotationY(double degrees) { setPart(parts().rotation.y, degrees); }
    void setRotationZ(double degrees) { setPart(parts().rotation.z, degrees); }
    void setRotation(const Vec3& degrees);
    void yaw(double degrees); // about its own vertical axis

    double scaleX() const { return parts().scale.x; }
    double scaleY() const { return parts().scale.y; }
    double scaleZ() const { return parts().scale.z; }
    void setScaleX(double scale) { setPart(parts().scale.x, scale); }
    void setScaleY(double scale) { setPart(parts().scale.y, scale); }
    void setScaleZ(double scale) { setPart(parts().scale.z, scale); }
    void setScale(double x, double y, double z);

    // The whole place at once. A part that is written later starts from what the matrix comes apart into.
    const Matrix3D& transform() const;
    void setTransform(const Matrix3D& transform);

    // From its own space to the world, worked out when asked for.
    virtual const Matrix3D& sceneTransform() const;
    bool isSceneTransformStale() const { return sceneStale_; }

    // --- Look and taps
    bool visible() const { return visible_; } // with all that is below it
    virtual void setVisible(bool visible) { visible_ = visible; }
    double zOffset() const { return zOffset_; } // see-through meshes with a greater one are drawn later
    virtual void setZOffset(double offset) { zOffset_ = offset; }
    bool mouseEnabled() const { return mouseEnabled_; }
    virtual void setMouseEnabled(bool enabled) { mouseEnabled_ = enabled; }
    bool mouseChildren = true;
    std::string name, id;

    // In its own space. Of a container: the box around all meshes below it, hidden ones included, but not the
    // particles, which may fly anywhere.
    virtual Bounds bounds() const;

    // --- Tree
    Container* parent() const { return parent_; }
    Scene* scene() const; // none unless the node hangs in a view
    void removeFromParent();

    virtual Ref<Node> clone() const; // shares geometry, materials and clips
    virtual void clear();            // as new, for the pools
    virtual void dispose();          // leaves its parent and cannot be used again
    bool isDisposed() const { return disposed_; }

protected:
    friend class Container;
    friend class DrawList;
    virtual void invalidate() { sceneStale_ = true; }
    virtual void addBounds(BoundsSum&, const Matrix3D&) const {} // the matrix leads from here to the sum's space
    virtual void addTo(DrawList&) {}                             // called only while it is visible
    void copyTo(Node& other) const;
    void setOrientation(const glm::dmat3& turn); // position and scale stay

private:
    Matrix3D::Parts& parts() const;
    void setPart(double& part, double value);
    void placeChanged();

    // The place as parts or as a matrix, whichever was written last; the other is worked out when asked for. The
    // position is always right in both.
    mutable Matrix3D::Parts parts_;
    mutable Matrix3D transform_, sceneTransform_;
    mutable bool partsStale_ = false, transformStale_ = false, sceneStale_ = true;
    bool visible_ = true, mouseEnabled_ = false, disposed_ = false;
    double zOffset_ = 0;
    Container* parent_ = nullptr;
};

} // namespace rt::scene
