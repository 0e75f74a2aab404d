#include "basic/component/window/PubWin.h"

#include "component/Placing.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int ownButton = 4; // as a bType

} // namespace

// --- Life

void PubWin::resetPubWin(const std::string& title, const Click& closeCallBack)
{
    show();
    custHeight_ = 0;
    unsetTitle();
    unsetBtnClose();
    unsetRightUpTF();
    unsetTipHelpBtn();
    dropBottomArea();
    place();
    setTitle(title);
    if (closeCallBack) setBtnClose(closeCallBack);
}

void PubWin::initUiFun()
{
    back_->setType(WinBack::HEADED);
    WinFrame::initUiFun();
}

void PubWin::disposeUiFun()
{
    dropBottomArea();
    close_.reset();
    title_ = nullptr;
    titleExtra_ = nullptr;
    WinFrame::disposeUiFun();
}

// --- The title row

rt::Point PubWin::titleBox() const { return {0.45 * width(), 0.3 * Ui::getIconHeight(1)}; }

void PubWin::refreshTitle()
{
    if (title_) std::exchange(title_, nullptr)->removeFromParent();
    if (titleText_.empty()) return setTitleExtraDisplay({});
    const rt::Point box = titleBox();
    title_ = rt::make<rt::Sprite>();
    for (const double side : {-1, 1}) {
        const double height = box.x / 2 * QmImage::getPlanH("tck_fgx1") / QmImage::getPlanW("tck_fgx1");
        const auto ornament = makeImage("tck_fgx1", NAME, {box.x / 2, box.y - height, box.x / 2, height});
        ornament->setScaleX(side);
        title_->addChild(ornament);
    }
    const auto words = makeText(QmTFStyle::Title_TF1, titleText_, 1);
    centreIn(*words, {0, 0, box.x, box.y});
    title_->addChild(words);
    const double x = std::max(0.25 * width(), titleXType_ == 0 ? 0 : Ui::downPubWin_IconRightTitleX());
    title_->moveTo(x, titleRowY() - words->height() / 2);
    middle_->addChild(title_);
    setTitleExtraDisplay(titleExtra_);
}

void PubWin::setTitleExtraDisplay(const rt::Ref<rt::Node2D>& display, int type)
{
    if (titleExtra_ && titleExtra_ != display) titleExtra_->removeFromParent();
    titleExtra_ = display;
    if (!titleExtra_) return;
    middle_->addChild(titleExtra_);
    if (!title_) return;
    const double x = type == 1 ? title_->x() + titleBox().x : width() - Ui::leftGap2() - titleExtra_->width();
    titleExtra_->moveTo(x, title_->y() + titleBox().y - titleExtra_->height());
}

void PubWin::setBtnClose(const Click& callBack)
{
    if (!showing()) return;
    close_ = QmButton::borrow(QmButtonStyle::Btn_tck_close, NAME);
    close_->setLabel(BTN_CLOSE);
    close_->setMouseEvtFun(callBack);
    close_->moveTo(width() - close_->width(), 0);
    top_->addChild(close_.ref());
}

void PubWin::setTouchEvtFun(const Touch& mask, const Touch& window, const Touch& icon)
{
    WinFrame::setTouchEvtFun(mask, window, icon);
    if (mask) setBtnClose(rt::handler(this, [this] { tell(onMask_, BTN_CLOSE, 0, 0); }));
}

// --- The bottom area

void PubWin::setDownBtnList(const rt::Value& buttons, const Click& click, bool showLine, const Click& down,
                            const Click& up, const Click& upOut, const std::string& downText, int hType)
{
    if (buttons.size() == 0) return dropBottomArea();
    const std::string prefix = rt::textOf(extKey, extKey.empty() ? "" : "_", NAME);
    const rt::Value described = rt::deepCopy(buttons);
    for (const auto& button : described.items()) {
        const int kind = rt::toInt(button["bType"].orElse(ownButton));
        button.set("extKey", prefix + rt::toText(Ui::btnNameArr()[kind].orElse(button["nameKey"]).orElse("")));
        button.set("mouseDownAutoRunning", button["frequency"].truthy());
    }
    setDownBtnVec(QmBtnPm::getAtsBtnsFromObjs(described), click, showLine, down, up, upOut, downText, hType);
}

void PubWin::setDownBtnVec(const rt::Value& buttonList, const Click& click, bool showLine, const Click& down,
                           const Click& up, const Click& upOut, const std::string& downText, int hType)
{
    dropBottomArea();
    bottomArea_ = rt::make<rt::Sprite>();
    setButtons(*bottomArea_, buttonList, showLine, click, down, up, upOut);
    double y = showLine ? Ui::verSpace2() : Ui::verSpace3();
    if (line_) {
        line_->setY(y);
        y += Ui::verSpace4();
    }
    if (buttons_) {
        buttons_->setY(y + (Ui::ButtonB_H() - buttons_->height()) / 2);
        y = buttons_->y() + Ui::ButtonB_H();
    }
    bottomHeight_ = y + Ui::verSpace4() + 2 * Ui::verSpace1(); // the room for a text is always there
    middle_->addChild(bottomArea_);
    resetHeight(startY() + contentHeight() + bottomHeight_);
    if (!downText.empty()) setDownText(downText, hType);
}

void PubWin::setDownText(const std::string& text, int hType)
{
    if (!showing() || !bottomArea_) return;
    downText_ = QmTextfield::borrow(QmTFStyle::Intro_TF_1);
    downText_->setType(3);
    downText_->setText(text);
    const double free = width() - 2 * Ui::leftGap1() - downText_->width();
    downText_->moveTo(Ui::leftGap1() + free * std::clamp(hType, 0, 2) / 2,
                      bottomHeight_ - Ui::verSpace1() - (Ui::verSpace4() + downText_->height()) / 2);
    bottomArea_->addChild(downText_.ref());
}

void PubWin::dropBottomArea()
{
    buttons_.reset();
    line_.reset();
    downText_.reset();
    if (bottomArea_) std::exchange(bottomArea_, nullptr)->removeFromParent();
    bottomHeight_ = 0;
    scaleContent(1);
}

// --- Height

double PubWin::contentHeight() const
{
    const double lower = downSpr_->height();
    return upSpr_->height() + (lower != 0 ? Ui::verSpace4() + lower : 0);
}

void PubWin::scaleContent(double scale)
{
    for (const auto& layer : {upSpr_, downSpr_}) {
        setScale(*layer, scale);
        layer->setX((1 - scale) * width() / 2);
    }
}

double PubWin::getAutoSetMinHeight() const
{
    const double largestBottom = Ui::verSpace2() + 2 * Ui::verSpace4() + Ui::ButtonB_H() + 2 * Ui::verSpace1();
    return minHeight() - startY() - largestBottom;
}

void PubWin::refreshBack()
{
    scaleContent(1);
    const double room = height() - Ui::kivBoxBotGap() - bottomHeight_ - startY();
    if (bottomArea_ && kind() == DOCKED && contentHeight() > room + 1) scaleContent(room / contentHeight());
    const double top = startY() + std::max(0.0, std::min(getAutoSetMinHeight(), room) - contentHeight()) / 2;
    upSpr_->setY(top);
    downSpr_->setY(upSpr_->childCount() > 0 ? top + upSpr_->height() + Ui::verSpace4() : top);
    if (bottomArea_) bottomArea_->setY(height() - Ui::kivBoxBotGap() - bottomHeight_);
}

} // namespace game
