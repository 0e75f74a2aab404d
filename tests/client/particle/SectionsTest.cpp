// The sections of an effect's description, and the values and behaviours that they make.
#include "particle/parsers/ParticleGroupParser.h"
#include "runtime/value/Random.h"
#include "tests/client/particle/Effects.h"

#include <numbers>

namespace game::particle {
namespace {

template <class Kinds>
auto made(const Kinds& kinds, const std::string& text)
{
    return rt::make<Section>()->section(kinds, described(text));
}

// The numbers that the next setter will draw.
std::array<double, 4> nextDraws()
{
    rt::seedRandom(7);
    const std::array draws{rt::random(), rt::random(), rt::random(), rt::random()};
    rt::seedRandom(7);
    return draws;
}

std::string cylinder(const std::string& radii, const std::string& direction)
{
    return "<ThreeDCylinderValue " + radii + ",'height':10,'centerX':1,'centerY':2,'centerZ':3," + direction + ">";
}

struct Parse : rt::Counted
{
    explicit Parse(const rt::Value& description, double frameLimit = 0)
    {
        parser->addEventListener(parser->assetComplete,
                                 rt::handler(this, [this](rt::Event& e) { group = e.data.as<ParticleGroup>(); }));
        parser->addEventListener(parser->parseError,
                                 rt::handler(this, [this](rt::Event& e) { errors.push_back(rt::toText(e.data)); }));
        parser->parseAsync(description, frameLimit);
    }
    rt::Ref<ParticleGroupParser> parser = rt::make<ParticleGroupParser>();
    rt::Ref<ParticleGroup> group;
    std::vector<std::string> errors;
};

rt::Ref<ParticleGroup> parsed(const std::string& effect)
{
    const auto parse = rt::make<Parse>(described(effect));
    EXPECT_EQ(parse->errors, std::vector<std::string>{});
    return parse->group;
}

// Of a particle that lives for a second.
rt::scene::ParticleMoment after(double seconds, const std::string& nodes)
{
    const auto group = parsed(effectOf({{nodes}}));
    auto& animator = *group->particleMeshes()[0]->particleAnimator();
    animator.update(seconds * 1000);
    return animator.particle(0);
}

} // namespace

TEST(ParticleSections, RandomValuesDrawByTheirFormulasInTheirOrder)
{
    auto u = nextDraws();
    const std::string members = "'x':<? 'min':5,'max':1>,'y':<? 'min':0,'max':2>,'z':<1 9>";
    expectNear(made(ALL_THREED_VALUES, "<ThreeDCompositeValue " + members + ">")->generateOneValue(),
               {5 - 4 * u[0], 2 * u[1], 9});

    u = nextDraws();
    const double x = 5 - 4 * u[0];
    expectNear(made(ALL_THREED_VALUES, "<ThreeDCompositeValue 'isometric':true," + members + ">")->generateOneValue(),
               {x, x, x});
    EXPECT_EQ(rt::random(), u[1]) << "the other members draw nothing";

    u = nextDraws();
    Vec3 direction(u[1] - 0.5, u[2] - 0.5, u[3] - 0.5);
    direction.normalize();
    const auto sphere = made(ALL_THREED_VALUES,
                             "<ThreeDSphereValue 'innerRadius':1,'outerRadius':2,'centerX':0,'centerY':5,'centerZ':0>");
    expectNear(sphere->generateOneValue(), direction * std::cbrt(u[0] * 7 + 1) + Vec3(0, 5, 0));

    const double height = u[0] * 10, radius = 4 * std::sqrt(u[1] * 0.75 + 0.25), angle = u[2] * 2 * std::numbers::pi;
    const double across = radius * std::cos(angle), deep = radius * std::sin(angle);
    const std::string shell = "'innerRadius':1,'outerRadius':4";
    const std::pair<std::string, Vec3> cylinders[] = {
        {cylinder(shell, "'dX':0,'dY':0,'dZ':0"), {across, height, deep}},
        {cylinder(shell, "'dX':0,'dY':-1,'dZ':0"), {across, -height, -deep}},
        {cylinder(shell, "'dX':1,'dY':1,'dZ':0"),
         Vec3(across + height, height - across, 0) * std::sqrt(0.5) + Vec3(0, 0, deep)},
        {cylinder("'innerRadius':0,'outerRadius':0", "'dX':0,'dY':1,'dZ':0"), {0, height, 0}},
    };
    for (const auto& [text, place] : cylinders) {
        SCOPED_TRACE(text);
        nextDraws();
        expectNear(made(ALL_THREED_VALUES, text)->generateOneValue(), place + Vec3(1, 2, 3));
    }
}

TEST(ParticleSections, CompositesAreConstantWhenAllTheyAskIs)
{
    const std::string chance = "<? 'min':-1,'max':1>";
    const std::pair<std::string, bool> cases[] = {
        {"<FourDCompositeWithOneDValue >", true},
        {"<FourDCompositeWithOneDValue 'w':" + chance + ">", false},
        {"<FourDCompositeWithThreeDValue 'x':" + xyz(0, 1, 0) + ",'w':<1 2>>", true},
        {"<FourDCompositeWithThreeDValue 'x':" + xyz(0, 1, 0) + ",'w':" + chance + ">", false},
        {"<FourDCompositeWithThreeDValue 'w':<1 2>,'x':<ThreeDCompositeValue 'isometric':true,'x':<1 2>,'y':" + chance +
             ",'z':<1 0>>>",
         true},
    };
    for (const auto& [text, isConstant] : cases) {
        EXPECT_EQ(made(ALL_FOURD_VALUES, text)->isConstant, isConstant) << text;
    }
    const SectionKind<int> numbered[] = {{"4", nullptr}, {"5", nullptr}};
    EXPECT_EQ(getMatchedClass<int>(5, numbered), &numbered[1]);
}

TEST(ParticleSections, CurvesCellsAndMatricesGoByACopysPlace)
{
    const std::string curve = "<OneDCurveValue 'anchorDatas':[{'x':0.25,'y':0},{'x':0.75,'y':6}]>";
    for (const auto& [index, value] : {std::pair{0, 0}, {4, 3}, {7, 6}})
        EXPECT_EQ(made(ALL_ONED_VALUES, curve)->generateOneValue(index, 8), value);

    const auto cells =
        made(Matrix2DUVCompositeValueSubParser, "<Any 'numColumns':2,'numRows':2,'selectedValue':" + curve + ">");
    EXPECT_EQ(cells->generateOneValue(4, 8), (Matrix2D{0.5, 0, 0, 0.5, 0.5, 0.5}));
    EXPECT_EQ(cells->generateOneValue(7, 8), cells->generateOneValue(4, 8)) << "the last cell";

    const auto step = [](int type, const std::string& value) {
        return rt::textOf("{'type':", type, ",'data':", value, "}");
    };
    const auto move = step(0, xyz(1, 0, 0)), turn = step(1, xyz(90, 90, 0)), twice = step(2, xyz(2, 2, 2));
    const std::pair<std::string, Vec3> matrices[] = {{"", {1, 0, 0}},
                                                     {twice + "," + move, {3, 0, 0}},
                                                     {move + "," + twice, {4, 0, 0}},
                                                     {move + "," + turn, {0, 0, -2}}};
    for (const auto& [steps, end] : matrices)
        expectNear(made(ALL_MATRIX3DS, "<Matrix3DCompositeValue 'transforms':[" + steps + "]>")
                       ->generateOneValue()
                       .transform({1, 0, 0}),
                   end);
}

TEST(ParticleSections, NodesMoveAParticle)
{
    const std::pair<std::string, Vec3> cases[] = {
        {"<ParticlePositionNode 'position':" + xyz(1, 2, 3) + ">,<ParticleVelocityNode 'velocity':" + xyz(8, 0, 0) +
             ">,<ParticleAccelerationNode 'acceleration':" + xyz(0, 32, 0) + ">",
         {3, 3, 3}},
        {"<ParticleVelocityNode 'velocity':<ThreeDCompositeValue 'x':<? 'min':8,'max':8>,'y':<1 0>,'z':<1 4>>>",
         {2, 0, 1}},
        {"<ParticleOscillatorNode 'oscillator':<FourDCompositeWithOneDValue 'y':<1 5>,'w':<1 1>>>", {0, 5, 0}},
        {"<ParticleOrbitNode 'orbit':<FourDCompositeWithOneDValue 'x':<1 10>,'y':<1 1>,'w':<1 8>>>", {0, 0, -12}},
        {"<ParticleOrbitNode 'orbit':<FourDCompositeWithOneDValue 'x':<1 10>,'y':<1 1>>,'eulers':" + xyz(90, 0, 0) +
             ">",
         {0, 10, 0}},
        {"<ParticleBezierCurveNode 'control':" + xyz(0, 16, 0) + ",'end':" + xyz(32, 0, 0) + ">", {2, 6, 0}},
    };
    for (const auto& [nodes, place] : cases) {
        SCOPED_TRACE(nodes);
        const auto now = after(0.25, nodes), soon = after(0.250001, nodes);
        expectNear(now.place, place);
        expectNear(now.velocity, (soon.place - now.place) * 1e6, 0.01); // which a heading follows
    }
}

TEST(ParticleSections, NodesColourSizeAndTextureAParticle)
{
    const std::string ends = "'usesMultiplier':true,'startColor':<Any >,'endColor':<Any 'ma':0>";
    const auto tinted =
        after(0.5, "<ParticleInitialColorNode 'usesMultiplier':true,'usesOffset':true,'color':"
                   "<CompositeColorValue 'ma':<? 'min':0.5,'max':0.5>,'og':<1 40>>>,<ParticleColorNode " +
                       ends + ">");
    EXPECT_EQ(tinted.color, (ColorTransform{{1, 1, 1, 0.25}, {0, 40, 0, 0}}));

    const auto u = nextDraws();
    EXPECT_NEAR(made(ALL_COLOR_VALUES, "<ParticleSegmentedColorNode 'segmentPoints':[]," + ends + ">")
                    ->generateOneValue()
                    .factors[3],
                1 - u[0], 1e-9);

    const auto point = [](double life, double size) {
        return rt::textOf("{'life':", life, ",'scale':", xyz(size, 1, 1), "}");
    };
    const auto course = "<ParticleSegmentedScaleNode 'startScale':" + xyz(1, 1, 1) + ",'endScale':" + xyz(1, 1, 1) +
                        ",'segmentPoints':[" + point(0.8, 8) + "," + point(0.2, 2) + "," + point(0.5, 4) + "," +
                        point(0.5, 6) + "]>";
    for (const auto& [life, size] : {std::pair{0.2, 2}, {0.49997, 4}, {0.499985, 5}, {0.5, 6}, {0.8, 8}})
        EXPECT_NEAR(after(life, course).scale.x, size, 1e-6) << life;
    EXPECT_EQ(after(0.5, "<ParticleScaleNode 'scale':<FourDCompositeWithOneDValue 'x':<1 1>,'y':<1 2>>>").scale.x, 1.5);

    const auto cell =
        after(0.75, "<ParticleUVNode 'velocity':" + xyz(0, 4, 0) +
                        ">,<ParticleSpriteSheetNode 'numColumns':2,'numRows':2,'scale':<FourDCompositeWithOneDValue >>")
            .cell;
    EXPECT_EQ(cell, (rt::Rect{0.5, 3.5, 0.5, 0.5}));
}

TEST(ParticleSections, TheTotalTimeIsThatOfTheLongestEntry)
{
    const auto lasting = [](const std::string& start, double duration) {
        return Entry{.time = rt::textOf("'usesDuration':true,'startTime':", start, ",'duration':<1 ", duration, ">")};
    };
    const Entry spread = lasting("<? 'min':0.2,'max':0.5>", 1), loop{.time = "'usesLooping':true,'startTime':<1 0>"};
    const Entry curve = lasting("<OneDCurveValue 'anchorDatas':[{'x':0,'y':0.3},{'x':1,'y':2}]>", 1);
    const std::pair<std::string, double> cases[] = {
        {effectOf({spread}), 1.8},
        {effectOf({spread, lasting("<1 0>", 2)}), 2},
        {effectOf({curve}), 2 * std::sqrt(5) + 0.7},
        {effectOf({spread, loop}), -1},
        {effectOf({loop}, "'dynamicData':{'playTime':4}"), 4},
    };
    for (const auto& [effect, seconds] : cases)
        EXPECT_NEAR(parsed(effect)->getMaxDurationTime(), seconds, 1e-9);
}

TEST(ParticleSections, AFaultAnywhereIsOneErrorAtTheRoot)
{
    const auto turning = [](const std::string& w) {
        return "<ParticleRotationalVelocityNode 'rotation':<Any 'x':" + xyz(0, 1, 0) + ",'w':" + w + ">>";
    };
    const auto with = [](const std::string& from, const std::string& to) {
        return rt::replaceFirst(effectOf({{}}), from, to);
    };
    const std::pair<std::string, const char*> cases[] = {
        {effectOf({{turning("<Nothing >")}, {"<Nothing >"}}), "Unknown value"},
        {effectOf({{turning("<1 0>")}}), "数值不合法"},
        {effectOf({{"<Nothing >"}}), "Unknown node parser"},
        {effectOf({{"<ParticleVelocityNode >"}}), "\"velocity\" is missing"},
        {effectOf({{.material = "<Nothing >"}}), "Unknown matierla parser"},
        {effectOf({{.material = "<TextureMaterial 'url':'absent.atf'>"}}), "resolveDependencyFailure"},
        {with("'num':1", "'num':1,'vertexTransform':<Matrix3DCompositeValue 'transforms':[{'data':<1 0>}]>"),
         "Unknown value parser"},
        {with("'bounds'", "'globalValues':[<1 0>],'bounds'"), "Unknown node parser"},
        {with("SingleGeometry", "Nothing"), "Unknown geometry assembler"},
        {with("ParticleTimeNode", "ParticleBillboardNode"), "the first node is not the time node"},
        {with("{'embed':true,'data':{'bounds'", "{'url':'a.pam','data':{'bounds'"), "resolveDependencyFailure"},
        {with("'geometry':{'embed':true", "'geometry':{'url':'a.pag'"), "resolveDependencyFailure"},
        {effectOf({{}}, "'sourceData':{'wav':['a.wav']}"), "不合法的资源类型"},
        {"null", "particleInitError"},
    };
    for (const auto& [effect, error] : cases) {
        const auto parse = rt::make<Parse>(described(effect));
        EXPECT_EQ(parse->errors, std::vector<std::string>{error}) << effect;
        EXPECT_FALSE(parse->group);
    }
}

TEST(ParticleSections, ATextIsReadAsJsonAlsoInALaterFrame)
{
    rt::Driver driver;
    const auto text = rt::json::write(described(effectOf({{}})));
    EXPECT_TRUE(ParticleGroupParser::supportsData(text));
    const auto parse = rt::make<Parse>(text, 15);
    EXPECT_FALSE(parse->group);
    driver.step(2);
    EXPECT_EQ(parse->group->particleMeshes()[0]->boundingSphere->radius, 500);
}

} // namespace game::particle
