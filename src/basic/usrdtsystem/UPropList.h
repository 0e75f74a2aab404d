// The player's bag: "props" in block 3. It lends a view for each key, counts by id, and has the server delete the
// illegal records that a listing meets. Subscribers hear of every change that the server makes to it.
#pragma once

#include "basic/usrdtsystem/base/SharedViews.h"
#include "basic/usrdtsystem/prop/PropSltTerm.h"

namespace game {

class UPropList final : public UDtBase
{
    using Views = SharedViews<Prop>;

public:
    static constexpr auto NAME = "UPropList";
    static UPropList& instance() { return rt::singleton<UPropList>(); }
    using Props = std::vector<rt::Ref<Prop>>;

    // --- Views; none for a key without a record. Giving them back is a courtesy: they last as long as they are held.
    rt::Ref<Prop> getProp(const rt::Key& module, const rt::Key& propKey, bool createIfNull = true);
    Props getPropVecMatchTerm(const rt::Key& module, const PropSltTerm& term); // of the legal records
    rt::Ref<Prop> getPropClone(const rt::Key&, const rt::Ref<Prop>& prop) { return Views::use(prop); }
    Props getPropVecClone(const rt::Key&, const Props& props) { return Views::use(props); }
    void disposeProp(const rt::Key&, const rt::Ref<Prop>& prop) { Views::giveBack(prop); }
    void disposePropVec(const rt::Key&, Props& props) { Views::giveBack(props); }
    void doWaitingDisposes() { views_.dropWaiting(); }

    // --- Records and counts
    rt::Value getPropList() const;
    rt::Value getPropObj(const rt::Key& propKey) const { return getPropList()[propKey].orElse(nullptr); }
    bool isPropObjLegal(const rt::Value& propObj) const;
    rt::Key getPropKeyFromId(const rt::Key& propId) const { return getPropKeyFromPropId(getPropList(), propId); }
    int getPropNum(const rt::Key& propId, const rt::Value& extras = {}) const
    {
        return getPropNumFromPack(getPropList(), propId, extras);
    }

    // --- Changing the client's copy, of which nobody hears. Each gives what was added or, below 0, removed.
    int changePropNum(const rt::Key& propId, int offset, const rt::Value& extras = {});
    int addProp(const rt::Key& propId, int num, const rt::Value& extras = {})
    {
        return changePropNum(propId, std::abs(num), extras);
    }
    int removeProp(const rt::Key& propId, int num, const rt::Value& extras = {})
    {
        return changePropNum(propId, -std::abs(num), extras);
    }
    int changePropKeyNum(const rt::Key& propKey, int offset);
    int addPropKeyNum(const rt::Key& propKey, int num) { return changePropKeyNum(propKey, std::abs(num)); }
    int removePropKeyNum(const rt::Key& propKey, int num) { return changePropKeyNum(propKey, -std::abs(num)); }

    // --- The same for any pack of records, by the rules of rules/Bag.h
    static int getPropNumFromPack(const rt::Value& pack, const rt::Key& propId, const rt::Value& extras = {})
    {
        return bagOf(pack).count(propId, extras);
    }
    static rt::Key getPropKeyFromPropId(const rt::Value& pack, const rt::Key& propId)
    {
        return bagOf(pack).firstKey(propId);
    }
    static bool isPropObjEqual(const rt::Value& propObj, const rt::Key& propId, const rt::Value& extras = {})
    {
        return rules::isItemEqual(propObj, propId, extras);
    }
    static bool isPropObjSameKey(const rt::Value& propObj, const rt::Key& propId, const rt::Value& extras = {});
    static rt::Key getInsertKeyMatched(const rt::Value& pack, const rt::Key& propId, const rt::Value& extras,
                                       bool newKeyIfNull = true);
    static rt::Key getDeleteKeyMatched(const rt::Value& pack, const rt::Key& propId, const rt::Value& extras)
    {
        return bagOf(pack).equalKey(propId, extras);
    }
    static rt::Key getNewPropKey(const rt::Value& pack) { return bagOf(pack).newKey(); }
    static int changePropPack(const rt::Value& pack, const rt::Key& propId, int offset, const rt::Value& extras = {},
                              const rt::Value& changed = {})
    {
        return bagOf(pack.orElse(rt::record()), changed).change(propId, offset, extras);
    }

protected:
    void initEvtFun() override;
    void disposeFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;

private:
    friend UPropList& rt::singleton<UPropList>();
    UPropList() = default;

    static rules::Bag bagOf(const rt::Value& pack, const rt::Value& changed = {});
    rules::Bag bagToChange() const;
    rt::Ref<Prop> lend(const rt::Key& propKey, const rt::Value& record, bool create = true);
    void reportOne();

    Views views_;
    std::vector<rt::Key> illegalKeys_;
};

} // namespace game
