// A full fight in one view of 1280 x 720: 72 figures that move by their skeletons, and 20 effects. The peer has the
// same figures and particles at rest in ready-made buffers and draws them with two calls.
// All of it is one thread's time; a software GPU that may use more of them shares out the pixels.
#include "bench/Measure.h"

#include "runtime/display/GpuStage.h"
#include "runtime/scene/Pools.h"
#include "runtime/scene/Renderer.h"
#include "runtime/value/Random.h"

#include <GLES3/gl3.h>
#include <ctime>

using namespace rt;
using namespace rt::scene;

namespace {

constexpr int figures = 72, effects = 20, particles = 40, joints = 40, width = 1280, height = 720;
constexpr double fieldOfView = 35;

// About 1300 points and 2100 triangles, 200 high, in two parts; each point hangs on two joints.
Ref<Geometry> makeFigure()
{
    Geometry::Data data;
    for (int part = 0; part < 6; ++part) {
        const auto ball = makeSphere(18, 16, 12);
        const auto first = std::uint32_t(data.points());
        for (std::size_t i = 0; i < ball->data().points(); ++i) {
            const float *p = &ball->data().positions[3 * i], *n = &ball->data().normals[3 * i];
            data.addPoint({p[0], p[1] + 18.0 + part * 33, p[2]}, {n[0], n[1], n[2]}, ball->data().uvs[2 * i],
                          ball->data().uvs[2 * i + 1]);
            const auto joint = std::uint8_t(part * 6 + 1);
            data.joints.insert(data.joints.end(), {joint, std::uint8_t(joint + 1), 0, 0});
            data.weights.insert(data.weights.end(), {155, 100, 0, 0});
        }
        for (const auto index : ball->data().indexes)
            data.indexes.push_back(first + index);
    }
    const auto half = std::uint32_t(data.indexes.size() / 2);
    data.subMeshes = {{0, half}, {half, half}};
    data.reach = 40;
    return make<Geometry>(std::move(data));
}

struct Offset : ParticleSetter
{
    void setProps(ParticleProperties& p) override
    {
        const double x = rt::random(), y = rt::random(), z = rt::random();
        p.values["startTime"] = p.index * 0.05;
        p.values["duration"] = 1.0;
        p.values["VelocityVector3D"] = Vec3(100 * x - 50, 120 * y, 100 * z - 50);
    }
};

struct Fight : Counted
{
    static Fight& instance() { return singleton<Fight>(); }

    Fight()
    {
        setenv("LP_NUM_THREADS", "0", 0); // a software GPU then works in this thread, whose time is measured
        Stage::instance().open({"", width, height, true});
        makeCanvas();
        view->setWidth(width);
        view->setHeight(height);
        view->y = GpuStage::instance().height() - height;
        view->layeredView = true;
        view->camera()->lens()->setFieldOfView(fieldOfView);
        view->camera()->setPosition({0, 900, -2200});
        view->camera()->lookAt({0, 60, 0});
        addFigures();
        addEffects();
    }

    void makeCanvas() // the window has no depth buffer
    {
        glGenFramebuffers(1, &canvas);
        glBindFramebuffer(GL_FRAMEBUFFER, canvas);
        for (const auto& [format, point] :
             {std::pair{GL_RGBA8, GL_COLOR_ATTACHMENT0}, {GL_DEPTH_COMPONENT24, GL_DEPTH_ATTACHMENT}})
        {
            GLuint buffer = 0;
            glGenRenderbuffers(1, &buffer);
            glBindRenderbuffer(GL_RENDERBUFFER, buffer);
            glRenderbufferStorage(GL_RENDERBUFFER, GLenum(format), width, height);
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, GLenum(point), GL_RENDERBUFFER, buffer);
        }
    }

    void addFigures()
    {
        std::vector<Skeleton::Joint> bones;
        SkeletonClip::Data walk{"walk", 16, joints, 66.6667, {}};
        for (int i = 0; i < joints; ++i)
            bones.push_back({"joint" + std::to_string(i), i - 1, {{1, 0, 0, 0}, {0, i ? 5 : 0, 0}}});
        for (int frame = 0; frame < walk.frames; ++frame)
            for (int i = 0; i < joints; ++i)
                walk.poses.push_back(
                    {glm::angleAxis(0.01f * float(frame % 8), glm::vec3(1, 0, 0)), bones[std::size_t(i)].bind.place});
        const auto set = make<SkeletonAnimationSet>(4);
        set->add(make<SkeletonClip>(walk));
        const auto skeleton = make<Skeleton>(bones);
        const auto shape = makeFigure();
        const auto cloth = make<Bitmap>(512, 512, 0xFFB08060);
        cloth->setPixel(0, 0, 0xFFFFFFFF);
        skin = GpuTexture::fromBitmap(cloth, "skin", "bgra", false, GpuTexture::Use::scene);
        for (int i = 0; i < figures; ++i) {
            const auto mesh = make<Mesh>(shape, make<TextureMaterial>(skin));
            mesh->subMeshes()[1]->material = make<TextureMaterial>(skin);
            mesh->setPosition({i % 12 * 130.0 - 715, 0, i / 12 * 150.0 - 375});
            const auto animator = make<SkeletonAnimator>(set, skeleton);
            animator->autoUpdate = false;
            animator->play("walk");
            mesh->setAnimator(animator);
            view->scene()->addChild(mesh);
            figureMeshes.push_back(mesh);
        }
    }

    void addEffects()
    {
        const auto set = make<ParticleAnimationSet>(true, true);
        set->setters = {make<Offset>()};
        set->addNode(make<ParticleVelocityNode>(ParticleNode::localStatic));
        set->addNode(make<ParticleBillboardNode>());
        set->addNode(make<ParticleScaleNode>(ParticleNode::global, false, false, 1, 2));
        set->addNode(
            make<ParticleSegmentedColorNode>(true, false, ColorTransform{}, ColorTransform{{1, 0.5, 0, 0}, {}}));
        const PlaneGeometry quad(30, 30, true);
        const auto shape = make<ParticleGeometry>(quad, particles);
        const auto spark = make<Bitmap>(64, 64, 0x80FFC060);
        spark->setPixel(0, 0, 0);
        glow = GpuTexture::fromBitmap(spark, "glow", "bgra", false, GpuTexture::Use::scene);
        for (int i = 0; i < effects; ++i) {
            const auto material = make<TextureMaterial>(glow);
            material->setBlendMode("add");
            const auto mesh = make<Mesh>(shape, material, "particle");
            mesh->setPosition({i % 5 * 300.0 - 600, 100, i / 5 * 200.0 - 300});
            const auto animator = make<ParticleAnimator>(set);
            animator->autoUpdate = false;
            mesh->setAnimator(animator);
            view->scene()->addChild(mesh);
            effectMeshes.push_back(mesh);
        }
    }

    void move()
    {
        time += 66.6667;
        for (const auto& mesh : figureMeshes)
            mesh->skeletonAnimator()->update(std::fmod(time, 1000));
        for (const auto& mesh : effectMeshes)
            mesh->particleAnimator()->update(time);
    }

    // In both ways the whole picture is drawn and waited for.
    void draw(const std::function<void()>& content)
    {
        glBindFramebuffer(GL_FRAMEBUFFER, canvas);
        glDisable(GL_SCISSOR_TEST);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
        content();
        glFinish();
    }

    GLuint canvas = 0;
    Ref<View> view = make<View>();
    Ref<GpuTexture> skin, glow;
    std::vector<Ref<Mesh>> figureMeshes, effectMeshes;
    double time = 2000;
};

// All that the fight shows at this moment, in the places where it stands.
class Peer
{
public:
    Peer()
    {
        auto& fight = Fight::instance();
        fight.move();
        for (const auto& mesh : fight.figureMeshes)
            addFigure(*mesh);
        for (const auto& mesh : fight.effectMeshes)
            addEffect(*mesh);
        for (List* list : {&solid_, &glowing_}) {
            glGenVertexArrays(1, &list->array);
            glBindVertexArray(list->array);
            GLuint buffer = 0;
            glGenBuffers(1, &buffer);
            glBindBuffer(GL_ARRAY_BUFFER, buffer);
            glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(list->points.size() * 4), list->points.data(), GL_STATIC_DRAW);
            for (const GLuint place : {0U, 1U}) {
                glEnableVertexAttribArray(place);
                glVertexAttribPointer(place, place ? 2 : 3, GL_FLOAT, GL_FALSE, 20,
                                      reinterpret_cast<const void*>(place * std::size_t(12)));
            }
            glGenBuffers(1, &buffer);
            glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer);
            glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(list->indexes.size() * 4), list->indexes.data(),
                         GL_STATIC_DRAW);
        }
    }

    void draw()
    {
        glViewport(0, 0, width, height);
        program_.use();
        program_.set("toPicture", glm::mat4(Fight::instance().view->camera()->viewProjection().glm()));
        glEnable(GL_DEPTH_TEST);
        glDepthFunc(GL_LEQUAL);
        glDepthMask(GL_TRUE);
        glEnable(GL_CULL_FACE);
        glFrontFace(GL_CW);
        glDisable(GL_BLEND);
        glActiveTexture(GL_TEXTURE0);
        drawList(solid_, *Fight::instance().skin);
        glEnable(GL_BLEND);
        glDepthMask(GL_FALSE);
        glBlendFunc(GL_ONE, GL_ONE);
        drawList(glowing_, *Fight::instance().glow);
        glBindVertexArray(0);
    }

private:
    struct List
    {
        std::vector<float> points;
        std::vector<std::uint32_t> indexes;
        GLuint array = 0;
    };

    static void drawList(const List& list, const GpuTexture& texture)
    {
        glBindTexture(GL_TEXTURE_2D, texture.glName());
        glBindVertexArray(list.array);
        glDrawElements(GL_TRIANGLES, GLsizei(list.indexes.size()), GL_UNSIGNED_INT, nullptr);
    }

    static void add(List& list, const Vec3& place, float u, float v)
    {
        list.points.insert(list.points.end(), {float(place.x), float(place.y), float(place.z), u, v});
    }

    void addFigure(const Mesh& mesh)
    {
        const auto& shape = mesh.geometry()->data();
        const auto& rows = mesh.skeletonAnimator()->skinningRows();
        const auto first = std::uint32_t(solid_.points.size() / 5);
        for (std::size_t i = 0; i < shape.points(); ++i) {
            const glm::vec4 from(shape.positions[3 * i], shape.positions[3 * i + 1], shape.positions[3 * i + 2], 1);
            Vec3 place;
            for (std::size_t k = 4 * i; k < 4 * i + 2; ++k) {
                const glm::vec4* joint = &rows[3 * std::size_t(shape.joints[k])];
                place += Vec3(glm::dot(joint[0], from), glm::dot(joint[1], from), glm::dot(joint[2], from)) *
                         (shape.weights[k] / 255.0);
            }
            add(solid_, mesh.sceneTransform().transform(place), shape.uvs[2 * i], shape.uvs[2 * i + 1]);
        }
        for (const auto index : shape.indexes)
            solid_.indexes.push_back(first + index);
    }

    void addEffect(const Mesh& mesh)
    {
        std::vector<ParticlePoint> points;
        mesh.particleAnimator()->addPoints(*Fight::instance().view->camera(), points);
        const auto first = std::uint32_t(glowing_.points.size() / 5);
        for (const auto& point : points)
            add(glowing_, mesh.sceneTransform().transform(Vec3(glm::dvec3(point.position))), point.uv.x, point.uv.y);
        for (std::uint32_t i = 0; i < points.size() / 4; ++i)
            for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3})
                glowing_.indexes.push_back(first + 4 * i + corner);
    }

    List solid_, glowing_;
    Program program_{"#version 300 es\nlayout(location = 0) in vec3 place; layout(location = 1) in vec2 uv;"
                     "uniform mat4 toPicture; out vec2 at;"
                     "void main() { gl_Position = toPicture * vec4(place, 1.0); at = uv; }",
                     "#version 300 es\nprecision highp float; uniform sampler2D picture; in vec2 at; out vec4 pixel;"
                     "void main() { pixel = texture(picture, at); }"};
};

void drawFight()
{
    auto& fight = Fight::instance();
    fight.move();
    fight.draw([&] { fight.view->render(); });
}

void drawFigures()
{
    const auto show = [](bool all) {
        for (const auto& mesh : Fight::instance().effectMeshes)
            mesh->setVisible(all);
    };
    show(false);
    drawFight();
    show(true);
}

// All that is done before the GPU hears of the frame.
void prepareFight()
{
    static DrawList list;
    Fight::instance().move();
    list.collect(*Fight::instance().view);
}

void drawAtRest()
{
    Fight::instance().draw([] {
        static Peer peer;
        peer.draw();
    });
}

template <int ms>
void spend()
{
    const auto now = [] { return double(std::clock()) * 1000 / CLOCKS_PER_SEC; };
    for (const double end = now() + ms; now() < end;)
        continue;
}

const Measure whole("a fight's frame", "what it may take: 33 ms", 1, drawFight, spend<33>);
const Measure calm("the same without effects", "what it may take: 33 ms", 1, drawFigures, spend<33>);
const Measure before("the same before the GPU", "what it may take: 6 ms", 1, prepareFight, spend<6>);
const Measure atRest("a fight's frame, moving", "the same at rest in two buffers", 1 / 1.5, drawFight, drawAtRest);

} // namespace
