// The handbook: all generals of the game, page by page. The player lights the entry of one whom he has raised far
// enough, and lit entries let him keep more generals.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"
#include "basic/usrdtsystem/rules/Biographies.h"

namespace game {

class General;

class UManual final : public UDtBase
{
public:
    static constexpr auto NAME = "UManual";
    static UManual& instance();

    static constexpr int ACTIVE_GRADE = rules::handbookGrade,
                         ACTIVE_PERIOD = rules::handbookPeriod; // which two of his generals of one id may reach apart

    // --- Entries
    bool isGenActive(const General& general) const;
    bool isGenActiveById(const rt::Key& genId) const;
    bool canActive(const General& general); // by his generals as they were at the first question since disposeData()
    void disposeData() { best_.reset(); }

    int todayActiveNum() const;
    int tujianActivedNum() const;
    int tujianMaxNum();
    int genMaxLimit() const; // the further places for generals

    // --- Pages, each by name. They are made once, and serve every player.
    using Page = std::vector<rt::Ref<General>>;
    const std::vector<Page>& getMainGenList(bool isRefresh = false);
    void disposeGenDataArr();

protected:
    void disposeFun() override;

private:
    friend UManual& rt::singleton<UManual>();
    UManual();
    ~UManual() override;

    void findBest();

    struct Best
    {
        int star = 0, periodIndex = 0;
    };
    std::optional<std::unordered_map<rt::Key, Best>> best_; // by id
    std::optional<std::vector<Page>> pages_;
};

} // namespace game
