// Nine packs that cost nothing, each to be claimed every day. In some the player chooses, or draws until he likes what
// he sees. The server judges every claim, and the window goes by the counters of the day.
#pragma once

#include "basic/component/button/QmBtnList.h"
#include "basic/component/icon/ObjIcon.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "core/CoverableWin.h"

namespace game {

class Batianle final : public CoverableWin
{
public:
    static constexpr auto NAME = "Batianle";
    static Batianle& instance() { return rt::singleton<Batianle>(); }
    static rt::Value createParam() { return rt::record(); }

    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

    std::vector<std::string> shownIds() const; // of the things in its icons; "" for an empty one

private:
    friend Batianle& rt::singleton<Batianle>();
    Batianle() : CoverableWin(NAME, "dormantLastTime") {}

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void followDay();
    void measure();
    void addStrip();
    void onTab(int index);

    // --- The page of the chosen tab
    std::string_view key() const;
    rt::Value entry() const;
    int claimedToday() const;
    void refreshUi();
    double addAnimation(); // gives where it ends
    std::string title() const;
    double addDay(double animationEnd, double top);
    double addIcons(int count, double top);
    void fillIcons();
    rt::Value pieceCandidates() const;
    void setButtons();

    // --- The player
    void onButton(ButtonBase& button);
    void showOffer(int index);
    void onPiece(const rt::Ref<GenPiece>& piece, const std::string& report);
    void claim(const rt::Value& request) const;

    int tabIndex_ = 0, roleType_ = 0;           // both outlast the window
    std::pair<std::int64_t, int> day_ = {0, 0}; // that it shows
    rt::Rect frame_;
    double scale_ = 1; // of all animations
    double pageTop_ = 0;
    rt::Ref<SplitComponent> title_;
    std::vector<rt::Ref<ObjIcon>> icons_;
    rt::Ref<QmBtnList> buttons_;
};

} // namespace game
