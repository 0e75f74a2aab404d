// The base of the tables of rules. Each answers the questions of one feature, and says in one description what it has
// in common with all others:
//
//     class ConSocialBase final : public ConTable<ConSocialBase>
//     {
//         static constexpr ConPart social{"basicPub", "social"};
//
//     public:
//         static constexpr ConAbout about{"ConSocialBase"};
//         int getScKeyDur(const rt::Key& list) const { return social.integer(list, "dur"); }
//     };
//
// The configurations are read at each question, so a refreshed one counts at once. What a table gives is theirs: read
// it, do not change it. A missing text is "", a missing number 0, all else null, unless a function says otherwise;
// 0 and "" are not missing.
#pragma once

#include "basic/usrdtsystem/base/CBaseDt.h"
#include "basic/usrdtsystem/rules/Tables.h"

namespace game {

// A configuration, or a part of one.
struct ConPart
{
    std::string_view configuration, section = {}, part = {};

    rt::Value operator()() const;
    template <class First, class... More>
    rt::Value operator()(const First& first, const More&... more) const
    {
        rt::Value value = (*this)()[first];
        ((value = value[more]), ...);
        return value.orElse(nullptr);
    }
    template <class... Path>
    int integer(const Path&... path) const
    {
        return rt::toInt((*this)(path...));
    }
    template <class... Path>
    std::string text(const Path&... path) const
    {
        return rt::toText((*this)(path...).orElse(""));
    }
};

// What a table makes of a configuration and keeps, so that the configuration can leave the memory. It is made at the
// start or else by the first refresh, and anew by each refresh that changes the configuration.
struct ConKept
{
    std::string_view configuration = {};
    void (*make)(const rt::Value& source, std::string_view name) = nullptr;
    bool atStart = false;
    bool isMerged = false; // of others
};

struct ConAbout
{
    std::string_view name; // on the event bus and in logs
    ConKept kept = {};
};

class ConDtBase : public CBaseDt
{
protected:
    explicit ConDtBase(const ConAbout& about) : about_(about) {}

    void initFun() override;
    void initEvtFun() override;

    virtual void onConfigRefresh(const rt::Key& notice, const rt::Value& names); // of what has changed
    void makeKept();

private:
    const ConAbout& about_;
    bool isKept_ = false;
};

template <class Table>
class ConTable : public ConDtBase
{
public:
    static Table& instance() { return rt::singleton<Table>(); }

protected:
    ConTable() : ConDtBase(Table::about)
    {
        static bool isMade = false;
        if (std::exchange(isMade, true)) throw rt::Error(std::string(Table::about.name) + " is a singleton !!!");
    }
};

// The client's tables, for the pure rules.
const rules::Tables& clientTables();

using rules::atLevel, rules::keyOf, rules::reachedLevel, rules::textOrEmpty;

} // namespace game
