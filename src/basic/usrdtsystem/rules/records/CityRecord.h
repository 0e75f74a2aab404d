// A city, below "citys" of an area. What the tables say of it stands in their row for its id.
#pragma once

#include "basic/usrdtsystem/rules/records/Record.h"

namespace game::rules {

class CityRecord : public Record
{
public:
    using Record::Record;

    rt::Value id() const { return its()[ID]; }
    bool isHidden() const { return its()["hide"].truthy(); } // not yet on the player's map
    int level() const { return number(LEVEL); }              // counted from 0
    void setLevel(int level) const { set(LEVEL, level); }

    // --- Whose it is
    std::string owner() const { return textOrEmpty(its()[OWNER]); } // his uid; "" when it is free
    bool isOf(std::string_view uid) const { return its()[OWNER] == uid; }
    bool isFree() const { return !its()[OWNER].truthy(); }
    void setOwner(std::string_view uid) const { set(OWNER, uid); }
    std::string tributeTaker() const { return textOrEmpty(its()["plunderId"]); } // in the shared world; or ""

    // --- Its defence
    rt::Value battleArray() const { return its()["sceneObj"]; } // {rolesArr: keys of generals, scene: who stands where}
    rt::Key starGeneral() const { return keyOf(its()["starGen"]); }

    std::int64_t lastTax() const { return time("taxLastTime"); }

private:
    static inline const rt::Key ID{"id"}, LEVEL{"lv"}, OWNER{"masterId"};
};

} // namespace game::rules
