/*
 * Lays out the parts of the workshop panel. Constructors create the widgets and place what does
 * not move; the show methods fill in the rest and place it again, since new text changes its size.
 * Taps and the end of the countdown go back to the owner through handlers given to the
 * constructors. MakeView and CoolDownView share the same three heights, so one can replace the
 * other without moving the lines.
 */
#include "sections/drugwine/WorkshopViews.h"

#include "ani2d/AniManager.h"
#include "basic/component/button/TipHelpBtn.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "component/Placing.h"
#include "component/Taps.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr auto module = "DrugWineBox2";
// In design pixels from the top of a view. The cost stands midway between the two lines: (322 +
// 410) / 2 = 366.
constexpr double upperLine = 322, costLine = 366, lowerLine = 410; // of both views

} // namespace

double WorkshopPart::viewHeight() { return Ui::px(lowerLine); }

// The rectangle has no height, so the middle of the node, not its top, comes to lie on y.
void WorkshopPart::centre(rt::Node2D& node, double y) const { centreIn(node, {0, Ui::px(y), width_, 0}); }

// --- The level

LevelStrip::LevelStrip(double width, const rt::Handler<void()>& onSwitch) : WorkshopPart(width), onSwitch_(onSwitch)
{
    const double margin = Ui::px(104); // leaves the corner to the button that closes the window
    back_ = add(makeImage("huid", module, {margin, Ui::verSpace1(), width - 2 * margin, Ui::px(64)}));
    level_ = add(makeText(QmTFStyle::Proper_TF2, ""));
    exp_ = add(QmExpBar::borrow());
    // The 290 pixels left free hold the level text and the arrow. show puts the bar 184 from the
    // left when the arrow is on the right, which leaves 106 there, or 236 from the left otherwise,
    // which leaves 54.
    exp_->setWidth(back_->width() - Ui::px(290));

    const auto arrow = AniManager::playAni("arrow");
    // The film is shifted by half its size inside arrow_, so the origin of arrow_ is the film's
    // middle, and a rotation turns it on the spot. switch_ carries the position.
    arrow->moveTo(-arrow->realWidth() / 2, -arrow->realHeight() / 2);
    switch_ = add(rt::make<rt::Sprite>());
    switch_->addChild(arrow_);
    arrow_->addChild(arrow);
    setScale(*arrow_, Ui::px(0.8));
}

double LevelStrip::stripHeight() { return Ui::px(88); }

void LevelStrip::show(const rules::WorkshopLevel& level, bool pointsRight)
{
    const rt::Rect strip = boxOf(*back_);
    const double reach = Ui::px(44), middle = strip.y + strip.height / 2;
    // Levels count from 0 inside and from 1 on the screen.
    level_->setText(rt::textOf("LV：", level.level + 1));
    // With the arrow on the left the text starts at 96, clear of the arrow's tap area, which ends
    // at 2 * 44 = 88.
    level_->moveTo(strip.x + Ui::px(pointsRight ? 44 : 96), middle - level_->height() / 2);
    exp_->setMax(level.maxExp);
    exp_->setCur(level.curExp);
    // The top level has no next one to fill towards, so its bar is hidden.
    exp_->setVisible(level.level != rules::topWorkshopLevel);
    exp_->moveTo(level_->x() + Ui::px(140), middle - exp_->height() / 2);

    arrow_->setRotation(std::numbers::pi / (pointsRight ? -2 : 2));
    switch_->moveTo(pointsRight ? strip.x + strip.width - reach : strip.x + reach, middle);
    // The area is set on each call because the arrow changes sides. It is a square of 88 pixels
    // around the arrow's middle.
    onTap(*switch_, module, "switch", {switch_->x() - reach, middle - reach, 2 * reach, 2 * reach},
          [this] { onSwitch_(); });
}

// --- Choices

ChoiceRow::ChoiceRow(double width, const char* group, const char* touchKey, const Tap& onTap)
    : WorkshopPart(width),
      touchKey_(touchKey),
      onTap_(onTap),
      title_(add(SplitComponent::borrow(SplitStyle::TITLE1_STYLE)))
{
    // The options are made once, as many as there can be batches; show hides the cells it does not
    // need. Each option sits in a cell of its own, and the cell takes the tap, so a tap on a
    // disabled option is reported too.
    for (int i = 0; i < rules::workshopBatches; ++i) {
        const auto& option = options_.emplace_back(OptionButtonQMR::borrow(rt::textOf(group, i)));
        option->resetOptButton("", 1);
        option->setGroupName(group);
        cells_.emplace_back(add(rt::make<rt::Sprite>()))->addChild(option.ref());
    }
}

void ChoiceRow::show(const std::string& title, const std::vector<Choice>& choices)
{
    title_->setText(title);
    centre(*title_, 34);

    // Choices beyond the number of options are dropped.
    const std::size_t count = std::min(choices.size(), options_.size());
    // The choices share the room between the margins equally: a width of 640, margins of 20 and 3
    // choices give cells of 200 at 20, 220 and 420. The maximum with 1 avoids a division by zero
    // when there are no choices.
    const double margin = Ui::leftGap2(), room = (width_ - 2 * margin) / double(std::max<std::size_t>(count, 1));
    for (std::size_t i = 0; i < options_.size(); ++i) {
        OptionButtonQMR& option = *options_[i];
        option.setEnabled(true); // a disabled one would stay selected
        option.setSelected(false);
        option.setEnabled(i < count && choices[i].isEnabled);
        cells_[i]->setVisible(i < count);
        if (i >= count) continue;

        const rt::Rect cell{margin + room * double(i), Ui::px(66), room, Ui::px(84)};
        option.setText(choices[i].text);
        centreIn(option, cell);
        // Whether the option is enabled is read at the time of the tap, not when the handler is
        // set.
        onTap(*cells_[i], module, rt::textOf(touchKey_, i), cell,
              [this, i] { onTap_(int(i), options_[i]->enabled()); });
    }
}

void ChoiceRow::select(int index)
{
    // The other options are deselected in the same pass, so an index of -1 clears the row.
    for (int i = 0; const auto& option : options_)
        option->setSelected(i++ == index);
}

int ChoiceRow::selected() const
{
    const auto found = std::ranges::find_if(options_, [](const auto& option) { return option->selected(); });
    return found == options_.end() ? -1 : int(found - options_.begin());
}

// --- The next batch

MakeView::MakeView(double width, const ChoiceRow::Tap& onGrade, const ChoiceRow::Tap& onBatch) : WorkshopPart(width)
{
    grades = add(rt::make<ChoiceRow>(width, "DrugWineBox2_Drug", "level", onGrade));
    batches = add(rt::make<ChoiceRow>(width, "DrugWineBox2_Wine", "numLevel", onBatch));
    // The cells of a row end at 66 + 84 = 150, so the second row ends at 306, just above the upper
    // line at 322.
    batches->setY(Ui::px(156));
    for (const double y : {upperLine, lowerLine})
        centre(*add(SplitComponent::borrow(SplitStyle::LINE_H1)), y);

    const auto help = add(TipHelpBtn::borrow());
    help->resetHelpTipBtn("jiudan_cailiaochangchu", TipHelpBtn::SMALL);
    help->moveTo(Ui::leftGap0(), Ui::px(costLine) - help->height() / 2);
    cost_ = add(CostCmpt::borrow());
    cost_->setShowTitle(true);
    cost_->setX(help->x() + help->width() + Ui::leftGap3());
}

void MakeView::showCost(const rt::Value& cost)
{
    // Set after the items, because their number can change the height that is centred here.
    cost_->resetItems(cost);
    cost_->setY(Ui::px(costLine) - cost_->height() / 2);
}

// --- The cool-down

CoolDownView::CoolDownView(double width, const rt::Handler<void()>& onEnd) : WorkshopPart(width)
{
    title_ = add(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
    left_ = add(KivCDText::borrow());
    left_->init(QmTFStyle::CD_TF0, 0, false, onEnd);
    left_->setFontSize(Ui::fontSize4());
    centre(*add(makeText(QmTFStyle::Intro_TF, say("drugWine_shijianjianban"))), 176);
    accelerations_ = add(makeText(QmTFStyle::Intro_TF, ""));
    makes_ = add(makeText(QmTFStyle::Tip_TF1, "", 4));

    const auto cost = add(CostCmpt::borrow());
    cost->setShowTitle(true);
    cost->setCostTitle(say("drugWine_jiasuxiaohao"));
    cost->resetItems(GRwdCost::addUMoneyToParam(rules::accelerationPrice));
    // The cost and the two lines are collected in price_, so that show can hide or show them
    // together.
    centre(*price_.emplace_back(cost), costLine);
    for (const double y : {upperLine, lowerLine})
        centre(*price_.emplace_back(add(SplitComponent::borrow(SplitStyle::LINE_H1))), y);
}

void CoolDownView::show(const Shown& shown)
{
    title_->setText(shown.title);
    left_->setTime(double(shown.seconds));
    accelerations_->setText(say("drugWine_jiasucishu", rt::record({{"curNum", shown.accelerations},
                                                                   {"maxNum", rules::accelerationsOfACoolDown}})));
    makes_->setText(shown.makes);
    // Centring comes after the texts are set, because it uses their new sizes.
    centre(*title_, 34);
    centre(*left_, 108);
    centre(*accelerations_, 226);
    centre(*makes_, 276);
    for (const auto& part : price_)
        part->setVisible(shown.hasPrice);
}

void CoolDownView::flash()
{
    // The new film is created and stored before the previous one is disposed of, so repeated
    // flashes do not pile up.
    AniManager::disposeAni(std::exchange(flash_, AniManager::playAni("tishi")));
    setScale(*flash_, Ui::standardScale());
    // The film is centred on the countdown, so show must have placed that before.
    flash_->moveTo((width_ - flash_->realWidth()) / 2, left_->y() + (left_->height() - flash_->realHeight()) / 2);
    addChild(flash_);
}

} // namespace game
