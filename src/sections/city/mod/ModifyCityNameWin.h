// Gives a city of the shared world another name.
//
//     Sections::show(ModifyCityNameWin::NAME, NAME, ModifyCityNameWin::createParam(city));
#pragma once

#include "basic/usrdtsystem/city/City.h"
#include "sections/message/SheetBox.h"

namespace game {

class ModifyCityNameWin final : public FormBox
{
public:
    static constexpr auto NAME = "ModifyCityNameWin";
    static ModifyCityNameWin& instance() { return rt::singleton<ModifyCityNameWin>(); }

    static rt::Value createParam(const rt::Ref<City>& curCity = {}) { return rt::record({{"curCity", curCity}}); }

    bool reset(const rt::Value& actPar) override;
    bool screenMaskEnable() const override { return true; } // on a wide stage the map shows beside it

private:
    friend ModifyCityNameWin& rt::singleton<ModifyCityNameWin>();
    ModifyCityNameWin() : FormBox(NAME, SHOWS_PLAYER) {}

    void initEvtFun() override;
    void disposeUiFun() override;
    Look draw(Sheet& sheet) override;
    void confirm() override;

    rt::Ref<City> city_;
    rt::Weak<TextBox> field_;
};

} // namespace game
