// A picture of what stays the same in a view for a while. As long as neither that nor the camera moves, a software GPU
// copies it and does not draw it again, which takes a fiftieth of the time.
#pragma once

#include "runtime/scene/Surface.h"
#include "runtime/scene/View.h"

namespace rt::scene {

class KeptPicture
{
public:
    enum Kind
    {
        flat, // for what lies behind all else
        deep  // with the depth: others stand before and behind it
    };
    explicit KeptPicture(Kind kind) : kind_(kind) {}

    // Before the view is drawn. These items of its list are all that the picture is to show, on one colour. They have
    // no skeleton, no particles and no light. A view without any leaves the picture to the next: often a figure stands
    // before the map in a view of its own.
    void follow(const View& view, const DrawList& list, const std::vector<DrawList::Item>& items);
    bool isSame() const { return hasItems_ && isSame_; } // they looked so the last time, too
    bool isKept() const { return hasItems_ && isKept_; } // there is a picture of them

    void copyBack() const; // into the view's window, which is open
    void show(const std::function<void()>& draw);
    void lose();

private:
    struct Piece
    {
        Matrix3D toPicture;
        Surface surface;
        bool operator==(const Piece&) const = default;
    };
    struct Sight
    {
        std::array<double, 5> window{}; // in stage pixels from the lower left, and the scale at which they are painted
        ColorTransform tint;
        double backgroundAlpha = 0;
        std::uint32_t background = 0;
        std::vector<Piece> pieces;
        bool operator==(const Sight&) const = default;
    };

    using Corners = std::array<int, 4>; // left, bottom, right, top

    static Sight sightOf(const View& view, const DrawList& list, const std::vector<DrawList::Item>& items);
    void keep(std::uint32_t target);
    void copy(const Corners& from, const Corners& to, std::uint32_t boundAfter) const;

    Kind kind_;
    Sight last_;
    bool hasItems_ = false, isSame_ = false, isKept_ = false;
    std::array<int, 4> window_{}; // in that picture's pixels
    std::uint32_t framebuffer_ = 0, color_ = 0, depth_ = 0;
};

} // namespace rt::scene
