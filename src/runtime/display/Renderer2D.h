// Draws display trees: collects their quads in order and hands them to the GPU in as few calls as their pictures allow.
#pragma once

#include "runtime/display/GlyphPages.h"
#include "runtime/display/Node2D.h"

namespace rt {

// The corners of a rectangle in a texture, as picture() takes them.
inline std::array<Point, 4> cornersOf(const Rect& part)
{
    return {{{part.x, part.y}, {part.right(), part.y}, {part.x, part.bottom()}, {part.right(), part.bottom()}}};
}

// Another number for each picture that a texture of the GPU has ever had: its names are given again.
std::uint32_t contentOf(std::uint32_t texture);

class Renderer2D
{
public:
    // --- For nodes while they draw themselves: in their own coordinates. Tint, alpha, clips and masks of everything
    // above are applied here.
    void fill(const Rect& where, std::uint32_t color, double alpha = 1);
    // Corners in pixels of the texture: top left, top right, bottom left, bottom right.
    void picture(const GpuTexture& texture, const Rect& where, const std::array<Point, 4>& corners, std::uint32_t color,
                 bool repeat = false);
    void glyphs(
        std::span<const GlyphQuad> glyphs); // a whole text; unscaled ones are moved to whole pixels, and so are sharp

    void draw(Node2D& node);
    // For the rest of this node's drawing, its children included.
    bool clip(const Rect& rect); // false when nothing is left to see
    void mask(const Texture& texture, const Transform2D& toPicture);
    void inGrey() { state_.isGrey = true; } // pictures and their tint lose all colour, but for those under a mask
    // For cards and rows of long lists. Without a graphics card all that this draws becomes one picture, as soon as it
    // looks the same for the second time, and that is drawn for as long as nothing in it changes.
    void drawWhole(const Sprite& sprite, const std::function<void()>& draw);

    // --- For the stage
    void create(); // the programs and buffers, on the present context
    void lose();
    bool isCreated() const { return vertexArray_; }
    void drawTree(Node2D& root, int width, int height);
    // The same in two steps, within one frame: for layers, of which those behind an opaque one need not be drawn.
    struct Sheet;
    Sheet collect(Node2D& root, int width, int height);
    void drawSheet(const Sheet& sheet);
    // What was painted outside of the window, in a window of that size; black around it.
    enum class Copy
    {
        smooth,
        exact,    // pixel for pixel: a software GPU does that in half the time
        toTexture // always with its highest row first, and no shade is lost
    };
    void drawCanvas(std::uint32_t texture, const Rect& where, int width, int height, Copy way = Copy::smooth);

    bool lacksPictures = false; // some that are seen are not there yet; kept until it is set back

    struct Figures
    {
        int quads = 0, calls = 0;
    };
    Figures figures; // since they were set to 0

private:
    struct Vertex
    {
        float x, y, u, v, maskU, maskV;
        std::array<std::uint8_t, 4> color; // alpha is multiplied in
        bool operator==(const Vertex&) const = default;
    };
    struct Corner
    {
        double x, y, u, v, maskU = 0, maskV = 0;
    };
    struct Polygon // a quad, and what eight cuts can make of it
    {
        std::array<Corner, 12> corners;
        std::size_t count = 0;
        void cut(double Corner::* axis, double from, double to);
        void cutAt(double Corner::* axis, double limit, double side);
    };

    enum class Kind : std::uint8_t
    {
        plain,
        picture,
        tinted, // texts too, whatever their colour, so that they share their calls
        masked,
        grey
    };
    struct Look // what one draw call has in common
    {
        Kind kind = Kind::plain;
        bool repeat = false, blend = false;
        std::uint32_t texture = 0, mask = 0;
        std::uint32_t content = 0, maskContent = 0; // of those, as contentOf tells
        bool isComing = false;                      // the texture has no picture yet
        bool isExact = false;                       // each pixel falls on one of the texture
        bool operator==(const Look&) const = default;
    };
    struct Area // of the stage
    {
        double left, top, right, bottom;
        bool operator==(const Area&) const = default;
        void add(const Area& other)
        {
            left = std::min(left, other.left), top = std::min(top, other.top);
            right = std::max(right, other.right), bottom = std::max(bottom, other.bottom);
        }
        bool holds(const Area& other) const
        {
            return left <= other.left && top <= other.top && other.right <= right && other.bottom <= bottom;
        }
        bool meets(const Area& other) const
        {
            return left < other.right && other.left < right && top < other.bottom && other.top < bottom;
        }
    };
    struct Quad
    {
        Look look;
        std::array<Vertex, 4> corners;
        Area area() const;
        bool operator==(const Quad&) const = default;
    };
    struct Batch // quads of one look, and what they cover together
    {
        Look look;
        Area area;
        std::vector<Vertex> vertices;
    };
    struct Mask
    {
        std::uint32_t texture;
        Transform2D toRegion;  // from the stage to 0..1 over the picture that the mask shows
        Transform2D toTexture; // and from there into its texture
    };
    struct State // of the node that is being drawn
    {
        Transform2D place; // to the stage
        Rect clip;         // on the stage
        double alpha = 1;
        std::uint32_t tint = 0xFFFFFF;
        int mask = -1; // of masks_
        bool isGrey = false;
    };
    using Shade = std::array<std::uint8_t, 4>;

    Shade shade(std::uint32_t color, double alpha = 1) const;
    void picture(Kind kind, const GpuTexture& texture, const Rect& where, const std::array<Point, 4>& corners,
                 const Shade& shade, bool repeat);
    void quad(Look look, const Rect& where, const std::array<Point, 4>& corners, const Shade& shade);
    void add(const Look& look, const Polygon& polygon, const Shade& shade);
    Batch& batchFor(const Look& look, const Area& area);
    void cover(const Area& area);
    static bool cutAway(const Area& covered, std::span<Vertex, 4> quad); // true when nothing is left
    static std::optional<Area> uprightArea(std::span<const Vertex, 4> quad);
    void enter(const Quad& quad);
    static std::optional<std::uint32_t> colorOverAll(const Batch& batch, const Area& stage);
    void drawBatches(std::span<const Batch> batches, int width, int height);

    // --- What stays the same for a while, as pictures of which each stands for many quads: OnePicture.cpp
    struct Part // of a picture: the empty ones between them are not drawn
    {
        Area area;
        bool isOpaque;
    };
    struct Picture
    {
        std::uint32_t texture = 0, content = 0;
        Area area{}; // in whole pixels
        std::vector<Part> parts;
    };
    struct Whole // a sprite as it looked last, from its own corner
    {
        std::vector<Quad> quads;
        Picture picture;
        std::int64_t seenAt = 0;
    };
    struct Run // of quads at the back or in front of a layer
    {
        std::size_t count = 0, least = 0; // in the picture; the same in each frame since the last choice
        Picture picture;
    };
    struct Layer // as it looked last
    {
        std::vector<Quad> quads;
        Run back, front;
        int frames = 0; // since its runs were chosen
        std::int64_t seenAt = 0;
    };
    void enterLayer(const Node2D& root, std::vector<Quad> quads);
    void chooseRuns(Layer& layer);
    Picture putTogether(std::span<const Quad> quads); // none while it lacks something
    static std::vector<Part> partsOf(std::span<const Quad> quads, const Area& area);
    void addPicture(const Picture& picture, const Point& corner);
    static void drop(Picture& picture);
    void dropUnseen(bool all);

    void growIndices(std::size_t quads);

    State state_;
    std::vector<Mask> masks_;
    std::vector<Batch> batches_;
    Area stage_{};
    bool isStageCovered_ = false;
    std::vector<Quad>* recorded_ = nullptr; // where quads go before they are entered
    bool isInWhole_ = false;
    std::unordered_map<const Node2D*, Whole> wholes_;
    std::unordered_map<const Node2D*, Layer> layers_;

    struct Program
    {
        std::uint32_t name = 0;
        int scale = -1;
    };
    std::array<Program, 5> programs_; // by kind
    std::uint32_t vertexArray_ = 0, vertexBuffer_ = 0, indexBuffer_ = 0, white_ = 0, pictureTarget_ = 0,
                  lastPicture_ = 0;
    std::array<std::uint32_t, 3> samplers_{}; // clamped, repeating, and clamped for exact copies
    std::size_t indexedQuads_ = 0;
};

struct Renderer2D::Sheet
{
    std::vector<Batch> batches;
    Area stage;
    bool isOpaque; // nothing behind it shows through
};

} // namespace rt
