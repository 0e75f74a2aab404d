// A general's name plate, and the smaller one with what he is worth in a fight.
#pragma once

#include "sections/message/Sheet.h"

namespace game {

// A tap on the name renames him, one elsewhere opens his sheet.
class GeneralStatusView2 final : public Sheet
{
public:
    GeneralStatusView2(const rt::Ref<General>& general, const rt::Value& gains); // {attribute: points}, shown in green
    double heightOfLinesWithin(double room) const;                               // none of them is cut

private:
    void addName(const rt::Ref<General>& general);
    void addValue(const rt::Key& stKey, int value, int limit, const rt::Value& gains);

    std::vector<double> lineEnds_;
};

class GeneralQiXianView final : public Sheet
{
public:
    explicit GeneralQiXianView(const General& general);
};

} // namespace game
