// The entry of the arena: over its stage the challenges left, the season, two flags, and the ways to the ladders.
#pragma once

#include "sections/yanwutai/SidePanel.h"

namespace game {

class ButtonBase;
class QmTextfield;
class YWTStage;

class YanWuTaiRankFirstList final : public SidePanel
{
public:
    static constexpr auto NAME = "YanWuTaiRankFirstList";
    static YanWuTaiRankFirstList& instance() { return rt::singleton<YanWuTaiRankFirstList>(); }
    static rt::Value createParam(std::string_view cityId) { return rt::record({{"cityId", cityId}}); }

    bool dormant(const rt::Key& nextSecName) override;
    bool clipRectRightSide() const override { return true; }

    void refreshView();
    void refreshDownTxt();
    bool isRewardMarked() const { return mark_.lock()->visible(); }
    const rt::Ref<YWTStage>& stage() const { return stage_; } // while it is shown

private:
    friend YanWuTaiRankFirstList& rt::singleton<YanWuTaiRankFirstList>();
    YanWuTaiRankFirstList();
    ~YanWuTaiRankFirstList() override;

    void initFun() override;
    void initUiFun() override;
    void initEvtFun() override;
    void showFun() override;
    void hideFun() override;
    void runCurModFun() override { refreshView(); }

    void addFlags();
    void addBand();
    void setLine(QmTextfield& line, const std::string& words) const;
    void onButton(ButtonBase& button);
    void open(const rt::Key& screen, const rt::Value& parameter);
    void init3DView();
    void dispose3DView();

    rt::Weak<rt::Node2D> mark_;
    rt::Weak<QmTextfield> challenges_, season_;
    rt::Ref<YWTStage> stage_;
};

} // namespace game
