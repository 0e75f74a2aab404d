// Descriptions of effects written in a line or two, and a world in which they lie as files and can be seen.
#pragma once

#include "particle/ParticlePlayer.h"
#include "particle/ResourceManager.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "tests/client/textures/PictureWorld.h"

namespace game::particle {

// JSON with single quotes, in which <Kind ...> is a section and its data. <1 5> is a constant, <3 ...> a
// constant vector and <? ...> a random number.
inline rt::Value described(std::string text)
{
    // Applied in this order. The quotes come last because the first shorthand itself brings in
    // single quotes around value.
    const std::pair<const char*, const char*> shorthands[] = {
        {"<1 ", "<OneDConstValue 'value':"}, {"<3 ", "<ThreeDConstValue "}, {"<? ", "<OneDRandomVaule "}, {"'", "\""}};
    for (const auto& [from, to] : shorthands)
        text = rt::replaceAll(text, from, to);
    // Each pass replaces the leftmost opening bracket, so nested sections are reached in turn and
    // the loop ends when none is left. <PlaneShape 'width':9> becomes
    // {"id":"PlaneShapeSubParser","data":{"width":9}} once the closing bracket is replaced too.
    for (auto at = text.find('<'); at != text.npos; at = text.find('<')) {
        // A name ends at a space or at the closing bracket, so the closing brackets must still be
        // there during the loop.
        const auto end = text.find_first_of(" >", at);
        text.replace(at, end - at, "{\"id\":\"" + text.substr(at + 1, end - at - 1) + "SubParser\",\"data\":{");
    }
    // One bracket closes both the data and its section. Values therefore must not contain angle
    // brackets or single quotes.
    return rt::json::parse(rt::replaceAll(text, ">", "}}"));
}

// Gives text in the shorthand, to be put into a description before described() reads it.
inline std::string xyz(double x, double y, double z) { return rt::textOf("<3 'x':", x, ",'y':", y, ",'z':", z, ">"); }

// One mesh of an effect. The defaults make a single red plane that starts at once and lives for 1,
// so a test names just the fields it cares about.
struct Entry
{
    std::string nodes = ""; // after the time node
    std::string time = "'usesDuration':true,'startTime':<1 0>,'duration':<1 1>";
    std::string material = "<ColorMaterial 'color':16711680>";
    std::string copies = "'num':1,'shape':<PlaneShape 'width':400,'height':400>";
    // Inserted right after another member, so it must begin with its own comma; nodes must not,
    // since text() adds theirs.
    std::string more = ""; // beside its data

    std::string text() const
    {
        return "{'embed':true" + more + ",'data':{'bounds':0.5,'name':'m','material':" + material +
               ",'geometry':{'embed':true,'data':{'assembler':<SingleGeometry " + copies +
               ">}},'nodes':[<ParticleTimeNode " + time + ">" + (nodes.empty() ? "" : ",") + nodes + "]}}";
    }
};

// The parameters and events are the inside of their brackets, without the brackets themselves.
// Left empty, they still give a valid effect.
inline std::string effectOf(const std::vector<Entry>& entries, const std::string& parameters = "",
                            const std::string& events = "")
{
    std::string all;
    for (const auto& entry : entries)
        all += (all.empty() ? "" : ",") + entry.text();
    return "{'animationDatas':[" + all + "],'customParameters':{" + parameters + "},'particleEvents':[" + events + "]}";
}

struct EffectWorld : PictureWorld
{
    explicit EffectWorld(int width = 120, int height = 80) : PictureWorld(width, height)
    {
        // Must come before the view is asked for by its key below.
        start();
        // The two static members are pointed at this world's view, replacing whatever they held
        // before.
        ParticlePlayer::bottomView3D = Particle::bottomView3D = view = View::getRenderByKey("bottom3D");
        View::setRenderState("bottom3D", true);
        // The camera looks from negative z towards the origin, so a greater z lies farther away.
        view->camera()->setPosition({0, 0, -1000});
    }

    static std::string folder(const std::string& name) { return "fight/particle/" + name + "/"; }
    void putFile(const std::string& path, std::string_view bytes) const { files.put("app/res/public/" + path, bytes); }
    void put(const std::string& name, const std::string& effect) const
    {
        putFile(folder(name) + "particle.awp", rt::json::write(described(effect)));
    }

    // Each answer is added to answers as "key ok;" or "key failed a b;", where the key is the
    // first name of the list, whichever name failed. The list must not be empty, as its front is
    // taken.
    void load(const std::vector<std::string>& names, const rt::Value& otherParam = {})
    {
        const auto failed = [this](const std::string& key, const std::vector<std::string>& paths) {
            answers += key + " failed";
            for (const auto& path : paths)
                answers += " " + ResourceInfo{path}.name();
            answers += ";";
        };
        player.LoadList({.names = names,
                         .okFun = rt::handler(this, [this](const std::string& key) { answers += key + " ok;"; }),
                         .errorFun = rt::handler(this, failed),
                         .callBackArgs = names.front(),
                         .urlStatic = ParticlePlayer::FightSource,
                         .otherParam = otherParam});
    }

    // Under its own name, once the unseen instances have gone.
    rt::Ref<Particle> play(const std::string& name, const std::string& effect,
                           const ParticlePlayer::Placing& placing = {})
    {
        put(name, effect);
        load({name});
        // Lets the unseen instances made after loading go, so that reference counts afterwards
        // show just the instance returned.
        driver.step(3);
        return player.CreateParticle(name, name, placing);
    }

    // Reads a particle's state at the present moment, such as its age and place. An index past the
    // last mesh throws.
    static rt::scene::ParticleMoment momentOf(const Particle& effect, std::size_t mesh = 0, int particle = 0)
    {
        return effect.particleMeshes().at(mesh)->particleAnimator()->particle(particle);
    }

    // A singleton, like the cache below, so what a test leaves in it is not bound to this world's
    // life.
    ParticlePlayer& player = ParticlePlayer::instance();
    ResourceManager& cache = ResourceManager::instance();
    rt::Ref<rt::scene::View> view;
    // Grows until a test empties it, mostly by exchanging it for an empty string.
    std::string answers;
};

// The error in w is added to the distance, so both share one tolerance. This also lets a test
// compare four unrelated numbers at once.
inline void expectNear(const Vec3& is, const Vec3& wanted, double within = 1e-4)
{
    EXPECT_LT((is - wanted).length() + std::abs(is.w - wanted.w), within)
        << is.x << " " << is.y << " " << is.z << " " << is.w;
}

} // namespace game::particle
