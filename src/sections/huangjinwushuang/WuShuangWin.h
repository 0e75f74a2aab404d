// What the windows of the two horde events share: a start page, a detail page with two tabs, and their requests. The
// page and the tab are noted in the parameter, so both are there again after a level.
#pragma once

#include "basic/usrdtsystem/rules/Hordes.h"
#include "sections/atvList/QuestWin.h"

namespace game {

class WuShuangWin : public QuestWin<>
{
public:
    static constexpr auto SHOWTYPE0 = "start", SHOWTYPE1 = "deatil";

    rules::Horde horde() const;                // his fights, kills and prize, as they are now
    virtual std::string getTopTip() const = 0; // above the generals who may go

    void showHjwsStart();
    void showHjwsDatail();
    void setDetailSlt(int index) { note("sltIndex", index); }

    // --- Requests
    void getRank() const { send("doType", rules::Horde::RANK); }
    void startFight() const { send("doType", rules::Horde::START); }
    void overFight(const rt::Value& result); // the window is disposed then
    void getPrize() const { send("doType", rules::Horde::PRIZE); }

protected:
    WuShuangWin(const rt::Key& name, AtvStart::Words start) : QuestWin(name), start_(std::move(start)) {}

private:
    void initEvtFun() override;
    void runCurModFun() override;
    void onAnswer(const rt::Value& data) override;
    void onData(const DataChange& change);
    void refreshDetail();
    void tellResult() const { send("doType", rules::Horde::OVER, result_); }
    void onPlayer();

    const AtvStart::Words start_;
    rt::Value result_; // of his last level: {killNum, fightNum}
};

} // namespace game
