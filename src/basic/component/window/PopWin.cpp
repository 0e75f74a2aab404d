#include "basic/component/window/PopWin.h"

namespace game {

using Ui = UiBaseConfig;

// --- Life

void PopWin::resetPopWin(const std::string& title)
{
    show();
    unsetRightUpTF();
    place();
    title.empty() ? unsetTitle() : setTitle(title);
}

void PopWin::disposeUiFun()
{
    title_.reset();
    WinFrame::disposeUiFun();
}

// --- Title

void PopWin::unsetTitle()
{
    WinFrame::unsetTitle();
    titleXType_ = 0;
}

void PopWin::refreshTitle()
{
    if (titleText_.empty()) return title_.reset();
    if (!title_) title_ = Title::borrow();
    title_->resetTitle(Title::RIBBON, titleText_);
    double x = rt::toInt(width() - title_->width()) >> 1;
    if (titleXType_ == 1) x = std::max(x, Ui::downPubWin_IconRightTitleX());
    if (titleXType_ == 2) x = Ui::leftGap2();
    centreOnTitleRow(*title_, x);
    middle_->addChild(title_.ref());
}

// --- Buttons and height

void PopWin::setDownBtnVec(const rt::Value& buttonList, const Click& click, bool showLine, const Click& down,
                           const Click& up, const Click& upOut, double downOffsetY)
{
    setButtons(*middle_, buttonList, showLine, click, down, up, upOut);
    const double below = buttons_ ? 4 * Ui::verSpace4() + buttons_->height() : Ui::verSpace4();
    resetHeight(upAutoSetY() + upSpr_->height() + downSpr_->height() + below + downOffsetY);
}

void PopWin::setDownBtnNull() { setDownBtnVec({}, {}); }

double PopWin::getAutoSetMinHeight(int buttonCount) const
{
    const auto one = [buttonCount](double b, double c, double d) {
        return buttonCount == 1 ? b : buttonCount == 2 ? c : d;
    };
    const double below = kind() == DOCKED
                             ? Ui::kivBoxBotGap() + one(Ui::ButtonB_H_V1(), Ui::ButtonC_H_V1(), Ui::ButtonD_H_V1())
                             : one(Ui::ButtonB_H(), Ui::ButtonC_H(), Ui::ButtonD_H());
    return minHeight() - upAutoSetY() - 2 * Ui::verSpace4() - below - Ui::verSpace2();
}

void PopWin::refreshBack()
{
    const double gap = Ui::verSpace4(), lower = downSpr_->height();
    const double upper = upSpr_->height() > 0 ? upSpr_->height() + gap : 0;
    const double lack = std::max(0.0, getAutoSetMinHeight(buttons_ ? buttons_->buttonNum() : 0) - upper - lower);
    upSpr_->setY(upAutoSetY() + (lack > gap ? (lack + gap) / 2 : lack));
    downSpr_->setY(upper > 0 ? upAutoSetY() + upper + lack : upSpr_->y());
    if (!buttons_) return;
    buttons_->setY(height() - Ui::kivBoxBotGap() - 2 * gap - buttons_->height());
    if (line_) line_->setY(buttons_->y() - gap + line_->height());
}

} // namespace game
