// Enchants the piece in one cell of a general.
#pragma once

#include "basic/usrdtsystem/prop/Prop.h"
#include "sections/general/GenBox.h"

namespace game {

class GeneralFuMoBox final : public GenBox
{
public:
    static constexpr auto NAME = "GeneralFuMoBox";
    static GeneralFuMoBox& instance() { return rt::singleton<GeneralFuMoBox>(); }
    static rt::Value createParam(const rt::Key& genArea, const rt::Key& genKey, const rt::Key& cellKey,
                                 const rt::Ref<Prop>& prop)
    {
        return rt::record({{"genArea", genArea}, {"genKey", genKey}, {"cellKey", cellKey}, {"prop", prop}});
    }

private:
    friend GeneralFuMoBox& rt::singleton<GeneralFuMoBox>();
    GeneralFuMoBox() : GenBox(NAME, SHOWS_WEALTH) {}

    Look draw(GenSheet& sheet) override;
    void confirm() override;
};

} // namespace game
