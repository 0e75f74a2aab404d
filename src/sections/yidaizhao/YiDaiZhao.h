// The secret edicts: he draws a few, takes one, carries out its mission elsewhere, and comes back for the reward. The
// window tests each action before it sends it, so that he learns at once why not.
#pragma once

#include "basic/usrdtsystem/rules/Edicts.h"
#include "core/ResumingAtvWin.h"
#include "sections/atvList/QuestWin.h"

namespace game {

class YiDaiZhao final : public QuestWin<ResumingAtvWin>
{
public:
    static constexpr auto NAME = "yidaizhao", ATV_ID = NAME;
    static YiDaiZhao& instance() { return rt::singleton<YiDaiZhao>(); }
    static rt::Value createParam(const rt::Value& genId, const rt::Key& missId);

    bool isYdzMissGet(const rt::Key& missId) const { return edicts().isTaken(missId); }
    bool isYdzMissComplete(const rt::Key& missId) const { return edicts().isComplete(missId); }
    int getYdzCompleteMissNum() const { return edicts().completeNum(); }

    // These three ask the server to delete what he holds of edicts that do not exist.
    int getYdzRunningMissNum() const { return checkedEdicts().runningNum(); }
    int getYdzConditionState() const { return checkedEdicts().conditionState(); }
    int getHuodongState(const rt::Key& genId = {}, const rt::Key& missId = {}) const override;
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;

    bool tryDoEscapeEvtFun() override { return hideTakeWin(); }

private:
    friend YiDaiZhao& rt::singleton<YiDaiZhao>();
    YiDaiZhao() : QuestWin(NAME) { paramObj.clear(); }

    using Edicts = rules::Edicts;
    enum State
    {
        STATE_START_WINDOW,
        STATE_MISS_LIST_WINDOW,
        STATE_MISS_RUNNING_WINDOW
    };

    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;
    void clickCloseBtnEvt(ButtonBase& button) override;
    void onData(const DataChange& change);
    void followRecord();

    void showView(State state);
    void buildStart(AtvPage& page);
    void buildList(AtvPage& page);
    void buildRunning(AtvPage& page);
    rt::Rect addHeader(AtvPage& page, const rt::Key& words) const;
    void showTakeWin(const rt::Key& id);
    bool hideTakeWin();

    void onButton(ButtonBase& button);
    void start();
    void askToRefresh();
    void refreshList() const;
    void askToCancel();
    void act(Edicts::Action action, const rt::Key& id);

    static Edicts edicts();
    Edicts checkedEdicts() const;
    void reportUnknown() const;

    rt::Key runningId_, offeredId_; // of the last build; and in the pop-up, while that is shown
};

} // namespace game
