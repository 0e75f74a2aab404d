// The texts of the game by key. Screens ask for them through Languages.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINlanguage.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConLanguageBase final : public ConTable<ConLanguageBase>
{
public:
    static constexpr ConAbout about{"ConLanguageBase", {"language", &BINlanguage::reset, true}};

    // The key itself when it has no text.
    static std::string getLanguage(const rt::Key& key, const rt::Value& replaceObj = {});
    static bool isLanguageExist(const rt::Key& key);
    static int ver() { return BINlanguage::ver(); } // for texts that are made of others: another version, other texts

    // Puts the members of a record in the place of their names in brackets; of each name the first five.
    static std::string getReplaceStr(std::string_view text, const rt::Value& replaceObj);
    // Such a record of names and values in turn. What has no name is left out.
    template <class... NamesAndValues>
    static rt::Value getRepKeyPm(const NamesAndValues&... all)
    {
        static_assert(sizeof...(all) % 2 == 0, "each name has a value");
        const rt::Value given = rt::array({rt::Value(all)...}), members = rt::record();
        for (int i = 0; i < given.size(); i += 2)
            if (given[i].truthy()) members.set(rt::toText(given[i]), rt::toText(given[i + 1]));
        return members;
    }
};

} // namespace game
