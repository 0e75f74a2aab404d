// The player's friends, the requests that he has received and his black list, a tab each.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "basic/component/opt/TabTFOptions.h"
#include "core/CoverableWin.h"

namespace game {

class ButtonBase;

class USocialWindow final : public CoverableWin
{
public:
    static constexpr auto NAME = "USocialWindow";
    static USocialWindow& instance() { return rt::singleton<USocialWindow>(); }
    static rt::Value createParam(int tabIndex = 0) { return rt::record({{"tabIndex", tabIndex}}); }

    static bool isAskUidsExist();
    static bool isSocialRedPoint() { return isAskUidsExist(); }

    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

protected:
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override { selectScKeyIndex(rt::toInt(sectionSwitch()["tabIndex"]), true); }

private:
    friend USocialWindow& rt::singleton<USocialWindow>();
    USocialWindow() : CoverableWin(NAME) {}

    void selectScKeyIndex(int tabIndex, bool force = false);
    void refreshUi();
    void addBatchStrip(double top);
    void fillRow(KivChildItem& cell);

    void onData(const DataChange& change);
    void onRow(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);
    void onRowButton(ButtonBase& button);
    void onBatchButton(ButtonBase& button);

    int tabIndex_ = 0;
    rt::Value uids_; // of the tab, as they were when it was drawn
    rt::Ref<TabTFOptions> tabs_;
    rt::Ref<ScrollItemList> list_;
};

} // namespace game
