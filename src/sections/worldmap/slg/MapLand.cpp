#include "sections/worldmap/slg/MapLand.h"

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "runtime/media/Bitmap.h"
#include "runtime/scene/DrawList.h"
#include "utils/textures/Textures.h"

#include <complex>

namespace game {

using rt::scene::Vec3;

namespace {

constexpr ConPart layouts{"worldMapLand"};
const std::string folder = "fight/map/land/";

constexpr double tilesAhead = 500;                   // how far beyond the view they are loaded
constexpr double groundHeight = -8, peakLean = 0.88; // the sine of the camera's pitch: peaks show their whole face

constexpr double beyondWide = 1250, beyondDeep = 1000, beyondReach = 3000; // of the clouds around the land

constexpr double realmGrain = 25, realmReach = 760, realmRim = 38;
constexpr double realmWander = 38; // a border that a brush has drawn is never straight
constexpr double realmWash = 0.06, realmRimWash = 0.85;

constexpr int mistBanks = 11;
constexpr double mistWidth = 1700, mistDepth = 500, mistHeight = 520, mistSpeed = 0.014;

// A border wanders by four waves. The angle of each is a column's share plus a row's, so no pixel needs a sine.
using Waves = std::array<std::complex<double>, 4>;
constexpr std::array<double, 4> waveLengthsEast{610, -240, 190, 91}, waveLengthsNorth{170, 83, -570, 260};

std::vector<Waves> wavesAlong(double edge, double step, int pixels, const std::array<double, 4>& lengths)
{
    std::vector<Waves> all(std::size_t(pixels), Waves{});
    for (std::size_t pixel = 0; pixel < all.size(); ++pixel)
        for (std::size_t i = 0; i < lengths.size(); ++i)
            all[pixel][i] = std::polar(1.0, (edge + (double(pixel) + 0.5) * step) / lengths[i]);
    return all;
}

// The colour of the nearest city, strongest along the realm's border.
std::uint32_t washAt(double x, double z, const Waves& column, const Waves& row,
                     const std::vector<MapLand::Claim>& cities)
{
    const auto wave = [&](std::size_t i) { return (column[i] * row[i]).imag(); };
    x += realmWander * (wave(0) + 0.5 * wave(1));
    z += realmWander * (wave(2) + 0.5 * wave(3));
    const auto squareAway = [&](const MapLand::Claim& city) {
        return (city.x - x) * (city.x - x) + (city.z - z) * (city.z - z);
    };
    const MapLand::Claim& nearest = *std::ranges::min_element(cities, {}, squareAway);
    const double away = std::sqrt(squareAway(nearest));
    if (!nearest.color || away >= realmReach) return nearest.color;

    double foreign = INFINITY;
    for (const MapLand::Claim& other : cities)
        if (other.color != nearest.color) foreign = std::min(foreign, squareAway(other));
    const double inside = std::min(realmReach - away, (std::sqrt(foreign) - away) / 2);
    const double strength =
        std::min(inside / realmGrain, 1.0) * (realmWash + realmRimWash * std::exp(-inside / realmRim));
    return std::uint32_t(strength * 255) << 24 | nearest.color;
}

} // namespace

// --- Cards

void MapCards::add(const std::array<Vec3, 4>& corners, const rt::Rect& ofPicture)
{
    const auto first = std::uint32_t(data_.points());
    for (std::size_t i = 0; i < corners.size(); ++i)
        data_.addPoint(corners[i], {0, 1, 0}, ofPicture.x + (i == 1 || i == 2) * ofPicture.width,
                       ofPicture.y + (i > 1) * ofPicture.height);
    for (const std::uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u})
        data_.indexes.push_back(first + corner);
}

void MapCards::addLying(const rt::Rect& ground, double height, const rt::Rect& ofPicture)
{
    const double east = ground.x + ground.width, north = ground.y + ground.height;
    add({{{ground.x, height, north}, {east, height, north}, {east, height, ground.y}, {ground.x, height, ground.y}}},
        ofPicture);
}

rt::Ref<rt::scene::Mesh> MapCards::mesh(const rt::Ref<rt::Texture>& texture, Layer layer) const
{
    const auto material = rt::make<rt::scene::TextureMaterial>(texture);
    material->alphaBlending = layer != OPAQUE;
    const auto made = rt::make<rt::scene::Mesh>(rt::make<rt::scene::Geometry>(data_), material);
    made->setZOffset(layer);
    made->castsShadows = false;
    if (layer != MIST) made->renderLayer = rt::scene::DrawList::backdropLayer;
    return made;
}

// --- The land

rt::Value MapLand::ofArea(int areaType) { return layouts("lands", areaType); }
rt::Value MapLand::ofBoard(const rt::Key& mapId) { return layouts("boards", mapId); }

MapLand::MapLand(const rt::Value& land) : layout_(layouts())
{
    const double side = land["tileSide"].number(), west = land["west"].number(), north = land["north"].number();
    const int columns = rt::toInt(land["columns"]), rows = rt::toInt(land["rows"]);
    ground_ = {west, north - rows * side, columns * side, rows * side};

    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            waitingTiles_.push_back({{west + column * side, north - (row + 1) * side, side, side},
                                     rt::textOf(land["tiles"], column, "_", row, ".atf")});
    addBeyond();
    addPeaks(land["peaks"]);
    if (!land["isClear"].truthy()) addMist();
}

// One picture again and again, every other time mirrored.
void MapLand::addBeyond()
{
    const double east = ground_.x + ground_.width, north = ground_.y + ground_.height;
    MapCards cards;
    const auto fill = [&](double left, double right, double from, double to) {
        int turn = 0;
        for (double z = from; z < to; z += beyondDeep)
            for (double x = left; x < right; x += beyondWide) {
                const double wide = std::min(beyondWide, right - x), deep = std::min(beyondDeep, to - z);
                const double across = wide / beyondWide, down = deep / beyondDeep;
                cards.addLying({x, z, wide, deep}, groundHeight,
                               ++turn % 2 ? rt::Rect{0, 0, across, down} : rt::Rect{1, 0, -across, down});
            }
    };
    fill(ground_.x - beyondReach, east + beyondReach, north, north + beyondReach);
    fill(ground_.x - beyondReach, east + beyondReach, ground_.y - beyondReach, ground_.y);
    fill(ground_.x - beyondReach, ground_.x, ground_.y, north);
    fill(east, east + beyondReach, ground_.y, north);
    addChild(cards.mesh(Textures::getTextureByUrl(NAME, folder + "beyond.atf", false, false), MapCards::OPAQUE));
}

void MapLand::addPeaks(const rt::Value& peaks)
{
    const int columns = rt::toInt(layout_["peakColumns"]), rows = rt::toInt(layout_["peakRows"]);
    MapCards cards;
    for (const rt::Value peak : peaks.items()) {
        const double wide = peak[2].number(), high = wide * layout_["peakShape"].number();
        const int cell = rt::toInt(peak[3]);
        const Vec3 foot(peak[0].number(), 0, peak[1].number()), half(wide / 2, 0, 0);
        const Vec3 top = foot + Vec3(0, std::sqrt(1 - peakLean * peakLean), peakLean) * high;
        cards.add({top - half, top + half, foot + half, foot - half},
                  {double(cell % columns) / columns, double(cell / columns) / rows, 1.0 / columns, 1.0 / rows});
    }
    if (peaks.size())
        addChild(cards.mesh(Textures::getTextureByUrl(NAME, folder + "peaks.atf", false, false), MapCards::PEAKS));
}

void MapLand::addMist()
{
    constexpr double scatter = 0.618; // the golden section, so that no two banks stand above each other
    MapCards card;
    card.addLying({-mistWidth / 2, -mistDepth / 2, mistWidth, mistDepth}, mistHeight);
    const auto picture = Textures::getTextureByUrl(NAME, folder + "mist.atf", false, false);
    for (int i = 0; i < mistBanks; ++i) {
        const auto& bank = mist_.emplace_back(card.mesh(picture, MapCards::MIST));
        bank->setPosition({ground_.x + ground_.width * std::fmod(i * scatter, 1), 0,
                           ground_.y + ground_.height * (i + 0.05) / mistBanks});
        addChild(bank);
    }
}

void MapLand::showRealms(const std::vector<Claim>& cities)
{
    if (realms_) realms_->removeFromParent();
    realms_ = nullptr;

    // Only where there are any: each pixel that is covered costs the GPU time.
    const auto wash = rt::make<rt::Bitmap>(int(ground_.width / realmGrain), int(ground_.height / realmGrain));
    constexpr int block = 20;
    const double north = ground_.y + ground_.height;
    const double wide = ground_.width / wash->width(), deep = ground_.height / wash->height();
    const auto columns = wavesAlong(ground_.x, wide, wash->width(), waveLengthsEast);
    const auto rows = wavesAlong(north, -deep, wash->height(), waveLengthsNorth);
    MapCards cards;
    for (int top = 0; top + block <= wash->height(); top += block)
        for (int left = 0; left + block <= wash->width(); left += block) {
            const rt::Rect part{ground_.x + left * wide, north - (top + block) * deep, block * wide, block * deep};
            std::vector<Claim> near;
            std::ranges::copy_if(cities, std::back_inserter(near), [&](const Claim& city) {
                return std::hypot(city.x - part.x - part.width / 2, city.z - part.y - part.height / 2) <
                       realmReach + part.width * 1.5;
            });
            if (std::ranges::none_of(near, &Claim::color)) continue;

            for (int y = top; y < top + block; ++y)
                for (int x = left; x < left + block; ++x)
                    wash->setPixel(x, y,
                                   washAt(ground_.x + (x + 0.5) * wide, north - (y + 0.5) * deep,
                                          columns[std::size_t(x)], rows[std::size_t(y)], near));
            cards.addLying(part, groundHeight / 2,
                           {double(left) / wash->width(), double(top) / wash->height(), double(block) / wash->width(),
                            double(block) / wash->height()});
        }
    if (std::ranges::none_of(cities, &Claim::color)) return;
    realms_ =
        cards.mesh(rt::GpuTexture::fromBitmap(wash, NAME, "bgra", true, rt::GpuTexture::Use::scene), MapCards::REALMS);
    addChild(realms_);
}

// --- Each frame

void MapLand::update(double ms, const rt::scene::Camera& camera)
{
    loadTiles(camera);
    for (const auto& bank : mist_) {
        const double way = std::fmod(bank->x() - ground_.x + ms * mistSpeed, ground_.width);
        bank->setX(ground_.x + way);
        bank->material()->alpha = std::min(std::min(way, ground_.width - way) / mistWidth, 0.8);
    }
}

// What is seen, at once. While the map rests its neighbours follow, one in a frame: a finger that drags it would have
// to wait for several of them.
void MapLand::loadTiles(const rt::scene::Camera& camera)
{
    const auto frustum = camera.frustumPlanes();
    const auto isWithin = [&](double around) {
        return [&frustum, around](const Tile& tile) {
            const auto& [x, z, wide, deep] = tile.ground;
            return rt::scene::meets(
                frustum, {{x - around, groundHeight, z - around}, {x + wide + around, 0, z + deep + around}});
        };
    };
    const auto seen = std::ranges::stable_partition(waitingTiles_, std::not_fn(isWithin(0)));
    for (const Tile& tile : seen)
        load(tile);
    waitingTiles_.erase(seen.begin(), seen.end());

    const bool rests = std::exchange(eye_, camera.position()) == camera.position();
    if (!rests || rt::GpuTexture::decodesLate) return; // then nobody drags it either
    const auto next = std::ranges::find_if(waitingTiles_, isWithin(tilesAhead));
    if (next == waitingTiles_.end()) return;
    load(*next);
    waitingTiles_.erase(next);
}

void MapLand::load(const Tile& tile)
{
    const double margin = layout_["tileMargin"].number();
    MapCards card;
    card.addLying(tile.ground, groundHeight, {margin, margin, 1 - 2 * margin, 1 - 2 * margin});
    addChild(card.mesh(Textures::getTextureByUrl(NAME, tile.url, false, false), MapCards::OPAQUE));
}

} // namespace game
