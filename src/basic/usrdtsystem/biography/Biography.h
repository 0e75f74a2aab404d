// One biography and one of its battles as screens show them, and how a screen says which biographies it wants.
// UBiography hands the views out.
#pragma once

#include "basic/usrdtsystem/base/PooledView.h"

namespace game {

class General;

class BiographyBattle final : public PooledView<BiographyBattle>
{
public:
    static constexpr auto NAME = "BiographyBattle";
    BiographyBattle();
    ~BiographyBattle() override;

    void resetBiographyBattle(const rt::Key& batId);
    const rt::Key& id() const { return id_; }
    std::string name() const;
    bool locked() const;
    bool isComplete() const;
    bool isKingFtComplete() const;

    // Who must fight, the chief first; the player need not own them. "g9999" is his king general.
    std::vector<rt::Key> fixedGenArr() const;
    const std::vector<rt::Ref<General>>& fixedGenVec();

protected:
    void disposeFun() override;

private:
    rt::Key id_;
    std::vector<rt::Ref<General>> generals_;
};

// Its subscribers hear of changes of its own record.
class Biography final : public PooledView<Biography>
{
public:
    static constexpr auto NAME = "Biography";

    void resetBiography(const rt::Key& bioId);
    const rt::Key& id() const { return id_; }
    rt::Value bioCfg() const; // null for an id without one
    rt::Value bioObj() const; // empty until the server has something to say of it

    std::string name() const;
    int pow() const; // its rank in a list
    bool locked() const;
    std::string bioBkTextureKey() const;

    rt::Value releatedBatIdArr() const;
    const std::vector<rt::Ref<BiographyBattle>>& bioBatVec(); // in their order, but the locked ones last
    int getRelatedBatNum() const;
    int getCompBatNum() const;

protected:
    void initEvtFun() override;
    void disposeFun() override;

private:
    void onBiographies(const DataChange& change);

    rt::Key id_;
    std::vector<rt::Ref<BiographyBattle>> battles_;
};

struct BioSltTerm
{
    static constexpr int NONE = -1;
    static constexpr int SORT_DEFAULT = 0; // open ones first, then by rising rank, then by id

    int mainType = NONE, sortType = NONE;

    static BioSltTerm getMainType(int mainType) { return {.mainType = mainType}; }
    static BioSltTerm getSortTerm(int sortType) { return {.sortType = sortType}; }
    // What a later term says overrides an earlier one.
    template <std::same_as<BioSltTerm>... Terms>
    static BioSltTerm getMultiTerm(const Terms&... terms)
    {
        BioSltTerm all;
        (all.take(terms), ...);
        return all;
    }

    bool isBioMatchSltTerm(const rt::Key& bioId, const rt::Value& bioObj) const;
    static std::vector<rt::Ref<Biography>> getSortedVec(std::vector<rt::Ref<Biography>> bios, int sortType);

private:
    void take(const BioSltTerm& later);
};

} // namespace game
