#include "sections/general/detail/GenEquipListView.h"

#include "basic/component/general/GenMinorIcon.h"
#include "basic/language/Say.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConGenEquBase.h"
#include "basic/usrdtsystem/prop/Prop.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "core/Sections.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GeneralFuMoBox.h"
#include "sections/general/detail/GenPanels.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/Sheet.h"
#include "sections/prop/PropDetail.h"
#include "sections/prop/PropSltWindow.h"
#include "sections/prop/Shop.h"

namespace game {

using rt::Key;
using rt::Value;
using Screen = GenMainDetailWindow2;

namespace {

struct Cell
{
    rt::Ref<General> general;
    Key key;

    rt::Ref<Prop> worn() const { return general->genEquList().getCellEquip(key); }
    std::string name() const { return ConGenEquBase::instance().getEquCellName(key); }
};

// Of the bag.
UPropList::Props piecesFor(const Cell& cell)
{
    const int extType = rt::toInt(rules::cellRule(clientTables(), cell.key)["extType"]);
    auto pieces = UPropList::instance().getPropVecMatchTerm(
        GenEquipListView::NAME, PropSltTerm::getMainAndExtType(Prop::MAIN_TYPE_EQUIP, extType));
    std::erase_if(pieces, [&](const auto& piece) {
        return !rules::fitsCell(clientTables(), cell.general->genCfg(), cell.key, piece->id());
    });
    return pieces;
}

// His fight power without the kind of attack that he never strikes with, and as it is shown, with both.
using Worth = std::pair<int, int>;

Worth worthOf(const General& he, const rules::Strength& strength)
{
    rules::Attributes values = strength.value;
    values[he.isGeneral() ? rules::ATS : rules::STR] = 0;
    return {rules::powerOf(values, values[rules::DEX] + values[rules::AGL]), strength.power};
}

// Tells these of him with a piece in that cell.
auto worthIn(const Cell& cell)
{
    const General& he = *cell.general;
    return [cell, record = rt::deepCopy(he.genObj()),
            fellows = UGenList::instance().getOwnerObj(he.area(), he.genKingdomSaveKey())](const Prop& piece) {
        record.set(cell.key, piece.propObj());
        return worthOf(*cell.general, rules::strengthOf(clientTables(), record, fellows, now()));
    };
}

UPropList::Props bestFirst(const Cell& cell)
{
    UPropList::Props pieces = piecesFor(cell);
    std::map<const Prop*, Worth> worths;
    const auto worth = worthIn(cell);
    for (const auto& piece : pieces)
        worths[piece.get()] = worth(*piece);
    std::ranges::stable_sort(pieces, std::greater(), [&](const auto& piece) { return worths[piece.get()]; });
    return pieces;
}

bool hasBetter(const Cell& cell)
{
    const Worth present = worthOf(*cell.general, cell.general->genStatus().strength());
    return std::ranges::any_of(piecesFor(cell), [&, worth = worthIn(cell)](const auto& piece) {
        const auto [own, shown] = worth(*piece);
        return own > present.first && shown > present.second;
    });
}

// Only into an empty cell; the picker that has led here is not returned to.
void buyPiece(const Cell& cell)
{
    const Value param =
        Shop::createSltEquBuyAndInstallParam(rt::toInt(rules::cellRule(clientTables(), cell.key)["extType"]),
                                             cell.general->genEquList().getCellEquTypeList(cell.key),
                                             cell.general->area(), cell.general->genKey(), cell.key);
    PropSltWindow::close();
    Sections::show(Shop::NAME, GenEquipListView::NAME, param);
}

// The list asks, not the screen, so that the screen makes way.
void choosePiece(const Cell& cell)
{
    const Value filling = rt::record({{"genName", cell.general->name()}, {"cellName", cell.name()}});
    const auto pieces = bestFirst(cell);
    const auto putOn = [cell] {
        const auto chosen = PropSltWindow::instance().selectVec();
        if (chosen.empty()) return FlyBox::addFlyMsg(say("propSelect_none"), PropSltWindow::NAME);
        GenCellEquCmd::genCellEquipInstall(cell.general->area(), cell.general->genKey(), cell.key,
                                           chosen[0]->propKey());
        PropSltWindow::close();
    };
    const auto tellWorth = [cell] {
        const auto chosen = PropSltWindow::instance().selectVec();
        PropSltWindow::instance().resetDownText(
            chosen.empty() ? "" : EquStatus::getStatusTxt(*chosen[0], cell.general->id()));
    };
    Sections::show(PropSltWindow::NAME, GenEquipListView::NAME,
                   PropSltWindow::createParam(
                       pieces, 1, say("genEquip_choose", filling), pieces.empty() ? say("genEquip_none", filling) : "",
                       rt::handler(&Screen::instance(), tellWorth), rt::handler(&Screen::instance(), putOn),
                       rt::handler(&PropSltWindow::close), {},
                       rt::handler(&Screen::instance(), [cell] { buyPiece(cell); })));
}

void treat(const Cell& cell, const std::string& action)
{
    const Key area = cell.general->area(), genKey = cell.general->genKey();
    const auto piece = cell.worn();
    if (!piece || action == PropDetail::ACT_TYPE_UNINSTALL) {
        if (piece) GenCellEquCmd::genCellEquipUninstall(area, genKey, cell.key);
        Sections::clearSection(PropDetail::NAME, true);
    } else if (action == PropDetail::ACT_TYPE_FM) {
        Sections::actSection(GeneralFuMoBox::NAME, GeneralFuMoBox::createParam(area, genKey, cell.key, piece),
                             Screen::NAME);
    } else if (piece->equLv().isTopLv()) {
        FlyBox::addFlyMsg(say("genEquip_topLevel"), Screen::NAME);
    } else if (const Value price = PropDetail::levelUpCost(*piece); GRwdCost::isUsrWealthEnough(price, true)) {
        GenCellEquCmd::genCellEquipStrengthen(area, genKey, cell.key, price);
    }
}

void showPiece(const Cell& cell)
{
    const auto onAction = [cell](const rt::Ref<Prop>&, const std::string& action) { treat(cell, action); };
    Sections::show(PropDetail::NAME, Screen::NAME,
                   PropDetail::createGenEquipParam(cell.worn(), cell.key, rt::handler(&Screen::instance(), onAction)));
}

void open(const Cell& cell)
{
    if (!ConGenEquBase::instance().isEquCellLegal(cell.key))
        return MsgBox::addMsg(say("genEquip_closed"), Screen::NAME);
    cell.worn() ? showPiece(cell) : choosePiece(cell);
}

} // namespace

GenEquipListView::GenEquipListView(const rt::Ref<General>& general, double iconSize, double gap)
    : Sheet(GenEquList::getCellListLen() * (iconSize + gap) - gap)
{
    for (int place = 0; const Key& key : GenEquList::TOTAL_EQU_CELL_LIST) {
        const Cell cell{general, key};
        const auto slot = add(GenMinorIcon::borrow());
        slot->init(GenMinorIcon::EQU, iconSize, key);
        slot->refreshEquProp(cell.worn());
        if (!ConGenEquBase::instance().isEquCellLegal(key)) slot->setAlpha(0.45);
        addSlot(*this, *slot, place++, gap, cell.name());
        onTap(*slot, NAME, key, [cell] { open(cell); });
        if (!hasBetter(cell)) continue;
        const auto point = image("red_point");
        point->moveTo(slot->x() + iconSize - 0.8 * point->width(), -0.2 * point->height());
    }
}

} // namespace game
