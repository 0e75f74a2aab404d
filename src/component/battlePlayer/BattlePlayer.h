// Plays a timeline that PAniPms has built, a frame of it in each frame of the game. It needs no holder:
//
//     BattlePlayer::getBattlePlayer({PAniPms::getFunCall(30, rt::handler(this, &Box::close))}, NAME);
//     ...
//     BattlePlayer::clearPlayers(NAME);                                                when the owner closes
//
// An entry of frame f runs in the player's pass f + 1, those of frame -1 one pass after the last of the others. Entries
// may start, clear and switch players; their errors are logged.
#pragma once

#include "basic/usrdtsystem/base/DataBase.h"
#include "component/battlePlayer/PAniPms.h"

namespace game {

class BattlePlayer final : public DataBase
{
public:
    static constexpr auto NAME = "BattlePlayer";

    static rt::Ref<BattlePlayer> getBattlePlayer(Timeline pms, const rt::Key& gpKey);   // playing from the next pass on
    static rt::Ref<BattlePlayer> getBattlePlayer() { return rt::make<BattlePlayer>(); } // waits for playAnis

    // --- They end at the start of the next pass, where their forced entries run, unless their owner has stopped them.
    static void clearPlayers(const rt::Key& gpKey);
    static void clearIndexPlayer(const std::string& bpId);
    static void clearPlayer(const rt::Ref<BattlePlayer>& player);

    static void setGpPlayerEnable(const rt::Key& gpKey, bool isOn); // off: the players of the group wait

    BattlePlayer();
    const std::string& id() const { return id_; }
    void playAnis(Timeline aniPms, const rt::Key& inGpKey); // in place of what it played
    void start() { isPlaying_ = true; }
    void stop() { isPlaying_ = false; } // it keeps its place

protected:
    void disposeFun() override;

private:
    class Pass;
    void step();
    bool runDue(int frame);

    const std::string id_;
    std::shared_ptr<const Timeline> entries_; // an entry that runs may replace them
    std::size_t next_ = 0;
    int frame_ = 0;
    bool isPlaying_ = false, isMarked_ = false;
    rt::Key gpKey_;
};

} // namespace game
