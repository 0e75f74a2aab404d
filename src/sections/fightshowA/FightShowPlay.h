// Replays the server's lists of commands, one list at a time, each command at its frame of the fight's clock.
#pragma once

#include "runtime/display/Sprite.h"
#include "runtime/scene/View.h"

namespace game {

class FightShowPlay final : public rt::Counted
{
public:
    static FightShowPlay& instance() { return rt::singleton<FightShowPlay>(); }

    static constexpr auto EVENT = "fightShowPlayState"; // notice, with one of these
    static constexpr int STARTSTATE = 0, COMPELETSTATE = 1;

    void init(const rt::Ref<rt::Sprite>& effectLayer, const rt::Ref<rt::scene::View>& view);
    void start();
    void stop();
    void dipose();

    // While another plays, or the teams still take their places, it waits, in place of one that waited before.
    void updata(const rt::Value& commands);
    void beginNext();                                     // the list that waits, if it may begin now
    void addExtFrame(int frames) { extFrame_ -= frames; } // all that is still to come, comes so much later

    bool isPlay() const { return playList_.truthy(); }
    bool isWaiting() const { return waiting_.truthy(); }
    int curentFrame() const { return curentFrame_; }

private:
    friend FightShowPlay& rt::singleton<FightShowPlay>();
    FightShowPlay() = default;

    void beginList();
    void onFrame();
    void endList();

    rt::Value playList_, waiting_;
    bool hasSkipped_ = false;
    int curentFrame_ = 0, extFrame_ = 0;
};

} // namespace game
