// What one command of a fight looks like. An effect is kept by SinglePlay from its start until it disposes itself or
// the fight is left; whatever it shows belongs to it and ends with it.
#pragma once

#include "sections/fightshowA/role/Fighter.h"

namespace game {

class BaseEffect : public rt::Counted
{
public:
    template <class Effect>
    static void start(const rt::Value& command, const rt::Ref<Fighter>& fighter)
    {
        rt::make<Effect>()->init(command, fighter);
    }

    void init(const rt::Value& command, const rt::Ref<Fighter>& fighter = {}); // none: nobody stands there
    virtual void dispose();

    const rt::Ref<Fighter>& fighter() const { return disObj; }

protected:
    enum Outcome
    {
        ENDED,
        GOES_ON
    };
    virtual Outcome begin() = 0;
    virtual Outcome step() { return ENDED; } // on each further tick of the fight's clock

    int number(const rt::Key& field) const { return rt::toInt(parram[field]); }
    rt::Key skillId() const { return keyOf(parram["skillId"]); }
    rt::Ref<Fighter> target() const; // whom the command names beside its own

    rt::Value parram;
    rt::Ref<Fighter> disObj;

private:
    void onFrame();
};

} // namespace game
