/*
 * Adds shader code that squeezes the texture coordinates into one region of an atlas. addUvCode
 * reserves a constant and records its index under the node's slot; the state made by makeState
 * later looks up that index and writes the region there. Both sides must agree on the order of the
 * four numbers.
 */
#include "particle/animators/ParticleMaterialSheetNode.h"

#include "runtime/scene/ParticleAnimationSet.h"
#include "runtime/value/Text.h"

namespace game::particle {

namespace {

using rt::scene::ParticleRegister;
using rt::scene::ParticleRegisters;

// U: the texture coordinates. C: width, height, left and top of the region. T: scratch.
constexpr std::string_view sheetCode = "mul U.x,U.x,C.x\n"
                                       "mul U.y,U.y,C.y\n"
                                       "mov T.x,C.z\n"
                                       "mov T.y,C.w\n"
                                       "add U.y,U.y,T.y\n"
                                       "add U.x,U.x,T.x\n";

std::string operandOf(const ParticleRegister& place)
{
    // A negative index marks a register that is written by its name alone.
    return place.index < 0 ? place.name : place.name + std::to_string(place.index);
}

class ParticleMaterialSheetState final : public rt::scene::ParticleState
{
public:
    explicit ParticleMaterialSheetState(ParticleMaterialSheetNode* node) : node_(node) {}

    void setConstants(const ParticleRegisters& registers, std::span<glm::dvec4> constants) override
    {
        const auto& node = *node_;
        const auto index = std::size_t(registers.index(node, node.UV_INDEX_0));
        // In the order in which the code reads C.x to C.w. With width 0.25 and left edge 0.5, a
        // coordinate of 0 becomes 0.5, and 1 becomes 0.75.
        constants[index] = {node.widthRate, node.heightRate, node.xRate, node.yRate};
    }

private:
    // Keeps the node alive as long as a state reads its rates.
    rt::Ref<ParticleMaterialSheetNode> node_;
};

} // namespace

void ParticleMaterialSheetNode::processAnimationSetting(rt::scene::ParticleAnimationSet& set) { set.hasUVNode = true; }

void ParticleMaterialSheetNode::addUvCode(ParticleRegisters& registers, rt::ByteBuffer& code)
{
    const auto constant = registers.freeVertexConstant();
    registers.setIndex(*this, UV_INDEX_0, constant.index);
    // The placeholders are capitals, as opcodes and components are in lower case. Each pass also
    // runs over the operands put in before, so those must not contain a placeholder that is still
    // to be replaced.
    auto text = rt::replaceAll(sheetCode, "U", operandOf(registers.uvTarget()));
    text = rt::replaceAll(text, "C", operandOf(constant));
    code.writeText(rt::replaceAll(text, "T", operandOf(registers.freeVertexTemporary())));
}

rt::Ref<rt::scene::ParticleState> ParticleMaterialSheetNode::makeState(rt::scene::ParticleAnimator&)
{
    return rt::make<ParticleMaterialSheetState>(this);
}

} // namespace game::particle
