/*
 * Unpacks the ground pictures of a level and looks up single pixels in them. readLayers inflates a
 * file and hands each layer's bytes to a constructor, where TiledLayer reads the tiles and the
 * index both kinds share. A lookup turns a place into a pixel, find turns that into an index entry
 * and a position in the tile, and the subclass reads the sample or bit. The constructors check
 * sizes and throw, so that lookups can run on fixed bounds.
 */
#include "world/forbiddenArea/TerrainLayers.h"

#include "runtime/value/Convert.h"

namespace game::world {

namespace {

constexpr std::uint32_t mostLayers = 16;
constexpr std::size_t trailerLength = 5;
// Bounds the entries of uniform tiles: the lowest one allowed, -65534, stands for the sample
// 65535.
constexpr int largestSample = 65535;

void require(bool holds, std::string_view what)
{
    if (!holds) throw rt::Error(rt::textOf("the terrain is damaged: ", what));
}

template <class Layer>
std::vector<Layer> readLayers(rt::ByteView file)
{
    const auto all = rt::make<rt::ByteBuffer>(rt::inflate(file));
    const auto count = all->readU32();
    require(count <= mostLayers, "too many layers");
    std::vector<Layer> layers;
    while (layers.size() < count)
        layers.emplace_back(*rt::make<rt::ByteBuffer>(all->readBytes(all->readU32())));
    return layers;
}

// Cut towards 0; what no layer could hold lies outside.
int pixelOf(double place) { return std::abs(place) < 1e6 ? int(place) : -1; }

} // namespace

HighDegreeModel HighDegreeModel::parse(const rt::Value& record)
{
    const HighDegreeModel model{.localPos = {record["localPos"]["x"].number(), record["localPos"]["y"].number()},
                                .scale = record["scale"].number(),
                                .curLevelZero = record["curLevelZero"].number(),
                                .highScale = record["highScale"].number()};
    require(model.scale > 0, "its pixels have no size");
    return model;
}

// --- Tiles

TiledLayer::TiledLayer(rt::ByteBuffer& block, bool hasWideEntries)
{
    const auto tilesLength = block.readU32(), indexLength = block.readU32();
    tiles_ = block.readBytes(tilesLength);
    const auto index = rt::make<rt::ByteBuffer>(block.readBytes(indexLength));
    require(indexLength >= trailerLength, "an index has no end");
    // The trailer comes first, as the number of entries follows from it; the position then goes
    // back to the start.
    index->setPosition(indexLength - trailerLength);
    edge_ = index->readU8();
    width_ = index->readU16();
    height_ = index->readU16();
    require(edge_ > 0, "its tiles have no edge");

    // Rounded up, so that a partly filled tile at the border counts: a height of 100 with an edge
    // of 32 gives 4 rows.
    rows_ = (height_ + edge_ - 1) / edge_;
    const auto count = std::uint64_t((width_ + edge_ - 1) / edge_) * std::uint64_t(rows_);
    // Checked before the entries are read; the 64-bit count keeps the product from overflowing.
    require(count * (hasWideEntries ? 4 : 2) <= indexLength - trailerLength, "an index is too short");
    index->setPosition(0);
    while (index_.size() < count)
        index_.push_back(hasWideEntries ? index->readI32() : index->readU16());
}

std::optional<TiledLayer::Pixel> TiledLayer::find(int i, int j) const
{
    if (i < 0 || j < 0 || i >= width_ || j >= height_) return {};
    // With an edge of 32 and 4 rows, pixel (40, 70) lies in tile column 1, row 2, which is entry
    // 6, and there at 8 * 32 + 6 = 262.
    return Pixel{index_[std::size_t(i / edge_ * rows_ + j / edge_)], std::size_t(i % edge_ * edge_ + j % edge_)};
}

// --- Heights

HightBitmapUse::HightBitmapUse(rt::ByteBuffer& block) : TiledLayer(block, true)
{
    // getOptPix reads tiles_ without a bounds check and depends on this one: a stored tile needs 2
    // bytes for each of its edge_ * edge_ pixels.
    for (const auto entry : index_)
        require(entry < 0 ? entry > -largestSample
                          : std::size_t(entry) + std::size_t(2 * edge_ * edge_) <= tiles_.size(),
                "a tile lies outside its layer");
}

std::vector<HightBitmapUse> HightBitmapUse::readAll(rt::ByteView file) { return readLayers<HightBitmapUse>(file); }

int HightBitmapUse::getOptPix(int i, int j) const
{
    const auto pixel = find(i, j);
    if (!pixel) return 0;
    // An entry of -1 gives 2. Samples 0 and 1 have no such short form, as 0 is already a valid
    // offset.
    if (pixel->entry < 0) return 1 - pixel->entry;
    const auto place = std::size_t(pixel->entry) + 2 * pixel->inTile;
    // The high byte comes first: 1 and 44 give 300.
    return tiles_[place] << 8 | tiles_[place + 1];
}

double HightBitmapUse::heightAt(const HighDegreeModel& model, double x, double z) const
{
    const auto point = model.unscaled(x, z);
    const int sample = getOptPix(pixelOf(point.x / model.scale), pixelOf(point.y / model.scale));
    // Outside the picture the sample is 0, which gives the height -curLevelZero * highScale and
    // not 0. With a curLevelZero of 100 and a highScale of 0.5, sample 300 is 100 high.
    return (sample - model.curLevelZero) * model.highScale;
}

// --- Where one may stand

ForbiddingBitmapUse::ForbiddingBitmapUse(rt::ByteBuffer& block) : TiledLayer(block, false)
{
    // These must be read in this order, right after the base constructor has taken the tiles and
    // the index from the block.
    const double offsetX = block.readFloat(), offsetY = block.readFloat(), scale = block.readFloat();
    const double picScaleX = block.readFloat(), picScaleY = block.readFloat();
    offset_ = {offsetX * picScaleX, offsetY * picScaleY};
    pixelSize_ = {picScaleX / scale, picScaleY / scale};
    // Also catches a scale of 0, which makes the sizes infinite or NaN. Negative sizes pass.
    require(std::isnormal(pixelSize_.x) && std::isnormal(pixelSize_.y), "its pixels have no size");
}

std::vector<ForbiddingBitmapUse> ForbiddingBitmapUse::readAll(rt::ByteView file)
{
    return readLayers<ForbiddingBitmapUse>(file);
}

int ForbiddingBitmapUse::getOptNoEnPix(int i, int j) const
{
    const auto pixel = find(i, j);
    if (!pixel) return 0;
    // The two highest entries are no offsets but whole tiles of one bit: 65534 gives 0 and 65535
    // gives 1.
    if (pixel->entry >= allZero) return pixel->entry - allZero;
    const auto place = std::size_t(pixel->entry) + pixel->inTile / 8;
    // The constructor leaves these offsets unchecked, hence the test here. Position 10 in a tile
    // is byte 1, shifted right by 5.
    return place < tiles_.size() ? tiles_[place] >> (7 - pixel->inTile % 8) & 1 : 0;
}

int ForbiddingBitmapUse::bitAt(const HighDegreeModel& model, double x, double z) const
{
    const auto point = model.unscaled(x, z);
    return getOptNoEnPix(pixelOf((point.x - offset_.x) / pixelSize_.x), pixelOf((point.y - offset_.y) / pixelSize_.y));
}

} // namespace game::world
