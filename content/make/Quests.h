// Missions in few words: one row says where a mission stands, under which terms, what it pays and what is said.
//
//     {.id = "m3005", .name = "两家争牛", .speaker = "g1342", .kind = Quest::side, .city = "cC3_5",
//      .start = {owns("cC3_5")}, .reward = {food(2000)}, .story = {say("g1342", "……")}}
//
// A feature gives what missionRows(), storyRows() and rewardRows() make of its rows to the tables "storyConfig1",
// "storyList1" and "consumeCon". basic/usrdtsystem/rules/Terms.h tells what terms there are.
#pragma once

#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "content/make/Packages.h"

namespace content::quest {

using Values = std::vector<rt::Value>;

// --- Terms. A path is the number of a block and keys, with spaces between them.
rt::Value term(const char* mode, const rt::Value& main, const rt::Value& extra = {}, std::string_view path = {});
rt::Value measure(std::string_view function, const char* sign, const rt::Value& target);
rt::Value after(const char* missId); // it is complete
rt::Value owns(const char* cityKey);
rt::Value cities(int least);
rt::Value chose(const char* missId, int part, const rt::Value& option);
rt::Value hours(double from, double until); // of the day; the last second is the one before `until`
rt::Value weekDays(Values days);            // 1 is Monday

// A row of "IMSCfg": a deed is counted from 0, and anew in each "day" or "week", or never again with "none".
inline rt::Value counterRule(const char* deed, const char* period)
{
    return rt::record({{"key", deed}, {"keyType", "normal"}, {"valUpdateType", period}, {"initValue", 0}});
}

// --- The parts of a story. Each leads to the next, and the last completes the mission or leads on to its
// fight, unless it says otherwise.
enum Goes
{
    onward = 1000, // and one more for each part that is passed over
    leave = -1,    // the mission stays as it is
    complete = -2,
    giveUp = -4
};
rt::Value say(const char* speaker, const char* text, int next = onward);
rt::Value ask(const char* speaker, const char* text, const std::vector<std::pair<const char*, int>>& answers);
rt::Value pick(const char* speaker, const char* text, const char* optionId); // several of a set in "selItemInfo"
rt::Value ifFinished(int yes, int no);                                       // by the mission's first finish term

// These two are several parts, after which the story goes on as one.
rt::Value choose(const char* speaker, const char* text, const std::vector<std::pair<const char*, rt::Value>>& replies);
rt::Value either(int fact, const rt::Value& ifSo, const rt::Value& ifNot); // by one of the mission's facts

// --- Where a part is said, and what follows it
rt::Value at(const char* city, const rt::Value& part);
rt::Value riding(const char* from, const char* to, const rt::Value& part);
rt::Value zoom(const char* scale);                           // "mScaleSmall" or "mScaleMiddle"; nobody speaks
rt::Value leads(const char* guideId, const rt::Value& part); // its button ends the story, and starts the touch guide
rt::Value leadsToBinding(const rt::Value& part);             // the same, but it opens the window that binds a phone
rt::Value then(const char* missId, const rt::Value& part);   // the last one: that mission runs afterwards

struct Quest
{
    enum Kind
    {
        main,
        task,  // of the main line: it closes by itself when its goal is reached
        guide, // the same beside the main line, with a reward to claim
        dailyGuide,
        daily,
        side,
        shared,  // daily, in the shared world, for whoever is first
        limited, // the two tabs of the list of activities
        welfare
    };

    const char *id, *name, *speaker;
    Kind kind;
    const char* city = nullptr;                            // tasks and guide missions have theirs
    Values start = {}, close = {}, finish = {}, show = {}; // a goal is what closes and finishes it
    Values goal = {};
    Values cost = {}, reward = {};
    Values story = {};
    Values facts = {};      // terms on which its story branches
    int moves = 0;          // to another of the player's cities, after so many seconds
    std::string times = {}; // when it is open, in words
    const char* intro = ""; // what it is good for, in the list of activities

    // Without a story it does something else.
    game::ConMissionBase::ActionType action = game::ConMissionBase::ACTION_TYPE_STORY;
    const char* actionData = nullptr;

    bool hasGoal() const { return kind == task || kind == guide || kind == dailyGuide; }
};
using Quests = std::vector<Quest>;

std::string weekDayNames(std::string_view days); // "135" is Monday, Wednesday and Friday

// Something is cheaper or yields more on that day of the week, while this mission runs. It leads to that screen.
Quest favour(int weekDay, const char* id, const char* name, const char* intro, const char* screen);

inline constexpr const char* worldMap = "cC98_98"; // no city: what stands here begins by itself on the world map

rt::Value missionRows(const Quests& quests, const char* group);
rt::Value storyRows(const Quests& quests);
rt::Value rewardRows(const Quests& quests);
rt::Value guideRows(const Quests& quests); // for "missStoryId"
std::string storyOf(std::string_view missId);

} // namespace content::quest
