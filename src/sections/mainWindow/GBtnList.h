// A group of small round buttons, in rows of keys that hang on or stand on one corner: the group's own place. What a
// key means it asks MainBtn, unless a group of one's own answers itself:
//
//     class BattleButtons final : public GBtnList
//     {
//         Rows atvBtns() const override { return {{"escBtn", "zhanguoBtn"}}; }
//         MainBtnCfg getBtnCfg(const rt::Key& key) const override { ... }
//         ...
//     buttons_->resetBtnList(rt::handler(this, &Battle::onButton), GBtnList::PST_TYPE_DOWN_LEFT);
//
// A button's label is its key, and scripts tap it as "GBtnList_KEY".
#pragma once

#include "basic/component/button/QmModBtn.h"
#include "component/base/DisplayBase.h"
#include "sections/mainWindow/MainBtn.h"
#include "utils/Subscriptions.h"

namespace game {

class GBtnList : public DisplayBase, protected Subscriptions
{
public:
    static constexpr auto NAME = "GBtnList";
    enum PstType
    {
        PST_TYPE_UP_LEFT,
        PST_TYPE_UP_RIGHT,
        PST_TYPE_DOWN_LEFT,
        PST_TYPE_DOWN_RIGHT
    };
    using Click = ButtonBase::Handler;
    using Keys = std::vector<rt::Key>;
    using Rows = std::vector<Keys>;

    virtual void resetBtnList(const Click& click, int pstType); // shows it, or lays it out anew
    rt::Ref<QmModBtn> button(const rt::Key& key) const;         // none unless it is shown
    rt::Rect block() const { return block_; }                   // around the buttons, in its own coordinates

    void refreshBtnsRedPoint();
    void refreshBtnsAni();

protected:
    virtual Rows atvBtns() const { return {}; }
    virtual MainBtnCfg getBtnCfg(const rt::Key& key) const { return MainBtn::getBtnCfg(key); }
    virtual bool isMainBtnShowing(const rt::Key& key, int pveCityNum) const
    {
        return MainBtn::isMainBtnShowing(key, pveCityNum);
    }
    virtual bool isBtnStateLegal(const rt::Key& key) const // else it is dimmed
    {
        return MainBtn::isBtnStateLegal(key);
    }
    virtual rt::Handler<int()> getBtnCdFun(const rt::Key& key) const { return MainBtnCall::getBtnCdFun(key); }
    virtual bool getAniShow(const rt::Key& /*key*/) { return false; }
    virtual int mostRows() const { return std::numeric_limits<int>::max(); } // further ones begin a column beside them

    virtual void refreshUi();

    void disposeFun() override;
    void showFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    rt::Ref<QmModBtn> prepare(const rt::Key& key);
    void refreshBtnCdTime(const rt::Key& key, QmModBtn& button) const;
    void layOut(const std::vector<std::vector<rt::Ref<QmModBtn>>>& rows);
    void clickBtnListEvtFun(ButtonBase& button) const;

    Click clickBtnEvtFun_;
    int pstType_ = PST_TYPE_UP_LEFT;
    rt::Rect block_;
    std::unordered_map<rt::Key, rt::Ref<QmModBtn>> btnsObj_; // of all keys that were ever shown
};

// The base of the main screen's own groups, each of which knows its corner.
class MainBtnList : public GBtnList
{
public:
    void resetBtnList(const Click&, int) final { throw rt::Error("请使用 resetUpBtnList 方法！！！！"); }

protected:
    void initEvtFun() override;

    static Rows eachInARow(const Keys& keys);
    static bool isReviewServer();
    static bool isReviewBuild(); // or the maker's own review server

private:
    void onWarNews(const DataChange& change);
};

} // namespace game
