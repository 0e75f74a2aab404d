// The ground that a model takes up. While it is visible, the map knows these areas: others walk around them or over
// them.
#pragma once

#include "runtime/app/Stage.h"
#include "world/map/AreaData.h"

namespace game::world {

class DisplayObject;

class HeightAreas
{
public:
    using Vec3 = rt::scene::Vec3;

    explicit HeightAreas(DisplayObject& model) : model_(model) {}
    void Release();

    int AddHeightAreaCircle(const Vec3& offset, double radius, double addHeight = 0);
    int AddHeightAreaRect(const Vec3& offset, const Vec3& size, double addHeight = 0);
    void DelHeightArea(int id);
    rt::Ref<AreaData> CheckHeightArea(const AreaData& area, const Vec3& place) const; // its blocking ball that meets it
    double heightAreaWeight() const;                                                  // the lighter one is pushed aside
    void setHeightAreaWeight(double weight) { heightAreaWeight_ = weight; }

    // One more, which goes with the model on the ground
    const std::optional<rt::Rect>& heightArea() const { return heightArea_; }
    void setHeightArea(const std::optional<rt::Rect>& area);
    int heightAreaID() const { return heightAreaID_; }

    void followX(double x);
    void followZ(double z);
    void setVisible(bool visible) const;

private:
    int add(const rt::Ref<AreaData>& area);

    DisplayObject& model_;
    std::vector<rt::Ref<AreaData>> heightAreas_;
    std::optional<rt::Rect> heightArea_;
    int heightAreaID_ = 0;
    double heightAreaWeight_ = 1;
};

} // namespace game::world
