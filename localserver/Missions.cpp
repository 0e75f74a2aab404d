#include "localserver/Missions.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/gcondt/ConGuideMiss.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

namespace server {

namespace {

using game::rules::keyOf;
using game::rules::MissionChecks;
using game::rules::TermKind;
using rt::Key;
using rt::Value;
using Table = game::ConMissionBase;

// Whoever joins is shown as in the recruiting hall.
void present(Player& player, const Value& joined)
{
    if (joined.size()) player.signal(game::NetCCmdType::DISPATCH_NEW_GENERALS, rt::record({{"gids", joined}}));
}

Value rolled(const Player& player, const Value& id) { return rolledPackage(player.realm(), id); }

// The missions of one area, for the time of one handler.
class Board
{
public:
    Board(Player& player, int areaType)
        : player_(player),
          standing_(player.standing()),
          checks_(standing_.tables, areaType),
          area_(areaType == MissionChecks::PVP ? player.realm().area(player.pvpKey()) : player.world()),
          root_(areaType == MissionChecks::PVP ? area_.ensure("missionsDtIndex") : player.main()),
          missions_(standing_, root_.ensure("mission"))
    {}
    Board(const Board&) = delete;

    const game::rules::Missions* operator->() const { return &missions_; }

    void settle(const Key& group = {}) const;
    void requireRunning(const Key& id) const;
    Value complete(const Key& id, const Value& choices) const;
    void abort(const Key& id, const Value& choices) const;
    bool isInGuideCity(const Key& id) const { return missions_.config(id)["city"] == Table::guideCityKey(settings()); }
    void markSmallReward(const Key& id) const;

private:
    Value settings() const { return standing_.tables.settings("mission"); }
    game::rules::MissionRecord record(const Key& id) const { return root_.ensure("mission", id); }
    std::vector<Key> inOrder(const Key& group) const;

    void prepare(const Key& id) const;
    bool needsSomebodyGone(const Key& id) const;
    bool startsByItsCounter(const Key& id) const;
    void start(const Key& id) const;
    void close(const Key& id) const;
    void stopCounting(const Key& id) const;
    void noteChoices(const Key& id, const Value& choices) const;

    void place(const Key& id, const Value& city) const;
    Value anyOwnCity(const Value& except = {}) const;
    void moveOn(const Key& id) const;
    void listByCity() const;

    Player& player_;
    const game::rules::Standing standing_;
    const MissionChecks checks_;
    const Value area_, root_;
    const game::rules::Missions missions_;
};

// --- Starting and closing

// It comes to an end, since a mission that has been closed does not start again on the same day.
void Board::settle(const Key& group) const
{
    const std::vector<Key> ids = inOrder(group);
    for (const Key& id : ids)
        prepare(id);
    for (bool hasChanged = true; std::exchange(hasChanged, false);)
        for (const Key& id : ids) {
            if (!missions_.isDue(id) && !needsSomebodyGone(id)) continue;
            missions_.isStarted(id) ? close(id) : start(id);
            hasChanged = true;
        }
    for (const Key& id : ids)
        moveOn(id);
    listByCity();
}

// Group by group, since the earlier ones of a group may keep the later ones from starting.
std::vector<Key> Board::inOrder(const Key& group) const
{
    std::vector<Key> ids;
    for (const auto& [name, members] : checks_.gMissArrObj.entries())
        for (const Value id : members.items())
            if ((!group || name == group) && checks_.defCityObj[id].truthy()) ids.push_back(keyOf(id));
    for (const auto& [id, city] : checks_.defCityObj.entries())
        if (!group && !checks_.gMissIdObj.has(id)) ids.push_back(id);
    return ids;
}

// A daily mission that is left over from yesterday has to start anew: finished as it is, it would not count as complete
// and could be finished again.
void Board::prepare(const Key& id) const
{
    if (missions_.isDaily(id) && missions_.isStarted(id) && !standing_.isToday(missions_.startTime(id)))
        record(id).run(false);
    const auto deeds = standing_.deeds();
    if (startsByItsCounter(id) && !deeds.isCounting(id) && !missions_.isComplete(id)) deeds.begin(id);
}

// A fight of the main line asks for a general whom the player has given away since. It is closed, or the story would
// stand still. Who serves another or is in the shared world can come.
bool Board::needsSomebodyGone(const Key& id) const
{
    const Value config = missions_.config(id);
    if (!missions_.isStarted(id) || config["type"] != int(Table::MTYPE_MAIN_QUESTS) ||
        !Table::isFight(rt::toInt(config["actionType"])))
        return false;
    for (const Value genId : standing_.tables.table("activefight")[keyOf(config["actionData"])]["fixedGen"].items())
        if (!player_.hasGeneral(keyOf(genId))) return true;
    return false;
}

bool Board::startsByItsCounter(const Key& id) const
{
    const Value rule = missions_.rule(id);
    return standing_.deeds().hasRule(id) && std::ranges::any_of(termKeys(TermKind::START), [&](const Key& key) {
               return rule[key]["handleMode"] == "IMSComp" || rule[key]["handleData"][1] == "getMissAnalytics";
           });
}

void Board::start(const Key& id) const
{
    const Value home = checks_.defCityObj[id];
    record(id).start(standing_.now);
    place(id, home == Table::RANDOM_CITY_KEY ? anyOwnCity() : home);
    const auto deeds = standing_.deeds();
    if (deeds.hasRule(id)) deeds.isCounting(id) ? deeds.renewValue(id) : deeds.begin(id);
}

void Board::close(const Key& id) const
{
    record(id).close(standing_.now);
    stopCounting(id);
}

void Board::stopCounting(const Key& id) const
{
    if (standing_.deeds().isCounting(id)) standing_.deeds().clearIfDone(id);
}

// --- What the player does

void Board::requireRunning(const Key& id) const
{
    settle();
    const bool needsNoStart = missions_.config(id)["city"] == Table::needNotStartCityKey(settings());
    if (missions_.isComplete(id) || !(needsNoStart || missions_.isStarted(id))) refuse(id.text() + " is not running");
}

Value Board::complete(const Key& id, const Value& choices) const
{
    requireRunning(id);
    if (!missions_.can(TermKind::FINISH, id)) refuse(id.text() + " cannot be finished yet");
    const Value config = missions_.config(id), reward = rolled(player_, config["rewardId"]);
    player_.pay(rolled(player_, config["costId"])); // first: a fight that he has won stands, also when this refuses
    record(id).finish(standing_.now);
    stopCounting(id);
    addTo(player_.realm().hidden().ensure("missCmpNum"), id);
    noteChoices(id, choices);

    if (isInGuideCity(id) && reward.size()) markSmallReward(id); // or it could be claimed as that once more
    present(player_, player_.give(reward));
    settle();
    return reward;
}

// What is given up counts as complete, so that is no way past the main line, to a guide's reward, or to spoil a shared
// mission for all others.
void Board::abort(const Key& id, const Value& choices) const
{
    requireRunning(id);
    const Value config = missions_.config(id);
    if (!missions_.isStarted(id) || config["type"] == int(Table::MTYPE_MAIN_QUESTS) || isInGuideCity(id) ||
        MissionChecks::areaTypeOf(config) == MissionChecks::PVP)
        refuse(id.text() + " cannot be given up");
    record(id).abort(standing_.now);
    stopCounting(id);
    noteChoices(id, choices);
    settle();
}

// One answer to each part of its story, and only what the part offers.
void Board::noteChoices(const Key& id, const Value& choices) const
{
    const Value story = standing_.tables.table("storyListMerge")[missions_.config(id)["actionData"]];
    const Value answered = rt::record();
    for (const Value choice : choices.items()) {
        const Key partId = keyOf(choice["sId"]);
        const Value part = story[partId];
        if (!part.isRecord() || answered.has(partId)) continue;
        answered.set(partId, 1);
        const auto note = [&](const Value& option) {
            addTo(record(id).ensure(game::rules::Missions::CHOICES, partId), keyOf(option));
        };
        const Value index = choice["optIndex"], set = standing_.tables.table("selItemInfo")[part["gotoPar"][0]];
        if (index.isInt() && part[rt::textOf("gotoIndex", index)].truthy()) note(index);
        int left = rt::toInt(set["maxSelNum"]);
        for (const Value option : set["selItemId"].items())
            if (choice["optSltKeys"].isArray() && choice["optSltKeys"].indexOf(option) >= 0 && left-- > 0) note(option);
    }
}

void Board::markSmallReward(const Key& id) const
{
    const Value taken = player_.main().ensure("guideMiss", id);
    addTo(taken, "g");
    taken.set("gLastTimeStamp", standing_.now);
}

// --- Where they stand

void Board::place(const Key& id, const Value& city) const
{
    const bool isMoving = missions_.config(id)["moveType"].truthy();
    isMoving ? record(id).move(city, standing_.now) : record(id).place(city);
}

// That one, or his first, when he has no other.
Value Board::anyOwnCity(const Value& except) const
{
    const Value own = rt::array();
    for (const auto& [key, city] : game::rules::AreaTree(area_).cities().entries())
        if (game::rules::CityRecord(city).isOf(player_.uid()) && !(except == key.text())) own.push(key);
    if (own.size()) return own[rt::randomIndex(own.size())];
    return except.orElse(standing_.tables.settings("city")["usrMainCityKey"]);
}

void Board::moveOn(const Key& id) const
{
    const Value config = missions_.config(id);
    if (!config["moveType"].truthy() || !missions_.isStarted(id)) return;
    const Value spans = Table::moveDataOf(config);
    if (standing_.now >= record(id).moved() + rt::toInt(spans[0]) + rt::toInt(spans[1]))
        place(id, anyOwnCity(record(id).city()));
}

// Each city lists what runs there; cities that are on no map are listed beside the records.
void Board::listByCity() const
{
    const Value lists = rt::record();
    for (const Key& id : inOrder({})) {
        if (!missions_.isStarted(id)) continue;
        const Key city = missions_.cityKey(id);
        if (!lists.has(city)) lists.set(city, rt::array());
        lists[city].push(id);
    }
    for (const auto& [key, city] : game::rules::AreaTree(area_).cities().entries()) {
        if (lists.has(key) || city["addObj"].isRecord()) city.ensure("addObj").set("storyMissArr", lists[key]);
        lists.erase(key);
    }
    root_.set("custCityKeyMiss", lists.size() ? lists : Value());
}

int areaTypeOf(const Player& player, const Key& id)
{
    const Value config = player.realm().content().table("storyConfigMerge")[id];
    if (!config.isRecord()) refuse("there is no mission " + id.text());
    return MissionChecks::areaTypeOf(config);
}

bool isSmallReward(const Player& player, std::string_view rwdId)
{
    constexpr std::string_view prefix = "smallRew_";
    const int number = rwdId.starts_with(prefix) ? rt::plainIndex(rwdId.substr(prefix.size())) : 0;
    return number >= 1 && number <= rt::toInt(player.tables().settings("showMissList")["randPrizeNum"]);
}

} // namespace

void settleMissions(Player& player, const Key& group) { Board(player, MissionChecks::PVE).settle(group); }

void settleSharedMissions(Player& player)
{
    if (player.realm().peek(player.pvpKey()).cities().size()) Board(player, MissionChecks::PVP).settle();
}

void requireRunning(Player& player, const Key& id) { Board(player, areaTypeOf(player, id)).requireRunning(id); }

void requireOpen(Player& player, const Key& id)
{
    try {
        requireRunning(player, id);
    } catch (Refusal& refusal) {
        // Who has just finished it asks again only because the line is slow.
        const auto own = player.main().mission(id);
        if (!own.wasEverFinished() || own.finished() < own.started()) refusal.textKey = "refusal_over";
        throw;
    }
}

Value completeMission(Player& player, const Key& id, const Value& choices)
{
    return Board(player, areaTypeOf(player, id)).complete(id, choices);
}

void abortMission(Player& player, const Key& id, const Value& choices)
{
    Board(player, areaTypeOf(player, id)).abort(id, choices);
}

Value claimGuideReward(Player& player, const Key& id, const std::string& rwdId)
{
    const Board missions(player, MissionChecks::PVE);
    const bool isInGuideCity = missions.isInGuideCity(id);
    const bool isOffered =
        game::ConGuideMiss::hasSmallRwd(player.realm().content().table("missStoryId")[id], isInGuideCity);
    const bool isEarned =
        missions->isGuideComplete(id) && !missions->isAborted(id) && !missions->isSmallRewardTaken(id);
    const bool isItsOwn = isInGuideCity && missions->config(id)["rewardId"] == rwdId;
    if (!isOffered || !isEarned || !(isItsOwn || isSmallReward(player, rwdId))) return {};
    missions.markSmallReward(id);
    const Value reward = rolled(player, rwdId);
    player.give(reward);
    return reward;
}

void claimChapterPrize(Player& player, int index)
{
    const Board missions(player, MissionChecks::PVE);
    missions.settle();
    const Value chapters = player.realm().content().table("chapterMiss")[missions->chapterList()];
    const Value progress = player.main().ensure("chapter"), claimed = progress["list"].orElse(rt::array());
    if (index != claimed.size() || index >= chapters.size())
        refuse(rt::textOf("chapter ", index, " is not the present one"));
    if (!missions->isChapterDone(chapters[index])) refuse(rt::textOf("chapter ", index, " is not done"));

    const std::int64_t now = player.now();
    claimed.push(rt::record({{"getRwdTime", now}}));
    progress.set("list", claimed);
    if (claimed.size() == chapters.size()) progress.set("listOkTime", now);
    handOut(player, rolledPackage(player.realm(), chapters[index]["rwdId"])); // no seal on the next one's title
    missions.settle();
}

} // namespace server
