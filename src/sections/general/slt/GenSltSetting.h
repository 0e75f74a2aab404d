// The options of the multi-picker: the order of its generals, which the device remembers, and in a plain selection a
// quality to which they are narrowed until the picker closes.
#pragma once

#include "sections/general/slt/OptionsSheetWin.h"

namespace game {

class GenSltSetting final : public OptionsSheetWin
{
public:
    static constexpr auto NAME = "GenSltSetting", EVENT_MOD_HIDING = "GenSltSetting_EVENT_modHiding";
    static constexpr int SHOW_SORT_TYPE_TOTAL = 100;
    static GenSltSetting& instance() { return rt::singleton<GenSltSetting>(); }

    void resetSetting();
    int sortType() const { return sortType_; }
    int showSortType() const { return showSortType_; } // a quality, or all

private:
    friend GenSltSetting& rt::singleton<GenSltSetting>();
    GenSltSetting() : OptionsSheetWin(NAME) {}

    static Choices filters();
    void fill(OptionsSheet& sheet) override;
    void onChoice(int groupIndex) override;
    void store() const override;

    int sortType_ = 1, showSortType_ = SHOW_SORT_TYPE_TOTAL;
};

} // namespace game
