#include "sections/yanwutai/model/YwtModelListManager.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConYanWuTaiListBase.h"
#include "sections/message/MsgBox.h"

namespace game {

using rt::Value;
using rules::Ladder;

namespace {

constexpr const char* categoryTitles[]{"群英", "组合", "猛将", "上将", "军师", "谋士"};

std::vector<rt::Key> keysIn(const Value& ids)
{
    std::vector<rt::Key> keys;
    for (const Value id : ids.items())
        keys.push_back(keyOf(id));
    return keys;
}

LadderModels parseAll(const Value& rows, int mainType)
{
    LadderModels models;
    for (const Value row : rows.items())
        models.push_back(LadderModel::parse(row, mainType));
    return models;
}

// Equal ones stay in the order of the table.
LadderModels strongestFirst(LadderModels models)
{
    std::ranges::stable_sort(models, std::greater(), [](const auto& model) { return model->totalPower; });
    return models;
}

void clearPlayers(const LadderModels& models)
{
    for (const auto& model : models) {
        model->userIDs = rt::array();
        model->topFiveInUids = rt::array();
    }
}

void complain() { MsgBox::addMsg("偶发错误", YwtModelListManager::NAME); }

} // namespace

// --- Models

Value MainCategoryModel::TypeCfgArr()
{
    const Value all = rt::array({rt::record({{"type", int(MULTI)}}), rt::record({{"type", int(FIXED)}})});
    for (const int type : singleTypes)
        all.push(rt::record({{"type", type}}));
    return all;
}

std::string MainCategoryModel::titleOf(int type)
{
    return type >= 0 && type < std::ssize(categoryTitles) ? categoryTitles[type] : "";
}

rt::Ref<LadderModel> LadderModel::parse(const Value& row, int mainType)
{
    const auto model = rt::make<LadderModel>();
    model->mainType = mainType;
    model->type = rt::toInt(row["type"]);
    model->title = textOrEmpty(row["title"]);
    model->gids = keysIn(row["gids"]);
    model->gid = textOrEmpty(row["gid"]);
    model->attachGids = keysIn(row["attachGids"]);
    model->isCreate = mainType < MainCategoryModel::FIRST_SINGLE;
    return model;
}

Ladder LadderModel::ladder() const
{
    if (mainType >= MainCategoryModel::FIRST_SINGLE)
        return {Ladder::SINGLE, mainType - Ladder::firstSingleCategory, gid};
    return {mainType == MainCategoryModel::FIXED ? Ladder::FIXED : Ladder::MULTI, type};
}

// --- Life

void YwtModelListManager::setup()
{
    if (std::exchange(isSetUp_, true)) return;
    const Value lists = ConYanWuTaiListBase::instance().getYwtListCfg()["yanwutaiList"];
    fixedModels = parseAll(lists["fixedList"], MainCategoryModel::FIXED);
    multiModels = parseAll(lists["multiList"], MainCategoryModel::MULTI);
    singleCtyModels.clear();
    for (const Value category : lists["singleList"].items()) {
        const int type = rt::toInt(category["type"]);
        singleCtyModels.push_back({type, parseAll(category["ladders"], type)});
    }
    UserData::addStateChangeHandler(rt::handler(this, &YwtModelListManager::onLoginState));
}

void YwtModelListManager::dispose()
{
    isSetUp_ = false;
    UserData::dltStateChangeHandler(rt::handler(this, &YwtModelListManager::onLoginState));
}

void YwtModelListManager::onLoginState(UserDataState state)
{
    if (state != UserDataState::LOGOUT) return;
    resetAllCreateSingleModels();
    resetAllFixedModel();
    resetAllMultiModel();
}

// --- News

void YwtModelListManager::refreshCreatedList(const Value& overview)
{
    if (overview.isNothing()) return;
    curState = rt::toInt(overview["state"].orElse(-1));
    if (overview["allList"].isNothing()) return;

    resetAllCreateSingleModels();
    for (const auto& [key, news] : overview["allList"].entries()) {
        const auto ladder = Ladder::ofKey(key.text());
        if (!ladder) continue;
        for (const auto& model : modelsOf(ladder->listType, ladder->nameType(), ladder->singleGid)) {
            model->isCreate = true;
            model->userIDs = news["uids"];
            model->topFiveInUids = news["topFiveInUids"];
            if (news["fightPowers"].size()) model->totalPower = rt::toInt(news["fightPowers"][0]);
        }
    }
}

void YwtModelListManager::resetAllCreateSingleModels()
{
    for (const auto& category : singleCtyModels)
        for (const auto& model : category.singleModels) {
            model->isCreate = false;
            model->userIDs = rt::array();
        }
}

void YwtModelListManager::resetAllFixedModel() { clearPlayers(fixedModels); }
void YwtModelListManager::resetAllMultiModel() { clearPlayers(multiModels); }

// --- Questions

const LadderModels& YwtModelListManager::getSingleModels(int type) const
{
    static const LadderModels none;
    const auto found = std::ranges::find(singleCtyModels, type, &SingleCategoryModel::mainType);
    if (found != singleCtyModels.end()) return found->singleModels;
    complain();
    return none;
}

LadderModels YwtModelListManager::getCreateSingleModels(int type) const
{
    return strongestFirst(getSingleModels(type));
}

std::vector<std::string> YwtModelListManager::getSingleModelsGids(int type) const
{
    std::vector<std::string> gids;
    for (const auto& model : getSingleModels(type))
        if (!model->isCreate) gids.push_back(model->gid);
    return gids;
}

rt::Ref<SingleModel> YwtModelListManager::getSingleModel(int type, std::string_view gid) const
{
    const auto found = modelsOf(Ladder::SINGLE, type, gid);
    return found.empty() ? nullptr : found.front();
}

rt::Ref<SingleModel> YwtModelListManager::getSingleModelWithId(std::string_view gid) const
{
    for (const auto& category : singleCtyModels)
        if (const auto model = getSingleModel(category.mainType, gid)) return model;
    return nullptr;
}

rt::Ref<FixedCategoryModel> YwtModelListManager::getFixedModels(int type) const
{
    const auto found = modelsOf(Ladder::FIXED, type, "");
    if (!found.empty()) return found.front();
    complain();
    return nullptr;
}

Value YwtModelListManager::getUidsForType(int type) const
{
    const Value firsts = rt::array();
    if (type < 0 || type >= std::ssize(categoryTitles)) return firsts;
    for (const auto& model : strongestFirst(type == MainCategoryModel::MULTI   ? multiModels
                                            : type == MainCategoryModel::FIXED ? fixedModels
                                                                               : getSingleModels(type)))
        if (model->userIDs.size())
            firsts.push(rt::record({{"uid", model->userIDs[0]}, {"totalPower", model->totalPower}}));
    return firsts;
}

std::string YwtModelListManager::getRankName(std::string_view listType, int type, std::string_view gid) const
{
    const auto found = modelsOf(listType, type, gid);
    if (found.empty()) return "";
    if (listType != Ladder::SINGLE) return found.front()->title;
    return ConGenBase::instance().getGenName(rt::Key(gid)) + say("ywt_jfItem_rankBangTitle");
}

LadderModels YwtModelListManager::modelsOf(std::string_view listType, int type, std::string_view gid) const
{
    const bool isSingle = listType == Ladder::SINGLE;
    LadderModels models = isSingle                    ? getSingleModels(type)
                          : listType == Ladder::FIXED ? fixedModels
                          : listType == Ladder::MULTI ? multiModels
                                                      : LadderModels();
    std::erase_if(models, [&](const auto& model) { return isSingle ? model->gid != gid : model->type != type; });
    return models;
}

} // namespace game
