// Particles: where each is at a given time, and what is seen of them.
#include "tests/runtime/scene/Studio.h"

#include "runtime/scene/Pools.h"
#include "runtime/value/Random.h"

using namespace rt;
using namespace rt::scene;

namespace {

// Gives one property to a particle from its index. The count in starts shows how often properties
// are drawn, and so whether clones share them.
struct Setter : ParticleSetter
{
    Setter(const char* key, std::function<ParticleProperties::Property(int)> value) : key(key), value(std::move(value))
    {}
    void startPropsGenerating(ParticleProperties&) override { ++starts; }
    void setProps(ParticleProperties& p) override { p.values[key] = value(p.index); }
    Key key;
    std::function<ParticleProperties::Property(int)> value;
    int starts = 0;
};

Ref<Mesh> effect(const Ref<ParticleAnimationSet>& set, int copies,
                 const Ref<Geometry>& shape = make<PlaneGeometry>(10, 10, true))
{
    const auto mesh = make<Mesh>(make<ParticleGeometry>(*shape, copies), make<ColorMaterial>(0xFFFFFF));
    const auto animator = make<ParticleAnimator>(set);
    // Time moves only through update, so the tests decide what the moment is.
    animator->autoUpdate = false;
    mesh->setAnimator(animator);
    return mesh;
}

void expectAt(const ParticleMoment& particle, const Vec3& place, const char* what)
{
    EXPECT_TRUE(particle.isSeen) << what;
    EXPECT_LT((particle.place - place).length(), 1e-6) << what << ": " << particle.place.x << " " << particle.place.y;
}

} // namespace

TEST(SceneParticles, PlacesAndLives)
{
    // A life of 1 s and a rest of 0.5 s make a round of 1.5 s. Number 7 starts at 0.7 s and moves
    // 70 a second.
    const auto set = make<ParticleAnimationSet>(true, true, true);
    const auto starts = make<Setter>("startTime", [](int i) { return i * 0.1; });
    set->setters = {starts, make<Setter>("duration", [](int) { return 1.0; }),
                    make<Setter>("delay", [](int) { return 0.5; }),
                    make<Setter>("VelocityVector3D", [](int i) { return Vec3(10 * i, 0, 0); })};
    set->addNode(make<ParticleVelocityNode>(ParticleNode::localStatic));
    set->addNode(make<ParticleAccelerationNode>(ParticleNode::global, Vec3(0, -20, 0)));
    set->addNode(make<ParticlePositionNode>(ParticleNode::global, Vec3(0, 0, 5)));
    set->addNode(make<ParticleScaleNode>(ParticleNode::global, false, false, 1, 3));
    const auto mesh = effect(set, 10);
    auto& animator = *mesh->particleAnimator();

    // Number 7 is 0.4 s old: x is 70 * 0.4 = 28, y is half of -20 times 0.16, and the scale is 1 +
    // 2 * 0.4 = 1.8.
    animator.update(1100);
    expectAt(animator.particle(7), {70 * 0.4, -10 * 0.16, 5}, "number 7 after 0.4 s");
    EXPECT_NEAR(animator.particle(7).scale.x, 1.8, 1e-9);
    EXPECT_FALSE(animator.particle(0).isSeen); // rests between its lives
    animator.update(500);
    EXPECT_FALSE(animator.particle(7).isSeen); // not born yet
    animator.update(1100 + 3 * 1500);
    expectAt(animator.particle(7), {28, -1.6, 5}, "three lives later");
    EXPECT_EQ(animator.particle(7).birth, 3);

    // The next 200 ms count as 100, so the age grows from 0.4 to 0.5 s; what passed before keeps
    // its full length.
    animator.setPlaySpeed(0.5);
    animator.update(1100 + 3 * 1500 + 200);
    expectAt(animator.particle(7), {35, -2.5, 5}, "at half the speed");
    // The offset is not halved by the play speed: 0.6 s less the start at 0.2 s gives an age of
    // 0.4 s.
    animator.resetTime(-600);
    expectAt(animator.particle(2), {8, -1.6, 5}, "anew, 600 ms ago");

    Container above;
    above.addChild(mesh);
    above.particleStopAnimator();
    animator.update(9000);
    expectAt(animator.particle(2), {8, -1.6, 5}, "halted");
    // The halted update still noted 9000 as the time. From there 1200 ms at half speed are 600, so
    // number 2 is 0.4 s old again.
    animator.resetTime();
    animator.update(10200);
    expectAt(animator.particle(2), {8, -1.6, 5}, "goes on after a reset");

    // Clones share what was drawn for each particle, unless they are told not to.
    EXPECT_EQ(starts->starts, 1);
    const auto second = refCast<Mesh>(mesh->clone());
    second->particleAnimator()->update(1100);
    EXPECT_EQ(second->particleAnimator()->particle(7).birth, 0);
    EXPECT_EQ(starts->starts, 1);
    const auto own = refCast<Mesh>(mesh->clone());
    own->shareAnimationGeometry = false;
    own->particleAnimator()->particle(0);
    EXPECT_EQ(starts->starts, 2);
    EXPECT_EQ(above.bounds(), Bounds()); // particles do not count
}

TEST(SceneParticles, Nodes)
{
    // One particle that lives 2 s, without looping. The moment is returned by value, so it
    // outlives the mesh made here.
    const auto at = [](const Ref<ParticleNode>& node, double seconds) {
        const auto set = make<ParticleAnimationSet>(true);
        set->setters = {make<Setter>("duration", [](int) { return 2.0; })};
        set->addNode(node);
        const auto mesh = effect(set, 1);
        mesh->particleAnimator()->update(1000 * seconds);
        return mesh->particleAnimator()->particle(0);
    };
    // A swing between 1 and 3 in 4 s, begun at 90 degrees: 2 + sin(90) = 3, and a quarter later 2
    // + sin(180) = 2.
    const auto cycle = make<ParticleScaleNode>(0, true, true, 1, 3, 4, 90);
    EXPECT_NEAR(at(cycle, 0).scale.y, 3, 1e-9);
    EXPECT_NEAR(at(cycle, 1).scale.y, 2, 1e-9);
    // The fourth number of the point is its share of the life, here 0.25 or 0.5 s. At 0.25 s the
    // scale is halfway from 0 to 2; at 1.25 s it is halfway from 2 to 4.
    const auto points =
        make<ParticleSegmentedScaleNode>(Vec3(0, 0, 0), Vec3(4, 4, 4), std::vector{Vec3(2, 1, 1, 0.25)});
    EXPECT_NEAR(at(points, 0.25).scale.x, 1, 1e-9);
    EXPECT_NEAR(at(points, 1.25).scale.x, 3, 1e-9);
    const auto color =
        make<ParticleSegmentedColorNode>(true, false, ColorTransform{}, ColorTransform{{0, 0, 0, 0}, {9, 9, 9, 9}},
                                         std::vector{ParticleColorPoint{0.5, {{1, 1, 1, 0.5}, {}}}});
    EXPECT_NEAR(at(color, 0.5).color.factors[3], 0.75, 1e-9);
    EXPECT_NEAR(at(color, 1.5).color.factors[3], 0.25, 1e-9);
    EXPECT_EQ(at(color, 1.5).color.offsets[0], 0);
    // One turn in 4 s is 90 degrees after 1 s.
    EXPECT_NEAR(at(make<ParticleRotationalVelocityNode>(0, Vec3(0, 1, 0, 4)), 1).spin, 90, 1e-9);

    // Six cells are spread over the life: 0.4 s is a fifth of it, and 0.2 * 6 = 1.2 gives cell 1.
    // Near the end it is cell 5, the second in the second row.
    const auto sheet = make<ParticleSpriteSheetNode>(0, false, false, 4, 2, 1, 0, 6);
    EXPECT_EQ(at(sheet, 0.4).cell, (Rect{0.25, 0, 0.25, 0.5}));
    EXPECT_EQ(at(sheet, 1.99).cell, (Rect{0.25, 0.5, 0.25, 0.5}));
    // Here a round of all 8 cells takes 0.8 s. (0.05 / 0.8 + 0.25) * 8 = 2.5 gives cell 2; at 0.65
    // s the sum is past 1 and wraps to cell 0.
    const auto turning = make<ParticleSpriteSheetNode>(0, true, true, 4, 2, 0.8, 90); // begins a quarter later
    EXPECT_EQ(at(turning, 0.05).cell.x, 0.5);
    EXPECT_EQ(at(turning, 0.65).cell.x, 0);
    EXPECT_FALSE(at(sheet, 2).isSeen);
}

TEST(SceneParticles, FollowersKeepThePlaceOfTheirBirth)
{
    const auto set = make<ParticleAnimationSet>(true, true);
    set->setters = {make<Setter>("startTime", [](int i) { return double(i); }),
                    make<Setter>("duration", [](int) { return 3.0; })};
    set->addNode(make<ParticleFollowNode>());
    const auto mesh = effect(set, 3);
    mesh->setScale(2, 2, 2);
    auto& animator = *mesh->particleAnimator();
    const auto target = make<Node>();
    const auto state = refCast<ParticleFollowState>(animator.state("ParticleFollowLocalDynamic"));
    state->followTarget = target;
    // Each update falls 1 ms after a birth, and the target is moved first, so the newborn takes
    // that second's place. Number 0 is born again at 3 s with the target at 300, which is 150
    // inside a mesh scaled by 2.
    for (int second = 0; second < 5; ++second) {
        target->setX(100 * second);
        animator.update(1000 * second + 1);
    }
    expectAt(animator.particle(0), {150, 0, 0}, "born again at 3 s");
    expectAt(animator.particle(1), {200, 0, 0}, "at 4 s");
    expectAt(animator.particle(2), {100, 0, 0}, "at 2 s");
    target->setX(0);
    // With the last update infinitely long ago, all particles count as born since then and take
    // the target's present place.
    mesh->subMeshes()[0]->animationData->previousUpdateTime = -std::numeric_limits<double>::infinity();
    animator.update(4002);
    expectAt(animator.particle(2), {0, 0, 0}, "all anew");
    EXPECT_FALSE(animator.state("ParticleBillboard"));
}

namespace {

// A node as the client writes it: shows one part of an atlas.
struct PartNode : ParticleNode
{
    struct State : ParticleState
    {
        explicit State(const PartNode& node) : node(node) {}
        // The register was noted under slot 0 by addUvCode, which must have run before this.
        void setConstants(const ParticleRegisters& registers, std::span<glm::dvec4> constants) override
        {
            // The first two numbers shrink the uv and the last two shift it: u runs from 0.5 to 1
            // and v from 0 to 0.5.
            constants[std::size_t(registers.index(node, 0))] = {0.5, 0.5, 0.5, 0}; // the upper right quarter
        }
        // The state holds only a reference, so the node must outlive it.
        const PartNode& node;
    };
    PartNode() : ParticleNode("Part", global, 10) {}
    void processAnimationSetting(ParticleAnimationSet& set) override { set.hasUVNode = true; }
    Ref<ParticleState> makeState(ParticleAnimator&) override { return make<State>(*this); }
    void addUvCode(ParticleRegisters& registers, ByteBuffer& code) override
    {
        const auto constant = registers.freeVertexConstant(), scratch = registers.freeVertexTemporary();
        registers.setIndex(*this, 0, constant.index);
        const auto c = textOf(constant.name, constant.index), t = textOf(scratch.name, scratch.index);
        code.writeText(textOf("mul uv.x,uv.x,", c, ".x\nmul uv.y,uv.y,", c, ".y\nmov ", t, ".x,", c, ".z\nmov ", t,
                              ".y,", c, ".w\nadd uv.y,uv.y,", t, ".y\nadd uv.x,uv.x,", t, ".x\n"));
    }
};

} // namespace

TEST(SceneParticles, OnePartOfAnAtlasBeforeTheCamera)
{
    seedRandom(7);
    const auto set = make<ParticleAnimationSet>(true, true);
    set->setters = {make<Setter>("startTime", [](int i) { return i * 0.05; }),
                    make<Setter>("duration", [](int) { return 2.0; }), make<Setter>("VelocityVector3D", [](int) {
                        // Drawn into names first, because the order in which the arguments of a
                        // call are evaluated is open, and the same seed could then give another
                        // picture.
                        const double x = rt::random(), z = rt::random();
                        return Vec3(80 * x - 40, 120, 80 * z - 40);
                    })};
    set->addNode(make<ParticleVelocityNode>(ParticleNode::localStatic));
    set->addNode(make<ParticleAccelerationNode>(ParticleNode::global, Vec3(0, -60, 0)));
    set->addNode(make<ParticleSegmentedColorNode>(true, false, ColorTransform{}, ColorTransform{{1, 0.5, 0.5, 0}, {}}));
    set->addNode(make<ParticleBillboardNode>());
    set->addNode(make<PartNode>());
    EXPECT_TRUE(set->hasUVNode);

    const auto studio = make<Studio>(400, 300, 0xFF101828);
    const auto atlas =
        drawn({"rrrr.yy.", "rrrryyyy", "rrrryyyy", "rrrr.yy.", "bbbbgggg", "bbbbgggg", "bbbbgggg", "bbbbgggg"},
              {{'r', 0xFFFF0000}, {'b', 0xFF0000FF}, {'g', 0xFF00FF00}, {'y', 0xFFFFD060}, {'.', 0}}, 4);
    const auto mesh = effect(set, 40);
    const auto material = make<TextureMaterial>(atlas, false);
    material->alphaBlending = true;
    mesh->setMaterial(material);
    mesh->setRotationY(70); // billboards do not care
    studio->view->scene()->addChild(mesh);
    studio->view->camera()->setPosition({-150, 100, -250});
    studio->view->camera()->lookAt({0, 60, 0});
    mesh->particleAnimator()->update(2500);
    const auto picture = studio->shoot("particles");

    int lit = 0, strange = 0;
    for (int y = 0; y < picture->height(); ++y) {
        for (int x = 0; x < picture->width(); ++x) {
            const auto color = picture->pixel(x, y);
            if (color == 0xFF101828) continue;
            ++lit;
            // Strange is green more than 8 above red, or blue more than 16 above green. The
            // background (16, 24, 40) lies just on both limits, and the yellow falls from red to
            // blue, so a blend of the two passes.
            strange += (color >> 16 & 255) + 8 < (color >> 8 & 255) || (color >> 8 & 255) + 16 < (color & 255);
        }
    }
    EXPECT_GT(lit, 2000);
    EXPECT_EQ(strange, 0); // nothing of the green and blue parts

    material->alpha = 0; // as effects are drawn before their first use
    EXPECT_EQ(studio->shoot()->pixel(200, 150), 0xFF101828);
    // An effect without a single particle must go through drawing as well.
    const auto none = effect(set, 0);
    studio->view->scene()->addChild(none);
    studio->shoot();
}

TEST(SceneParticles, FacingTheirFlight)
{
    const auto studio = make<Studio>(200, 200);
    const auto arrow =
        drawn({"........", "....w...", "wwwwww..", "wwwwwwww", "wwwwwwww", "wwwwww..", "....w...", "........"},
              {{'.', 0xFF806020}, {'w', 0xFFFFFFFF}}, 4);
    const auto set = make<ParticleAnimationSet>();
    // Eight headings, 45 degrees apart. At a speed of 60 the arrows stand on a circle of radius 60
    // after 1 s.
    set->setters = {make<Setter>("VelocityVector3D", [](int i) {
        return Vec3(std::cos(i * glm::radians(45.0)), std::sin(i * glm::radians(45.0)), 0) * 60;
    })};
    set->addNode(make<ParticleVelocityNode>(ParticleNode::localStatic));
    set->addNode(make<ParticleRotateToHeadingNode>());
    const auto mesh = effect(set, 8, make<PlaneGeometry>(24, 24, true));
    mesh->setMaterial(make<TextureMaterial>(arrow));
    studio->view->scene()->addChild(mesh);
    studio->view->camera()->setPosition({0, 0, -250});
    mesh->particleAnimator()->update(1000);
    const auto plain = studio->shoot("heading");
    set->addNode(make<ParticleBillboardNode>());
    // The node was added after the animator took the set, so the set must be set up again, and the
    // time given again, before the next shot.
    mesh->particleAnimator()->setUp(set);
    mesh->particleAnimator()->update(1000);
    EXPECT_TRUE(std::ranges::equal(plain->pixels(), studio->shoot()->pixels())); // the camera looks straight at it
}
