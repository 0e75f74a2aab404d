/*
 * Prepares the values of all particles of a geometry once, then works out from them how one
 * particle stands at a given second. generate() runs the setters over each copy and stores its
 * times and what the nodes want to keep for it; moment() reads these back and lets the nodes apply
 * them in turn. Rows of values match nodes by index, so a node added after generate() is left out
 * of those values.
 */
#include "runtime/scene/ParticleAnimationSet.h"

namespace rt::scene {

const ClassInfo& ParticleAnimationSet::classInfo()
{
    static const auto info = describe<ParticleAnimationSet>("ParticleAnimationSet");
    return info;
}

void ParticleAnimationSet::addNode(const Ref<ParticleNode>& node)
{
    nodes_.push_back(node);
    node->processAnimationSetting(*this);
}

Ref<ParticleNode> ParticleAnimationSet::node(std::string_view name) const
{
    const auto found = std::ranges::find(nodes_, name, [](auto& n) -> std::string_view { return n->name(); });
    return found == nodes_.end() ? nullptr : *found;
}

Ref<ParticleValues> ParticleAnimationSet::valuesFor(const Ref<ParticleGeometry>& geometry, bool shared)
{
    if (!shared) return generate(*geometry);
    // Rows of geometries that have died go first. A living one gets the same values again, so
    // meshes that share do not run the setters twice.
    std::erase_if(shared_, [](auto& row) { return !row.first.lock(); });
    const auto known = std::ranges::find_if(shared_, [&](auto& row) { return row.first.lock() == geometry; });
    if (known != shared_.end()) return known->second;
    return shared_.emplace_back(geometry, generate(*geometry)).second;
}

Ref<ParticleValues> ParticleAnimationSet::generate(const ParticleGeometry& geometry) const
{
    static const Key start{"startTime"}, duration{"duration"}, delay{"delay"};
    const auto values = make<ParticleValues>();
    values->own.resize(nodes_.size());

    ParticleProperties properties;
    properties.total = geometry.copies();
    for (const auto& setter : setters)
        setter->startPropsGenerating(properties);
    for (int i = 0; i < geometry.copies(); ++i) {
        properties.index = i;
        for (const auto& setter : setters)
            setter->setProps(properties);
        // Read after all setters have run for this particle, so a later setter can still change
        // what an earlier one wrote.
        values->times.push_back({properties.number(start), properties.number(duration), properties.number(delay)});
        // Other nodes keep an empty row, by which moment() knows to use the node's common value.
        for (std::size_t node = 0; node < nodes_.size(); ++node)
            if (nodes_[node]->mode() == ParticleNode::localStatic && nodes_[node]->property())
                values->own[node].push_back(nodes_[node]->ownValue(properties));
    }
    for (const auto& setter : setters)
        setter->finishPropsGenerating(properties);
    return values;
}

ParticleMoment ParticleAnimationSet::moment(const ParticleValues& values, int particle, double seconds) const
{
    ParticleMoment moment;
    const auto i = std::size_t(particle);
    const auto& [start, duration, delay] = values.times[i];
    moment.age = seconds - start;
    // Written this way round so that an age that is not a number counts as unborn too.
    if (!(moment.age >= 0)) return moment;
    moment.birth = 0;
    if (usesDuration) {
        const double cycle = duration + (usesDelay ? delay : 0);
        if (usesLooping && cycle > 0) {
            // With duration 2, delay 1 and looping, the cycle is 3: age 7 gives birth 2, age 1 and
            // life 0.5. The cap keeps the quotient within the range of int.
            moment.birth = int(std::min(moment.age / cycle, 1e9));
            moment.age = std::fmod(moment.age, cycle);
        }
        // In the example, age 8 becomes 2 and falls into the delay, unseen. A duration of 0 also
        // ends here, before the divisions.
        if (!(moment.age < duration)) return moment;
        moment.life = moment.age / duration;
        moment.lifePerSecond = 1 / duration;
    }
    moment.isSeen = true;
    for (std::size_t node = 0; node < values.own.size() && node < nodes_.size(); ++node)
        nodes_[node]->apply(moment, values.own[node].empty() ? nodes_[node]->value() : values.own[node][i]);
    return moment;
}

} // namespace rt::scene
