// The banquet: wine, pills or both for many generals at once. The box asks for the kind, the picker for the guests.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class GeneralDaYaQunChenBox final : public SheetBox
{
public:
    static constexpr auto NAME = "GeneralDaYaQunChenBox";
    static GeneralDaYaQunChenBox& instance() { return rt::singleton<GeneralDaYaQunChenBox>(); }
    static rt::Value createParam() { return rt::record(); }
    static int getMaxSelectNum();
    static int getMaxSelectIndex();

private:
    friend GeneralDaYaQunChenBox& rt::singleton<GeneralDaYaQunChenBox>();
    GeneralDaYaQunChenBox() : SheetBox(NAME, SHOWS_WEALTH) {}

    Look draw(Sheet& sheet) override;
    void confirm() override;
    void initUiFun() override;

    // --- For the picker, which outlives the box
    bool mayCome() const;
    void countGuests() const;
    void serve() const;

    int propLevelTypeSelect_ = 0;
};

} // namespace game
