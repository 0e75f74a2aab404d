// The board game. The player picks a kind of move and stops the turntable; the server says where the general walks, and
// the box on the cell where he ends is the prize.
#pragma once

#include "basic/component/button/QmBtnList.h"
#include "core/AtvEntry.h"
#include "core/ModWinBase.h"

namespace game {

class Choujiang3D;

class Choujiang final : public ModWinBase, public AtvEntry
{
public:
    static constexpr auto NAME = "Choujiang";
    static Choujiang& instance() { return rt::singleton<Choujiang>(); }

    ~Choujiang() override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }
    bool dormant(const rt::Key& nextSecName) override;
    std::string getTimeOpenStr(const rt::Key& genId = {}, const rt::Key& missId = {}) const override;

    const rt::Ref<Choujiang3D>& board() const { return board_; } // none in its first frame

protected:
    void showFun() override;
    void hideFun() override;
    void initEvtFun() override;
    void runCurModFun() override { setShown(true); }

private:
    friend Choujiang& rt::singleton<Choujiang>();
    Choujiang();

    // --- The controls
    void makeControls();
    rt::Ref<QmButton> addButton(const rt::Key& style, const char* tag, const std::string& text = {});
    void refreshUI(bool laysAnew = false);
    void refreshArrows();
    void refreshBoard();
    void setShown(bool isShown);
    void showMarch(bool isShown);
    void showXingjunButton(); // idle
    void hideXingjunButton(); // choosing a move
    void disableReturns();
    void showStop(const std::string& suffix = {});
    void backToIdle();
    void later(double milliseconds, void (Choujiang::*step)());

    // --- A move
    void clickFun(ButtonBase& button);
    void march();
    void makeSureDialog(int kind);
    void confirmFun(const std::string& tag);
    bool canUseLingjian() const;
    bool canPay(int kind);
    void dataChangeHandler(const DataChange& change);
    void tingzhiFun();
    void stopTurntable();
    void zhuanpanOverFun();
    void zhuanpanOverFun1();

    void askToRefresh();

    rt::Ref<Choujiang3D> board_;
    rt::Ref<rt::Counted> opening_; // its timers end with it
    rt::Ref<rt::Sprite> controls_, moveBand_;
    rt::Ref<QmButton> returnIcon_, refresh_, march_, bottomReturn_, stop_;
    rt::Ref<QmImage> boxSign_;
    rt::Ref<QmTextfield> arrows_, progress_;

    int optStepType_ = 0, countdown_ = 0;
    std::int64_t refreshTime_ = 0;
    DelayCall::Key tickKey_ = 0;
    bool laysAnew_ = false;
};

} // namespace game
