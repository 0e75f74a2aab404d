// What something costs: signs with amounts in as many lines as they need, behind a title if it is asked for.
//
//     const auto cost = keep(CostCmpt::borrow());
//     cost->setShowTitle(true);
//     cost->resetItems(list, false, true);        of GRwdCost; with what the player has of each
//
// A list that is missing, empty, or has one incomplete record says "none".
#pragma once

#include "basic/component/cost/CostItem.h"

namespace game {

class CostCmpt final : public PooledSprite<CostCmpt>
{
public:
    static constexpr auto NAME = "CostCom";

    static rt::Ref<CostCmpt> getCostCmpt() { return take(); }
    static void disCostCmpt(const rt::Ref<CostCmpt>& row) { giveBack(row); }
    CostCmpt();

    void resetItems(const rt::Value& records, bool showFullNum = false, bool showLeft = false);
    void resetItemsById(const rt::Key& rwdId, bool showFullNum = false, bool showLeft = false);
    int curItemCount() const { return int(items_.size()); }
    const std::vector<rt::Borrowed<CostItem>>& items() const { return items_; }

    // --- Words before and behind the items
    void setShowTitle(bool isShown);
    void setCostTitle(const std::string& text);
    void setTagType(int tagType, const rt::Value& param = {}); // 1: the text "countTxt" of the parameter; 0: none

    // --- The items' look: the first at once, the others from the next reset on
    void setShowLeft(bool isShown);
    void setShowStyle(int style) { showStyle_ = style; }
    void setShowNum(bool isShown) { showNum_ = isShown; }

    // --- What is set is the room that it has from the next reset on; what is read is the first line.
    double width() const override;
    void setWidth(double width) override { showWidth_ = width; }
    double height() const override;
    void setHeight(double) override {}

    void sclear() override;

private:
    void layOut();

    std::vector<rt::Borrowed<CostItem>> items_;
    rt::Borrowed<QmTextfield> title_, count_, none_;
    std::optional<std::string> titleText_;
    double showWidth_;
    int perLine_ = 1, showStyle_ = 0;
    bool showNum_ = true;
};

} // namespace game
