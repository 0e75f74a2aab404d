// The catalogue of the arena's ladders: those of the table, with what the server's last overview has said of each.
#pragma once

#include "basic/usrdtsystem/rules/Arena.h"
#include "utils/user/UserData.h"

namespace game {

struct MainCategoryModel
{
    enum Type
    {
        MULTI,
        FIXED,
        FIRST_SINGLE
    };
    static constexpr std::array singleTypes{3, 2, 4, 5}; // as their tabs stand
    static rt::Value TypeCfgArr();                       // records {type}
    static std::string titleOf(int type);
};

struct LadderModel : rt::Counted
{
    // --- From the table
    int mainType = 0;
    int type = 0; // these three of a group ladder or a fixed one
    std::string title;
    std::vector<rt::Key> gids;
    std::string gid; // these two of a single one
    std::vector<rt::Key> attachGids;

    // --- From the server
    bool isCreate = true;
    rt::Value userIDs = rt::array(), topFiveInUids = rt::array();
    int totalPower = 0; // of its first place

    static rt::Ref<LadderModel> parse(const rt::Value& row, int mainType);
    rules::Ladder ladder() const;
};
using MultiCategoryModel = LadderModel;
using FixedCategoryModel = LadderModel;
using SingleModel = LadderModel;
using LadderModels = std::vector<rt::Ref<LadderModel>>;

struct SingleCategoryModel
{
    int mainType = 0;
    LadderModels singleModels;
};

class YwtModelListManager final : public rt::Counted
{
public:
    static constexpr auto NAME = "YwtModelListManager";
    static YwtModelListManager& instance() { return rt::singleton<YwtModelListManager>(); }

    void setup(); // once, until it is disposed
    void dispose();

    LadderModels fixedModels, multiModels;
    std::vector<SingleCategoryModel> singleCtyModels;
    static constexpr int STATE_HAS_REWARD = 2;
    int curState = -1;

    void refreshCreatedList(const rt::Value& overview); // {state, allList}
    void resetAllCreateSingleModels();
    void resetAllFixedModel();
    void resetAllMultiModel();

    // --- Single ladders go by their category, 2 to 5. One that there is not is told in a box, and is empty.
    const LadderModels& getSingleModels(int type) const;
    LadderModels getCreateSingleModels(int type) const; // founded or not, the strongest first
    bool isAllCreateSingleModels(int type) const { return getSingleModelsGids(type).empty(); }
    std::vector<std::string> getSingleModelsGids(int type) const; // of those that are not founded
    rt::Ref<SingleModel> getSingleModel(int type, std::string_view gid) const;
    rt::Ref<SingleModel> getSingleModelWithId(std::string_view gid) const;
    rt::Ref<FixedCategoryModel> getFixedModels(int type) const;

    rt::Value getUidsForType(int type) const; // {uid, totalPower} of each ladder's first place, the strongest first
    std::string getRankName(std::string_view listType, int type, std::string_view gid) const; // "" for none
    std::string nameOf(const rules::Ladder& one) const
    {
        return getRankName(one.listType, one.nameType(), one.singleGid);
    }

private:
    friend YwtModelListManager& rt::singleton<YwtModelListManager>();
    YwtModelListManager() = default;

    LadderModels modelsOf(std::string_view listType, int type, std::string_view gid) const;
    void onLoginState(UserDataState state);

    bool isSetUp_ = false;
};

} // namespace game
