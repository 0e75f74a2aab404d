#include "sections/yanwutai/YanWuTaiRankSecondList.h"

#include "sections/yanwutai/YanWuTaiAddBox.h"
#include "sections/yanwutai/YanWuTaiRankListBox.h"
#include "sections/yanwutai/model/YanWuTaiRanListManager.h"
#include "sections/yanwutai/view/LadderRows.h"

namespace game {

using Row = YwtSecondRankListBaseItemer;
using Store = YanWuTaiRanListManager;

void CategoryList::addRows(double top)
{
    addGround("textures/other/ywt_wall.atf");
    addList(below(top), Row::rowHeight());
}

void CategoryList::initEvtFun()
{
    SidePanel::initEvtFun();
    follow(Store::instance(), rt::handler(this, [this](const std::string& kind) {
               if (kind == Store::ALL_LIST) refreshView();
           }));
}

void CategoryList::runCurModFun()
{
    type_ = rt::toInt(sectionSwitch()["type"]);
    refreshView();
}

void CategoryList::refreshView()
{
    const auto& catalogue = YwtModelListManager::instance();
    if (type_ == MainCategoryModel::FIXED) models_ = catalogue.fixedModels;
    if (std::ranges::count(MainCategoryModel::singleTypes, type_)) models_ = catalogue.getCreateSingleModels(type_);

    const auto fill = [this](KivChildItem& cell) {
        cell.extraUiObj<Row>().refresh(models_.at(std::size_t(cell.dataIndex())));
    };
    showRows(rt::array(std::vector<rt::Value>(models_.size(), true)), rt::handler(this, fill),
             rt::handler(this, &CategoryList::onRow));
    Store::instance().ringIfPlaceGained();
}

void CategoryList::onRow(KivChildItem& cell)
{
    Row& row = cell.extraUiObj<Row>();
    row.refresh2();
    if (row.isCreate)
        Sections::show(YanWuTaiRankListBox::NAME, name(),
                       YanWuTaiRankListBox::createParam(textOrEmpty(sectionSwitch()["cityId"]), row.ladder));
    else
        Sections::show(YanWuTaiAddBox::NAME, name(),
                       YanWuTaiAddBox::createParam(row.ladder.smallType, row.ladder.singleGid));
}

// --- With tabs

void YanWuTaiRankSecondList2::initUiFun()
{
    std::vector<std::string> titles;
    for (const int type : MainCategoryModel::singleTypes)
        titles.push_back(MainCategoryModel::titleOf(type));
    const auto tabs = addTabs(titles, rt::handler(this, &YanWuTaiRankSecondList2::onTab));
    addRows(tabs->y() + tabs->height());
    tabs->resetTabEvent(bottomSprite().get(), 0, list()->y(), list()->width(), list()->height());
    tabs_ = tabs;
}

void YanWuTaiRankSecondList2::runCurModFun()
{
    CategoryList::runCurModFun();
    const auto& types = MainCategoryModel::singleTypes;
    if (const auto found = std::ranges::find(types, type_); found != types.end()) tabIndex = int(found - types.begin());
    tabs_.lock()->setSelectedIndex(tabIndex);
    lastTabIndex = type_;
}

void YanWuTaiRankSecondList2::onTab(int index)
{
    tabIndex = index;
    type_ = MainCategoryModel::singleTypes.at(std::size_t(index));
    sectionSwitch().set("type", type_);
    refreshView();
}

} // namespace game
