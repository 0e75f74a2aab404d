// Players, and in some editions guilds, ranked by what they recharge. The window serves the days of the ranking and
// those of its prizes: the mission that opens it tells which.
#pragma once

#include "basic/usrdtsystem/rules/PayRanking.h"
#include "core/AtvModWinBase.h"

namespace game {

class PayAtvPage;

class PayAtv final : public AtvModWinBase
{
public:
    static constexpr auto NAME = rules::payRanking::EVENT, TYPEKEY = "PayAtvType";
    static PayAtv& instance() { return rt::singleton<PayAtv>(); }

    // --- The edition, as the present opening names it
    rt::Value typeCfg() const;
    std::string missId() const; // with its phase
    std::string missIdEx() const { return rules::payRanking::editionOf(missId()); }
    std::string missIdStatic() const { return rules::textOrEmpty(typeCfg()["staticId"]); }
    rt::Value config() const;
    bool isPrizeTime() const { return rules::payRanking::isPrizePhase(missId()); }
    bool isShowOverTime() const { return config()["showOverTime"].truthy(); }
    bool isHasGangRank() const { return config()["gangRank"].truthy(); }

    // --- The player
    rt::Value atvUserData() const;
    bool isPrize() const { return rules::payRanking::isPrizeWaiting(atvUserData()); }
    static bool hasThisGangPrize(const rt::Value& gangId, const rt::Value& row); // he is its master
    static bool canGangPrize(const rt::Value& gangId, const rt::Value& row);

    // --- The server
    static rt::Value cacheOf(const rt::Key& missId); // its last answer, with the rankTime at which it came
    void getData() { send(rules::payRanking::FETCH); }
    void send(rules::payRanking::Action action, const rt::Value& prizeIndex = {});

    // --- Pages. The kind is one of PayAtvPage.
    void showPayAtvRank();
    void showPayAtvGangRank();
    void showPrizeIndex(int index, const rt::Value& row, int kind = 0);
    void showOneGangRank(int index, const rt::Value& row, int kind = 0);

    int getHuodongState(const rt::Key& genId, const rt::Key& missionId) const override;
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missionId) const override;
    rt::Key getSecHelpId() const override { return "PayAtv_" + missIdStatic(); }
    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool dispose) override;

private:
    friend PayAtv& rt::singleton<PayAtv>();
    PayAtv();
    ~PayAtv() override;

    rt::Value getAtvConfig() const override { return config(); }
    rt::Value getAtvImgConfig() const override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;
    void disposeUiFun() override;
    void clickCloseBtnEvt(ButtonBase& button) override;

    void start();
    void onReply(const rt::Key& notice, const rt::Value& reply);
    void choosePage();
    void refreshDaysLeft();
    template <class Page>
    Page* find() const;
    template <class Page>
    Page& turnTo();

    const rt::Value paramObj_ = rt::record({{"type", 0}}); // of all requests
    rt::Value rankData_, gangRankData_;                    // nothing until they are known
    std::vector<rt::Ref<PayAtvPage>> pages_;               // those that have been shown
    bool isDormant_ = false;
};

} // namespace game
