// Writes effects in the form that particle/parsers/ParticleGroupParser.h tells.
#include "content/effect/Flights.h"

#include "content/make/Atlas.h"
#include "content/make/Parallel.h"
#include "runtime/scene/ModelFile.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

namespace content::effect {

namespace {

using Members = std::initializer_list<std::pair<rt::Key, rt::Value>>;
using Flights = std::vector<Flight>;

constexpr double contrast = 1.0;   // how much paler a sprite's heart gets than its colour alone would make it
constexpr double signForward = 55; // toward the player, out of the figure's body

// --- Sections and values

rt::Value section(std::string_view kind, Members data = {})
{
    return rt::record({{"id", rt::textOf(kind, "SubParser")}, {"data", rt::record(data)}});
}

double rounded(double number) { return std::round(number * 1e4) / 1e4 + 0.0; }

rt::Value constant(double value) { return section("OneDConstValue", {{"value", rounded(value)}}); }

rt::Value constant(const Vec3& v)
{
    return section("ThreeDConstValue", {{"x", rounded(v.x)}, {"y", rounded(v.y)}, {"z", rounded(v.z)}});
}

// One number for each particle: a curve with an anchor at the place of each.
rt::Value numbers(const Flights& flights, const auto& numberOf)
{
    const auto anchors = rt::array();
    bool isSame = true;
    for (const auto& flight : flights) {
        const double number = std::invoke(numberOf, flight);
        anchors.push(rt::record({{"x", double(anchors.size()) / double(flights.size())}, {"y", rounded(number)}}));
        isSame = isSame && number == std::invoke(numberOf, flights[0]);
    }
    return isSame ? constant(anchors[0]["y"].number()) : section("OneDCurveValue", {{"anchorDatas", anchors}});
}

rt::Value vectors(const Flights& flights, const auto& vectorOf, bool hasW = false)
{
    const auto part = [&](double Vec3::* axis) {
        return numbers(flights, [&](const Flight& flight) { return Vec3(std::invoke(vectorOf, flight)).*axis; });
    };
    return section(hasW ? "FourDCompositeWithOneDValue" : "ThreeDCompositeValue",
                   {{"x", part(&Vec3::x)},
                    {"y", part(&Vec3::y)},
                    {"z", part(&Vec3::z)},
                    {"w", hasW ? part(&Vec3::w) : rt::Value()}});
}

// --- One layer

class Entry
{
public:
    Entry(const Layer& layer, const Playing& playing, art::Dice& dice)
        : layer_(layer),
          details_(layer.details),
          loops_(playing.loops),
          flights_(flightsOf(layer, playing, dice))
    {}

    rt::Value written(const std::string& shapeFile) const
    {
        const auto material = section("TextureMaterial", {{"url", fileOf(layer_.sprite)},
                                                          {"blendMode", details_.isLight ? "add" : "normal"},
                                                          {"alphaBlending", true},
                                                          {"bothSide", true},
                                                          {"smooth", true}});
        const auto shape = details_.shape ? section("ExternalShape", {{"url", shapeFile}})
                                          : section("PlaneShape", {{"width", 1}, {"height", 1}});
        const auto copies =
            section("SingleGeometry", {{"num", details_.count}, {"shape", shape}, {"vertexTransform", placing()}});
        const auto geometry = rt::record({{"embed", true}, {"data", rt::record({{"assembler", copies}})}});
        return rt::record({{"embed", true},
                           {"data", rt::record({{"name", kindOf(layer_.sprite).name},
                                                {"bounds", rounded(farthest() / 1000)},
                                                {"material", material},
                                                {"geometry", geometry},
                                                {"nodes", nodes()}})}});
    }

    static std::string fileOf(Sprite sprite) { return rt::textOf(kindOf(sprite).name, ".atf"); }

private:
    bool is(auto... motions) const { return ((layer_.motion == motions) || ...); }
    bool stays() const { return details_.life == 0; }
    bool pointsTheWay() const
    {
        return kindOf(layer_.sprite).bearing == Bearing::pointed && !is(ring, pillar, arc, sign);
    }

    // Each copy's own size and turn.
    rt::Value placing() const
    {
        const auto& kind = kindOf(layer_.sprite);
        const double longer = std::max(kind.width, kind.height);
        const double wide = details_.shape ? 1 : kind.width / longer, high = details_.shape ? 1 : kind.height / longer;
        const auto steps = rt::array();
        const auto step = [&](int type, const rt::Value& value) {
            steps.push(rt::record({{"type", type}, {"data", value}}));
        };
        constexpr int move = 0, turn = 1, scale = 2;
        if (is(pillar) && !details_.shape) step(move, constant({0, 0.5, 0}));
        step(scale, vectors(flights_, [&](const Flight& f) {
                 return Vec3(f.isMirrored ? -wide : wide, high * details_.stretch, 1) * f.size;
             }));
        step(turn,
             vectors(flights_, [&](const Flight& f) { return Vec3(0, 0, -f.angle - (pointsTheWay() ? 90 : 0)); }));
        if (is(ring) && !details_.shape) step(turn, constant({90, 0, 0}));
        if (is(sign) && !details_.shape) step(move, constant({0, 0, -signForward}));
        return section("Matrix3DCompositeValue", {{"transforms", steps}});
    }

    rt::Value nodes() const
    {
        const auto all = rt::array({section("ParticleTimeNode", {{"usesLooping", loops_},
                                                                 {"usesDuration", !stays()},
                                                                 {"startTime", numbers(flights_, &Flight::start)},
                                                                 {"duration", numbers(flights_, &Flight::life)}})});
        const auto add = [&](const char* kind, const char* key, Vec3 Flight::* value, bool hasW = false) {
            if (std::ranges::any_of(flights_, [&](const Flight& flight) { return (flight.*value).length() > 0; }))
                all.push(section(kind, {{key, vectors(flights_, value, hasW)}}));
        };
        add("ParticlePositionNode", "position", &Flight::position);
        add("ParticleVelocityNode", "velocity", &Flight::velocity);
        add("ParticleAccelerationNode", "acceleration", &Flight::acceleration);
        add("ParticleOscillatorNode", "oscillator", &Flight::sway, true);
        if (is(orbit))
            all.push(section("ParticleOrbitNode", {{"orbit", vectors(flights_, &Flight::orbit, true)},
                                                   {"eulers", constant({0, 0, -details_.tilt})}}));
        if (flights_[0].turns != 0) all.push(spin());
        if (is(trail)) all.push(section("ParticleFollowNode"));
        if (pointsTheWay()) all.push(section("ParticleRotateToHeadingNode"));
        if (!is(ring, arc) && !details_.shape)
            all.push(
                section("ParticleBillboardNode", {{"usesAxis", is(pillar)}, {"axisX", 0}, {"axisY", 1}, {"axisZ", 0}}));
        if (details_.grows[0] != 1 || details_.grows[1] != 1) all.push(stays() ? pulse() : growth());
        if (layer_.sprite != Sprite::juzi) all.push(coloring());
        return all;
    }

    rt::Value spin() const
    {
        const Vec3 clockwise = is(ring) || details_.shape ? Vec3(0, 1, 0) : Vec3(0, 0, -1);
        const auto axis =
            vectors(flights_, [&](const Flight& flight) { return clockwise * (flight.turns < 0 ? -1 : 1); });
        const auto period = numbers(flights_, [](const Flight& flight) { return 1 / std::abs(flight.turns); });
        return section("ParticleRotationalVelocityNode",
                       {{"rotation", section("FourDCompositeWithThreeDValue", {{"x", axis}, {"w", period}})}});
    }

    // What stays breathes between its two sizes.
    rt::Value pulse() const
    {
        const auto sizes =
            section("FourDCompositeWithOneDValue",
                    {{"x", constant(details_.grows[0])}, {"y", constant(details_.grows[1])}, {"z", constant(1.2)}});
        return section("ParticleScaleNode", {{"usesCycle", true}, {"scale", sizes}});
    }

    rt::Value growth() const
    {
        const auto at = [&](double life) {
            const auto& [first, last] = details_.grows;
            const double size = std::lerp(first, last, 1 - std::pow(1 - life, last > first ? 5 : 1.2));
            return constant({is(pillar) ? std::sqrt(size) : size, size, is(sign) ? 1 : size});
        };
        const auto points = rt::array();
        for (const double life : {0.1, 0.2, 0.35, 0.6})
            points.push(rt::record({{"life", life}, {"scale", at(life)}}));
        return section("ParticleSegmentedScaleNode",
                       {{"startScale", at(0)}, {"endScale", at(1)}, {"segmentPoints", points}});
    }

    // What is played once is there at once; what is born again and again comes softly.
    double alphaAt(double life) const
    {
        if (stays()) return details_.alpha;
        const double coming = loops_ ? life / 0.2 : 1, going = (1 - life) / 0.4;
        return details_.alpha * std::min({coming, going, 1.0});
    }

    rt::Value colorAt(double life) const
    {
        const auto& colors = layer_.colors;
        const double place = life * double(colors.size() - 1);
        const auto first = std::size_t(place);
        const auto color = art::mix(art::rgb(colors[first]), art::rgb(colors[std::min(first + 1, colors.size() - 1)]),
                                    place - double(first));
        const auto factor = [](double part) { return rounded(part / bodyTone + contrast); };
        const double offset = rounded(-255 * contrast * bodyTone);
        return section("ConstColorValue", {{"mr", factor(color.red)},
                                           {"mg", factor(color.green)},
                                           {"mb", factor(color.blue)},
                                           {"ma", rounded(alphaAt(life))},
                                           {"or", offset},
                                           {"og", offset},
                                           {"ob", offset}});
    }

    rt::Value coloring() const
    {
        const auto points = rt::array();
        for (const double life : {0.2, 0.4, 0.6, 0.8})
            points.push(rt::record({{"life", life}, {"color", colorAt(life)}}));
        return section("ParticleSegmentedColorNode", {{"usesMultiplier", true},
                                                      {"usesOffset", true},
                                                      {"startColor", colorAt(0)},
                                                      {"endColor", colorAt(1)},
                                                      {"segmentPoints", points}});
    }

    double farthest() const
    {
        const double largest = details_.size * std::max(details_.stretch, 1.0) * std::ranges::max(details_.grows);
        double most = 0;
        for (const auto& flight : flights_)
            most = std::max(most, flight.position.length() + flight.velocity.length() * flight.life + flight.orbit.x);
        return most + largest + signForward;
    }

    const Layer& layer_;
    const Details& details_;
    bool loops_;
    Flights flights_;
};

// --- One effect

void check(const Effect& effect)
{
    const auto isSound = [&](const Layer& layer) {
        const auto& [motion, sprite, colors, details] = layer;
        return !colors.empty() && details.count > 0 &&
               (details.life > 0 || (details.life == 0 && effect.playing.loops));
    };
    if (effect.layers.empty() || !std::ranges::all_of(effect.layers, isSound))
        throw rt::Error("the effect " + effect.name + " needs layers, each with a colour, a count and a life");
}

void addEffect(Files& files, const Effect& effect, const std::map<Sprite, rt::Bytes>& pictures)
{
    const auto folder = "fight/particle/" + effect.name + "/";
    const auto entries = rt::array(), textures = rt::array(), models = rt::array();
    double playTime = 0;
    for (const auto& layer : effect.layers) {
        art::Dice dice(rt::textOf(effect.name, entries.size()));
        const auto picture = Entry::fileOf(layer.sprite), shape = rt::textOf("shape", entries.size(), ".kv9");
        if (files.emplace(folder + picture, File{pictures.at(layer.sprite)}).second) textures.push(picture);
        if (layer.details.shape) {
            rt::scene::Model model;
            model.parts = {{"body", *layer.details.shape}};
            files.emplace(folder + shape, File{rt::scene::writeModel(model), true});
            models.push(shape);
        }
        entries.push(Entry(layer, effect.playing, dice).written(shape));
        playTime = std::max(playTime, layer.details.from + layer.details.during + layer.details.life);
    }

    const auto dynamicData = rt::record({{"scale", 1 / effect.playing.scale}});
    if (!effect.playing.loops) dynamicData.set("playTime", rounded(playTime));
    const auto parameters =
        rt::record({{"sourceData", rt::record({{"atf", textures}, {"model", models}})}, {"dynamicData", dynamicData}});
    const auto text = rt::json::write(rt::record({{"animationDatas", entries}, {"customParameters", parameters}}));
    if (!files.emplace(folder + "particle.awp", File{{text.begin(), text.end()}, true}).second)
        throw rt::Error("made twice: the effect " + effect.name);
}

} // namespace

void addEffects(Files& files, const std::vector<Effect>& effects)
{
    std::map<Sprite, rt::Bytes> pictures;
    std::vector<Sprite> used;
    for (const auto& effect : effects) {
        check(effect);
        for (const auto& layer : effect.layers)
            if (pictures.try_emplace(layer.sprite).second) used.push_back(layer.sprite);
    }
    inParallel(used.size(), [&](std::size_t i) { pictures.at(used[i]) = picture(pictureOf(used[i])); });
    for (const auto& effect : effects)
        addEffect(files, effect, pictures);
}

// --- Others that are made of one

Effect Effect::named(std::string other, std::optional<Playing> played) const
{
    return {std::move(other), layers, played.value_or(playing)};
}

Effect Effect::inColors(const Colors& colors) const
{
    Effect other = *this;
    for (auto& layer : other.layers)
        if (layer.colors.at(0) != ink && layer.colors.at(0) != soot) layer.colors = colors;
    return other;
}

Effect Effect::times(double factor) const
{
    Effect other = *this;
    for (auto& layer : other.layers)
        for (const auto length : {&Details::size, &Details::radius, &Details::reach, &Details::height, &Details::ahead})
            layer.details.*length *= factor;
    return other;
}

Effect Effect::with(const Layer& layer) const
{
    Effect other = *this;
    other.layers.push_back(layer);
    return other;
}

} // namespace content::effect
