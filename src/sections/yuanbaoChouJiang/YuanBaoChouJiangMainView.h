// The gold-ingot draw. Three cards name one of the 20 cells around them; the more of them are alike, the further a
// horse runs from there and the more bags it takes. The server writes what happens as acts, and this screen plays them.
#pragma once

#include "basic/component/button/QmButton.h"
#include "core/AtvEntry.h"
#include "core/StateMod.h"
#include "sections/yuanbaoChouJiang/model/YBCJModel.h"

namespace game {

class BoardScene;
class YBCJ3DContainSp;
class YBCJZhuanPanView;

class YuanBaoChouJiangMainView final : public StateMod, public AtvEntry
{
public:
    static constexpr auto NAME = "liubozhengxiong";
    static YuanBaoChouJiangMainView& instance() { return rt::singleton<YuanBaoChouJiangMainView>(); }
    static rt::Value createParam() { return rt::record(); }

    ~YuanBaoChouJiangMainView() override;
    TopBarType::Word getTopBarValue() const override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }
    std::string getTimeOpenStr(const rt::Key& genId = {}, const rt::Key& missId = {}) const override;
    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool) override { release(); }

    // --- For the steps of an act
    void init3DViewForAni();
    void refreshViewList(); // the cells take over the bags of the record
    void setTopBtnClickEnable(bool isOn);
    void setControlsEnable(bool isOn); // those two and the turntable
    void setRotation(double degrees);
    void setYbcjZhuanPanVisible(bool isVisible);
    void refreshLockIndex();
    void refreshSelectCardView();
    rules::Cards selectedCards() const;
    int getColorSelected() const { return rules::colorCode(selectedCards()); }
    void startAnimation(const rules::Cards& cards) const; // their cell lights up

    rt::Ref<YBCJ3DContainSp> ybcj3DContainSp; // both none until the board is built
    rt::Ref<YBCJZhuanPanView> ybcjZhuanPanView;
    std::array<YBCJModel, rules::ingotCells> ybcjModelVec;

protected:
    void showFun() override;
    void hideFun() override;
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override { setShown(true); }

    std::span<const StateRow> STATES_CFG() const override;
    rt::Value modObj() const override;
    std::string getMainStateFromModObj() const override { return std::string(STATE_MAIN_MAP); }
    void reStartMainState(const std::string& mainState) override;
    bool isFrameRunEnable() const override;
    void playStepAni(const rt::Value& step, const rt::Handler<void()>& complete) override;
    void aniPlayCompleteCallBack() override;
    bool isWaitingSrvCmd() const override;
    void stopWaitingSrvCmd() override;

private:
    friend YuanBaoChouJiangMainView& rt::singleton<YuanBaoChouJiangMainView>();
    YuanBaoChouJiangMainView();

    void addTopRow();
    void setShown(bool isShown);
    void refreshTimeView();
    std::pair<int, int> drawsToday() const; // used and allowed
    void onData(const DataChange& change);
    void onRefresh();
    void onShop();
    void request(const std::function<void()>& send);

    std::unique_ptr<BoardScene> scene_;
    rt::Ref<QmButton> refresh_, shop_;
    rt::Ref<QmTextfield> count_;
};

} // namespace game
