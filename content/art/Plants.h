// Trees, grasses and stones as cut-outs for scenes. Each fills its canvas and stands on the middle of the lower edge.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

struct Leaves
{
    Color shade, body, light;
};

void leafyTree(Canvas& canvas, const Leaves& leaves);
void oldPine(Canvas& canvas, const Leaves& needles);
void willow(Canvas& canvas, const Leaves& leaves);
void bamboo(Canvas& canvas, const Leaves& leaves);
void bush(Canvas& canvas, const Leaves& leaves);
void grasses(Canvas& canvas, const Leaves& blades, const Color& ears); // clear ears: none
void boulders(Canvas& canvas, const Color& cover);                     // moss or snow
void crag(Canvas& canvas);

} // namespace content::art
