// A scrolling grid of generals whom the player ticks. With a limit of 1 a tick replaces the choice; beyond a larger one
// it is refused.
#pragma once

#include "basic/component/general/GenCardCell.h"

namespace game {

class GenCardOptList final : public PooledDisplay<GenCardOptList, KivScrollListBase>
{
public:
    static constexpr auto NAME = "GenCardOptList";

    // Once. It fills the stage from the top down to the reserve, and tells of each change that the player makes.
    void init(double width, double top, double bottomReserve, const rt::Handler<void()>& changed);
    int limitNum = 1;
    bool showNum = false; // ticks are numbered in their order

    void resetData(const Generals& generals); // with nobody ticked
    const Generals& selectedArr() const { return selected_; }
    void setSelectedArr(Generals selected);

private:
    void refreshChildListUi(KivChildItem& cell) override;
    void touchOnChildListUi(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell) override;

    Generals selected_;
    rt::Handler<void()> changed_;
};

} // namespace game
