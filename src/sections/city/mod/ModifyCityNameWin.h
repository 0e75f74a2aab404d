// Gives a city of the shared world another name.
//
//     Sections::show(ModifyCityNameWin::NAME, NAME, ModifyCityNameWin::createParam(city));
#pragma once

#include "basic/component/text/TextBox.h"
#include "basic/usrdtsystem/city/City.h"
#include "core/ModWinBase.h"

namespace game {

class ModifyCityNameWin final : public ModWinBase
{
public:
    static constexpr auto NAME = "ModifyCityNameWin";
    static ModifyCityNameWin& instance() { return rt::singleton<ModifyCityNameWin>(); }

    static rt::Value createParam(const rt::Ref<City>& curCity = {}) { return rt::record({{"curCity", curCity}}); }

    bool reset(const rt::Value& actPar) override;
    void stop(bool /*dispose*/) override { release(); }
    bool screenMaskEnable() const override { return true; } // on a wide stage the map shows beside it
    TopBarType::Word getTopBarValue() const override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend ModifyCityNameWin& rt::singleton<ModifyCityNameWin>();
    ModifyCityNameWin() : ModWinBase(NAME) {}

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;

    void onProposal(const rt::Key&, const rt::Value& answer) { box_->setText(rt::toText(answer["data"].orElse(""))); }
    void confirm();
    static void close();

    rt::Ref<City> city_;
    rt::Ref<TextBox> box_;
};

} // namespace game
