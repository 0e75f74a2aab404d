#include "basic/component/msg/WordBubble.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"

#include <numbers>

namespace game {

namespace {

using Ui = UiBaseConfig;

// In pixels of the design. The tip begins within the paper, where it covers the outline.
constexpr double padX = 22, padY = 14, beside = 270, narrow = 400, wide = 600, margin = 8;
constexpr double tipWidth = 32, tipHeight = 24, tipInside = 7;

} // namespace

void WordBubble::showAutoSetWordBubble(const std::string& text, double x, double y, double gap, bool isWide)
{
    const double edge = Ui::px(margin), away = gap + tipLength();
    fill(text, std::min(Ui::px(isWide ? wide : narrow), Ui::stageW() - 2 * edge));
    const bool isBelow = y - away - size_.y < edge;
    const double left = std::max(std::min(x - size_.x / 2, Ui::stageW() - edge - size_.x), edge);
    const double top = std::min(isBelow ? y + away : y - away - size_.y, Ui::stageH() - edge - size_.y);
    const double corner = std::min(Ui::px(tipWidth), size_.x / 2);
    addTip(std::clamp(x - left, corner, size_.x - corner), isBelow ? 0 : size_.y, isBelow ? std::numbers::pi : 0);
    moveOnStage({left, top});
}

void WordBubble::showLeftOf(const std::string& text, double x, double y, double gap)
{
    fill(text, Ui::px(beside));
    addTip(size_.x, size_.y / 2, -std::numbers::pi / 2);
    moveOnStage({x - gap - tipLength() - size_.x, y - size_.y / 2});
}

void WordBubble::moveOnStage(rt::Point corner)
{
    const rt::Point place = parent() ? parent()->stageToLocal(corner.x, corner.y) : corner;
    moveTo(place.x, place.y);
}

void WordBubble::fill(const std::string& text, double widest, double indent)
{
    removeAll();
    const auto words = makeText(QmTFStyle::Story_TF, text);
    const double around = 2 * Ui::px(padX) + indent;
    if (words->width() + around > widest || text.find('\n') != text.npos) {
        words->setMultiLine(true);
        words->setWidth(widest - around);
    }
    words->moveTo(Ui::px(padX) + indent, Ui::px(padY));
    size_ = {words->textWidth() + around, words->height() + 2 * Ui::px(padY)};
    addChild(makeImage("word_bubble", NAME, contentBounds()));
    addChild(words);
}

void WordBubble::addTip(double x, double y, double rotation)
{
    const auto tip = rt::make<rt::Sprite>();
    const rt::Rect box{-Ui::px(tipWidth) / 2, -Ui::px(tipInside), Ui::px(tipWidth), Ui::px(tipHeight)};
    tip->addChild(makeImage("word_bubble_tip", NAME, box));
    tip->setRotation(rotation);
    tip->moveTo(x, y);
    addChild(tip);
}

double WordBubble::tipLength() { return Ui::px(tipHeight - tipInside); }

} // namespace game
