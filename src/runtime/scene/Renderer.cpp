#include "runtime/scene/Renderer.h"

#include "runtime/display/GpuStage.h"
#include "runtime/scene/GeometryBuffers.h"
#include "runtime/scene/SurfaceShader.h"
#include "runtime/scene/View.h"

#include <GLES3/gl3.h>
#include <glm/gtc/matrix_transform.hpp>

namespace rt::scene {

namespace {

constexpr std::size_t jointBlockRows = 3 * 128; // as the shaders declare it

glm::vec4 colorOf(std::uint32_t rgb, double alpha)
{
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, float(alpha)};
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
    glGenBuffers(1, &joints_);
    glGenBuffers(1, &particlePoints_);
    glGenVertexArrays(1, &particleArray_);
    glGenSamplers(GLsizei(samplers_.size()), samplers_.data());
    for (std::size_t i = 0; i < samplers_.size(); ++i) {
        const GLint filter = i % 2 ? GL_LINEAR : GL_NEAREST, wrap = i >= 2 ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glSamplerParameteri(samplers_[i], GL_TEXTURE_MIN_FILTER, filter);
        glSamplerParameteri(samplers_[i], GL_TEXTURE_MAG_FILTER, filter);
        glSamplerParameteri(samplers_[i], GL_TEXTURE_WRAP_S, wrap);
        glSamplerParameteri(samplers_[i], GL_TEXTURE_WRAP_T, wrap);
    }
    GLint alignment = 0;
    glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &alignment);
    list_.jointAlignment = std::size_t(std::max(alignment / int(sizeof(glm::vec4)), 1));
}

void Renderer::lose()
{
    GeometryBuffers::loseAll();
    programs_.clear();
    glDeleteSamplers(GLsizei(samplers_.size()), samplers_.data());
    for (std::uint32_t* buffer : {&joints_, &boxPoints_, &particlePoints_}) {
        glDeleteBuffers(1, buffer);
        *buffer = 0;
    }
    for (std::uint32_t* array : {&boxArray_, &particleArray_}) {
        glDeleteVertexArrays(1, array);
        *array = 0;
    }
}

void Renderer::draw(View& view)
{
    list_.collect(view);
    const bool isEmpty = list_.places.empty() && list_.boxed.empty();
    if (isEmpty && (view.layeredView || view.backgroundAlpha <= 0)) return;
    view_ = &view;
    prepare();
    openWindow(view);
    uploadJoints();
    uploadParticles();
    drawSolid();
    drawSeeThrough();
    drawBounds();
    closeWindow();
    view_ = nullptr;
}

// Cuts the view's own rectangle out of the picture and clears the depth there.
void Renderer::openWindow(const View& view)
{
    const int left = int(std::lround(view.x)), width = int(std::lround(view.width()));
    const int bottom = GpuStage::instance().height() - int(std::lround(view.y + view.height()));
    const int height = int(std::lround(view.height()));
    glViewport(left, bottom, width, height);
    glEnable(GL_SCISSOR_TEST);
    glScissor(left, bottom, width, height);
    glDisable(GL_STENCIL_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    glDepthRangef(0, 1);
    glClearDepthf(1);
    GLbitfield what = GL_DEPTH_BUFFER_BIT;
    if (!view.layeredView) {
        const auto color = colorOf(view.backgroundColor, std::clamp(view.backgroundAlpha, 0.0, 1.0));
        glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
        what |= GL_COLOR_BUFFER_BIT;
    }
    glClear(what);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glFrontFace(GL_CW);
    glCullFace(GL_BACK);
    glBlendEquation(GL_FUNC_ADD);
}

// Others set what they need, but some states are seldom thought of.
void Renderer::closeWindow()
{
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_CULL_FACE);
    glDepthMask(GL_TRUE);
    glFrontFace(GL_CCW);
    glBindVertexArray(0);
    glBindSampler(0, 0);
}

void Renderer::uploadJoints()
{
    auto& rows = list_.jointRows;
    if (rows.empty()) return;
    rows.resize(rows.size() + jointBlockRows); // the last figure's block is read to its end
    glBindBuffer(GL_UNIFORM_BUFFER, joints_);
    glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(rows.size() * sizeof(glm::vec4)), rows.data(), GL_STREAM_DRAW);
}

void Renderer::uploadParticles()
{
    const auto& points = list_.particlePoints;
    if (points.empty()) return;
    glBindVertexArray(particleArray_);
    glBindBuffer(GL_ARRAY_BUFFER, particlePoints_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(points.size() * sizeof(ParticlePoint)), points.data(), GL_STREAM_DRAW);
}

void Renderer::bindPoints(const Item& item)
{
    auto& buffers = item.mesh->geometry()->buffers_;
    if (!buffers || buffers->isLost()) buffers = std::make_unique<GeometryBuffers>(item.mesh->geometry()->data());
    const auto first = list_.places[item.place].firstParticlePoint;
    if (first == DrawList::none) return buffers->bind();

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
    buffers->bindIndexes();
}

void Renderer::drawSolid()
{
    // A view that fades as a whole shows through even here.
    const bool isFaded = view_->colorTransform.factors[3] < 1;
    (isFaded ? glEnable : glDisable)(GL_BLEND);
    setBlend(Blend::normal);
    for (const Item& item : list_.solid)
        drawItem(item);
}

void Renderer::drawSeeThrough()
{
    const auto& items = list_.seeThrough;
    glEnable(GL_BLEND);
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (items[i].material->isFading() && (i == 0 || items[i - 1].mesh != items[i].mesh)) layDepth(i);
        glDepthMask(GL_FALSE);
        setBlend(items[i].material->blend());
        drawItem(items[i]);
    }
}

// A figure that only fades lays the depth of all its parts first, or one would see its inside.
void Renderer::layDepth(std::size_t first)
{
    const auto& items = list_.seeThrough;
    glDepthMask(GL_TRUE);
    glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
    for (std::size_t i = first; i < items.size() && items[i].mesh == items[first].mesh; ++i)
        if (items[i].material->isFading()) drawItem(items[i]);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
}

Program& Renderer::programFor(const Item& item)
{
    const SurfaceShader shader(item, list_.places[item.place]);
    auto& program = programs_[shader.key()];
    if (!program) program = std::make_unique<Program>(shader.vertex(), shader.fragment());
    return *program;
}

void Renderer::drawItem(const Item& item)
{
    const auto& place = list_.places[item.place];
    const Material& material = *item.material;
    if (item.range.count == 0) return;
    bindPoints(item);

    Program& program = programFor(item);
    program.use();
    program.set("toPicture", glm::mat4(place.toPicture.glm()));
    const Rect& part = item.mesh->uvRect;
    program.set("uvPart", glm::vec4(part.x, part.y, part.width, part.height));
    if (place.firstJointRow != DrawList::none)
        glBindBufferRange(GL_UNIFORM_BUFFER, 0, joints_, GLintptr(place.firstJointRow * sizeof(glm::vec4)),
                          jointBlockRows * sizeof(glm::vec4));

    if (const auto* texture = material.picture()) {
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, texture->glName());
        glBindSampler(0, samplers_[std::size_t(material.smooth + 2 * material.repeat)]);
        program.set("picture", 0);
    }
    program.set("color", colorOf(material.plainColor(), std::clamp(material.alpha, 0.0, 1.0)));
    program.set("threshold", std::max(material.alphaThreshold, material.alphaThreshold2));

    // Of colours that are only added or multiplied, the picture below has its share already.
    const auto& [factors, offsets] = view_->colorTransform;
    const bool isNormal = material.blend() == Blend::normal, isMultiplied = material.blend() == Blend::multiply;
    program.set("factors", isMultiplied ? glm::vec4(1) : glm::vec4(factors[0], factors[1], factors[2], factors[3]));
    program.set("offsets",
                isNormal ? glm::vec4(offsets[0], offsets[1], offsets[2], offsets[3]) / 255.0f : glm::vec4(0));

    (material.bothSides ? glDisable : glEnable)(GL_CULL_FACE);
    glCullFace(place.isMirrored ? GL_FRONT : GL_BACK);
    glDrawElements(GL_TRIANGLES, GLsizei(item.range.count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(std::size_t(item.range.first) * sizeof(std::uint32_t)));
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
    glBindVertexArray(boxArray_);
    const auto viewProjection = view_->camera()->viewProjection().glm();
    for (const Mesh* mesh : list_.boxed) {
        const Bounds box = mesh->worldBounds();
        const auto place = glm::translate(glm::dmat4(1), box.min.xyz());
        program->set("toPicture", glm::mat4(viewProjection * glm::scale(place, (box.max - box.min).xyz())));
        glDrawArrays(GL_LINES, 0, 24);
    }
}

} // namespace rt::scene
