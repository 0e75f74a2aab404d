// The GPU programs of surfaces, put together from what a material needs.
#pragma once

#include "runtime/scene/DrawList.h"

namespace rt::scene {

class SurfaceShader
{
public:
    SurfaceShader(const DrawList::Item& item, const DrawList::Place& place);

    std::string key() const; // the same for all surfaces that one program can draw
    std::string vertex() const;
    std::string fragment() const;

    static const char linesVertex[], linesFragment[];

private:
    int joints_ = 0; // that move a point
    bool isParticles_, hasPicture_, isCut_, isSolid_;
};

} // namespace rt::scene
