#include "basic/component/msg/MsgWindow.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"

namespace game {

namespace {

rt::Value listOf(const MsgWindow::Row& row)
{
    return row.id.text().empty() ? row.list : ConRwdListBase::instance().getPreViewRwdList(row.id);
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

MsgPage& MsgWindow::page() const
{
    if (!page_->parent()) downPubWin()->upAutoSetSpr()->addChild(page_);
    return *page_;
}

void MsgWindow::refreshMsg(const std::string& msg, bool bigSize)
{
    if (!msg.empty()) page().refreshMsg(msg, {.isBig = bigSize, .maxHeight = downPubWin()->getAutoSetMinHeight()});
}

void MsgWindow::refreshOptions(const rt::Value& options, int defaultOption)
{
    if (options.size() == 0) return refreshOptions(rt::Ref<MsgOptions>(), "");
    std::vector<std::string> texts;
    for (const auto& option : options.items())
        texts.push_back(rt::toText(option["info"].orElse("")));
    const MsgOptions::Look look{.name = NAME, .group = NAME};
    const std::vector selected{std::min(defaultOption, options.size() - 1)};
    refreshOptions(rt::make<MsgOptions>(texts, look, selected), say("msg_option"));
}

void MsgWindow::refreshOptions(const rt::Ref<MsgOptions>& options, const std::string& title)
{
    options_ = options;
    page().refreshOptions(options, title);
}

void MsgWindow::refreshRwd(const Row& rwd)
{
    if (rwd) page().refreshRwd(rwd.title, listOf(rwd));
}

void MsgWindow::refreshCost(const Row& cost)
{
    if (cost) page().refreshCost(cost.title.empty() ? say("pinyin_xiaohao") : cost.title, listOf(cost));
}

// --- Buttons

void MsgWindow::refreshBtn(const rt::Value& btns)
{
    const ButtonBase::Handler click = rt::handler(this, &MsgWindow::onButton);
    const rt::Value one = rt::array({rt::record({{"bType", 0}})});
    btns.isRecord() ? downPubWin()->setDownBtnVec(btns, click, page_->hasGoods())
                    : downPubWin()->setDownBtnList(btns.size() > 0 ? btns : one, click, page_->hasGoods());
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
    page_->clear();
    if (downPubWin()) downPubWin()->setDownBtnList({}, {});
    clearItems();
}

} // namespace game
