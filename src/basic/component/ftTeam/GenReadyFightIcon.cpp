/*
 * Draws a general's head in layers: the icon, then the figures, the extra text and the arrows. A
 * reset rebuilds the icon and the figures and leaves the two layers of marks alone. All sizes are
 * shares of side_, so a reset has to come before any mark is added.
 */
#include "basic/component/ftTeam/GenReadyFightIcon.h"

#include "basic/component/text/QmTFStyle.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double healthHeight = 0.07, arrowSide = 0.3; // shares of its side
constexpr std::uint32_t healthGround = 0x1F0F09, healthColor = 0xC2452D;

} // namespace

void GenReadyFightIcon::resetGenReadyFightIcon(const rt::Ref<General>& general, int sizeType, bool showName)
{
    side_ = Ui::getIconWidth(sizeType);
    show();
    icon_->resetGenIcon(general, sizeType);
    icon_->setVisible(bool(general));
    figures_->removeAll();
    if (general) drawOver(*general, showName);
}

void GenReadyFightIcon::initUiFun()
{
    addChild(icon_.ref());
    for (const auto& layer : {figures_, extText_, arrows_})
        addChild(layer);
}

// Icons of a team's size leave the level out, so it is written here.
void GenReadyFightIcon::drawOver(const General& general, bool showName)
{
    if (showName) icon_->setName();
    const auto level = makeText(QmTFStyle::iconLvTF, rt::textOf(general.lv() + 1), 3);
    level->moveTo(0.93 * side_ - level->width(), 0.04 * side_);
    figures_->addChild(level);

    const auto addBar = [this](double share, std::uint32_t color) {
        const auto bar = rt::make<rt::Quad>(share * side_, healthHeight * side_, color);
        bar->setY(side_);
        figures_->addChild(bar);
    };
    addBar(1, healthGround);
    // 300 of 1000 health gives 0.3 of the side. Health above the maximum stops at the full side,
    // and a maximum of 0 is divided as 1. At no health only the ground is drawn.
    if (general.hp() > 0) addBar(std::min(1.0, double(general.hp()) / std::max(general.maxHp(), 1)), healthColor);
}

void GenReadyFightIcon::addExtText(const rt::Key& style, const std::string& text, int variant)
{
    // There is one text at a time; a new one replaces the old.
    dltExtText();
    const auto words = makeText(style, text, variant);
    shrinkTo(*words, side_);
    centreIn(*words, {0, 0, side_, side_});
    extText_->addChild(words);
}

void GenReadyFightIcon::addArrow(bool upArrow, bool downArrow)
{
    arrows_->removeAll();
    // With a side of 100 an arrow is 30 and y is 67, which leaves 3 below it. The second arrow
    // takes y as its x too, for the same 3 at the right.
    const double side = arrowSide * side_, y = side_ - 1.1 * side;
    if (upArrow) arrows_->addChild(makeImage("team_raised", NAME, {0.1 * side, y, side, side}));
    if (downArrow) arrows_->addChild(makeImage("team_lowered", NAME, {y, y, side, side}));
}

} // namespace game
