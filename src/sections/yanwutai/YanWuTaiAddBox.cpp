#include "sections/yanwutai/YanWuTaiAddBox.h"

#include "basic/component/general/GenCard.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "sections/general/slt/GenSltWindow.h"
#include "sections/message/MsgBox.h"
#include "sections/yanwutai/model/YanWuTaiRanListManager.h"
#include "sections/yanwutai/model/YwtModelListManager.h"

namespace game {

// --- Life

void YanWuTaiAddBox::showFun()
{
    SheetBox::showFun();
    topSprite()->setVisible(true);
}

void YanWuTaiAddBox::hideFun()
{
    topSprite()->setVisible(false);
    chosen_ = nullptr;
    SheetBox::hideFun();
}

void YanWuTaiAddBox::disposeFun()
{
    chosen_ = nullptr; // also one who was ticked while the box was hidden
    SheetBox::disposeFun();
}

SheetBox::Look YanWuTaiAddBox::draw(Sheet& sheet)
{
    const rules::Ladder ladder{rules::Ladder::SINGLE, rt::toInt(sectionSwitch()["type"]), keyAt("singleGid").text()};
    sheet.text(say("ywt_addbox_desTitle", rt::record({{"rankName", YwtModelListManager::instance().nameOf(ladder)}})));
    const auto card = sheet.add(GenCard::borrow());
    card->resetCard(chosen_, NAME);
    card->setCallBackFun(rt::handler(this, &YanWuTaiAddBox::pick));
    if (!chosen_) card->setEditSign();
    sheet.centre(*card, UiBaseConfig::verSpace2());
    sheet.line();
    sheet.cost(ConRwdListBase::instance().getPreViewRwdList("createYWTRankListCost"), false,
               say("ywt_addbox_costTitle"));
    return {.title = say("ywt_addbox_activeTitle"),
            .buttons = QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_GREEN, say("ywt_addbox_cancelbtn"), "closeWindow"),
                                           button(QmBtnPm::COLOR_RED, say("ywt_addbox_surebtn"), "createRank"))};
}

void YanWuTaiAddBox::onButton(const std::string& tag)
{
    if (tag != "createRank") return close();
    if (!chosen_)
        return MsgBox::ask(
            NAME, {.text = say("ywt_addbox_clickCancelDes"), .confirm = {rt::handler(this, [this] { close(); })}});
    YanWuTaiRanListManager::send("createRankList", rt::record({{"genKey", chosen_->genKey()},
                                                               {"listType", rules::Ladder::SINGLE},
                                                               {"smallType", sectionSwitch()["type"]}}));
    close();
}

// --- The general

void YanWuTaiAddBox::pick()
{
    hide();
    const auto candidates =
        UGenList::instance().getGenVecMatchTerm(NAME, {.masterId = UserData::uid(),
                                                       .genIdObj = GenSltTerm::Keys{keyAt("singleGid")},
                                                       .extSltCallFun = &UGenList::canFightMove,
                                                       .sortType = GenSltTerm::SORT_TYPE_CITY});
    Sections::show(GenSltWindow::NAME, NAME,
                   GenSltWindow::createParam({.topText = say("ywt_addbox_chooseTitle"),
                                              .genVec = candidates,
                                              .selectLmt = 1,
                                              .confirmFun = rt::handler(this, &YanWuTaiAddBox::onPicked),
                                              .cancelFun = rt::handler(&GenSltWindow::closes),
                                              .changeFun = rt::handler(this, &YanWuTaiAddBox::onSelection)}));
    onSelection({});
}

void YanWuTaiAddBox::onSelection(const Selection& selection)
{
    chosen_ = selection.empty() ? nullptr : selection.front();
    GenSltWindow::instance().resetDownText(chosen_ ? say("ywt_addbox_chooseGenB") + chosen_->name()
                                                   : say("ywt_addbox_NochooseTitle"));
}

bool YanWuTaiAddBox::onPicked(const Selection& selection)
{
    onSelection(selection);
    if (!chosen_)
        MsgBox::ask(NAME, {.text = say("ywt_addbox_NoChooseCancel"),
                           .confirm = {rt::handler(this, [] { Sections::clearSection(GenSltWindow::NAME); })}});
    return bool(chosen_);
}

} // namespace game
