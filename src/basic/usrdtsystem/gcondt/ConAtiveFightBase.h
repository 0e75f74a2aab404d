// The fights of activities. Each is a list of steps under "action": {aType, param}.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConAtiveFightBase final : public ConTable<ConAtiveFightBase>
{
    static constexpr ConPart fights{"activefight"};

public:
    static constexpr ConAbout about{"ConAtiveFightBase"};

    rt::Value getActiveFightCfg() const { return fights(); }
    rt::Value getOneFightCfg(const rt::Key& fightId) const { return fights(fightId); }

    std::string getFightStoryId(const rt::Key& fightId) const // of its first story
    {
        for (const rt::Value step : fights(fightId, "action").items())
            if (step["aType"] == "story") return textOrEmpty(step["param"]["id"]);
        return {};
    }
};

} // namespace game
