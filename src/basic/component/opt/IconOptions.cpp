#include "basic/component/opt/IconOptions.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int plainWord = 4, chosenWord = 3; // variants of its style

double iconSide() { return Ui::px(92); }

// Where not all fit, the last one in view is cut in half: that tells him of more.
double widthOfTabs(std::size_t count, double room)
{
    const double usual = Ui::px(122);
    return double(count) * usual <= room ? usual : room / (std::floor(room / usual) + 0.5);
}

} // namespace

double IconOptions::height() const { return Ui::px(132); }

void IconOptions::resetIconItems(const std::vector<Item>& items, int selectedIndex, const rt::Key& styleKey,
                                 double width)
{
    dropTabs();
    width_ = width;
    tabWidth_ = widthOfTabs(items.size(), width);
    selectedIndex_ = selectedIndex;
    addChild(makeImage(styleKey, NAME, {0, 0, width, height()}));
    panel_ = ScrollUiDisplay::borrow();
    panel_->setScrollBase(width, height(), false);
    panel_->setThumbVisible(false);
    addChild(panel_.ref());
    for (const Item& item : items)
        addTab(item, rt::textOf(styleKey, tabs_.size()));
    panel_->refreshItemSize(double(tabs_.size()) * tabWidth_, height());
    showChoice();
}

void IconOptions::addTab(const Item& item, const rt::Key& touchKey)
{
    const int index = int(tabs_.size());
    const rt::Rect cell{index * tabWidth_, 0, tabWidth_, height()};
    const auto icon = makeImage(item.iconKey, NAME, {0, 0, iconSide(), iconSide()});
    const auto word = makeText(QmTFStyle::iconNameTF, item.txt);
    shrinkTo(*word, cell.width - Ui::verSpace1());
    panel_->addToItemSpr(icon, cell.x + (cell.width - iconSide()) / 2, Ui::verSpace0());
    panel_->addToItemSpr(word);
    centreIn(*word, {cell.x, iconSide(), cell.width, cell.height - iconSide() - Ui::verSpace0()});
    TouchObjects::add(icon.get(), NAME, touchKey, cell,
                      rt::handler(this, [this, index](const rt::Key&, const rt::Key& type) { onTouch(index, type); }));
    tabs_.push_back({item, icon, word});
}

void IconOptions::onTouch(int index, const rt::Key& type)
{
    if (type != TouchType::CLICK || std::exchange(selectedIndex_, index) == index) return;
    showChoice();
    if (const auto changed = tabSltChgCallBack) changed(index);
}

void IconOptions::showChoice()
{
    for (int index = 0; const auto& [item, icon, word] : tabs_) {
        const bool isChosen = index++ == selectedIndex_;
        icon->setTextureName(isChosen ? item.iconKeyS : item.iconKey);
        word->setType(isChosen ? chosenWord : plainWord);
    }
    panel_->setItemX(width_ / 2 - (selectedIndex_ + 0.5) * tabWidth_);
}

void IconOptions::dropTabs()
{
    tabs_.clear();
    panel_.reset();
    removeAll();
}

void IconOptions::sclear()
{
    tabSltChgCallBack = {};
    dropTabs();
    PooledSprite::sclear();
}

} // namespace game
