#include "runtime/scene/Renderer.h"

#include "runtime/display/GpuStage.h"
#include "runtime/scene/GeometryBuffers.h"
#include "runtime/scene/View.h"

#include <GLES3/gl3.h>
#include <glm/gtc/matrix_transform.hpp>

namespace rt::scene {

namespace {

constexpr float outlineWidth = 3; // in pixels, of the line around figures that are hidden
constexpr double outlineAlpha = 0.6;

constexpr std::size_t jointBlockRows = 3 * 128; // as the shaders declare it

enum Unit // of textures; those of the methods follow
{
    pictureUnit,
    normalUnit,
    specularUnit,
    shadowUnit,
    firstMethodUnit
};

glm::vec4 fourOf(const std::array<double, 4>& v, float scale = 1) { return glm::vec4(v[0], v[1], v[2], v[3]) * scale; }

SurfaceShader::Look lookOf(const Material& material)
{
    const bool isSilhouette = material.xrayMethod && material.xrayMethod->shadow;
    return isSilhouette ? SurfaceShader::Look::silhouette : SurfaceShader::Look::full;
}

// Colours come with their alpha multiplied in. What only adds light leaves the alpha of the picture as it is.
void setBlend(Blend blend)
{
    switch (blend) {
    case Blend::normal: return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    case Blend::add: return glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
    case Blend::multiply: return glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
    case Blend::screen: return glBlendFuncSeparate(GL_ONE, GL_ONE_MINUS_SRC_COLOR, GL_ZERO, GL_ONE);
    }
}

} // namespace

Renderer& Renderer::instance() { return singleton<Renderer>(); }

Renderer::Renderer() { GpuStage::instance().addEventListener(GpuStage::disposed, handler(this, &Renderer::lose)); }

void Renderer::prepare()
{
    if (joints_) return;
    for (std::uint32_t* buffer : {&joints_, &particlePoints_})
        glGenBuffers(1, buffer);
    glGenVertexArrays(1, &particleArray_);
    glGenSamplers(GLsizei(samplers_.size()), samplers_.data());
    for (std::size_t i = 0; i < samplers_.size(); ++i) {
        const GLint filter = i % 2 ? GL_LINEAR : GL_NEAREST, wrap = i >= 2 ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        for (const GLenum parameter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glSamplerParameteri(samplers_[i], parameter, filter);
        for (const GLenum parameter : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glSamplerParameteri(samplers_[i], parameter, wrap);
    }
    GLint alignment = 0;
    glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &alignment);
    list_.jointAlignment = casters_.jointAlignment = std::size_t(std::max(alignment / int(sizeof(glm::vec4)), 1));
}

void Renderer::lose()
{
    GeometryBuffers::loseAll();
    programs_.clear();
    backdrop_.lose();
    scenery_.lose();
    poses_.lose();
    shadowMap_.lose();
    edges_.lose();
    glDeleteSamplers(GLsizei(samplers_.size()), samplers_.data());
    for (std::uint32_t* buffer : {&joints_, &boxPoints_, &particlePoints_})
        glDeleteBuffers(1, buffer);
    for (std::uint32_t* array : {&boxArray_, &particleArray_})
        glDeleteVertexArrays(1, array);
    joints_ = boxArray_ = boxPoints_ = particleArray_ = particlePoints_ = 0;
}

void Renderer::draw(View& view)
{
    list_.collect(view);
    const bool isEmpty = list_.places.empty() && list_.boxed.empty();
    if (isEmpty && (view.layeredView || view.backgroundAlpha <= 0)) return;

    view_ = &view;
    leaveOutUnseen();
    eye_ = view.camera()->sceneTransform().position();
    marked_.clear();
    lastMarked_ = DrawList::none;
    prepare();
    findPoses();
    scenery_.find(view, list_);
    const bool isBeforePicture = view.layeredView && !GpuStage::instance().plainColor();
    openWindow(view);
    if (isBeforePicture) edges_.enlarge(view, list_);
    drawShadows(view);
    upload(list_);
    if (!hasBackdrop_ && !list_.backdrop.empty()) backdrop_.show([this] { drawBackdrop(); });
    if (!isFlat_) {
        drawScenery();
        drawSolid(list_.ground);
        drawSilhouettes();
        drawSolid(list_.figures);
        if (hasPoses_) {
            edges_.smooth(view, marked_);
            poses_.copy();
        }
    }
    drawSeeThrough(list_.seeThrough);
    if (!hasPoses_) edges_.smooth(view, marked_);
    drawBounds();
    glDisable(GL_DEPTH_TEST);
    drawSeeThrough(list_.onTop);
    if (isBeforePicture) edges_.reduce();
    closeWindow();
    view_ = nullptr;
}

// Looks for kept pictures of what the view shows.
void Renderer::findPoses()
{
    backdrop_.follow(*view_, list_, list_.backdrop);
    hasBackdrop_ = backdrop_.isKept();
    // What fades has edges too, which are smoothed last.
    hasPoses_ = hasBackdrop_ && list_.boxed.empty() && GpuStage::instance().paintScale() == 1 &&
                std::ranges::none_of(list_.seeThrough, &Material::isFading, &Item::material);
    if (hasPoses_)
        poses_.find(list_);
    else if (!hasBackdrop_ && !list_.backdrop.empty())
        poses_.lose();
    const auto isCopied = [this](const Item& item) {
        const auto& drawn = list_.places[item.place].drawn;
        return drawn && !drawn->width;
    };
    isFlat_ = hasPoses_ && std::ranges::all_of(list_.ground, isCopied) && std::ranges::all_of(list_.figures, isCopied);
}

// Cuts the view's own rectangle out of the picture and clears the depth there, unless nothing in it has any. Kept
// pictures are copied before all else, since a software GPU first has to end what it was told before.
void Renderer::openWindow(const View& view)
{
    auto& stage = GpuStage::instance();
    const int left = int(std::lround(view.x)), width = int(std::lround(view.width()));
    const int bottom = stage.height() - int(std::lround(view.y + view.height()));
    const int height = int(std::lround(view.height()));
    const bool isWhole = left <= 0 && bottom <= 0 && left + width >= stage.width() && bottom + height >= stage.height();
    const bool isOpaque = hasBackdrop_ || scenery_.picture.isKept() || (!view.layeredView && view.backgroundAlpha >= 1);
    stage.setViewport(left, bottom, width, height, !isFlat_, isWhole && isOpaque);
    glEnable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    if (hasBackdrop_) backdrop_.copyBack();
    glFrontFace(GL_CW);
    glBlendEquation(GL_FUNC_ADD);
    if (isFlat_) {
        poses_.copy();
        glDisable(GL_DEPTH_TEST);
        return;
    }
    glDepthMask(GL_TRUE);
    glDepthRangef(0, 1);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    if (scenery_.picture.isKept()) return scenery_.picture.copyBack();
    glClearDepthf(1);
    GLbitfield what = GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT; // they share their pixels: both is cheaper than one
    if (!view.layeredView && !hasBackdrop_) {
        const float alpha = float(std::clamp(view.backgroundAlpha, 0.0, 1.0));
        const auto color = rgbOf(view.backgroundColor) * alpha;
        glClearColor(color.r, color.g, color.b, alpha);
        what |= GL_COLOR_BUFFER_BIT;
    }
    glClear(what);
}

// Others set what they need, but some states are seldom thought of.
void Renderer::closeWindow()
{
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_TRUE);
    glFrontFace(GL_CCW);
    glCullFace(GL_BACK);
    glBindVertexArray(0);
    for (GLuint unit = 0; unit < GLuint(SurfaceShader::mostTextures); ++unit)
        glBindSampler(unit, 0);
    glActiveTexture(GL_TEXTURE0);
}

// What moves in every frame.
void Renderer::upload(DrawList& list)
{
    if (auto& rows = list.jointRows; !rows.empty()) {
        rows.resize(rows.size() + jointBlockRows); // the last figure's block is read to its end
        glBindBuffer(GL_UNIFORM_BUFFER, joints_);
        glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(rows.size() * sizeof(rows[0])), rows.data(), GL_STREAM_DRAW);
    }
    if (const auto& points = list.particlePoints; !points.empty()) {
        glBindBuffer(GL_ARRAY_BUFFER, particlePoints_);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(points.size() * sizeof(points[0])), points.data(), GL_STREAM_DRAW);
    }
}

// --- The passes of a view

// There is one map: the first light that a material in view asks for.
void Renderer::drawShadows(View& view)
{
    const NearShadowMethod* method = nullptr;
    for (const auto* items : {&list_.ground, &list_.figures, &list_.seeThrough})
        for (const Item& item : *items)
            if (const auto& own = item.material->shadowMethod;
                !method && own && own->light && item.material->lightPicker)
                method = own.get();
    shadowLight_ = method ? method->light.get() : nullptr;
    if (!method) return;

    casters_.collectCasters(view, shadowMap_.aim(*method, *view.camera()));
    upload(casters_);
    shadowMap_.open();
    for (const auto* items : {&casters_.ground, &casters_.figures})
        for (const Item& item : *items)
            drawItem(casters_, item, Look::depth);
    shadowMap_.close();
}

void Renderer::drawBackdrop()
{
    const bool isFaded = view_->colorTransform.factors[3] < 1;
    glDisable(GL_DEPTH_TEST);
    for (const Item& item : list_.backdrop) {
        (isFaded || item.material->isSeeThrough() ? glEnable : glDisable)(GL_BLEND);
        setBlend(item.material->blend());
        drawItem(list_, item, Look::full);
    }
    glEnable(GL_DEPTH_TEST);
}

void Renderer::drawScenery()
{
    if (scenery_.picture.isKept())
        std::ranges::for_each(scenery_.items, [this](const Item& item) { noteEdges(item); });
    else if (!scenery_.items.empty())
        scenery_.picture.show([this] { drawSolid(scenery_.items); });
}

void Renderer::drawSolid(const std::vector<Item>& items)
{
    // A view that fades as a whole shows through even here.
    const bool isFaded = view_->colorTransform.factors[3] < 1;
    (isFaded ? glEnable : glDisable)(GL_BLEND);
    setBlend(Blend::normal);
    for (const Item& item : items) {
        mark(item);
        drawItem(list_, item, lookOf(*item.material));
    }
    EdgeFilter::stopMarking();
}

// A line around figures, wherever something solid stands before them. Those of fading figures fade as well.
void Renderer::drawSilhouettes()
{
    std::vector<const Item*> parts;
    for (const auto* items : {&list_.figures, &list_.seeThrough})
        for (const Item& item : *items)
            if (item.material->xrayMethod && item.mesh->renderLayer == "avatar_layer") parts.push_back(&item);
    if (parts.empty()) return;

    // Their whole shape is left out, whether it is hidden or not, and no pixel of the line is drawn twice.
    glEnable(GL_STENCIL_TEST);
    glDepthMask(GL_FALSE);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    glStencilMask(EdgeFilter::outlineBit);
    glStencilFunc(GL_ALWAYS, EdgeFilter::outlineBit, EdgeFilter::outlineBit);
    glStencilOp(GL_KEEP, GL_REPLACE, GL_REPLACE);
    for (const auto* part : parts)
        drawItem(list_, *part, Look::depth);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);

    glEnable(GL_BLEND);
    setBlend(Blend::normal);
    glStencilFunc(GL_EQUAL, 0, EdgeFilter::outlineBit);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INVERT);
    glDepthFunc(GL_GREATER);
    glEnable(GL_POLYGON_OFFSET_FILL); // the ground at his feet hides nothing
    glPolygonOffset(0, -2000);
    for (const auto& [x, y] : {std::pair{1, 1}, {1, -1}, {-1, 1}, {-1, -1}}) {
        outline_ = glm::vec2(x / view_->width(), y / view_->height()) * outlineWidth;
        for (const auto* part : parts)
            drawItem(list_, *part, Look::silhouette);
    }
    outline_ = {};
    glStencilMask(0xFF);
    glDisable(GL_POLYGON_OFFSET_FILL);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(GL_TRUE);
    glDisable(GL_STENCIL_TEST);
}

void Renderer::drawSeeThrough(const std::vector<Item>& items)
{
    glEnable(GL_BLEND);
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (i == 0 || items[i - 1].mesh != items[i].mesh) layDepth(items, i);
        glDepthMask(GL_FALSE);
        setBlend(items[i].material->blend());
        drawItem(list_, items[i], lookOf(*items[i].material));
    }
    glDepthMask(GL_TRUE);
}

// A figure that only fades lays the depth of all its parts first, or one would see its inside.
void Renderer::layDepth(const std::vector<Item>& items, std::size_t first)
{
    glDepthMask(GL_TRUE);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    for (std::size_t i = first; i < items.size() && items[i].mesh == items[first].mesh; ++i) {
        if (!items[i].material->isFading()) continue;
        mark(items[i]);
        drawItem(list_, items[i], Look::depth);
    }
    EdgeFilter::stopMarking();
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

void Renderer::drawBounds()
{
    if (list_.boxed.empty()) return;
    if (!boxArray_) {
        std::vector<float> points;
        for (int axis = 0; axis < 3; ++axis)
            for (int edge = 0; edge < 4; ++edge)
                for (int end = 0; end < 2; ++end)
                    for (int i = 0; i < 3; ++i)
                        points.push_back(float(i == axis ? end : i == (axis + 1) % 3 ? edge % 2 : edge / 2));
        glGenVertexArrays(1, &boxArray_);
        glBindVertexArray(boxArray_);
        glGenBuffers(1, &boxPoints_);
        glBindBuffer(GL_ARRAY_BUFFER, boxPoints_);
        glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(points.size() * sizeof(float)), points.data(), GL_STATIC_DRAW);
        glEnableVertexAttribArray(GeometryBuffers::position);
        glVertexAttribPointer(GeometryBuffers::position, 3, GL_FLOAT, GL_FALSE, 0, nullptr);
    }
    auto& program = programs_["bounds"];
    if (!program) program = std::make_unique<Program>(SurfaceShader::linesVertex, SurfaceShader::linesFragment);
    program->use();
    glDisable(GL_BLEND);
    glBindVertexArray(boxArray_);
    const auto viewProjection = view_->camera()->viewProjection().glm();
    for (const Mesh* mesh : list_.boxed) {
        const Bounds box = mesh->worldBounds();
        const auto place = glm::translate(glm::dmat4(1), box.min.xyz());
        program->set("toPicture", glm::mat4(viewProjection * glm::scale(place, (box.max - box.min).xyz())));
        glDrawArrays(GL_LINES, 0, 24);
    }
}

// --- One surface

// A mesh of particles says nothing about where they are, so many of them fly outside of the view.
void Renderer::leaveOutUnseen()
{
    constexpr double outline = outlineWidth + 1;
    for (auto* items : {&list_.ground, &list_.figures, &list_.seeThrough, &list_.onTop})
        std::erase_if(*items, [this](const Item& item) {
            const Rect& seen = list_.places[item.place].seen;
            if (!seen.width) locate(item);
            return seen.x - outline > view_->x + view_->width() || seen.right() + outline < view_->x ||
                   seen.y - outline > view_->y + view_->height() || seen.bottom() + outline < view_->y;
        });
}

// Where its mesh is seen and how far away, unless it reaches behind the eye.
void Renderer::locate(const Item& item)
{
    DrawList::Place& place = list_.places[item.place];
    constexpr double far = std::numeric_limits<double>::infinity();
    double left = far, top = far, right = -far, bottom = -far, nearest = far, farthest = 0;
    const auto add = [&](const glm::dvec3& point) { // false for what is behind the eye
        const glm::dvec4 at = place.toPicture.glm() * glm::dvec4(point, 1);
        const double x = view_->x + (1 + at.x / at.w) / 2 * view_->width();
        const double y = view_->y + (1 - at.y / at.w) / 2 * view_->height();
        left = std::min(left, x), right = std::max(right, x);
        top = std::min(top, y), bottom = std::max(bottom, y);
        nearest = std::min(nearest, at.w), farthest = std::max(farthest, at.w);
        return at.w > 0;
    };
    bool isAhead = true;
    if (place.firstParticlePoint != DrawList::none) {
        const auto points = std::span(list_.particlePoints).subspan(place.firstParticlePoint, place.particlePoints);
        isAhead = std::ranges::all_of(points, add, &ParticlePoint::position);
    } else {
        const bool isPosed = place.firstJointRow != DrawList::none;
        const Bounds box = isPosed
                               ? buffersOf(*item.mesh).posedBox(std::span(list_.jointRows).subspan(place.firstJointRow))
                               : item.mesh->geometry()->box();
        for (int corner = 0; corner < 8 && isAhead; ++corner)
            isAhead = add({corner & 1 ? box.min.x : box.max.x, corner & 2 ? box.min.y : box.max.y,
                           corner & 4 ? box.min.z : box.max.z});
    }
    place.seen = {view_->x, view_->y, view_->width(), view_->height()};
    if (!isAhead) return;
    place.seen = {left - 1, top - 1, right - left + 2, bottom - top + 2};
    place.middle = (nearest + farthest) / 2;
    place.farthest = farthest;
}

// Whether its edges are to be smoothed, and where.
void Renderer::mark(const Item& item)
{
    EdgeFilter::mark(list_.places[item.place].isThing);
    noteEdges(item);
}

void Renderer::noteEdges(const Item& item)
{
    const DrawList::Place& place = list_.places[item.place];
    if (!place.isThing || std::exchange(lastMarked_, item.place) == item.place) return;
    const Rect& where = place.drawn ? *place.drawn : place.seen;
    const auto across = [&](double x) { return (x - view_->x) / view_->width() * 2 - 1; };
    const auto up = [&](double y) { return 1 - (y - view_->y) / view_->height() * 2; };
    marked_.push_back({across(where.x), up(where.bottom()), across(where.right()), up(where.y)});
}

void Renderer::drawItem(const DrawList& list, const Item& item, Look look)
{
    const auto& place = list.places[item.place];
    if (place.drawn && !place.drawn->width) return;
    const Material& material = *item.material;
    const SurfaceShader shader(item, place, look, view_->colorTransform != ColorTransform());
    auto& known = programs_[shader.key()];
    if (!known) known = std::make_unique<Program>(shader.vertex(), shader.fragment());
    Program& program = *known;
    program.use();
    bindPoints(list, item);

    const auto aside = glm::translate(glm::mat4(1), glm::vec3(outline_, 0));
    program.set("toPicture", aside * glm::mat4(place.toPicture.glm()));
    const Rect& part = item.mesh->uvRect;
    program.set("uvPart", glm::vec4(part.x, part.y, part.width, part.height));
    if (place.firstJointRow != DrawList::none)
        glBindBufferRange(GL_UNIFORM_BUFFER, 0, joints_, GLintptr(place.firstJointRow * sizeof(glm::vec4)),
                          jointBlockRows * sizeof(glm::vec4));
    if (shader.has("SURFACE")) {
        program.set("toWorld", glm::mat4(place.toWorld));
        program.set("normalsToWorld", glm::mat3(glm::transpose(Matrix3D(place.toWorld).inverse().glm())));
    }

    const auto sampler = samplers_[std::size_t(material.smooth + 2 * material.repeat)];
    if (const auto* picture = material.picture()) {
        glActiveTexture(GL_TEXTURE0 + pictureUnit);
        glBindTexture(GL_TEXTURE_2D, picture->glName());
        glBindSampler(pictureUnit, sampler);
        program.set("picture", pictureUnit);
        program.set("threshold", std::max(material.alphaThreshold, material.alphaThreshold2));
    }
    if (shader.has("NORMAL_MAP")) {
        bindTexture(normalUnit, material.normalMap, sampler);
        program.set("normalMap", normalUnit);
    }
    if (shader.has("LIT")) writeLights(program, material);
    int nextUnit = firstMethodUnit;
    for (std::size_t i = 0; i < shader.methods().size(); ++i) {
        MethodSettings settings(program, "m" + std::to_string(i) + "_", nextUnit, samplers_[1]);
        shader.methods()[i]->apply(settings);
    }
    if (look != Look::depth) writeColors(program, material, look);

    (material.bothSides ? glDisable : glEnable)(GL_CULL_FACE);
    glCullFace(place.isMirrored ? GL_FRONT : GL_BACK);
    if (place.drawn) limitTo(*place.drawn);
    glDrawElements(GL_TRIANGLES, GLsizei(item.range.count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(std::size_t(item.range.first) * sizeof(std::uint32_t)));
    if (place.drawn) limitTo({view_->x, view_->y, view_->width(), view_->height()});
}

void Renderer::limitTo(const Rect& part)
{
    const auto pixel = [](double place) { return GLint(std::lround(place)); };
    glScissor(pixel(part.x), GpuStage::instance().height() - pixel(part.bottom()), pixel(part.width),
              pixel(part.height));
}

void Renderer::bindPoints(const DrawList& list, const Item& item)
{
    const GeometryBuffers& buffers = buffersOf(*item.mesh);
    const auto first = list.places[item.place].firstParticlePoint;
    if (first == DrawList::none) return buffers.bind();

    // Particles have points of their own in every frame, and the triangles of their geometry.
    struct Part
    {
        GeometryBuffers::Attribute place;
        int numbers;
        std::size_t offset;
    };
    constexpr Part parts[] = {{GeometryBuffers::position, 3, offsetof(ParticlePoint, position)},
                              {GeometryBuffers::uv, 2, offsetof(ParticlePoint, uv)},
                              {GeometryBuffers::factors, 4, offsetof(ParticlePoint, factors)},
                              {GeometryBuffers::offsets, 4, offsetof(ParticlePoint, offsets)}};
    glBindVertexArray(particleArray_);
    glBindBuffer(GL_ARRAY_BUFFER, particlePoints_);
    for (const auto& [place, numbers, offset] : parts) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, numbers, GL_FLOAT, GL_FALSE, sizeof(ParticlePoint),
                              reinterpret_cast<const void*>(first * sizeof(ParticlePoint) + offset));
    }
    buffers.bindIndexes();
}

GeometryBuffers& Renderer::buffersOf(const Mesh& mesh)
{
    auto& buffers = mesh.geometry()->buffers_;
    if (!buffers || buffers->isLost()) buffers = std::make_unique<GeometryBuffers>(mesh.geometry()->data());
    return *buffers;
}

void Renderer::bindTexture(int unit, const Ref<Texture>& texture, std::uint32_t sampler)
{
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, texture->root()->glName());
    glBindSampler(GLuint(unit), sampler);
}

void Renderer::writeColors(Program& program, const Material& material, Look look)
{
    const bool isPlain = look == Look::silhouette;
    const auto rgb = rgbOf(isPlain ? material.xrayMethod->color : material.plainColor());
    const double alpha = outline_ == glm::vec2(0) ? material.alpha : material.alpha * outlineAlpha;
    program.set("color", glm::vec4(rgb, std::clamp(alpha, 0.0, 1.0)));

    // Of colours that are only added or multiplied, the picture below has its share already.
    const auto& [factors, offsets] = view_->colorTransform;
    const bool isNormal = material.blend() == Blend::normal, isMultiplied = material.blend() == Blend::multiply;
    program.set("factors", isMultiplied ? glm::vec4(1) : fourOf(factors));
    program.set("offsets", isNormal ? fourOf(offsets, 1.0f / 255) : glm::vec4(0));
}

void Renderer::writeLights(Program& program, const Material& material)
{
    std::vector<glm::vec4> places, colors, highlights;
    glm::vec3 ambient(0);
    int shadowed = -1;
    for (const auto& light : material.lightPicker->lights) {
        if (!light || !light->visible() || places.size() == LightPicker::mostLights) continue;
        ambient += rgbOf(light->ambientColor) * float(light->ambient);
        const auto* direct = dynamic_cast<const DirectionalLight*>(light.get());
        const auto* point = dynamic_cast<const PointLight*>(light.get());
        if (!direct && !point) continue;
        if (direct && direct == shadowLight_) shadowed = int(places.size());
        Vec3 place = light->sceneTransform().position() - eye_;
        if (direct) {
            place = light->sceneTransform().transformDirection(direct->direction) * -1;
            place.normalize();
        }
        const auto color = rgbOf(light->color);
        places.emplace_back(glm::vec3(place.xyz()), point ? 1 : 0);
        colors.emplace_back(color * float(light->diffuse), point ? float(point->fallOff) : 0);
        highlights.emplace_back(color * float(light->specular * material.specular), point ? float(point->radius) : 0);
    }
    program.set("lightPlaces", places);
    program.set("lightColors", colors);
    program.set("lightHighlights", highlights);
    program.set("ambient", ambient * rgbOf(material.ambientColor) * float(material.ambient));
    program.set("exponent", 50 * material.gloss);
    if (material.specularMap && material.specularMap->root() && material.specularMap->root()->glName()) {
        bindTexture(specularUnit, material.specularMap, samplers_[1]);
        program.set("specularMap", specularUnit);
    }
    if (!material.shadowMethod) return;
    glActiveTexture(GL_TEXTURE0 + shadowUnit);
    glBindTexture(GL_TEXTURE_2D, shadowMap_.texture());
    glBindSampler(shadowUnit, 0);
    program.set("shadowMap", shadowUnit);
    program.set("shadowLight", shadowed);
    program.set("shadowTexel", glm::vec2(1.0f / float(ShadowMap::side)));
    program.set("toShadow", glm::mat4(shadowMap_.fromEye(eye_, material.shadowMethod->epsilon)));
}

} // namespace rt::scene
