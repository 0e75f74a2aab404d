// All generals that the client knows of, in every area and of every owner. It lends one view for each and keeps it
// pointed at his present record; it asks the server, slowly, to delete the player's illegal generals and equipment.
//
// Subscribers hear of every change under "roles" at once. Screens rather listen for the two notices, which come as a
// pair, at most once a frame: first GENERAL_DELETE, then GENERAL_CHANGE, each with {area: {genKey: masterId}}.
#pragma once

#include "basic/usrdtsystem/base/SharedViews.h"
#include "basic/usrdtsystem/general/GenSltTerm.h"

namespace game {

class UGenList final : public UDtBase
{
    struct Address
    {
        rt::Key area, ownerKey, genKey;
        bool operator==(const Address&) const = default;
        std::size_t operator()(const Address& one) const { return one.genKey.hash() ^ one.ownerKey.hash() * 31; }
    };
    using Views = SharedViews<General, Address, Address>;

public:
    static constexpr auto NAME = "UGenList";
    static const rt::Key GENERAL_DELETE, GENERAL_CHANGE;
    static UGenList& instance() { return rt::singleton<UGenList>(); }
    using Generals = GenSltTerm::Generals;

    // --- Views; none for a record that is missing or illegal. Giving them back is a courtesy: they last as long as
    // they are held.
    rt::Ref<General> getGeneral(const rt::Key& module, const rt::Key& area, const std::string& masterId,
                                const rt::Key& genKey, bool createIfNull = true);
    rt::Ref<General> getMyGeneral(const rt::Key& module,
                                  const rt::Key& genKey); // in his own world, else the shared one
    Generals getGenVecMatchTerm(const rt::Key& module, const GenSltTerm& genTerm);
    rt::Ref<General> getGenClone(const rt::Key&, const rt::Ref<General>& inGen) { return Views::use(inGen); }
    Generals getGenVecClone(const rt::Key&, const Generals& inGenVec) { return Views::use(inGenVec); }
    void disposeGeneral(const rt::Key&, const rt::Ref<General>& gen) { Views::giveBack(gen); }
    void disposeGenVec(const rt::Key&, Generals& genVec) { Views::giveBack(genVec); }
    bool disposeGenIfNotExist(const rt::Key& area, const std::string& masterId, const rt::Key& genKey);
    void doWaitingDisposes() { views_.dropWaiting(); }

    // --- Records, legal or not; null when they are not there
    rt::Value getOwnerObj(const rt::Key& area, const rt::Key& ownerKey) const; // all his generals, by key
    rt::Value getGenObj(const rt::Key& area, const std::string& masterId, const rt::Key& genKey) const;
    bool isGenIdExist(const rt::Key& genId) const; // among the player's
    int getGenNum(const rt::Key& genId, const rt::Key& areaLmt = {}, const std::string& masterIdLmt = {}) const;

    static bool isGenObjLegal(const rt::Value& genObj);
    static int getGenObjPeriodIndex(const rt::Value& genObj);

    // --- Extra tests for terms
    static bool canFightMove(const rt::Key& inAreaKey, const std::string& inMasterId, const rt::Key& inGenKey,
                             const rt::Value& genObj);
    static bool canXianJi(const rt::Key& inAreaKey, const std::string& inMasterId, const rt::Key& inGenKey,
                          const rt::Value& genObj); // he may be offered up

    void reportGenErrEquip(const rt::Key& genArea, const rt::Key& genKey);

protected:
    void initFun() override;
    void disposeFun() override;
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;

private:
    friend UGenList& rt::singleton<UGenList>();
    UGenList() = default;

    template <class Visit>
    static void forEach(const rt::Key& areaLmt, const std::string& masterIdLmt, const Visit& visit);
    rt::Ref<General> lend(const Address& address, const rt::Value& record, bool create = true);
    void noteChange(const Address& address);
    void frameEventFun();
    void sendNotices();
    bool reportEquipment();
    void reportGeneral();

    Views views_;
    rt::Value dltBatKeys_, chgBatKeys_; // of the next notices; nothing while there is no news
    int frameIndex_ = 0;
    std::vector<Address> errEquips_;
    std::vector<Address> errGens_; // all that this login has met
    std::size_t errGensHandled_ = 0;
};

} // namespace game
