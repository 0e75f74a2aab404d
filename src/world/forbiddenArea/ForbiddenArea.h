// Where movers may stand in a level, and how high its ground is. A level has floors; which of them counts at a point
// depends on the height of whoever asks.
#pragma once

#include "world/forbiddenArea/TerrainLayers.h"
#include "world/forbiddenArea/TriKeyNode.h"
#include "world/map/AreaData.h"

namespace game::world {

// A point as this model takes it: on the ground first, and then how high.
struct GroundPoint
{
    double x, z, height;
};

struct Passage
{
    struct Edge
    {
        rt::Point point0, point1;
    };
    bool can = false;
    std::optional<Edge> edge{}; // of a refusal: the mover may slide along it
    double highNum = 0;
};

class ForbiddenArea
{
public:
    static ForbiddenArea& instance() { return rt::singleton<ForbiddenArea>(); }

    // --- What it is made of. The stop map holds "triangle0", "triangle1" for the floors, and "trianglefan0" for the
    // places of a floor where nobody may stand.
    struct Layers
    {
        rt::Ref<rt::ByteBuffer> heights{}, forbidding{}, pointUse{};
        rt::Value model{};
    };
    // Throws for damaged files, and then nothing has changed.
    void AddForbiddenData(const std::string& key, const rt::Value& stopMap, const Layers& layers, bool refresh = false);
    void RemoveForbiddenData(const std::string& key);
    static std::string getIndexTriKey(int floor, bool isFan = false);

    struct Floor
    {
        TriangleGroup walkable, fans;
    };
    std::span<const Floor> floors() const; // of the last one that was added
    std::string nowForbiddenKey;
    rt::Ref<rt::ByteBuffer> curPtUByteArray;

    // --- Heights
    struct FloorHeight
    {
        int hightIndex;
        double highNum;
    };
    FloorHeight GetHeight(const GroundPoint& point); // a floor less than a step above the point counts
    double heightOfFloor(int floor, double x, double z) const;
    double GetHeightForRout(double x, double z, double height);
    struct Headroom
    {
        bool isCanMove;
        double hightNum;
    };
    // How high a mover gets who has just risen by the displacement. Under a low ceiling that is below the ground.
    Headroom getMaxHight(double x, double y, double z, double roleHeight, double displacement);
    void refreshHightVec(double x, double z);
    std::vector<double> hightVec; // of all floors at the last point, the lowest first

    // --- Moves. Throws while there is no terrain of that name.
    Passage IsCanThrough(const GroundPoint& last, const GroundPoint& now, const std::string& roleKey,
                         const std::string& dataKey = {}, bool ignorfan = false);
    bool isCanMove(double x, double y, double z);

    // --- Areas with a height addition are kept here, and change nothing.
    void AddHeightArea(const rt::Ref<AreaData>& area) { heightAreas_[area->id] = area; }
    void DelHeightArea(int id) { heightAreas_.erase(id); }
    void SetHeightAreaVaild(const std::string& own, bool valid = true) { AreaData::setValid(heightAreas_, own, valid); }
    void ClearHeightArea() { heightAreas_.clear(); }

private:
    friend ForbiddenArea& rt::singleton<ForbiddenArea>();
    ForbiddenArea() = default;

    struct Mover
    {
        int floor = 0, lastTriangle = -1;
    };
    struct Terrain
    {
        std::vector<Floor> floors;
        std::unordered_map<std::string, Mover> movers{};
    };
    std::optional<double> heightBetweenFloors(double height) const;
    static Passage enter(const TriangleGroup& group, Mover& mover, const rt::Point& from, const rt::Point& to);

    std::map<std::string, Terrain> forbiddenData_;
    std::optional<HighDegreeModel> model_;
    std::vector<HightBitmapUse> heights_;
    std::vector<ForbiddingBitmapUse> forbidding_;
    AreaData::List heightAreas_;
};

} // namespace game::world
