// The quiz: rounds of questions against the clock, and a box whenever his right answers reach the next threshold. The
// server chooses and judges; the window plays the round and keeps what he has answered.
#pragma once

#include "sections/atvList/QuestWin.h"

namespace game {

class SsxyRound;

class ShiShuoXinYu final : public QuestWin<>
{
public:
    static constexpr auto NAME = "shishuoxinyu";
    static ShiShuoXinYu& instance() { return rt::singleton<ShiShuoXinYu>(); }

    enum State
    {
        COVER,
        START,
        BOX,
        RESULT,
        ANALYTIC,
        RUNNING
    };
    static rt::Value createParam(int state = COVER, int type = 0)
    {
        return rt::record({{"state", state}, {"type", type}});
    }

    int getShiShuoXinYuConditionState() const; // 1 when today's rounds are used up
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;

private:
    friend ShiShuoXinYu& rt::singleton<ShiShuoXinYu>();
    ShiShuoXinYu() : QuestWin(NAME) {}

    void initEvtFun() override;
    void disposeEvtFun() override;
    void runCurModFun() override;
    void clickCloseBtnEvt(ButtonBase& button) override;
    void onData(const DataChange& change);

    void showView(State state);
    void buildCover(AtvPage& page);
    rt::Rect buildHeader(AtvPage& page);
    void buildStart(AtvPage& page);
    void buildResult(AtvPage& page);
    void buildBox(AtvPage& page, rt::Rect room);
    void buildAnalysis(AtvPage& page);
    void showRound();

    void onButton(ButtonBase& button);
    void claim();
    void onAnswered(const std::vector<int>& answers);
    void onOvertime();
    void ask(int actType, const rt::Value& data) const { send(rt::record({{"actType", actType}, {"data", data}})); }

    State state_ = COVER;
    std::vector<int> answers_; // of the last round that he has played to its end
};

} // namespace game
