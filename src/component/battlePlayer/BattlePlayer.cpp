/*
 * One frame callback, in Pass, drives the players. playAnis sorts the entries and enters the
 * player into Pass, which holds it by reference; step then runs the entries due at frame_. The
 * clear functions and the end of a timeline merely set isMarked_, and the next pass does the
 * clearing, in which disposeFun takes the player off the list and runs its remaining forced
 * entries.
 */
#include "component/battlePlayer/BattlePlayer.h"

#include "utils/DelayCall.h"

#include <unordered_set>

namespace game {

namespace {

std::string nextId()
{
    static int count = 1000;
    return rt::textOf("qm_bp_", count++);
}

void act(const TimelineEntry& entry)
{
    // Held from here on, so the function cannot make the display vanish before its coordinates are
    // set.
    const auto display = entry.display.lock();
    if (entry.type == TimelineEntry::TYPE_CALL_FUNCTION) entry.fun(entry.args);
    if (!display) return;
    if (entry.type == TimelineEntry::TYPE_SET_DISPLAY_STATUS_KEY_VAL) display->set(entry.attName, entry.attVal);
    const auto& [x, y, z] = entry.coordinate;
    if (x) display->set("x", *x);
    if (y) display->set("y", *y);
    if (z) display->set("z", *z);
}

void run(const TimelineEntry& entry)
{
    rt::guarded(BattlePlayer::NAME, [&] { act(entry); });
}

} // namespace

// --- The one frame callback of all players

class BattlePlayer::Pass
{
public:
    static Pass& instance() { return rt::singleton<Pass>(); }

    void add(BattlePlayer& player)
    {
        if (!frameKey_) frameKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &Pass::onFrame));
        if (std::ranges::find(players, &player, &rt::Ref<BattlePlayer>::get) == players.end())
            players.emplace_back(&player);
    }

    std::vector<rt::Ref<BattlePlayer>> players;
    std::unordered_set<rt::Key> groupsOff;

private:
    // Whoever is marked or started by an entry waits: each round goes by who was there when it began.
    void onFrame()
    {
        round_.clear();
        for (const auto& player : players)
            if (player->isMarked_) round_.push_back(player);
        for (const auto& player : round_)
            player->clear();
        // Copied after the clearing, so a player started by a forced entry is stepped in this same
        // pass.
        round_ = players;
        for (const auto& player : round_)
            player->step();
        round_.clear();
        if (players.empty()) DelayCall::dlt(std::exchange(frameKey_, 0));
    }

    std::vector<rt::Ref<BattlePlayer>> round_;
    DelayCall::Key frameKey_ = 0;
};

// --- All players

rt::Ref<BattlePlayer> BattlePlayer::getBattlePlayer(Timeline pms, const rt::Key& gpKey)
{
    const auto player = getBattlePlayer();
    player->playAnis(std::move(pms), gpKey);
    return player;
}

void BattlePlayer::clearPlayers(const rt::Key& gpKey)
{
    // Only marked, since clearing at once would change the list that is being walked.
    for (const auto& player : Pass::instance().players)
        if (player->gpKey_ == gpKey) player->isMarked_ = true;
}

void BattlePlayer::clearIndexPlayer(const std::string& bpId)
{
    for (const auto& player : Pass::instance().players)
        if (player->id_ == bpId) player->isMarked_ = true;
}

void BattlePlayer::clearPlayer(const rt::Ref<BattlePlayer>& player)
{
    if (player) clearIndexPlayer(player->id_);
}

void BattlePlayer::setGpPlayerEnable(const rt::Key& gpKey, bool isOn)
{
    auto& off = Pass::instance().groupsOff;
    if (isOn)
        off.erase(gpKey);
    else if (!gpKey.text().empty())
        off.insert(gpKey);
}

// --- One player

BattlePlayer::BattlePlayer() : id_(nextId()) {}

void BattlePlayer::playAnis(Timeline aniPms, const rt::Key& inGpKey)
{
    init();
    entries_ = std::make_shared<const Timeline>(std::move(PAniPms::ascendingFrameSortPms(aniPms)));
    next_ = 0;
    frame_ = 0;
    gpKey_ = inGpKey;
    isPlaying_ = true;
    Pass::instance().add(*this);
}

void BattlePlayer::step()
{
    // While its group is off, frame_ stands still too, so the player resumes where it was.
    if (!isPlaying_ || !entries_ || Pass::instance().groupsOff.contains(gpKey_)) return;
    // Entries at frames 0, 2 and -1 run in passes 1, 3 and 4; pass 5 sets the mark here and pass 6
    // clears.
    if (next_ >= entries_->size()) {
        isPlaying_ = false;
        isMarked_ = true;
        return;
    }
    const bool isKeyedLeft = (*entries_)[next_].frame != TimelineEntry::AT_END; // those come first
    // A new timeline has set frame_ to 0, and counting on would skip its first frame.
    if (runDue(isKeyedLeft ? frame_ : TimelineEntry::AT_END)) ++frame_;
}

// False when an entry has ended this timeline or begun another.
bool BattlePlayer::runDue(int frame)
{
    const auto entries = entries_;
    for (std::size_t i = next_; i < entries->size() && entries == entries_; ++i) {
        if ((*entries)[i].frame != frame) continue;
        // Counted before running, since an entry that calls playAnis resets next_ to 0. The count
        // works because sorting has put the entries that are due in front.
        ++next_;
        run((*entries)[i]);
    }
    return entries == entries_;
}

// The forced entries come last, since they may start this player again.
void BattlePlayer::disposeFun()
{
    const rt::Ref<BattlePlayer> alive(this);
    std::erase(Pass::instance().players, alive);
    const auto entries = std::exchange(entries_, nullptr);
    const bool wasPlaying = std::exchange(isPlaying_, false);
    isMarked_ = false;
    gpKey_ = {};
    DataBase::disposeFun();
    if (!wasPlaying || !entries) return;
    // The span is fixed before the first entry runs, so a restart that resets next_ does not shift
    // it. When a fade whose last entry, at frame 8, is forced gets cleared after frame 3, only
    // that entry runs, and the fade still reaches its final value.
    for (const auto& entry : std::span(*entries).subspan(next_))
        if (entry.force) run(entry);
}

} // namespace game
