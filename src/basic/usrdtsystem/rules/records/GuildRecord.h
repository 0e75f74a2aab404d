// A guild, below "gang" of a server's area.
#pragma once

#include "basic/usrdtsystem/rules/records/Record.h"

namespace game::rules {

class GuildRecord : public Record
{
public:
    using Record::Record;

    std::string name() const { return textOrEmpty(its()["gangName"]); }
    int level() const { return number("level"); } // from 0
    void setLevel(int level) const { set("level", level); }
    std::int64_t score() const { return rt::toInt64(its()["score"]); }

    // --- Its people, by uid: {type: a Gang::Position, score, joinTime}
    rt::Value members() const { return its()["memList"]; }
    rt::Value member(const rt::Key& uid) const { return members()[uid]; }
    rt::Value applications() const { return its()["server"]["pendingList"]; } // {uid, time}, the oldest first

    // That another guild take it in: {gangId, sendTime, cancleTime}
    rt::Value request() const { return its()["joinGang"]; }
};

} // namespace game::rules
