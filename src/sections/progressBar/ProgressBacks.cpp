#include "sections/progressBar/ProgressBacks.h"
#include "sections/fenghou/view/FengHouViews.h"

#include "basic/verifying/Verifying.h"
#include "runtime/display/Overlay.h"
#include "runtime/value/Random.h"
#include "sections/progressBar/ProgressBar.h"
#include "utils/view/View.h"
#include "video/VideoPlayerLocal.h"
#include "world/effect/BaseParticle.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::array JIAZAISHUBAN{"jiazai.mp4",  "jiazai1.mp4", "jiazai2.mp4",
                                  "jiazai3.mp4", "jiazai4.mp4", "jiazai5.mp4"};
constexpr auto wideFilm = "h_jiazai.mp4";
constexpr double gap = 5, longestEffectMs = 3000;

} // namespace

// --- FengHouBack

void FengHouBack::show(rt::Sprite& container)
{
    const auto view = rt::make<FengHouFightView>();
    view->refresh(FengHouDataMananger::instance().fengHouAttackModel,
                  FengHouDataMananger::instance().fengHouDefenceModel);
    container.addChild(view_ = view);
}

void FengHouBack::hide()
{
    if (!view_) return;
    view_->removeFromParent();
    std::exchange(view_, nullptr)->dispose();
}

// --- ProgressUp

void ProgressUp::show(rt::Sprite& contain, const std::string& tip0, const std::string& tip1)
{
    ProgressBar::instance().resetProcessBack("loading_down");
    if (!tips_[0]) build();
    tips_[0]->setText(tip0);
    tips_[1]->setText(tip1);
    contain.addChild(rt::Ref<rt::Node2D>(this));
}

void ProgressUp::hide()
{
    removeFromParent();
    ProgressBar::instance().resetProcessBack();
}

void ProgressUp::build()
{
    const auto band = parts_.keep(QmImage::borrow("loading_up", NAME), {});
    band->setHeight(band->height() * Ui::stageW() / band->width());
    band->setWidth(Ui::stageW());
    addChild(band);

    const auto panel = parts_.keep(QmImage::borrow("loading_mid", NAME), {});
    const double width = panel->width() * 0.8, height = panel->height() * 0.8;
    panel->setWidth(width);
    panel->setHeight(height);
    panel->moveTo((Ui::stageW() - width) / 2 + Ui::verSpace5(), (Ui::stageH() - height) / 2);
    addChild(panel);

    constexpr std::array down{5.0, 7.2};
    for (std::size_t i = 0; i < tips_.size(); ++i) {
        tips_[i] = parts_.keep(QmTextfield::borrow(QmTFStyle::Profight_TF), {});
        tips_[i]->moveTo(panel->x() + width * 0.18, panel->y() + down[i] * Ui::verSpace2());
        addChild(tips_[i]);
    }
    tips_[0]->setType(1);
}

// --- ProgressParticle

void ProgressParticle::play(const char* effect)
{
    const auto view = View::getRenderByKey("top3D");
    view->x = view->y = 0;
    view->setWidth(Ui::stageW());
    view->setHeight(Ui::stageH());
    if (!camera_) {
        camera_ = rt::make<CameraBase>();
        camera_->init(view);
        container_ = rt::make<rt::scene::Container>();
        view->scene()->addChild(container_);
    }
    camera_->setPosition({0, 900, 0});
    camera_->setLookAt({0, 0, 0});
    camera_->setActive(1);

    // An effect that cannot be loaded never ends.
    const auto over = rt::handler(this, &ProgressParticle::giveCameraBack);
    rt::App::instance().cancel(guard_);
    guard_ = rt::App::instance().after(longestEffectMs, over);
    world::BaseParticle::createParticle(rt::record({{"name", effect}}), container_, {}, over);
}

void ProgressParticle::giveCameraBack()
{
    rt::App::instance().cancel(std::exchange(guard_, 0));
    camera_->setActive(0);
}

// --- ProgressFilm

ProgressFilm::ProgressFilm()
{
    VideoPlayerLocal::getInstance()->playVideo(
        Ui::isHorVersionClient() ? wideFilm : JIAZAISHUBAN[std::size_t(rt::randomIndex(int(JIAZAISHUBAN.size())))]);
    View::hideUI();

    for (auto* line : {&message_, &uid_}) {
        *line = rt::make<rt::TextField>(1, 1, " ", "", Ui::px(22), 0xFFFFFF, true);
        (*line)->setAutoSize(true);
        overlay_->addChild(*line);
    }
    const double line = message_->height() + gap, bottom = Ui::stageH() - Ui::extBotH(), thick = Ui::px(8);
    message_->setY(bottom - line);
    uid_->setY(bottom - 2 * line);
    bar_ = rt::make<rt::Box>(Ui::stageW() * 0.8, thick, 0x6B5A48, thick / 2);
    fill_ = rt::make<rt::Box>(thick, thick, 0xF0D896, thick / 2);
    for (const auto& part : {bar_, fill_}) {
        part->moveTo(Ui::stageW() * 0.1, uid_->y() - gap - 2 * thick);
        part->setVisible(Verifying::isProgress());
        overlay_->addChild(part);
    }
    rt::Overlay::instance().root().addChild(overlay_);
}

ProgressFilm::~ProgressFilm()
{
    overlay_->removeFromParent();
    VideoPlayerLocal::getInstance()->release();
    View::showUI();
}

void ProgressFilm::refresh(const std::string& message, const std::string& uid, int percent)
{
    message_->setText(message);
    uid_->setText(uid);
    for (const auto& line : {message_, uid_})
        line->setX(Ui::stageW() - Ui::leftGap2() - line->width());
    fill_->setWidth(std::max(bar_->width() * percent / 100, fill_->height()));
}

} // namespace game
