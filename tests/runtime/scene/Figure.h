// The smallest figure that walks: a trunk, two legs and a weapon, all one mesh, looking along +x.
#pragma once

#include "runtime/scene/Mesh.h"
#include "runtime/scene/ModelFile.h"
#include "runtime/scene/ModelReader.h"
#include "runtime/scene/Shapes.h"
#include "runtime/value/ByteBuffer.h"

namespace rt::scene {

inline void addPart(Geometry::Data& to, const Vec3& size, const Vec3& middle, std::uint8_t joint)
{
    const auto box = makeBox(size.x, size.y, size.z);
    const auto first = std::uint32_t(to.points());
    for (std::size_t i = 0; i < box->data().points(); ++i) {
        const auto at = [&](auto& list, std::size_t width, std::size_t k) { return list[i * width + k]; };
        const auto& from = box->data();
        to.addPoint(Vec3(at(from.positions, 3, 0), at(from.positions, 3, 1), at(from.positions, 3, 2)) + middle,
                    {at(from.normals, 3, 0), at(from.normals, 3, 1), at(from.normals, 3, 2)}, at(from.uvs, 2, 0),
                    at(from.uvs, 2, 1));
        to.joints.insert(to.joints.end(), {joint, 0, 0, 0});
        to.weights.insert(to.weights.end(), {255, 0, 0, 0});
    }
    const auto from = std::uint32_t(to.indexes.size());
    for (const auto index : box->data().indexes)
        to.indexes.push_back(first + index);
    to.subMeshes.push_back({from, std::uint32_t(to.indexes.size()) - from});
}

// Joints: 0 the ground point, 1 the hip, 2 and 3 the legs, 4 the weapon.
inline Model figure()
{
    Model model;
    model.joints = {{"ground", -1, {}},
                    {"Bip001", 0, {{1, 0, 0, 0}, {0, 100, 0}}},
                    {"leg_L", 1, {{1, 0, 0, 0}, {0, 0, 20}}},
                    {"leg_R", 1, {{1, 0, 0, 0}, {0, 0, -20}}},
                    {"Bone_weapon_R", 1, {{1, 0, 0, 0}, {30, 40, -30}}}};
    Geometry::Data body;
    addPart(body, {30, 100, 60}, {0, 150, 0}, 1);
    addPart(body, {25, 100, 25}, {0, 50, 20}, 2);
    addPart(body, {25, 100, 25}, {0, 50, -20}, 3);
    addPart(body, {10, 120, 10}, {30, 160, -30}, 4);
    body.reach = 110;
    body.box = {{-15, 0, -35}, {35, 220, 35}};
    model.parts.push_back({"body", body});

    // Four frames: the legs swing apart, and the whole figure walks 900 far along +x.
    SkeletonClip::Data walk{"walk", 4, 5, 66.6667, {}};
    for (int frame = 0; frame < 4; ++frame) {
        const float swing = glm::radians(float(frame % 2 ? 35 : -35));
        walk.poses.push_back({{1, 0, 0, 0}, {300 * frame, 0, 0}});
        for (std::size_t joint = 1; joint < 5; ++joint) {
            JointPose pose = model.joints[joint].bind;
            if (joint == 2 || joint == 3) pose.turn = glm::angleAxis(joint == 2 ? swing : -swing, glm::vec3(0, 0, 1));
            walk.poses.push_back(pose);
        }
    }
    model.clips.push_back(walk);
    return model;
}

// What a reader reports.
struct Assets : Counted
{
    explicit Assets(ByteView file)
    {
        const auto reader = make<ModelReader>();
        reader->addEventListener(ParserBase::assetComplete, handler(this, &Assets::onAsset));
        reader->addEventListener(ParserBase::parseComplete, handler(this, &Assets::onEnd));
        reader->addEventListener(ParserBase::parseError, handler(this, &Assets::onEnd));
        reader->parseAsync(make<ByteBuffer>(Bytes(file.begin(), file.end())), 15);
    }
    void onAsset(Event& event)
    {
        const auto& [asset, type] =
            std::tie(static_cast<AssetEvent&>(event).asset, static_cast<AssetEvent&>(event).assetType);
        order += type + " ";
        if (const auto mesh = refCast<Mesh>(asset)) meshes.push_back(mesh);
        if (const auto found = refCast<Skeleton>(asset)) skeleton = found;
        if (const auto clip = refCast<SkeletonClip>(asset)) clips.push_back(clip);
    }
    void onEnd(Event& event) { order += event.type.text(), error = toText(event.data.orElse("")); }

    std::string order, error;
    std::vector<Ref<Mesh>> meshes;
    Ref<Skeleton> skeleton;
    std::vector<Ref<SkeletonClip>> clips;
};

} // namespace rt::scene
