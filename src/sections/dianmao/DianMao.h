// The roll call: a training of some days with a box on each, and the cards that pay every day. The window only asks,
// and follows the player's record.
#pragma once

#include "basic/usrdtsystem/rules/DailyRewards.h"
#include "core/AtvModWinBase.h"
#include "sections/dianmao/BoxList.h"

namespace game {

class DianMao final : public AtvModWinBase
{
public:
    static constexpr auto NAME = rules::RollCall::EVENT;
    static DianMao& instance() { return rt::singleton<DianMao>(); }
    static rt::Value createParam() { return rt::record(); }

    static bool canDianMao();
    static bool isCardWaiting();
    int getHuodongState(const rt::Key& = {}, const rt::Key& = {}) const override
    {
        return isCardWaiting() || canDianMao();
    }
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;

private:
    friend DianMao& rt::singleton<DianMao>();
    DianMao() : AtvModWinBase(NAME) {}

    enum View
    {
        START,
        SIGN,
        CARDS
    };

    void initEvtFun() override;
    void disposeEvtFun() override;
    void runCurModFun() override;
    void clickCloseBtnEvt(ButtonBase& button) override;
    void onRecord(const DataChange& change);
    void showView(View view);
    void dropSignView();

    // --- The start
    void addStartView();
    void onStartButton(ButtonBase& button);
    void offerTrainings();

    // --- The days
    void addSignView();
    std::string caption(const rules::RollCall& call) const;
    void onBox(const std::string& index) { rollCall(rt::toInt(rt::Value(index))); }
    void rollCall(int day);
    void pickPlan(int day, bool isFeeAgreed);
    void sign(int day, int planIndex) const;

    // --- The cards
    void addCardView();
    void takeCardReward(int kind);
    void renewCard(int kind);

    void send(rules::RollCall::Action action, const rt::Value& data) const;

    View view_ = START;
    int selectedDay_ = -1; // chosen when the days are first shown
    rt::Ref<BoxList> boxes_;
};

} // namespace game
