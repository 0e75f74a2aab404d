// Demon power: a start page, and a detail page with the slots that it unlocks.
#pragma once

#include "basic/language/Say.h"
#include "basic/usrdtsystem/rules/DemonPower.h"
#include "sections/atvList/QuestWin.h"

namespace game {

class TaiPingYaoShu final : public QuestWin<>
{
public:
    static constexpr auto NAME = rules::DemonPower::EVENT, SHOWTYPE0 = "start", SHOWTYPE1 = "deatil";
    static TaiPingYaoShu& instance() { return rt::singleton<TaiPingYaoShu>(); }

    static rules::DemonPower power();
    std::string getTimeOpenStr(const rt::Key&, const rt::Key&) const override { return say("tpys_show_info"); }
    bool dormant(const rt::Key& nextSecName) override;

    void showTpysStart();
    void showTpysDatail(); // as soon as there are slots

    // --- Requests
    void refreshShowList(const rt::Key& genKey) const;
    void duiHuan(int index, const rt::Key& genKey) const;
    void getPrize() const { send("doType", rules::DemonPower::PRIZE); }

private:
    friend TaiPingYaoShu& rt::singleton<TaiPingYaoShu>();
    TaiPingYaoShu() : QuestWin(NAME) {}

    void initEvtFun() override;
    void disposeUiFun() override;
    void runCurModFun() override;
    void onData(const DataChange& change);
    void followRecord();

    bool isResuming_ = false;
};

} // namespace game
