// The red edge of the screen while the player's life is low. It pulses when that is critical.
#pragma once

#include "runtime/value/Pool.h"

namespace game {
class QmImage;
}

namespace game::world {

class HongXueManager final : public rt::Counted
{
public:
    static HongXueManager& instance() { return rt::singleton<HongXueManager>(); }
    static constexpr auto NAME = "HongXueManager";

    void SetHongXueId(const std::string& fighterId, int danger); // 0: none, 1: low, 2: critical
    void DelHongXueId(const std::string& fighterId);
    void Clear();
    int danger() const { return danger_; }

private:
    friend HongXueManager& rt::singleton<HongXueManager>();
    HongXueManager();
    ~HongXueManager() override;

    void draw() const;

    std::string fighterId_;
    int danger_ = 0;
    rt::Borrowed<QmImage> edge_;
};

} // namespace game::world
