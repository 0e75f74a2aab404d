// The file behind every model: "CMDL", then chunks of four letters, a length and a body. Little-endian; numbers with a
// point are f32. A text is a u16 length, its UTF-8 bytes, and zeros up to a multiple of 4 bytes for the whole.
//
//     header  "CMDL", u16 version 1, u16 zero, u32 length of the file, u32 number of chunks
//     GEOM    text name; u32 flags, points, indexes, sub-meshes; f32 x 6 box; f32 reach;
//             for each sub-mesh: u32 first, count;
//             whole arrays, as flagged: positions, normals, uvs, second uvs, joints, weights, indexes
//     SKEL    u32 joints; for each: text name, i32 parent, f32 x 4 turn (x, y, z, w), f32 x 3 place
//     CLIP    text name; u32 frames, joints; f32 ms a frame; {turn, place} for each frame and joint
//     SHET    u32 layouts; for each: text key, f32 width, height, frameX, frameY;
//             u32 clips; for each: text name, u32 frames; for each of these: f32 x 4 part of the texture
//
// The chunks stand in this order, SKEL at most once. Chunks with other letters are skipped.
#pragma once

#include "runtime/scene/Geometry.h"
#include "runtime/scene/SkeletonClip.h"
#include "runtime/scene/SpriteSheet.h"
#include "runtime/value/Bytes.h"

namespace rt::scene {

struct Model
{
    struct Part
    {
        std::string name;
        Geometry::Data geometry;
        bool operator==(const Part&) const = default;
    };
    std::vector<Part> parts; // only the first one is ever animated
    std::vector<Skeleton::Joint> joints;
    std::vector<SkeletonClip::Data> clips;
    SpriteSheet::Data sheet;
    bool operator==(const Model&) const = default;
};

Bytes writeModel(const Model& model); // throws when the reader would refuse the result
Model readModel(ByteView bytes);      // throws for anything that is not whole and sound

// The form in which some models lie on the disk: two digits tell which blocks have changed places. It hides nothing.
Bytes scrambleModel(ByteView model, std::string_view digits);
Bytes plainModel(ByteView bytes); // unscrambled; other bytes as they are

} // namespace rt::scene
