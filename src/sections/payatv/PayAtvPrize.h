// What one place of either ranking wins. On the days of the prizes it is here that they are claimed.
#pragma once

#include "basic/component/list/ScrollUiDisplay.h"
#include "sections/payatv/PayAtvPage.h"

namespace game {

class PayAtvPrize final : public PayAtvPage
{
public:
    static constexpr auto NAME = "PayAtvPrize";

    void refresh(int index, const rt::Value& row, int kind = PERSONAL); // without a row for an empty place
    void rankDataRefresh(const rt::Value& guilds);

private:
    void build() override;
    void onData(const DataChange& change);
    bool mayClaim() const;

    // --- What scrolls, from the top
    void addTitle(const rt::Key& text, const rt::Key& helpId = {});
    void addRewards(const rt::Value& idOrList);
    void addText(const std::string& text);
    void addPersonalPrizes();
    void addGuildPrizes();

    void addButtons(rt::Sprite& sheet, const rt::Rect& box);
    void onMain();
    void onView() const;
    void onAnswer(int answer, int entry) const;

    int index_ = 0, kind_ = PERSONAL;
    rt::Value row_;
    bool canPrize_ = false; // the main button claims
    rt::Ref<ScrollUiDisplay> panel_;
    double end_ = 0; // of what is in it so far
};

} // namespace game
