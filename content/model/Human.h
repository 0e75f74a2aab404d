// The skeleton that all people share. A figure is its own skin on these bones.
#pragma once

#include "content/model/Rig.h"

namespace content::model {

const Rig& humanRig();

// Somebody in the making: each garment hangs on some of the bones.
class Person
{
public:
    using Bones = std::vector<std::string_view>;
    explicit Person(std::string name, double line = 1) : sculpture_(std::move(name), 2.4, 1024)
    {
        sculpture_.line = line;
    }

    void wear(Body garment, const Bones& bones);
    void wear(const std::vector<Ring>& rings, const Coat& coat, const Bones& bones, const Loft& kind = {.sides = 12})
    {
        wear({{loft(rings, kind), coat}}, bones);
    }

    // Given for the right side, and worn on both.
    void wearPair(const std::vector<Ring>& rings, const Coat& coat, Bones bones, const Loft& kind = {.sides = 8});

    // What everybody has. Thick: 1 for a regular build.
    void addBoots(double thick, const Coat& leg, const art::Color& shoe);
    void addArms(double thick, const Coat& sleeve, const Coat& cuff, const art::Color& skin);
    void addCape(const art::Color& color, double thick = 1); // thick: how much he wears beneath
    static Point alongArm(double way);                       // from the right shoulder (0) to the palm (64)

    Sculpture::Result finish() { return sculpture_.finish(humanRig().joints()); }

private:
    Sculpture sculpture_;
};

} // namespace content::model
