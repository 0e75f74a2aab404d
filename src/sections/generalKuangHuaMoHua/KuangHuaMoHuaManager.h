// The one place that reads the settings of transformations, sends their requests and passes the answers on. An answer
// only says that "khmoData" in block 9 has changed.
#pragma once

#include "basic/usrdtsystem/rules/Transformations.h"
#include "runtime/common.h"
#include "runtime/value/Handler.h"
#include "runtime/value/Subscribers.h"

namespace game {

class KuangHuaMoHuaManager final : public rt::Counted
{
public:
    static constexpr auto NAME = "KuangHuaMoHuaManager";
    static KuangHuaMoHuaManager& instance() { return rt::singleton<KuangHuaMoHuaManager>(); }

    using enum rules::TransformationKind;
    static constexpr int LEVEL_ONE = 1, LEVEL_TWO = 2, LEVEL_THREE = 3;

    // --- The settings
    int getCurShiQi() const; // the level that is offered today
    rt::Value getPropIdWithGid(const rt::Key& genId, int kmType = TMOHUA) const;
    rt::Value getPropIdWithGid3(const rt::Key& genId, int kmType = TMOHUA) const; // of the last level
    rt::Key getskillIdWithGid(const rt::Key& genId) const;
    std::string getMHTextureWithGid(const rt::Key& genId) const;
    rt::Key getKmHeChengCost(int kmType, int kmLevel = 0) const; // the level counts from 0

    // --- Requests
    enum Request
    {
        OFFER,
        OFFER_ANEW,
        BEGIN,
        ROLL_ANEW,
        COMPLETE,
        RAISE_SKILL
    };
    void onInitGenId(int kmType = TMOHUA) const { send(OFFER, kmType); }
    void onKMGenIdRefresh(int kmType = TMOHUA) const { send(OFFER_ANEW, kmType); }
    void onBeginKMGenId(const rt::Key& genZhuKey, const rt::Key& genHeKey, const rt::Key& propKey,
                        int kmType = TMOHUA) const;
    void onKMStatusRefresh(int kmType = TMOHUA) const { send(ROLL_ANEW, kmType); }
    void onKMComplete(int kmType = TMOHUA) const { send(COMPLETE, kmType); }
    void onKMSkillLvUp(const rt::Key& genKey, int kmType = TMOHUA, const rt::Value& price = {}) const;

    // --- Answers, by their kind
    static constexpr std::string_view InitGenIds = "InitGenIds", RefreshGenIds = "RefreshGenIds",
                                      khmhHechengIng = "khmhHechengIng", RefreshStatus = "RefreshStatus",
                                      KhmhComplete = "KhmhComplete";
    using Update = rt::Handler<void(const rt::Key& kind)>;
    void registFun(const Update& update) { updates_.add(update); }
    void unrigistFun(const Update& update) { updates_.remove(update); }
    void refresh(const rt::Value& /*answer*/, const rt::Key& kind) { updates_.call(kind); }

private:
    friend KuangHuaMoHuaManager& rt::singleton<KuangHuaMoHuaManager>();
    KuangHuaMoHuaManager() = default;

    static void send(Request type, int kmType);

    rt::Subscribers<const rt::Key&> updates_{NAME};
};

} // namespace game
