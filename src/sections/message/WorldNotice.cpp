#include "sections/message/WorldNotice.h"

#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "component/Placing.h"
#include "utils/FrameRate.h"
#include "utils/view/View.h"

namespace game {

const rt::Key WorldNotice::NAME{"WorldNotice"};

namespace {

using Ui = UiBaseConfig;

rt::Value settings() { return ConBasicPubBase::instance().getBasicPubKeyVal(WorldNotice::NAME); }

// Read once, so that a refresh of the tables does not tear a slide.
struct Pace
{
    int backMoveFrame = std::max(rt::toInt(settings()["backMoveFrame"].orFalsy(10)), 1);
    double textMoveSpeed = Ui::px(rt::toNumber(settings()["textMoveSpeed"].orFalsy(5)));
    double step = Ui::stageW() / (backMoveFrame * (backMoveFrame + 1) / 2); // steps of 1, 2, ... of it fill the stage
};
const Pace& pace()
{
    static const Pace one;
    return one;
}

} // namespace

double WorldNotice::bottomEdge() { return Ui::extH() + Ui::cirIconWH2() + Ui::fontSize2() + Ui::verSpace1(); }

// --- Notices

void WorldNotice::addNotice(const std::string& msg, const rt::Key& module, int time)
{
    if (msg.empty() || module.text().empty()) return;
    time ? delayed_.add(msg, time) : showMsg(msg);
}

void WorldNotice::showMsg(const std::string& msg)
{
    show();
    if (!textArr_.empty() && textArr_.back() == msg) return;
    if (msg != notice_->text()) textArr_.push_back(msg);
    const rt::Value most = settings()["maxNum"];
    if (most.isNumber() && std::ssize(textArr_) > most.number())
        textArr_.erase(textArr_.begin(), textArr_.begin() + std::max(rt::toInt(most) / 2, 0));
}

void WorldNotice::takeBack(const std::string& msg)
{
    std::erase(textArr_, msg);
    if (showing() && notice_->text() == msg) notice_->setText("");
}

void WorldNotice::stop(bool dispose)
{
    if (dispose) delayed_.pause();
    ModWinBase::stop(dispose);
}

// --- The band

void WorldNotice::initUiFun()
{
    ModWinBase::initUiFun();
    notice_ = keep(makeText(QmTFStyle::Title_TF2, "", 2));
    const double height = notice_->fontSize() + Ui::verSpace1(); // the letters reach beyond their size
    back_ = keep(rt::make<rt::Quad>(Ui::stageW(), height, 0));
    back_->setAlpha(0.7);
    back_->moveTo(Ui::stageW(), Ui::extH() + Ui::cirIconWH2());
    const auto noticeSp = keep(rt::make<rt::Sprite>());
    noticeSp->setY(back_->y());
    noticeSp->setClipRect(rt::Rect{0, 0, Ui::stageW(), height});
    noticeSp->addChild(notice_);
    View::getContainByKey("topSprite")->addChild(back_);
    View::getContainByKey("topSprite")->addChild(noticeSp);
    curFrame_ = 0;
    backIsReady_ = false;
}

void WorldNotice::initEvtFun()
{
    ModWinBase::initEvtFun();
    eachFrame(rt::handler(this, &WorldNotice::doFrameFun));
}

void WorldNotice::disposeFun()
{
    textArr_.clear();
    ModWinBase::disposeFun();
}

void WorldNotice::doFrameFun()
{
    if (!FrameRate::isStepDue(elapsed_)) return; // fights and a moving map ask for more frames
    if (!backIsReady_ && !textArr_.empty()) return slideIn();
    if (notice_->text().empty()) {
        if (textArr_.empty()) return slideOut();
        curFrame_ = 0;
        backIsReady_ = back_->x() == 0; // else it was leaving, and turns back where it stands
        if (!backIsReady_) return;
        beginText();
    }
    notice_->setX(notice_->x() - pace().textMoveSpeed);
    if (notice_->x() + notice_->width() < 0) notice_->setText("");
}

void WorldNotice::slideIn()
{
    back_->setX(back_->x() - pace().step * (pace().backMoveFrame - curFrame_++));
    if (back_->x() > 0 && curFrame_ < pace().backMoveFrame) return;
    back_->setX(0);
    curFrame_ = 0;
    backIsReady_ = true;
}

void WorldNotice::slideOut()
{
    back_->setX(back_->x() + pace().step * curFrame_++);
    if (back_->x() >= Ui::stageW()) release();
}

void WorldNotice::beginText()
{
    notice_->setText(textArr_.front());
    textArr_.pop_front();
    notice_->moveTo(Ui::stageW(), (back_->height() - notice_->height()) / 2);
}

} // namespace game
