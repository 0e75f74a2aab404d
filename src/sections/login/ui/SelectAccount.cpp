#include "sections/login/ui/SelectAccount.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/component/window/DownPubWin.h"
#include "basic/language/Say.h"
#include "component/scrollArea/ScrollArea.h"
#include "runtime/display/TextMarkup.h"
#include "sections/message/FlyBox.h"
#include "utils/view/View.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double highestList = 0.6; // of the stage

int placeOf(const rt::Value& roles, std::string_view uid) // -1: none
{
    for (int i = 0; i < roles.size(); ++i)
        if (roles[i]["uid"] == uid) return i;
    return -1;
}

} // namespace

void SelectAccount::show(const rt::Ref<ServerItem>& serverItem, const Handler& handler)
{
    dispose();
    if (!serverItem || serverItem->usersObjArr.size() == 0) return;
    serverItem_ = serverItem;
    handler_ = handler;
    const auto list = makeList();
    const int chosen = std::max(placeOf(serverItem->usersObjArr, serverItem->curUid), 0);
    serverItem->curUid = serverItem->usersObjArr[chosen]["uid"].text();
    select(*rows_[std::size_t(chosen)]);
    parts_.keep(DownPubWin::borrow(), {})
        ->open(*View::getContainByKey("topSprite"), {.title = rt::plainText(serverItem->name),
                                                     .close = rt::handler(this, &SelectAccount::cancel),
                                                     .content = list,
                                                     .buttons = QmBtnPm::getCancelConfirmBtns(),
                                                     .click = rt::handler(this, &SelectAccount::onButton)});
}

bool SelectAccount::cancel()
{
    if (!isShow()) return false;
    Handler{handler_}(SessionShell::CANCELLED);
    return true;
}

void SelectAccount::dispose()
{
    rows_.clear();
    parts_.giveBackAll();
    serverItem_ = nullptr;
    handler_ = {};
}

rt::Ref<rt::Node2D> SelectAccount::makeList()
{
    const double width = Ui::downPubWin_Width(), step = Ui::cirStandardWH() + 2 * Ui::verSpace1();
    const auto content = rt::make<rt::Sprite>();
    const auto add = [&](const rt::Ref<rt::Node2D>& part, double y) {
        part->moveTo((width - part->width()) / 2, y);
        content->addChild(part);
    };
    double y = Ui::verSpace0();
    for (const rt::Value& role : serverItem_->usersObjArr.items()) {
        if (!rows_.empty()) add(parts_.keep(SplitComponent::borrow("Line_H3"), {}), y - Ui::verSpace1());
        const auto row = rows_.emplace_back(parts_.keep(UidIconItem::borrow(), {}));
        row->resetUseIcon(role);
        row->setMouseEvtFun(rt::handler(this, &SelectAccount::select));
        add(row, y);
        y += step;
    }

    const double whole = step * double(rows_.size()) + Ui::verSpace1(),
                 shown = std::min(whole, highestList * Ui::stageH());
    const auto scroll = parts_.keep(ScrollArea::borrow(), {});
    scroll->setStyle(width, shown, content);
    scroll->setItemSize(0, 0, width, whole);
    scroll->setScrollEnable(whole > shown);
    return scroll;
}

void SelectAccount::select(UidIconItem& row)
{
    for (const auto& one : rows_)
        one->setSelected(one.get() == &row);
}

void SelectAccount::onButton(ButtonBase& button)
{
    if (button.label() == QmBtnPm::BTN_KEY_CANCEL) return void(cancel());
    // An answer of the server may have changed the list meanwhile.
    const auto row = std::ranges::find_if(rows_, [](const auto& one) { return one->selected(); });
    const std::string uid(row == rows_.end() ? "" : (*row)->usrInfo()["uid"].text());
    const int chosen = placeOf(serverItem_->usersObjArr, uid);
    if (chosen < 0) return FlyBox::addFlyMsg(say("login_notSelected"), NAME);
    serverItem_->usersObjArr.swap(0, chosen);
    serverItem_->curUid = uid;
    Handler{handler_}(SessionShell::CONFIRMED);
}

} // namespace game
