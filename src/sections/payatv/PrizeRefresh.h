// The player's prizes of the ranking, one on each page. He may have any of them drawn anew, and takes all on the last.
#pragma once

#include "core/RunningWin.h"
#include "core/TopBars.h"

namespace game {

class PrizeRefresh final : public RunningWin
{
public:
    static constexpr auto NAME = "PrizeRefresh";
    static PrizeRefresh& instance() { return rt::singleton<PrizeRefresh>(); }

    enum Answer
    {
        REDRAW,
        CLAIM_ALL
    };
    using CallBack = rt::Handler<void(int answer, int entry)>;
    static rt::Value createParam(int index, const rt::Key& miss, const CallBack& callBack);

    static std::pair<int, int> placesOf(const rt::Value& lastPlaces, int tier); // the first and the last, from 1
    static bool isCertain(const rt::Value& rwdId);                              // drawing it anew would change nothing

    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }
    void stop(bool /*dispose*/) override { release(); }

private:
    friend PrizeRefresh& rt::singleton<PrizeRefresh>();
    PrizeRefresh() : RunningWin(NAME) {}

    struct Param;
    const Param* param() const;
    rt::Value record() const;

    void initEvtFun() override;
    void runCurModFun() override { refresh(); }
    void disposeUiFun() override;
    void onData(const DataChange& change);
    void close() { Sections::clearSection(NAME, true); }

    void refresh();
    void addArrows(rt::Sprite& sheet, const rt::Rect& row);
    void addButtons(rt::Sprite& sheet, const rt::Rect& row, int tier);
    void answer(Answer what);

    int entry_ = 0;
};

} // namespace game
