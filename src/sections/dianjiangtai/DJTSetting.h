// The options of the roster: how its generals are sorted and grouped, which the device remembers for each kind of
// roster, and the commonly used generals, which belong to the account.
#pragma once

#include "sections/general/slt/OptionsSheetWin.h"

namespace game {

class DJTSetting final : public OptionsSheetWin
{
public:
    static constexpr auto NAME = "DJTSetting", EVENT_MOD_HIDING = "DJTSetting_EVENT_modHiding";
    static DJTSetting& instance() { return rt::singleton<DJTSetting>(); }

    enum OptionType // what the tabs stand for
    {
        OPTION_TYPE_QUALITY,
        OPTION_TYPE_ROLE_TYPE,
        OPTION_TYPE_PERIOD,
        OPTION_TYPE_CITY,
        OPTION_TYPE_MANUAL
    };
    static constexpr int OPT_KEY_CY = -100, OPT_KEY_TOTAL = -99; // the tabs before those

    struct Options
    {
        int sortType = 0, optionType = OPTION_TYPE_QUALITY;
        bool showAppoint = false, autoHideCyGens = false;
        bool operator==(const Options&) const = default;
    };
    void resetSetting(int rosterType); // reads what is stored for it
    void forceSetDefaultVal();         // groups by quality from now on
    const Options& options() const { return options_; }
    int sortType() const { return options_.sortType; }
    int optionType() const { return options_.optionType; }

    // --- The commonly used generals of an area, by their keys
    static rt::Value getCyGens(const rt::Key& area);
    static void setCyGens(const rt::Key& area, const rt::Value& genKeys);
    static bool isCyGen(const rt::Key& area, const rt::Key& genKey);

    rt::Value getGuidePar(const rt::Key& key, const rt::Key& module, int x, int y) override;
    std::optional<rt::Rect> getGuideRect(const rt::Value& step) override; // where a tap closes it

private:
    friend DJTSetting& rt::singleton<DJTSetting>();
    DJTSetting() : OptionsSheetWin(NAME) {}

    struct Kind;
    const Kind& kind() const;
    void fill(OptionsSheet& sheet) override;
    void onChoice(int groupIndex) override;
    void store() const override;

    int rosterType_ = 0;
    Options options_;
};

} // namespace game
