// The training ground: the present stage of the lessons, as a painted yard with a marker for each of its missions. A
// stage that ends while it is open gives way to the next when it is opened anew.
//
//     if (Teaching::showBtn()) Sections::show(Teaching::NAME, NAME, Teaching::createParam());
#pragma once

#include "core/CoverableWin.h"
#include "core/TopBars.h"
#include "sections/teaching/TeachViews.h"

namespace game {

class Teaching final : public CoverableWin
{
public:
    static constexpr auto NAME = "Teaching";
    static Teaching& instance() { return rt::singleton<Teaching>(); }

    static rt::Value createParam() { return rt::record(); }
    static bool showBtn(); // there is something to learn

    void initComplete() override;
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

private:
    friend Teaching& rt::singleton<Teaching>();
    Teaching() : CoverableWin(NAME, "dormantLastTime") {}

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override { refresh(); }

    void refresh();
    void onData(const DataChange& change);
    void onMarker(Postion& marker);

    rt::Ref<TeachScene> scene_;
    rt::Ref<QmImage> plate_;
    rt::Ref<QmTextfield> title_;
    std::optional<TeachData> data_;
    std::vector<rt::Ref<Postion>> markers_; // those beyond the stage's missions wait off the screen
};

} // namespace game
