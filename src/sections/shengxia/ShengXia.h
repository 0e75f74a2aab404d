// Three incomes behind one painted screen: gold from a divination, copper for whoever begs for it, and the boxes of a
// VIP who takes cities in the shared world.
#pragma once

#include "basic/component/button/QmBoxButton.h"
#include "basic/usrdtsystem/rules/DailyRewards.h"
#include "core/AtvModWinBase.h"

namespace game {

class ShengXia final : public AtvModWinBase
{
public:
    static constexpr auto NAME = rules::Divination::EVENT;
    static ShengXia& instance() { return rt::singleton<ShengXia>(); }
    static rt::Value createParam() { return rt::record(); }

    // --- States of rules::Divination: of the gold, of the copper, and of the copper within its limits
    static int getZhanbuState() { return present().goldState(); }
    static int getBuhuoState() { return present().copperState(); }
    static int getQifuState() { return present().reliefState(); }
    static bool canBuhuo() { return getZhanbuState() == rules::Divination::IDLE; }
    static bool canGetBuhuoUserMoney() { return getZhanbuState() == rules::Divination::CLAIMABLE; }
    static bool canQiFu() { return getBuhuoState() == rules::Divination::IDLE; }
    static bool canGetQiFuGameMoney() { return getBuhuoState() == rules::Divination::CLAIMABLE; }

    // --- Times
    static int getLeftZhanbuTime();
    static int getJPSXCoolTime() { return present().setting("normalLingquTime"); }
    static int getJPSXCoolTimeTongqian() { return present().setting("tongqianLingquTime"); }
    static std::string getLeftReardTimeStr();
    static std::string getLeftReardTimeStrTongqian();
    std::string getRewardTime(int type) const; // 0 the start, 1 the end of the claiming in the present view

    // --- The boxes
    static bool canVipReward(int vipLevel) { return vipLevel >= present().setting("vipNeed"); }
    static bool canGetVipRewardAll();
    static int getJPSXCityNumNeed(int index)
    {
        return rt::toInt(rules::atLevel(present().settings["vipCityNeed"], index));
    }

    int getHuodongState(const rt::Key& = {}, const rt::Key& = {}) const override
    {
        return canGetBuhuoUserMoney() || canGetQiFuGameMoney() || canGetVipRewardAll();
    }
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;

private:
    friend ShengXia& rt::singleton<ShengXia>();
    ShengXia() : AtvModWinBase(NAME) {}
    static rules::Divination present();

    enum View
    {
        MAIN,
        GOLD,
        BOXES,
        COPPER
    };

    void initEvtFun() override;
    void disposeEvtFun() override;
    void runCurModFun() override;
    void clickCloseBtnEvt(ButtonBase& button) override;
    void onData(const DataChange& change);
    void showView(int view);
    void dropView();
    void addMainView();
    void addPanels(const std::string& topText);
    void addBox(int state, const rt::Handler<void()>& tapped);
    void setFirstLine(const std::string& text) const;
    void setButton(const rt::Key& text, rules::Divination::Action action);

    // --- Gold and copper
    int incomeState() const { return view_ == GOLD ? getZhanbuState() : getBuhuoState(); }
    void addIncomeView();
    std::string incomeText() const;
    std::string lastStartLine() const;
    std::string timeLeftLine() const;
    void addRunningIncome();
    void tick();

    // --- The boxes
    void addBoxView();
    void refreshBox();
    void refreshExtraBox();
    void onVipBox();

    void send(rules::Divination::Action action, const rt::Value& index = {}) const;

    int view_ = MAIN, boxIndex_ = 0, extraBoxesSeen_ = -1; // they outlast the window
    rt::Ref<rt::Sprite> page_;
    rt::Rect panel_, firstLineBox_;
    rt::Ref<QmBoxButton> box_;
    rt::Ref<QmTextfield> firstLine_;
    DelayCall::Key timer_ = 0; // of the present view
};

} // namespace game
