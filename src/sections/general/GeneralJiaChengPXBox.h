// Which attributes a general's wife and concubine add to his, and a change of that for gold.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class GeneralJiaChengPXBox final : public SheetBox
{
public:
    static constexpr auto NAME = "GeneralJiaChengPXBox";
    static GeneralJiaChengPXBox& instance() { return rt::singleton<GeneralJiaChengPXBox>(); }
    static rt::Value createParam(const rt::Ref<General>& gen) { return rt::record({{"gen", gen}}); }
    static std::vector<std::string> getStatusArr(int type, int bias); // short names of what she adds

private:
    friend GeneralJiaChengPXBox& rt::singleton<GeneralJiaChengPXBox>();
    GeneralJiaChengPXBox() : SheetBox(NAME, SHOWS_WEALTH) {}

    Look draw(Sheet& sheet) override;
    void confirm() override;
    void initUiFun() override;
    void initEvtFun() override;

    std::array<std::array<std::string, 2>, 2> lines_; // under the wife, and under the concubine
};

} // namespace game
