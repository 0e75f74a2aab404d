// The picture of what lies behind all else in a view. While neither that nor the camera moves, a software GPU
// copies it and does not draw it again, which takes a fiftieth of the time.
#pragma once

#include "runtime/scene/DrawList.h"
#include "runtime/scene/View.h"

namespace rt::scene {

class Backdrop
{
public:
    // Both fill the view's window, which is open. showKept does so from the kept picture, and is false when there is
    // none of what the list has now. Then show calls draw, which has to cover the window with the list's backdrop.
    bool showKept(const View& view, const DrawList& list);
    void show(const View& view, const DrawList& list, const std::function<void()>& draw);
    void lose();

private:
    struct Piece // all that decides how one item looks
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
        std::array<int, 4> window{};
        ColorTransform tint;
        std::vector<Piece> pieces;
        bool operator==(const Sight&) const = default;
    };

    using Corners = std::array<int, 4>; // left, bottom, right, top

    static Sight sightOf(const View& view, const DrawList& list);
    void keep(std::uint32_t target);
    void copyBack(std::uint32_t target) const;
    static void copy(const Corners& from, const Corners& to, std::uint32_t boundAfter);

    Sight last_;
    bool isKept_ = false; // there is a picture of the last sight
    std::uint32_t framebuffer_ = 0, color_ = 0;
};

} // namespace rt::scene
