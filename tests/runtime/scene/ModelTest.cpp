// Model files: what was written is read, and nothing else is.
#include "tests/runtime/scene/Figure.h"

using namespace rt;
using namespace rt::scene;

TEST(SceneModel, WhatWasWrittenIsRead)
{
    Model model = figure();
    // An empty geometry and a name outside ASCII must survive the round trip too.
    model.parts.push_back({"空", {}});
    model.sheet.layouts = {{"a", 64, 32, -3, 0.5}};
    model.sheet.clips = {{"ready45", {{0, 0, 0.5, 0.25}, {0.5, 0, -0.5, 0.25}}}, {"none", {}}};
    const Bytes file = writeModel(model);
    EXPECT_EQ(readModel(file).parts, model.parts);
    EXPECT_EQ(readModel(file).joints, model.joints);
    EXPECT_EQ(readModel(file).sheet, model.sheet);
    EXPECT_EQ(readModel(file).clips[0].poses[19].place, model.clips[0].poses[19].place);

    for (const char* digits : {"12", "90", "x7"}) {
        // The scrambled form begins with eight bytes of its own, so the comparison starts after
        // them.
        const Bytes scrambled = scrambleModel(file, digits);
        EXPECT_NE(Bytes(scrambled.begin() + 8, scrambled.end()), file);
        EXPECT_EQ(plainModel(scrambled), file);
    }
    EXPECT_EQ(plainModel(file), file);
    // Cut off in the middle, and at a length that four does not divide, the bytes must still come
    // back in full number.
    EXPECT_EQ(plainModel(scrambleModel(Bytes(file.begin(), file.begin() + 90), "12")).size(), 90u);

    const auto read = make<Assets>(file);
    EXPECT_EQ(read->order, "geometry mesh geometry mesh skeleton animationNode spriteSheet parseComplete");
    EXPECT_EQ(read->meshes[0]->name, "body");
    EXPECT_EQ(read->meshes[0]->subMeshes().size(), 4u);
    EXPECT_EQ(read->clips[0]->name(), "walk");
    EXPECT_NEAR(read->clips[0]->duration(), 200, 0.001);
}

TEST(SceneModel, AnyFaultRefusesTheWholeFile)
{
    Model small = figure();
    small.parts[0].geometry = {};
    // One frame of five joints needs five poses. The small model keeps the loops below short,
    // since they parse the file anew for one length or changed word after another.
    small.clips[0].frames = 1;
    small.clips[0].poses.resize(5);
    addPart(small.parts[0].geometry, {1, 1, 1}, {}, 4);
    small.sheet.clips = {{"ready45", {{0, 0, 1, 1}}}};
    const Bytes good = writeModel(small);

    // The order must be parseError alone: an asset told before the fault was found would stand in
    // front of it.
    const auto refused = [](const Bytes& bytes) {
        const auto read = make<Assets>(bytes);
        return read->order == "parseError" && !read->error.empty();
    };
    for (std::size_t length = 0; length < good.size(); ++length)
        EXPECT_TRUE(refused(Bytes(good.begin(), good.begin() + std::ptrdiff_t(length)))) << length;

    // Every word in turn made larger, in case it is a count, an index or a length.
    for (std::size_t i = 0; i + 4 <= good.size(); i += 4) {
        // The sum wraps at 32 bits, so adding 0xFFFFFFFF takes one away: 5 becomes 4, and 0
        // becomes the largest word.
        for (const std::uint32_t more : {1u, 0x100u, 0x7FFFFFFFu, 0xFFFFFFFFu}) {
            Bytes bytes = good;
            std::uint32_t word;
            std::memcpy(&word, &bytes[i], 4);
            word += more;
            std::memcpy(&bytes[i], &word, 4);
            const auto read = make<Assets>(bytes);
            // Some words are plain data, such as a coordinate, and can change and still make a
            // valid file. So both ends are allowed, but there must be one.
            EXPECT_TRUE(read->order == "parseError" || read->order.ends_with("parseComplete")) << i;
        }
    }

    // These faults must be caught when writing. A joint that names itself as its parent is refused
    // as well, so a parent must stand strictly before its child.
    const std::pair<const char*, std::function<void(Model&)>> faults[] = {
        {"joint without skeleton", [](Model& m) { m.joints.clear(); }},
        {"joint that is missing", [](Model& m) { m.parts[0].geometry.joints[0] = 5; }},
        {"weights of 254", [](Model& m) { m.parts[0].geometry.weights[0] = 254; }},
        {"index outside", [](Model& m) { m.parts[0].geometry.indexes[0] = 24; }},
        {"sub-mesh outside", [](Model& m) { m.parts[0].geometry.subMeshes[0].first = 3; }},
        {"parent after its child", [](Model& m) { m.joints[1].parent = 1; }},
        {"number that is none", [](Model& m) { m.parts[0].geometry.positions[5] = NAN; }},
        {"long text", [](Model& m) { m.joints[1].name = std::string(256, 'x'); }},
        {"too many joints", [](Model& m) { m.joints.resize(129); }},
    };
    for (const auto& [what, damage] : faults) {
        Model bad = small;
        damage(bad);
        EXPECT_THROW(writeModel(bad), Error) << what;
    }
}
