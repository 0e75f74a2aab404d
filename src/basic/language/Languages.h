// Every text that the player reads, by key:
//
//     Languages::getLanguage("shop_title")
//     Languages::getLanguage("shop_cost", rt::record({{"num", 5}}))        "Costs [num] gold"
//
// The texts are the configuration "language". A key without a text is shown itself.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class Languages
{
public:
    static constexpr auto NAME = "Languages";

    static std::string getLanguage(const rt::Key& key, const rt::Value& replaceObj = {});
    static bool isLanguageExist(const rt::Key& key);
    static int ver(); // for texts that are made of others: another version, other texts

    // Puts the members of a record in the place of their names in brackets; of each name the first five.
    static std::string getReplaceStr(std::string_view text, const rt::Value& replaceObj);
};

} // namespace game
