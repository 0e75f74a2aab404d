// What frames a battle: its name between the two sides' acting generals, and at the bottom of the window the round and
// a word on whose turn it is.
#pragma once

#include "basic/usrdtsystem/battle/Battle.h"
#include "component/base/BorrowedGroups.h"
#include "component/base/PooledDisplay.h"

namespace game {

// One side's end of the title: a general's head and name on silk. It is dull while the other side acts.
class SLGTitleWing final : public PooledDisplay<SLGTitleWing>
{
public:
    static constexpr auto NAME = "SLGTitleWing";

    void resetWing(int side, const rt::Ref<General>& general); // 0: the player's, on the left
    void setGeneral(const rt::Ref<General>& general) { resetWing(side_, general); }
    const rt::Ref<General>& general() const { return general_; }
    void setColorMask(bool isOn) { setAlpha(isOn ? 1 : 0.85); }
    double width() const override;

private:
    void disposeUiFun() override;

    int side_ = 0;
    rt::Ref<General> general_;
    BorrowedGroups parts_;
};

class SLGBatTitle final : public DisplayBase
{
public:
    static constexpr auto NAME = "SLGTitle";
    static SLGBatTitle& instance() { return rt::singleton<SLGBatTitle>(); }
    static double titleBkWidth();
    static double titleBkHeight();

    void resetSLGTitle();
    void setAtvCity(const rt::Key& cityKey);
    void setTeamAtvGen(std::string_view teamId, const rt::Ref<General>& general);
    void refreshBatRndTF();

    enum Orders
    {
        NOBODY_ACTS,
        PLAYER_ACTS, // with a hint and the button by which his rider stays
        ENEMY_ACTS
    };
    void showOrders(Orders orders);

    double width() const override { return UiBaseConfig::stageW(); }

private:
    void disposeUiFun() override;

    BorrowedGroups parts_;
    std::array<rt::Ref<SLGTitleWing>, 2> wings_;
};

} // namespace game
