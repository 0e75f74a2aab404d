// Sends the requests of the ennoblement war and keeps the server's answers, of which its screens hear by name. The
// server decides everything: the client asks and shows.
#pragma once

#include "basic/usrdtsystem/rules/Arena.h"
#include "runtime/value/Subscribers.h"
#include "utils/user/UserData.h"

namespace game {

// An entrant.
struct FengHouMiniDataModel
{
    std::string uid = {}, nickName = {};
    double totalPower = 0;
    std::string tip = {}; // his slogan

    static FengHouMiniDataModel parse(const rt::Value& entry);
};

class FengHouDataMananger final : public rt::Counted
{
public:
    static constexpr auto NAME = "FengHouDataMananger";
    static FengHouDataMananger& instance() { return rt::singleton<FengHouDataMananger>(); }

    static constexpr int FENGHOU_STATE_BAOMING = rules::WarPeriod::SIGN_UP,
                         FENGHOU_STATE_BATTLE = rules::WarPeriod::BATTLE,
                         FENGHOU_STATE_REWARD = rules::WarPeriod::REWARD;
    static constexpr auto FENGHOU_SHIQI = "fenghouShiQi", FENGHOU_ENTERLIST = "refreshEnterList",
                          FENGHOU_SELCTEDTOATTACKLIST = "selectToAttackList", FENGHOU_JFLIST = "fenghouJF",
                          FENGHOU_STARTFIGHT = "fenghouStartFight";

    void setup();
    void dispose(); // drops the two lists, and keeps all else

    using Listener = rt::Handler<void(const std::string& notice)>;
    void registFun(const Listener& listener) { listeners_.add(listener); }
    void unrigistFun(const Listener& listener) { listeners_.remove(listener); }

    // --- Requests
    static void signUp(const rt::Value& team, int totalPow);
    static void setupEnterList();
    static void getRankInfoToShow(const std::string& uid);
    static void setupKouHao(const std::string& slogan, const std::string& uid);
    static void setupFengHouShiQi();
    static void getSelectToFightList();
    static void startFight(int opponentIndex);
    static void getFengHouJF();
    static void aliveFengHouGen();
    static void rewardFun();

    // --- Answers
    void parseFengHouShiQi(const rt::Value& season);
    void refreshEnterList(const rt::Value& answer);
    void refreshSelctToAttackList(const rt::Value& answer);
    void refreshFengHouJF(const rt::Value& answer);
    void startToFight(const rt::Value& answer);
    static void refreshUserInfo(const rt::Value& answer); // opens the team box

    // --- The season
    int state = -1, version = 0, maxListNum = 0;
    int rankIndex = 0, curIndex = -1; // his rank, and his place among the entrants
    std::uint32_t startTs = 0;
    bool isFengHouInBaoMingQi() const { return state == FENGHOU_STATE_BAOMING; }
    bool isFengHouBaoMingLe() const { return curIndex >= 0; }

    std::vector<FengHouMiniDataModel> fenghouMiniModelVec, fenghouSelectToAttackModelVec;
    std::optional<FengHouMiniDataModel> fengHouSelfModel;
    std::optional<FengHouMiniDataModel> fengHouAttackModel, fengHouDefenceModel; // of his next fight
    rt::Value fenghouJFObj;

    // --- His own record "fenghouDt", and the fight that it names
    static rt::Value record();
    static std::string cityKey();
    static std::string getFHFightId() { return rules::textOrEmpty(record()["fightId"]); }
    static bool showFight(int background);  // false while its record is not there
    static constexpr int RECORD_WAIT = 200; // ms, for one that is still under way

private:
    friend FengHouDataMananger& rt::singleton<FengHouDataMananger>();
    FengHouDataMananger() = default;

    void onLoginState(UserDataState loginState);

    rt::Subscribers<const std::string&> listeners_{NAME};
};

} // namespace game
