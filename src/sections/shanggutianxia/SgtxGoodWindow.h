// The pop-up of the merchants' window about one good: what it costs and brings, and how many he buys or sells. It is
// no screen of its own.
#pragma once

#include "basic/component/prop/PropIcon.h"
#include "basic/component/window/DownPubWin.h"
#include "component/base/BorrowedGroups.h"

namespace game {

class SgtxGoodWindow final : public rt::Sprite
{
public:
    static constexpr auto NAME = "shanggutianxia";
    enum Kind // also the tabs of the window
    {
        BUY,
        SELL,
        STORE
    };
    using Send = rt::Handler<void(int actType, const rt::Key& goodId, int count)>;

    explicit SgtxGoodWindow(Send send) : send_(std::move(send)) {}

    void showGdWindow(Kind kind, const rt::Key& cityKey, const rt::Key& goodId);
    void hideGdWindow();
    bool gdWinShowing() const { return isShowing_; }
    std::int64_t price() const { return rt::toInt(info_[kind_ == BUY ? "outPutPrize" : "inPutPrize"]); } // of one

private:
    int currency() const { return rt::toInt(entry_["prizeType"]); }
    int cityWants() const { return rt::toInt(info_[kind_ == BUY ? "stockNum" : "needNum"]); }
    int most() const; // that he can trade now

    void addBody();
    void addLine(const rt::Key& label, const rt::Ref<rt::Node2D>& value);
    void addDeal();
    void onCount(int count);

    void clickGdWinBtnEvt(ButtonBase& button);
    bool tryBuyGoodsFromCity();
    void confirmToSellGoods();

    const Send send_;
    bool isShowing_ = false;
    Kind kind_ = STORE;
    rt::Key goodId_;
    rt::Value entry_, info_; // of the table, and of the market today
    int held_ = 0, count_ = 0;

    const rt::Borrowed<DownPubWin> frame_ = DownPubWin::borrow();
    BorrowedGroups widgets_;
    rt::Ref<rt::Sprite> content_;
    double end_ = 0; // of the content so far
    rt::Ref<QmTextfield> sum_, profit_;
};

} // namespace game
