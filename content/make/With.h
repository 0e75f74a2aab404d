// A drawing with its arguments, for a row of pictures:
//
//     {"bar_wash_red", 240, 22, with(&wash, palette::cinnabar)}
#pragma once

#include "content/make/Feature.h"

namespace content {

template <class... Arguments>
Draw with(void (*draw)(art::Canvas&, Arguments...), std::type_identity_t<Arguments>... arguments)
{
    return [=](art::Canvas& canvas) { draw(canvas, arguments...); };
}

} // namespace content
