#include "content/make/Roles.h"

#include "content/make/Parallel.h"
#include "runtime/value/Json.h"

namespace content {

rt::Bytes modelFile(const model::Sculpture::Result& body, const model::Rig* rig,
                    std::vector<rt::scene::SkeletonClip::Data> clips)
{
    rt::scene::Model model;
    model.parts = {{"body", body.geometry}};
    if (rig) model.joints = rig->joints();
    model.clips = std::move(clips);
    return rt::scene::writeModel(model);
}

rt::Bytes clipsFile(std::vector<rt::scene::SkeletonClip::Data> clips)
{
    rt::scene::Model model;
    model.parts = {{"body", {}}}; // clips are filed with the geometry before them
    model.clips = std::move(clips);
    return rt::scene::writeModel(model);
}

File descriptor(const Role& role)
{
    const auto data = rt::record({{"ver", "2.00"}, {"mesh", role.mesh}, {"baseAct", rt::record()}});
    if (!role.textures.empty()) {
        const auto textures = rt::record();
        for (const auto& [key, path] : role.textures)
            textures.set(key, rt::record({{"url", path}}));
        data.set("texture", textures);
        data.set("mesh_texture", rt::record({{"body", rt::array({role.textures.front().first})}}));
    }
    for (const auto& [key, value] : role.more)
        data.set(key, value);
    const auto text = rt::json::write(data);
    const auto bytes = rt::bytesOf(text);
    return {{bytes.begin(), bytes.end()}, true};
}

Files inParallel(const std::vector<std::function<void(Files&)>>& jobs)
{
    std::vector<Files> made(jobs.size());
    inParallel(jobs.size(), [&](std::size_t i) { jobs[i](made[i]); });
    Files all;
    for (auto& files : made)
        all.merge(files);
    return all;
}

} // namespace content
