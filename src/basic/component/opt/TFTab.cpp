/*
 * Lays out and paints one tab from a slip, an underline and a word, and hands a click to the
 * handler its owner gave. A reset sizes the tab from its measured word and registers the touch
 * area last, since that needs the final width. A click does not select the tab by itself; the
 * handler decides that.
 */
#include "basic/component/opt/TFTab.h"

#include "basic/component/opt/TabTFOptions.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// In pixels of the design.
struct Size
{
    const char* style;
    double leastWidth, padding;
};
constexpr Size normal{QmTFStyle::Atv_Title, 140, 26}, narrow{QmTFStyle::Atv_Mainbody, 104, 20};
constexpr double sideGap = 6, topGap = 6, underlineY = 54, wordMiddle = 33;

} // namespace

void TFTab::resetTFTab(int index, std::string_view name, bool isSelected, const Tap& tap, std::string_view extKey,
                       int tabSizeType)
{
    show();
    index_ = index;
    tap_ = tap;
    const Size& size = tabSizeType == 1 ? narrow : normal;
    word_->resetTextStyle(size.style);
    word_->setText(name);
    // Where px() leaves sizes as they are, a normal tab with a word of 100 becomes 100 + 2 * 26 =
    // 152 wide, while a word of 60 gives 112 and is raised to 140.
    width_ = std::round(std::max(Ui::px(size.leastWidth), word_->width() + 2 * Ui::px(size.padding)));
    word_->moveTo((width_ - word_->width()) / 2, Ui::px(wordMiddle) - word_->height() / 2);
    slip_->moveTo(Ui::px(sideGap), Ui::px(topGap));
    slip_->setWidth(width_ - 2 * slip_->x());
    slip_->setHeight(height() - 2 * slip_->y());
    underline_->setWidth(word_->width() + Ui::px(size.padding) / 2);
    underline_->moveTo((width_ - underline_->width()) / 2, Ui::px(underlineY));
    setSelected(isSelected);
    TouchObjects::add(slip_.ref().get(), NAME, rt::textOf(extKey, "_tab", index), {0, 0, width_, height()},
                      rt::handler(this, &TFTab::onTouch));
}

void TFTab::setSelected(bool isSelected)
{
    isSelected_ = isSelected;
    // Without its parts the tab only remembers the flag.
    if (!uiExist()) return;
    slip_->setTextureName(isSelected ? "tab_slip_chosen" : "tab_slip");
    underline_->setVisible(isSelected);
    word_->setColor(isSelected ? Ui::BLACK() : Ui::fontColor18());
}

double TFTab::height() const { return TabTFOptions::optionsHeight(); }

void TFTab::initUiFun()
{
    slip_ = QmImage::borrow("tab_slip", NAME);
    underline_ = QmImage::borrow("tab_underline", NAME);
    word_ = QmTextfield::borrow(normal.style);
    addChild(slip_.ref());
    addChild(underline_.ref());
    addChild(word_.ref());
}

void TFTab::disposeUiFun()
{
    word_.reset();
    underline_.reset();
    slip_.reset();
}

void TFTab::onTouch(const rt::Key&, const rt::Key& type)
{
    if (type != TouchType::CLICK) return;
    // A tap on the chosen tab makes no sound but is still passed on.
    if (!isSelected_) SoundManager::instance().PlaySound("tongyong");
    // A copy is called, so that tap_ may be replaced by a reset while the handler runs.
    Tap{tap_}(*this);
}

} // namespace game
