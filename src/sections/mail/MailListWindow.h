// The player's mail in two tabs: the server's, and his own.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "basic/component/opt/TabTFOptions.h"
#include "core/CoverableWin.h"

namespace game {

class MailListWindow final : public CoverableWin
{
public:
    static constexpr auto NAME = "MailListWindow";
    static MailListWindow& instance() { return rt::singleton<MailListWindow>(); }
    static rt::Value createParam(int tabIndex = -1)
    {
        return rt::record({{"tabIndex", tabIndex}});
    } // -1: of the newest

    static void setMailRead(const rt::Key& id);

    bool dormant(const rt::Key& nextSecName) override;
    TopBarType::Word getTopBarValue() const override { return Section::getTopBarValue() | TopBarType::SECOND_BAR; }
    BotBarType::Word getBottomBarValue() const override
    {
        return BotBarType::SHOW_AND_NO_SELETECT | BotBarType::BOTTOM_MASK;
    }

protected:
    void doSecAutoStart() override;
    void disposeFun() override;
    void showFun() override;
    void hideFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override { refreshUi(); }

private:
    friend MailListWindow& rt::singleton<MailListWindow>();
    MailListWindow() : CoverableWin(NAME) {}

    rt::Rect listBox() const;
    void refreshUi();
    void refreshInPlace();
    void saveScroll() { scrollY_ = list_ && list_->parent() ? list_->itemY() : 0; }
    void chooseTab(int index);
    void onRow(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell);
    void oneKeyDeal(bool force);

    rt::Ref<TabTFOptions> tabs_;
    rt::Ref<ScrollItemList> list_;
    rt::Value rows_; // views of mails
    int tabIndex_ = 0;
    double scrollY_ = 0;
};

} // namespace game
