// Filling the three slots of a transformation: a box says what each takes, and a picker follows.
#include "basic/component/general/GenCardCell.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConGenLvBase.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/general/GenSltTerm.h"
#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/prop/PropExtBase.h"
#include "basic/usrdtsystem/prop/PropSltTerm.h"
#include "core/Sections.h"
#include "sections/general/slt/GenSltWindow.h"
#include "sections/generalKuangHuaMoHua/GeneralMoHuaKuangHuaView.h"
#include "sections/generalKuangHuaMoHua/KuangHuaMoHuaManager.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/message/MsgPm.h"
#include "sections/prop/PropSltWindow.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

struct Words // by slot
{
    const char *title, *somebody, *nobody, *isTheOther;
};
constexpr Words words[] = {
    {.title = "khmhC_chooseZhuGen",
     .somebody = "khmhC_chooseZhuTitle",
     .nobody = "khmhC_chooseZhuTitle2",
     .isTheOther = "khmhC_chooseZhuErr0"},
    {.title = "khmhC_chooseHeGen",
     .somebody = "khmhC_chooseHeTitle",
     .nobody = "khmhC_chooseHeTitl2",
     .isTheOther = "khmhC_chooseHeErr0"},
};

std::string namesOf(const Value& propIds)
{
    const Value names = rt::array();
    for (const Value id : propIds.items())
        names.push(ConPropBase::instance().getPropName(keyOf(id)));
    return names.join("，");
}

void describeItem()
{
    auto& picker = PropSltWindow::instance();
    const auto chosen = picker.selectVec();
    picker.resetDownText(chosen.empty() ? say("khmhC_chooseEquipNoEquipDes")
                                        : say("khmhC_chooseEquipTitleDes") + chosen[0]->name() + " " +
                                              EquStatus::getStatusTxt(*chosen[0]));
}

} // namespace

void GeneralMoHuaKuangHuaView::offerPicker(const Key& textKey, const rt::Handler<void()>& open) const
{
    const auto& manager = KuangHuaMoHuaManager::instance();
    const Value filling = rt::record({{"kmType", kind() == rules::TKUANGHUA ? "狂" : "魔"},
                                      {"wujaing", ConGenBase::instance().getGenName(selectGid_)},
                                      {"wuqi1", namesOf(manager.getPropIdWithGid(selectGid_, kind()))},
                                      {"wuqi2", namesOf(manager.getPropIdWithGid3(selectGid_, kind()))}});
    MsgBoxV1::ask(NAME, {.text = say(textKey, filling), .speaker = MsgPm::getGen(selectGid_), .confirm = {open}});
}

// --- Generals

void GeneralMoHuaKuangHuaView::pickGeneral(Slot slot)
{
    using Term = GenSltTerm;
    Generals candidates = UGenList::instance().getGenVecMatchTerm(
        NAME, Term::getMultiTerm(Term::getPveUsrKingdom(), Term::getGenIdListTerm({selectGid_}),
                                 Term::getSortTerm(Term::SORT_TYPE_CITY)));
    std::erase_if(candidates, [&](const auto& general) { return general->genKey() == generals_[!slot].key; });
    const auto describeChoice = [slot](const Generals& selection) {
        GenSltWindow::instance().resetDownText(selection.empty() ? say(words[slot].nobody)
                                                                 : say(words[slot].somebody) + selection[0]->name());
    };
    showPicker(GenSltWindow::NAME,
               GenSltWindow::createParam(
                   {.topText = say(words[slot].title),
                    .genVec = candidates,
                    .selectLmt = 1,
                    .confirmFun = rt::handler(
                        this, [this, slot](const Generals& selection) { return takeGeneral(slot, selection); }),
                    .cancelFun = rt::handler(&GenSltWindow::closes),
                    .changeFun = rt::handler(this, describeChoice)}));
    GenSltWindow::instance().resetDownText(say("khmhC_NochooseGen"));
}

// True closes the picker.
bool GeneralMoHuaKuangHuaView::takeGeneral(Slot slot, const Generals& selection)
{
    if (selection.empty()) {
        MsgBox::ask(NAME, {.text = say("khmhC_NochooseGen2"),
                           .confirm = {rt::handler(this, [] { Sections::clearSection(GenSltWindow::NAME); })}});
        return false;
    }
    const General& general = *selection[0];
    const Key why = general.genKey() == generals_[!slot].key ? words[slot].isTheOther
                    : slot == GEN_MASTER ? rules::whyNotTransformed(clientTables(), general.genObj(), curShiQi_)
                                         : rules::whyNoMaterial(clientTables(), general.genObj(),
                                                                ConGenLvBase::instance().getGenTopLv());
    if (why) {
        MsgBox::addMsg(say(why), NAME);
        return false;
    }
    generals_[slot] = {general.genKey(), general.id()};
    redraw();
    return true;
}

// --- The item

void GeneralMoHuaKuangHuaView::pickItem()
{
    const auto& manager = KuangHuaMoHuaManager::instance();
    const Value accepted = curShiQi_ == manager.LEVEL_THREE ? manager.getPropIdWithGid3(selectGid_, kind())
                                                            : manager.getPropIdWithGid(selectGid_, kind());
    if (accepted.size() == 0) return MsgBoxV1::showMsg(NAME, say("khmhC_chooseNoHeEquipId"));
    showPicker(PropSltWindow::NAME,
               PropSltWindow::createParam(
                   UPropList::instance().getPropVecMatchTerm(NAME, PropSltTerm::getPropIdsTerm(accepted)), 1,
                   say("khmhC_chooseEquipTitle"), say("khmhC_chooseEquipNoEquip"), rt::handler(&describeItem),
                   rt::handler(this, &GeneralMoHuaKuangHuaView::takeItem), rt::handler(&PropSltWindow::close)));
}

void GeneralMoHuaKuangHuaView::takeItem()
{
    const auto chosen = PropSltWindow::instance().selectVec();
    if (chosen.empty())
        return MsgBox::addConfirmMsg(say("khmhC_chooseEquipNoOut"), NAME, {}, {rt::handler(&PropSltWindow::close)});
    item_ = {chosen[0]->propKey(), chosen[0]->id()};
    redraw();
    PropSltWindow::close();
}

} // namespace game
