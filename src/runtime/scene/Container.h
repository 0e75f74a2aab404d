// A node with children.
#pragma once

#include "runtime/scene/Node.h"

namespace rt::scene {

// A parent holds its children but never disposes them: whoever owns them takes them off.
class Container : public Node
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    ~Container() override;

    virtual void addChild(const Ref<Node>& child); // the last one; a child that is there moves to the end
    virtual void removeChild(const Ref<Node>& child);
    void removeAll();
    Ref<Node> childAt(int index) const; // empty outside the range
    int childCount() const { return int(children_.size()); }
    const std::vector<Ref<Node>>& children() const { return children_; } // none once disposed

    // Halts all particles below: until their next resetTime() an update moves their clock only, not the picture.
    void particleStopAnimator();

    Ref<Node> clone() const override; // with copies of its children
    void clear() override;
    void dispose() override;

protected:
    void invalidate() override;
    void addBounds(BoundsSum& sum, const Matrix3D& toSum) const override;
    void addTo(DrawList& list) override;
    void copyChildrenTo(Container& other) const;

private:
    std::vector<Ref<Node>> children_;
};

} // namespace rt::scene
