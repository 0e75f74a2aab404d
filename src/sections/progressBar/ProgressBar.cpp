#include "sections/progressBar/ProgressBar.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/verifying/Verifying.h"
#include "component/CoverStage.h"
#include "runtime/display/GpuStage.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/login/LoginBack.h"
#include "sections/message/WorldNotice.h"
#include "sections/progressBar/ProgressBacks.h"
#include "utils/server/Servers.h"
#include "utils/textures/Textures.h"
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
    return count > 0 ? say(rt::textOf("progressBarTip", rt::randomIndex(count))) : "";
}

rt::Ref<rt::Image> configuredPicture()
{
    const auto path = rt::toText(LoginBack::instance().bkCfgObj()["processbk"].orElse("res/textures/progress/0.atf"));
    const auto picture = rt::make<rt::Image>(Textures::getTextureByUrl(ProgressBar::NAME, path, true, false));
    picture->setWidth(Ui::progressBackW());
    picture->setHeight(Ui::progressBackH());
    coverStage(*picture, Ui::progressBackW(), Ui::progressBackH());
    return picture;
}

rt::Ref<rt::Image> frozenScreen()
{
    const auto frozen = rt::GpuStage::instance().freeze(1, ProgressBar::NAME);
    WorldNotice::instance().stop(true);
    const auto picture = rt::make<rt::Image>(frozen ? frozen : rt::GpuTexture::fromColor(0xFF000000));
    picture->setWidth(Ui::stageW());
    picture->setHeight(Ui::stageH());
    return picture;
}

} // namespace

ProgressBar::ProgressBar() = default;

ProgressBar::~ProgressBar() = default;

// --- From outside

void ProgressBar::showProgress(const rt::Key&, double pct, const std::string& msg, int time, int bktype)
{
    auto& bar = instance();
    if (!bar.show()) {
        if (bar.root_ && bar.background_ != bktype) bar.takeApart(); // what was kept is of another kind
        bar.background_ = bktype;
        bar.block_.emplace();
    }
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
    bar.refreshInfo();
}

void ProgressBar::hideProgress(const rt::Key&, bool dispose, int hideTime, const rt::Handler<void()>& hideHandler)
{
    auto& bar = instance();
    if (!bar.show()) return;
    bar.hideTime_ = hideTime;
    bar.hidden_.add(hideHandler);
    bar.leave(dispose);
}

void ProgressBar::refreshMsg(const std::string& msg)
{
    if (msg.empty() || !root_) return;
    message_->setText(Verifying::isProgress() ? msg : "初始化，请稍候");
    place();
}

void ProgressBar::hideContain() const
{
    if (root_) root_->setVisible(false);
}

void ProgressBar::showContain() const
{
    if (root_) root_->setVisible(true);
}

void ProgressBar::resetProcessBack(const rt::Key& plan)
{
    if (!root_) return;
    strip_->resetImgPlan(plan ? plan : "progress_back");
    strip_->setHeight(plan ? strip_->height() * Ui::stageW() / strip_->width() : strip_->height() + Ui::extBotH());
    strip_->setWidth(Ui::stageW());
    strip_->moveTo(0, Ui::stageH() - strip_->height());
}

// --- The run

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
    if (background_ == PROCESSBAR_IMG2) ProgressParticle::instance().showOver();
    disposes_ = dispose;
    if (hideTime_ <= 0) return hide();
    if (current_ < full) return runTo(full, hideTime_);
    if (std::exchange(isFading_, true)) return;
    frame_ = 0;
}

void ProgressBar::hide()
{
    DelayCall::dlt(std::exchange(tick_, 0));
    if (disposes_ || film_) // a film cannot be kept: it hides the game
        takeApart();
    else
        draw(0);
    current_ = target_ = length_ = 0;
    isFading_ = false;
    block_.reset();
    std::exchange(hidden_, rt::Subscribers<>(NAME)).call(); // which may show the bar again
}

// --- Look

void ProgressBar::build()
{
    root_ = rt::make<rt::Sprite>();
    View::getContainByKey("topSprite")->addChild(root_);
    addBackground();
    const auto image = [this](const char* name) {
        auto one = QmImage::borrow(name, NAME);
        root_->addChild(one.ref());
        return one;
    };
    const auto text = [this](std::string_view words) {
        auto one = QmTextfield::borrow(QmTFStyle::Proper_TF1);
        one->setType(1);
        one->setText(words);
        root_->addChild(one.ref());
        return one;
    };
    strip_ = image("progress_back");
    bar_ = image("progress_frame");
    fill_ = image("progress_bar");
    light_ = image("progress_light");
    message_ = text("加载");
    percent_ = text("0%");
    tip_ = text("");
    uid_ = text("");
    version_ = text(ApplicationConfigure::CLIENT_VER_show);
    resetProcessBack();
    for (const auto* part : {&bar_, &fill_, &light_})
        (*part)->setVisible(Verifying::isProgress());
    percent_->setVisible(Verifying::isProgress());
    if (background_ != PROCESSBAR_IMG2) return;

    ProgressUp::instance().show(*root_, FightData::fightTopTip(), say("progress_fight_tip0"));
    ProgressParticle::instance().showStart();
    View::getContainByKey("bottomSprite")->addChild(root_); // beneath the view that draws the sparks
}

void ProgressBar::addBackground()
{
    switch (background_) {
    case PROCESSBAR_MOVIE: return LoginBack::instance().init(*root_);
    case PROCESSBAR_IMG1: return root_->addChild(picture_ = configuredPicture());
    case PROCESSBAR_IMG2:
    case PROCESSBAR_IMG3: return root_->addChild(picture_ = frozenScreen());
    case PROCESSBAR_IMG4: custBack_ = rt::make<FengHouBack>(); return custBack_->show(*root_);
    case PROCESSBAR_IMG5: film_ = rt::make<ProgressFilm>(); return;
    default: return;
    }
}

void ProgressBar::takeApart()
{
    std::exchange(root_, nullptr)->removeFromParent();
    for (auto* text : {&message_, &percent_, &tip_, &uid_, &version_})
        text->reset();
    for (auto* part : {&strip_, &bar_, &fill_, &light_})
        part->reset();
    LoginBack::instance().dispose();
    if (custBack_) std::exchange(custBack_, nullptr)->hide();
    if (picture_) std::exchange(picture_, nullptr)->texture()->dispose();
    ProgressUp::instance().hide();
    film_ = nullptr;
    informedOf_.reset();
}

// A tip stays for as long as the same player looks at it.
void ProgressBar::refreshInfo()
{
    const std::pair<std::string, std::string> now(Servers::curServer() ? Servers::curServer()->name : "",
                                                  UserData::uid());
    if (std::exchange(informedOf_, now) == now) return;
    uid_->setText(now.second);
    tip_->setText(randomTip());
    place();
}

void ProgressBar::place()
{
    const double width = Ui::stageW(), bottom = Ui::stageH() - Ui::extBotH(), line = version_->height() + gap;
    version_->moveTo(width - Ui::leftGap2() - version_->width(), bottom - line);
    tip_->moveTo(std::min((width - tip_->width()) / 2, version_->x() - Ui::leftGap2() - tip_->width()), bottom - line);
    uid_->moveTo(width - Ui::leftGap2() - uid_->width(), bottom - 2 * line);

    bar_->setWidth(width * barShare);
    bar_->moveTo((width - bar_->width()) / 2, bottom - 3 * line);
    fill_->setWidth(std::max(bar_->width() * current_ / full, 1.0));
    fill_->moveTo(bar_->x(), bar_->y());
    light_->moveTo(fill_->x() + fill_->width() - light_->width() / 2,
                   bar_->y() + (bar_->height() - light_->height()) / 2);
    message_->moveTo(bar_->x(), bar_->y() - gap - message_->height());
    percent_->moveTo(std::min(bar_->x() + bar_->width() + gap, width - percent_->width()),
                     bar_->y() + (bar_->height() - percent_->height()) / 2);
    if (film_) film_->refresh(message_->text(), uid_->text(), current_);
}

} // namespace game
