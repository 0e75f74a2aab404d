#include "basic/component/msg/MsgWindow.h"

#include "basic/component/cost/CostCmpt.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/language/Say.h"
#include "component/Placing.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

const rt::Key textBlock{"msg"}, optionBlock{"options"}, rwdBlock{"rwd"}, costBlock{"cost"};

template <class Widget>
void fill(Widget& widget, const MsgWindow::Row& row)
{
    row.id.text().empty() ? widget.resetItems(row.list) : widget.resetItemsById(row.id);
}

} // namespace

void MsgWindow::addMsg(const std::string& msg, const std::string& title, const rt::Ref<General>& gen,
                       const rt::Value& options, int defaultOption, const Row& rwd, const Row& cost,
                       const rt::Value& btns, const Handler& handler, int showType)
{
    setHandler(handler);
    resetWinByGen(title, gen, showType);
    refreshMsg(msg);
    refreshOptions(options, defaultOption);
    refreshRwd(rwd);
    refreshCost(cost);
    refreshBtn(btns);
}

// --- Blocks

void MsgWindow::refreshMsg(const std::string& msg, bool bigSize)
{
    if (msg.empty()) return;
    blocks_.giveBackAll(textBlock);
    const MsgText::Look look{.isBig = bigSize, .maxHeight = downPubWin()->getAutoSetMinHeight()};
    const auto text = blocks_.keep(rt::make<MsgText>(msg, look), textBlock);
    text->moveTo(Ui::leftGap1(), Ui::topGap1());
    downPubWin()->upAutoSetSpr()->addChild(text);
}

void MsgWindow::refreshOptions(const rt::Value& options, int defaultOption)
{
    blocks_.giveBackAll(optionBlock);
    if (options.size() == 0) return;
    std::vector<std::string> texts;
    for (const auto& option : options.items())
        texts.push_back(rt::toText(option["info"].orElse("")));
    const double y = addSplit(optionBlock, SplitStyle::TITLE1_STYLE, say("msg_option"));
    const MsgOptions::Look look{.name = NAME, .group = NAME};
    const std::vector selected{std::min(defaultOption, options.size() - 1)};
    const auto list = blocks_.keep(rt::make<MsgOptions>(texts, look, selected), optionBlock);
    list->moveTo(Ui::leftGap0(), y);
    downPubWin()->downAutoSetSpr()->addChild(list);
    options_ = list;
}

void MsgWindow::refreshRwd(const Row& rwd)
{
    if (!rwd) return;
    blocks_.giveBackAll(rwdBlock);
    const double y = addSplit(rwdBlock, SplitStyle::TITLE1_STYLE, rwd.title);
    const auto row = blocks_.keep(RwdCmpt::borrow(), rwdBlock);
    row->resetRwdCmpt(RwdCmpt::LINE);
    fill(*row, rwd);
    row->moveTo(Ui::leftGap1() - DownPubWin::startX(), y - Ui::topGap1());
    downPubWin()->downAutoSetSpr()->addChild(row);
}

void MsgWindow::refreshCost(const Row& cost)
{
    if (!cost) return;
    blocks_.giveBackAll(costBlock);
    const double y = addSplit(costBlock, SplitStyle::LINE_H1);
    const std::string title = cost.title.empty() ? say("pinyin_xiaohao") : cost.title;
    const auto label = blocks_.keep(makeText(QmTFStyle::Opt_TF, title), costBlock);
    label->setBold(false); // it shares the style of headings, and is none
    label->moveTo(Ui::leftGap1(), y);
    const double right = label->x() + label->width();
    const auto row = blocks_.keep(CostCmpt::borrow(), costBlock);
    row->setWidth(Ui::bottomBarWid() - Ui::leftGap0() - right);
    fill(*row, cost);
    row->moveTo(right + Ui::textGap(), y);
    downPubWin()->downAutoSetSpr()->addChild(label);
    downPubWin()->downAutoSetSpr()->addChild(row);
}

// Below all that the lower area holds. Gives where the block's content begins.
double MsgWindow::addSplit(const rt::Key& block, std::string_view style, const std::string& text)
{
    const auto& area = downPubWin()->downAutoSetSpr();
    const auto split = blocks_.keep(SplitComponent::borrow(style), block);
    split->setText(text);
    const double top = area->childCount() > 0 ? area->contentBounds().bottom() + Ui::verSpace2() : 0;
    split->moveTo((downPubWin()->width() - split->width()) / 2, top);
    area->addChild(split);
    return top + split->height() + Ui::verSpace2();
}

// --- Buttons

void MsgWindow::refreshBtn(const rt::Value& btns)
{
    const rt::Value buttons = btns.size() > 0 ? btns : rt::array({rt::record({{"bType", 0}})});
    downPubWin()->setDownBtnList(buttons, rt::handler(this, &MsgWindow::onButton));
    downPubWin()->setTouchEvtFun(rt::handler(this, [this] { report(-1); }));
}

void MsgWindow::onButton(ButtonBase& button) const
{
    const std::string tag = rt::toText(button.label());
    report(tag.starts_with("btn") ? rt::toInt(rt::Value(tag.substr(3))) : 0);
}

void MsgWindow::report(int buttonIndex) const
{
    std::vector<int> selected;
    if (const auto options = options_.lock()) selected = options->selected();
    const Handler handler = handler_; // it releases the window
    handler(buttonIndex, selected.empty() ? 0 : selected.front());
}

// --- Coming and going

void MsgWindow::showAnim(int type) const
{
    if (downPubWin()) downPubWin()->showAnim(type);
}

void MsgWindow::release(bool dispose)
{
    if (!std::exchange(handler_, nullptr)) return;
    stopHalfBody();
    if (!dispose) return;
    blocks_.giveBackAll();
    if (downPubWin()) downPubWin()->setDownBtnList({}, {});
    clearItems();
}

} // namespace game
