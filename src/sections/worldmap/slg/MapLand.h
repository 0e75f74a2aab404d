// What lies under the cities: the painted ground, the colours of the realms on it, its peaks, and the mist above.
#pragma once

#include "runtime/scene/Mesh.h"
#include "runtime/value/Value.h"

namespace game {

// Flat pictures as one mesh. Those that are seen through are drawn in the order of adding.
class MapCards
{
public:
    using Vec3 = rt::scene::Vec3;

    // The corners run from the upper left clockwise.
    void add(const std::array<Vec3, 4>& corners, const rt::Rect& ofPicture = {0, 0, 1, 1});
    void addLying(const rt::Rect& ground, double height, const rt::Rect& ofPicture = {0, 0, 1, 1}); // x and z

    enum Layer // from the ground up. Cities lie between the last two
    {
        OPAQUE = 0,
        REALMS = -45000,
        LINES = -30000,
        PEAKS = -15000,
        MIST = 22000
    };
    rt::Ref<rt::scene::Mesh> mesh(const rt::Ref<rt::Texture>& texture, Layer layer) const;

private:
    rt::scene::Geometry::Data data_;
};

class MapLand final : public rt::scene::Container
{
public:
    static constexpr auto NAME = "MapLand";
    static constexpr std::uint32_t cloudColor = 0xEFE6D2; // in which it ends

    static rt::Value ofArea(int areaType);
    static rt::Value ofBoard(const rt::Key& mapId);
    explicit MapLand(const rt::Value& land); // one of these

    struct Claim
    {
        double x, z;
        std::uint32_t color; // 0: nobody's
    };
    void showRealms(const std::vector<Claim>& cities);
    void update(double ms, const rt::scene::Camera& camera);

private:
    struct Tile // it is loaded when it first comes into view
    {
        rt::Rect ground;
        std::string url;
    };

    void addBeyond();
    void addPeaks(const rt::Value& peaks);
    void addMist();
    void loadTiles(const rt::scene::Camera& camera);
    void load(const Tile& tile);

    const rt::Value layout_;
    rt::Rect ground_;
    std::vector<Tile> waitingTiles_;
    rt::scene::Vec3 eye_; // in the last frame
    rt::Ref<rt::scene::Mesh> realms_;
    std::vector<rt::Ref<rt::scene::Mesh>> mist_;
};

} // namespace game
