// The four pages of the monthly rating, and the row of its lists.
#pragma once

#include "basic/usrdtsystem/rules/Rating.h"
#include "component/base/PooledSprite.h"
#include "sections/atvList/AtvPage.h"

namespace game {

class ShowItem final : public PooledSprite<ShowItem, AtvPage>
{
public:
    static constexpr auto NAME = "ShowItem";
    static rt::Ref<ShowItem> getShowItem() { return take(); }
    static void disShowItem(const rt::Ref<ShowItem>& item) { giveBack(item); }

    enum Kind
    {
        RATED, // with what is said of him most
        FINAL  // or with his title, if he has earned one
    };
    void resetData(const rt::Value& entry, int index, Kind kind, int shown, int maxPay);
    void sclear() override;
};

class YueDanPingStart final : public AtvStart
{
public:
    YueDanPingStart();

private:
    std::string rules() const override;
};

class YueDanJudge final : public AtvPage
{
private:
    void compose() override;
    void onRow(const rt::Value& entry);
};

class YueDanPingPrize final : public AtvPage
{
public:
    YueDanPingPrize(int place, rt::Value entry);

private:
    void compose() override;
    void drawBox(rules::Rating::PrizeType type, bool isTaken, const std::string& caption, rt::Rect room);
    void onData(const DataChange& change);

    const int place_;
    const rt::Value entry_;
};

class YueDanPingRank final : public AtvPage
{
private:
    void compose() override;
};

} // namespace game
