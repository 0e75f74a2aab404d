// What the battle in SLGBattle has brought so far: limits that have grown, the spoils of its fights, and its own
// reward.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "core/CoverableWin.h"

namespace game {

class SLGBatFinalWindow final : public CoverablePopWin
{
public:
    static constexpr auto NAME = "SLGBatFinalWindow", BTN_SURE = "sure", BTN_CANCEL = "cancel";
    static SLGBatFinalWindow& instance() { return rt::singleton<SLGBatFinalWindow>(); }

    // The call comes when it has closed, with the button's key; but not after the back key.
    static rt::Value createParam(const rt::Handler<void(const std::string& key)>& touchEvtBackFun = {});

    static rt::Value items(); // {genKey} or {propObj}

private:
    friend SLGBatFinalWindow& rt::singleton<SLGBatFinalWindow>();
    SLGBatFinalWindow() : CoverablePopWin(NAME) {}

    void runCurModFun() override;
    void stopCurModFun() override { giveBackAll("def"); }
    rt::Ref<ScrollItemList> makeList(const rt::Value& all);
    void itemRefreshEvt(KivChildItem& cell) const;
    void onItem(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);
    void clickKeyBtnEvent(const std::string& key);
};

} // namespace game
