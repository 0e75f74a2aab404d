// One cost: its sign and amount, and on request what the player has of it. A tap tells its name. For a whole list take
// a CostCmpt.
#pragma once

#include "basic/component/cost/IconItemBase.h"
#include "utils/DelayCall.h"

namespace game {

class CostItem final : public PooledSprite<CostItem, IconItemBase>
{
public:
    static constexpr auto NAME = "CostItem";

    static rt::Ref<CostItem> getCostItem() { return take(); }
    static void disCostItem(const rt::Ref<CostItem>& item) { giveBack(item); }

    void setShowStyle(int style) { showStyle_ = style; } // before resetData. 1: as the reward of a task
    void setShowLeft(bool isShown);                      // "3/1", the stock in red when it is short; not for wealth
    void setShowNum(bool isShown);                       // after resetData

    void sclear() override;

protected:
    const char* textStyle() const override;
    int textType() const override { return showStyle_ == 1 ? 4 : 3; }
    double gap() const override;
    std::string numberText() const override;
    void refresh() override;

private:
    void onTouch(const rt::Key& key, const rt::Key& type);
    void dropBubble();

    int showStyle_ = 0;
    bool showLeft_ = false;
    rt::Ref<rt::Sprite> bubble_;
    DelayCall::Key delayKey_ = 0;
};

} // namespace game
