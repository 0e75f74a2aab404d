#include "runtime/display/Renderer2D.h"

#include "runtime/display/GpuStage.h"
#include "runtime/display/Sprite.h"

#include <GLES3/gl3.h>

namespace rt {

namespace {

constexpr std::uint32_t neutral = 0xFFFFFF;
constexpr std::size_t openBatches = 8;   // the last ones, which quads may still join
constexpr double leastCover = 200 * 200; // pixels: beneath less it does not pay to look for what is hidden

constexpr const char* vertexShader = R"(
layout(location = 0) in vec4 place; // on the stage, in the texture
layout(location = 1) in vec2 maskPlace;
layout(location = 2) in vec4 color;
uniform vec2 scale;
SHADING out vec4 shade;
out vec2 inTexture;
out vec2 inMask;
void main()
{
    gl_Position = vec4(place.x * scale.x - 1.0, 1.0 - place.y * scale.y, 0.0, 1.0);
    shade = color;
    inTexture = place.zw;
    inMask = maskPlace;
}
)";

// By kind. Pixels cost far more than draw calls, above all where a shader has to choose. Software GPUs draw upright
// pictures row by row, in half the time, unless the colour is "flat"; and under a mask they lose a part of them.
constexpr struct
{
    const char *shading, *color;
} kinds[]{{"", "shade"},
          {"", "texture(picture, inTexture)"},
          {"", "shade * texture(picture, inTexture)"},
          {"flat", "shade * texture(picture, inTexture) * texture(mask, inMask).a"},
          {"", "vec4(vec3(dot(texture(picture, inTexture).rgb, vec3(0.3, 0.59, 0.11)) * max(shade.r, max(shade.g, "
               "shade.b))), shade.a * texture(picture, inTexture).a)"}};

constexpr const char* fragmentShader = R"(
SHADING in vec4 shade;
in vec2 inTexture;
in vec2 inMask;
uniform sampler2D picture;
uniform sampler2D mask;
out vec4 pixel;
void main()
{
    pixel = COLOR;
}
)";

GLuint compile(GLenum type, const std::string& source)
{
    const GLuint shader = glCreateShader(type);
    // Of less precision a software GPU makes more work: it converts each colour to and fro.
    const std::string whole = "#version 300 es\nprecision highp float;\nprecision highp sampler2D;\n" + source;
    const char* text = whole.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    return shader;
}

GLuint link(const std::string& shading, const std::string& color)
{
    const GLuint program = glCreateProgram();
    const std::string begin = "#define SHADING " + shading + "\n#define COLOR " + color + "\n";
    for (const GLuint shader :
         {compile(GL_VERTEX_SHADER, begin + vertexShader), compile(GL_FRAGMENT_SHADER, begin + fragmentShader)})
    {
        glAttachShader(program, shader);
        glDeleteShader(shader); // once the program goes
    }
    glLinkProgram(program);
    GLint isLinked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
    if (isLinked) return program;
    std::array<char, 1000> log{};
    glGetProgramInfoLog(program, GLsizei(log.size()), nullptr, log.data());
    glDeleteProgram(program);
    throw Error(std::string("a GPU program cannot be built: ") + log.data());
}

void setStates()
{
    for (const GLenum off : {GL_DEPTH_TEST, GL_STENCIL_TEST, GL_SCISSOR_TEST, GL_CULL_FACE})
        glDisable(off);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glBlendEquation(GL_FUNC_ADD);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

std::uint32_t product(std::uint32_t one, std::uint32_t other)
{
    if ((one & neutral) == neutral) return other;
    if ((other & neutral) == neutral) return one;
    std::uint32_t result = 0;
    for (int shift = 0; shift < 24; shift += 8)
        result |= ((one >> shift & 0xFF) * (other >> shift & 0xFF) + 127) / 255 << shift;
    return result;
}

} // namespace

// --- Walking the tree

void Renderer2D::drawTree(Node2D& root, int width, int height) { drawSheet(collect(root, width, height)); }

Renderer2D::Sheet Renderer2D::collect(Node2D& root, int width, int height)
{
    dropUnseen(false);
    stage_ = {0, 0, double(width), double(height)};
    isStageCovered_ = isInWhole_ = false;
    recorded_ = nullptr;
    batches_.clear();
    masks_.clear();
    state_ = {};
    state_.clip = {0, 0, double(width), double(height)};
    if (GpuStage::instance().isSoftware()) {
        std::vector<Quad> quads;
        recorded_ = &quads;
        draw(root);
        recorded_ = nullptr;
        enterLayer(root, std::move(quads));
    } else {
        draw(root);
    }
    std::erase_if(batches_, [](const Batch& batch) { return batch.vertices.empty(); });
    return {std::move(batches_), stage_, isStageCovered_};
}

void Renderer2D::draw(Node2D& node)
{
    if (!node.visible_ || node.alpha_ <= 0) return;
    const State outer = state_;
    state_.place = outer.place * node.transform();
    state_.alpha *= std::min(node.alpha_, 1.0);
    state_.tint = product(node.tint_, outer.tint);
    node.draw(*this);
    state_ = outer;
}

bool Renderer2D::clip(const Rect& rect)
{
    const Rect box = rect.width > 0 && rect.height > 0 ? state_.place.boundsOf(rect) : Rect{};
    Rect& clip = state_.clip;
    const double left = std::max(clip.x, box.x), top = std::max(clip.y, box.y);
    clip = {left, top, std::min(clip.right(), box.right()) - left, std::min(clip.bottom(), box.bottom()) - top};
    return clip.width > 0 && clip.height > 0;
}

void Renderer2D::mask(const Texture& texture, const Transform2D& toPicture)
{
    const GpuTexture* root = texture.ready() ? texture.root() : nullptr;
    if (!root || !root->glName()) return;
    const auto region = texture.region();
    const Rect part = region.shareOfFrame();
    const Transform2D toRegion{1 / part.width, 0, 0, 1 / part.height, -part.x / part.width, -part.y / part.height};
    const Point start = region.at(0, 0), right = region.at(1, 0), down = region.at(0, 1);
    const double u = 1 / root->width(), v = 1 / root->height();
    masks_.push_back({root->glName(), toRegion * toPicture * state_.place.inverse(),
                      Transform2D{(right.x - start.x) * u, (right.y - start.y) * v, (down.x - start.x) * u,
                                  (down.y - start.y) * v, start.x * u, start.y * v}});
    state_.mask = int(masks_.size()) - 1;
}

// --- What nodes draw

Renderer2D::Shade Renderer2D::shade(std::uint32_t color, double alpha) const
{
    const std::uint32_t mixed = product(color, state_.tint);
    const double all = alpha * state_.alpha;
    const auto part = [&](std::uint32_t value) { return std::uint8_t(value * all + 0.5); };
    return {part(mixed >> 16 & 0xFF), part(mixed >> 8 & 0xFF), part(mixed & 0xFF), part(255)};
}

void Renderer2D::fill(const Rect& where, std::uint32_t color, double alpha)
{
    quad({}, where, {}, shade(color, alpha));
}

void Renderer2D::picture(const GpuTexture& texture, const Rect& where, const std::array<Point, 4>& corners,
                         std::uint32_t color, bool repeat)
{
    if (const auto plain = texture.color(); plain && texture.isDataUploaded())
        return quad({}, where, {}, shade(product(color, *plain & neutral), (*plain >> 24) / 255.0));
    const Shade tint = shade(color);
    const bool isTinted = std::ranges::count(tint, 255) < 4;
    picture(state_.isGrey ? Kind::grey
            : isTinted    ? Kind::tinted
                          : Kind::picture,
            texture, where, corners, tint, repeat);
}

void Renderer2D::picture(Kind kind, const GpuTexture& texture, const Rect& where, const std::array<Point, 4>& corners,
                         const Shade& shade, bool repeat)
{
    if (!texture.glName()) return;
    const double u = 1 / texture.width(), v = 1 / texture.height();
    std::array<Point, 4> shares;
    for (std::size_t i = 0; i < 4; ++i)
        shares[i] = {corners[i].x * u, corners[i].y * v};
    quad({.kind = kind,
          .repeat = repeat,
          .blend = texture.hasAlpha(),
          .texture = texture.glName(),
          .content = contentOf(texture.glName()),
          .isComing = !texture.isDataUploaded()},
         where, shares, shade);
}

void Renderer2D::glyphs(std::span<const GlyphQuad> glyphs)
{
    Transform2D& place = state_.place;
    const Transform2D exact = place;
    if (place.a == 1 && place.b == 0 && place.c == 0 && place.d == 1) {
        constexpr double half = 0.5 + 1e-6; // a sum that should end in a half may fall a little short of it
        place.tx = std::floor(place.tx + half);
        place.ty = std::floor(place.ty + half);
    }
    for (const GlyphQuad& glyph : glyphs)
        if (glyph.texture)
            picture(Kind::tinted, *glyph.texture, glyph.where, cornersOf(glyph.source), shade(glyph.color), false);
    place = exact;
}

// --- Collecting quads

void Renderer2D::quad(Look look, const Rect& where, const std::array<Point, 4>& corners, const Shade& shade)
{
    if (shade[3] == 0) return;
    const Transform2D& place = state_.place;
    const Point start = place(where.x, where.y);
    const Point across{place.a * where.width, place.b * where.width};
    const Point down{place.c * where.height, place.d * where.height};
    Polygon polygon;
    polygon.count = 4;
    auto& corner = polygon.corners;
    corner[0] = {start.x, start.y, corners[0].x, corners[0].y};
    corner[1] = {start.x + across.x, start.y + across.y, corners[1].x, corners[1].y};
    corner[2] = {start.x + across.x + down.x, start.y + across.y + down.y, corners[3].x, corners[3].y};
    corner[3] = {start.x + down.x, start.y + down.y, corners[2].x, corners[2].y};

    const Rect& clip = state_.clip;
    polygon.cut(&Corner::x, clip.x, clip.right());
    polygon.cut(&Corner::y, clip.y, clip.bottom());
    look.blend |= shade[3] != 255;
    if (state_.mask >= 0) {
        const Mask& mask = masks_[std::size_t(state_.mask)];
        for (std::size_t i = 0; i < polygon.count; ++i) {
            const Point inRegion = mask.toRegion(corner[i].x, corner[i].y);
            corner[i].maskU = inRegion.x;
            corner[i].maskV = inRegion.y;
        }
        polygon.cut(&Corner::maskU, 0, 1);
        polygon.cut(&Corner::maskV, 0, 1);
        for (std::size_t i = 0; i < polygon.count; ++i) {
            const Point inTexture = mask.toTexture(corner[i].maskU, corner[i].maskV);
            corner[i].maskU = inTexture.x;
            corner[i].maskV = inTexture.y;
        }
        look.kind = Kind::masked;
        look.blend = true;
        if (!look.texture) look.texture = white_;
        look.mask = mask.texture;
        look.maskContent = contentOf(mask.texture);
    }
    if (polygon.count > 2) add(look, polygon, shade);
}

// Most quads lie wholly inside or outside, which is seen at once.
void Renderer2D::Polygon::cut(double Corner::* axis, double from, double to)
{
    double least = std::numeric_limits<double>::infinity(), most = -least;
    for (std::size_t i = 0; i < count; ++i) {
        least = std::min(least, corners[i].*axis);
        most = std::max(most, corners[i].*axis);
    }
    if (!(most > from && least < to)) {
        count = 0;
        return;
    }
    if (least < from) cutAt(axis, from, 1);
    if (most > to) cutAt(axis, to, -1);
}

void Renderer2D::Polygon::cutAt(double Corner::* axis, double limit, double side)
{
    const Polygon whole = *this;
    count = 0;
    for (std::size_t i = 0; i < whole.count; ++i) {
        const Corner &from = whole.corners[i], &to = whole.corners[(i + 1) % whole.count];
        const double here = (from.*axis - limit) * side, there = (to.*axis - limit) * side;
        if (here >= 0) corners[count++] = from;
        if (!(here * there < 0)) continue;
        const double share = here / (here - there);
        const auto between = [&](double Corner::* field) { return from.*field + (to.*field - from.*field) * share; };
        Corner& crossing = corners[count++];
        crossing = {between(&Corner::x), between(&Corner::y),     between(&Corner::u),
                    between(&Corner::v), between(&Corner::maskU), between(&Corner::maskV)};
        crossing.*axis = limit;
    }
}

void Renderer2D::add(const Look& look, const Polygon& polygon, const Shade& shade)
{
    const auto vertex = [&](std::size_t i) {
        const Corner& corner = polygon.corners[std::min(i, polygon.count - 1)];
        return Vertex{float(corner.x),
                      float(corner.y),
                      float(corner.u),
                      float(corner.v),
                      float(corner.maskU),
                      float(corner.maskV),
                      shade};
    };
    for (std::size_t i = 1; i + 1 < polygon.count; i += 2) { // a fan of quads
        const Quad quad{look, {vertex(0), vertex(i), vertex(i + 1), vertex(i + 2)}};
        if (recorded_)
            recorded_->push_back(quad);
        else
            enter(quad);
    }
}

Renderer2D::Area Renderer2D::Quad::area() const
{
    Area area{corners[0].x, corners[0].y, corners[0].x, corners[0].y};
    for (const Vertex& one : std::span(corners).subspan(1))
        area.add({one.x, one.y, one.x, one.y});
    return area;
}

void Renderer2D::enter(const Quad& quad)
{
    const Area area = quad.area();
    if (!quad.look.blend && (area.right - area.left) * (area.bottom - area.top) >= leastCover &&
        uprightArea(quad.corners))
        cover(area);
    auto& vertices = batchFor(quad.look, area).vertices;
    vertices.insert(vertices.end(), quad.corners.begin(), quad.corners.end());
    ++figures.quads;
}

// The earliest of the open batches with this look above which nothing lies in the way. So a list whose rows alternate
// pictures and texts takes a few calls, not a few for each row.
Renderer2D::Batch& Renderer2D::batchFor(const Look& look, const Area& area)
{
    Batch* found = nullptr;
    for (std::size_t i = batches_.size(); i > 0 && batches_.size() - i < openBatches; --i) {
        Batch& batch = batches_[i - 1];
        if (batch.look == look) found = &batch;
        if (batch.area.meets(area)) break;
    }
    if (!found) return batches_.emplace_back(Batch{look, area, {}});
    found->area.add(area);
    return *found;
}

// --- What lies beneath something opaque. A software GPU spends as long on a hidden pixel as on one that shows.

void Renderer2D::cover(const Area& area)
{
    const Area covered{std::ceil(area.left), std::ceil(area.top), std::floor(area.right), std::floor(area.bottom)};
    isStageCovered_ |= covered.holds(stage_);
    for (Batch& batch : batches_) {
        if (!batch.area.meets(covered)) continue;
        auto kept = batch.vertices.begin();
        for (auto quad = kept; quad != batch.vertices.end(); quad += 4)
            if (!cutAway(covered, std::span<Vertex, 4>(quad, 4)))
                kept = kept == quad ? quad + 4 : std::copy_n(quad, 4, kept);
        batch.vertices.erase(kept, batch.vertices.end());
    }
}

// Of an upright quad also one end, where that is hidden over its whole breadth.
bool Renderer2D::cutAway(const Area& covered, std::span<Vertex, 4> quad)
{
    const auto isHidden = [&](const Vertex& one) { return covered.holds({one.x, one.y, one.x, one.y}); };
    const auto hidden = std::ranges::count_if(quad, isHidden);
    if (hidden != 2 || !uprightArea(quad)) return hidden == 4;

    const std::array<Vertex, 4> whole{quad[0], quad[1], quad[2], quad[3]};
    for (std::size_t i = 0; i < 4; ++i) {
        if (!isHidden(whole[i])) continue;
        const Vertex &from = whole[i], &to = whole[(i + (isHidden(whole[(i + 1) % 4]) ? 3 : 1)) % 4];
        const auto x = float(std::clamp<double>(to.x, covered.left, covered.right));
        const auto y = float(std::clamp<double>(to.y, covered.top, covered.bottom));
        const float share = from.x != to.x ? (x - from.x) / (to.x - from.x) : (y - from.y) / (to.y - from.y);
        for (const auto field : {&Vertex::u, &Vertex::v, &Vertex::maskU, &Vertex::maskV})
            quad[i].*field = std::lerp(from.*field, to.*field, share);
        quad[i].x = x;
        quad[i].y = y;
    }
    return false;
}

std::optional<Renderer2D::Area> Renderer2D::uprightArea(std::span<const Vertex, 4> quad)
{
    for (std::size_t i = 0; i < 4; ++i)
        if ((quad[i].x == quad[(i + 1) % 4].x) == (quad[i].y == quad[(i + 1) % 4].y)) return {};
    const auto [left, right] = std::minmax(quad[0].x, quad[2].x);
    const auto [top, bottom] = std::minmax(quad[0].y, quad[2].y);
    return Area{left, top, right, bottom};
}

// --- Drawing what was collected

// Of a batch that is nothing else, since a stage is cheaper cleared than drawn on.
std::optional<std::uint32_t> Renderer2D::colorOverAll(const Batch& batch, const Area& stage)
{
    if (batch.look != Look() || batch.vertices.size() != 4) return {};
    const auto area = uprightArea(std::span(batch.vertices).first<4>());
    if (!area || !area->holds(stage)) return {};
    const auto& [red, green, blue, alpha] = batch.vertices[0].color;
    return 0xFF000000 | std::uint32_t(red) << 16 | std::uint32_t(green) << 8 | blue;
}

void Renderer2D::drawSheet(const Sheet& sheet)
{
    GlyphPages::instance().upload();
    std::span<const Batch> batches = sheet.batches;
    lacksPictures |= std::ranges::any_of(batches, [](const Batch& batch) { return batch.look.isComing; });
    if (batches.empty() || !isCreated()) return;
    const int width = int(sheet.stage.right), height = int(sheet.stage.bottom);
    if (const auto color = colorOverAll(batches.front(), sheet.stage)) {
        GpuStage::instance().coverWith(*color);
        batches = batches.subspan(1);
        ++figures.calls;
    }
    if (batches.empty()) return;
    GpuStage::instance().setViewport(0, 0, width, height, false);
    drawBatches(batches, width, height);
}

void Renderer2D::drawBatches(std::span<const Batch> batches, int width, int height)
{
    setStates();
    glBindVertexArray(vertexArray_);
    std::size_t count = 0;
    for (const Batch& batch : batches)
        count += batch.vertices.size();
    growIndices(count / 4);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(count * sizeof(Vertex)), nullptr, GL_STREAM_DRAW);
    std::size_t filled = 0;
    for (const Batch& batch : batches) {
        const std::size_t size = batch.vertices.size() * sizeof(Vertex);
        glBufferSubData(GL_ARRAY_BUFFER, GLintptr(std::exchange(filled, filled + size)), GLsizeiptr(size),
                        batch.vertices.data());
    }

    std::size_t first = 0;
    for (const auto& [look, area, own] : batches) {
        const Program& program = programs_[std::size_t(look.kind)];
        glUseProgram(program.name);
        glUniform2f(program.scale, 2 / float(width), 2 / float(height));
        if (look.blend)
            glEnable(GL_BLEND);
        else
            glDisable(GL_BLEND);
        if (look.mask) {
            glActiveTexture(GL_TEXTURE1);
            glBindTexture(GL_TEXTURE_2D, look.mask);
            glBindSampler(1, samplers_[0]);
        }
        if (look.texture) {
            glActiveTexture(GL_TEXTURE0);
            glBindTexture(GL_TEXTURE_2D, look.texture);
            glBindSampler(0, samplers_[look.isExact && GpuStage::instance().paintScale() == 1 ? 2 : look.repeat]);
        }
        glDrawElements(GL_TRIANGLES, GLsizei(own.size() / 4 * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(first / 4 * 6 * sizeof(std::uint32_t)));
        first += own.size();
        ++figures.calls;
    }
    glBindVertexArray(0); // so that nobody changes it by accident
    glBindSampler(0, 0);
    glBindSampler(1, 0);
}

void Renderer2D::drawCanvas(std::uint32_t texture, const Rect& where, int width, int height, Copy way)
{
    const Area window{0, 0, double(width), double(height)}, picture{where.x, where.y, where.right(), where.bottom()};
    const bool isForTexture = way == Copy::toTexture;
    const float first = isForTexture || GpuStage::instance().hasTurnedRows() ? 0 : 1, last = 1 - first;
    const auto quad = [&](const Area& area, std::uint8_t light) {
        const Shade shade{light, light, light, 255};
        const auto left = float(area.left), top = float(area.top), right = float(area.right),
                   bottom = float(area.bottom);
        return std::vector<Vertex>{{left, top, 0, first, 0, 0, shade},
                                   {right, top, 1, first, 0, 0, shade},
                                   {right, bottom, 1, last, 0, 0, shade},
                                   {left, bottom, 0, last, 0, 0, shade}};
    };
    Sheet sheet{{}, window, true};
    if (!picture.holds(window)) sheet.batches.push_back({{}, window, quad(window, 0)});
    // Row by row, as software GPUs draw plain pictures, each copy of a copy would be darker.
    const Look plain{.kind = Kind::picture, .texture = texture, .isExact = way == Copy::exact},
        masked{.kind = Kind::masked, .texture = texture, .mask = white_};
    sheet.batches.push_back({isForTexture ? masked : plain, picture, quad(picture, 255)});
    const Figures ofThePicture = figures;
    drawSheet(sheet);
    figures = ofThePicture;
}

// The same for every frame: two triangles for each quad.
void Renderer2D::growIndices(std::size_t quads)
{
    if (quads <= indexedQuads_) return;
    indexedQuads_ = std::max(quads, indexedQuads_ * 2);
    std::vector<std::uint32_t> indices;
    indices.reserve(indexedQuads_ * 6);
    for (std::uint32_t first = 0; first < indexedQuads_ * 4; first += 4)
        for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3})
            indices.push_back(first + corner);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(std::uint32_t)), indices.data(),
                 GL_STATIC_DRAW);
}

void Renderer2D::create()
{
    for (std::size_t kind = 0; kind < programs_.size(); ++kind) {
        const GLuint program = link(kinds[kind].shading, kinds[kind].color);
        programs_[kind] = {program, glGetUniformLocation(program, "scale")};
        glUseProgram(program);
        glUniform1i(glGetUniformLocation(program, "picture"), 0);
        glUniform1i(glGetUniformLocation(program, "mask"), 1);
    }
    glGenSamplers(GLsizei(samplers_.size()), samplers_.data());
    for (std::size_t i = 0; i < samplers_.size(); ++i) {
        const GLuint sampler = samplers_[i];
        const GLint wrap = i == 1 ? GL_REPEAT : GL_CLAMP_TO_EDGE, filter = i == 2 ? GL_NEAREST : GL_LINEAR;
        glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, filter);
        glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, filter);
        glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, wrap);
        glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, wrap);
    }
    constexpr std::uint32_t white = 0xFFFFFFFF;
    glGenTextures(1, &white_);
    glBindTexture(GL_TEXTURE_2D, white_);
    const GLenum order = GpuStage::instance().pixelOrder();
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(order), 1, 1, 0, order, GL_UNSIGNED_BYTE, &white);

    glGenBuffers(1, &vertexBuffer_);
    glGenBuffers(1, &indexBuffer_);
    glGenVertexArrays(1, &vertexArray_);
    glBindVertexArray(vertexArray_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    const auto attribute = [](GLuint index, GLint size, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 4, GL_FLOAT, offsetof(Vertex, x));
    attribute(1, 2, GL_FLOAT, offsetof(Vertex, maskU));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    glBindVertexArray(0);
}

void Renderer2D::lose()
{
    if (!isCreated()) return;
    dropUnseen(true);
    glDeleteFramebuffers(1, &pictureTarget_);
    pictureTarget_ = 0;
    for (const Program& program : programs_)
        glDeleteProgram(program.name);
    glDeleteSamplers(GLsizei(samplers_.size()), samplers_.data());
    glDeleteTextures(1, &white_);
    glDeleteBuffers(1, &vertexBuffer_);
    glDeleteBuffers(1, &indexBuffer_);
    glDeleteVertexArrays(1, &vertexArray_);
    vertexArray_ = 0;
    indexedQuads_ = 0;
}

} // namespace rt
