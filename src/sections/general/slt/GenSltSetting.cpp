/*
 * Keeps the picker's sort order and quality filter and exchanges them with the options sheet. fill
 * lays out the groups and onChoice reads them back by index, so both must agree that sorting is
 * group 0 and the filter group 1. resetSetting takes the order from the cookie and clears the
 * filter; store writes back the order alone.
 */
#include "sections/general/slt/GenSltSetting.h"

#include "sections/general/slt/GeneralSltWindow.h"
#include "utils/Cookie.h"

namespace game {

namespace {

constexpr auto sortKey = "GenSlt_sortType";

} // namespace

GenSltSetting::Choices GenSltSetting::filters()
{
    static constexpr Choice all[]{{SHOW_SORT_TYPE_TOTAL, "genSlt_showSortAll"},
                                  {4, "genSlt_showSortQlt4"},
                                  {3, "genSlt_showSortQlt3"},
                                  {2, "genSlt_showSortQlt2"},
                                  {1, "genSlt_showSortQlt1"},
                                  {0, "genSlt_showSortQlt0"}};
    return all;
}

void GenSltSetting::resetSetting()
{
    sortType_ = offered(sortChoices, Cookie::basic()[sortKey], GenSltTerm::SORT_TYPE_POWER);
    showSortType_ = SHOW_SORT_TYPE_TOTAL;
}

void GenSltSetting::fill(OptionsSheet& sheet)
{
    std::vector groups{groupOf("Gen_OptSort", sortChoices, sortType_)};
    // Appended last, so that sorting keeps index 0 whether or not the filter is offered.
    if (GeneralSltWindow::instance().isNormalSltWindow())
        groups.push_back(groupOf("genSlt_showSort", filters(), showSortType_));
    sheet.resetOptions(std::move(groups));
}

void GenSltSetting::onChoice(int groupIndex)
{
    if (groupIndex == 0) sortType_ = chosen(groupIndex, sortChoices);
    if (groupIndex == 1) showSortType_ = chosen(groupIndex, filters());
}

void GenSltSetting::store() const { Cookie::basic().set(sortKey, sortType_); }

} // namespace game
