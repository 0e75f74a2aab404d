// The two pages that list people: a guild's members, and those who have applied to it.
#pragma once

#include "basic/component/otherclass/NullSign.h"
#include "sections/gang/ui/cmpt/GangRowList.h"
#include "sections/gang/ui/modSp/GangTab.h"

namespace game {

class GangPeopleSp : public GangTab
{
public:
    void stop() override;

protected:
    using GangTab::GangTab;
    void makeRows(const rt::Key& group, const GangRowList::StyleOf& styleOf = {});

    rt::Ref<GangRowList> rows_;
};

class GangMemListSp final : public GangPeopleSp
{
public:
    static constexpr auto NAME = "GangMemListSp";
    GangMemListSp() : GangPeopleSp(NAME) {}

private:
    void start() override;
    void showGang(const Gang& gang) override;
    int styleOf(int index) const;

    struct Entry
    {
        std::string uid;
        rt::Value memObj;
    };
    std::vector<Entry> entries_;
};

class GangApplySp final : public GangPeopleSp
{
public:
    static constexpr auto NAME = "GangApplySp";
    GangApplySp() : GangPeopleSp(NAME) {}

private:
    void start() override { makeRows(NAME); }
    void showGang(const Gang& gang) override;

    rt::Borrowed<NullSign> nobody_;
};

} // namespace game
