// The card that was tapped in the roster, lifted out of the list: with the general's city above it, and below it what
// can be done with him. It floats above all windows; the list beneath still gets its touches.
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "basic/component/general/GenCard.h"

namespace game {

class DJTGenMiniDetail final : public DisplayBase
{
public:
    static constexpr auto NAME = "DJTGenMiniDetail";
    static DJTGenMiniDetail& instance() { return rt::singleton<DJTGenMiniDetail>(); }

    // --- The room that it needs around the middle of the card
    static double upHalfHeight();
    static double downHalfHeight();

    void showMiniDetail(const rt::Ref<General>& general, double x, double y);
    void hideMiniDetail() { clear(); }
    const rt::Ref<General>& general() const { return general_; }   // none while it is hidden
    bool isAsking() const { return group_ && !group_->visible(); } // whether to go to his city

private:
    friend DJTGenMiniDetail& rt::singleton<DJTGenMiniDetail>();
    DJTGenMiniDetail() = default;

    void initUiFun() override;
    void initEvtFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

    void build();
    double addButtons(double y, double width);
    void addCityLine(double bottom);

    void onButton(ButtonBase& button);
    void onLocation();
    void onMask(const rt::Key& key, const rt::Key& type, int x, int y);
    void onScrolled();

    rt::Ref<General> general_;
    rt::Ref<rt::Sprite> group_; // around the middle of the card
};

} // namespace game
