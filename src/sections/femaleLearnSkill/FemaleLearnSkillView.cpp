#include "sections/femaleLearnSkill/FemaleLearnSkillView.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/component/window/Title.h"
#include "basic/language/Say.h"
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/general/GenSltTerm.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "sections/general/slt/GenSltWindow.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/message/MsgPm.h"

namespace game {

using rt::Key;

namespace {

using Ui = UiBaseConfig;

constexpr int slotCount = 3;
constexpr auto page = "page", forgettingBookId = "prop1321";

enum Act
{
    START_STUDY,
    COMPLETE_STUDY
};

// For an active and a passive skill: the first time, again for gold, and again for the book.
constexpr const char* questions[3][2] = {
    {"femaleLearnSkill_sureToLearnZhuDong", "femaleLearnSkill_sureToLearnBeiDong"},
    {"femaleLearnSkill_sureToRelearnZhuDong1", "femaleLearnSkill_sureToRelearnBeiDong1"},
    {"femaleLearnSkill_sureToRelearnZhuDong", "femaleLearnSkill_sureToRelearnBeiDong"}};

void describeChoice(const Generals& selection)
{
    GenSltWindow::instance().resetDownText(selection.empty()
                                               ? say("femaleLearnSkill_NochooseTitle")
                                               : say("femaleLearnSkill_chooseGenB") + selection[0]->name());
}

} // namespace

std::string FemaleLearnSkillView::getTimeOpenStr(const Key&, const Key&) const
{
    return say("femaleLearnSkill_BarTip");
}

// --- Life

void FemaleLearnSkillView::disposeUiFun()
{
    state_ = START;
    slots_.clear();
    ResumingAtvWin::disposeUiFun();
}

void FemaleLearnSkillView::initEvtFun()
{
    ResumingAtvWin::initEvtFun();
    watchUserData(rt::handler(this, &FemaleLearnSkillView::onData));
}

void FemaleLearnSkillView::runCurModFun()
{
    ResumingAtvWin::runCurModFun();
    showPage();
}

// --- Its two pages

void FemaleLearnSkillView::showPage()
{
    slots_.clear();
    giveBackAll(page);
    const auto sheet = keep(rt::make<Sheet>(modStageW()), page);
    sheet->end = stY() + Ui::standardGap2();
    bottomSprite()->addChild(sheet);
    state_ == START ? drawStart(*sheet) : drawSlots(*sheet);
}

void FemaleLearnSkillView::drawStart(Sheet& sheet)
{
    const auto start = rt::handler(this, [this] {
        state_ = RUN;
        showPage();
    });
    setDownBtnVec(QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("atv_pub_btn_start"), "start",
                                                         "nvguanxueyuan_atv_pub_btn_start")),
                  start);
    const auto title = sheet.add(Title::borrow());
    title->resetTitle(Title::RIBBON, say("femaleSkillLearn_title0"));
    sheet.centre(*title);

    const rt::Rect board{stX(), sheet.end + Ui::standardGap2(), canvasWidth(),
                         btnTopY() - sheet.end - 2 * Ui::standardGap2()};
    sheet.back("km_board", board);
    const double side = 0.42 * board.height;
    sheet.end = board.y + 0.1 * board.height;
    sheet.centre(*sheet.add(makeImage("nvguan_desk", NAME, {0, 0, 2.4 * side, side})));
    const auto intro = sheet.text(say("femaleSkillLearn_intro0"));
    intro->setWidth(board.width - 2 * Ui::leftGap2());
    intro->setX(board.x + Ui::leftGap2());
}

void FemaleLearnSkillView::drawSlots(Sheet& sheet)
{
    unsetDownBtnVec();
    const rt::Rect band{0, sheet.end + Ui::verSpace1(), sheet.width(), Ui::px(80)};
    sheet.back("@color@0xB02A1D18", band);
    centreIn(*sheet.label(say("femaleSkillLearn_intro1"), 0, 0, 0, QmTFStyle::Title_TF1), band);

    const double gap = Ui::leftGap3(), width = (sheet.width() - (slotCount + 1) * gap) / slotCount;
    const double room = Ui::stageH() - band.bottom(), height = std::min(room - 2 * gap, Ui::px(480));
    for (int index = 0; index < slotCount; ++index) {
        const auto slot = sheet.add(rt::make<FemaleLearnSkillItem>());
        slot->moveTo(gap + index * (width + gap), band.bottom() + (room - height) / 2);
        slot->init(width, height, index, rt::handler(this, &FemaleLearnSkillView::onButton),
                   rt::handler(this, &FemaleLearnSkillView::onCard));
        slot->refresh();
        slots_.push_back(slot);
    }
}

void FemaleLearnSkillView::onData(const DataChange& change)
{
    if (!changesMainBlock(change) || !change.value.has("femaleSkillLearn")) return;
    for (const auto& slot : slots_)
        slot->refresh();
}

// --- A slot's button

void FemaleLearnSkillView::onButton(int index)
{
    const auto& slot = slots_[std::size_t(index)];
    const auto general = slot->curGen();
    if (!general) return FlyBox::addFlyMsg(say("femaleLearnSkill_noGenMsg"), NAME);
    if (slot->state() == FemaleLearnSkillItem::COMPELTE)
        return sendHome(NetCCmdType::FEMALE_LEARN_SKILL_ACTION, {{"act", COMPLETE_STUDY},
                                                                 {"genArea", general->area()},
                                                                 {"genKey", general->genKey()},
                                                                 {"localIndex", index}});

    const rt::Value kinds =
        QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_GREEN, say("femaleLearnSkill_skill_zhu"), "zhudong"),
                            QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("femaleLearnSkill_skill_bei"), "beidong"));
    const auto onKind = rt::handler(this, [this, general, index](const std::string& tag) {
        if (tag != QmBtnPm::BTN_KEY_CANCEL) confirmStudy(general, index, tag == "beidong");
    });
    MsgBoxV1::ask(NAME, {.text = say("femaleLearnSkill_zhubeidongMsgTitle"), .buttons = kinds, .answer = onKind});
}

void FemaleLearnSkillView::confirmStudy(const rt::Ref<General>& general, int index, bool isPassive)
{
    const int wording = !general->genObj()["learnSkillId"].truthy()              ? 0
                        : UPropList::instance().getPropNum(forgettingBookId) > 0 ? 2
                                                                                 : 1;
    // By then another study may have taken his last book, and this one would cost gold.
    const rt::Value price = wording == 2 ? GRwdCost::addPropToParam(forgettingBookId, 1) : rt::Value();
    MsgBoxV1::ask(NAME, {.text = say(questions[wording][isPassive]),
                         .confirm = {rt::handler(this, [=] {
                             sendHome(NetCCmdType::FEMALE_LEARN_SKILL_ACTION, {{"act", START_STUDY},
                                                                               {"genArea", general->area()},
                                                                               {"genKey", general->genKey()},
                                                                               {"localIndex", index},
                                                                               {"skillType", int(isPassive)},
                                                                               {"isNewVersion", 1},
                                                                               {"price", price}});
                         })}});
}

// --- A slot's card

void FemaleLearnSkillView::onCard(int index)
{
    using Term = GenSltTerm;
    if (slots_[std::size_t(index)]->state() == FemaleLearnSkillItem::LOCK)
        return FlyBox::addFlyMsg(say(rt::textOf("femaleLearnSkill_lockMsg_", index)), NAME);
    const auto women = Term::getMultiTerm(Term::getPveUsrKingdom(), Term::getSexTerm(ConGenBase::SEX_FEMALE),
                                          Term::getSortTerm(Term::SORT_TYPE_CITY));
    showPicker(GenSltWindow::NAME,
               GenSltWindow::createParam({.topText = say("femaleLearnSkill_chooseTitle"),
                                          .genVec = UGenList::instance().getGenVecMatchTerm(NAME, women),
                                          .selectLmt = 1,
                                          .confirmFun = rt::handler(this,
                                                                    [this, index](const Generals& selection) {
                                                                        takeGeneral(index, selection);
                                                                        return false;
                                                                    }),
                                          .cancelFun = rt::handler(&GenSltWindow::closes),
                                          .changeFun = rt::handler(&describeChoice)}));
    describeChoice({});
}

// The picker goes first: under a message box it could not be closed.
void FemaleLearnSkillView::takeGeneral(int index, const Generals& selection)
{
    const Key genKey = selection.empty() ? Key() : selection[0]->genKey();
    Sections::clearSection(GenSltWindow::NAME);
    if (genKey) return slots_[std::size_t(index)]->refreshGen(genKey, true);
    MsgBox::addConfirmMsg(say("femaleLearnSkill_NoChooseCancel"), NAME);
}

} // namespace game
