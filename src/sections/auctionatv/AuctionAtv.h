// The auction: its rules, the lots of the day, and the round that is going on. Settings and what the server tells are
// keyed by the general who hosts it. The window changes nothing by itself.
#pragma once

#include "core/AtvModWinBase.h"
#include "core/TopBars.h"
#include "runtime/app/Timer.h"
#include "sections/atvList/AtvIntro.h"
#include "sections/auctionatv/AuctionBidPage.h"
#include "utils/user/UserData.h"

namespace game {

class AuctionAtv final : public AtvModWinBase
{
public:
    static constexpr auto NAME = rules::Auction::EVENT;
    static AuctionAtv& instance() { return rt::singleton<AuctionAtv>(); }

    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    rt::Key getSecHelpId() const override { return rt::toText(getAtvConfig()["atvName"].orFalsy(NAME)); }
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;

    rt::Value heldInfo() const { return info_[sectionSwitch()["genId"]]; } // of its own auction; none while it asks
    void judgePush() const; // leaves a reminder for each round in which he has bid

private:
    friend AuctionAtv& rt::singleton<AuctionAtv>();
    AuctionAtv();

    enum State
    {
        START,
        RUN,
        PREVIEW
    };

    rt::Value getAtvConfig() const override { return AtvModWinBase::getAtvConfig()[sectionSwitch()["genId"]]; }
    rt::Value getAtvImgConfig() const override;
    rules::Auction auction() const { return {getAtvConfig()}; }
    std::string atvName() const { return textOrEmpty(getAtvConfig()["atvName"]); }

    void disposeFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void clickCloseBtnEvt(ButtonBase& button) override;
    void onUserState(UserDataState state);

    void turnTo(State state);
    rt::Ref<AtvIntro> showText(const std::string& title, const std::string& text, const rt::Value& buttons);
    std::int64_t startOfDay() const; // the first round's
    double presentRound() const;     // as a share of the day
    std::string lotsOfTheDay() const;
    void showBidding();
    void startTimers();
    void turnTip();
    void onButton(ButtonBase& button);

    void askForInfo();
    void bid(int step, bool isAnonymous);
    void send(rules::Auction::Action action, const rt::Value& data) const;
    void onInfo(const rt::Key& notice, const rt::Value& all);

    State state_ = START;
    rt::Value info_;    // of all auctions; it outlasts the window, but not the login
    int tipIndex_ = -1; // none was shown yet
    std::optional<rt::Timer> infoTimer_, tipTimer_;
    rt::Ref<AuctionBidPage> bidPage_;
};

} // namespace game
