/*
 * Reads and writes whole model files, and swaps blocks of bytes for their scrambled form.
 * readModel checks the header, then gives each chunk a Reader bounded by the chunk's length, which
 * a known chunk must use up; what is unsound throws through need. The write functions mirror the
 * read functions field by field, so both sides must change together. writeModel fills in lengths
 * and counts afterwards and reads its own result back before returning it. Scrambled bytes go
 * through plainModel first, which does not check the model itself.
 */
#include "runtime/scene/ModelFile.h"

#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Text.h"

namespace rt::scene {

namespace {

constexpr std::uint32_t version = 1, headerLength = 16;
constexpr std::size_t largestFile = 64 << 20;
// Ceilings for the counts in a file, so that a damaged number fails before memory is set aside for
// it.
constexpr std::uint32_t mostChunks = 1000, mostPoints = 1000000, mostIndexes = 3000000, mostSubMeshes = 64,
                        mostJoints = 128, mostFrames = 10000, longestText = 255;

// Bits that add up: 1 + 2 + 8 = 11 means normals, uvs and joints. Weights have no bit of their own
// and come with the joints.
enum Flags : std::uint32_t
{
    withNormals = 1,
    withUvs = 2,
    withSecondUvs = 4,
    withJoints = 8
};

// The place in this array is the chunk's number in readModel, which picks the reader and tests the
// order by it.
constexpr std::string_view chunkOrder[] = {"GEOM", "SKEL", "CLIP", "SHET"};

void need(bool isRight, const char* what)
{
    if (!isRight) throw Error(std::string("model file: ") + what);
}

// --- Reading

class Reader
{
public:
    explicit Reader(ByteView bytes) : bytes_(bytes) {}

    ByteView take(std::size_t length)
    {
        need(length <= bytes_.size(), "it ends too early");
        const auto taken = bytes_.first(length);
        bytes_ = bytes_.subspan(length);
        return taken;
    }
    bool atEnd() const { return bytes_.empty(); }

    template <class T>
    T number()
    {
        T value;
        // Copying avoids a misaligned read. The bytes are not turned round, so the host must be
        // little-endian.
        std::memcpy(&value, take(sizeof(T)).data(), sizeof(T));
        if constexpr (std::floating_point<T>) need(std::isfinite(value), "a number is not finite");
        return value;
    }

    // A count of things that take at least so many bytes each: tested before anything is made for them.
    std::uint32_t count(std::uint32_t most, std::size_t bytesEach)
    {
        const auto value = number<std::uint32_t>();
        // For 1000 points of 48 bytes each, 48000 bytes must be left. With bytesEach 0 just the
        // ceiling counts.
        need(value <= most && value * bytesEach <= bytes_.size(), "a count is too large");
        return value;
    }

    template <class T>
    std::vector<T> list(std::size_t length)
    {
        // Taken before the vector is made, so a length beyond the data throws without allocating.
        const auto from = take(length * sizeof(T));
        std::vector<T> values(length);
        if (length) std::memcpy(values.data(), from.data(), from.size());
        if constexpr (std::floating_point<T>)
            need(std::ranges::all_of(values, [](T v) { return std::isfinite(v); }), "a number is not finite");
        return values;
    }

    std::string text()
    {
        const auto length = number<std::uint16_t>();
        need(length <= longestText, "a text is too long");
        const std::string text(textIn(take(length)));
        // Length field and text are padded together: 5 letters make 7 bytes, so 1 is skipped; 2
        // letters make 4, and the outer % 4 turns a padding of 4 into 0.
        take((4 - (length + 2) % 4) % 4);
        need(isUtf8(text), "a text is not UTF-8");
        return text;
    }

    JointPose pose()
    {
        std::array<float, 7> v; // no list: a fight reads a hundred thousand of them
        for (float& value : v)
            value = number<float>();
        // The file has w last, the constructor wants it first. Slightly rounded turns are
        // normalised below, while one near zero has no direction to keep.
        const glm::quat turn(v[3], v[0], v[1], v[2]);
        need(glm::length(turn) > 0.5f, "a turn has no size");
        return {glm::normalize(turn), {v[4], v[5], v[6]}};
    }

private:
    ByteView bytes_;
};

// The counts come first because the sizes of the arrays follow from them. Whether the joints exist
// is left to readModel, as the skeleton comes later in the file.
Model::Part readGeometry(Reader& in)
{
    Model::Part part{in.text(), {}};
    auto& data = part.geometry;
    const auto flags = in.number<std::uint32_t>();
    need(flags < 16, "unknown kinds of point data");
    // With every flag set, a point takes 12 + 12 + 8 + 8 + 8 = 48 bytes; the last 8 are four
    // joints and four weights of a byte each.
    const auto bytesEach = 12u + (flags & withNormals ? 12 : 0) + (flags & withUvs ? 8 : 0) +
                           (flags & withSecondUvs ? 8 : 0) + (flags & withJoints ? 8 : 0);
    const auto points = in.count(mostPoints, bytesEach);
    const auto indexes = in.count(mostIndexes, 4);
    const auto subMeshes = in.count(mostSubMeshes, 8);
    const auto box = in.list<float>(6);
    data.box = {{box[0], box[1], box[2]}, {box[3], box[4], box[5]}};
    data.reach = in.number<float>();
    need(data.reach >= 0 && box[0] <= box[3] && box[1] <= box[4] && box[2] <= box[5], "a box has no inside");
    need(indexes % 3 == 0, "triangles have three corners");

    for (std::uint32_t i = 0; i < subMeshes; ++i) {
        const auto first = in.number<std::uint32_t>(), count = in.number<std::uint32_t>();
        // Testing first beforehand keeps the subtraction from wrapping, as first + count could.
        // With 12 indexes, first 6 and count 6 pass, count 9 does not.
        need(first <= indexes && count <= indexes - first && count % 3 == 0, "a sub-mesh lies outside its mesh");
        data.subMeshes.push_back({first, count});
    }
    data.positions = in.list<float>(3 * std::size_t(points));
    if (flags & withNormals) data.normals = in.list<float>(3 * std::size_t(points));
    if (flags & withUvs) data.uvs = in.list<float>(2 * std::size_t(points));
    if (flags & withSecondUvs) data.secondUvs = in.list<float>(2 * std::size_t(points));
    if (flags & withJoints) {
        data.joints = in.list<std::uint8_t>(4 * std::size_t(points));
        data.weights = in.list<std::uint8_t>(4 * std::size_t(points));
    }
    data.indexes = in.list<std::uint32_t>(indexes);

    need(std::ranges::all_of(data.indexes, [&](auto index) { return index < points; }), "a triangle lacks a point");
    // The bytes are added as int, so the sum cannot wrap: 128 + 127 + 0 + 0 passes. Without joints
    // the list is empty and nothing is tested.
    for (std::size_t i = 0; i < data.weights.size(); i += 4)
        need(data.weights[i] + data.weights[i + 1] + data.weights[i + 2] + data.weights[i + 3] == 255,
             "the weights of a point do not make a whole");
    return part;
}

std::vector<Skeleton::Joint> readSkeleton(Reader& in)
{
    // The smallest joint has 36 bytes: 4 for an empty name, 4 for the parent, 28 for the pose.
    std::vector<Skeleton::Joint> joints(in.count(mostJoints, 36));
    for (std::size_t i = 0; i < joints.size(); ++i) {
        joints[i].name = in.text();
        joints[i].parent = in.number<std::int32_t>();
        // One pass forward thus meets parents before their children, and no cycle can arise. Joint
        // 0 can have no parent but -1, which means none.
        need(joints[i].parent >= -1 && joints[i].parent < int(i), "a joint stands before its parent");
        joints[i].bind = in.pose();
    }
    return joints;
}

SkeletonClip::Data readClip(Reader& in)
{
    SkeletonClip::Data clip;
    clip.name = in.text();
    // What a frame takes depends on the joints, not known yet, hence 0 bytes. The next line tests
    // both together: with 30 frames, each joint needs 840 bytes.
    clip.frames = int(in.count(mostFrames, 0));
    clip.joints = int(in.count(mostJoints, 28 * std::size_t(clip.frames)));
    clip.frameMs = in.number<float>();
    need(clip.frameMs > 0, "a frame takes no time");
    clip.poses.resize(std::size_t(clip.frames) * std::size_t(clip.joints));
    for (JointPose& pose : clip.poses)
        pose = in.pose();
    return clip;
}

// Appends to the sheet, so several SHET chunks add up.
void readSheet(Reader& in, SpriteSheet::Data& sheet)
{
    // 20 bytes are an empty key of 4 and four floats; the 8 for a clip are an empty name and its
    // frame count.
    for (auto left = in.count(mostFrames, 20); left > 0; --left) {
        auto& layout = sheet.layouts.emplace_back();
        layout.key = in.text();
        for (double* value : {&layout.width, &layout.height, &layout.frameX, &layout.frameY})
            *value = in.number<float>();
    }
    for (auto left = in.count(mostFrames, 8); left > 0; --left) {
        auto& clip = sheet.clips.emplace_back();
        clip.name = in.text();
        clip.frames.resize(in.count(mostFrames, 16));
        for (auto& [x, y, width, height] : clip.frames)
            for (double* value : {&x, &y, &width, &height})
                *value = in.number<float>();
    }
}

// --- Writing

void writeText(ByteBuffer& out, std::string_view text)
{
    out.writeShortText(text);
    // This pads the position in the file, while the reader pads the text's own length. Both agree
    // because a text starts at a multiple of 4; a field of another size before it would break
    // that.
    while (out.position() % 4)
        out.writeU8(0);
}

void writePose(ByteBuffer& out, const JointPose& pose)
{
    for (const float value :
         {pose.turn.x, pose.turn.y, pose.turn.z, pose.turn.w, pose.place.x, pose.place.y, pose.place.z})
        out.writeFloat(value);
}

template <class T>
void writeList(ByteBuffer& out, const std::vector<T>& values)
{
    out.writeBytes({reinterpret_cast<const std::uint8_t*>(values.data()), values.size() * sizeof(T)});
}

void writeGeometry(ByteBuffer& out, const Model::Part& part)
{
    const auto& data = part.geometry;
    writeText(out, part.name);
    // An empty array clears its flag and writes nothing below, which keeps flags and arrays in
    // step. The joints' flag speaks for the weights as well.
    out.writeU32(!data.normals.empty() * withNormals | !data.uvs.empty() * withUvs |
                 !data.secondUvs.empty() * withSecondUvs | !data.joints.empty() * withJoints);
    for (const std::size_t count : {data.points(), data.indexes.size(), data.subMeshes.size()})
        out.writeU32(std::uint32_t(count));
    for (const Vec3& corner : {data.box.min, data.box.max})
        for (const double value : {corner.x, corner.y, corner.z})
            out.writeFloat(value);
    out.writeFloat(data.reach);
    for (const auto& [first, count] : data.subMeshes) {
        out.writeU32(first);
        out.writeU32(count);
    }
    writeList(out, data.positions);
    writeList(out, data.normals);
    writeList(out, data.uvs);
    writeList(out, data.secondUvs);
    writeList(out, data.joints);
    writeList(out, data.weights);
    writeList(out, data.indexes);
}

void writeSkeleton(ByteBuffer& out, const std::vector<Skeleton::Joint>& joints)
{
    out.writeU32(std::uint32_t(joints.size()));
    for (const auto& joint : joints) {
        writeText(out, joint.name);
        // -1 goes out as 0xFFFFFFFF and comes back as -1 through int32_t.
        out.writeU32(std::uint32_t(joint.parent));
        writePose(out, joint.bind);
    }
}

// The poses carry no count of their own: unless there are frames * joints of them, the read at the
// end of writeModel throws.
void writeClip(ByteBuffer& out, const SkeletonClip::Data& clip)
{
    writeText(out, clip.name);
    out.writeU32(std::uint32_t(clip.frames));
    out.writeU32(std::uint32_t(clip.joints));
    out.writeFloat(clip.frameMs);
    for (const auto& pose : clip.poses)
        writePose(out, pose);
}

void writeSheet(ByteBuffer& out, const SpriteSheet::Data& sheet)
{
    out.writeU32(std::uint32_t(sheet.layouts.size()));
    for (const auto& layout : sheet.layouts) {
        writeText(out, layout.key);
        for (const double value : {layout.width, layout.height, layout.frameX, layout.frameY})
            out.writeFloat(value);
    }
    out.writeU32(std::uint32_t(sheet.clips.size()));
    for (const auto& clip : sheet.clips) {
        writeText(out, clip.name);
        out.writeU32(std::uint32_t(clip.frames.size()));
        for (const auto& frame : clip.frames)
            for (const double value : {frame.x, frame.y, frame.width, frame.height})
                out.writeFloat(value);
    }
}

// --- The scrambled form

constexpr std::string_view scrambleMark = "CMSWAP01", firstLetters = "CM";
// Blocks start at byte 64 or later, so the first two bytes, where the digits are kept, never move.
constexpr std::size_t swapRadix = 3, swapBase = 64, swapDistance = 48, swapBlock = 32;

// Digit number i swaps two blocks that never overlap, if the data reach that far.
void swapBlocks(Bytes& data, std::uint8_t digit, int i)
{
    // Other characters count as 0, in both directions alike.
    const std::size_t value = digit >= '0' && digit <= '9' ? digit - '0' : 0;
    // A 7 as first digit gives 7 * 3 + 64 = 85 and swaps bytes 85 to 116 with 133 to 164. As
    // second digit it gives 7 * 9 + 64 = 127.
    const std::size_t offset = value * (i == 0 ? swapRadix : swapRadix * swapRadix) + swapBase;
    // Swapping keeps the length, so undoing skips the same digits as scrambling did.
    if (data.size() < offset + swapDistance + swapBlock) return;
    const auto block = data.begin() + std::ptrdiff_t(offset);
    std::swap_ranges(block, block + swapBlock, block + swapDistance);
}

} // namespace

Model readModel(ByteView bytes)
{
    need(bytes.size() <= largestFile, "it is too large");
    Reader file(bytes);
    need(textIn(file.take(4)) == "CMDL", "it is no model");
    need(file.number<std::uint16_t>() == version && file.number<std::uint16_t>() == 0, "it is of another version");
    // A file that was cut short or extended fails here, before its chunks are read.
    need(file.number<std::uint32_t>() == bytes.size(), "its length is wrong");

    Model model;
    std::size_t stage = 0;
    for (auto left = file.count(mostChunks, 8); left > 0; --left) {
        const auto letters = textIn(file.take(4));
        const auto length = file.number<std::uint32_t>();
        need(length % 4 == 0, "a part has an odd length");
        // file has now moved past the chunk, so the next round starts at the right place even if
        // this one is skipped.
        Reader in(file.take(length));
        const auto kind = std::size_t(std::ranges::find(chunkOrder, letters) - std::begin(chunkOrder));
        if (kind == std::size(chunkOrder)) continue;
        // The other kinds may repeat, but none may go back. SKEL needs stage 0, so a second one,
        // met at stage 1, throws.
        need(kind >= stage && (kind != 1 || stage == 0), "its parts are out of order");
        stage = kind;
        if (kind == 0) model.parts.push_back(readGeometry(in));
        if (kind == 1) model.joints = readSkeleton(in);
        if (kind == 2) model.clips.push_back(readClip(in));
        if (kind == 3) readSheet(in, model.sheet);
        need(in.atEnd(), "a part is longer than its content");
    }
    need(file.atEnd(), "something follows its last part");

    // Possible once all chunks are in, since GEOM precedes SKEL. Without a skeleton, points with
    // joints fail whatever their weights.
    for (const auto& part : model.parts)
        need(std::ranges::all_of(part.geometry.joints, [&](auto joint) { return joint < model.joints.size(); }),
             "a point hangs on a missing joint");
    return model;
}

Bytes writeModel(const Model& model)
{
    ByteBuffer file;
    file.littleEndian = true;
    file.writeText("CMDL");
    file.writeU16(version);
    file.writeU16(0);
    // Bytes 8 to 15 stay open for the length and the number of chunks, known at the end.
    file.setPosition(headerLength);

    std::uint32_t chunks = 0;
    const auto chunk = [&](std::string_view letters, auto write, const auto& content) {
        // The body begins after four letters and a length. For a chunk at 16 it begins at 24, and
        // the length goes to 20 once the end is known.
        const auto start = file.position() + 8;
        file.writeText(letters);
        file.setPosition(start);
        write(file, content);
        const auto end = file.position();
        file.setPosition(start - 4);
        file.writeU32(std::uint32_t(end - start));
        file.setPosition(end);
        ++chunks;
    };
    for (const auto& part : model.parts)
        chunk("GEOM", writeGeometry, part);
    if (!model.joints.empty()) chunk("SKEL", writeSkeleton, model.joints);
    for (const auto& clip : model.clips)
        chunk("CLIP", writeClip, clip);
    if (!model.sheet.layouts.empty() || !model.sheet.clips.empty()) chunk("SHET", writeSheet, model.sheet);

    file.setPosition(8);
    file.writeU32(std::uint32_t(file.length()));
    file.writeU32(chunks);
    // The model read back is dropped; the call is there to throw where a limit or rule is broken.
    readModel(file.view());
    return file.takeBytes();
}

Bytes scrambleModel(ByteView model, std::string_view digits)
{
    Bytes data(model.begin(), model.end());
    for (const int i : {0, 1})
        swapBlocks(data, std::uint8_t(digits.at(std::size_t(i))), i);
    // The digits take the place of the first two letters, which are the same in every model and
    // can be put back.
    std::ranges::copy(digits.substr(0, 2), data.begin());
    data.insert(data.begin(), scrambleMark.begin(), scrambleMark.end());
    return data;
}

Bytes plainModel(ByteView bytes)
{
    // Bytes without the mark come back as a plain copy, so callers need not know which form they
    // hold.
    if (!textIn(bytes).starts_with(scrambleMark)) return {bytes.begin(), bytes.end()};
    Bytes data(bytes.begin() + std::ptrdiff_t(scrambleMark.size()), bytes.end());
    if (data.size() < firstLetters.size()) return data;
    // Saved before the letters overwrite them.
    const std::array<std::uint8_t, 2> digits{data[0], data[1]};
    std::ranges::copy(firstLetters, data.begin());
    // The reverse of the order in scrambleModel. Two sevens move 133 to 164 and 127 to 158, which
    // overlap, so the last swap has to be undone first.
    for (const int i : {1, 0})
        swapBlocks(data, digits[std::size_t(i)], i);
    return data;
}

} // namespace rt::scene
