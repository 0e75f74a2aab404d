// Where a fight on a grid is seen: the painted field on the screen that shows the fight, the camera over it, and the
// player's finger, which it hands on by cells.
#pragma once

#include "core/Section.h"
#include "sections/worldmap/slg/MapLand.h"
#include "slg/SLGFtObj.h"
#include "slg/extInterface/ISLGExtFtInterface.h"

namespace game {

struct OneTouch;

class QmSLGFtStage final : public rt::Counted, public ISLGExtFtStage
{
public:
    static constexpr auto NAME = "QmSLGFtStage";
    static QmSLGFtStage& instance() { return rt::singleton<QmSLGFtStage>(); }
    using Vec3 = rt::scene::Vec3;

    static inline rt::Ref<Section> screen; // whoever has a fight shown names his screen before

    void enterStage(const rt::Key& stageId) override;
    void dispose() override;
    void update(double ms);

    bool isTouched() const; // and moves under the finger
    const rt::Ref<rt::scene::Container>& land() const { return container_; }
    const rt::Ref<rt::Sprite>& layer() const { return layer_; } // over the field
    static Vec3 placeOf(int cell) { return {SLGFtObj::eastOf(cell), 0, -SLGFtObj::southOf(cell)}; }
    static int cellAt(const Vec3& ground); // -1 beside the board

private:
    void onTouch(const rt::Key& type, const OneTouch& touch);

    const rt::Ref<rt::scene::Container> container_ = rt::make<rt::scene::Container>();
    const rt::Ref<rt::Sprite> layer_ = rt::make<rt::Sprite>();
    rt::Ref<MapLand> field_;
    std::optional<double> scaleBefore_; // while it has the map's camera
    bool isLeading_ = false;            // one of his own, by the finger
};

} // namespace game
