// The tabs of a roster under its present grouping, and who stands on each.
#pragma once

#include "basic/component/general/GenCardMultiGroup.h"

namespace game {

class DJTCtrl
{
public:
    DJTCtrl() = default;
    DJTCtrl(const rt::Key& area, bool isOfACity, int optionType);

    const std::vector<std::string>& options() const { return options_; } // their titles
    int tabNum() const { return int(keys_.size()); }
    int getTabIndexFromValKey(const rt::Value& key) const; // -1 when no tab has it
    bool isTotalTab(int tabIndex) const;
    bool isCyIconExist(int tabIndex) const; // it ends with the card that edits it

    // Sorted and thinned out as the options say. The commonly used generals are left out of the grouping's tabs, but
    // not out of the groups on the tab of all.
    Generals getGenVec(int tabIndex, const Generals& fullList) const;
    std::vector<GenCardMultiGroup::Group> getGroups(const Generals& fullList) const;

private:
    void addTab(std::string title, const rt::Value& key);
    void addNamedTabs(const rt::Value& names, bool isFalling);
    void addCityTabs();
    rt::Value groupingValueOf(const General& general) const;

    rt::Key area_;
    int optionType_ = 0;
    std::vector<std::string> options_;
    std::vector<rt::Value> keys_;
};

} // namespace game
