// Sends the arena's requests, and keeps the server's answers and the challenge under way. Screens hear of an answer by
// its kind.
#pragma once

#include "basic/usrdtsystem/rules/Arena.h"
#include "runtime/value/Subscribers.h"

namespace game {

class YanWuTaiRanListManager final : public rt::Counted
{
public:
    static constexpr auto NAME = "YanWuTaiRanListManager";
    static YanWuTaiRanListManager& instance() { return rt::singleton<YanWuTaiRanListManager>(); }

    static constexpr auto ALL_LIST = "all_list", LIST = "list", JF_LIST = "jf_list", SHIQI = "Shiqi";
    using Listener = rt::Handler<void(const std::string& kind)>;
    void registFun(const Listener& listener) { listeners_.add(listener); }
    void unrigistFun(const Listener& listener) { listeners_.remove(listener); }

    // --- Requests
    void start(); // at each login
    static void netForRanAllList() { send("rankAllList"); }
    static void getYanWuTaiShiQi() { send("rankShiQi"); }
    static void send(const char* type, const rt::Value& fields = {});
    void fight(const rules::Ladder& where, const std::string& city, const rt::Value& fields); // once he has his team

    // --- Answers
    rt::Value listData; // {list}: of one ladder, and then with its key as "ladder"; or of the scores
    int getShiQiWeekIndex() const { return rt::toInt(season_["weekIndex"]); }
    int getShiQiWeekDayIndex() const { return rt::toInt(season_["weekDayIndex"]); }
    int getClearDayIndex() const { return rt::toInt(season_["clearDayIndex"]); } // 0 on the last day
    void ringIfPlaceGained(); // since it last did: the news comes while the fight is still shown

    // --- The challenge
    void refreshCurType(int ownPlace, int targetPlace, std::string targetUid, std::string city, rules::Ladder where);
    int attackIndex = rules::noPlace, defenceIndex = 0;
    std::string defenceUid, cityId;
    rules::Ladder ladder;
    int selectMaxSkill = 0;

    // --- The player's own counts
    static rules::ArenaRecord record();
    static rt::Value challenges(); // {curTime: those left today, maxTime}
    static bool isRewardWaiting();
    static bool isOpen(); // or he is told what opens it

private:
    friend YanWuTaiRanListManager& rt::singleton<YanWuTaiRanListManager>();
    YanWuTaiRanListManager() = default;

    void onAnswer(const rt::Key& notice, const rt::Value& answer);

    rt::Subscribers<const std::string&> listeners_{NAME};
    rt::Value season_;
    bool hasGainedPlace_ = false;
};

} // namespace game
