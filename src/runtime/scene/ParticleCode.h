// Small texts that nodes of the client's own write to change the texture coordinates of particles:
//
//     mul uv.x,uv.x,c0.x
//     add uv.x,uv.x,c0.z
//
// One operation a line: mov, add or mul; the target, then its sources; each with one component. "uv" are the texture
// coordinates, c0, c1 ... constants that a node's state sets, t0, t1 ... scratch numbers.
#pragma once

#include "runtime/prelude.h"

#include <glm/glm.hpp>

namespace rt::scene {

class ParticleNode;

struct ParticleRegister
{
    std::string name;
    int index = -1; // below 0: the name alone
};

// Gives constants and scratch numbers to nodes while they write their code, and remembers which.
class ParticleRegisters
{
public:
    static ParticleRegister uvTarget() { return {"uv"}; }
    ParticleRegister freeVertexConstant() { return {"c", constants_++}; }
    ParticleRegister freeVertexTemporary() { return {"t", temporaries_++}; }
    void setIndex(const ParticleNode& node, int slot, int index) { slots_[{&node, slot}] = index; }
    int index(const ParticleNode& node, int slot) const; // -1 if absent
    int constants() const { return constants_; }
    int temporaries() const { return temporaries_; }

private:
    std::map<std::pair<const ParticleNode*, int>, int> slots_;
    int constants_ = 0, temporaries_ = 0;
};

class ParticleCode
{
public:
    ParticleCode() = default;
    ParticleCode(std::string_view text, const ParticleRegisters& registers); // throws for a line that it cannot read

    void run(double& u, double& v, std::span<const glm::dvec4> constants);
    bool isEmpty() const { return steps_.empty(); }

private:
    struct Step
    {
        char kind; // '=', '+' or '*'
        std::size_t target, first, second;
    };
    std::size_t placeOf(std::string_view operand) const;

    std::vector<Step> steps_;
    std::vector<double> numbers_; // uv, the constants, the scratch numbers: four each
    std::size_t constants_ = 0;
};

} // namespace rt::scene
