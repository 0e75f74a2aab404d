// The realm of one owner in one area, be he a player or a lord: his seat, his flag and his wars.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"
#include "basic/usrdtsystem/rules/records/KingdomRecord.h"

namespace game {

class Kingdom final : public UDtBase
{
public:
    static constexpr auto NAME = "Kingdom";

    void resetKingdom(const rt::Value& record, const std::string& masterId, const rt::Key& area);
    const rt::Key& area() const { return area_; }
    const std::string& masterId() const { return masterId_; }

    rt::Key mainCityKey() const;
    int flag() const;

    // --- What all its cities yield
    int getKingdomTaxGameMoney() const;
    int getKingdomTaxFood() const;

    // --- War. The records hold the time at which each thing ends, and are null when there never was any.
    int mianZhanTime() const; // seconds that are left of its truce
    bool mianZhan() const { return mianZhanTime() > 0; }
    rt::Value xzUsers() const { return record_.declarations().orElse(nullptr); } // on whom it has declared war, by uid
    bool hasDeclared(const std::string& uid) const;
    rt::Value getSpyCitys() const { return record_.spies().orElse(nullptr); } // by city key
    std::int64_t getSpyCityTime(const rt::Key& cityKey) const;

private:
    rules::KingdomRecord record_;
    std::string masterId_;
    rt::Key area_;
};

struct KingdomSltTerm // what it leaves open fits all
{
    rt::Key area = {};
    std::string masterId = {};
};

} // namespace game
