// How far the player has come in the biographies. Each is a chain of battles from one general's life and has his id;
// biographies are grouped into main types. The records lie in block 7 and are the server's:
//
//     bioRd:    by biography {g}                                 g: its reward is claimed
//     bioBatRd: by battle {f, fLastTime, g, kingFtComplete}      f: times completed
//     typeGpRd: by "m" and a main type, and "total" {g}
//
// What the setters write stays in the cache, and nobody hears of it.
#pragma once

#include "basic/usrdtsystem/biography/Biography.h"

namespace game {

// The two stores of biographies hear of the same changes.
class BiographyStore : public UDtBase
{
public:
    static constexpr auto bioSaveKey = "biographyV1";

protected:
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;
};

class UBiography final : public BiographyStore
{
    using Id = const rt::Key&;

public:
    static constexpr auto NAME = "UBiography";
    static UBiography& instance() { return rt::singleton<UBiography>(); }

    // --- Views: one for all who ask, until the logout
    using Biographies = std::vector<rt::Ref<Biography>>;
    rt::Ref<Biography> getBiography(const rt::Key& module, Id bioId);
    rt::Ref<Biography> getBioClone(const rt::Key&, const rt::Ref<Biography>& bio) const { return held(bio); }
    Biographies getBioVecMatchTerm(const rt::Key& module, const BioSltTerm& term);
    Biographies getBioVecClone(const rt::Key& module, const Biographies& bios) const;
    void disposeBiography(const rt::Key&, const rt::Ref<Biography>& bio) const { bio->useCoundReduce(); }
    void disposeBioVec(const rt::Key& module, Biographies& bios) const;

    rt::Ref<BiographyBattle> getBiographyBattle(const rt::Key& module, Id batId);
    rt::Ref<BiographyBattle> getBiographyBattleClone(const rt::Key&, const rt::Ref<BiographyBattle>& battle) const
    {
        return held(battle);
    }
    void disposeBiographyBattle(const rt::Key&, const rt::Ref<BiographyBattle>& battle) const
    {
        battle->useCoundReduce();
    }

    // --- Records, or one field of them; null for what is not there
    rt::Value getBioObj(Id bioId) const { return getBioRdKeyVal(bioId); }
    rt::Value getBioBatRdObj(Id batId) const { return getBioBatRdKeyVal(batId); }
    rt::Value getBioRdKeyVal(Id id, const rt::Key& valKey = {}) const { return get("bioRd", id, valKey); }
    rt::Value getBioBatRdKeyVal(Id id, const rt::Key& valKey = {}) const { return get("bioBatRd", id, valKey); }
    rt::Value getTypeGpRdKeyVal(Id id, const rt::Key& valKey = {}) const { return get("typeGpRd", id, valKey); }
    void setBioRdKeyVal(Id id, const rt::Key& valKey, const rt::Value& val) const { set("bioRd", id, valKey, val); }
    void setBioBatRdKeyVal(Id id, const rt::Key& valKey, const rt::Value& val) const
    {
        set("bioBatRd", id, valKey, val);
    }
    void setTypeGpRdKeyVal(Id id, const rt::Key& valKey, const rt::Value& val) const
    {
        set("typeGpRd", id, valKey, val);
    }

    // --- Battles
    bool isBioBattleComplete(Id batId) const { return countOf(batId, "f") >= 1; }
    bool isBioBattleKingFtComplete(Id batId) const { return countOf(batId, "kingFtComplete") >= 1; }
    int getBattleRwdGetTimes(Id batId) const { return countOf(batId, "g"); }
    void setBioBattleComplete(Id batId) const;
    int getBioBatCmpNum() const;
    int getDayBatComNumLmt() const; // how many he may complete in a day

    // --- Biographies. One without battles is never complete.
    struct Progress
    {
        int totalNum = 0, finishNum = 0; // battles
    };
    Progress progressOf(Id bioId) const;
    bool isBioRelatedFtComplete(Id bioId) const;
    double getBioRelatedFtCompPrc(Id bioId) const;   // from 0 to 1
    rt::Key getBioNotComRelatedFtId(Id bioId) const; // the first that is left, or none

    // --- Main types
    static constexpr int ALL_TYPES = -1;
    bool isMainTypeBioComplete(int mainType) const; // never one without biographies
    bool isTotalBioComplete() const;
    Progress getMainTypeBioCompValsObj(int mainType = ALL_TYPES) const;

protected:
    void disposeFun() override;

private:
    friend UBiography& rt::singleton<UBiography>();
    UBiography() = default;

    template <class View>
    static rt::Ref<View> held(const rt::Ref<View>& view)
    {
        view->useCoundAdd();
        return view;
    }
    static rt::Value get(const rt::Key& kind, Id id, const rt::Key& valKey);
    static void set(const rt::Key& kind, Id id, const rt::Key& valKey, const rt::Value& val);
    int countOf(Id batId, const rt::Key& field) const;

    std::unordered_map<rt::Key, rt::Ref<Biography>> biographies_;
    std::unordered_map<rt::Key, rt::Ref<BiographyBattle>> battles_;
};

// Which rewards of biographies have been claimed.
class UBiographyRwd final : public BiographyStore
{
public:
    static constexpr auto NAME = "UBiographyRwd";
    static UBiographyRwd& instance() { return rt::singleton<UBiographyRwd>(); }

    bool isBioRwdGot(const rt::Key& bioId) const { return records().getBioRdKeyVal(bioId, "g") == 1; }
    void setBioRwdGot(const rt::Key& bioId) const { records().setBioRdKeyVal(bioId, "g", 1); }
    bool isMainTypeBioRwdGot(int mainType) const { return records().getTypeGpRdKeyVal(groupOf(mainType), "g") == 1; }
    void setMainTypeBioRwdGot(int mainType) const { records().setTypeGpRdKeyVal(groupOf(mainType), "g", 1); }
    bool isTotalBioRwdGot() const { return records().getTypeGpRdKeyVal("total", "g") == 1; }
    void setTotalBioRwdGot() const { records().setTypeGpRdKeyVal("total", "g", 1); }

    bool tryGetBioRwd(const rt::Key& bioId) const; // whether it may be claimed; if not, a message box says why

private:
    friend UBiographyRwd& rt::singleton<UBiographyRwd>();
    UBiographyRwd() = default;

    static const UBiography& records() { return UBiography::instance(); }
    static rt::Key groupOf(int mainType);
};

} // namespace game
