/*
 * Builds the bar at the foot of the stage, with a beam, clouds, a glow for the chosen cell and a
 * row of cells, and passes a click on a cell to the handler as its index. resetDBtns builds only
 * when there are no cells, and dispose clears them so that the next call builds anew. The chosen
 * index outlives this, whereas the pictures from setFirstBtn and the red points belong to the
 * cells and must be set again after a new build.
 */
#include "sections/mainWindow/otherclass/DownBtnsBar.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// Their pictures are "icon_botbtn_NAME", their labels "txt_botbtn_NAME".
constexpr const char* cellNames[DownBtnsBar::count]{"tianxia", "dianjiang", "zhaoxian", "jiudan", "jiangqi", "banghui"};

// As shares of a cell's side, from its middle.
constexpr rt::Rect iconBox{-0.46, -0.49, 0.92, 0.92}, labelBox{-0.45, 0.19, 0.9, 0.3};
constexpr double pressed = 0.92;

// Turns shares into lengths: with a side of 100 the icon's box becomes -46, -49, 92, 92, and so
// reaches from -46 to 46 across and from -49 to 43 down.
rt::Rect inCell(const rt::Rect& box)
{
    const double side = Ui::bottomWH();
    return {box.x * side, box.y * side, box.width * side, box.height * side};
}

} // namespace

// --- Parts

double DownBtnsBar::btnsStartX() { return Ui::stageW() - Ui::rightSideModStageW() + Ui::modBottomGap(); }

void DownBtnsBar::resetDBtns(const Click& click)
{
    // Taken before the early return, so a standing bar gets the new handler too; the cells look up
    // click_ only at the click.
    click_ = click;
    if (!cells_.empty()) return;
    const double height = Ui::bottomWH() + Ui::extBotH(), top = height - Ui::bottomWH_WithoutShade();
    const auto beam = makeImage("main_foot", NAME, {0, top, Ui::stageW(), height - top});
    addChild(beam);
    TouchObjects::add(beam.get(), NAME, "beam", boxOf(*beam)); // the map beneath gets no taps
    // Clouds four cells wide run leftwards from the first cell until one would lie wholly off the
    // stage. With a side of 100 and a start of 500 they stand at 100 and -300. A start of one side
    // or less gets none.
    for (double x = btnsStartX() - 4 * Ui::bottomWH(); x > -4 * Ui::bottomWH() && btnsStartX() > Ui::bottomWH();
         x -= 4 * Ui::bottomWH())
        addChild(makeImage("main_foot_clouds", NAME, {x, 0.05 * Ui::bottomWH(), 4 * Ui::bottomWH(), Ui::bottomWH()}));
    // Added before the cells, so that it lies behind them.
    glow_ = makeImage("botbtn_chosen", NAME, {0, top, Ui::bottomWH(), height - top});
    addChild(glow_);
    for (int index = 0; index < count; ++index)
        addCell(index);
    // Applies a choice made before there was a glow to move.
    setSelectIndex(selectIndex_);
}

void DownBtnsBar::addCell(int index)
{
    const double side = Ui::bottomWH(), left = btnsStartX() + index * side;
    const Cell cell{rt::make<rt::Sprite>(),
                    makeImage(rt::textOf("icon_botbtn_", cellNames[index]), NAME, inCell(iconBox)),
                    makeImage(rt::textOf("txt_botbtn_", cellNames[index]), NAME, inCell(labelBox))};
    cell.icon->resetRedPointPosition(-0.14 * side, 0.14 * side);
    cell.face->addChild(cell.icon);
    cell.face->addChild(cell.label);
    // The face has its origin in the middle of the cell, as the boxes expect, so a pressed cell
    // shrinks towards its middle. Cell 2 with a side of 100 and a start of 500 has its left at 700
    // and its face at 750, 50.
    cell.face->moveTo(left + side / 2, side / 2);
    addChild(cell.face);
    TouchObjects::add(cell.face.get(), NAME, rt::textOf("back", index), {left, 0, side, side},
                      rt::handler(this, [this, index](const rt::Key&, const rt::Key& type) { onTouch(index, type); }));
    cells_.push_back(cell);
}

void DownBtnsBar::dispose()
{
    cells_.clear();
    glow_ = nullptr;
    removeAll();
    removeFromParent();
}

// --- States

void DownBtnsBar::setSelectIndex(int index)
{
    selectIndex_ = index;
    // Before the bar is built the index is only remembered. A negative one means that no cell is
    // chosen and hides the glow.
    if (!glow_) return;
    glow_->setVisible(index >= 0);
    glow_->setX(btnsStartX() + index * Ui::bottomWH());
}

void DownBtnsBar::setFirstBtn(int kind)
{
    // Any kind but BACK and PVP brings back the first cell's own pictures. The cells must exist by
    // now.
    const std::string name = kind == BACK ? "back" : kind == PVP ? "zhengba" : cellNames[0];
    cells_.front().icon->setTextureName(rt::textOf("icon_botbtn_", name));
    cells_.front().label->setTextureName(rt::textOf("txt_botbtn_", name));
}

void DownBtnsBar::refRedPoint(const Tests& tests)
{
    // The tests go by position, one for each cell in the order of cellNames.
    for (std::size_t i = 0; i < cells_.size(); ++i)
        cells_[i].icon->showRedPoint(tests[i]);
}

// --- The finger

void DownBtnsBar::onTouch(int index, const rt::Key& type)
{
    // Moving changes nothing. Any other type but DOWN restores the full size, so a touch that ends
    // without a click does not leave the cell small.
    if (type == TouchType::MOVED) return;
    setScale(*cells_.at(std::size_t(index)).face, type == TouchType::DOWN ? pressed : 1);
    if (type != TouchType::CLICK) return;
    SoundManager::instance().PlaySound("tongyong");
    click_(index);
}

} // namespace game
