/*
 * Runs a picker from a single request object. createParam wraps the request, reset stores it, and
 * runCurModFun hands its texts, limits and generals to the widgets. Ticks in the list and the
 * select-all box both end in tellChange, while the buttons ask the request's callbacks whether to
 * close. The widgets live from initUiFun to disposeUiFun, the request from reset to hideFun.
 */
#include "sections/general/slt/GenSltWindow.h"

#include "core/Sections.h"
#include "sections/message/MsgBox.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int anyNumber = 999;

} // namespace

rt::Value GenSltWindow::createParam(Request request) { return rt::make<Param>(std::move(request)); }

// --- Life

// Data say {topText, confirmText}.
bool GenSltWindow::reset(const rt::Value& actPar)
{
    // Without a typed request the picker offers the user's own generals, and cancelling simply
    // closes it.
    param_ = actPar.as<Param>();
    if (!param_)
        param_ = rt::make<Param>(Request{.topText = textOrEmpty(actPar["topText"]),
                                         .confirmText = textOrEmpty(actPar["confirmText"]),
                                         .genVec = ownGeneralsHere(),
                                         .cancelFun = rt::handler(&closes)});
    return ModWinBase::reset(actPar);
}

bool GenSltWindow::dormant(const rt::Key&) { return mark_.put(param_); }

void GenSltWindow::doSecAutoStart()
{
    // If mark_ has held this very request since dormant, the reset is skipped and the list stays
    // as it was; a new request is another object and gets its reset.
    if (!mark_.isOn(param_)) resetCurModule();
}

void GenSltWindow::hideFun()
{
    list_->resetData({});
    param_ = nullptr;
    RunningWin::hideFun();
}

void GenSltWindow::initUiFun()
{
    setBottom();
    list_ = keep(GenCardOptList::borrow());
    list_->init(modStageW(), Ui::topH1() + KivTopTextBar::getHeight(), Ui::confirmBoxH(),
                rt::handler(this, &GenSltWindow::onList));
    titleLine_ = keep(KivTopTextBar::borrow());
    titleLine_->init("", modStageW());
    titleLine_->setY(Ui::topH1());
    // Kept but not yet shown: runCurModFun adds it for requests that ask for it and removes it for
    // the others.
    allBox_ = keep(makeSelectAllBox("GenSltWindowAll", "GenSltWindowOpt", modStageW(),
                                    rt::handler(this, &GenSltWindow::onAllBox)));
    confirmBar_ = keep(DownConfirmBox::borrow());
    confirmBar_->extKey = NAME;
    confirmBar_->resetBtnListBox("", {}, rt::handler(this, &GenSltWindow::onButton), modStageW());
    confirmBar_->setY(Ui::stageH() - confirmBar_->height());
    bottomSprite()->addChild(list_);
    bottomSprite()->addChild(titleLine_);
    bottomSprite()->addChild(confirmBar_);
}

void GenSltWindow::disposeUiFun()
{
    titleLine_ = nullptr;
    allBox_ = nullptr;
    list_ = nullptr;
    confirmBar_ = nullptr;
    ModWinBase::disposeUiFun();
}

void GenSltWindow::runCurModFun()
{
    titleLine_->setText(param_->topText);
    resetDownText(param_->confirmText);
    confirmBar_->forcePlayAni();
    allBox_->setSelected(false);
    param_->showAllSltOpt ? bottomSprite()->addChild(allBox_) : allBox_->removeFromParent();

    // The list wants a number, so 0 for no limit becomes 999.
    list_->limitNum = param_->selectLmt == 0 ? anyNumber : param_->selectLmt;
    list_->showNum = param_->showNum;
    list_->resetData(param_->genVec);
    list_->resetScrollExtSize(0, Ui::flyBoxH()); // the bar's text lies over its foot
    param_->genVec.empty() ? setNullSign() : unsetNullSign();
}

// --- The selection

void GenSltWindow::resetDownText(const std::string& text)
{
    if (confirmBar_) confirmBar_->setUpText(text);
}

void GenSltWindow::setSelectedArr(const Generals& selection)
{
    if (list_) list_->setSelectedArr(selection);
}

void GenSltWindow::onList()
{
    // The box follows the ticks: on at 5 of 5, off again at 4.
    allBox_->setSelected(list_->selectedArr().size() == param_->genVec.size());
    tellChange();
}

void GenSltWindow::onAllBox()
{
    // Setting the selection tells nobody, hence the call after it.
    list_->setSelectedArr(allBox_->selected() ? param_->genVec : Generals());
    tellChange();
}

// Handler and selection are passed as copies, since the callback may close the picker, which drops
// param_, or change the ticks.
void GenSltWindow::tellChange() const { rt::Handler{param_->changeFun}(Generals(list_->selectedArr())); }

// --- Buttons

void GenSltWindow::onButton(const std::string& tag)
{
    if (tag == DownConfirmBox::BTN_KEY_CANCEL) {
        if (rt::Handler{param_->cancelFun}()) Sections::clearSection(NAME, true);
        return;
    }
    if (!param_->confirmFun || param_->confirmMsg.empty()) return confirm();
    MsgBox::ask(asideName(), {.text = param_->confirmMsg, .confirm = {rt::handler(this, &GenSltWindow::confirm)}});
}

void GenSltWindow::confirm()
{
    // The answer to the question may come after hideFun has dropped the request, hence the test.
    if (param_ && rt::Handler{param_->confirmFun}(Generals(list_->selectedArr()))) Sections::clearSection(NAME, true);
}

} // namespace game
