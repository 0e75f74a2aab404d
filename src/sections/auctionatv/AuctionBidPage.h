// The page on which he bids: the lot and its time, who leads, by how much he raises, and a strip of tips.
#pragma once

#include "basic/component/button/QmBtnList.h"
#include "basic/component/icon/ObjIcon.h"
#include "basic/component/opt/OptionButtonQMR.h"
#include "basic/component/player/PlayerHead.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/usrdtsystem/rules/Auction.h"
#include "component/text/KivCDText.h"

namespace game {

class AuctionBidPage final : public rt::Sprite
{
public:
    static constexpr auto NAME = "AuctionAtv";

    struct Calls
    {
        rt::Handler<void(int step, bool isAnonymous)> bid;
        rt::Handler<void()> roundEnded;
    };
    AuctionBidPage(const rt::Rect& canvas, Calls calls);

    void show(const rules::Auction& auction, const rt::Value& info); // without any it keeps all but the head
    void showTip(const std::string& tip);

private:
    rt::Rect band(double top, double height) const; // of the canvas, by shares of its height
    rt::Ref<QmTextfield> addText(const rt::Key& style, int variant);
    static void write(QmTextfield& field, const std::string& text, const rt::Rect& line); // from its left
    rt::Rect besideOf(const rt::Rect& block, int line) const;

    void showLot(const rules::Auction& auction);
    void showLeader();
    void showSteps(const rules::Auction& auction);
    void showLot() const;
    void onButton(ButtonBase& button);

    const rt::Rect canvas_;
    const Calls calls_;
    rt::Value info_;
    std::string sign_; // of the round's currency

    const rt::Borrowed<SplitComponent> title_ = SplitComponent::borrow(SplitStyle::TITLE2_STYLE);
    const rt::Borrowed<ObjIcon> lot_ = ObjIcon::borrow();
    const rt::Borrowed<KivCDText> countdown_ = KivCDText::borrow();
    rt::Borrowed<PlayerHead> head_;
    std::array<rt::Borrowed<OptionButtonQMR>, 3> steps_;
    const rt::Borrowed<QmBtnList> buttons_ = QmBtnList::borrow();
    rt::Ref<QmTextfield> lotName_, bids_, price_, bidder_, bidTime_, tip_;
};

} // namespace game
