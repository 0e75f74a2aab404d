// Renderer2D's pictures of what stays the same for a while: cards and rows of lists, and all that lies behind or before
// whatever moves in a layer. A software GPU spends its time on pixels, and most of a window are ten quads on each
// other.
#include "runtime/app/App.h"
#include "runtime/display/GpuStage.h"

#include <GLES3/gl3.h>

namespace rt {

namespace {

constexpr int framesToChoose = 8;
constexpr std::size_t leastQuads = 4; // in a run that is worth a picture
constexpr int cell = 16;              // pixels

} // namespace

// --- Sprites

void Renderer2D::drawWhole(const Sprite& sprite, const std::function<void()>& draw)
{
    if (isInWhole_ || !recorded_ || state_.mask >= 0) return draw();

    // From its corner it looks the same wherever it stands, and also where a part of it is out of view.
    constexpr double far = 1e6;
    const State own = state_;
    const Point corner{std::round(state_.place.tx), std::round(state_.place.ty)};
    state_.place.tx -= corner.x;
    state_.place.ty -= corner.y;
    state_.clip = {-far, -far, 2 * far, 2 * far};
    std::vector<Quad> quads;
    auto* outside = std::exchange(recorded_, &quads);
    isInWhole_ = true;
    draw();
    isInWhole_ = false;
    recorded_ = outside;
    state_ = own;

    Whole& whole = wholes_[&sprite];
    whole.seenAt = App::instance().now();
    if (whole.quads != quads) {
        drop(whole.picture);
        whole.quads = std::move(quads);
    } else if (!whole.picture.texture) {
        whole.picture = putTogether(whole.quads);
    }
    if (whole.picture.texture) return addPicture(whole.picture, corner);
    for (const Quad& quad : whole.quads) {
        Polygon polygon;
        for (const Vertex& one : quad.corners)
            polygon.corners[polygon.count++] = {one.x + corner.x, one.y + corner.y, one.u, one.v, one.maskU, one.maskV};
        polygon.cut(&Corner::x, state_.clip.x, state_.clip.right());
        polygon.cut(&Corner::y, state_.clip.y, state_.clip.bottom());
        if (polygon.count > 2) add(quad.look, polygon, quad.corners[0].color);
    }
}

// --- Layers

void Renderer2D::enterLayer(const Node2D& root, std::vector<Quad> quads)
{
    Layer& layer = layers_[&root];
    layer.seenAt = App::instance().now();
    const auto same = [](auto one, auto end, auto other, auto otherEnd) {
        return std::size_t(std::mismatch(one, end, other, otherEnd).first - one);
    };
    const auto& last = layer.quads;
    layer.back.least = std::min(layer.back.least, same(quads.begin(), quads.end(), last.begin(), last.end()));
    layer.front.least = std::min(layer.front.least, same(quads.rbegin(), quads.rend(), last.rbegin(), last.rend()));
    layer.quads = std::move(quads);
    for (Run* run : {&layer.back, &layer.front})
        if (run->least < run->count) {
            drop(run->picture);
            run->count = 0;
        }
    if (layer.back.count + layer.front.count > layer.quads.size()) {
        drop(layer.front.picture);
        layer.front.count = 0;
    }
    if (++layer.frames == framesToChoose) chooseRuns(layer);

    std::span<const Quad> rest(layer.quads);
    if (layer.back.count) addPicture(layer.back.picture, {});
    for (const Quad& quad : rest.subspan(layer.back.count, rest.size() - layer.back.count - layer.front.count))
        enter(quad);
    if (layer.front.count) addPicture(layer.front.picture, {});
}

// A run that has grown a little keeps its picture.
void Renderer2D::chooseRuns(Layer& layer)
{
    const std::span<const Quad> quads(layer.quads);
    const std::size_t back = std::min(layer.back.least, quads.size());
    const std::size_t front = std::min(layer.front.least, quads.size() - back);
    if (back + front > layer.back.count + layer.front.count + quads.size() / 4) {
        const auto renew = [&](Run& run, std::span<const Quad> part) {
            drop(run.picture);
            if (part.size() >= leastQuads) run.picture = putTogether(part);
            run.count = run.picture.texture ? part.size() : 0;
        };
        renew(layer.back, quads.first(back));
        renew(layer.front, quads.last(front));
    }
    layer.back.least = layer.front.least = quads.size();
    layer.frames = 0;
}

// --- Pictures

Renderer2D::Picture Renderer2D::putTogether(std::span<const Quad> quads)
{
    if (quads.empty() || !isCreated()) return {};
    if (std::ranges::any_of(quads, [](const Quad& quad) { return quad.look.isComing; })) return {};
    Area area = quads[0].area();
    for (const Quad& quad : quads)
        area.add(quad.area());
    area = {std::floor(area.left), std::floor(area.top), std::ceil(area.right), std::ceil(area.bottom)};
    const int width = int(area.right - area.left), height = int(area.bottom - area.top);
    if (std::min(width, height) < 1 || std::max(width, height) > GpuTexture::largestSide) return {};

    const Figures counted = figures;
    auto outside = std::exchange(batches_, {});
    const bool wasCovered = isStageCovered_;
    for (Quad quad : quads) {
        for (Vertex& one : quad.corners) {
            one.x -= float(area.left);
            one.y = float(area.bottom) - one.y; // its top row comes first, as in all other textures
        }
        enter(quad);
    }
    isStageCovered_ = wasCovered;
    batches_.swap(outside);

    GLint target = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
    if (!pictureTarget_) glGenFramebuffers(1, &pictureTarget_);
    Picture picture{.content = ++lastPicture_, .area = area, .parts = partsOf(quads, area)};
    const GLenum order = GpuStage::instance().pixelOrder();
    glActiveTexture(GL_TEXTURE0);
    glGenTextures(1, &picture.texture);
    glBindTexture(GL_TEXTURE_2D, picture.texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(order), width, height, 0, order, GL_UNSIGNED_BYTE, nullptr);
    glBindFramebuffer(GL_FRAMEBUFFER, pictureTarget_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture.texture, 0);
    glViewport(0, 0, width, height);
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    GlyphPages::instance().upload();
    drawBatches(outside, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target));
    figures = counted;
    return picture;
}

// The cells that anything lies in, as few rectangles. Wherever something opaque fills a cell, all of it is opaque.
std::vector<Renderer2D::Part> Renderer2D::partsOf(std::span<const Quad> quads, const Area& area)
{
    enum Fill : char
    {
        empty,
        some,
        full
    };
    const int columns = int(area.right - area.left + cell - 1) / cell;
    const int rows = int(area.bottom - area.top + cell - 1) / cell;
    std::vector<Fill> cells(std::size_t(columns * rows), empty);
    const auto areaOf = [&](int column, int row, int wide) {
        const double left = area.left + column * cell, top = area.top + row * cell;
        return Area{left, top, std::min(left + wide * cell, area.right), std::min(top + cell, area.bottom)};
    };
    for (const Quad& quad : quads) {
        const Area own = quad.area();
        const bool isOpaque = !quad.look.blend && uprightArea(quad.corners);
        const auto cellAt = [](double place, int count) { return std::clamp(int(place) / cell, 0, count - 1); };
        for (int row = cellAt(own.top - area.top, rows); row <= cellAt(own.bottom - area.top, rows); ++row)
            for (int column = cellAt(own.left - area.left, columns); column <= cellAt(own.right - area.left, columns);
                 ++column)
            {
                Fill& fill = cells[std::size_t(row * columns + column)];
                fill = std::max(fill, isOpaque && own.holds(areaOf(column, row, 1)) ? full : some);
            }
    }

    std::vector<Part> parts;
    for (int row = 0; row < rows; ++row)
        for (int column = 0, end = 0; column < columns; column = end) {
            const Fill fill = cells[std::size_t(row * columns + column)];
            for (end = column; end < columns && cells[std::size_t(row * columns + end)] == fill; ++end) {
            }
            if (fill == empty) continue;
            const Area run = areaOf(column, row, end - column);
            const auto above = std::ranges::find_if(parts, [&](const Part& part) {
                return part.isOpaque == (fill == full) && part.area.left == run.left && part.area.right == run.right &&
                       part.area.bottom == run.top;
            });
            if (above != parts.end())
                above->area.bottom = run.bottom;
            else
                parts.push_back({run, fill == full});
        }
    return parts;
}

void Renderer2D::addPicture(const Picture& picture, const Point& corner)
{
    const auto& [left, top, right, bottom] = picture.area;
    for (const auto& [area, isOpaque] : picture.parts) {
        Polygon polygon;
        for (const auto& [x, y] : {std::pair{area.left, area.top},
                                   {area.right, area.top},
                                   {area.right, area.bottom},
                                   {area.left, area.bottom}})
            polygon.corners[polygon.count++] = {x + corner.x, y + corner.y, (x - left) / (right - left),
                                                (y - top) / (bottom - top)};
        polygon.cut(&Corner::x, state_.clip.x, state_.clip.right());
        polygon.cut(&Corner::y, state_.clip.y, state_.clip.bottom());
        const Look look{.kind = Kind::picture,
                        .blend = !isOpaque,
                        .texture = picture.texture,
                        .content = picture.content,
                        .isExact = true};
        if (polygon.count > 2) add(look, polygon, {255, 255, 255, 255});
    }
}

void Renderer2D::drop(Picture& picture)
{
    if (picture.texture) glDeleteTextures(1, &picture.texture);
    picture = {};
}

void Renderer2D::dropUnseen(bool all)
{
    constexpr int patience = 1000; // ms, for what may come back into view
    const auto now = App::instance().now();
    const auto isUnseen = [&](const auto& entry) { return all || now - entry.second.seenAt > patience; };
    for (auto& entry : wholes_)
        if (isUnseen(entry)) drop(entry.second.picture);
    for (auto& entry : layers_)
        for (Run* run : {&entry.second.back, &entry.second.front})
            if (isUnseen(entry)) drop(run->picture);
    std::erase_if(wholes_, isUnseen);
    std::erase_if(layers_, isUnseen);
}

} // namespace rt
