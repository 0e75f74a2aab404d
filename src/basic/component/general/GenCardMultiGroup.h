// A scrolling grid of generals in groups, each under its title. Only what is in view has a cell; GenCardCell.h tells of
// the cards.
//
//     groups_ = keep(GenCardMultiGroup::borrow());
//     groups_->setView(width, height);
//     groups_->resetGensMultiGp({{title, generals}, ...}, rt::handler(this, &Hall::onTouch));
#pragma once

#include "basic/component/general/GenCardCell.h"

namespace game {

class GenCardMultiGroup final : public PooledDisplay<GenCardMultiGroup, KivScrollMltItemBase>
{
public:
    static constexpr auto NAME = "GenCardMultiGroup";
    struct Group
    {
        std::string title;
        Generals generals;
    };

    void setView(double width, double height); // once
    void resetGensMultiGp(const std::vector<Group>& groups, const CellTouch& touch = {});

    double getDtIndexItemX(int index) const override { return places_.at(std::size_t(index)).x; }
    double getDtIndexItemY(int index) const override { return places_.at(std::size_t(index)).y; }

private:
    double getItemListWidth() const override { return scrollW(); }
    double getItemListHeight() const override { return totalHeight_; }
    Range rangeNear(const rt::Rect& view) const override;
    void refreshChildListUi(KivChildItem& cell) override;

    std::vector<rt::Point> places_; // of titles and cards, from the top down
    double totalHeight_ = 0;
};

} // namespace game
