// The sections that give the particles of an entry one behaviour each. runtime/scene/ParticleNodes.h tells what their
// values mean.
#include "particle/animators/ParticleMaterialSheetNode.h"
#include "particle/parsers/AllSubParsers.h"

namespace game::particle {

namespace {

using namespace rt::scene;

// A constant is handed to the engine's node once; any other value is left to its setter, for each particle.
template <class T>
void addValueNode(ParsedNode& parsed, const Setter<T>& setter, const auto& makeNode)
{
    // This decides both the mode of the node and the value it is made with. In localStatic mode
    // that value is an empty T(), and the numbers come from the setter.
    const bool isConstant = setter->isConstant;
    const rt::Ref<ParticleNode> node = isConstant ? makeNode(ParticleNode::global, setter->generateOneValue())
                                                  : makeNode(ParticleNode::localStatic, T());
    // The setter takes over the name of the node's property, which ties the two together. A setter
    // that serves two nodes ends with the name from the later one.
    setter->propName = node->property();
    parsed.nodes.push_back(node);
    // initialColorNode can pass the same setter twice, for two nodes; it is listed once.
    if (!isConstant && std::ranges::find(parsed.setters, setter) == parsed.setters.end())
        parsed.setters.push_back(setter);
}

ParsedNode valueNode(const Setter<Vec3>& setter, const auto& makeNode)
{
    // Values of four numbers come as a Vec3 too, with the last in w, so this serves
    // ALL_THREED_VALUES and ALL_FOURD_VALUES alike.
    ParsedNode parsed;
    addValueNode(parsed, setter, makeNode);
    return parsed;
}

// For nodes whose constructor takes the mode and the value and nothing else.
template <class Made>
constexpr auto plainNode = [](int mode, const Vec3& value) { return rt::make<Made>(mode, value); };

template <class Made>
ParsedNode vectorNode(Section& s, const auto& kinds, const char* key)
{
    // The kinds are either a list, from which the section's id picks, or one kind, for which no id
    // is read.
    return valueNode(s.section(kinds, s.need(key)), plainNode<Made>);
}

// --- Time

// A bound of a time as the file states it. Of a curve, it is how far one of its first two anchors lies from the origin.
double timeBound(const rt::Value& data, const char* key, int anchor)
{
    // A single value goes before the bound, and a zero counts as not stated: {min: 0, max: 3}
    // falls through to the anchors for its min, finds none and gives 0.
    for (const rt::Value& stated : {data["value"], data[key]})
        if (stated.truthy()) return rt::toNumber(stated);
    const rt::Value anchors = data["anchorDatas"];
    if (anchors.size() == 0) return 0;
    // With anchors (3, 4) and (6, 8) the min is 5 and the max 10. With one anchor both bounds use
    // it.
    const rt::Value point = anchors[std::min(anchor, anchors.size() - 1)];
    return std::hypot(rt::toNumber(point["x"]), rt::toNumber(point["y"]));
}
double getMinTime(const rt::Value& data) { return timeBound(data, "min", 0); }
double getMaxTime(const rt::Value& data) { return timeBound(data, "max", 1); }

ParsedNode timeNode(Section& s)
{
    ParsedNode parsed;
    const auto longest = [&](const char* key) { // each particle has its own times, also where they are constants
        parsed.setters.push_back(s.section(ALL_ONED_VALUES, s.need(key), key));
        // The setter makes values but does not tell their bounds, so the bound is read from the
        // raw section.
        return getMaxTime(s[key]["data"]);
    };
    // The flags stand in the order of the struct's members; the four times after them stay 0 until
    // they are set below.
    ParticleTimes times{s.flag("usesDuration"), s.flag("usesLooping"), s.flag("usesDelay")};
    times.startMaxTime = longest("startTime");
    times.startMinTime = getMinTime(s["startTime"]["data"]);
    // Without its flag, a duration or delay need not be stated, adds no setter and leaves its time
    // at 0.
    if (times.usesDuration) times.durationTime = longest("duration");
    if (times.usesDelay) times.delayTime = longest("delay");
    // Having times is what marks the time node: readAnimation demands it of the first node in the
    // list.
    parsed.times = times;
    return parsed;
}

// --- Place and turn

ParsedNode velocityNode(Section& s) { return vectorNode<ParticleVelocityNode>(s, ALL_THREED_VALUES, "velocity"); }

ParsedNode accelerationNode(Section& s)
{
    return vectorNode<ParticleAccelerationNode>(s, ALL_THREED_VALUES, "acceleration");
}

ParsedNode positionNode(Section& s) { return vectorNode<ParticlePositionNode>(s, ALL_THREED_VALUES, "position"); }

ParsedNode oscillatorNode(Section& s) { return vectorNode<ParticleOscillatorNode>(s, ALL_FOURD_VALUES, "oscillator"); }

ParsedNode rotationalVelocityNode(Section& s)
{
    return vectorNode<ParticleRotationalVelocityNode>(s, FourDCompositeWithThreeDValueSubParser, "rotation");
}

ParsedNode orbitNode(Section& s)
{
    // The angles are evaluated once for the whole node, also where the orbit differs from particle
    // to particle. Without the flag they are a default Vec3.
    const auto eulers =
        s.flag("eulers") ? s.section(ThreeDConstValueSubParser, s["eulers"])->generateOneValue() : Vec3();
    return valueNode(s.section(ALL_FOURD_VALUES, s.need("orbit")),
                     [&](int mode, const Vec3& orbit) { return rt::make<ParticleOrbitNode>(mode, orbit, eulers); });
}

ParsedNode bezierCurveNode(Section& s)
{
    // Control point and end point become two nodes, and one may be constant while the other is
    // left to a setter.
    auto parsed = vectorNode<ParticleCurveControlNode>(s, ALL_THREED_VALUES, "control");
    addValueNode(parsed, s.section(ALL_THREED_VALUES, s.need("end")), plainNode<ParticleCurveEndNode>);
    return parsed;
}

ParsedNode followNode(Section& s)
{
    // Position is followed unless the file says otherwise, rotation when the file asks for it.
    return {{rt::make<ParticleFollowNode>(s["usesPosition"].orElse(true).truthy(), s.flag("usesRotation"))}};
}

ParsedNode billboardNode(Section& s)
{
    std::optional<Vec3> axis;
    // Without the flag the node gets an empty optional, which is not the same as a zero axis.
    if (s.flag("usesAxis")) axis = Vec3{s.number("axisX"), s.number("axisY"), s.number("axisZ")};
    return {{rt::make<ParticleBillboardNode>(axis)}};
}

ParsedNode headingNode(Section&) { return {{rt::make<ParticleRotateToHeadingNode>()}}; }

// --- Size and colour

ParsedNode scaleNode(Section& s)
{
    // The two flags are read from the section itself, so they hold in both modes; when a setter
    // supplies the scale, v is just the empty value.
    return valueNode(s.section(ALL_FOURD_VALUES, s.need("scale")), [&](int mode, const Vec3& v) {
        return rt::make<ParticleScaleNode>(mode, s.flag("usesCycle"), s.flag("usesPhase"), v.x, v.y, v.z, v.w);
    });
}

// In the order of their lives; those of the same life are moved a little apart.
template <class T>
std::vector<std::pair<double, T>> segmentPoints(Section& s, const ValueKind<T>& kind, const char* key)
{
    std::vector<std::pair<double, T>> points;
    // A life that is not a finite number counts as 0. The value of a point is evaluated once,
    // here, and not for each particle.
    for (const auto& point : s.need("segmentPoints").items())
        points.emplace_back(rt::finiteOr(s.need(point, "life"), 0),
                            s.section(kind, s.need(point, key))->generateOneValue());
    // A stable sort keeps points of equal life in the order of the file, and the loop below then
    // leaves them in that order.
    std::ranges::stable_sort(points, {}, [](auto& point) { return point.first; });
    // The earlier point of an equal pair moves down, and by more the further it stands from the
    // end. Three points at 0.5 become 0.49997, 0.49998 and 0.5. A point is compared with its
    // successor before that one is moved, so a run of equals is recognised to its end.
    for (std::size_t i = 0; i + 1 < points.size(); ++i)
        if (points[i].first == points[i + 1].first) points[i].first -= 0.00001 * double(points.size() - i);
    return points;
}

ParsedNode segmentedScaleNode(Section& s)
{
    const auto size = [&](const char* key) {
        return s.section(ThreeDConstValueSubParser, s.need(key))->generateOneValue();
    };
    std::vector<Vec3> points;
    // The life of a point travels in w, beside the three scales.
    for (const auto& [life, scale] : segmentPoints(s, ThreeDConstValueSubParser, "scale"))
        points.push_back({scale.x, scale.y, scale.z, life});
    return {{rt::make<ParticleSegmentedScaleNode>(size("startScale"), size("endScale"), std::move(points))}};
}

ParsedNode colorCourse(Section& s, std::vector<ParticleColorPoint> points)
{
    // Start and end colours are required and stand apart from the points between them, of which
    // colorNode passes none.
    const auto color = [&](const char* key) {
        return s.section(ConstColorValueSubParser, s.need(key))->generateOneValue();
    };
    return {{rt::make<ParticleSegmentedColorNode>(s.flag("usesMultiplier"), s.flag("usesOffset"), color("startColor"),
                                                  color("endColor"), std::move(points))}};
}

ParsedNode colorNode(Section& s) { return colorCourse(s, {}); }

ParsedNode segmentedColorNode(Section& s)
{
    std::vector<ParticleColorPoint> points;
    for (const auto& [life, color] : segmentPoints(s, ConstColorValueSubParser, "color"))
        points.push_back({life, color});
    return colorCourse(s, std::move(points));
}

ParsedNode initialColorNode(Section& s)
{
    using Node = ParticleInitialColorNode;
    ParsedNode parsed;
    // Both halves draw on this one setter. With neither flag set the section yields no node and no
    // setter, though its colour must still be stated.
    const auto setter = s.section(ALL_COLOR_VALUES, s.need("color"));
    for (const auto& [flag, half] : {std::pair{"usesMultiplier", Node::factors}, {"usesOffset", Node::offsets}})
        if (s.flag(flag))
            addValueNode(parsed, setter, [half = half](int mode, const ColorTransform& color) {
                return rt::make<Node>(mode, half, color);
            });
    return parsed;
}

// --- Texture

ParsedNode spriteSheetNode(Section& s)
{
    // A total of 0 is replaced below by the largest int, so it sets no practical limit.
    const int total = rt::toInt(s["total"]);
    // The timing stands under the key "scale", and of its four numbers x and y are used.
    return valueNode(s.section(ALL_FOURD_VALUES, s.need("scale")), [&](int mode, const Vec3& timing) {
        return rt::make<ParticleSpriteSheetNode>(mode, s.flag("usesCycle"), s.flag("usesPhase"),
                                                 rt::toInt(s["numColumns"]), rt::toInt(s["numRows"]), timing.x,
                                                 timing.y, total != 0 ? total : std::numeric_limits<int>::max());
    });
}

ParsedNode uvNode(Section& s) { return vectorNode<ParticleUVNode>(s, ALL_THREED_VALUES, "velocity"); }

ParsedNode materialSheetNode(Section& s)
{
    // ParticleGroupParser::useAtlas writes a section with these four keys itself when a material
    // names a region of an atlas, so the keys must agree in both places.
    return {{rt::make<ParticleMaterialSheetNode>(s.number("xRate"), s.number("yRate"), s.number("widthRate"),
                                                 s.number("heightRate"))}};
}

// Stands apart from the table because the header offers it on its own too. The row below is a
// copy, so id and function are the same in both.
constexpr SectionKind<ParsedNode> segmentedColorKind{"ParticleSegmentedColorNodeSubParser", &segmentedColorNode};
constexpr SectionKind<ParsedNode> nodeKinds[] = {
    {"ParticleTimeNodeSubParser", &timeNode},
    {"ParticleVelocityNodeSubParser", &velocityNode},
    {"ParticleAccelerationNodeSubParser", &accelerationNode},
    {"ParticlePositionNodeSubParser", &positionNode},
    {"ParticleBillboardNodeSubParser", &billboardNode},
    {"ParticleFollowNodeSubParser", &followNode},
    {"ParticleScaleNodeSubParser", &scaleNode},
    {"ParticleColorNodeSubParser", &colorNode},
    {"ParticleOscillatorNodeSubParser", &oscillatorNode},
    {"ParticleRotationalVelocityNodeSubParser", &rotationalVelocityNode},
    {"ParticleOrbitNodeSubParser", &orbitNode},
    {"ParticleBezierCurveNodeSubParser", &bezierCurveNode},
    {"ParticleSpriteSheetNodeSubParser", &spriteSheetNode},
    {"ParticleRotateToHeadingNodeSubParser", &headingNode},
    segmentedColorKind,
    {"ParticleInitialColorNodeSubParser", &initialColorNode},
    {"ParticleSegmentedScaleNodeSubParser", &segmentedScaleNode},
    {"ParticleUVNodeSubParser", &uvNode},
    {"ParticleMaterialSheetNodeSubParser", &materialSheetNode},
};

} // namespace

const SectionKinds<ParsedNode> ALL_PARTICLE_NODES = nodeKinds;
const SectionKind<ParsedNode> ParticleSegmentedColorNodeSubParser = segmentedColorKind;

} // namespace game::particle
