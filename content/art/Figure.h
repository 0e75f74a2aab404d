// Portraits of people, drawn from their looks. Half bodies look to the right, into the window; heads look either way.
//
// The origin lies between the eyes; a face is 100 wide, the shoulders are at 140 and the belt at 350.
#pragma once

#include "content/art/FaceForm.h"

namespace content::art {

void halfBody(Canvas& canvas, const Sitter& sitter); // down to the hips, on a canvas of about 7 to 8
enum class Facing
{
    right,
    left
};
void headOf(Canvas& canvas, const Sitter& sitter, // on a square; the face is whole in the circle within it
            Facing facing = Facing::right);

// --- The parts, in the order in which they are drawn: all from the front, but for the face.
void behindHead(Ink& ink, const Sitter& sitter);
void face(Ink& ink, const Sitter& sitter, const Bearing& bearing);
void beard(Ink& ink, const Sitter& sitter);
void onHead(Ink& ink, const Sitter& sitter);

// --- What the trunk wears, from the neck to the thighs; it lies around that of a figure in 3D as well
void attire(Ink& ink, const Sitter& sitter);

// --- Of a face, what is painted on any skin, also on that of a figure in 3D, which has a solid nose
void complexion(Ink& ink, const Sitter& sitter); // its colours
void features(Ink& ink, const Sitter& sitter);   // eyes, brows, mouth, wrinkles and marks

} // namespace content::art
