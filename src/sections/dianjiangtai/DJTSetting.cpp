#include "sections/dianjiangtai/DJTSetting.h"

#include "basic/language/Say.h"
#include "utils/Cookie.h"

namespace game {

namespace {

enum Group
{
    sorting,
    grouping,
    showHide
};
constexpr auto maskKey = "maskQuad";

rt::Key cyGensKey(const rt::Key& area) { return area.text() + "usedGenArr"; }

} // namespace

// What a kind of roster offers, and under which keys that is stored.
struct DJTSetting::Kind
{
    Choices sorts, groupings;
    int firstGrouping;
    const char *sortKey, *groupingKey, *appointKey, *autoHideKey = nullptr;
};

const DJTSetting::Kind& DJTSetting::kind() const
{
    static constexpr Choice ofAnArea[]{{OPTION_TYPE_QUALITY, "Gen_Opt_Quality"},
                                       {OPTION_TYPE_ROLE_TYPE, "Gen_Opt_GenType"},
                                       {OPTION_TYPE_PERIOD, "Gen_Opt_GenState"},
                                       {OPTION_TYPE_CITY, "Gen_Opt_City"},
                                       {OPTION_TYPE_MANUAL, "Gen_Opt_Manual"}};
    static constexpr Choice ofACity[]{ofAnArea[0], ofAnArea[1], ofAnArea[2], ofAnArea[4]};
    static constexpr Kind normalAreaMyGens{.sorts = Choices(sortChoices).first(5),
                                           .groupings = ofAnArea,
                                           .firstGrouping = OPTION_TYPE_CITY,
                                           .sortKey = "DJT_OptSort",
                                           .groupingKey = "DJT_OptType",
                                           .appointKey = "DJT_ShowAppoint",
                                           .autoHideKey = "DJT_AUTO_HIDE_CYGENS"};
    static constexpr Kind normalAreaCityGens{.sorts = Choices(sortChoices).subspan(1, 4),
                                             .groupings = ofACity,
                                             .firstGrouping = OPTION_TYPE_QUALITY,
                                             .sortKey = "City_DJT_OptSort",
                                             .groupingKey = "City_DJT_OptType",
                                             .appointKey = "City_DJT_ShowAppoint"};
    return rosterType_ == 1 ? normalAreaCityGens : normalAreaMyGens;
}

// --- The choices

void DJTSetting::resetSetting(int rosterType)
{
    rosterType_ = rosterType;
    const rt::Value stored = Cookie::basic();
    const Kind& own = kind();
    options_ = {.sortType = offered(own.sorts, stored[own.sortKey], own.sorts[0].value),
                .optionType =
                    offered(own.groupings, stored[own.groupingKey].orElse(own.firstGrouping), OPTION_TYPE_QUALITY),
                .showAppoint = rt::toInt(stored[own.appointKey].orElse(1)) == 1,
                .autoHideCyGens = own.autoHideKey != nullptr};
}

void DJTSetting::forceSetDefaultVal()
{
    resetSetting(rosterType_);
    options_.optionType = OPTION_TYPE_QUALITY;
    store();
    Cookie::flush();
}

void DJTSetting::store() const
{
    const rt::Value stored = Cookie::basic();
    stored.set(kind().sortKey, options_.sortType);
    stored.set(kind().groupingKey, options_.optionType);
    stored.set(kind().appointKey, int(options_.showAppoint));
    if (kind().autoHideKey) stored.set(kind().autoHideKey, int(options_.autoHideCyGens));
}

void DJTSetting::fill(OptionsSheet& sheet)
{
    const std::string officials = say("showOrHide_officials", rt::record({{"post", say("Agriculture_Appoint")}}));
    sheet.resetOptions({groupOf("Gen_OptSort", kind().sorts, options_.sortType),
                        groupOf("Gen_OptType", kind().groupings, options_.optionType),
                        OptionsSheet::getMultyOptions(say("showOrHide"), 2, {officials})});
    sheet.setSelected(showHide, 0, options_.showAppoint);
}

void DJTSetting::onChoice(int groupIndex)
{
    if (groupIndex == sorting) options_.sortType = chosen(sorting, kind().sorts);
    if (groupIndex == grouping) options_.optionType = chosen(grouping, kind().groupings);
    if (groupIndex == showHide) options_.showAppoint = sheet()->getSelected(showHide, 0);
}

// --- Commonly used generals

rt::Value DJTSetting::getCyGens(const rt::Key& area)
{
    const rt::Key key = cyGensKey(area);
    if (!Cookie::user()[key].isArray()) Cookie::user().set(key, rt::array());
    return Cookie::user()[key];
}

void DJTSetting::setCyGens(const rt::Key& area, const rt::Value& genKeys)
{
    Cookie::user().set(cyGensKey(area), rt::deepCopy(genKeys));
    Cookie::flush();
}

bool DJTSetting::isCyGen(const rt::Key& area, const rt::Key& genKey)
{
    for (const rt::Value stored : getCyGens(area).items())
        if (stored == genKey.text()) return true;
    return false;
}

// --- For the touch guide

rt::Value DJTSetting::getGuidePar(const rt::Key& key, const rt::Key&, int, int)
{
    return key.text() == maskKey ? rt::record({{"key", maskKey}}) : rt::Value(nullptr);
}

std::optional<rt::Rect> DJTSetting::getGuideRect(const rt::Value& step)
{
    if (step["key"] != maskKey || !sheet()) return {};
    const double left = std::min(sheet()->x() + sheet()->width(), UiBaseConfig::stageW());
    return rt::Rect{left, 0, UiBaseConfig::stageW() - left, UiBaseConfig::stageH()};
}

} // namespace game
