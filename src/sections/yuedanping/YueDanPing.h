// The monthly rating: on most days the list of the richest, whom he may rate; on the results days last month's list,
// and his rewards for a place on it. The last answer is kept in the server's area of his data.
#pragma once

#include "basic/usrdtsystem/rules/Rating.h"
#include "sections/atvList/QuestWin.h"

namespace game {

class YueDanPing final : public QuestWin<>
{
public:
    static constexpr auto NAME = rules::Rating::EVENT;
    static YueDanPing& instance() { return rt::singleton<YueDanPing>(); }

    static rules::Rating rating();
    bool hasPrize() const;
    int getHuodongState(const rt::Key& = {}, const rt::Key& = {}) const override { return hasPrize(); }
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;
    void stop(bool /*dispose*/) override { release(); }

    // --- For its pages
    const rt::Value& rank() const { return rank_; }
    const rt::Value& lastRank() const { return lastRank_; }
    static std::vector<int> getShowNumArr(const rt::Value& list); // none is less than three quarters of the one before
    std::string getChengHao(const rt::Value& item, const rt::Value& type, const rt::Value& index) const;
    std::string titleOf(const rt::Value& holder) const
    {
        return getChengHao(holder["chengHao0"], holder["chengHao1"], holder["chengHao2"]);
    }
    std::string getSelfChenHao() const; // "" without one

    void showYueDanStart();
    void showYueDanJudge();
    void showGetPrize(int place, const rt::Value& entry);
    void showPrizeRank();

    // --- Requests
    void getData() const { send("doType", rules::Rating::LISTS); }
    void judge(const std::string& uid, int index) const;
    void getPrize(rules::Rating::PrizeType type) const;

private:
    friend YueDanPing& rt::singleton<YueDanPing>();
    YueDanPing() : QuestWin(NAME) {}

    void doSecAutoStart() override { runCurModFun(); } // the lists and the page stay
    void runCurModFun() override;
    void stopCurModFun() override;
    void onAnswer(const rt::Value& data) override;
    void showLists();

    rt::Value rank_, lastRank_;
};

} // namespace game
