// The three lists of the ranking: of players, of guilds, and of the members of one guild.
#pragma once

#include "basic/component/list/ScrollUiDisplay.h"
#include "component/text/KivCDText.h"
#include "sections/payatv/PayAtvPage.h"
#include "sections/payatv/ShowPayItem.h"

namespace game {

// A title on a plate, rows that scroll, and a line at the foot.
class PayAtvList : public PayAtvPage
{
protected:
    void build() override;
    rt::Sprite& showRows(const std::string& title, const rt::Value& list, int slots, Kind kind); // gives the sheet
    rt::Rect foot() const;

    std::vector<rt::Borrowed<ShowPayItem>> rows_;

private:
    rt::Ref<ScrollUiDisplay> panel_;
};

// While the ranking runs it counts down to the next fetch. If it is hidden then, it fetches when it is shown again.
class PayAtvRanking : public PayAtvList
{
public:
    void refresh(const rt::Value& list);

protected:
    PayAtvRanking(const char* name, Kind kind, int leastSlots) : name_(name), kind_(kind), leastSlots_(leastSlots) {}

    virtual std::string title() const = 0;
    virtual std::string ownName() const = 0;
    virtual std::string placeLine(int ownPlace) const = 0; // from 1; 0 without one

private:
    rt::Ref<KivCDText> addCountdown(rt::Sprite& sheet);
    void askAgain();

    const char* const name_;
    const Kind kind_;
    const int leastSlots_;
    std::int64_t askedAt_ = 0;
};

class PayAtvRank final : public PayAtvRanking
{
public:
    static constexpr auto NAME = "PayAtvRank";
    PayAtvRank() : PayAtvRanking(NAME, PERSONAL, 10) {}

private:
    std::string title() const override;
    std::string ownName() const override;
    std::string placeLine(int ownPlace) const override;
};

class PayAtvGangRank final : public PayAtvRanking
{
public:
    static constexpr auto NAME = "PayAtvGangRank";
    PayAtvGangRank() : PayAtvRanking(NAME, GUILD, 3) {}

private:
    std::string title() const override;
    std::string ownName() const override;
    std::string placeLine(int ownPlace) const override;
};

class PayAtvOneRank final : public PayAtvList
{
public:
    static constexpr auto NAME = "PayAtvOneRank";
    void refresh(int index, const rt::Value& guildRow, int kind); // those of the prize page, to which it leads back
};

} // namespace game
