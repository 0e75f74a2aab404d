// Rewards as small icons.
//
//     const auto rewards = keep(RwdCmpt::borrow());
//     rewards->resetRwdCmpt(RwdCmpt::LINE, list);        of GRwdCost; or resetItems, which keeps the show type
//     rewards->resetItemsById("rwd_first");
#pragma once

#include "basic/component/icon/ObjIcon.h"
#include "basic/component/rwd/RwdRow.h"
#include "component/UiBaseConfig.h"

namespace game {

// Binds the shared reward row to ObjIcon cells of one fixed size. RwdRow does the layout, the
// scrolling and the taps, and asks here for the measures, for the filling of a cell and for the
// module name under which the cells' touch areas are registered.
class RwdCmpt final : public PooledDisplay<RwdCmpt, RwdRow<ObjIcon>>
{
public:
    static constexpr auto NAME = "RwdCmpt";

    static rt::Ref<RwdCmpt> getRewardCmpt(int showType = GRID, const rt::Value& rewards = {})
    {
        const auto row = getObject();
        // Called without rewards, it still runs a full reset, so the row shows its "none" text
        // until a list is set.
        row->resetRwdCmpt(showType, rewards);
        return row;
    }
    static void disRewardCmpt(const rt::Ref<RwdCmpt>& row) { disObject(row); }

    void resetRwdCmpt(int showType, const rt::Value& rewards = {}) { reset(showType, rewards); }
    const std::vector<rt::Borrowed<ObjIcon>>& objIconVec() const { return cells_; }

private:
    static constexpr int sizeType = IconBase::SIZE_TYPE4;

    rt::Key module() const override { return NAME; }
    void fill(ObjIcon& icon, const rt::Value& record) const override { icon.resetObjIcon(record, sizeType); }
    Measures measures() const override
    {
        const auto& size = UiBaseConfig::iconSize(sizeType);
        // The width stands for the height too, as the cells are square.
        return {{size.width, size.width}, size.dis, size.col};
    }
};

} // namespace game
