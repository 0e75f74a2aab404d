#include "runtime/scene/EdgeFilter.h"

#include "runtime/scene/View.h"

#include <GLES3/gl3.h>

namespace rt::scene {

namespace {

constexpr char vertexText[] = R"(#version 300 es
uniform bool isTurned;
out vec2 at;
void main()
{
    at = vec2(gl_VertexID % 2, gl_VertexID / 2);
    gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
    if (isTurned) at.y = 1.0 - at.y;
}
)";

// From the light around a pixel follows the way in which an edge runs through it. The pixel becomes the mean of what
// lies along that way; where the far ends meet something else, of the near ones alone.
constexpr char fragmentText[] = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
uniform vec2 pixel;
in vec2 at;
out vec4 result;

vec4 look(vec2 way) { return textureLod(picture, at + way, 0.0); }
float light(vec4 color) { return dot(color.rgb, vec3(0.299, 0.587, 0.114)); }
void main()
{
    vec2 up = pixel * vec2(0.5, 0.5), down = pixel * vec2(0.5, -0.5);
    // The corners: a and b above, c and d below, from the left to the right.
    float a = light(look(-down)), b = light(look(up)), c = light(look(-up)), d = light(look(down));
    vec4 here = look(vec2(0.0));
    float own = light(here);
    vec2 way = vec2(c + d - a - b, a + c - b - d);
    float calm = 0.03 * (a + b + c + d) + 0.008; // faint differences are no edge
    way = clamp(way / (min(abs(way.x), abs(way.y)) + calm), -8.0, 8.0) * pixel;
    vec4 before = look(way / -6.0), behind = look(way / 6.0);
    vec4 near = (here + before + behind) / 3.0;
    vec4 all = 0.5 * near + 0.25 * (look(way * -0.5) + look(way * 0.5));
    float least = min(own, min(min(a, b), min(c, d))), most = max(own, max(max(a, b), max(c, d)));
    bool isDot = (own - light(before)) * (own - light(behind)) > 0.08;
    result = isDot ? here : light(all) < least || light(all) > most ? near : all;
}
)";

} // namespace

// Where things are seen, and as much around them as the filter looks at. The whole between them would cost more than
// the things themselves.
std::vector<EdgeFilter::Window> EdgeFilter::partsOf(const Window& window, std::span<const Area> areas)
{
    constexpr int cell = 16, reach = 5; // pixels
    const auto& [left, bottom, width, height] = window;
    const int columns = (width + cell - 1) / cell, rows = (height + cell - 1) / cell;
    std::vector<char> isSeen(std::size_t(columns * rows));
    const auto cellAt = [](double place, int pixels, int more) {
        const int pixel = int((std::clamp(place, -1.0, 1.0) + 1) / 2 * pixels) + more;
        return std::clamp(pixel, 0, pixels - 1) / cell;
    };
    for (const Area& thing : areas) {
        if (thing.right < -1 || thing.left > 1 || thing.top < -1 || thing.bottom > 1) continue;
        const int from = cellAt(thing.left, width, -reach), to = cellAt(thing.right, width, reach);
        for (int row = cellAt(thing.bottom, height, -reach); row <= cellAt(thing.top, height, reach); ++row)
            std::fill_n(isSeen.begin() + row * columns + from, to - from + 1, 1);
    }

    std::vector<Window> parts;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const int first = column;
            while (column < columns && isSeen[std::size_t(row * columns + column)])
                ++column;
            if (column == first) continue;
            const int x = left + first * cell, y = bottom + row * cell;
            const int wide = std::min(column * cell, width) - first * cell, high = std::min(cell, height - row * cell);
            const auto below = std::ranges::find_if(
                parts, [&](const Window& part) { return part[0] == x && part[2] == wide && part[1] + part[3] == y; });
            if (below != parts.end())
                (*below)[3] += high;
            else
                parts.push_back({x, y, wide, high});
        }
    return parts;
}

void EdgeFilter::mark(bool isThing)
{
    glEnable(GL_STENCIL_TEST);
    glStencilMask(0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    glStencilFunc(GL_ALWAYS, isThing, 0xFF);
}

void EdgeFilter::stopMarking() { glDisable(GL_STENCIL_TEST); }

void EdgeFilter::smooth(const View& view, std::span<const Area> areas)
{
    GLint samples = 0;
    Window window{};
    glGetIntegerv(GL_SAMPLES, &samples);
    glGetIntegerv(GL_VIEWPORT, window.data());
    const bool isFullSize = window[2] == int(std::lround(view.width())); // a smaller picture is softened as a whole
    const auto parts = partsOf(window, areas);
    if (samples > 1 || !isFullSize || parts.empty()) return;
    if (!program_) {
        program_ = std::make_unique<Program>(vertexText, fragmentText);
        glGenVertexArrays(1, &noPoints_);
    }
    copy(window, parts);

    glDisable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    glEnable(GL_STENCIL_TEST);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    glStencilFunc(GL_EQUAL, 1, ~outlineBit);
    program_->use();
    program_->set("picture", 0);
    program_->set("isTurned", GpuStage::instance().hasTurnedRows());
    program_->set("pixel", glm::vec2(1.0f / float(width_), 1.0f / float(height_)));
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, copy_);
    glBindSampler(0, 0);
    glBindVertexArray(noPoints_);
    for (const auto& [left, bottom, width, height] : parts) {
        glScissor(left, bottom, width, height);
        glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
    }
    glDisable(GL_STENCIL_TEST);
    glEnable(GL_DEPTH_TEST);
    glScissor(window[0], window[1], window[2], window[3]);
}

// The copy lies in memory as the target does, which makes it a plain one.
void EdgeFilter::copy(const Window& window, const std::vector<Window>& parts)
{
    GLint target = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
    if (!framebuffer_) {
        glGenFramebuffers(1, &framebuffer_);
        glGenTextures(1, &copy_);
    }
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer_);
    if (width_ != window[2] || height_ != window[3]) {
        width_ = window[2];
        height_ = window[3];
        const GLenum format = GpuStage::instance().pixelOrder();
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, copy_);
        glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), width_, height_, 0, format, GL_UNSIGNED_BYTE, nullptr);
        for (const auto& [parameter, value] : {std::pair{GL_TEXTURE_MIN_FILTER, GL_LINEAR},
                                               {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
                                               {GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE},
                                               {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE}})
            glTexParameteri(GL_TEXTURE_2D, GLenum(parameter), value);
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, copy_, 0);
        GpuStage::instance().turnRows();
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(target));
    glDisable(GL_SCISSOR_TEST);
    for (const auto& [x, y, width, height] : parts) {
        const int left = x - window[0], bottom = y - window[1];
        glBlitFramebuffer(x, y, x + width, y + height, left, bottom, left + width, bottom + height, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
    }
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target));
}

void EdgeFilter::enlarge(const View& view, const DrawList& list)
{
    enlarged_ = {}; // the last drawing may have failed
    auto& gpu = GpuStage::instance();
    const bool hasThings = std::ranges::any_of(list.places, &DrawList::Place::isThing) && list.backdrop.empty();
    if (!mayEnlarge || !hasThings || !list.boxed.empty() || gpu.paintScale() != 1 || !gpu.isSoftware()) return;
    const double end = view.x + view.width(), foot = view.y + view.height();
    double left = end, top = foot, right = view.x, bottom = view.y, drawn = 0;
    for (const DrawList::Place& place : list.places) {
        left = std::min(left, std::floor(place.seen.x)), right = std::max(right, std::ceil(place.seen.right()));
        top = std::min(top, std::floor(place.seen.y)), bottom = std::max(bottom, std::ceil(place.seen.bottom()));
        drawn += place.seen.width * place.seen.height;
    }
    left = std::max(left, view.x), right = std::min(right, end); // what reaches out of it may be of any length
    top = std::max(top, view.y), bottom = std::min(bottom, foot);
    if (right <= left || bottom <= top) return;
    const double most = view.width() * view.height(); // a land, a whole fight or a blaze would take too long
    if ((right - left) * (bottom - top) > 0.75 * most || drawn > 1.4 * most) return;

    enlarged_ = {int(left), gpu.height() - int(bottom), int(right - left), int(bottom - top)};
    const auto& [x, y, width, height] = enlarged_;
    Window window{};
    glGetIntegerv(GL_VIEWPORT, window.data());
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target_);
    large_.fit(std::max(2 * window[2], large_.width), std::max(2 * window[3], large_.height), 1);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(target_));
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, large_.deep);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(x, y, x + width, y + height, 0, 0, 2 * width, 2 * height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, large_.deep);
    glViewport(2 * (window[0] - x), 2 * (window[1] - y), 2 * window[2], 2 * window[3]);
    glScissor(0, 0, 2 * width, 2 * height);
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void EdgeFilter::reduce()
{
    const auto [x, y, width, height] = std::exchange(enlarged_, {});
    if (!width) return;
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, GLuint(target_));
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, 2 * width, 2 * height, x, y, x + width, y + height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target_));
}

void EdgeFilter::lose()
{
    large_.free();
    glDeleteFramebuffers(1, &framebuffer_);
    glDeleteTextures(1, &copy_);
    glDeleteVertexArrays(1, &noPoints_);
    *this = {};
}

} // namespace rt::scene
