// Whether a monster has noticed the player. Within its warnDis it wakes: its bar shows, its gangs wake with it, and the
// fight music plays. Beyond its attackDis it calms down.
#pragma once

#include "runtime/value/Value.h"

namespace game::world {

class SceneObject;

class MonsterWarn final : public rt::Counted
{
public:
    explicit MonsterWarn(SceneObject& monster) : monster_(monster) {} // who releases it before he goes
    void ShowMonsterLife(double distance);                            // to the nearest of the player's side
    void Release();

    static void SetFightMusic(const rt::Value& normal, const rt::Value& fight);

private:
    void stayAlert();
    void blink();
    void setAlert(bool isAlert);
    void changeMusic(bool isAlert) const;
    void wakeGangs(int change) const;
    void pulse();

    SceneObject& monster_;
    bool isAlert_ = false;
    double pulseStep_ = 0;
    int pulseTurns_ = 0, pulseDelayID_ = 0;
};

} // namespace game::world
