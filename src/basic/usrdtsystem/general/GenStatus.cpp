/*
 * Answers for a general's attributes and fight power, mostly out of one kept result. The getters
 * draw on strength(), which lists what the result depends on, compares that with the list of the
 * last reckoning and works it out anew only when they differ. Trained base values come straight
 * from the record. The star general's bonus is kept apart and enters only
 * getFightPowerIncludeStar(), which reckons afresh at each call.
 */
#include "basic/usrdtsystem/general/GenStatus.h"

#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/general/GPGeneral.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

// Lists what a general's strength is made of, in a form that is quick to compare: the records themselves, their stamps,
// and what time alone changes.
class Sources
{
public:
    Sources(const Value& fellows, std::int64_t now, std::vector<Value>& list)
        : fellows_(fellows),
          now_(now),
          list_(list)
    {}

    void add(const Value& general)
    {
        static const Key timeStamp{"timeStamp"}, endTimeStamp{"endTimeStamp"};
        if (std::ranges::count(list_, general)) return; // assistants may form a ring
        list_.push_back(general);
        list_.push_back(general[timeStamp]);
        // The stamp stays the same when its time passes, so the passing is listed too: an end of
        // 100 gives false at 100 and true at 101.
        list_.emplace_back(general[endTimeStamp].truthy() && now_ > rt::toInt64(general[endTimeStamp]));
        for (const Key& cell : rules::equipmentCells)
            addPiece(general[cell]);
        for (const int type : rules::assistantTypes)
            if (const Value assistant = fellows_[rules::assistantKeyOf(general, type)]; assistant.isRecord())
                add(assistant);
    }

private:
    void addPiece(const Value& piece)
    {
        list_.push_back(piece);
        // -1 marks a piece that has run out, whose growth is then not asked; a cell without a
        // record adds just its own value.
        if (piece.isRecord())
            list_.emplace_back(rules::hasRunOut(piece, now_) ? -1 : equipment_.hasGrownOn(piece, now_));
    }

    const Value& fellows_;
    std::int64_t now_;
    std::vector<Value>& list_;
    rules::EquipmentRules equipment_{clientTables()};
};

} // namespace

Value GenStatus::fellows() const
{
    static const rt::Key brought{GPGeneral::ASSISTANTS};
    // Assistants that the record brings along win over the owner's generals in the store.
    if (const Value assistants = genObj()[brought]; assistants.isRecord()) return assistants;
    return UGenList::instance().getOwnerObj(curGen().area(), curGen().genKingdomSaveKey());
}

const rules::Strength& GenStatus::strength() const
{
    // One list serves all generals, so nothing called before the copy into keptFor_ may ask for a
    // strength: that would empty it.
    static std::vector<Value>& present = *new std::vector<Value>; // keeps its room from call to call
    const Value all = fellows();
    const auto time = now();
    present.clear();
    Sources(all, time, present).add(genObj());
    // The list holds at least the record and its stamps, so an emptied keptFor_ never matches and
    // forces a reckoning.
    if (present != keptFor_) {
        kept_ = rules::strengthOf(clientTables(), genObj(), all, time, {.genId = curGen().id()});
        // Set before the refresh below, so that a question asked during it can find the kept
        // result.
        keptFor_ = present;
        curGen().genEquList().doGenRefresh(); // tells the server of pieces that did not count
    }
    present.clear();
    return kept_;
}

void GenStatus::forget()
{
    reckonAnew();
    starGenChg_ = {};
}

// --- Attributes

double GenStatus::getSt(const Key& stKey) const
{
    const auto attribute = rules::attributeOf(stKey);
    return attribute ? strength().value[*attribute] : 0;
}

int GenStatus::getStBase(const Key& stKey) const
{
    const auto attribute = rules::attributeOf(stKey);
    if (!attribute) return 0;
    return rules::isTrained(*attribute) ? rules::trainedValue(clientTables(), genObj(), stKey) : base(*attribute);
}

int GenStatus::getBaseFtStatus(const Key& stKey, bool emptyCalc) const
{
    const auto attribute = rules::attributeOf(stKey);
    return attribute ? rules::derivedBase(clientTables(), *attribute, emptyCalc ? strength().base : strength().value)
                     : 0;
}

bool GenStatus::isStatusFull(const Key& stKey) const
{
    if (!stKey.text().empty()) return getStBase(stKey) >= getStRealLmt(stKey);
    return std::ranges::all_of(ConGenStatusBase::STATUS_KEY_LIST, [&](auto key) { return isStatusFull(key); });
}

bool GenStatus::isHpFull(const Value& genObj) const
{
    return rules::trainedValue(clientTables(), genObj, FSTATUS_HP) >= curGen().hpTopLmt();
}

// --- The star general

void GenStatus::rfStarGeneral()
{
    // The bonus is a snapshot: later changes of either general do not reach it until this is
    // called again.
    const auto star = curGen().startGen();
    starGenChg_ =
        star ? rules::starBonus(clientTables(), "jiangxingV1", strength(), star->genStatus().strength()) : Value();
}

int GenStatus::getFightPowerIncludeStar() const
{
    rules::Reckoning how{.genId = curGen().id()};
    for (const auto attribute : rules::allAttributes)
        if (rules::isWhole(attribute)) how.changes[attribute] = getStatusStarChgVal(rules::attributeKey(attribute));
    return rules::strengthOf(clientTables(), genObj(), fellows(), now(), how).power;
}

} // namespace game
