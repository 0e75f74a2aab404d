// The 2D display tree. One unit is one stage pixel, the origin is at the top left, y points down.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/value/ClassInfo.h"
#include "runtime/value/Event.h"

namespace rt {

class Renderer2D;
class Sprite;

// x' = a x + c y + tx, y' = b x + d y + ty
struct Transform2D
{
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    Transform2D operator*(const Transform2D& inner) const // inner first
    {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    Point operator()(double x, double y) const { return {a * x + c * y + tx, b * x + d * y + ty}; }
    Transform2D inverse() const; // of a singular one: everything at -1e9
    Rect boundsOf(const Rect& rect) const;
};

// The box around everything that was added. What has neither width nor height adds nothing.
class Extent
{
public:
    void add(const Transform2D& place, const Rect& rect);
    Rect rect() const { return right_ < left_ ? Rect{} : Rect{left_, top_, right_ - left_, bottom_ - top_}; }

private:
    static constexpr double far = std::numeric_limits<double>::infinity();
    double left_ = far, top_ = far, right_ = -far, bottom_ = -far;
};

// The virtual setters are for widgets, which may ignore or redirect them. The tree itself reads the plain fields.
class Node2D : public Object, public EventDispatcher
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    static const Key added, removed; // to or from the stage: every descendant hears it, parents first
    static const Key frame;          // each frame while on the stage, hidden or not

    // A node stays alive while it sends, since listeners of "complete" release it.
    void dispatchEvent(Event& event);
    void dispatchEvent(const Key& type, const Value& data = {});

    // --- Place. What is not finite is ignored, since layouts divide by sizes of pictures that may be missing.
    virtual double x() const { return x_; }
    virtual void setX(double x) { write(x_, x); }
    virtual double y() const { return y_; }
    virtual void setY(double y) { write(y_, y); }
    virtual double scaleX() const { return scaleX_; }
    virtual void setScaleX(double scale) { write(scaleX_, scale); }
    virtual double scaleY() const { return scaleY_; }
    virtual void setScaleY(double scale) { write(scaleY_, scale); }
    virtual double rotation() const { return rotation_; } // radians, clockwise
    virtual void setRotation(double rotation) { write(rotation_, rotation); }
    void moveTo(double x, double y)
    {
        setX(x);
        setY(y);
    }

    // The extent in the parent's coordinates. Writing it changes the scale, and the sign of the value becomes the
    // scale's. After an odd number of quarter turns the width acts on scaleY, so that it reads back as written.
    virtual double width() const;
    virtual void setWidth(double width);
    virtual double height() const;
    virtual void setHeight(double height);
    virtual Rect contentBounds() const = 0; // in its own coordinates, without its clip; hidden parts count
    Rect boundsIn(const Node2D& node) const;

    // --- Look
    virtual bool visible() const { return visible_; }
    virtual void setVisible(bool visible);
    double alpha() const { return alpha_; } // kept as written, clamped when drawn
    void setAlpha(double alpha) { write(alpha_, alpha); }
    std::uint32_t color() const { return color_; } // multiplies this node's own picture
    virtual void setColor(std::uint32_t rgb) { color_ = rgb; }
    std::uint32_t tint() const { return tint_; } // multiplies everything down the tree
    void setTint(std::uint32_t rgb) { tint_ = rgb; }
    std::string name;

    // --- Tree
    Sprite* parent() const { return parent_; }
    void removeFromParent();
    bool onStage() const { return onStage_; }
    bool isShown() const; // on the stage, and visible up to the root; alpha plays no part
    // Called whenever isShown() has changed, for whatever reason; not for the state in which it was set.
    using ShownHandler = Handler<void(Node2D& node, bool shown)>;
    void setOnShownChange(const ShownHandler& handler);

    // At once valid, also off the stage. With a scale of 0 on the way stageToLocal gives (-1e9, -1e9), which hits
    // nothing.
    Point localToStage(double x, double y) const { return transformTo(nullptr)(x, y); }
    Point stageToLocal(double x, double y) const { return transformTo(nullptr).inverse()(x, y); }

    virtual void dispose() { removeFromParent(); }
    virtual void sclear(); // for the pools: off its parent, and without anything of its last user's

protected:
    friend class Sprite;
    friend class Renderer2D;
    using Nodes = std::vector<Ref<Node2D>>;
    enum class Axis
    {
        x,
        y
    };

    virtual void draw(Renderer2D& renderer) = 0;
    Transform2D transform() const;                         // into the parent's coordinates
    Transform2D transformTo(const Node2D* ancestor) const; // none: to the stage
    virtual Rect clippedBounds() const { return contentBounds(); }
    virtual void addBounds(Extent& extent, const Transform2D& place) const { extent.add(place, clippedBounds()); }

    // What a written width or height does: here it scales. Nodes with a box of their own give that its new size,
    // boxSize(), and leave their content unscaled.
    virtual void setExtent(Axis axis, double extent);
    double boxSize(Axis axis, double extent);
    void resetPlaceAndLook();

    static void write(double& field, double value)
    {
        if (std::isfinite(value)) field = value;
    }

    double x_ = 0, y_ = 0, scaleX_ = 1, scaleY_ = 1, rotation_ = 0, alpha_ = 1;
    std::uint32_t color_ = 0xFFFFFF, tint_ = 0xFFFFFF;
    bool visible_ = true;

private:
    // Notices compare what a node was told last with what is true now. So each change tells whoever it concerns, and
    // whatever handlers change meanwhile has been told, or needs no telling, when the first round goes on.
    virtual void changeStage(bool onStage, Nodes& changed); // the whole subtree at once, before anybody hears of it
    virtual void collectShownHandlers(Nodes& nodes);
    virtual int shownHandlers() const { return hasShownHandler_; }
    virtual void collectFrameListeners(Nodes& nodes);
    void tell();
    bool isQuarterTurned() const;

    bool onStage_ = false, toldOnStage_ = false, toldShown_ = false, hasShownHandler_ = false;
    Sprite* parent_ = nullptr;
    ShownHandler onShownChange_;
};

} // namespace rt
