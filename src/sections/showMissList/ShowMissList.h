// What the guide offers the player, in three tabs: its mails and missions, the missions that are gifts, and today's
// fights. It also tells the main screen's bubble what comes next, and carries out a tap on it.
#pragma once

#include "basic/component/list/ScrollItemList.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "core/CoverableWin.h"

#include <unordered_set>

namespace game {

class AniMovie;
class MissCanDoIteam;
class QmButton;

class ShowMissList final : public CoverableWin
{
public:
    static constexpr auto NAME = "ShowMissList";
    static ShowMissList& instance() { return rt::singleton<ShowMissList>(); }
    static rt::Value createParam() { return rt::record(); }

    // --- The main screen
    enum TipType
    {
        OF_MAIL,
        OF_MISSION
    };
    struct Tip
    {
        std::string tip = {}; // "": there is none
        rt::Key id = {};
        bool prize = false;
        TipType type = OF_MAIL;
    } tipObj;
    Tip getTipObj();
    Tip getScMissTip();
    void doOutObj();
    static bool hasPrize();
    static rt::Key getDianJiangTaiGuideMiss(); // the mission whose guide begins with the roster's button, or none

    // --- Which small reward a mission brings is drawn once, and kept with the player's settings
    static rt::Value getUsrCookieRwdid(const rt::Key& missId, bool create = false); // null before any; "" once cleared
    static void setUsrCookieRwdid(const rt::Key& missId, int state = 1);            // 0 clears it
    static std::string rwdIdOf(const rt::Key& missId);                              // with which it is claimed
    static bool offersSmallRwd(const rt::Key& missId);

    // --- For its rows
    void setLingQuState(const rt::Key& id) { claimed_.insert(id); }
    bool getLingQuState(const rt::Key& id) const { return claimed_.contains(id); }
    void clearLingQu() { claimed_.clear(); }
    void setFlyTeamPoint(double x, double y) { flyPoint_ = {x, y}; }
    const rt::Point& getFlyTeamPoint() const { return flyPoint_; }

    void resetBackAni();
    static std::vector<rt::Ref<Mission>> inGroups(std::vector<rt::Ref<Mission>> started); // as the first tab lists them

    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

protected:
    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;

private:
    friend ShowMissList& rt::singleton<ShowMissList>();
    ShowMissList();
    ~ShowMissList() override;

    enum Tab
    {
        GUIDE,
        WELFARE,
        FIGHTS
    };
    void collect();
    void collectFights();
    void dropEntries();

    rt::Rect aniBox() const;
    void showTab(int index);
    void showTabAgain() { showTab(tabIndex_); }
    void followDay();
    bool hasPrizeIn(Tab tab) const;
    void fillRow(KivChildItem& cell);

    void onRow(MissCanDoIteam& row, std::string_view event);
    void onData(const DataChange& change);
    void onMails();
    void onClaimed(const rt::Key& notice, const rt::Value& result);
    void claimAll();
    void claim(const rt::Key& id, const std::string& rwdId); // without a reward: a mail

    std::array<rt::Value, 3> entries_{rt::array(), rt::array(), rt::array()}; // of MailIteamData and Mission
    std::vector<rt::Borrowed<Mission>> missions_;                             // those of the first two tabs
    std::array<double, 3> scrollY_{};
    std::unordered_set<rt::Key> claimed_;
    int tabIndex_ = GUIDE, aniIndex_ = -1;
    rt::Point flyPoint_;

    std::optional<std::int64_t> claimedAllAt_, claimedAt_; // ms
    rt::Key lastClaimed_;
    std::int64_t askedAt_ = 0; // seconds of the game's clock
    std::int64_t day_ = 0;     // whose fights it lists: its beginning

    rt::Ref<AniMovie> ani_;
    rt::Ref<QmButton> claimAllButton_;
    rt::Ref<TabTFOptions> tabs_;
    rt::Ref<ScrollItemList> list_;
};

} // namespace game
