#include "sections/login/ProgressBar.h"

#include "basic/language/Languages.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "sections/login/LoginBack.h"
#include "utils/events/TouchObjects.h"
#include "utils/user/UserData.h"
#include "utils/view/View.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int full = 100;
constexpr double gap = 5, barShare = 0.8; // of the stage's width

std::string randomTip()
{
    const int count = ConBasicPubBase::instance().getProgressTipNum();
    return count > 0 ? Languages::getLanguage(rt::textOf("progressBarTip", rt::randomIndex(count))) : "";
}

} // namespace

// --- From outside

void ProgressBar::showProgress(const rt::Key&, double pct, const std::string& msg, int time, int bktype)
{
    auto& bar = instance();
    if (!bar.isShown_) bar.background_ = bktype;
    bar.setShown(true);
    bar.isFading_ = false;
    bar.target_ = std::max(bar.target_, int(std::clamp(pct, 0.0, double(full))));
    if (!bar.tick_) bar.tick_ = DelayCall::addFrameEvtFun(NAME, rt::function(&bar, &ProgressBar::onFrame));
    if (!bar.root_) bar.build();
    bar.root_->setAlpha(1);
    if (time > 0 && bar.current_ != bar.target_) {
        bar.runTo(bar.target_, time);
    } else {
        bar.length_ = 0;
        bar.draw(bar.target_);
    }
    bar.refreshMsg(msg);
}

void ProgressBar::hideProgress(const rt::Key&, bool dispose, int hideTime, const rt::Handler<void()>& hideHandler)
{
    auto& bar = instance();
    if (!bar.isShown_) return;
    bar.hideTime_ = hideTime;
    bar.hidden_ = hideHandler;
    bar.leave(dispose);
}

void ProgressBar::refreshMsg(const std::string& msg)
{
    if (msg.empty() || !message_ || message_->text() == msg) return;
    message_->setText(msg);
    place();
}

// --- The run

void ProgressBar::setShown(bool isShown)
{
    if (isShown_ == isShown) return;
    isShown_ = isShown;
    TouchObjects::setTouchable(!isShown);
    Sections::canEsc = !isShown;
}

void ProgressBar::runTo(int percent, int frames)
{
    target_ = percent;
    from_ = current_;
    frame_ = 0;
    length_ = frames;
}

void ProgressBar::onFrame()
{
    ++frame_;
    if (isFading_) {
        const double share = hideTime_ > 0 ? std::min(1.0, double(frame_) / hideTime_) : 1;
        root_->setAlpha(1 - share);
        if (share == 1) hide();
        return;
    }
    if (length_ == 0) return;
    draw(from_ + int((target_ - from_) * std::min(1.0, double(frame_) / length_)));
    if (current_ == full) leave(true);
}

void ProgressBar::draw(int percent)
{
    current_ = percent;
    percent_->setText(rt::textOf(percent, "%"));
    place();
}

void ProgressBar::leave(bool dispose)
{
    disposes_ = dispose;
    if (hideTime_ <= 0) return hide();
    if (current_ < full) return runTo(full, hideTime_);
    if (std::exchange(isFading_, true)) return;
    frame_ = 0;
}

void ProgressBar::hide()
{
    DelayCall::dlt(std::exchange(tick_, 0));
    if (disposes_)
        takeApart();
    else
        draw(0);
    current_ = target_ = length_ = 0;
    isFading_ = false;
    setShown(false);
    std::exchange(hidden_, {})(); // it may show the bar again
}

// --- Look

void ProgressBar::build()
{
    root_ = rt::make<rt::Sprite>();
    View::getContainByKey("topSprite")->addChild(root_);
    if (background_ == PROCESSBAR_MOVIE) LoginBack::instance().init(*root_);
    const auto image = [this](const char* name) {
        auto one = QmImage::borrow(name, NAME);
        root_->addChild(one.ref());
        return one;
    };
    const auto text = [this](std::string_view words, int variant) {
        auto one = QmTextfield::borrow(QmTFStyle::loadingTF);
        one->setType(variant);
        one->setText(words);
        root_->addChild(one.ref());
        return one;
    };
    strip_ = image("progress_back");
    bar_ = image("progress_frame");
    fill_ = image("progress_bar");
    light_ = image("progress_light");
    message_ = text("加载", 1);
    percent_ = text("0%", 1);
    tip_ = text(randomTip(), 0);
    uid_ = text(UserData::uid(), 4);
    version_ = text(ApplicationConfigure::CLIENT_VER_show, 4);
    place();
}

void ProgressBar::takeApart()
{
    for (auto* text : {&message_, &percent_, &tip_, &uid_, &version_})
        text->reset();
    for (auto* part : {&strip_, &bar_, &fill_, &light_})
        part->reset();
    LoginBack::instance().dispose();
    root_->removeFromParent();
    root_ = nullptr;
}

void ProgressBar::place()
{
    const double width = Ui::stageW(), bottom = Ui::stageH() - Ui::extBotH(), line = tip_->height() + gap;
    strip_->setWidth(width);
    strip_->moveTo(0, Ui::stageH() - strip_->height());
    version_->moveTo(width - Ui::leftGap2() - version_->width(), bottom - line);
    tip_->moveTo(std::min((width - tip_->width()) / 2, version_->x() - Ui::leftGap2() - tip_->width()), bottom - line);
    uid_->moveTo(width - Ui::leftGap2() - uid_->width(), bottom - 2 * line);

    bar_->setWidth(width * barShare);
    bar_->moveTo((width - bar_->width()) / 2, bottom - 3 * line - bar_->height());
    fill_->setWidth(std::max(bar_->width() * current_ / full, 1.0));
    fill_->moveTo(bar_->x(), bar_->y());
    light_->moveTo(fill_->x() + fill_->width() - light_->width() / 2,
                   bar_->y() + (bar_->height() - light_->height()) / 2);
    message_->moveTo(bar_->x(), bar_->y() - gap - message_->height());
    percent_->moveTo(bar_->x() + bar_->width() - percent_->width(), message_->y());
}

} // namespace game
