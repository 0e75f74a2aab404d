// Models as the scene engine loads them: a folder with the descriptor "data", and the files that it names.
#pragma once

#include "content/make/Feature.h"
#include "content/model/Rig.h"

namespace content {

rt::Bytes modelFile(const model::Sculpture::Result& body, const model::Rig* rig = nullptr,
                    std::vector<rt::scene::SkeletonClip::Data> clips = {});
rt::Bytes clipsFile(std::vector<rt::scene::SkeletonClip::Data> clips); // a pack for every figure on these bones

// The forms in which descriptors, scenes and levels are stored. The compact one keeps fractions in single precision and
// knows no null; it throws for a tree with more than 255 keys or 64 KiB of values.
enum class Form
{
    json,
    amf,
    compact
};
File dataFile(const rt::Value& tree, Form form = Form::json);
rt::Bytes compactData(const rt::Value& tree);

using Fields = std::vector<std::pair<const char*, rt::Value>>;

// Plays the clip of its name, one frame of that for each of its own unless the logic of a frame says "displayFrame".
struct Action
{
    std::string name;
    int frames = 1;
    std::vector<std::pair<int, Fields>> logic = {}; // by frame
    Fields more = {};
    double head = 0; // how high above his seat his life shows, if that does not follow from his size
};

// A descriptor for the one mesh of a model file; the first texture is the one that it wears. Paths with a folder lead
// from the root, the others into the folder of the role. More: further fields.
struct Role
{
    std::string mesh;
    std::vector<std::pair<std::string, std::string>> textures = {}; // key, path
    std::vector<Action> actions = {};
    Fields more = {};
    Form form = Form::json;
};
File descriptor(const Role& role);
std::string effectAsMesh(const std::string& effect); // for a role whose body is that effect

// A role of flat pictures, all of one size. The middle of their lower edge stands on the ground.
struct SpriteSheet
{
    struct Movement
    {
        std::string action;
        int facing = 0;
        std::vector<Draw> frames = {};
    };
    int width = 0, height = 0;
    std::vector<Movement> movements = {};
    Fields more = {};
    Form form = Form::json;
};
Files spriteSheetFiles(const std::string& folder, const SpriteSheet& sheet);

// What basic/fight/SceneBae.h builds.
struct ShowScene
{
    struct Tween
    {
        const char* property;
        double max, speed;
        Fields more = {{"repeat", true}};
    };
    struct Item
    {
        std::string role = {}, effect = {}; // one of them
        int x = 0, y = 0, z = 0;
        double angle = 0, scale = 1;
        std::vector<Tween> tweens = {};
        Fields more = {};
    };
    struct Fog
    {
        std::uint32_t color;
        double from, to;
    };
    std::vector<Item> items;
    std::optional<Fog> fog = {};
    std::string music = {};
    Form form = Form::json;
};
File sceneFile(const ShowScene& scene);
rt::Value sceneData(const ShowScene& scene); // for a file that says more

// The files of many models, made side by side. No job may hold a Value.
Files inParallel(const std::vector<std::function<void(Files&)>>& jobs);

} // namespace content
