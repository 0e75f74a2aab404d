/*
 * Turns the chosen grouping into parallel lists of tab titles and keys, then puts generals on
 * those tabs by comparing each one's grouping value with the keys. The constructor builds the
 * lists once, so a changed grouping needs a new object, while the display and sort options are
 * read from DJTSetting at each call. getGenVec answers for one tab, getGroups for all tabs of the
 * grouping at once.
 */
#include "sections/dianjiangtai/DJTCtrl.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UManual.h"
#include "basic/usrdtsystem/gcondt/ConGenPeriodBase.h"
#include "sections/dianjiangtai/DJTSetting.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using enum DJTSetting::OptionType;

bool isShown(const General& general)
{
    // With showAppoint off, a general who holds one of these five posts is left out of every tab
    // and group.
    return DJTSetting::instance().options().showAppoint ||
           !(general.isAgricSec() || general.isBizSec() || general.isMedicSec() || general.isStarSec() ||
             general.isAdviserSec());
}

void sort(Generals& generals) { GenSltTerm::getSortedGenVec(generals, DJTSetting::instance().sortType()); }

} // namespace

// --- The tabs

DJTCtrl::DJTCtrl(const rt::Key& area, bool isOfACity, int optionType) : area_(area), optionType_(optionType)
{
    // The order of these calls fixes the tab indexes: OPT_KEY_TOTAL stands at 1, or at 0 for a
    // city, and the tabs of the grouping follow it. getGroups relies on that.
    if (!isOfACity) addTab(say("DJT_changyong"), DJTSetting::OPT_KEY_CY);
    addTab(say("genPiece_tabQltAll"), DJTSetting::OPT_KEY_TOTAL);
    switch (optionType) {
    case OPTION_TYPE_QUALITY: addNamedTabs(ConGenBase::instance().getGenQltNameArr(), true); break;
    case OPTION_TYPE_ROLE_TYPE: addNamedTabs(ConGenBase::instance().getGenRoleTypeArr(), false); break;
    case OPTION_TYPE_PERIOD: addNamedTabs(ConGenPeriodBase::instance().getPeriodNameArr(), true); break;
    case OPTION_TYPE_CITY: addCityTabs(); break;
    default: addTab(say("DJT_opt_manual_active"), 1); addTab(say("DJT_opt_manual_unactive"), 0);
    }
}

void DJTCtrl::addTab(std::string title, const rt::Value& key)
{
    // Title and key are pushed together, since one index serves both lists.
    options_.push_back(std::move(title));
    keys_.push_back(key);
}

void DJTCtrl::addNamedTabs(const rt::Value& names, bool isFalling)
{
    // Keys are positions in names. With three names, isFalling gives the tabs the keys 2, 1, 0, so
    // the last name comes first; otherwise they are 0, 1, 2.
    for (int i = 0; i < names.size(); ++i) {
        const int key = isFalling ? names.size() - 1 - i : i;
        addTab(textOrEmpty(names[key]), key);
    }
}

void DJTCtrl::addCityTabs()
{
    const auto own = CitySltTerm::getMultiTerm(CitySltTerm::getTermAreaKingdom(area_, UserData::uid()),
                                               CitySltTerm::getSortTerm(CitySltTerm::SORT_TYPE_NAME));
    for (const auto& city : UCityList::instance().getCityVecMatchTerm(own))
        addTab(city->name(), city->cityKey());
}

int DJTCtrl::getTabIndexFromValKey(const rt::Value& key) const
{
    const auto found = std::find(keys_.begin(), keys_.end(), key);
    return found == keys_.end() ? -1 : int(found - keys_.begin());
}

bool DJTCtrl::isTotalTab(int tabIndex) const { return keys_.at(std::size_t(tabIndex)) == DJTSetting::OPT_KEY_TOTAL; }

bool DJTCtrl::isCyIconExist(int tabIndex) const { return keys_.at(std::size_t(tabIndex)) == DJTSetting::OPT_KEY_CY; }

// --- Who stands on them

rt::Value DJTCtrl::groupingValueOf(const General& general) const
{
    // Each case must yield the same kind of value as the keys the constructor made for that
    // grouping. The default case gives 1 or 0, the keys of the active and unactive tabs.
    switch (optionType_) {
    case OPTION_TYPE_QUALITY: return general.quality();
    case OPTION_TYPE_ROLE_TYPE: return general.roleType();
    case OPTION_TYPE_PERIOD: return general.genPeriod().periodIndex();
    case OPTION_TYPE_CITY: return general.cityKey();
    default: return int(UManual::instance().isGenActive(general));
    }
}

Generals DJTCtrl::getGenVec(int tabIndex, const Generals& fullList) const
{
    const auto belongs = [&](const General& general) {
        // The two special tabs are settled first, because their keys are not grouping values.
        // Their at() also checks the index before keys_ is read without a check below.
        if (isTotalTab(tabIndex)) return true;
        if (isCyIconExist(tabIndex)) return DJTSetting::isCyGen(area_, general.genKey());
        return groupingValueOf(general) == keys_[std::size_t(tabIndex)] &&
               !(DJTSetting::instance().options().autoHideCyGens && DJTSetting::isCyGen(area_, general.genKey()));
    };
    Generals generals;
    for (const auto& general : fullList)
        if (belongs(*general) && isShown(*general)) generals.push_back(general);
    sort(generals);
    return generals;
}

std::vector<GenCardMultiGroup::Group> DJTCtrl::getGroups(const Generals& fullList) const
{
    const int first = getTabIndexFromValKey(DJTSetting::OPT_KEY_TOTAL) + 1;
    std::vector<GenCardMultiGroup::Group> groups;
    for (int tabIndex = first; tabIndex < tabNum(); ++tabIndex)
        groups.push_back({options_[std::size_t(tabIndex)], {}});
    // With the total tab at 1, first is 2, and a general who belongs to tab 3 lands in groups[1].
    // A value that no tab has gives -1, which is below first, so he is left out.
    for (const auto& general : fullList)
        if (const int tabIndex = getTabIndexFromValKey(groupingValueOf(*general));
            tabIndex >= first && isShown(*general))
            groups[std::size_t(tabIndex - first)].generals.push_back(general);
    for (auto& group : groups) {
        // An empty group stays in the result under another title, so callers can't judge emptiness
        // by the number of groups.
        if (group.generals.empty()) group.title = say("DJT_emptyGroup", rt::record({{"name", group.title}}));
        sort(group.generals);
    }
    return groups;
}

} // namespace game
