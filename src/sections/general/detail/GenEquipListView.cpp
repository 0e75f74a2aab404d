#include "sections/general/detail/GenEquipListView.h"

#include "basic/component/general/GenMinorIcon.h"
#include "basic/language/Languages.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConEquPropBase.h"
#include "basic/usrdtsystem/gcondt/ConGenEquBase.h"
#include "basic/usrdtsystem/prop/Prop.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "core/Sections.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GenSheet.h"
#include "sections/general/GeneralFuMoBox.h"
#include "sections/general/detail/GenPanels.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"

namespace game {

using rt::Key;
using rt::Value;
using Screen = GenMainDetailWindow2;

namespace {

constexpr std::size_t mostOffered = 5;

struct Cell
{
    rt::Ref<General> general;
    Key key;

    rt::Ref<Prop> worn() const { return general->genEquList().getCellEquip(key); }
    std::string name() const { return ConGenEquBase::instance().getEquCellName(key); }
};

std::pair<int, int> worthOf(const rt::Ref<Prop>& piece) { return {piece->quality(), piece->lv()}; }

// Of the bag, the best first.
UPropList::Props piecesFor(const Cell& cell)
{
    auto pieces = UPropList::instance().getPropVecMatchTerm(GenEquipListView::NAME,
                                                            PropSltTerm::getMainAndExtType(Prop::MAIN_TYPE_EQUIP));
    std::erase_if(pieces, [&](const auto& piece) {
        return !rules::fitsCell(clientTables(), cell.general->genCfg(), cell.key, piece->id());
    });
    std::ranges::stable_sort(pieces, std::greater(), &worthOf);
    return pieces;
}

bool hasBetter(const Cell& cell)
{
    const auto pieces = piecesFor(cell);
    return !pieces.empty() && (!cell.worn() || worthOf(pieces[0]) > worthOf(cell.worn()));
}

std::string describe(const Prop& piece)
{
    return rt::textOf(piece.name(), " ", piece.lv() + 1, "级",
                      piece.equFm().element() ? "（" + piece.equFm().getElementName() + "）" : "");
}

void choosePiece(const Cell& cell)
{
    auto pieces = piecesFor(cell);
    if (pieces.empty())
        return MsgBox::addMsg(Languages::getLanguage("genEquip_none", rt::record({{"cellName", cell.name()}})),
                              Screen::NAME);
    pieces.resize(std::min(pieces.size(), mostOffered));
    const Value names = rt::array();
    for (const auto& piece : pieces)
        names.push(describe(*piece));
    const MsgPm::Option options = pieces.size() > 1 ? MsgPm::getCustSlgOpts(names) : nullptr;
    const auto putOn = [=] {
        GenCellEquCmd::genCellEquipInstall(cell.general->area(), cell.general->genKey(), cell.key,
                                           pieces[options ? std::size_t(options->selectIndex) : 0]->propKey());
    };
    MsgBoxV1::showConfirmMsg(
        Screen::NAME,
        Languages::getLanguage(options ? "genEquip_choose" : "genEquip_only",
                               rt::record({{"genName", cell.general->name()}, {"propName", names[0]}})),
        MsgPm::getBtnCall(rt::handler(&Screen::instance(), putOn)), {}, MsgPm::getTitle(cell.name()), {}, options);
}

void treat(const Cell& cell, const std::string& action)
{
    const Key area = cell.general->area(), genKey = cell.general->genKey();
    if (action == "uninstall") GenCellEquCmd::genCellEquipUninstall(area, genKey, cell.key);
    if (action == "upLevel") GenCellEquCmd::genCellEquipStrengthen(area, genKey, cell.key);
    if (action == "fm")
        Sections::actSection(GeneralFuMoBox::NAME, GeneralFuMoBox::createParam(area, genKey, cell.key, cell.worn()),
                             Screen::NAME);
}

void showPiece(const Cell& cell)
{
    const auto piece = cell.worn();
    const bool canRise = !piece->equLv().isTopLv();
    const Value buttons = QmBtnPm::getAtsBtns(
        QmBtnPm::getSglBtn(QmBtnPm::COLOR_GREEN, Languages::getLanguage("btn_uninstall"), "uninstall"),
        ConGenEquBase::instance().isCellEquFmEnable(cell.key)
            ? QmBtnPm::getSglBtn(QmBtnPm::COLOR_GREEN, Languages::getLanguage("equipfomo_Title"), "fm")
            : Value(),
        canRise ? QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, Languages::getLanguage("genEquip_strengthen"), "upLevel")
                : Value());
    const Value cost = canRise ? ConEquPropBase::instance().getEquUpToNextLvCost(piece->id(), piece->lv()) : Value();
    MsgBoxV1::showMsg(Screen::NAME, EquStatus::getStatusTxt(*piece), MsgPm::getTitle(describe(*piece)),
                      MsgPm::getForceIconUrl(piece->iconUrl()), {}, {},
                      canRise ? MsgPm::getCustCost(cost, Languages::getLanguage("genEquip_strengthen")) : nullptr,
                      MsgPm::getBtnList(buttons, rt::handler(&Screen::instance(),
                                                             [cell](const std::string& tag) { treat(cell, tag); })));
}

void open(const Cell& cell)
{
    if (!ConGenEquBase::instance().isEquCellLegal(cell.key))
        return MsgBox::addMsg(Languages::getLanguage("genEquip_closed"), Screen::NAME);
    cell.worn() ? showPiece(cell) : choosePiece(cell);
}

} // namespace

GenEquipListView::GenEquipListView(const rt::Ref<General>& general, double iconSize, double gap)
    : GenSheet(GenEquList::getCellListLen() * (iconSize + gap) - gap)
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
