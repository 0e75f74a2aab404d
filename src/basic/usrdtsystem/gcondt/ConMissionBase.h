// The missions: where they are offered, under which terms they begin and end, what they do and what they bring.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConMissionBase final : public ConTable<ConMissionBase>
{
    static constexpr ConPart missions{"storyConfigMerge"}, settings{"basicPub", "mission"};

public:
    static constexpr ConAbout about{"ConMissBase"};

    enum MissionType
    {
        MTYPE_TRAIN,
        MTYPE_SURVIVAL_MODE,
        MTYPE_WORLD_BOSS,
        MTYPE_STORY_MISSION,
        MTYPE_DAY_MISSION,
        MTYPE_MAIN_QUESTS,
        MTYPE_RED_PROMPT, // a red point, never started nor closed
        MTYPE_CHANG_QI_MISS,
        MTYPE_XIAN_SHI_MISS
    };
    enum ActionType // what running one does, with its actionData
    {
        ACTION_TYPE_TRAIN_FIGHT,
        ACTION_TYPE_SURVIVAL_MODE,
        ACTION_TYPE_WORLD_BOSS,
        ACTION_TYPE_STORY,
        ACTION_TYPE_AS_SCRIPT,
        ACTION_TYPE_POPMSG,
        ACTION_TYPE_WEB_CMD,
        ACTION_TYPE_RED_POINT_PROMPT,
        ACTION_TYPE_RUN_MODULE,
        ACTION_TYPE_RUN_GUIDE
    };
    enum FinishType
    {
        FINISH_TYPE_ONLY_ONCE,
        FINISH_TYPE_ONCE_EVERYDAY,
        FINISH_TYPE_RED_POINT
    };
    static bool isFight(int actionType) { return actionType >= 0 && actionType <= ACTION_TYPE_WORLD_BOSS; }
    static constexpr std::string_view RANDOM_CITY_KEY = "randomCity"; // offered in any city

    // --- Settings: the cities of missions that have none on the map, and the screens that look for new ones
    rt::Value getMissBasicCfg() const { return settings(); }
    rt::Value getMissBasicKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        return settings(key).orElse(otherwise);
    }
    std::string getMissAtvDefCityKey() const { return atvDefCityKey(settings()); }
    std::string getGuideMissCityKey() const { return guideCityKey(settings()); }
    std::string getMissAtvNeedNotStartCityKey() const { return needNotStartCityKey(settings()); }
    // The same for the rules that the server shares, which bring the settings along.
    static std::string atvDefCityKey(const rt::Value& all) { return rt::toText(all["atvDefCityKey"].orElse("cC9_9")); }
    static std::string guideCityKey(const rt::Value& all)
    {
        return rt::toText(all["guideMissCityKey"].orElse("cC99_99"));
    }
    static std::string needNotStartCityKey(const rt::Value& all)
    {
        return rt::toText(all["needNotStartMissCityKey"].orElse("cC100_100"));
    }
    bool isModKeyRfPveMissList(const rt::Key& screen) const
    {
        return settings.integer("rfPveMissModKeys", screen) == 1;
    }

    // --- One mission
    rt::Value getTotalMissionCfg() const { return missions(); }
    rt::Value getMissCfg(const rt::Key& missId) const { return missions(missId); }
    bool isMissIdLegal(const rt::Key& missId) const { return missions(missId).isRecord(); }
    rt::Value getMissCfgKeyVal(const rt::Key& missId, const rt::Key& field, const rt::Value& otherwise = nullptr) const
    {
        return missions(missId, field).orElse(otherwise);
    }
    std::string getMissCityKey(const rt::Key& missId) const { return missions.text(missId, "city"); }
    std::string getMissionGroupKey(const rt::Key& missId) const { return missions.text(missId, "group"); }
    rt::Value getMissRuleObj(const rt::Key& missId) const { return missions(missId, "ruleObj"); } // its terms by key
    int getMissionMoveType(const rt::Key& missId) const { return missions.integer(missId, "moveType"); }
    rt::Value getMissionMoveData(const rt::Key& missId) const { return moveDataOf(missions(missId)); }
    static rt::Value moveDataOf(const rt::Value& row) { return row["moveData"].orElse(rt::array({300, 10})); }
    std::string getMissionGenIconUrl(const rt::Key& missId) const;

    bool isMissFinishOnlyOnce(const rt::Key& missId) const { return ends(missId, FINISH_TYPE_ONLY_ONCE); }
    bool isMissFinishOnceEveryDay(const rt::Key& missId) const { return ends(missId, FINISH_TYPE_ONCE_EVERYDAY); }
    bool isMissFinishRedPointType(const rt::Key& missId) const { return ends(missId, FINISH_TYPE_RED_POINT); }
    bool isMissNeedNotStart(const rt::Key& missId) const
    {
        return getMissCityKey(missId) == getMissAtvNeedNotStartCityKey();
    }

    // --- Lists of GRwdCost, null for none
    std::string getMissRwdId(const rt::Key& missId) const { return missions.text(missId, "rewardId"); }
    std::string getMissCostId(const rt::Key& missId) const { return missions.text(missId, "costId"); }
    rt::Value getMissRwd(const rt::Key& missId) const { return package(getMissRwdId(missId)); }
    rt::Value getMissCost(const rt::Key& missId) const { return package(getMissCostId(missId)); }

    // --- The keys of terms, "start_0" to "start_10" and so on. A mission numbers its own from 0 without a gap.
    static constexpr int TERM_NUM = 11;
    static rt::Key startTerms(int index) { return rt::textOf("start_", index); }
    static rt::Key showTerms(int index) { return rt::textOf("show_", index); }
    static rt::Key closeTerms(int index) { return rt::textOf("close_", index); }
    static rt::Key finishTerms(int index) { return rt::textOf("finish_", index); }
    static bool isStartTermKey(std::string_view key) { return isTerm(key, "start_"); }
    static bool isShowTermKey(std::string_view key) { return isTerm(key, "show_"); }
    static bool isCloseTermKey(std::string_view key) { return isTerm(key, "close_"); }
    static bool isFinishTermKey(std::string_view key) { return isTerm(key, "finish_"); }

private:
    bool ends(const rt::Key& missId, FinishType type) const { return missions(missId, "finishType") == int(type); }
    rt::Value package(const std::string& id) const;
    static bool isTerm(std::string_view key, std::string_view kind);
};

} // namespace game
