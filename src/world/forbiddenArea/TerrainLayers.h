// The pictures of a level's ground, one of each kind for each floor: its heights, and where one may stand.
//
// A file is one zlib stream: the number of layers, then each layer behind its length. A layer holds the lengths of its
// stored tiles and of its index, and then these two. The index has an entry for each tile and ends with the tile's
// edge (1 byte), the width and the height (2 each). Tiles, and the pixels in a tile, run column by column; rows grow
// towards smaller z. Whatever does not fit together throws.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/value/ByteBuffer.h"

namespace game::world {

// From places to pixels, and from samples to heights: {localPos {x, y}, scale, curLevelZero, highScale}.
struct HighDegreeModel
{
    static HighDegreeModel parse(const rt::Value& record);

    rt::Point unscaled(double x, double z) const { return {x + localPos.x, localPos.y - z}; }

    rt::Point localPos;
    double scale, curLevelZero, highScale;
    std::vector<std::string> keyArr{}; // the terrains that use it
};

class TiledLayer
{
protected:
    TiledLayer(rt::ByteBuffer& block, bool hasWideEntries);

    struct Pixel
    {
        std::int32_t entry; // of its tile
        std::size_t inTile;
    };
    std::optional<Pixel> find(int i, int j) const; // none outside

    rt::Bytes tiles_;
    std::vector<std::int32_t> index_;
    int edge_, width_, height_, rows_;
};

// An entry is where the tile's 16-bit samples begin; below 0, all of them are 1 - entry.
class HightBitmapUse : TiledLayer
{
public:
    explicit HightBitmapUse(rt::ByteBuffer& block);
    static std::vector<HightBitmapUse> readAll(rt::ByteView file);

    int getOptPix(int i, int j) const; // 0 outside
    double heightAt(const HighDegreeModel& model, double x, double z) const;

    double highUseNum = 0; // at the point that was looked up last
};

// An entry is where the tile's bits begin, the highest bit first. Five fractions after the index place the layer.
class ForbiddingBitmapUse : TiledLayer
{
public:
    static constexpr int allZero = 65534, allOne = 65535;

    explicit ForbiddingBitmapUse(rt::ByteBuffer& block);
    static std::vector<ForbiddingBitmapUse> readAll(rt::ByteView file);

    int getOptNoEnPix(int i, int j) const; // 1: walkable; 0, also outside: the triangles decide
    int bitAt(const HighDegreeModel& model, double x, double z) const;

private:
    rt::Point offset_, pixelSize_;
};

} // namespace game::world
