// What stands about on battlefields, in the size of a man who is 200 high. Fronts look along -z.
#pragma once

#include "content/model/Sculpture.h"

namespace content::model {

enum class Prop
{
    pine,
    snowyPine,
    maple,
    rock,
    snowyRock,
    cliff,
    tent,
    palisade,
    lookout,
    brazier,
    warDrum,
    gate,
    boat,
    reeds,
    grass
};
inline constexpr int propCount = int(Prop::grass) + 1;

std::string_view nameOf(Prop prop);
Sculpture::Result modelOf(Prop prop);

} // namespace content::model
