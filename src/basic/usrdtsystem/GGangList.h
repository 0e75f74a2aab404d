// The guilds of the server, and who may do what in them. The list is kept between logins, and the server sends only
// what has changed since.
#pragma once

#include "basic/usrdtsystem/gang/Gang.h"

namespace game {

class GGangList final : public UDtBase
{
public:
    static constexpr auto NAME = "GGangList";
    static GGangList& instance() { return rt::singleton<GGangList>(); }

    // --- Settings. Each right is a list of the positions that have it.
    static rt::Value gangCfg();
    static int creatVipLimit(); // the level from which a player may found one
    static constexpr auto APPLYPOW = "applyPowArr", CREATEPOW = "createPowArr", SEARCHGANGPOW = "searchGangPowArr",
                          SEARCHMEMPOW = "searchMemPowArr", DETAILPOW = "detailPowArr",
                          CHANGENAMEPOW = "changeNamePowArr", CHANGEICONPOW = "changeIconPowArr",
                          DONATEPOW = "donatePowArr", CHANGENOTICEPOW = "changeNoticePowArr", LVUPPOW = "lvUpPowArr",
                          WELFAREPOW = "welfarePowArr", MAILPOW = "mailPowArr", KICKMEM = "kickMemPowArr",
                          EXITPOW = "exitPowArr", DISPOW = "disPowArr", APPOINTPOW = "appointPowArr",
                          DEALAPPLYPOW = "dealApplyPowArr", TRANMASTERPOW = "tranMasterPowArr";

    rt::Value gangListObj() const;                  // records by id
    rt::Ref<Gang> getGangDt(const rt::Key& gangId); // none when there is no such guild

    bool judgePow(const rt::Key& right, const rt::Key& targetGangId = {}); // of the player, towards that guild
    bool hasNewApply();                                                    // which he may answer

    // --- Bringing it up to date. Only the last callback is called, and once.
    void checkList(const rt::Handler<void()>& callback = {});
    rt::Value gangStamps() const; // by id
    void refreshList(const rt::Value& reply);
    void refreshLog(const rt::Value& reply);

protected:
    void initFun() override;
    void disposeFun() override;

private:
    friend GGangList& rt::singleton<GGangList>();
    GGangList() = default;

    void onChecked();
    void dropView(const rt::Key& gangId);

    std::unordered_map<rt::Key, rt::Ref<Gang>> views_;
    rt::Handler<void()> whenChecked_;
};

} // namespace game
