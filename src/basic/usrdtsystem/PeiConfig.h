// The catalogue of recharges, and the conditions on this build, its channel and its server that offers and mails state:
//
//     PeiConfig::compare(rt::array({"plantform", "==", "ios"}))
#pragma once

#include "runtime/value/Counted.h"
#include "runtime/value/Value.h"

namespace game {

class PeiConfig
{
public:
    static constexpr auto NAME = "PayConfig";
    static PeiConfig& instance() { return rt::singleton<PeiConfig>(); }

    // What is offered now, the heaviest first: always the same list, of the table's own records. They gain showPrice,
    // key, bagListArr (the texts that describe them) and iconPath.
    rt::Value getPayList();
    std::string getMainBody(const rt::Key& itemId) const; // its texts in the last list, numbered

    // --- 0 and "" for what is not there
    static double getPrice(const rt::Key& itemId);
    static double getPriceByCountry(const rt::Key& itemId);
    static std::string getName(const rt::Key& itemId);

    static std::string txtFilter(std::string_view text); // without tags, and with a blank for each "+"

    // --- rules/Recharge.h tells what conditions there are.
    static bool compare(const rt::Value& triple);
    static rt::Value getValue(std::string_view key, std::string_view function = {}, const rt::Value& argument = {});

private:
    friend PeiConfig& rt::singleton<PeiConfig>();
    PeiConfig() = default;

    const rt::Value list_ = rt::array();
};

} // namespace game
