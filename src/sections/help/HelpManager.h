// Cuts out of the book of help what a player has asked for. The book is one page: a <section> for each chapter, and in
// it a <div id="SCREEN"> for each entry. content/make/Help.h tells how a feature adds its own.
#pragma once

#include "runtime/value/Counted.h"

namespace game {

class HelpManager final : public rt::Counted
{
public:
    static constexpr auto NAME = "HelpManager", PAGE = "res/help222.htm";
    static HelpManager& instance() { return rt::singleton<HelpManager>(); }

    void setup(); // reads the book as it is now
    bool hasEntry(std::string_view id) const { return placeOf(id) != std::string::npos; }

    // The chapter of the id, opened at its entry; the whole book for "worldMap" and for an id without one. A search
    // text is marked, and the page opens at its first place.
    std::string setupId(std::string_view id, std::string_view searchStr = "") const;

private:
    std::size_t placeOf(std::string_view id) const;

    std::string book_;
};

} // namespace game
