#include "sections/user/mod/SelectHeadList.h"

#include "basic/LocalResPath.h"
#include "basic/component/back/Scenery.h"
#include "basic/component/bar/KivTopTextBar.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/rules/Identity.h"
#include "core/Sections.h"
#include "sections/user/mod/HeadCard.h"
#include "utils/events/TouchObject.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

std::vector<int> headsOf(int sex)
{
    std::vector<int> ids;
    for (const rt::Value id : ConBasicPubBase::instance().getBasicPubKeyVal("user")[rules::headLists[sex]].items())
        ids.push_back(rt::toInt(id));
    return ids;
}

int cellSide() { return int(Ui::standardPx() * Ui::getIconScale(0)); }

struct Cell
{
    explicit Cell(rt::Sprite& cell) { cell.addChild(card.ref()); }
    rt::Borrowed<HeadCard> card = HeadCard::borrow(cellSide());
};

} // namespace

void SelectHeadList::init(rt::Sprite& container, const rt::Key& module, const rt::Handler<void(int)>& confirmed)
{
    constexpr int paper = 4;
    open(container, module, paper);
    findCurrentHead();
    add(Scenery::wash(Scenery::acrossStage(), {0, 0, Ui::stageW(), Ui::stageH() - Ui::confirmBoxH() - Ui::flyBoxH()}));

    const auto title = add(KivTopTextBar::borrow());
    title->init(say("head_selecthead"));
    title->setY(Ui::topH1()); // the top bar would hide it

    const auto tabs = add(TabTFOptions::borrow());
    tabs->setTabSltChgCallBack(rt::handler(this, &SelectHeadList::sltOpt));
    tabs->resetTabItems({say("sexMale"), say("sexFemale")}, sex_, "SelectHeadList", 1);
    tabs->setY(title->y() + KivTopTextBar::getHeight());

    list_ = add(ScrollItemList::borrow());
    const double foot = addConfirmBox(rt::handler(this, [module] { Sections::hide(module, module, true); }),
                                      rt::handler(this, [this, confirmed] { confirmed(selecteIconId_); }));
    const double top = tabs->y() + tabs->height() + Ui::verSpace1();
    list_->setLayout(gridFor(Ui::stageW(), Ui::stageH() - top - foot - Ui::px(60)));
    list_->setY(top);
    refreshList();
}

void SelectHeadList::dispose()
{
    list_ = nullptr;
    takeDown();
}

ListLayout SelectHeadList::gridFor(double width, double height)
{
    const double side = cellSide(), margin = Ui::leftGap2();
    const auto gapOf = [&](int columns) {
        return columns > 1 ? std::trunc((width - 2 * margin - side * columns) / (columns - 1)) : 0;
    };
    int columns = std::max(int((width - margin) / side), 1);
    if (columns > 1 && gapOf(columns) < Ui::leftGap3()) --columns;
    const double gap = gapOf(columns);
    return {.view = {width, height}, .cell = {side, side}, .gap = {gap, gap}, .margin = {margin, 0}, .lanes = columns};
}

// With a head that is in neither list, the first one is chosen.
void SelectHeadList::findCurrentHead()
{
    const int current = rt::toInt(rt::Value(UIdentity::instance().getUsrIconId()));
    std::tie(sex_, selectIndex_, selecteIconId_) = std::tuple(0, -1, 0);
    for (int sex = 0; sex < std::ssize(rules::headLists); ++sex)
        for (int index = 0; const int id : headsOf(sex)) {
            if (id == current || selectIndex_ < 0)
                std::tie(sex_, selectIndex_, selecteIconId_) = std::tuple(sex, index, id);
            if (id == current) return;
            ++index;
        }
}

void SelectHeadList::sltOpt(int sex)
{
    if (std::exchange(sex_, sex) == sex) return;
    const auto ids = headsOf(sex);
    selectIndex_ = int(ids.rend() - std::find(ids.rbegin(), ids.rend(), selecteIconId_)) - 1;
    refreshList();
}

void SelectHeadList::refreshList()
{
    const auto ids = headsOf(sex_);
    list_->resetItemDtAndDyExtCallFun(rt::array({ids.begin(), ids.end()}), rt::handler(this, &SelectHeadList::fill), {},
                                      rt::handler(this, &SelectHeadList::onCell));
}

void SelectHeadList::fill(KivChildItem& cell) const
{
    const rt::Key path = LocalResPath::getUserHeadIconPath(rt::textOf("u", cell.itemDt()));
    cell.extraUiObj<Cell>().card->resetCard(path, cell.dataIndex() == selectIndex_);
}

void SelectHeadList::onCell(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (type != TouchType::CLICK || cell.dataIndex() == selectIndex_) return;
    const int before = std::exchange(selectIndex_, cell.dataIndex());
    selecteIconId_ = rt::toInt(cell.itemDt());
    for (const int index : {before, selectIndex_})
        if (index >= 0) list_->doDtIndexItemRefresh(index);
}

} // namespace game
