// The rows of the arena's lists.
#pragma once

#include "sections/yanwutai/model/YwtModelListManager.h"
#include "sections/yanwutai/view/RankRow.h"

namespace game {

// A category, with the strongest of those who lead its ladders.
class YwtAllRankListBaseItemer : public RankRow
{
public:
    using RankRow::RankRow;
    void refresh(const rt::Value& category);
};

// A ladder: its first three players, and the generals who fight there. None of them takes a touch.
class YwtSecondRankListBaseItemer : public RankRow
{
public:
    using RankRow::RankRow;
    static double rowHeight() { return UiBaseConfig::px(150); }

    void refresh(const rt::Ref<LadderModel>& model); // none changes nothing
    void refresh2();                                 // with what the catalogue holds now

    rules::Ladder ladder;
    std::vector<rt::Key> gids;
    bool isCreate = false;

private:
    void addGenerals(const std::string& title);

    rt::Ref<LadderModel> model_;
};

// A place on a ladder: {name, index, power}.
class YanWuTaiListItemer : public RankRow
{
public:
    using RankRow::RankRow;
    void refresh(const rt::Value& record, int ownPlace);

    std::string curUid;
    int rankIndex = 0;
};

// A place in the list of scores: {name, index, jf, ranksObj}.
class YanWuTaiJFListItemer : public RankRow
{
public:
    static constexpr auto NAME = "YanWuTaiJFListItemer";
    using RankRow::RankRow;

    void refresh(const rt::Value& record);
    static std::string titleOf(const rt::Value& ranksObj); // by his best places

    int index = 0;
    rt::Value ranksObj;
    std::string curUid;
};

} // namespace game
