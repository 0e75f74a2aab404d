#include "content/make/Roles.h"

#include "content/art/Lettering.h"
#include "content/make/Atlas.h"
#include "content/make/Parallel.h"
#include "content/make/Traditional.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Json.h"

namespace content {

namespace {

rt::Value with(const rt::Value& record, const Fields& fields)
{
    for (const auto& [key, value] : fields)
        record.set(key, value);
    return record;
}

rt::Value recordOf(const Action& action)
{
    const auto frames = rt::array();
    for (int i = 0; i < action.frames; ++i)
        frames.push(rt::record({{"fight", rt::record({{"displayFrame", i}})}}));
    for (const auto& [frame, fields] : action.logic)
        with(frames[frame]["fight"], fields);
    for (const rt::Value frame : frames.items())
        if (action.head != 0) frame.set("extras", rt::record({{"headNameOffset", rt::record({{"y", action.head}})}}));
    return with(rt::record({{"show", frames}}), action.more);
}

rt::Value recordOf(const ShowScene::Item& item)
{
    const auto record =
        rt::record({{"x", item.x}, {"y", item.y}, {"z", item.z}, {"angle", item.angle}, {"scale", item.scale}});
    with(record,
         item.effect.empty() ? Fields{{"url", item.role}} : Fields{{"type", "par"}, {"className", item.effect}});
    const auto tweens = rt::array();
    for (const auto& [property, max, speed, more] : item.tweens)
        tweens.push(with(rt::record({{"attri", property}, {"max", max}, {"speed", speed}}), more));
    if (tweens.size() > 0) record.set("gangtiArr", tweens);
    return with(record, item.more);
}

// A row for each movement, with a gap around each picture against bleeding.
std::pair<rt::scene::Model, rt::Bytes> drawSheet(const std::string& name, const SpriteSheet& sheet)
{
    constexpr int gap = 2;
    std::size_t columns = 0;
    for (const auto& movement : sheet.movements)
        columns = std::max(columns, movement.frames.size());
    art::Canvas all(int(columns) * (sheet.width + gap), int(sheet.movements.size()) * (sheet.height + gap), name);
    const double wide = all.width(), high = all.height();

    rt::scene::Model model;
    model.sheet.layouts = {{"pic", double(sheet.width), double(sheet.height)}};
    for (int y = 0; const auto& [action, facing, frames] : sheet.movements) {
        auto& clip = model.sheet.clips.emplace_back();
        clip.name = rt::textOf(action, facing);
        for (int x = 0; const auto& draw : frames) {
            art::Canvas picture(sheet.width, sheet.height, name);
            draw(picture);
            all.put(picture, x, y);
            clip.frames.push_back({x / wide, y / high, sheet.width / wide, sheet.height / high});
            x += sheet.width + gap;
        }
        y += sheet.height + gap;
    }
    return {model, encoded(all, false)};
}

// What is written otherwise in the second language is made once more.
void addTraditional(Files& made, const std::function<void(Files&)>& job)
{
    const art::Spelling other(&inTraditional, true);
    Files again;
    job(again);
    for (auto& [path, file] : again)
        if (file.bytes != made.at(path).bytes) made.emplace(traditionalPath(path), std::move(file));
}

} // namespace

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

File dataFile(const rt::Value& tree, Form form)
{
    if (form == Form::compact) return {compactData(tree), true};
    const auto text = form == Form::amf ? rt::textOf("GD", rt::textIn(rt::amf3::encode(tree))) : rt::json::write(tree);
    return {{text.begin(), text.end()}, true};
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
    for (const auto& action : role.actions)
        data["baseAct"].set(action.name, recordOf(action));
    return dataFile(with(data, role.more), role.form);
}

std::string effectAsMesh(const std::string& effect) { return effect + "//fight/particle/" + effect + "/particle.awp"; }

Files spriteSheetFiles(const std::string& folder, const SpriteSheet& sheet)
{
    const auto foot = rt::record({{"x", sheet.width / 2.0}, {"y", sheet.height}, {"z", 0}});
    const auto body = rt::record({{"textureKey", "pic"}, {"scaleX", 1}, {"scaleY", 1}, {"baseCoord", foot}});
    const auto frame = rt::record({{"body", body}, {"fight", rt::record()}});
    const auto actions = rt::record();
    for (const auto& [name, facing, frames] : sheet.movements) {
        const auto action = actions.ensure(name);
        if (!action.has("angleList")) action.set("angleList", rt::array());
        action["angleList"].push(facing);
        action.set(rt::textOf("show_", facing), rt::array(std::vector(frames.size(), frame)));
    }

    Role role{.mesh = "sheet.res", .textures = {{"pic", "pic.atf"}}, .more = sheet.more, .form = sheet.form};
    role.more.emplace_back("baseAct", actions);
    role.more.emplace_back("texture", rt::record({{"pic", rt::record({{"url", "pic.atf"}, {"alphaBlending", true}})}}));
    const auto [model, picture] = drawSheet(folder, sheet);
    return {{folder + "/data", descriptor(role)},
            {folder + "/sheet.res", {rt::scene::writeModel(model), true}},
            {folder + "/pic.atf", {picture}}};
}

File sceneFile(const ShowScene& scene) { return dataFile(sceneData(scene), scene.form); }

rt::Value sceneData(const ShowScene& scene)
{
    const auto data = rt::record({{"show", rt::array()}});
    for (const auto& item : scene.items)
        data["show"].push(recordOf(item));
    if (const auto& fog = scene.fog)
        data.set("methodArr", rt::array({rt::record({{"type", "FogMethod"},
                                                     {"fogColor", fog->color},
                                                     {"minDistance", fog->from},
                                                     {"maxDistance", fog->to}})}));
    if (!scene.music.empty()) data.set("music", scene.music);
    return data;
}

Files inParallel(const std::vector<std::function<void(Files&)>>& jobs)
{
    std::vector<Files> made(jobs.size());
    inParallel(jobs.size(), [&](std::size_t i) {
        const art::Spelling usual(&inTraditional, false);
        jobs[i](made[i]);
        if (usual.isDifferent()) addTraditional(made[i], jobs[i]);
    });
    Files all;
    for (auto& files : made)
        all.merge(files);
    return all;
}

} // namespace content
