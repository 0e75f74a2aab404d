/*
 * Puts a text box and a search and a cancel button on a dark strip, and hands what is typed to its
 * user. The search button and the INPUT_COMPLETE notice both lead to search(), while the cancel
 * button calls the other handler. Each reset replaces both handlers, and taking the bar down
 * empties them.
 */
#include "basic/component/bar/TopSearchBar.h"

#include "basic/language/Say.h"
#include "component/AutoTypeSet.h"
#include "component/UiBaseConfig.h"
#include "runtime/value/Text.h"
#include "utils/Notice.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

rt::Value button(const char* key)
{
    return QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say(key), key, rt::textOf("TopSearchBar_", key));
}

} // namespace

void TopSearchBar::resetTopSearchBar(const rt::Handler<void(const std::string&)>& search,
                                     const rt::Handler<void()>& cancel)
{
    search_ = search;
    cancel_ = cancel;
    // box_ is filled by initUiFun(), so the bar has to be shown before the two calls on the box.
    show();
    box_->setText("");
    box_->startInput();
}

// --- Its parts

double TopSearchBar::width() const { return Ui::rightSideModStageW(); }

double TopSearchBar::height() const { return Ui::topY3() - Ui::topY1(); }

void TopSearchBar::initUiFun()
{
    strip_ = QmImage::borrow("@color@0xff000000", NAME);
    strip_->setAlpha(0.8);
    strip_->setWidth(width());
    strip_->setHeight(height());
    addChild(strip_.ref());
    TouchObjects::add(strip_.ref().get(), NAME, "topSearchBarBk", {0, 0, width(), height()});

    AutoTypeSet line(rt::Ref(this), {0, 0, width(), height()}, AutoTypeSet::END, AutoTypeSet::MIDDLE);
    line.lineFeedType = AutoTypeSet::NEVER;
    line.horSpace = Ui::verSpace2();
    line.gap = Ui::leftGap3();
    buttons_ = QmBtnList::borrow();
    buttons_->resetQmBtnList(
        QmBtnPm::getBtns(QmBtnPm::NOR_BTN_STYLE_D, 1, button(BTN_SEARCH_KEY), button(BTN_CANCEL_KEY)),
        rt::handler(this, &TopSearchBar::onButton));
    // The buttons go into the line before the box is made, because the box's width is worked out
    // from buttons_->x().
    line.add(buttons_.ref());
    box_ = TextBox::borrow();
    box_->resetBox(NAME, QmTFStyle::Name_TF, width() - buttons_->x() - 2 * Ui::verSpace2(),
                   height() - 2 * Ui::textVerSpace1());
    line.add(box_.ref());
}

void TopSearchBar::disposeUiFun()
{
    box_.reset();
    buttons_.reset();
    strip_.reset();
    search_ = {};
    cancel_ = {};
}

// --- The player

void TopSearchBar::initEvtFun()
{
    Notice::addEventListener(NAME, InputText::INPUT_COMPLETE, rt::handler(this, &TopSearchBar::search));
}

void TopSearchBar::disposeEvtFun()
{
    // This has to name the same module, event and method as initEvtFun() did, or the notice would
    // still reach a bar that has been taken down.
    Notice::removeEventListener(NAME, InputText::INPUT_COMPLETE, rt::handler(this, &TopSearchBar::search));
    PooledDisplay::disposeEvtFun();
}

void TopSearchBar::onButton(ButtonBase& button)
{
    // The handler is passed as a copy, since it may take this bar down, and that empties cancel_.
    button.label() == BTN_CANCEL_KEY ? rt::guarded(NAME, rt::Handler{cancel_}) : search();
}

void TopSearchBar::search()
{
    // Inner blanks go as well: "ab c " is searched as "abc". The lambda holds its own copy of
    // search_ for the case that the handler takes the bar down.
    const std::string text = rt::replaceAll(box_->text(), " ", "");
    if (!text.empty()) rt::guarded(NAME, [search = search_, &text] { search(text); });
}

} // namespace game
