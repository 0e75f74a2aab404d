// The maths, the tree and the camera: which way things turn, and who holds whom.
#include "runtime/scene/Matrix2D.h"
#include "runtime/scene/Pools.h"
#include "runtime/scene/View.h"

using namespace rt;
using namespace rt::scene;

namespace {

void expectNear(const Vec3& actual, const Vec3& expected, const char* what = "")
{
    EXPECT_NEAR(actual.x, expected.x, 1e-9) << what;
    EXPECT_NEAR(actual.y, expected.y, 1e-9) << what;
    EXPECT_NEAR(actual.z, expected.z, 1e-9) << what;
}

// The view is 200 by 100, so its middle is (100, 50) and its aspect ratio 2; the numbers in the
// camera tests rest on this.
Ref<View> viewLooking(const Vec3& from, const Vec3& to)
{
    const auto view = make<View>();
    view->setWidth(200);
    view->setHeight(100);
    view->camera()->setPosition(from);
    view->camera()->lookAt(to);
    return view;
}

} // namespace

TEST(SceneMaths, TurnsAndOrder)
{
    const struct
    {
        Vec3 turn, point, expected;
    } cases[] = {
        {{0, 90, 0}, {1, 0, 0}, {0, 0, -1}}, // +90 about y takes +x to -z
        {{90, 0, 0}, {0, 1, 0}, {0, 0, 1}},  {{0, 0, 90}, {1, 0, 0}, {0, 1, 0}},
        {{90, 90, 0}, {0, 1, 0}, {1, 0, 0}}, // x first, then y, about the parent's axes
        {{90, 0, 90}, {0, 0, 1}, {1, 0, 0}},
    };
    // For {90, 90, 0} the turn about x takes +y to +z, and the turn about y then takes +z to +x.
    for (const auto& [turn, point, expected] : cases)
        expectNear(Matrix3D::compose({{}, turn}).transform(point), expected);

    // Appended steps act after those already there: 1 * 2 + 1 = 3 here, but (1 + 1) * 2 = 4 once
    // the order is swapped. A direction leaves out the translation and gives 2.
    Matrix3D m;
    m.appendScale(2, 2, 2);
    m.appendTranslation(1, 0, 0);
    expectNear(m.transform({1, 0, 0}), {3, 0, 0});
    expectNear(m.transformDirection({1, 0, 0}), {2, 0, 0});
    m.identity();
    m.appendTranslation(1, 0, 0);
    m.appendScale(2, 2, 2);
    expectNear(m.transform({1, 0, 0}), {4, 0, 0});
    m.identity();
    // The point lies (1, 0, 0) from the pivot; turned, that is (0, 0, -1), and the pivot is added
    // back.
    m.appendRotation(90, {0, 1, 0}, {1, 0, 0});
    expectNear(m.transform({2, 0, 0}), {1, 0, -1}, "about a pivot");

    m = Matrix3D::compose({{1, 2, 3}, {10, 0, 0}, {0, 1, 1}});
    EXPECT_EQ(m.inverse(), Matrix3D());
    // At 90 and -90 about y, the turns about x and z share one axis, so many pairs make the same
    // matrix. decompose must pick the pair with z at 0.
    for (const Vec3 turn : {Vec3(10, 20, 30), Vec3(-170, 80, 100), Vec3(30, 90, 0), Vec3(30, -90, 0)}) {
        const auto parts = Matrix3D::compose({{1, 2, 3}, turn, {2, 3, -4}}).decompose();
        expectNear(parts.rotation, turn);
        expectNear(parts.scale, {2, 3, -4}, "a mirror goes to z");
        expectNear(parts.position, {1, 2, 3});
    }

    Matrix2D uv{.a = 0.5, .d = 0.25};
    uv.append({.tx = 0.5, .ty = 0.75});
    double u = 1, v = 1;
    uv.transform(u, v);
    EXPECT_EQ(u, 1);
    EXPECT_EQ(v, 1);
}

TEST(SceneNode, PlaceReadsBackAndFollowsTheParent)
{
    const auto view = make<View>();
    const auto parent = make<Container>();
    const auto node = make<Container>();
    view->scene()->addChild(parent);
    parent->addChild(node);
    EXPECT_EQ(node->scene(), view->scene().get());

    parent->setRotationY(90);
    node->set("x", 5);
    // None of these odd values may spoil the position: a scale of 0 is kept, 370 is not wrapped to
    // 10, and a y that is no number leaves 0 standing.
    node->setScaleX(0);
    node->setRotationX(370);
    node->setY(std::nan(""));
    // Reading sceneTransform brings it up to date and clears the stale mark, so this must come
    // before the check below.
    expectNear(node->sceneTransform().position(), {0, 0, -5});
    EXPECT_FALSE(node->isSceneTransformStale());
    EXPECT_EQ(node->scaleX(), 0);
    EXPECT_EQ(node->get("rotationX"), 370);
    EXPECT_EQ(node->y(), 0);

    parent->setPosition({0, 7, 0});
    EXPECT_TRUE(node->isSceneTransformStale());
    expectNear(node->sceneTransform().position(), {0, 7, -5});

    node->setTransform(Matrix3D::compose({{1, 2, 3}, {0, 30, 0}, {2, 2, 2}}));
    EXPECT_EQ(node->z(), 3);
    node->setScaleX(4); // starts from what the matrix comes apart into
    EXPECT_NEAR(node->rotationY(), 30, 1e-9);
    EXPECT_NEAR(node->scaleY(), 2, 1e-9);
    node->yaw(60);
    expectNear(node->transform().transformDirection({1, 0, 0}), {0, 0, -4});
}

TEST(SceneNode, ChildrenComeAndGo)
{
    const auto a = make<Container>(), b = make<Container>();
    const Ref<Node> one = make<Node>(), two = make<Container>();
    a->addChild(one);
    a->addChild(two);
    a->addChild(one);
    EXPECT_EQ(a->children(), (std::vector{two, one}));
    b->addChild(one);
    EXPECT_EQ(a->childCount(), 1);
    EXPECT_EQ(one->parent(), b.get());
    // By now this child belongs to b, so a must leave it alone.
    a->removeChild(one);
    EXPECT_EQ(one->parent(), b.get());
    EXPECT_THROW(b->addChild(b), Error);
    EXPECT_EQ(one->scene(), nullptr);

    // Disposing a container lets its children go without disposing them, and afterwards it takes
    // no new ones.
    b->dispose();
    EXPECT_TRUE(b->isDisposed());
    EXPECT_TRUE(b->children().empty());
    EXPECT_FALSE(one->isDisposed());
    EXPECT_EQ(one->parent(), nullptr);
    b->addChild(one);
    EXPECT_EQ(b->childCount(), 0);

    const auto copy = refCast<Container>(a->clone());
    EXPECT_EQ(copy->childCount(), 1);
    EXPECT_FALSE(copy->childAt(0) == two);
}

TEST(SceneCamera, SeesRightAsPlusX)
{
    const struct
    {
        Vec3 from, to, right, down; // where a point to the right and one below are
    } cases[] = {
        {{0, 0, -100}, {0, 0, 0}, {10, 0, 0}, {0, -10, 0}},
        {{0, 100, 0}, {0, 0, 0}, {10, 0, 0}, {0, 0, -10}}, // from straight above
        {{0, -100, 0}, {0, 0, 0}, {10, 0, 0}, {0, 0, 10}},
        {{-100, 0, 0}, {0, 0, 0}, {0, 0, -10}, {0, -10, 0}},
    };
    for (const auto& [from, to, right, down] : cases) {
        // The eye is 100 away from the origin in all four cases, and w is the depth along the line
        // of sight.
        const auto view = viewLooking(from, to);
        const Vec3 r = view->project(right), d = view->project(down);
        EXPECT_GT(r.x, 101);
        EXPECT_NEAR(r.y, 50, 1e-9);
        EXPECT_GT(d.y, 51);
        EXPECT_NEAR(d.x, 100, 1e-9);
        EXPECT_NEAR(r.w, 100, 1e-9);
        expectNear(view->unproject(r.x, r.y, r.z), right);
        expectNear(view->unproject(r.x, r.y, 0), from, "distance 0 is the eye");
        const Vec3 plain = view->camera()->viewProjection().project(down);
        EXPECT_NEAR(plain.y, 1 - d.y / 50, 1e-9); // here y points up
    }

    const auto view = viewLooking({0, 0, 0}, {0, 0, 1});
    // Half the field is 22.5 degrees, so this point lies on the upper edge, where y is 0.
    EXPECT_NEAR(view->project({0, std::tan(glm::radians(22.5)) * 300, 300}).y, 0, 1e-9); // the field spans the height
    EXPECT_LT(view->project({0, 0, -5}).w, 0);
    // At the eye itself the depth would be 0; the small value keeps a division by it finite.
    EXPECT_EQ(view->project({0, 0, 0}).w, 1e-6);
    // The corners come as x, y, z in a row. The near plane is at 20, so dividing by 20 and
    // multiplying by 500 moves the left corner out along the edge of the field.
    const auto corners = view->camera()->lens()->frustumCorners();
    EXPECT_NEAR(view->project({corners[0] / 20 * 500, 0, 500}).x, 0, 1e-9);
    EXPECT_EQ(corners[14], 10000);

    const auto old = view->camera();
    // The new camera takes the ratio of the view, 200 / 100; the old one no longer follows when
    // the height changes.
    view->setCamera(make<Camera>());
    EXPECT_EQ(view->camera()->lens()->aspectRatio(), 2);
    view->setHeight(200);
    EXPECT_EQ(view->camera()->lens()->aspectRatio(), 1);
    EXPECT_EQ(old->lens()->aspectRatio(), 2);
}

TEST(SceneCamera, Frustum)
{
    const auto view = viewLooking({0, 0, 0}, {0, 0, 1});
    const auto& camera = *view->camera();
    // At depth 100 the field reaches 41.4 up and, at a ratio of 2, 82.8 to the side, so 80 is
    // inside while 85 and 45 are not.
    const std::pair<Vec3, bool> points[] = {{{0, 0, 100}, true},   {{0, 0, 10}, false},    {{0, 0, 11000}, false},
                                            {{-80, 0, 100}, true}, {{-85, 0, 100}, false}, {{0, 45, 100}, false}};
    for (const auto& [point, inside] : points) {
        const auto planes = camera.frustumPlanes();
        EXPECT_EQ(std::ranges::all_of(planes, [&](auto& plane) { return plane.distance(point) >= 0; }), inside);
        EXPECT_EQ(camera.sees({point, point}), inside);
    }
    // All eight corners of this box are outside, yet its middle crosses the field, so testing
    // corners alone would miss it.
    EXPECT_TRUE(camera.sees({{-85, 0, 100}, {85, 1, 101}}));
}

TEST(SceneNode, WhatWasGivenBackIsOutOfTheScene)
{
    const auto parent = make<Container>();
    const auto mesh = Pools::meshes().take(makeBox(), make<ColorMaterial>(), "particle");
    const auto effect = make<Node>();
    parent->addChild(mesh);
    mesh->addChild(effect);
    Pools::meshes().giveBack(mesh);
    EXPECT_EQ(parent->childCount(), 0);
    EXPECT_EQ(effect->parent(), nullptr);
    EXPECT_FALSE(mesh->geometry());
    EXPECT_THROW(Pools::meshes().giveBack(mesh), Error);

    // A skeleton that is given back while a clone still plays it must not take the clone with it.
    const auto skeleton = Pools::skeletons().take(std::vector<Skeleton::Joint>{{"a", -1, {}}});
    const auto set = make<SkeletonAnimationSet>();
    set->add(make<SkeletonClip>(SkeletonClip::Data{"run", 1, 1, 66, {{}}}));
    const auto animator = make<SkeletonAnimator>(set, skeleton);
    animator->play("run");
    Pools::skeletons().giveBack(skeleton);
    animator->update(66);
    EXPECT_LE(animator->skinningRows().size(), 3u);
    animator->stop();
}
