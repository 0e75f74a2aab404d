// The minds of all fighters whom no player steers. Each step they look at the fight, and answer with the stick and the
// buttons that a player would use. object/RChar.h tells how a kind of monster is described.
#pragma once

#include "runtime/value/Value.h"

namespace game::finiteStateMachine {

struct Order
{
    std::string roleTag; // the fighter's id
    rt::Value ctrl;      // as HandleInputBase::ActiveOneAiCtrl takes it
};

class ArcadeFightAiCtrl
{
public:
    static ArcadeFightAiCtrl& instance() { return rt::singleton<ArcadeFightAiCtrl>(); }

    void reset(); // at the start of a level
    void clear();
    void setCamaraSize(double width, double height);
    void setCanAttackOnBack(bool isAllowed = true);

    // One step of all minds. Those who are not listed are only watched.
    std::vector<Order> getArcadeFightAiCtrl(const std::vector<std::string>& steered);

    void doAcdPrepared() { isPrepared_ = true; } // pools reuse nothing, so there is nothing to fill
    bool isAcdBFPrepared() const { return isPrepared_; }

private:
    friend ArcadeFightAiCtrl& rt::singleton<ArcadeFightAiCtrl>();
    ArcadeFightAiCtrl() = default;

    bool isPrepared_ = false;
};

} // namespace game::finiteStateMachine
