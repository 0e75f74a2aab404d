// The picture of what lies behind all else in a view. While neither that nor the camera moves, a software GPU
// copies it and does not draw it again, which takes a fiftieth of the time.
#pragma once

#include "runtime/scene/DrawList.h"
#include "runtime/scene/View.h"

namespace rt::scene {

class KeptPicture
{
public:
    // Before the view is drawn: whether there is a picture of what the list has now.
    bool isKept(const View& view, const DrawList& list);
    // Into the view's window, which is open. The function draws the list's backdrop, which has to cover that window.
    void copyBack() const;
    void show(const std::function<void()>& draw);
    void lose();

private:
    struct Piece // all by which one item may come to look otherwise
    {
        Weak<Mesh> mesh;
        Matrix3D toPicture;
        Rect uvRect;
        double alpha;
        std::uint32_t picture;
        bool isLoaded;
        std::vector<Ref<Method>> methods;
        bool operator==(const Piece&) const = default;
    };
    struct Sight
    {
        std::array<double, 5> window{}; // in stage pixels, and the scale at which they are painted
        ColorTransform tint;
        std::vector<Piece> pieces;
        bool operator==(const Sight&) const = default;
    };

    using Corners = std::array<int, 4>; // left, bottom, right, top

    static Sight sightOf(const View& view, const DrawList& list);
    void keep(std::uint32_t target);
    static void copy(const Corners& from, const Corners& to, std::uint32_t boundAfter);

    Sight last_;
    bool isSame_ = false, isKept_ = false; // it was the one before, too; there is a picture of it
    std::array<int, 4> window_{};          // in that picture's pixels
    std::uint32_t framebuffer_ = 0, color_ = 0;
};

} // namespace rt::scene
