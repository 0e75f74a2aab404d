// The wall of a besieged city as a fighter. It belongs to the battlefield's scenery, so it has a bar and no figure.
#pragma once

#include "sections/fightshowA/role/Fighter.h"

namespace game {

class Cityer final : public Fighter
{
public:
    Cityer() { isCity = true; }

    void setData(const rt::Value& genData, const rt::Value& startData) override;
    void updateData(const rt::Value& genData, const rt::Value& startData) override;
    bool PlayAction(const std::string& action, const world::ActionPlay& how = {}) override; // it never calls back
    int Update() override;
    void showBing() override {}
};

} // namespace game
