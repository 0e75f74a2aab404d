// The ladders of one category. A tap on one opens it, or the box that founds it.
#pragma once

#include "sections/yanwutai/SidePanel.h"
#include "sections/yanwutai/model/YwtModelListManager.h"

namespace game {

class CategoryList : public SidePanel
{
public:
    static rt::Value createParam(std::string_view cityId, int type)
    {
        return rt::record({{"type", type}, {"cityId", cityId}});
    }

    void refreshView();

protected:
    explicit CategoryList(const rt::Key& name) : SidePanel(name, MONEY, LADDERS_HELP) {}

    void addRows(double top);
    void initEvtFun() override;
    void runCurModFun() override;

    int type_ = 0;

private:
    void onRow(KivChildItem& cell);

    LadderModels models_;
};

class YanWuTaiRankSecondList final : public CategoryList
{
public:
    static constexpr auto NAME = "YanWuTaiRankSecondList";
    static YanWuTaiRankSecondList& instance() { return rt::singleton<YanWuTaiRankSecondList>(); }

private:
    friend YanWuTaiRankSecondList& rt::singleton<YanWuTaiRankSecondList>();
    YanWuTaiRankSecondList() : CategoryList(NAME) {}

    void initUiFun() override { addRows(UiBaseConfig::topY1()); }
};

// With a tab for each category of single ladders.
class YanWuTaiRankSecondList2 final : public CategoryList
{
public:
    static constexpr auto NAME = "YanWuTaiRankSecondList2";
    static YanWuTaiRankSecondList2& instance() { return rt::singleton<YanWuTaiRankSecondList2>(); }

    int tabIndex = 0;
    int lastTabIndex = MainCategoryModel::singleTypes.front(); // the category with which it last began to run

private:
    friend YanWuTaiRankSecondList2& rt::singleton<YanWuTaiRankSecondList2>();
    YanWuTaiRankSecondList2() : CategoryList(NAME) {}

    void initUiFun() override;
    void runCurModFun() override;
    void onTab(int index);

    rt::Weak<TabTFOptions> tabs_;
};

} // namespace game
