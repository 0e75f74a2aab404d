// The quiz. Its questions stand here and in no table, since all tables travel to the client. His hidden data hold
// "quiz": {rights of the open round, asked today}.
#include "basic/usrdtsystem/rules/Quiz.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "localserver/Feature.h"
#include "localserver/QuestEvents.h"
#include "localserver/features/mail.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

using game::rules::Quiz;
using rt::Value;

constexpr int choiceCount = 4;
constexpr int lingering = 30; // seconds after its deadline at which a round is closed: the window has told him by then

struct Question
{
    const char* title;
    std::array<const char*, choiceCount> choices; // the right one first
};
constexpr Question questions[]{
#include "localserver/features/quizQuestions.inc"
};

int drawUnasked(const Value& asked)
{
    std::vector<int> open;
    for (int i = 0; i < std::ssize(questions); ++i)
        if (asked.indexOf(i) < 0) open.push_back(i);
    if (open.empty()) refuse("no question is left for today", "refusal_doneToday");
    return open[std::size_t(rt::randomIndex(int(open.size())))];
}

// Gives where the right choice has come to stand.
int pose(const Question& question, const Value& list)
{
    auto choices = question.choices;
    for (int i = choiceCount - 1; i > 0; --i)
        std::swap(choices[std::size_t(i)], choices[std::size_t(rt::randomIndex(i + 1))]);
    list.push(rt::record(
        {{"title", question.title}, {"answers", rt::array(std::vector<Value>(choices.begin(), choices.end()))}}));
    return int(std::ranges::find(choices, question.choices[0]) - choices.begin());
}

// {type, round}: how many he had begun today when he tapped. A second tap in his impatience would throw the first one's
// questions away, and be paid for too.
void openRound(Player& player, const Quiz& quiz, const Value& record, const Value& ask)
{
    const int mode = choiceAmong(ask["type"], Quiz::SUPER + 1);
    if (!ask["round"].isNothing() && quiz.roundsToday() > rt::toInt(ask["round"]))
        refuse("he has not seen the round that is open");
    if (quiz.roundsLeft() <= 0) refuse("no round is left today", "refusal_doneToday");
    if (mode == Quiz::SUPER && quiz.hasReachedAll()) refuse("no box is left to reach this week", "refusal_noBox");
    if (const int price = rt::toInt(quiz.settings()["typeCost"][mode]))
        player.pay(game::GRwdCost::addUMoneyToParam(price));
    const Value secret = player.hidden().ensure("quiz"), posed = rt::array(), rights = rt::array();
    if (!quiz.roundsToday()) secret.set("asked", rt::array());
    for (int i = 0; i < rt::toInt(quiz.settings()["questionNum"]); ++i) {
        const int index = drawUnasked(secret["asked"]);
        secret["asked"].push(index);
        rights.push(pose(questions[index], posed));
    }
    secret.set("rights", rights);
    record.set("roundTimes", quiz.roundsToday() + 1);
    record.set("lastReqTime", quiz.player.now);
    record.set("lastType", mode);
    record.set("questions", posed);
    record.set("isRun", true);
    record.erase("answers");
}

void closeRound(Player& player, const Value& record)
{
    record.set("isRun", false);
    record.set("answers", rt::deepCopy(player.hidden()["quiz"]["rights"]));
}

void judge(Player& player, const Quiz& quiz, const Value& record, const Value& answers)
{
    if (!record["isRun"].truthy()) refuse("no round is open", "refusal_over");
    if (quiz.player.now > quiz.deadline()) refuse("the round is over", "refusal_over");
    closeRound(player, record);
    int right = 0;
    for (int i = 0; i < record["answers"].size(); ++i)
        right += answers[i] == record["answers"][i];
    record.set("totalRightNum", quiz.total() + right * (record["lastType"] == int(Quiz::SUPER) ? 2 : 1));
    player.count("ssxy_rightNum", right);
}

Value drawBox(const Realm& realm, const Value& tier)
{
    return rolledPackage(realm, tier["rwdId"][rt::randomIndex(tier["rwdId"].size())]);
}

// A round that he has left is over with this: the window would take any news of the record for its beginning.
void claim(Player& player, const Quiz& quiz, const Value& record)
{
    const Value tier = quiz.nextTier();
    if (!tier.isRecord()) refuse("no box is left", "refusal_claimed");
    if (!quiz.isReached()) refuse("the next box is not reached", "refusal_notEarned");
    if (record["isRun"].truthy()) closeRound(player, record);
    record.set("lastGetRwdTotalRightNum", tier["num"]);
    payOut(player, drawBox(player.realm(), tier));
}

// The boxes begin anew each week. Those that he has reached and not opened are sent after him first.
void beginWeek(Player& player)
{
    const Value seen = player.seenMain().event(Quiz::EVENT);
    if (!rt::toInt(seen["totalRightNum"]) ||
        Clock::calendar.weeksBetween(player.now(), rt::toInt64(seen["lastReqTime"])) <= 0)
        return;
    const Value record = player.eventRecord(Quiz::EVENT), left = rt::array();
    const Quiz quiz(player.standing());
    for (Value tier = quiz.nextTier(); tier.isRecord() && quiz.isReached(); tier = quiz.nextTier()) {
        record.set("lastGetRwdTotalRightNum", tier["num"]);
        for (const Value prize : drawBox(player.realm(), tier).items())
            left.push(prize);
    }
    if (left.size())
        sendMail(player.realm(), {.to = player.uid(),
                                  .title = plainLine(player, "Ssxy_MailTitle"),
                                  .text = plainLine(player, "Ssxy_MailText"),
                                  .rewards = left});
    record.set("totalRightNum", 0);
    record.set("lastGetRwdTotalRightNum", 0);
}

// A round that he can still answer belongs to the week in which it began.
void keepUp(Player& player)
{
    if (player.seenMain().event(Quiz::EVENT)["isRun"].truthy()) {
        const Quiz quiz(player.standing());
        if (quiz.player.now <= quiz.deadline() + lingering) return;
        closeRound(player, quiz.record());
    }
    beginWeek(player);
}

// {actType, data: {type, round} or {answers}}
Value act(Player& player, const Value& ask, const rt::Key&)
{
    keepUp(player);
    const Value record = player.eventRecord(Quiz::EVENT);
    const Quiz quiz(player.standing());
    switch (choiceAmong(ask["actType"], Quiz::CLAIM + 1)) {
    case Quiz::ASK: openRound(player, quiz, record, ask["data"]); break;
    case Quiz::ANSWER: judge(player, quiz, record, ask["data"]["answers"]); break;
    default: claim(player, quiz, record);
    }
    return {};
}

// Who has begun before midnight may end after it.
bool isAnswer(const Value& ask) { return ask["actType"] == int(Quiz::ANSWER); }

} // namespace

extern const Feature quiz;
const Feature quiz{
    .name = "quiz", .second = &keepUp, .events = {{.name = Quiz::EVENT, .act = &act, .mayComeLate = &isAnswer}}};

} // namespace server
