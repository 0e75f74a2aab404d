// The two buttons of a battle's window: the way out, and what it has brought so far.
#pragma once

#include "sections/mainWindow/GBtnList.h"

namespace game {

class SLGDownBtns final : public GBtnList
{
public:
    static constexpr auto NAME = "SLGDownBtns", BTN_ESCAPE = "escBtn", BTN_ZHANGUO = "zhanguoBtn";
    static SLGDownBtns& instance() { return rt::singleton<SLGDownBtns>(); }

    void resetDownList(const Click& click) { GBtnList::resetBtnList(click, PST_TYPE_DOWN_LEFT); }
    void resetBtnList(const Click&, int) override { throw rt::Error("请使用 resetDownList 方法！！！！"); }

private:
    Rows atvBtns() const override { return {{BTN_ESCAPE, BTN_ZHANGUO}}; }
    bool isMainBtnShowing(const rt::Key&, int) const override { return true; }
    bool isBtnStateLegal(const rt::Key&) const override { return true; }
    MainBtnCfg getBtnCfg(const rt::Key& key) const override
    {
        if (key.text() == BTN_ESCAPE) return {MainBtnCfg::QmModBtn, "icon_mainbtn_return", "txt_mainbtn_return"};
        return {MainBtnCfg::QmModBtn, "icon_mainbtn_zhanguo", "txt_mainbtn_zhanguo"};
    }
};

} // namespace game
