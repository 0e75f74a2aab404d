// The shop of generals: three slots with one offer each, which he may have changed or buy a few times a day. The window
// only follows the player's record.
#pragma once

#include "core/ResumingAtvWin.h"
#include "core/TopBars.h"

namespace game {

class WeiWuYouYou final : public ResumingAtvWin
{
public:
    static constexpr auto NAME = "weiwuyouyou", ZHENXUAN = "zhenxuan", XIUSE = "xiuse", OTHER = "other";
    static WeiWuYouYou& instance() { return rt::singleton<WeiWuYouYou>(); }

    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;
    bool dormant(const rt::Key& nextSecName) override;

private:
    friend WeiWuYouYou& rt::singleton<WeiWuYouYou>();
    WeiWuYouYou() : ResumingAtvWin(NAME) {}

    enum State
    {
        START,
        RUN
    };
    enum Action
    {
        INFO,
        REFRESH,
        BUY
    };

    void initUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void atvUsrDtChangeFun(const DataChange& change);

    void refreshUi();
    void addStartPage();
    void addShopPage();
    void onStart(ButtonBase& button);

    int bought(const rt::Key& slotKey) const;
    rt::Value costsOf(const rt::Key& slotKey) const { return getAtvConfig()[slotKey]["buyCostIDArr"]; }
    void clickRef(const rt::Key& slotKey);
    void clickBuy(const rt::Key& slotKey);
    void askToPay(Action action, const rt::Key& slotKey, const rt::Key& text, const std::string& title,
                  const rt::Value& costId);
    void send(Action action, const rt::Value& slotKey, const rt::Value& price = {}, const rt::Value& offer = {}) const;

    State state_ = START;
};

} // namespace game
