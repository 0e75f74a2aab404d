/*
 * Turns small texts into steps, then runs these on one pair of texture coordinates at a time.
 * Operands are resolved once, while the text is read, to places in one flat array: uv first, then
 * the constants, then the scratch numbers, four numbers each. The array takes its size from the
 * registers at that moment, so nodes must have drawn their constants and scratch numbers before
 * the code is built.
 */
#include "runtime/scene/ParticleCode.h"

#include "runtime/value/Error.h"
#include "runtime/value/Text.h"

namespace rt::scene {

int ParticleRegisters::index(const ParticleNode& node, int slot) const
{
    const auto found = slots_.find({&node, slot});
    return found == slots_.end() ? -1 : found->second;
}

ParticleCode::ParticleCode(std::string_view text, const ParticleRegisters& registers)
    : numbers_(4 * std::size_t(1 + registers.constants() + registers.temporaries())),
      constants_(std::size_t(registers.constants()))
{
    for (const auto& line : split(text, "\n")) {
        if (line.empty()) continue;
        const auto operands = split(std::string_view(line).substr(std::min<std::size_t>(4, line.size())), ",");
        const bool isMove = line.starts_with("mov "), isAdd = line.starts_with("add "),
                   isMul = line.starts_with("mul ");
        if (!(isMove || isAdd || isMul) || operands.size() != (isMove ? 2u : 3u))
            throw Error("particle code: what does \"" + line + "\" mean?");
        // A mov names its only source twice, so run() can read two operands whatever the kind.
        steps_.push_back({isMove  ? '='
                          : isAdd ? '+'
                                  : '*',
                          placeOf(operands[0]), placeOf(operands[1]), placeOf(operands.back())});
    }
}

std::size_t ParticleCode::placeOf(std::string_view operand) const
{
    const auto dot = operand.rfind('.');
    const auto component = std::string_view("xyzw").find(operand.substr(std::min(dot + 1, operand.size())));
    const auto name = operand.substr(0, dot);
    if (dot == operand.npos || dot + 2 != operand.size() || component == operand.npos)
        throw Error("particle code: one component of \"" + std::string(operand) + "\" is needed");
    if (name == "uv") return component;

    const int index = plainIndex(name.substr(std::min<std::size_t>(1, name.size())));
    const auto kind = name.empty() ? ' ' : name[0];
    // With two constants, c1.z is at 4 * 2 + 2 = 10 and t0.x at 4 * 3 = 12.
    const auto place = 1 + std::size_t(index) + (kind == 't' ? constants_ : 0);
    const auto end = kind == 'c' ? 1 + constants_ : kind == 't' ? numbers_.size() / 4 : 0;
    // For a constant, an index of -1 would wrap round to place 0, that of uv, hence the first
    // test. Other letters have an end of 0 and so fail here.
    if (index < 0 || place >= end) throw Error("particle code: there is no \"" + std::string(operand) + "\"");
    return 4 * place + component;
}

void ParticleCode::run(double& u, double& v, std::span<const glm::dvec4> constants)
{
    numbers_[0] = u;
    numbers_[1] = v;
    // Loaded anew at each run, since a step may have written to a constant.
    for (std::size_t i = 0; i < std::min(constants.size(), constants_); ++i)
        for (int k = 0; k < 4; ++k)
            numbers_[4 * (i + 1) + std::size_t(k)] = constants[i][k];
    for (const auto& [kind, target, first, second] : steps_) {
        const double a = numbers_[first], b = numbers_[second];
        numbers_[target] = kind == '=' ? a : kind == '+' ? a + b : a * b;
    }
    u = numbers_[0];
    v = numbers_[1];
}

} // namespace rt::scene
