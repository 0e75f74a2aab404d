#include "content/make/Terrain.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "world/forbiddenArea/ForbiddenArea.h"

namespace content {

namespace {

using game::world::ForbiddenArea;
using game::world::ForbiddingBitmapUse;

constexpr int tileEdge = 16, levelZero = 1002;
constexpr auto stopMapName = "stopmap.mdata", modelName = "mapData.mdata", heightsName = "mapDataHight.mdata",
               forbiddingName = "mapForbidding.mdata";

class Survey
{
public:
    Survey(const Ground& ground, std::size_t floor) : ground_(ground), floor_(ground.floors[floor]), isUpper_(floor > 0)
    {}

    // Each open square is two triangles: "a" towards smaller z and greater x, "b" the other.
    rt::Value triangles() const
    {
        const auto all = rt::record();
        for (int column = 0; column < squares(ground_.range.width); ++column)
            for (int row = 0; row < squares(ground_.range.height); ++row)
                if (isOpen(column, row)) addSquare(all, column, row);
        return all;
    }

    rt::Value fans() const
    {
        const auto all = rt::record();
        for (const auto& area : floor_.fans)
            for (const bool isFirst : {true, false})
                all.set(rt::textOf("fan", all.size()), half(area, isFirst));
        return all;
    }

    rt::Bytes heights() const
    {
        return layer([&](rt::ByteBuffer& tiles, rt::ByteBuffer& index, const std::vector<rt::Point>& pixels) {
            std::vector<int> samples;
            for (const auto& [x, z] : pixels)
                samples.push_back(std::clamp(rt::toInt(std::round(heightAt(x, z))) + levelZero, 2, 65535));
            if (isUniform(samples)) return index.writeU32(std::uint32_t(1 - samples[0]));
            index.writeU32(std::uint32_t(tiles.length()));
            for (const int sample : samples)
                tiles.writeU16(std::uint32_t(sample));
        });
    }

    rt::Bytes forbidding() const
    {
        const auto block = rt::make<rt::ByteBuffer>();
        block->writeBytes(
            layer([&](rt::ByteBuffer& tiles, rt::ByteBuffer& index, const std::vector<rt::Point>& pixels) {
                std::vector<int> bits;
                for (const auto& [x, z] : pixels)
                    bits.push_back(isOpenAt(x, z) && !isFan(x, z));
                if (isUniform(bits)) return index.writeU16(std::uint32_t(ForbiddingBitmapUse::allZero + bits[0]));
                if (tiles.length() >= ForbiddingBitmapUse::allZero) throw rt::Error("the ground needs larger pixels");
                index.writeU16(std::uint32_t(tiles.length()));
                for (std::uint32_t byte = 0, count = 0; const int bit : bits) {
                    byte = byte << 1 | std::uint32_t(bit);
                    if (++count % 8 == 0) tiles.writeU8(byte);
                }
            }));
        for (const int placing : {0, 0, 1, ground_.pixel, ground_.pixel})
            block->writeFloat(placing);
        return block->takeBytes();
    }

private:
    int squares(double length) const { return int(length) / ground_.square; }
    rt::Rect squareAt(int column, int row) const
    {
        const double side = ground_.square;
        return {ground_.range.x + column * side, ground_.range.y + row * side, side, side};
    }

    bool isOpen(int column, int row) const
    {
        if (column < 0 || row < 0 || column >= squares(ground_.range.width) || row >= squares(ground_.range.height))
            return false;
        const auto square = squareAt(column, row);
        return !floor_.isWalkable || floor_.isWalkable(square.x + square.width / 2, square.y + square.height / 2);
    }
    bool isOpenAt(double x, double z) const
    {
        return isOpen(int(std::floor((x - ground_.range.x) / ground_.square)),
                      int(std::floor((z - ground_.range.y) / ground_.square)));
    }
    bool isFan(double x, double z) const
    {
        return std::ranges::any_of(floor_.fans, [&](const rt::Rect& area) { return area.contains(x, z); });
    }
    double heightAt(double x, double z) const
    {
        const auto& floor = isUpper_ && !isOpenAt(x, z) ? ground_.floors[0] : floor_;
        return floor.height ? floor.height(x, z) : 0;
    }

    static rt::Value half(const rt::Rect& area, bool isFirst)
    {
        const auto corner = [](double x, double z) { return rt::record({{"x", x}, {"y", z}}); };
        return rt::record({{"vertex0", corner(area.x, area.y)},
                           {"vertex1", isFirst ? corner(area.right(), area.y) : corner(area.x, area.bottom())},
                           {"vertex2", corner(area.right(), area.bottom())}});
    }

    void addSquare(const rt::Value& all, int column, int row) const
    {
        for (const bool isFirst : {true, false}) {
            const int side = isFirst ? 1 : -1;
            const auto triangle = half(squareAt(column, row), isFirst), nextTo = rt::array();
            for (const auto& [x, z] : {std::pair{column, row}, {column + side, row}, {column, row - side}})
                if (isOpen(x, z)) nextTo.push(rt::textOf(x, isFirst ? "b" : "a", z));
            triangle.set("nextTo", nextTo);
            all.set(rt::textOf(column, isFirst ? "a" : "b", row), triangle);
        }
    }

    static bool isUniform(const std::vector<int>& values)
    {
        return std::ranges::min(values) == std::ranges::max(values);
    }

    std::vector<rt::Point> pixelsOfTile(int left, int top) const
    {
        std::vector<rt::Point> middles;
        for (int i = left; i < left + tileEdge; ++i)
            for (int j = top; j < top + tileEdge; ++j)
                middles.push_back(
                    {ground_.range.x + (i + 0.5) * ground_.pixel, ground_.range.bottom() - (j + 0.5) * ground_.pixel});
        return middles;
    }

    // One pixel more each way: the far edges of the range belong to it.
    template <class AddTile>
    rt::Bytes layer(AddTile addTile) const
    {
        const int width = int(ground_.range.width) / ground_.pixel + 1;
        const int height = int(ground_.range.height) / ground_.pixel + 1;
        const auto tiles = rt::make<rt::ByteBuffer>(), index = rt::make<rt::ByteBuffer>();
        for (int left = 0; left < width; left += tileEdge)
            for (int top = 0; top < height; top += tileEdge)
                addTile(*tiles, *index, pixelsOfTile(left, top));
        index->writeU8(tileEdge);
        index->writeU16(std::uint32_t(width));
        index->writeU16(std::uint32_t(height));

        const auto block = rt::make<rt::ByteBuffer>();
        block->writeU32(std::uint32_t(tiles->length()));
        block->writeU32(std::uint32_t(index->length()));
        block->writeBytes(tiles->view());
        block->writeBytes(index->view());
        return block->takeBytes();
    }

    const Ground& ground_;
    const Ground::Floor& floor_;
    bool isUpper_;
};

rt::Bytes layerFile(const Ground& ground, rt::Bytes (Survey::*layer)() const)
{
    const auto file = rt::make<rt::ByteBuffer>();
    file->writeU32(std::uint32_t(ground.floors.size()));
    for (std::size_t floor = 0; floor < ground.floors.size(); ++floor) {
        const auto block = (Survey(ground, floor).*layer)();
        file->writeU32(std::uint32_t(block.size()));
        file->writeBytes(block);
    }
    return rt::deflate(file->view());
}

rt::Bytes jsonFile(const rt::Value& tree)
{
    const auto text = rt::json::write(tree);
    return {text.begin(), text.end()};
}

} // namespace

std::map<std::string, rt::Bytes> terrainFiles(const Ground& ground)
{
    const auto stopMap = rt::record();
    for (int floor = 0; floor < int(ground.floors.size()); ++floor) {
        const Survey survey(ground, std::size_t(floor));
        stopMap.set(ForbiddenArea::getIndexTriKey(floor), survey.triangles());
        stopMap.set(ForbiddenArea::getIndexTriKey(floor, true), survey.fans());
    }
    const auto model = rt::record({{"localPos", rt::record({{"x", -ground.range.x}, {"y", ground.range.bottom()}})},
                                   {"scale", ground.pixel},
                                   {"curLevelZero", levelZero},
                                   {"highScale", 1}});
    return {{stopMapName, jsonFile(stopMap)},
            {modelName, jsonFile(model)},
            {heightsName, layerFile(ground, &Survey::heights)},
            {forbiddingName, layerFile(ground, &Survey::forbidding)}};
}

rt::Value terrianRecord(const Ground& ground)
{
    const auto& range = ground.range;
    return rt::record({{"x", range.x + range.width / 2},
                       {"z", range.y + range.height / 2},
                       {"width", range.width},
                       {"depth", range.height},
                       {"stopmap", stopMapName},
                       {"mapDataObj", modelName},
                       {"mapDataHight", heightsName},
                       {"mapForbidding", forbiddingName}});
}

} // namespace content
