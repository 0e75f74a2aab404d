// Models as the scene engine loads them: a folder with the descriptor "data", and the files that it names.
#pragma once

#include "content/make/Feature.h"
#include "content/model/Rig.h"

namespace content {

rt::Bytes modelFile(const model::Sculpture::Result& body, const model::Rig* rig = nullptr,
                    std::vector<rt::scene::SkeletonClip::Data> clips = {});
rt::Bytes clipsFile(std::vector<rt::scene::SkeletonClip::Data> clips); // a pack for every figure on these bones

// A descriptor for the one mesh of a model file; the first texture is the one that it wears. Paths with a folder lead
// from the root, the others into the folder of the role. More: further fields.
struct Role
{
    std::string mesh;
    std::vector<std::pair<std::string, std::string>> textures = {}; // key, path
    std::vector<std::pair<const char*, rt::Value>> more = {};
};
File descriptor(const Role& role);

// The files of many models, made side by side. No job may hold a Value.
Files inParallel(const std::vector<std::function<void(Files&)>>& jobs);

} // namespace content
