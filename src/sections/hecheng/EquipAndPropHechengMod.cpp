#include "sections/hecheng/EquipAndPropHechengMod.h"

#include "basic/LocalResPath.h"
#include "basic/component/general/GenIcon.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "core/Sections.h"
#include "sections/general/slt/GeneralSltWindow.h"

namespace game {

using rt::Value;
using Self = EquipAndPropHechengMod;

// --- What it shows

SheetBox::Look EquipAndPropHechengMod::draw(Sheet& sheet)
{
    const auto& packs = ConRwdListBase::instance();
    const rt::Key inPackId = keyOf(recipe()["inPackId"]);
    const auto inputs = newInputs(sheet);
    inputs->resetIconList(packs.getPreViewRwdList(inPackId));
    inputs->insertAdd(choice(), rt::handler(this, marksPiece() ? &Self::choosePiece : &Self::chooseGeneral));
    sheet.centre(*inputs);
    addArrow(sheet);
    addResult(sheet);
    addCost(sheet, packs.getRealRwdList(inPackId));
    return look(marksPiece() ? "hecheng_guyuanTitle" : "hecheng_tongxingTitle", "btn_duanzao");
}

Value EquipAndPropHechengMod::choice() const
{
    if (piece_) return recordOf(*piece_);
    if (!general_) return {};
    return rt::record(
        {{"type", GRwdCost::TYPE_GENERAL}, {"id", general_->id()}, {"num", 1}, {"data", general_->genObj()}});
}

void EquipAndPropHechengMod::addResult(Sheet& sheet) const
{
    if (piece_) return addProduct(sheet, choice())->setGYSign();
    if (!general_) return addProduct(sheet)->setIconImg(LocalResPath::getPropIconPath(textOrEmpty(recipe()["icon"])));
    const auto head = sheet.add(GenIcon::borrow());
    head->resetGenIcon(general_);
    head->setTongSign();
    sheet.centre(*head);
}

// --- Choosing

void EquipAndPropHechengMod::choosePiece()
{
    const auto unmarked =
        PropSltTerm::getMultiTerm(PropSltTerm::getMainAndExtType(Prop::MAIN_TYPE_EQUIP), PropSltTerm::getGYProp(false));
    pick({.candidates = UPropList::instance().getPropVecMatchTerm(NAME, unmarked),
          .upText = say("hecheng_selectEquip"),
          .downText = say("hecheng_selectEquip1"),
          .take = [this](const Props& chosen) { piece_ = chosen[0]; }});
}

void EquipAndPropHechengMod::chooseGeneral()
{
    using Term = GenSltTerm;
    const auto unmarked = Term::getMultiTerm(
        Term::getPveUsrKingdom(), Term::getQltLmtArea(rules::forge::leastTongQuality, rules::forge::bestTongQuality),
        Term::getIsGenTongxing(0), Term::getSortTerm(Term::SORT_TYPE_POWER));
    const auto isUnmarked = [](const rt::Ref<General>& general) { return !general->isGenPvpTongXing(); };
    const Value param =
        GeneralSltWindow::createParam({.genVec = UGenList::instance().getGenVecMatchTerm(NAME, unmarked),
                                       .upTxt = say("hecheng_selectGens"),
                                       .downTxt = say("hecheng_selectGens1"),
                                       .confirmClickFun = rt::handler(this, &Self::takeGeneral),
                                       .cancelClickFun = rt::handler(&GeneralSltWindow::close),
                                       .isSltGenLegal = rt::handler(this, isUnmarked)});
    if (Sections::show(GeneralSltWindow::NAME, NAME, param)) stepAside();
}

void EquipAndPropHechengMod::takeGeneral()
{
    const Generals& chosen = GeneralSltWindow::instance().selectVec();
    if (chosen.empty()) return tell("hecheng_notSelected");
    general_ = chosen[0];
    GeneralSltWindow::close();
}

// --- The end

void EquipAndPropHechengMod::confirm()
{
    if (piece_ || general_)
        send(rt::record({{"hechengNum", 1}, {"genId", piece_ ? piece_->propKey() : general_->genKey()}}));
    else
        tell(marksPiece() ? "hecheng_equipNotSelected" : "hecheng_genNotSelected");
    close();
}

void EquipAndPropHechengMod::disposeFun()
{
    piece_ = nullptr;
    general_ = nullptr;
    ForgeBench::disposeFun();
}

} // namespace game
