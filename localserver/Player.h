// A player as the features see him: his data, his purse, and a way to tell him something.
#pragma once

#include "basic/usrdtsystem/rules/Standing.h"
#include "basic/usrdtsystem/rules/records/MainBlock.h"
#include "localserver/Realm.h"
#include "localserver/Stock.h"
#include "runtime/value/Convert.h"

namespace server {

class Player
{
public:
    Player(Realm& realm, std::string uid) : realm_(&realm), uid_(std::move(uid)) {}

    const std::string& uid() const { return uid_; }
    Realm& realm() const { return *realm_; }
    const game::rules::Tables& tables() const { return realm_->content().tables(); }
    std::int64_t now() const { return realm_->clock().seconds(); }
    bool isToday(const rt::Value& time) const { return Clock::calendar.isSameDay(rt::toInt64(time), now()); }

    // --- Areas. Of the shared ones he sees his server's and the present PvP area.
    std::string personalKey() const { return "personal" + uid_; }
    std::string worldKey() const { return "qmPve" + uid_; }
    std::string serverKey() const { return realm_->serverKey(); }
    std::string pvpKey() const;
    bool sees(std::string_view area) const;

    // --- His data
    game::rules::MainBlock main() const { return block(9); }
    game::rules::MainBlock seenMain() const; // only to be read: it is not looked through for changes
    rt::Value block(int number) const;       // 3: what he holds, 4: his days of play, 7: battles, 11: truces
    game::rules::AreaTree world() const { return realm_->area(worldKey()); }
    rt::Value cities() const;   // of his world, by key, other lords' too
    rt::Value generals() const; // his own, by key
    rt::Value hidden() const { return realm_->hidden(uid_); }
    rt::Value eventRecord(const rt::Key& event) const { return main().ensureEvent(event); }
    game::rules::Bag bag() const { return {tables(), block(3).ensure("props"), now()}; }
    bool hasGeneral(const rt::Key& genId) const; // in either world
    std::string name() const;
    int vipLevel() const;
    rt::Value texts(std::string_view table) const; // for what he alone reads: in the language of his last login

    // --- What things cost and bring: one record {type, id, num, data} or a list of them
    void pay(const rt::Value& cost);     // refuses aloud when anything is lacking
    void deposit(const rt::Value& cost); // the same, but it may come back, so it does not count as spent yet
    void countSpent(const rt::Value& cost);
    rt::Value give(const rt::Value& reward, Caps caps = Caps::ignore); // the keys of the generals who join with it

    // --- His deeds: counted for good and for the day, which ends at the server's midnight, and for the missions that
    // wait for them. The table "analyticsType" may narrow either call to one span, or widen it to both.
    void count(const rt::Key& deed, int more = 1);
    void countToday(const rt::Key& deed, int more = 1);
    int today(const rt::Key& deed) const { return int(deeds().today(deed)); }
    game::rules::Deeds deeds() const;
    game::rules::Standing standing() const; // what the terms of missions see of him

    void signal(int number, rt::Value value = rt::record(), std::string_view key = "");

    std::string area;                  // that his present command is about: one that he sees
    rt::Value price;                   // what he was shown that it costs, where it says so: it takes no more
    bool isEntering = true;            // until his first request for data
    bool wasCutOff = false;            // he enters again, after a lost connection
    std::int64_t minuteOfMissions = 0; // in which they were last looked after
    int menAtAdvice = 0;               // his generals when he was last told what power each city takes

private:
    void countFor(game::rules::Deeds::Span span, const rt::Key& deed, int more);

    Realm* realm_;
    std::string uid_;
};

// To a count in a record, which may be missing so far.
inline void addTo(const rt::Value& record, const rt::Key& key, double more = 1)
{
    record.set(key, game::rules::saturated(rt::finiteOr(record[key], 0) + more));
}

} // namespace server
