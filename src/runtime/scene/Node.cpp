/*
 * Keeps the place of a node in two forms, parts and matrix, and converts only when the stale one
 * is read. The setters of single parts refresh the parts, change them and mark the matrix stale;
 * setTransform does the reverse, and setOrientation writes both. Each change of place ends in
 * invalidate(), after which sceneTransform() multiplies the matrices up through the parents again
 * at the next reading.
 */
#include "runtime/scene/Node.h"

#include "runtime/scene/Container.h"
#include "runtime/scene/Fields.h"
#include "runtime/scene/Scene.h"

namespace rt::scene {

const ClassInfo& Node::classInfo()
{
    // Properties with a setter here go through it, so a place written by name also marks the
    // matrices stale; mouseChildren, name and id are plain fields.
    static const auto info = describe<Node>("Node")
                                 .property("x", &Node::x, &Node::setX)
                                 .property("y", &Node::y, &Node::setY)
                                 .property("z", &Node::z, &Node::setZ)
                                 .property("rotationX", &Node::rotationX, &Node::setRotationX)
                                 .property("rotationY", &Node::rotationY, &Node::setRotationY)
                                 .property("rotationZ", &Node::rotationZ, &Node::setRotationZ)
                                 .property("scaleX", &Node::scaleX, &Node::setScaleX)
                                 .property("scaleY", &Node::scaleY, &Node::setScaleY)
                                 .property("scaleZ", &Node::scaleZ, &Node::setScaleZ)
                                 .property("zOffset", &Node::zOffset, &Node::setZOffset)
                                 .property("visible", &Node::visible, &Node::setVisible)
                                 .property("mouseEnabled", &Node::mouseEnabled, &Node::setMouseEnabled)
                                 .property("mouseChildren", &Node::mouseChildren, write<&Node::mouseChildren>)
                                 .property("name", &Node::name, write<&Node::name>)
                                 .property("id", &Node::id, write<&Node::id>);
    return info;
}

Node::~Node() = default; // a parent holds its children, so a node that dies has none

Matrix3D::Parts& Node::parts() const
{
    if (partsStale_) parts_ = transform_.decompose();
    partsStale_ = false;
    return parts_;
}

void Node::setPart(double& part, double value)
{
    if (!std::isfinite(value)) return;
    // The position setters pass a reference into parts_ without refreshing it. Without this call,
    // a setX after setTransform would leave the old rotation and scale to be composed into the
    // next matrix.
    parts();
    if (part == value) return;
    part = value;
    placeChanged();
}

void Node::placeChanged()
{
    transformStale_ = true;
    invalidate();
}

void Node::setPosition(const Vec3& position)
{
    if (!position.isFinite()) return;
    parts();
    parts_.position.set(position.x, position.y, position.z);
    placeChanged();
}

void Node::setRotation(const Vec3& degrees)
{
    if (!degrees.isFinite()) return;
    parts().rotation = degrees;
    placeChanged();
}

void Node::setScale(double x, double y, double z)
{
    const Vec3 scale(x, y, z);
    if (!scale.isFinite()) return;
    parts().scale = scale;
    placeChanged();
}

void Node::setOrientation(const glm::dmat3& turn)
{
    auto& [position, rotation, scale] = parts();
    rotation = anglesOf(turn);
    // The matrix is built from the turn itself, not from the angles just derived. Scale stretches
    // the columns: no turn and a scale of (2, 1, 1) give (2, 0, 0) as the first one.
    transform_ = Matrix3D({glm::dvec4(turn[0] * scale.x, 0), glm::dvec4(turn[1] * scale.y, 0),
                           glm::dvec4(turn[2] * scale.z, 0), glm::dvec4(position.xyz(), 1)});
    transformStale_ = false;
    invalidate();
}

void Node::yaw(double degrees)
{
    // The new turn stands on the right, so it is applied first, in the node's own axes.
    if (std::isfinite(degrees)) setOrientation(turnBy(parts().rotation) * turnBy({0, degrees, 0}));
}

const Matrix3D& Node::transform() const
{
    if (transformStale_) transform_ = Matrix3D::compose(parts_);
    transformStale_ = false;
    return transform_;
}

void Node::setTransform(const Matrix3D& transform)
{
    for (int i = 0; i < 4; ++i)
        if (!Vec3(glm::dvec3(transform.glm()[i])).isFinite()) return;
    transform_ = transform;
    // position() and x() read parts_ without taking the matrix apart, so the position has to be
    // copied at once.
    parts_.position = transform.position();
    transformStale_ = false;
    partsStale_ = true;
    invalidate();
}

const Matrix3D& Node::sceneTransform() const
{
    if (sceneStale_) sceneTransform_ = parent_ ? parent_->sceneTransform() * transform() : transform();
    sceneStale_ = false;
    return sceneTransform_;
}

Bounds Node::bounds() const
{
    BoundsSum sum;
    addBounds(sum, {});
    return sum.box();
}

Scene* Node::scene() const
{
    const Node* top = this;
    while (top->parent_)
        top = top->parent_;
    // Null if the topmost node is not a Scene; a Scene without a parent finds itself.
    return dynamic_cast<Scene*>(const_cast<Node*>(top));
}

void Node::removeFromParent()
{
    // The temporary Ref holds the node during the removal, as the parent's may be the last one.
    // The qualified name calls Container's own version, not an override.
    if (parent_) parent_->Container::removeChild(Ref<Node>(this));
}

void Node::copyTo(Node& other) const
{
    // Reading through parts() and transform() refreshes both forms. The other's stale flags are
    // not written, which fits a newly made node, where neither form is stale.
    other.parts_ = parts();
    other.transform_ = transform();
    other.visible_ = visible_;
    other.mouseEnabled_ = mouseEnabled_;
    other.mouseChildren = mouseChildren;
    other.zOffset_ = zOffset_;
    other.name = name;
    other.id = id;
}

Ref<Node> Node::clone() const
{
    const auto copy = make<Node>();
    copyTo(*copy);
    return copy;
}

void Node::clear()
{
    removeFromParent();
    removeEventListeners();
    parts_ = {};
    // Must be reset along with parts_, or the next parts() would overwrite the fresh values with
    // what the old matrix comes apart into.
    partsStale_ = false;
    placeChanged();
    visible_ = mouseChildren = true;
    mouseEnabled_ = false;
    zOffset_ = 0;
    name.clear();
    id.clear();
}

void Node::dispose()
{
    removeFromParent();
    disposed_ = true;
    endLife();
}

} // namespace rt::scene
