// A node with children.
#pragma once

#include "runtime/display/Node2D.h"

namespace rt {

class Image;
class Texture;

// A parent holds its children but never disposes them: whoever owns them takes them off and gives them back.
class Sprite : public Node2D
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    Sprite();
    ~Sprite() override;

    void addChild(const Ref<Node2D>& child);               // on top; a child that is there moves up in silence
    void insertChild(const Ref<Node2D>& child, int index); // 0 is the back; outside the range means the top
    void insertBelow(const Ref<Node2D>& child, const Node2D& sibling);
    void removeChild(const Ref<Node2D>& child);
    void removeAll();
    int indexOf(const Node2D& child) const; // -1 if absent
    Ref<Node2D> childAt(int index) const;   // none outside the range
    int childCount() const { return int(children_.size()); }
    const std::vector<Ref<Node2D>>& children() const { return children_; }

    // In own coordinates. It also cuts the bounds, so that a frame around a scroll area keeps its height.
    void setClipRect(const std::optional<Rect>& clip);
    const std::optional<Rect>& clipRect() const { return clip_; }

    // Shows this sprite only where the picture has alpha. The image's texture, place and size are taken at the call, in
    // this sprite's coordinates: one image serves many sprites. Null removes the mask.
    void setMask(const Image* image);

    Rect contentBounds() const override;
    void reSprite() { resetPlaceAndLook(); }
    void sclear() override;

    // For layers and the overlay: this sprite is a top of the stage, or is one no more.
    void setStageRoot(bool isRoot);
    void sendFrame(); // the "frame" event, to everything below as well

protected:
    friend class Node2D;
    friend class Renderer2D;
    void draw(Renderer2D& renderer) override;
    virtual void drawContent(Renderer2D&) {} // what stands beneath the children, within clip and mask
    Rect clippedBounds() const override;
    // A class whose size does not come from its children overrides this and contentBounds().
    void addBounds(Extent& extent, const Transform2D& place) const override;

    struct Mask
    {
        Ref<Texture> texture;
        Transform2D toPicture; // from this sprite's coordinates to 0..1 over the full picture
    };
    std::vector<Ref<Node2D>> children_;
    std::optional<Rect> clip_;
    std::optional<Mask> mask_;

private:
    void changeStage(bool onStage, Nodes& changed) override;
    void collectShownHandlers(Nodes& nodes) override;
    int shownHandlers() const override { return Node2D::shownHandlers() + shownHandlersBelow_; }
    void collectFrameListeners(Nodes& nodes) override;
    void countShownHandlers(int change);
    bool isWithin(const Node2D& node) const;
    void enter(const Ref<Node2D>& child, int index);

    int shownHandlersBelow_ = 0; // subtrees in which nobody asks are skipped
};

} // namespace rt
