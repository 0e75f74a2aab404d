// Enchants the piece in one cell of a general.
#pragma once

#include "basic/usrdtsystem/prop/Prop.h"
#include "sections/message/SheetBox.h"

namespace game {

class GeneralFuMoBox final : public SheetBox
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
    GeneralFuMoBox() : SheetBox(NAME, SHOWS_WEALTH) {}

    Look draw(Sheet& sheet) override;
    void confirm() override;
};

} // namespace game
