#include "basic/component/back/ModalPanel.h"

#include "basic/component/splitComponent/SplitComponent.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double shade = 0.55;
constexpr double heightShare = 0.45; // of the free height, above the panel: what the eye takes for the middle

} // namespace

double ModalPanel::margin() { return Ui::px(54); }

ModalPanel::ModalPanel(const rt::Key& module, double width, std::string_view title, const rt::Handler<void()>& beside)
    : module_(module),
      width_(width)
{
    const auto mask = rt::make<rt::Quad>(Ui::stageW(), Ui::stageH(), 0);
    mask->setAlpha(shade);
    addChild(mask);
    const auto onMask = [beside](const rt::Key&, const rt::Key& type) {
        if (type == TouchType::CLICK) beside();
    };
    TouchObjects::add(mask.get(), module, "beside", {0, 0, Ui::stageW(), Ui::stageH()}, rt::handler(this, onMask));
    addChild(content_);
    back_ = add(WinBack::borrow());
    const auto heading = add(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
    heading->setText(title);
    heading->moveTo((width - heading->width()) / 2, margin());
    contentTop_ = heading->y() + heading->height() + 0.45 * margin();
}

void ModalPanel::fit(double contentBottom)
{
    const double height = contentBottom + margin();
    back_->resetWinBack(width_, height);
    TouchObjects::add(back_.get(), module_, "panel", {0, 0, width_, height}); // keeps taps from the mask
    content_->moveTo((Ui::stageW() - width_) / 2, (Ui::stageH() - height) * heightShare);
}

} // namespace game
