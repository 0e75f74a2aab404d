// What the forge shows before the player decides: what breaking pieces up would cost and give, and whether he has what
// a drawing asks for.
#pragma once

#include "basic/usrdtsystem/prop/Prop.h"
#include "basic/usrdtsystem/rules/Decomposing.h"

namespace game {

class UCompose final : public UDtBase
{
public:
    static constexpr auto NAME = "UCompose";
    static UCompose& instance() { return rt::singleton<UCompose>(); }

    // None when one of the pieces cannot be broken up, or is no longer in the bag.
    std::optional<rules::Decomposition> deComposeMaterial(const std::vector<rt::Ref<Prop>>& pieces) const;
    std::string getDeComposeNameList(const rt::Key& propId) const; // of what it gives

    // Whether the bag has another piece of that quality for each slot {extType, equTypes}. Each takes the first that
    // fits.
    bool detectInput(const rt::Value& slots, int quality) const;

private:
    friend UCompose& rt::singleton<UCompose>();
    UCompose() = default;
};

} // namespace game
