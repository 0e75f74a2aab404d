// Reads a model file inside the call and reports its geometries, each followed by its mesh, then the skeleton, the
// clips and the sprite sheet. A file with any fault is refused whole, before anything is reported.
#pragma once

#include "runtime/scene/ParserBase.h"

namespace rt::scene {

class ModelReader final : public ParserBase
{
public:
    void parseAsync(const Value& bytes, double budgetMs = 0) override;
    bool proceedParsing() override;

    Value specialGeom; // callers set it; there is no other way to read a geometry
};

} // namespace rt::scene
