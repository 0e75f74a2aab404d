// The buttons at the upper right of the map.
#pragma once

#include "sections/mainWindow/GBtnList.h"

namespace game {

class BtnListU final : public MainBtnList
{
public:
    static constexpr auto NAME = "BtnListU";
    static BtnListU& instance() { return rt::singleton<BtnListU>(); }

    void resetUpBtnList(const Click& click) { GBtnList::resetBtnList(click, PST_TYPE_UP_RIGHT); }

protected:
    Rows atvBtns() const override
    {
        if (isReviewServer()) return {{"shop"}};
        if (isReviewBuild()) return {{"shop"}, {"atvlist"}, {"tehui"}, {"shishuoxinyu"}};
        Rows rows = eachInARow(MainBtn::keysAt(MainBtn::Look::UNDER_UPPER_RIGHT));
        rows.insert(rows.begin(), MainBtn::keysAt(MainBtn::Look::UPPER_RIGHT));
        return rows;
    }

    void initEvtFun() override
    {
        MainBtnList::initEvtFun();
        watchUserData(rt::handler(this, &BtnListU::onData));
    }

private:
    // The boss of the shared world comes and goes with its mission, and the first recharge goes with its own.
    void onData(const DataChange& change)
    {
        if (change.rootKey.text() == "missionsDtIndex" || change.value["mission"]["shouchong"].has("finishTimes"))
            refreshSoon(rt::handler(this, &BtnListU::refreshUi));
    }

    friend BtnListU& rt::singleton<BtnListU>();
    BtnListU() = default;
};

} // namespace game
