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
    Transform2D operator*(const Transform2D& inner) const; // inner first
    Transform2D inverse() const;                           // of a singular one: everything at -1e9
    Rect boundsOf(const Rect& rect) const;
};

// The virtual setters are for widgets, which may ignore or redirect them. The tree itself reads the plain fields.
class Node2D : public Object, public EventDispatcher
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    ~Node2D() override;

    static const Key added, removed; // to or from the stage: every descendant hears it, parents first
    static const Key frame;          // each frame while on the stage, hidden or not

    // --- Place. What is not finite is ignored, since layouts divide by sizes of pictures that may be missing.
    virtual double x() const { return x_; }
    virtual void setX(double x);
    virtual double y() const { return y_; }
    virtual void setY(double y);
    virtual double scaleX() const { return scaleX_; }
    virtual void setScaleX(double scale);
    virtual double scaleY() const { return scaleY_; }
    virtual void setScaleY(double scale);
    double rotation() const { return rotation_; } // radians, clockwise
    void setRotation(double rotation);
    void moveTo(double x, double y)
    {
        setX(x);
        setY(y);
    }

    // The extent in the parent's coordinates. Writing it changes the scale, and the sign of the value becomes the
    // scale's.
    virtual double width() const;
    virtual void setWidth(double width);
    virtual double height() const;
    virtual void setHeight(double height);
    virtual Rect contentBounds() const = 0; // in its own coordinates, without its clip
    Rect boundsIn(const Node2D& node) const;

    // --- Look
    virtual bool visible() const { return visible_; }
    virtual void setVisible(bool visible);
    double alpha() const { return alpha_; } // kept as written, clamped when drawn
    void setAlpha(double alpha);
    std::uint32_t color() const { return color_; } // multiplies this node's own picture
    virtual void setColor(std::uint32_t rgb);
    std::uint32_t tint() const { return tint_; } // multiplies everything down the tree
    void setTint(std::uint32_t rgb);
    std::string name;

    // --- Tree
    Sprite* parent() const { return parent_; }
    void removeFromParent();
    bool onStage() const { return onStage_; }
    bool isShown() const; // on the stage, and visible up to the root
    using ShownHandler = Handler<void(Node2D& node, bool shown)>;
    void setOnShownChange(const ShownHandler& handler);

    Point localToStage(double x, double y) const;
    Point stageToLocal(double x, double y) const;

    virtual void dispose() { removeFromParent(); }
    virtual void sclear(); // as new, for the pools

protected:
    friend class Sprite;
    friend class Renderer2D;
    virtual void draw(Renderer2D& renderer) = 0;
    Transform2D transform() const; // into the parent's coordinates
    virtual Rect clippedBounds() const { return contentBounds(); }

    double x_ = 0, y_ = 0, scaleX_ = 1, scaleY_ = 1, rotation_ = 0, alpha_ = 1;
    std::uint32_t color_ = 0xFFFFFF, tint_ = 0xFFFFFF;
    bool visible_ = true, onStage_ = false;
    Sprite* parent_ = nullptr;
    ShownHandler onShownChange_;
};

} // namespace rt
