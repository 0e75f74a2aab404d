#include "world/object/model/HeightAreas.h"

#include "world/map/Map.h"
#include "world/object/DisplayObject.h"

namespace game::world {

void HeightAreas::Release()
{
    while (!heightAreas_.empty())
        DelHeightArea(heightAreas_.back()->id);
    heightArea_.reset();
}

int HeightAreas::AddHeightAreaCircle(const Vec3& offset, double radius, double addHeight)
{
    const auto area = rt::make<AreaData>(AreaData::TYPE_CIRCLE, model_, offset, addHeight);
    area->radius = radius;
    return add(area);
}

int HeightAreas::AddHeightAreaRect(const Vec3& offset, const Vec3& size, double addHeight)
{
    const auto area = rt::make<AreaData>(AreaData::TYPE_RECT, model_, offset, addHeight);
    area->width = size.x;
    area->height = size.y;
    area->depth = size.z;
    return add(area);
}

int HeightAreas::add(const rt::Ref<AreaData>& area)
{
    heightAreas_.push_back(area);
    Map::instance().AddHeightArea(area);
    return area->id;
}

void HeightAreas::DelHeightArea(int id)
{
    const auto area = std::ranges::find_if(heightAreas_, [id](const auto& one) { return one->id == id; });
    if (area == heightAreas_.end()) return;
    (*area)->Release();
    Map::instance().DelHeightArea(id);
    heightAreas_.erase(area);
}

rt::Ref<AreaData> HeightAreas::CheckHeightArea(const AreaData& area, const Vec3& place) const
{
    for (const auto& own : heightAreas_)
        if (own->type == AreaData::TYPE_CIRCLE && own->addHeight == 0 && own->Test(area, place)) return own;
    return {};
}

double HeightAreas::heightAreaWeight() const { return heightAreaWeight_ * (model_.fixedBody ? 3 : 1); }

void HeightAreas::setHeightArea(const std::optional<rt::Rect>& area)
{
    if (heightArea_) DelHeightArea(heightAreaID_);
    heightArea_ = area;
    if (area) heightAreaID_ = AddHeightAreaRect({area->x, 0, area->y}, {area->width, 0, area->height});
}

void HeightAreas::followX(double x)
{
    if (heightArea_) heightArea_->x = x;
}

void HeightAreas::followZ(double z)
{
    if (heightArea_) heightArea_->y = z;
}

void HeightAreas::setVisible(bool visible) const
{
    for (const auto& area : heightAreas_)
        visible ? Map::instance().AddHeightArea(area) : Map::instance().DelHeightArea(area->id);
}

} // namespace game::world
