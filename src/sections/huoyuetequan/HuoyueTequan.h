// Privileges, which are opened level by level with what being active has earned: a card for each level, on some tabs.
#pragma once

#include "basic/component/list/ScrollUiDisplay.h"
#include "core/AtvModWinBase.h"
#include "sections/huoyuetequan/TequanItem.h"

namespace game {

class HuoyueTequan final : public AtvModWinBase
{
public:
    static constexpr auto NAME = "HuoyueTequan";
    static HuoyueTequan& instance() { return rt::singleton<HuoyueTequan>(); }
    static rt::Value createParam() { return rt::record(); }

    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;

private:
    friend HuoyueTequan& rt::singleton<HuoyueTequan>();
    HuoyueTequan() : AtvModWinBase(NAME) {}

    void initEvtFun() override;
    void disposeEvtFun() override;
    void runCurModFun() override;
    void dropPage();
    void onData(const DataChange& change);
    void onTab(int index);

    std::vector<rt::Value> cardRecords() const;
    void refreshCards();
    void refreshIntro();
    void onCard(const rt::Value& record);

    int tabIndex_ = 0; // outlasts the window
    rt::Ref<ScrollUiDisplay> panel_;
    std::vector<rt::Borrowed<TequanItem>> cards_; // also those of a longer tab before
};

} // namespace game
