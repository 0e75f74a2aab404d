// The sheet of a general's attributes, as they were when it was opened. For the player's own it leads to the reset.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class GeneralDetailNewBox final : public SheetBox
{
public:
    static constexpr auto NAME = "GeneralDetailNewBox";
    static GeneralDetailNewBox& instance() { return rt::singleton<GeneralDetailNewBox>(); }
    static rt::Value createParam(const rt::Ref<General>& general) { return rt::record({{"general", general}}); }

private:
    friend GeneralDetailNewBox& rt::singleton<GeneralDetailNewBox>();
    GeneralDetailNewBox() : SheetBox(NAME, BARS_STAY) {}

    Look draw(Sheet& sheet) override;
    void onButton(const std::string& tag) override;
};

} // namespace game
