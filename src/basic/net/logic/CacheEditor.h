// The pushes whose whole purpose is to bring the player's cached data up to date: one row for each.
#pragma once

#include "basic/net/LogicEditorBase.h"
#include "utils/user/DataChange.h"

namespace game {

struct CacheRow
{
    enum Record
    {
        ROOT,    // the root itself
        KEY,     // the one under the pushed key
        GENERAL, // pushed as the owner's key, a point and its own
        FIGHT    // pushed as the root's name, a sign and its own
    };
    enum How
    {
        MERGE,   // what has changed comes
        REPLACE, // all of it comes
        LEVEL    // all of it comes, and whoever looks at a part of the old one still sees the living data
    };

    int logic;             // the push's number
    std::string_view root; // "": the pushed key is the root
    Record record;
    How how;
    bool isPersonal = false; // a block of the player's own, whatever area the push names
    bool isStamped = true;   // older versions are refused
    int origin = 0;          // the number under which subscribers hear of the change, if it is not the push's
};

class CacheEditor final : public LogicEditorBase
{
public:
    static std::span<const CacheRow> rows();

    explicit CacheEditor(const CacheRow& row) : row_(row), root_(row.root) {}
    void exeComPre(const rt::Key& area, const std::vector<PushedPair>& pairs) override;
    bool exeCom(const rt::Key& area, const rt::Key& key, const rt::Value& value) override;

private:
    DataChange placeOf(const rt::Key& area, const rt::Key& key) const;
    void askAgain(const DataChange& refused) const;

    const CacheRow& row_;
    const rt::Key root_;
};

// The server says that what the client holds of an area's fights on a grid is void.
class GridFightsDropper final : public LogicEditorBase
{
public:
    void exeComPre(const rt::Key& area, const std::vector<PushedPair>& pairs) override;
};

} // namespace game
